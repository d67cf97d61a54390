/*
 * Turns quest data into what the player sees: progress, icons and a description, and it flies the
 * camera to the quest's enemy or building. Nothing is remembered between calls; the data is looked
 * up by id, and the progress comes from QuestManager or PlayerLevel. A quest that is not found
 * gives -1, null or an empty text, which callers must expect. Camera flights go through FocusEnemy
 * or FocusBuilding to Visit, which reserves them.
 */
#include "Game/Quest/QuestDisplay.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

using enum E_GlobalEventType;

void QuestDisplay::GetQuestProgression(int32_t groupId, float& rate, int64_t& progressionCount, int64_t& conditionCount) {
    // Set before the first return, so the caller gets -1 in all three when the group has no quest,
    // and never an old value.
    rate = -1, progressionCount = conditionCount = -1;
    auto* info = QuestManager::GetQuestInfo(groupId);
    auto* quest = info ? QuestData::Get(info->QuestId) : nullptr;
    if (!quest) return;
    conditionCount = quest->Condition_Value;
    // A level quest is measured by the level the player has now, not by the stored progress: level
    // 7 of 10 gives a rate of 0.7.
    progressionCount = quest->Condition_Type_Enum == Level_Reached ? PlayerLevel::Level() : info->QuestProgress;
    // The rate is not capped, so 12 of 10 gives 1.2. A condition of 0 counts as met, which also
    // avoids dividing by it.
    rate = conditionCount > 0 ? float(progressionCount) / float(conditionCount) : 1;
}

Sprite* QuestDisplay::GetQuestIcon(int32_t questId) {
    auto* quest = QuestData::Get(questId);
    if (!quest) return nullptr;
    E_GlobalEventType type = quest->Condition_Type_Enum;
    Sprite* icon = nullptr;
    if (type == Kill_SpecificEnemy) {
        if (auto* enemy = DataBase::Get<EnemyData>(quest->Condition_Param))
            icon = CacheResourceManager::Instance().GetEnemyIcon("Face_" + enemy->key);
    } else if (type == Collect_SpecificObject)
        icon = CacheResourceManager::Instance().GetCurrencyIcon(E_StackableItemType(quest->Condition_Param));
    else if ((type == Upgrade || type == Upgrade_Reached) && quest->Condition_Param) // 0: any ability
        icon = SO_ConfigData::Instance()->GetAbilityCategorySprite(quest->Condition_Param);
    else if (type == UpgradeSpecialStat)
        icon = Resources::Load<Sprite>("Ability/Icons_SpecialUpgrade/Icn_MassiveMuscle");
    else if (type >= PurchaseShopFirstChest && type <= PurchaseShopWarriorChest)
        icon = Resources::Load<Sprite>("InAppShop/Textures/Icon_Shop");
    else
        icon = Resources::Load<Sprite>(ICN_PATH_QUEST + std::string(ToText(type)));
    // A missing icon is only logged; the caller still gets null.
    if (!icon)
        Log::Error(Format("[GetQuestIcon]퀘스트 아이콘이 없습니다. questData.conditionType({0}) conditionParam({1})", type,
                          quest->Condition_Param));
    return icon;
}
Sprite* QuestDisplay::GetRewardIcon(int32_t questId) {
    auto* quest = QuestData::Get(questId);
    if (!quest) return nullptr;
    auto& icons = CacheResourceManager::Instance();
    switch (quest->Reward_Type_Enum) {
    case E_ItemType::StackableItem: return icons.GetCurrencyIcon(E_StackableItemType(quest->Reward_Param));
    case E_ItemType::Exp: return icons.GetCurrencyIcon(E_StackableItemType::Stackable_Exp);
    case E_ItemType::Weapon: {
        auto* weapon = DataBase::Get<WeaponData>(quest->Reward_Param);
        return weapon ? icons.GetWeaponIcon(weapon->IconSprite) : nullptr;
    }
    // The other kinds of reward have no icon here, and the caller gets null.
    default: return nullptr;
    }
}

std::string QuestDisplay::GetDescText_FilledWithConditions(int32_t questId) {
    auto* quest = QuestData::Get(questId);
    if (!quest) return "";
    // A copy is filled in, and the quest's own text keeps its marks. {1} becomes the name and {0}
    // the number: "Beat {0} {1}" with 5 and Wolf reads "Beat 5 Wolf".
    std::string text = quest->Desc;
    E_GlobalEventType type = quest->Condition_Type_Enum;
    int32_t id = quest->Condition_Param;
    const char* error = nullptr;
    if (type == Build_SpecificBuilding || type == Build_SpecificBuilding_LevelUp) {
        if (auto* building = DataBase::Get<BuildingData>(id))
            text = Replace(text, "{1}", building->Name);
        else
            error = "[QuestPanelView] building 데이터가 없습니다! : questID={0}, buildingID={1}, Type={2}";
    } else if (type == Kill_SpecificEnemy) {
        if (auto* enemy = DataBase::Get<EnemyData>(id))
            text = Replace(text, "{1}", enemy->Name);
        else
            error = "[QuestPanelView] enemy 데이터가 없습니다! : questID={0}, enemyID={1}, Type={2}";
    }
    // Without the building or enemy the text is returned as written, with its marks unfilled.
    if (error) return Log::Error(Format(error, questId, id, type)), quest->Desc;
    return Replace(text, "{0}", std::to_string(quest->Condition_Value));
}

static void Visit(CameraFocusInfo visit) {
    visit.IsToGoal = true;
    CameraManager::ReserveFocusCamera(std::move(visit));
}

static void FocusEnemy(const QuestData* quest) {
    const int32_t enemyId = quest->Condition_Param;
    EnemySpawner* spawner = WorldManager::Instance().FindEnemySpawnGroup(enemyId);
    if (!spawner) return;
    // While the group is waiting to come back there is nothing to look at, so a message takes the
    // place of the flight.
    if (!spawner->IsEnemySpawned()) return SimpleToastMessage::Show("Enemies will respawn shortly.");
    // Runs only when the flight starts, and the spawner may be gone by then, hence the Ref and its
    // test. The stop motion comes either way.
    auto onStart = [place = Ref<EnemySpawner>(spawner)] {
        if (place) place->ShowFocusFX();
        TimeManager::StartStopMotion(5);
    };
    Visit(CameraManager::GetEnemyFocusInfo(enemyId, spawner->GetCameraFocusTarget(), onStart));
}

static void FocusBuilding(int32_t buildingId) {
    BuildingController* building = WorldManager::Instance().GetBuildingController(buildingId);
    if (!building) return;
    // Needs nothing of the building, so it captures nothing.
    auto onStart = [] { TimeManager::StartStopMotion(5); };
    Visit(CameraManager::GetBuildingFocusInfo(buildingId, building->BuildingTransform(), onStart));
}

// Only quests to beat a certain enemy or to build or raise a building have a place to show; for
// others nothing happens.
void QuestDisplay::FocusCameraToQuest(const QuestData* quest) {
    if (!quest) return;
    if (quest->Condition_Type_Enum == Kill_SpecificEnemy) FocusEnemy(quest);
    if (quest->Condition_Type_Enum == Build_SpecificBuilding || quest->Condition_Type_Enum == Build_SpecificBuilding_LevelUp)
        FocusBuilding(quest->Condition_Param);
}

} // namespace Vantrel
