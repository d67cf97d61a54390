#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <map>
#include <set>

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

    hero->SetCamp(E_Camp::Enemy);
    DmgFontManager::CreateDmgFont(hero, 1, true, true);
    DmgFontManager::CreateDmgFont(hero, 1, true, false);
    DmgFontManager::CreateDmgFont(hero, 1, false, false);
    DmgFontManager::CreateHealFont(hero, 1);
    play.Frames(1);
    EXPECT_EQ(Seen(), (Counts{{"Critical", 1}, {"Healed", 1}, {"Normal", 1}, {"Weapons", 1}}));
}

TEST(DmgFonts, BlowsOfOneMomentOnAFoeAreOneNumber) {
    Play play;
    play.UntilGameScene();
    play.Until([] { return !TypeOf<Enemy>().living.empty(); });
    auto* foe = static_cast<Enemy*>(TypeOf<Enemy>().living.front());
    for (int i = 0; i < 3; ++i) {
        DmgFontManager::CreateDmgFont(foe, 12, false, false);
        play.Frames(3);
    }
    EXPECT_EQ(Seen(), (Counts{{"Normal", 1}}));
    for (DmgFont* font : DmgFontManager::Instance()->GetObject()->GetComponentsInChildren<DmgFont>())
        if (font->IsVisible()) EXPECT_EQ(font->GetObject()->GetComponentInChildren<Text>()->GetText(), "36");
    play.Seconds(0.3);
    DmgFontManager::CreateDmgFont(foe, 5, false, false); // a later one
    play.Frames(1);
    EXPECT_EQ(Seen(), (Counts{{"Normal", 2}}));
}

TEST(DmgFonts, InACrowdTheGreatestAreSeenAndTheHeroAsWell) {
    Play play;
    play.UntilGameScene();
    play.Seconds(5); // the camera has come to him
    Vector3 place = Hero::Place(), way(2, 0, 0);
    auto foes = TypeOf<Enemy>().living;
    ASSERT_GT(foes.size(), 10u);
    for (int i = 0; i < 10; ++i, way = Quaternion::Euler(0, 36, 0) * way) {
        foes[size_t(i)]->GetObject()->SetPosition(place + way);
        DmgFontManager::CreateDmgFont(static_cast<Enemy*>(foes[size_t(i)]), i * 7 % 10 + 1, false, false);
    }
    play.Frames(18);
    Vector3 hero = UIGroupManager::Instance().GetCameraToUIPosition(Hero::Center()->Position());
    std::set<std::string> seen;
    for (DmgFont* font : DmgFontManager::Instance()->GetObject()->GetComponentsInChildren<DmgFont>()) {
        if (!font->IsVisible()) continue;
        auto* text = font->GetObject()->GetComponentInChildren<Text>();
        seen.insert(text->GetText());
        Vector3 way = font->GetObject()->LocalPosition() + text->GetObject()->LocalPosition() * font->GetObject()->LocalScale().x - hero;
        EXPECT_TRUE(std::abs(way.x) > 60 || std::abs(way.y) > 60) << text->GetText() << " lies on the hero";
    }
    EXPECT_EQ(seen, (std::set<std::string>{"5", "6", "7", "8", "9", "10"}));
}

TEST(DmgFonts, AreSkippedForWhoIsGone) {
    Play play;
    play.UntilGameScene();
    DmgFontManager::CreateDmgFont(Player::Instance(), 5, false, false);
    Destroy(Player::Instance()->GetObject());
    play.Frames(2);
    EXPECT_EQ(Seen(), Counts());
}
