#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/Touches.h"
#include "Engine/Platform/Screen.h"
#include "Game/Battle/Player.h"
#include "Game/Common/ViewManager.h"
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
        if (!box->GetObject()->IsActiveInHierarchy()) continue; // of what is not yet built
        auto* line = box->GetObject()->GetComponentInChildren<Text>();
        auto* bubble = box->GetObject()->GetComponentInChildren<Animator>();
        lines.insert(line->GetText());
        for (int visit = 0; visit < 3; ++visit) {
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

// Whoever stands near the edge, or below the quests, says it beside them or not at all.
TEST(TalkBox, CanBeReadWholeOrIsNotShown) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    int read = 0, looks = 0;
    for (Component* box : TypeOf<PopTalkBox>().living)
        for (int side = 0; side < 8 && box->GetObject()->IsActiveInHierarchy(); ++side) {
            Vector3 way = Quaternion::Euler(0, float(side) * 45, 0) * Vector3(0, 0, 3.2f);
            Player::Instance()->ForceMove(box->GetObject()->Position() + way);
            play.Seconds(1);
            static_cast<PopTalkBox*>(box)->ShowTalkBox();
            play.Seconds(0.5);
            auto* sheet = RectTransform::Of(box->GetObject()->FindAnywhere("Sheet"));
            ++looks;
            if (sheet->Parent()->GetComponent<CanvasGroup>()->Alpha() <= 0 || ViewManager::IsScreenOpen()) continue;
            ++read;
            for (const Vector3& corner : sheet->WorldCorners()) {
                Vector2 pixel = sheet->GetCanvas()->WorldToScreen(corner);
                EXPECT_TRUE(Rect(0, 0, float(Screen::Width()), float(Screen::Height())).Contains(pixel)) << side;
                EXPECT_EQ(Touches::Hit(pixel)->Name(), "PlayerJoypad") << side; // else a quest or button covers it
            }
        }
    EXPECT_GT(read, looks / 2);
}
