/*
 * Chooses whom he fights and carries the fight through. Hunt takes a spawner from ChoosePrey,
 * walks towards its nearest living enemy one step per call and hands over to Fight within 7;
 * FightOn is the loop of single moves that Fight and FightGiant share. What goes wrong shapes
 * later choices: _beatenBy keeps the power at which a foe beat him, and _avoided the time until
 * which a spawner is left alone. A wanted id of 0 leaves him free to choose, AnyElite stands for
 * every elite.
 */
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Playthrough/Diary.h"
#include "Playthrough/FreePlayer.h"
#include "Playthrough/Hand.h"
#include <set>

using namespace Vantrel;
using enum E_StackableItemType;

static constexpr int32_t AnyElite = -1;

static double HerosDps() {
    int64_t dps = TotalPowerManager::DPS_MainWeapon() + TotalPowerManager::DPS_MainWeapon_Skill() + TotalPowerManager::DPS_SubWeapons() +
                  TotalPowerManager::DPS_SubWeapons_Skill();
    // The larger of the two, so that the estimate never falls below his plain figures.
    return double(std::max(dps, Player::Instance()->OriginStat()->DPS()));
}
static double SecondsFor(const EnemyData& foe) {
    double dps = HerosDps();
    // He is taken to strike with 70% of his figures, and half a second goes to each foe on top.
    // With 100 a second, a foe of 700 life takes 700 / 70 + 0.5 = 10.5 seconds. Where
    // MaxHp_DPSMult is 7, its life grows by 700 and it takes 20.5, however small its own life
    // seems beside his strength.
    return std::max((double(foe.MaxHp) + foe.MaxHp_DPSMult * dps) / (dps * 0.7), 0.35) + 0.5;
}

// Common foes he tries until they beat him; one who stands alone he looks at first.
bool FreePlayer::Dares(const EnemySpawner& pack, int living, bool isCareful) const {
    const EnemyData& foe = *pack.Data();
    // Beaten at power 1000, he comes back at 1040. This holds for wanted foes too, and Hunt then
    // looks for somebody else.
    if (auto lost = _beatenBy.find(foe.id);
        lost != _beatenBy.end() && double(TotalPowerManager::TotalPower()) < 1.04 * double(lost->second))
        return false;
    if (!foe.IsLone()) return true;
    double seconds = SecondsFor(foe) + 1;
    if (!isCareful) return seconds < 150; // who is asked for one tries it
    double share = foe.EnemyType_Enum == E_EnemyType::Boss ? 0.56 : 0.75;
    // AttackPower is taken as harm per second, a share of which hits him. A boss with 100 against
    // a recovery of 6 costs 56 - 6 = 50 a second, so 20 seconds cost 1000, and he dares it only
    // with more than about 1429 life.
    double wounds = seconds * std::max(double(foe.AttackPower) * share - double(hero->OriginStat()->HPRegen()), 0.);
    return seconds < 150 && wounds < 0.7 * double(hero->MaxHp());
}

// What a quest or a step asks for and only few have
int32_t FreePlayer::MissingSoul() const {
    // A price he is saving for comes first and is not held back by _nextSoul; that delay only
    // concerns _soul.
    for (auto& cost : _saving)
        if (int32_t kind = int32_t(cost.CostType); kind > 200 && kind < 300 && Own(cost.CostType) < cost.Amount) return kind;
    return Diary::Played() > _nextSoul ? _soul : 0;
}

// Works in two passes: the first finds the land whose common foes earn most over a whole trip from
// home, the second the pack that pays best from where he stands. Null means that nobody fits.
EnemySpawner* FreePlayer::ChoosePrey(int32_t wanted) {
    int32_t stage = std::min(TheWorld().UnlockedStage(), 6);
    int32_t soul = wanted ? 0 : MissingSoul();
    int64_t common = 1; // what a usual foe pays by now
    for (auto* foe : EnemyData::GetAllData())
        if (foe->ThemeId == stage && foe->EnemyType_Enum == E_EnemyType::Normal) common = std::max(common, foe->DropGoldAmount);
    auto worth = [&](int kind, int amount) {
        double gem = FreeGold() < 0 ? 0 : 0.7; // while he saves gold he doesn't run after gems
        // A missing soul is worth 60 usual foes, enough to draw him to packs he would otherwise
        // pass by.
        return kind == int(Stackable_Gem) ? gem * double(common) * amount : soul && kind == soul ? 60. * double(common) * amount : 0.;
    };
    int32_t land = 1; // whose common foes pay best, the way there and back in mind
    double bestTrip = 0, room = double(UserCurrencyManager::MaxCargo());
    for (EnemySpawner* pack : Living<EnemySpawner>()) {
        if (!pack->Data() || pack->Data()->EnemyType_Enum != E_EnemyType::Normal || pack->Data()->ThemeId > stage) continue;
        int number = int(pack->Enemies().size());
        if (!number || !Dares(*pack, number, true)) continue;
        double way =
            (pack->GetCameraFocusTarget()->Position() - TheWorld().TF_Home()->Position()).Flat().Length() * 1.3 / hero->GetAgentSpeed();
        // Gold per second within the pack, with 3.5 seconds to come to it: 5 foes with 10 gold and
        // 2 seconds each give 50 / 13.5 = 3.7.
        double rate = double(pack->Data()->DropGoldAmount) * number / (SecondsFor(*pack->Data()) * number + 3.5);
        // Foes fall one by one, so on average (number + 1) / 2 of them strike, 3 out of 5; half of
        // their power is counted.
        double blows = double(pack->Data()->AttackPower) * (number + 1) / 2 * 0.5 - double(hero->OriginStat()->HPRegen());
        double hunting = std::min(room / rate, 300.); // until his pockets are full or he is weak
        if (blows > 0) hunting = std::min(hunting, std::max(0.6 * double(hero->MaxHp()) / blows * 1.4, 5.));
        // Spreads the gain over the ways as well. At 4 a second, 100 seconds of hunting and 20 of
        // way it is 400 / (40 + 100 + 12) = 2.6; with the portal the way counts 1.3 times and it
        // is 2.9.
        double trip = rate * hunting / (way * (IsBuilt(BuildingData::Portal) ? 1.3 : 2) + hunting + 12);
        if (trip <= bestTrip) continue;
        bestTrip = trip;
        land = pack->Data()->ThemeId;
    }
    const std::set<int> reach = NavWay::PiecesFrom(hero->CurPosition(), 3);
    EnemySpawner* best = nullptr;
    double bestPay = 0;
    bool hasSoul = false;
    for (EnemySpawner* pack : Living<EnemySpawner>()) {
        if (!pack->Data()) continue;
        const EnemyData& foe = *pack->Data();
        bool isWanted = wanted == AnyElite ? foe.EnemyType_Enum == E_EnemyType::Elite : foe.id == wanted;
        // A wanted foe is taken wherever it stands; the tests on land, distance and length of the
        // fight below are for free choice only.
        if (wanted ? !isWanted : foe.ThemeId > stage) continue;
        if (auto avoided = _avoided.find(pack); avoided != _avoided.end() && avoided->second > Diary::Played()) continue;
        int living = int(std::ranges::count_if(pack->Enemies(), [](auto& enemy) { return enemy && enemy->IsAlive(); }));
        Vector3 place = pack->GetCameraFocusTarget()->Position();
        float distance = DistanceTo(place);
        float detour = pack == _prey ? 10 : 0; // the way to what he has chosen may lead off at first
        if (!wanted && foe.EnemyType_Enum == E_EnemyType::Fly && distance > 6) continue; // he doesn't run after them
        bool hasIt = soul && (foe.DropItemType == soul || foe.DropItemType2 == soul);
        // Without the soul he needs, a lone foe is worth it only when it is quick and near. The
        // detour of 10 keeps a foe chosen at 19 when the way first leads him out to 25.
        if (!wanted && foe.IsLone() && !hasIt && (SecondsFor(foe) > 15 || distance > 20 + detour)) continue;
        if (!wanted && !hasIt && foe.ThemeId != land && distance > 10 + detour) continue;
        if (!living || !Dares(*pack, living, wanted == 0)) continue;
        if (foe.EnemyType_Enum != E_EnemyType::Fly && !reach.contains(NavMesh::PieceAt(pack->GetObject()->Position(), 3))) continue; // behind a stair not yet built
        // Set only after all tests, so a foe with the soul that he does not dare or cannot reach
        // counts as none.
        hasSoul |= hasIt;
        double walk = distance * 1.3 / hero->GetAgentSpeed();
        double value =
            double(foe.DropGoldAmount) + worth(foe.DropItemType, foe.DropItemAmount) + worth(foe.DropItemType2, foe.DropItemAmount2);
        // The 1 added to the value lets packs that drop nothing still be compared by time. Value
        // 9, 4 living, 2 seconds each and a walk of 1 second pay 40 / 10 = 4.
        double pay = (value + 1) * living / (SecondsFor(foe) * living + walk + 1);
        if (pack == _prey) pay *= 2; // or he turns back and forth between two
        if (pay <= bestPay) continue;
        bestPay = pay;
        best = pack;
    }
    // Nobody has the soul now, so he stops asking for _soul for 400 seconds.
    if (soul && !hasSoul) _nextSoul = Diary::Played() + 400;
    return _prey = best;
}

void FreePlayer::Hunt(int32_t wanted) {
    EnemySpawner* pack = ChoosePrey(wanted);
    if (!pack && wanted) pack = ChoosePrey(0); // not there, or too strong yet
    if (!pack) {
        Diary::Doing("has nobody to fight");
        return Hand::Rest(0.5);
    }
    // Never stays null: ChoosePrey only returns packs with somebody living.
    Enemy* foe = nullptr;
    for (auto& enemy : pack->Enemies())
        if (enemy && enemy->IsAlive() && (!foe || DistanceTo(enemy->GetObject()->Position()) < DistanceTo(foe->GetObject()->Position())))
            foe = enemy.Get();
    if (wanted && foe->Data()->IsLone() && !foe->InBattle() && hero->Hp() * 3 < hero->MaxHp() * 2) return GoHome(); // not wounded into a duel
    Vector3 place = foe->GetObject()->Position();
    Diary::Doing(Format("hunts {0} at {1:f0} {2:f0}, life {3}/{4}, {5}", foe->Data()->Name, place.x, place.z, foe->Hp(), foe->MaxHp(),
                        foe->CurrentStateKeyName()));
    // FightOn gives up beyond 9, so a foe that moves about at the edge does not make him change
    // between walking and fighting.
    if (DistanceTo(place) < 7) return Fight(*foe);
    bool isFlying = pack->Data()->EnemyType_Enum == E_EnemyType::Fly;
    // Distance and path are meant for the ground, even when the foe is in the air above it.
    place.y = BattleManager::CurWorld()->GetLand()->Height({place.x, place.z});
    if ((!isFlying || NavMesh::FindNearest(place, 6, place)) && StepTo(place)) return;
    // Without this the same pack would be chosen again at once. A flier soon comes to another
    // place, so it is left alone for a shorter time.
    _avoided[pack] = Diary::Played() + (isFlying ? 20 : 180);
    if (!isFlying)
        Diary::Note(Format("no way to {0} at {1:f0} {2:f0} from {3:f0} {4:f0}", pack->Data()->Name, place.x, place.z, hero->CurPosition().x,
                           hero->CurPosition().z));
}

// True means the loop ran out: the foe is dead or gone, he is dead, or the time is up, and the
// caller has to find out which. False means he broke off. Bosses get 150 seconds in one go; others
// 4, after which the choice is made anew.
bool FreePlayer::FightOn(const Ref<Enemy>& foe) {
    for (double end = Diary::Played() + (foe->Data()->EnemyType_Enum == E_EnemyType::Boss ? 150 : 4);
         Diary::Played() < end && foe && foe->IsAlive() && hero->IsAlive();) {
        _life = double(hero->Hp()) / double(hero->MaxHp());
        if (TapOn()) continue; // a level's reward, just before the fight
        if (IsCarried()) return Hand::LetGo(), false;
        // Comes before going home or nearer, as stepping out of a danger must not wait. It also
        // refreshes what IsSafe reads further down.
        if (Vector3 way = _dangers.WayOut(*hero); !way.IsZero()) {
            Hand::Walk(way);
            Hand::Wait(0.12);
            continue;
        }
        if (!foe->Data()->IsLone() && WantsHome()) return false;
        float body = foe->ColRadius(), reach = hero->BasicCompos()->AtkRange() + body; // a body is a ball on the ground
        // Turns the reach to a ball's surface into a distance on the ground. With a range of 2 and
        // a body of 3 it is sqrt(25 - 9) - 0.5 = 3.5; the floor of 0.5 under the root keeps it
        // above zero.
        reach = std::sqrt(std::max(reach * reach - body * body, 0.5f)) - 0.5f;
        if (foe->Data()->IsLone() && !foe->InBattle()) reach = std::min(reach, body + 2); // nobody begins that fight for him
        Vector3 place = foe->GetObject()->Position();
        if (DistanceTo(place) > 9) return false; // it ran away
        if (DistanceTo(place) > reach) {
            place.y = BattleManager::CurWorld()->GetLand()->Height({place.x, place.z}); // it may fly or be thrown
            // Looks 0.8 ahead. Else he would step out of a mark and, in the next round, straight
            // back in.
            if (!_dangers.IsSafe(hero->CurPosition() + (place - hero->CurPosition()).Flat().Normalized() * 0.8f)) { // not back into it
                Hand::Rest(0.1);
                continue;
            }
            if (StepTo(place)) continue;
            _avoided[foe->OwnSpawnGroup()] = Diary::Played() + 120;
            return false;
        }
        // Near enough he only stands; nothing here presses an attack.
        Hand::Rest(0.12);
    }
    return true;
}

void FreePlayer::Fight(Enemy& target) {
    // The enemy may be gone when FightOn returns, so the id and the last place are copied first,
    // and foe is tested before it is used.
    Ref<Enemy> foe = &target;
    int32_t id = target.Data()->id;
    Vector3 last = target.GetObject()->Position();
    if (!FightOn(foe)) return;
    if (foe) last = foe->GetObject()->Position();
    last.y = hero->CurPosition().y;
    if (hero->IsAlive() && !(foe && foe->IsAlive()) && EnemyData::Get(id)->IsLone()) { // for what it drops
        StepTo(last);
        Hand::Wait(0.6);
        // Goes back if he was pushed away or had only begun the way, for 1.5 seconds at most.
        for (double end = Diary::Played() + 1.5; Diary::Played() < end && DistanceTo(last) > 1 && StepTo(last);) {
        }
        Hand::Rest(0.3);
    }
    if (!hero->IsAlive()) {
        _wasWeak = true;
        // The power of this moment is what Dares compares with later.
        _beatenBy[id] = TotalPowerManager::TotalPower();
        Diary::Note("was beaten by " + EnemyData::Get(id)->Name);
        // Act sends him back there. After a lone foe it stays unset, so he is not led straight to
        // it again.
        if (!EnemyData::Get(id)->IsLone()) _fellAt = hero->CurPosition();
    }
}

// Waits up to 200 seconds for the giant to stand, comes near and fights for about 150. With a
// thumb, that function alone steers him by the way to the giant; without one he fights as usual.
// If the giant is not found or not reached, only the name in the duel is filled in.
Duel FreePlayer::FightGiant(int32_t id, const BlindThumb& thumb) {
    Duel duel{EnemyData::Get(id)->Name};
    Spend();
    Ref<Enemy> giant;
    for (double end = Diary::Played() + 200; !giant && Diary::Played() < end; Hand::Rest(1)) // it may have fallen just before
        for (EnemySpawner* pack : Living<EnemySpawner>())
            for (auto& enemy : pack->Enemies())
                if (enemy && enemy->IsAlive() && enemy->Data()->id == id) giant = enemy.Get();
    if (!giant || !GoTo(giant->GetObject()->Position(), 7, 180)) return duel;
    double start = Diary::Played();
    while (giant && giant->IsAlive() && hero->IsAlive() && Diary::Played() < start + 150) {
        _life = double(hero->Hp()) / double(hero->MaxHp());
        if (thumb) {
            Hand::Walk(thumb((giant->GetObject()->Position() - hero->CurPosition()).Flat()));
            Hand::Wait(0.1);
        } else if (!FightOn(giant) && !StepTo(giant->GetObject()->Position()))
            Hand::Rest(0.2); // it stands where no way leads
    }
    duel.isWon = hero->IsAlive() && !(giant && giant->IsAlive());
    duel.seconds = Diary::Played() - start;
    // The share of life at the last round, not after the last blow.
    duel.life = hero->IsAlive() ? _life : 0;
    return duel;
}
