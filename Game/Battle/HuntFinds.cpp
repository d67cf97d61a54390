/*
 * Finds things worth a detour while the hero hunts by himself. Look refreshes _place at intervals:
 * a gift comes first, and a field chest is tried only when there is none and he is free and bound
 * for home. The remaining methods deal with the chest house: how many chests are ready, whether he
 * stands near while one is about to open, and whether a visit is due. Weakness, lost pockets and a
 * fresh order hold him back from such visits.
 */
#include "Game/Battle/HuntFinds.h"
#include "Engine/Navigation/NavWay.h"
#include "Game/Battle/Danger.h"
#include "Game/Battle/HuntFears.h"
#include "Game/Battle/HuntGoals.h"
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/Player.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/Destination.h"

namespace Vantrel {

static Vector3 Home() { return WorldManager::Instance().TF_Home()->Position(); }

void HuntFinds::Look() {
    constexpr float interval = 0.5f, atHome = 20;
    if (TimeManager::CurTime() < _nextLook) return;
    _nextLook = TimeManager::CurTime() + interval;
    // Emptied before the auto mode check, so leaving auto mode drops the place. The old one is
    // kept for FindGift, which sets it no detour limit.
    const SceneObject* last = std::exchange(_place, nullptr).Get();
    if (!_hero.IsAutoModeState()) return;
    const SceneObject *shown = OnboardingArrow::CurrentTarget(), *sought = Destination::SoughtPlace();
    if (!sought) sought = _taken.Get();
    const bool isIdle = !sought && !_goals.Fears().IsWeak() && !_goals.Fears().ArePocketsLost() && !_goals.IsFacingFoe();
    _place = FindGift(sought, isIdle, last);
    // An arrow decides by whether it points within 20 of home; without one, he counts as bound
    // home when no prey is asked for.
    const bool isBoundHome = _goals.Haul().IsHomeward() || (shown ? Distance(shown->Position(), Home()) < atHome : !_goals.IsPreyAsked());
    if (!_place && isIdle && isBoundHome && !HuntGoals::IsJustSent()) _place = FindChest(); // else his task would have to wait
}
SceneObject* HuntFinds::FindGift(const SceneObject* sought, bool isIdle, const SceneObject* last) const {
    constexpr float speed = 4, reserve = 5, aside = 25;
    const SceneObject* shown = OnboardingArrow::CurrentTarget();
    SceneObject* found = nullptr;
    for (const GiftChestController* gift : Living<GiftChestController>()) {
        Vector3 here = _hero.CurPosition(), place = gift->GetObject()->Position();
        bool isSought = gift->GetObject() == sought, isFree = isIdle && !HasLeft(gift->GetObject());
        // The sought gift skips these tests. Others need an idle hero, must not have been left
        // before, and must be unguarded and not the very spot the arrow shows.
        if (!isSought && (!isFree || Danger::FindGuard(place) || (shown && Distance(shown->Position(), place) < 1))) continue;
        // With 8 seconds left, 3 remain after the reserve, so the way must be under 12. With 30
        // left the time allows 100, but the limit of 25 holds for a new find. At 5 or fewer
        // nothing unsought qualifies.
        float way = 0, time = float(gift->SecondsLeft()) - reserve;
        if (isSought && gift->SecondsLeft() == 0) time = INFINITY; // it stays
        std::optional<Vector3> leg = NavWay::FindLeg(here, place, {}, &way);
        const float most = isSought || gift->GetObject() == last ? INFINITY : aside; // he doesn't turn back from it
        // An unsought gift must be the end of the first leg itself; a sought one may lie behind
        // further legs.
        if (leg && (isSought || leg == place) && way < std::min(speed * time, most)) found = gift->GetObject();
    }
    return found;
}
// He can't fight with it in his arms, nor take the portal.
SceneObject* HuntFinds::FindChest() const {
    constexpr float far = 100, back = 4;
    const SceneObject* shown = OnboardingArrow::CurrentTarget(); // when it is nearer it comes first
    // An arrow 12 away lowers the limit to 12; with none, or a farther one, it is 30.
    const float aside = std::min(30.f, shown ? Distance(shown->Position(), _hero.CurPosition()) : INFINITY);
    if (ChestManager::IsFullSlot() || !OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenChestStore)) return nullptr;
    auto isWithin = [](float most, const Vector3& from, const Vector3& to) {
        float way = 0;
        // The straight distance is compared first, which spares the path search for chests too far
        // off.
        return Distance(from, to) < most && NavWay::FindLeg(from, to, {}, &way) && way < most;
    };
    for (const FieldChest* chest : Living<FieldChest>()) {
        Vector3 place = chest->GetObject()->Position();
        if (!chest->Interactable() || Danger::FindGuard(place)) continue;
        // When he is 40 from home, a chest 43 from home is still allowed, one at 45 is passed
        // over.
        if (_goals.Haul().IsHomeward() && Distance(place, Home()) > Distance(_hero.CurPosition(), Home()) + back)
            continue; // his pockets first
        // Both ways must fit, to the chest and from there home with it. The first chest that
        // passes is taken, not the nearest.
        if (isWithin(aside, _hero.CurPosition(), place) && isWithin(far, place, Home())) return chest->GetObject();
    }
    return nullptr;
}
void HuntFinds::SetReadyChests(SceneObject* house, int32_t count) {
    _chestHouse = house;
    _ready = count;
    // Lowered along with the count, so a new chest shows up again: with 3 left behind and the
    // count falling to 1, a later count of 2 is more than was left.
    _leftReady = std::min(_leftReady, count);
}
bool HuntFinds::IsAtChests() const {
    constexpr float near = 8, soon = 12;
    // Empty slots are skipped before their time is asked for.
    return _chestHouse && Distance(_hero.CurPosition(), _chestHouse->Position()) < near &&
           std::ranges::any_of(ChestManager::OwnChestList(),
                               [](const OwnedChest& chest) { return chest && ChestManager::SecondsToReveal(*chest) < soon; });
}
bool HuntFinds::IsChestReady() const {
    const float near = _goals.IsOnHisWay() ? 8 : 25; // he doesn't turn back for it
    constexpr float there = 8;
    // The house is tested first, as the distances below use it. Chests he has already left don't
    // count: 2 ready and 2 left gives no visit.
    if (!_chestHouse || _ready <= _leftReady || _goals.Fears().IsWeak() || _goals.Fears().ArePocketsLost()) return false;
    if (HuntGoals::IsJustSent() || _hero.IsAutoModeSwitchedOff()) return false;
    const SceneObject* shown = OnboardingArrow::CurrentTarget();
    bool isShown = shown && Distance(shown->Position(), _chestHouse->Position()) < there; // it leads into the house
    return !isShown && Distance(_hero.CurPosition(), _chestHouse->Position()) < near;
}

} // namespace Vantrel
