// Cheats for the hero and his gear. The names are what the panel's statuses are kept by.
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Telmar/Ads/AdsHelper.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Building/BuildingController.h"
#include "Game/Cheat/CheatGroups.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/MilestonePresetData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/CameraDebugView.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponDraws.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel::Cheat {

using enum ECheatGroup;
// Shown by labels when the slot is empty or the level has no data row.
static constexpr const char* NONE = "None";
// The limit itself is included: a weapon with id 7000 is handed out, 7001 is not.
static constexpr int32_t LAST_OF_ALL_WEAPONS = 7000; // those above are not given out
static constexpr int32_t WEAPON_MAX_SLOT_COUNT = WeaponSlots::WEAPON_SLOT_COUNT_MAX;

// ---- Simple and adverts

void CheatSimpleGroup::Register(CheatManager& cheats) {
    cheats.RegisterCheckBox(Simple, "카메라 설정 열기", "카메라 줌, 각도 설정 UI를 키고 끕니다.",
                            [](bool isOn) { isOn ? ViewManager::ShowView<CameraDebugView>() : ViewManager::HideView<CameraDebugView>(); });
    // Only writes to the log which level such a total would give. The player's own level and
    // experience stay as they are.
    cheats.RegisterInputField(Simple, "플레이어 누적 경험치 입력", "테스트 코드 활성화", WithNumber<int64_t>([](int64_t expAcc) {
                                  Log::Info("Level({0}) ExpAcc({1})", PlayerLevel::GetLevelFromAccExp(expAcc), expAcc);
                              }));
}

void CheatAdsGroup::Register(CheatManager& cheats) {
    using Telmar::Ads::AdsHelper;
    // The setter is the handler itself, so a ticked box passes true, which means skip the advert.
    // The rewarded video box below works the same way.
    cheats.RegisterCheckBox(Ads, "인터스티셜 광고 비활성화하기", "체크 시 인터스티셜 광고가 스킵됩니다.",
                            AdsHelper::Interstitial::SetIsOnSkippedCheat);
    cheats.RegisterCheckBox(Ads, "RV 비디오 비활성화하기", "체크 시 광고 없이 보상을 획득합니다.",
                            AdsHelper::RewardedVideo::SetIsOnSkippedCheat);
}

// ---- Weapons

// A new weapon without any luck, in that slot.
static int32_t GiveWeapon(int32_t weaponId) { return Arsenal::AcquireWeapon(weaponId, {.isRandomDPS = false, .isBonusOptions = false}); }
static void EquipAt(int32_t uniqueId, int32_t slot) {
    // Slots count from 0, so slot 3 needs four open ones. Opening comes first, because the weapon
    // is to go into a slot that may still be locked.
    WeaponSlots::CheatOpenSlotCount(slot + 1);
    WeaponSlots::EquipWeapon(uniqueId, slot);
}

// Fills one preset slot from a number that may be a weapon id or a rarity. The slot is emptied
// before the number is looked at, so a preset without a usable weapon there leaves it empty
// instead of keeping the old one.
static void ApplyWeapon(int32_t slot, int32_t weaponIdOrRarity, int32_t level) {
    WeaponSlots::UnequipWeapon(slot);
    bool isWeapon = DataBase::Get<WeaponData>(weaponIdOrRarity), isRarity = IsDefined(E_Rarity(weaponIdOrRarity));
    // The weapon id wins if the number could be read both ways. A rarity asks for a random weapon
    // id of that rarity, and a number that is neither becomes 0.
    int32_t weaponId = isWeapon ? weaponIdOrRarity : isRarity ? WeaponDraws::CheatRandomWeaponId(E_Rarity(weaponIdOrRarity)) : 0;
    auto* weapon = DataBase::Get<WeaponData>(weaponId);
    if (!weapon) return;
    int32_t uniqueId = GiveWeapon(weaponId);
    auto* balancing = DataBase::Get<BalancingData_Rarity>(weapon->Rarity);
    if (!balancing) return;
    // The upper limit comes from the weapon's rarity. With a MaxLevel of 30, a level of 0 becomes
    // 1 and 45 becomes 30. std::clamp needs MaxLevel to be at least 1.
    WeaponForge::CheatChangeWeaponLevel(uniqueId, std::clamp(level, 1, balancing->MaxLevel));
    EquipAt(uniqueId, slot);
}

void CheatPresetGroup::Register(CheatManager& cheats) {
    for (auto* preset : MilestonePresetData::GetAllData()) {
        // Holds a pointer to the data row, not a copy, so the preset table has to stay loaded for
        // as long as the button can be pressed.
        auto apply = [preset] {
            PlayerLevel::CheatSetLevel(preset->LV_Player);
            // Pairs each ability with its column of the preset. The levels are set outright, so
            // pressing the button twice gives the same abilities as pressing it once.
            for (auto [ability, level] : {std::pair{E_AbilityType::Power, preset->LV_Power},
                                          {E_AbilityType::Cargo, preset->LV_Cargo},
                                          {E_AbilityType::Hp, preset->LV_Hp},
                                          {E_AbilityType::HPRegen, preset->LV_HPRegen},
                                          {E_AbilityType::AttackSpeed, preset->LV_AttackSpeed},
                                          {E_AbilityType::Crit_Damage, preset->LV_Crit_Damage},
                                          {E_AbilityType::Crit_Rate, preset->LV_Crit_Rate},
                                          {E_AbilityType::DoubleAttack_Rate, preset->LV_DoubleAttack_Rate},
                                          {E_AbilityType::TripleAttack_Rate, preset->LV_TripleAttack_Rate},
                                          {E_AbilityType::MoveSpeed, preset->LV_MoveSpeed}})
                AbilityManager::SetAbilityLevel(ability, level);
            // Columns count from 1 and slots from 0, so WeaponRarity_1 belongs to slot 0 and
            // WeaponRarity_6 to slot 5. Despite the column name, ApplyWeapon also accepts a weapon
            // id here.
            ApplyWeapon(0, preset->WeaponRarity_1, preset->WeaponLevel_1);
            ApplyWeapon(1, preset->WeaponRarity_2, preset->WeaponLevel_2);
            ApplyWeapon(2, preset->WeaponRarity_3, preset->WeaponLevel_3);
            ApplyWeapon(3, preset->WeaponRarity_4, preset->WeaponLevel_4);
            ApplyWeapon(4, preset->WeaponRarity_5, preset->WeaponLevel_5);
            ApplyWeapon(5, preset->WeaponRarity_6, preset->WeaponLevel_6);
            // Hands over the row's id rather than its values, so the manager has to find the
            // preset by itself.
            SpecialUpgradeManager::SetPresetData(preset->id);
        };
        // The id in front keeps names apart when two presets share a description, which matters
        // because statuses are kept by name.
        cheats.RegisterButton(Preset, Format("{0}_{1}", preset->id, preset->Desc), "프리셋(" + preset->Desc + ") 적용", apply);
    }
}

void CheatWeaponGroup::Register(CheatManager& cheats) {
    cheats.RegisterButton(Weapon, "모든 무기 제거", "현재 소유한 모든 무기를 지웁니다.", [] {
        // Walks a copy of the owned list, because deleting from the list while looping over it
        // could invalidate the loop.
        for (auto& weapon : std::vector(Arsenal::OwnList_DPSSort())) Arsenal::CheatDeleteWeapon(weapon->UniqueId);
    });
    cheats.RegisterButton(Weapon, "모든 무기 획득", "statics에 등록된 모든 무기 1종을 1개씩 획득합니다.", [] {
        // Owned weapons aren't skipped, so a second press hands out another of each.
        for (auto* weapon : WeaponData::GetAllData())
            if (weapon->id <= LAST_OF_ALL_WEAPONS) GiveWeapon(weapon->id);
    });
    // The lambdas below capture slot by value, since the loop variable is gone by the time the
    // panel calls them. The number in the names is the index itself, starting at 0.
    for (int32_t slot = 0; slot < WEAPON_MAX_SLOT_COUNT; ++slot) {
        cheats.RegisterLabel(Weapon, Format("무기 {0}번 현재 weaponId", slot), "장착한 무기의 WeaponData의 id를 출력합니다.", [slot] {
            auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot);
            return weapon ? ToText(weapon->WeaponId) : NONE;
        });
        cheats.RegisterInputField(Weapon, Format("무기 {0}번 슬롯 장착", slot), "WeaponData의 id로 장착합니다.",
                                  WithNumber<int32_t>([slot](int32_t weaponId) {
                                      // Checked before the slot is touched, so a mistyped id
                                      // leaves the equipped weapon in place. ApplyWeapon does it
                                      // the other way round and empties the slot first.
                                      if (!DataBase::Get<WeaponData>(weaponId)) return;
                                      WeaponSlots::UnequipWeapon(slot);
                                      // Equips a newly made weapon by the unique id GiveWeapon
                                      // returns, even when one with the same weapon id is already
                                      // owned.
                                      EquipAt(GiveWeapon(weaponId), slot);
                                  }));
        // The slot is looked up when the number is entered, so it changes whatever is equipped at
        // that moment, and an empty slot ignores it.
        cheats.RegisterInputField(Weapon, Format("무기 {0}번 슬롯 레벨 변경", slot), "장착한 슬롯의 무기 레벨 변경하기",
                                  WithNumber<int32_t>([slot](int32_t level) {
                                      if (auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot))
                                          WeaponForge::CheatChangeWeaponLevel(weapon->UniqueId, level);
                                  }));
    }
    cheats.RegisterCheckBox(Weapon, "체인 라이트닝 스크린샷 목적으로 사용하기", "날아가는 각도 조절하기",
                            BattleSkillManager::CheatUseChainLighting);
    // Typed as whole degrees and stored as a float. This and the count below are written straight
    // into BattleManager's static values, so they stay until something sets them again.
    cheats.RegisterInputField(Weapon, "체인 라이트닝 각도 조절", "날아가는 각도 조절하기",
                              WithNumber<int32_t>([](int32_t degrees) { BattleManager::ChainSectorAngle = float(degrees); }));
    cheats.RegisterInputField(Weapon, "체인 라이트닝 개수 조절", "날아가는 개수 조절하기",
                              WithNumber<int32_t>([](int32_t count) { BattleManager::ChainSectorCount = count; }));
}

// ---- The hero

static std::string SumOfDps(const std::vector<StatModification>& modifications, EStatContentType source) {
    // Adds up one source's share of the dps. Given Dps 10 from WeaponOption, Dps 5 from
    // WeaponLevelBonus and another stat worth 7 from WeaponOption, asking for WeaponOption gives
    // 10. No match gives 0, not None.
    int64_t sum = 0;
    for (const StatModification& modification : modifications)
        if (modification.StatType == EStat::Dps && modification.ContentType == source) sum += modification.Value;
    return ToText(sum);
}

void CheatPlayerGroup::Register(CheatManager& cheats) {
    cheats.RegisterCheckBox(ECheatGroup::Player, "플레이어 무적", "데미지 0 무적!", BattleManager::CheatSetInvinsible);
    // The hero is fetched on the press and not at registration, so the current one is healed.
    cheats.RegisterButton(ECheatGroup::Player, "플레이어 체력 최대 회복", "플레이어 체력 100% 회복", [] { Hero::Get()->HealFullHp(); });
    cheats.RegisterInputField(ECheatGroup::Player, "플레이어 레벨 설정", "입력한 플레이어 레벨 적용",
                              WithNumber<int32_t>(PlayerLevel::CheatSetLevel));
    cheats.RegisterLabel(ECheatGroup::Player, "플레이어 레벨", "현재 플레이어 레벨", [] { return ToText(PlayerLevel::Level()); });
    // Shows the attack value of the level's data row, and None for a level without a row.
    cheats.RegisterLabel(ECheatGroup::Player, "플레이어 레벨 DPS", "PlayerLevelData", [] {
        auto* row = PlayerLevelData::Get(PlayerLevel::Level());
        return row ? ToText(row->Attack) : NONE;
    });
    cheats.RegisterLabel(ECheatGroup::Player, "어빌리티 DPS", "Ability Power",
                         [] { return SumOfDps(AbilityManager::GetStatModifications(), EStatContentType::Ability); });
    // The weapon's own dps. What options and level bonuses add is shown by separate labels below,
    // which filter one common list by source.
    for (int32_t slot = 0; slot < WEAPON_MAX_SLOT_COUNT; ++slot)
        cheats.RegisterLabel(ECheatGroup::Player, Format("Weapon slot({0}) DPS", slot), "Weapon DPS", [slot] {
            auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot);
            return weapon ? ToText(weapon->DPS()) : NONE;
        });
    cheats.RegisterLabel(ECheatGroup::Player, "무기 옵션 DPS", "Weapon",
                         [] { return SumOfDps(WeaponSlots::GetStatModifications(), EStatContentType::WeaponOption); });
    cheats.RegisterLabel(ECheatGroup::Player, "무기 레벨보너스 DPS", "Weapon",
                         [] { return SumOfDps(WeaponSlots::GetStatModifications(), EStatContentType::WeaponLevelBonus); });
    cheats.RegisterLabel(ECheatGroup::Player, "코스튬 DPS", "Costume",
                         [] { return SumOfDps(CostumeManager::GetStatModifications(), EStatContentType::Costume); });
    cheats.RegisterLabel(ECheatGroup::Player, "특수 업그레이드 DPS", "SpecialUpgrade",
                         [] { return SumOfDps(SpecialUpgradeManager::GetStatModifications(), EStatContentType::SpecialUpgrade); });
}

void CheatAbilityGroup::Register(CheatManager& cheats) {
    // One table feeds two loops, so an ability added here gets both an input field and a label.
    // The table is local and ends with Register, which is why the lambdas copy the ability. The
    // texts are literals and outlive it.
    struct {
        E_AbilityType ability;
        const char *name, *description;
    } abilities[] = {{E_AbilityType::Power, "Power", "Ability Power"},
                     {E_AbilityType::Cargo, "Cargo", "Ability Cargo"},
                     {E_AbilityType::MoveSpeed, "Move Speed", "Ability MoveSpeed"},
                     {E_AbilityType::Hp, "Hp", "Ability Hp"},
                     {E_AbilityType::HPRegen, "Hp Regen", "Ability HpRegen"},
                     {E_AbilityType::Crit_Rate, "Critical Rate", "Ability Critical Rate"},
                     {E_AbilityType::AttackSpeed, "Attack Speed", "Ability AttackSpeed"},
                     {E_AbilityType::DoubleAttack_Rate, "Double Attack Rate", "Ability Double Attack Rate"},
                     {E_AbilityType::TripleAttack_Rate, "Triple Attack Rate", "Ability Triple Attack Rate"}};
    for (auto& [ability, name, description] : abilities)
        cheats.RegisterInputField(Ability, Format("{0} 입력", name), description,
                                  WithNumber<int32_t>([ability](int32_t level) { AbilityManager::SetAbilityLevel(ability, level); }));
    // Runs as a second loop so that the inputs are registered before the level labels. The
    // different name patterns keep an ability's two entries apart.
    for (auto& [ability, name, description] : abilities)
        cheats.RegisterLabel(Ability, Format("현재 레벨 - {0}", name), description,
                             [ability] { return ToText(AbilityManager::GetAbilityLevel(ability)); });
}

// ---- Special upgrades

static void TearDownSpecialUpgradeBuilding() {
    int32_t id = DataBase::Require<BuildingData>(BuildingData::SpecialUpgrade)->id;
    BuildingController* controller = WorldManager::Instance().GetBuildingController(id);
    // Without a controller in the world there is no building to put back.
    if (!controller) return;
    controller->SetPaidValue(E_StackableItemType::Stackable_Gold, 0);
    // The building object is reused: released, then initialised again with the same controller.
    // The state is set after that, so NotVisible is what remains.
    controller->BuildingObject()->Release();
    controller->BuildingObject()->Init(controller);
    controller->CheatChangeState(BuildingStateType::NotVisible);
}
// Puts progress back to where the special upgrade is first earned. The main quest must be reset
// before quests up to 67 are cleared, because the reset would otherwise undo the clearing.
static void ReturnToSpecialUpgradeQuest() {
    SpecialUpgradeManager::ResetGradeLevel();
    CheatQuestGroup::ResetMainQuest();
    TearDownSpecialUpgradeBuilding();
    CheatQuestGroup::ClearQuestsUpTo(CheatSpecialUpgradeGroup::ONBOARDING_QUEST_ID);
    // Upgrades counted before the reset would otherwise still stand in this counter.
    GlobalEventManager::SetEventCount(E_GlobalEventType::UpgradeSpecialStat, 0, 0);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSpecialUpgrade, false);
}

void CheatSpecialUpgradeGroup::Register(CheatManager& cheats) {
    cheats.RegisterButton(SP_Upgrade, "특수 업그레이드 퀘스트 리셋", "특수 업그레이드를 획득 퀘스트로 돌아갑니다.",
                          ReturnToSpecialUpgradeQuest);
    cheats.RegisterButton(SP_Upgrade, "특수 업그레이드 초기화", "특수 업그레이드를 1성으로 리셋합니다.",
                          SpecialUpgradeManager::ResetGradeLevel);
    // The text goes on unparsed, unlike the inputs that use WithNumber, so ChangeGrade also
    // receives text that isn't a number.
    cheats.RegisterInputField(SP_Upgrade, "특수 업그레이드 레벨 설정", "특수 업그레이드를 입력한 레벨로 변경합니다.",
                              [](const std::string& grade) { SpecialUpgradeManager::ChangeGrade(grade); });
    cheats.RegisterLabel(SP_Upgrade, "현재 등급", "현재 등급", [] { return ToText(SpecialUpgradeManager::CurGradeLevel()); });
    using enum E_BonusOption;
    // The option is formatted into the name, giving each label its own. The lambda copies it and
    // asks for the level whenever the label is read.
    for (auto option : {DpsMult, CargoMult, HpMult, LifeStealAdd, MoveSpeedMult, HPRegenMult, CritRateAdd, DoubleAttackRate,
                        SkillDamageMult, TrippleAttackRate, SkillCooldownAdd})
        cheats.RegisterLabel(SP_Upgrade, Format("레벨({0})", option), "각 특수 업그레이드 스탯 레벨 표기",
                             [option] { return ToText(SpecialUpgradeManager::GetStatLevel(option)); });
}

} // namespace Vantrel::Cheat
