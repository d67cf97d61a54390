#pragma once
#include "Engine/Audio/Audio.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Resources/Resources.h"
#include "Game/Types/AbilityType.h"
#include "Game/Types/WeaponTypes.h"

namespace Vantrel {

// What a designer tunes without code: Assets/ScriptableObjects/ConfigData.xml. Lists by rarity have an entry for each E_Rarity.
class SO_ConfigData : public Asset {
public:
    static constexpr std::string_view ORIGIN_PATH = "ScriptableObjects/ConfigData";

    static void LoadData();
    static SO_ConfigData* Instance(); // none, with an error line, when the file is missing

    Ref<AudioClip> BGM;

    float GlobalCoolTime_PassiveSkill = 1;        // seconds, like all times here
    Curve Airborne_JumpCurve, Airborne_MoveCurve; // height and way of a unit that is thrown into the air
    Curve BowShot_MoveCurve, BowShot_JumpCurve;   // way and height of arrows
    Curve HPBar_MinusCurve;                       // the lost part of a health bar
    float Weapon_AttackMoveDuration = 0.5f;       // of a flying weapon to its foe, and back
    Curve Weapon_AttackMoveCurve;
    std::string Player_HitFx_Key; // may be empty
    Ref<Material> EnemyHitMaterial, EnemyDeadMaterial;
    float Enemy_Hit_FX_DurationTime = 0.05f;
    Curve ItemPopOutYCurve, ItemPopOutRotCurve; // height and spin of what drops

    std::vector<Ref<Sprite>> UIFrame_Rarity; // an empty entry: no frame
    std::vector<Ref<Sprite>> UIIcon_Rarity;
    std::vector<Ref<Sprite>> AbilityCategoryIcon; // by E_AbilityType
    std::vector<Color> Color_Rarity, Color_Rarity_Dark;

    Color Color_Gold = Hex(0xFFDE01);
    Color Color_RedError = Hex(0xE51B1B);      // a price that is too high, a loss
    Color Color_OrangeWarning = Hex(0xFFB800); // in the shop's draws
    Color Color_White = Hex(0xFFFFFF);         // a price that can be paid
    Color Color_Contents = Hex(0xE7E7E7);      // an ability's further prices
    Color Color_GreenEmphasis = Hex(0x80FF69); // a gain
    Color Color_RedHard = Hex(0xE51B1B);       // the level of a stronger foe
    Color Color_PinkNotGood = Hex(0xF77B7B);   // a worse weapon
    Color Color_GreenHomePlace = Hex(0x4EFF23);
    Color Color_GreenBuildingUpgrade = Hex(0x97E24B);

    Color GetColorByRarity(E_Rarity rarity, bool isDark = false) const; // Color_RedError for an unknown one
    Sprite* GetRarityIcon(E_Rarity rarity) const;                       // none for an unknown one
    Sprite* GetAbilityCategorySprite(int abilityType) const;            // none for an unknown one
    Sprite* GetAbilityCategorySprite(E_AbilityType abilityType) const { return GetAbilityCategorySprite(int(abilityType)); }

private:
    static constexpr Color Hex(uint32_t rgb) { return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1}; }

    FIELDS(SO_ConfigData, void, BGM, GlobalCoolTime_PassiveSkill, Airborne_JumpCurve, Airborne_MoveCurve, BowShot_MoveCurve,
           BowShot_JumpCurve, HPBar_MinusCurve, Weapon_AttackMoveDuration, Weapon_AttackMoveCurve, Player_HitFx_Key, EnemyHitMaterial,
           EnemyDeadMaterial, Enemy_Hit_FX_DurationTime, ItemPopOutYCurve, ItemPopOutRotCurve, UIFrame_Rarity, UIIcon_Rarity,
           AbilityCategoryIcon, Color_Rarity, Color_Rarity_Dark, Color_Gold, Color_RedError, Color_OrangeWarning, Color_White,
           Color_Contents, Color_GreenEmphasis, Color_RedHard, Color_PinkNotGood, Color_GreenHomePlace, Color_GreenBuildingUpgrade)
};

} // namespace Vantrel
