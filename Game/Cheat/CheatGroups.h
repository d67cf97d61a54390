#pragma once
#include "Game/Cheat/CheatLoader.h"

namespace Vantrel::Cheat {

// One tab of the panel each. They hold nothing: what a cheat changes lives in the managers.
struct CheatSimpleGroup {
    static void Register(CheatManager& cheats);
};
struct CheatAdsGroup {
    static void Register(CheatManager& cheats);
};
struct CheatPresetGroup {
    static void Register(CheatManager& cheats);
};
struct CheatWeaponGroup {
    static void Register(CheatManager& cheats);
};
struct CheatPlayerGroup {
    static void Register(CheatManager& cheats);
};
struct CheatAbilityGroup {
    static void Register(CheatManager& cheats);
};
struct CheatSpecialUpgradeGroup {
    static constexpr int32_t ONBOARDING_QUEST_ID = 67; // for the building
    static void Register(CheatManager& cheats);
};
struct CheatQuestGroup {
    static void Register(CheatManager& cheats);
    static void ResetMainQuest();                 // to its first quest
    static void ClearQuestsUpTo(int32_t questId); // of that quest's group
};
struct CheatMoneyGroup {
    static void Register(CheatManager& cheats);
};
struct CheatSmithyGroup {
    static void Register(CheatManager& cheats);
};
struct CheatGiftChestGroup {
    static void Register(CheatManager& cheats);
};
struct CheatShopGroup {
    static constexpr int32_t ONBOARDING_QUEST_ID = 16; // for the first box
    static constexpr int32_t WEAPON_BOX_WARRIOR = 1, WEAPON_BOX_EXPERT = 2, WEAPON_BOX_NOVIS = 3;
    static void Register(CheatManager& cheats);
};
struct CheatUtilGroup {
    static void Register(CheatManager& cheats);
};

// What a developer typed, as a number; anything else does nothing.
template<class Number, class Action> std::function<void(const std::string&)> WithNumber(Action action) {
    return [action](const std::string& text) {
        Number number;
        if (TryParse(text, number)) action(number);
    };
}

} // namespace Vantrel::Cheat
