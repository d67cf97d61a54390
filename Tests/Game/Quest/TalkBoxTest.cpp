#include "Engine/Canvas/Text.h"
#include "Game/Battle/Player.h"
#include "Game/Quest/PopTalkBox.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// Each who stands in the world has a line of his own for whoever comes near, each time anew.
TEST(TalkBox, PopsUpForWhoComesNear) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    std::set<std::string> lines;
    for (Component* box : TypeOf<PopTalkBox>().living) {
        auto* line = box->GetObject()->GetComponentInChildren<Text>();
        auto* bubble = box->GetObject()->GetComponentInChildren<Animator>();
        lines.insert(line->GetText());
        for (int visit = 0; visit < 2; ++visit) {
            EXPECT_TRUE(bubble->IsIn(visit ? "ShowTalkBox" : "Hidden")) << line->GetText();
            Player::Instance()->ForceMove(box->GetObject()->Position() + Vector3(2, 0, 0));
            play.Seconds(0.5);
            EXPECT_LT(bubble->NormalizedTime(), 0.2f);
            EXPECT_TRUE(bubble->IsIn("ShowTalkBox"));
            Player::Instance()->ForceMove({0, 0, -9});
            play.Seconds(5);
        }
    }
    EXPECT_EQ(lines.size(), 3u);
    EXPECT_FALSE(lines.contains(""));
}
