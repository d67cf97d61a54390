/*
 * Plays the opening of the game through touch input alone and checks how far one gets in five
 * minutes. Each turn looks for an arrow to tap, then for a button that can be tapped, and only
 * then walks a short way towards the place of the current quest. Nothing is remembered between
 * turns: quest, windows and path are read afresh, so an interrupted walk simply resumes. The game
 * scene has to be reached before the player can be fetched, which the order of the fixture's
 * members ensures.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Land.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

// Plays with a thumb alone: taps where an arrow points, leaves what has opened, and walks to what the quest wants.
class Newcomer : public testing::Test {
protected:
    // One turn, to be called over and over. After a tap it waits 0.6 seconds for the screen to
    // react. While the joystick is disabled it just lets a little time pass.
    void PlayOn() {
        if (TapAtArrow() || TapButton()) return play.Seconds(0.6);
        if (hero->EnableJoyStickControl()) return StepTo(QuestPlace());
        play.Seconds(0.2);
    }
    static int32_t Quest() { return QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID); }

    Play play;

private:
    bool TapAtArrow() {
        for (Image* image : Scene::Find("UILayerGroup")->GetComponentsInChildren<Image>()) {
            if (!image->GetObject()->IsActiveInHierarchy() || image->GetSprite() != guide) continue;
            // Screen positions are scaled to a height of 1280 and count from the bottom, while
            // taps count from the top. The tap goes 50 units along the arrow's own downward
            // direction: an unturned arrow at (360, 640) on a screen 1280 high gives a tap at
            // (360, 690).
            Vector2 point = RectTransform::Of(image->GetObject())->ScreenCenter() * (1280 / Screen::Size().y);
            Vector3 tip = image->GetObject()->Rotation() * -Vector3::Up * 50;
            play.Tap({point.x + tip.x, 1280 - point.y - tip.y});
            return true;
        }
        return false;
    }
    bool TapButton() {
        // The first of these that can be tapped wins, so their order decides when several are
        // open.
        for (const char* button : {"PlayerLevelUpRewardView/BTN_Free", "QuestPopupView/BTN_Confirm", "WeaponAcquireView/BTN_Click",
                                   "WeaponEquipmentView/BTN_StoreReal", "ChestRewardView/BTN_BgBlack", "ChestRewardListView/BTN_BgBlack",
                                   "ChestManagementView/Slot0/BTN_Frame_Completed", "WeaponDetailView/BTN_Close",
                                   "WeaponManagementView/BTN_Close", "AbilityPopupView/BTN_Close", "QuestPanelViewList/BTN_Achieved"})
            if (Thumb::CanTap(button)) return play.Tap(button), true;
        constexpr int32_t OpenTheChest = 9; // he waits for it
        // Until this quest is achieved the chest window stays open; closing it is otherwise the
        // last resort when no other button can be tapped.
        bool isWaiting = Quest() == OpenTheChest && !QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID);
        if (isWaiting || !Thumb::CanTap("ChestManagementView/BTN_Close")) return false;
        return play.Tap("ChestManagementView/BTN_Close"), true;
    }

    void StepTo(const Vector3& goal) {
        if (hero->InInteraction() && DistanceTo(goal) < 2) return play.Seconds(0.5); // he works
        auto way = NavMesh::FindPath(hero->CurPosition(), goal);
        // Corners within 0.2 are passed over, such as the one he already stands on. If none is
        // left, or there is no path, he waits instead.
        auto next = std::ranges::find_if(way, [&](const Vector3& corner) { return DistanceTo(corner) > 0.2f; });
        if (next == way.end()) return play.Seconds(0.3);
        Vector3 direction = (*next - hero->CurPosition()).Flat().Normalized() * 100;
        // World z becomes screen y upside down: straight ahead along z is a drag from (360, 900)
        // to (360, 800). The drag gets shorter near a corner so that he does not run past it: 0.2
        // seconds at a distance of 0.9, and the full 0.5 from 2.7 on.
        play.Drag({{360, 900}, {360 + direction.x, 900 - direction.z}}, std::min(0.5f, 0.05f + DistanceTo(*next) / 6));
    }
    float DistanceTo(const Vector3& place) const { return (place - hero->CurPosition()).Flat().Length(); }
    template<class T> Vector3 Nearest(const std::function<bool(const T*)>& fits) const {
        Vector3 nearest = hero->CurPosition() + Vector3(1000, 0, 0);
        for (T* component : Living<T>())
            if (Vector3 place = component->GetObject()->Position();
                component->GetObject()->IsActiveInHierarchy() && fits(component) && DistanceTo(place) < DistanceTo(nearest))
                nearest = place;
        return nearest;
    }
    // Turns the condition of the current quest into a place on the ground. Enemies, chests and
    // plants are searched anew each time, so the goal changes once the nearest one is dead, taken
    // or harvested. Kinds of quest without a case of their own lead home.
    Vector3 QuestPlace() const {
        using enum E_GlobalEventType;
        auto& world = WorldManager::Instance();
        auto building = [&](int32_t id) { return world.GetBuildingController(id)->BuildingObject(); };
        int32_t chestHouse = DataBase::Require<BuildingData>(BuildingData::ChestHouse)->id;
        const QuestData* quest = QuestData::Get(Quest());
        switch (quest->Condition_Type_Enum) {
        case Guide_AcquireTutoDagger: {
            Vector2 place = BattleManager::CurWorld()->GetLand()->Things("dagger").front()->Place();
            return {place.x, 0, place.y};
        }
        case Kill_SpecificEnemy:
            return Nearest<Enemy>([&](const Enemy* foe) { return foe->IsAlive() && foe->Data()->id == quest->Condition_Param; });
        case Build_SpecificBuilding: return building(quest->Condition_Param)->Core()->PurchasePlace->GetObject()->Position();
        case GetTreasureBox:
            // The quest has two legs: first to the nearest chest in the field, then, with it in
            // his arms, to the chest house.
            if (hero->IsCarryingChest()) return building(chestHouse)->GetObject()->Position();
            return Nearest<FieldChest>([](const FieldChest*) { return true; });
        case OpenTreasureBox: return building(chestHouse)->Core()->BuildingRange->GetObject()->Position();
        case Collect_SpecificObject:
            return Nearest<HarvestableObject>([](const HarvestableObject* thing) {
                return thing->InteractionType() == E_InteractionType::PickPicking && !thing->IsHarvestComplete();
            });
        default: return world.TF_Home()->Position();
        }
    }

    // The comma runs the game up to its scene before the player is asked for. It relies on play
    // being declared above, as members are initialized in the order of their declaration.
    Player* hero = (play.UntilGameScene(), Player::Instance());
    Ref<Sprite> guide = Resources::Load<Sprite>("UI/Icons/guide");
};

} // namespace

// From the first step to the way to the first giant, in the time that is meant for it.
TEST_F(Newcomer, IsReadyForTheFirstGiantWithinFiveMinutes) {
    constexpr int32_t OldKnothole = 15;
    while (Quest() < OldKnothole && Time::Now() < 300) PlayOn();
    // The loop also ends when time runs out; then the quest he is stuck at is named in the
    // message.
    EXPECT_EQ(Quest(), OldKnothole) << QuestManager::GetDescText_FilledWithConditions(Quest());
    EXPECT_TRUE(WeaponManager::IsMergeAble()) << "he forged only when he was told, and has no three alike for the task to merge them";
}
