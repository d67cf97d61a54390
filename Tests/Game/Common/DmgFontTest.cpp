/*
 * Asks DmgFontManager for damage and heal numbers in a running game, then counts which of them can
 * be seen and on which layer they lie. A request shows nothing until a frame has run, and a crowd
 * of requests is spread over several frames. The target's camp and the two flags decide the layer.
 */
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <map>

using namespace Vantrel;

namespace {

std::map<std::string, int> Seen() { // numbers by the layer that they lie on
    std::map<std::string, int> seen;
    for (DmgFont* font : DmgFontManager::Instance()->GetObject()->GetComponentsInChildren<DmgFont>())
        if (font->GetObject()->GetComponent<CanvasGroup>()->Alpha() > 0) ++seen[font->GetObject()->Parent()->Name()];
    return seen;
}
using Counts = std::map<std::string, int>;

} // namespace

TEST(DmgFonts, ComeUpInTurnAndLeaveInTime) {
    Play play;
    play.UntilGameScene();
    Player* hero = Player::Instance();
    // A hundred requests in one frame come up 31 at a time: 31, 62, 93, and the last 7 make 100.
    for (int i = 0; i < 100; ++i) DmgFontManager::CreateDmgFont(hero, 12345, true, true);
    for (int shown : {31, 62, 93, 100}) {
        play.Frames(1);
        EXPECT_EQ(Seen(), (Counts{{"Hurt", shown}})); // also more than the pool had
    }
    EXPECT_EQ(
        DmgFontManager::Instance()->GetObject()->GetComponentInChildren<DmgFont>()->GetObject()->GetComponentInChildren<Text>()->GetText(),
        "12.3K");
    play.Seconds(0.55);
    EXPECT_EQ(Seen(), Counts());

    // front() needs a living enemy, so wait until one has come.
    play.Until([] { return !TypeOf<Enemy>().living.empty(); });
    for (int i = 0; i < 100; ++i) DmgFontManager::CreateDmgFont(static_cast<Enemy*>(TypeOf<Enemy>().living.front()), 12, false, false);
    for (int shown : {31, 62, 93, 100}) {
        play.Frames(1);
        EXPECT_EQ(Seen(), (Counts{{"Normal", shown}}));
    }
    // Lets the hundred vanish, so that the counts below hold just the four new ones.
    play.Seconds(0.55);

    // Until now true, true gave him a Hurt number; in the enemy camp the same call no longer lands
    // there.
    hero->SetCamp(E_Camp::Enemy);
    DmgFontManager::CreateDmgFont(hero, 1, true, true);
    DmgFontManager::CreateDmgFont(hero, 1, true, false);
    DmgFontManager::CreateDmgFont(hero, 1, false, false);
    DmgFontManager::CreateHealFont(hero, 1);
    play.Frames(1);
    EXPECT_EQ(Seen(), (Counts{{"Critical", 1}, {"Healed", 1}, {"Normal", 1}, {"Weapons", 1}}));
}

TEST(DmgFonts, AreSkippedForWhoIsGone) {
    Play play;
    play.UntilGameScene();
    DmgFontManager::CreateDmgFont(Player::Instance(), 5, false, false);
    // He goes after the request, but before the frame that would show it.
    Destroy(Player::Instance()->GetObject());
    play.Frames(2);
    EXPECT_EQ(Seen(), Counts());
}
