/*
 * Checks that the shared config asset has a colour, icon or sprite for the enum values the game
 * looks up, that its curves have the right ends, and that unknown values are answered with a
 * fallback and an error.
 */
#include "Game/Common/SO_ConfigData.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(ConfigDataTest, HasAllThatTheGameAsksFor) {
    auto* config = SO_ConfigData::Instance();
    ASSERT_TRUE(config);
    for (auto& member : InfoOfEnum<E_Rarity>().members) {
        // The error colour doubles as the answer for an unknown rarity, so getting it here means
        // one was left out.
        EXPECT_NE(config->GetColorByRarity(E_Rarity(member.number)), config->Color_RedError) << member.name;
        EXPECT_TRUE(config->UIIcon_Rarity.at(size_t(member.number))) << member.name;
    }
    EXPECT_EQ(config->UIFrame_Rarity.size(), 9u);
    // Number 0 is skipped because it has no sprite; it is asked for below as an error case.
    for (auto& member : InfoOfEnum<E_AbilityType>().members)
        if (member.number) EXPECT_TRUE(config->GetAbilityCategorySprite(member.number)) << member.name;
    for (const Curve* rising : {&config->Airborne_MoveCurve, &config->BowShot_MoveCurve, &config->HPBar_MinusCurve,
                                &config->Weapon_AttackMoveCurve, &config->ItemPopOutRotCurve})
        EXPECT_TRUE(rising->Evaluate(0) == 0 && rising->Evaluate(1) == 1);
    for (const Curve* arc : {&config->Airborne_JumpCurve, &config->BowShot_JumpCurve, &config->ItemPopOutYCurve})
        EXPECT_TRUE(arc->Evaluate(0) == 0 && arc->Evaluate(0.5f) > 0.9f && arc->Evaluate(1) == 0);

    // Errors are announced before the calls that raise them.
    ExpectError("정의되지 않은 레어도입니다. =9");
    ExpectError("정의되지 않은 레어도입니다. =-1");
    EXPECT_EQ(config->GetColorByRarity(E_Rarity(9)), config->Color_RedError);
    EXPECT_EQ(config->GetColorByRarity(E_Rarity(-1)), config->Color_RedError);
    ExpectError("값이 존재하지 않습니다 : 6");
    ExpectError("index=0");
    // The second lookup runs only if the first finds nothing, and both errors are expected.
    EXPECT_FALSE(config->GetAbilityCategorySprite(6) || config->GetAbilityCategorySprite(0));
}
