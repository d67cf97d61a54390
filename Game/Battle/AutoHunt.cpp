#include "Game/Battle/AutoHunt.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/Player.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/CargoHold.h"

namespace Vantrel {

AutoHunt::AutoHunt(Player& hero) : _hero(hero) {
    _timer.SetAlarmTime(Player::AUTOMODE_ENTER_WAITTIME);
    _timer.AddAlarmListener(this, &AutoHunt::SwitchOn);
}

bool AutoHunt::IsPossible() const { return OnBoardingManager::IsBoneFireUnlocked() && !_hero.IsAtHome() && _hero.IsAvailableAutoMode(); }
// Also at a tree or a rock that a quest asks for: he goes on to the next one.
bool AutoHunt::IsResting() const {
    return _hero.IsAvailableAutoMode() || (_hero.InInteraction() && !_hero.IsCarryingChest() && FindHarvest());
}
void AutoHunt::SwitchOn() { _isOn |= OnBoardingManager::IsBoneFireUnlocked() && !_hero.IsAtHome() && IsResting(); }

void AutoHunt::Update(bool isDisturbed) {
    if (_hero.IsAlive() && IsResting()) _timer.ElapsedTime(TimeManager::DeltaTime());
    if (!_hero.IsAutoModeState() && isDisturbed) _timer.Stop();
    _nears = !_timer.TimeOver() && IsPossible() && FindWork() ? _timer.ElapsedRate() : 0;
    if (_hero.IsAutoModeState() && !_ground.HasSpawners() && !FindWork()) { // he came for goods alone
        End();
        Wait(); // for what comes next
    }
}
bool AutoHunt::FindWork() { return FindGround() || FindGoods() || FindHarvest(); }
// Whoever is on the screen; to those who are too strong for him he does not go by himself.
bool AutoHunt::FindGround() {
    Vector3 here = _hero.CurPosition();
    if (!_ground.TrySearchSpawners(here, IN_SIGHT)) return false;
    Enemy* foe = Target();
    if (IsInVillage() && (!foe || Distance(foe->GetObject()->Position(), here) > CLOSE)) return _ground.TrySearchSpawners(here, INSIDE);
    return !foe || !foe->IsHard() || _ground.TrySearchSpawners(here, INSIDE);
}
// Among his houses he rather looks around.
bool AutoHunt::IsInVillage() const {
    constexpr float radius = 17;
    return (_hero.CurPosition() - WorldManager::Instance().TF_Home()->Position()).Flat().Length() < radius;
}
void AutoHunt::Begin() {
    if (!IsPossible() || !FindWork()) return;
    _hero.SetEnableHeadRotation(true);
    _ground.ShowSpawnerRange();
    _hero._onChangeAutoMode(true);
    _hero.ChangeState(E_UnitState::AutoMode_Idle);
}
void AutoHunt::End() {
    if (_hero.IsCarryingChest()) return;
    _isOn = false;
    _ground.ClearSpawners();
    _hero._onChangeAutoMode(false);
}

Enemy* AutoHunt::Target() const {
    Vector3 here = _hero.CurPosition();
    int land = NavMesh::PieceAt(here, 1);
    bool isWeak = _hero.Hp() * 3 < _hero.MaxHp(); // he heals before he looks for others
    Enemy* best = nullptr;
    for (Enemy* enemy : _ground.GetEnemies())
        if (!enemy->IsBig() && (!isWeak || enemy->InBattle()) && NavMesh::PieceAt(enemy->GetObject()->Position(), 1) == land &&
            (!best || enemy->GetDistanceSqrByTransform(here) < best->GetDistanceSqrByTransform(here)))
            best = enemy;
    return best;
}
static bool IsAskedFor(E_StackableItemType goods) {
    auto* quests = QuestManager::ActiveQuestInfos();
    return quests && std::ranges::any_of(*quests, [&](auto& entry) {
               const QuestData* quest = DataBase::Get<QuestData>(QuestManager::GetCurrentQuestId(entry.first));
               return quest && quest->Condition_Type_Enum == E_GlobalEventType::Collect_SpecificObject &&
                      E_StackableItemType(quest->Condition_Param) == goods && !QuestManager::IsAchievedQuest(entry.first);
           });
}
HarvestableObject* AutoHunt::FindHarvest() const {
    constexpr float near = 9;
    if (CargoHold::CheckCargoMaxed()) return nullptr;
    Vector3 here = _hero.CurPosition();
    int land = NavMesh::PieceAt(here, 1);
    HarvestableObject* best = nullptr;
    float least = near;
    for (Component* component : TypeOf<HarvestableObject>().living) {
        auto* thing = static_cast<HarvestableObject*>(component);
        Vector3 place = thing->GetObject()->Position();
        if (thing->IsHarvestComplete() || Distance(place, here) >= least || !IsAskedFor(thing->Goods())) continue;
        if (NavMesh::PieceAt(place, 2) == land) best = thing, least = Distance(place, here);
    }
    return best;
}
StackableItem* AutoHunt::FindGoods() const {
    constexpr float near = 5, sameFloor = 0.5f;
    Vector3 here = _hero.CurPosition();
    bool isFull = CargoHold::CheckCargoMaxed();
    StackableItem* best = nullptr;
    float least = near;
    for (Component* component : TypeOf<StackableItem>().living) {
        auto* item = static_cast<StackableItem*>(component);
        if (!item->Interactable() || !item->IsActiveAndEnabled() || (isFull && !StackableItemHelper::IsPreciousItem(item->ItemType())))
            continue;
        Vector3 way = item->GetObject()->Position() - here, ground;
        if (way.Length() >= least || std::abs(way.y) > sameFloor || !NavMesh::FindNearest(here + way, sameFloor, ground)) continue;
        best = item, least = way.Length();
    }
    return best;
}

} // namespace Vantrel
