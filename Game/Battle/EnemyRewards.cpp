/*
 * Carries an enemy from its death to its return to the pool and hands out what the kill is worth.
 * Die clears the alive flag and enters the Die state, then OnDead drops loot, grants experience
 * and reports the kill; ordinary enemies go on to ReturnEnemy, while a boss stops short of it. The
 * kill count in GlobalEventManager decides whether this kind falls for the first time, so loot,
 * analytics and the first-kill show all have to ask before ReportKill raises it.
 */
#include "Engine/Math/Random.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/EnemyManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/EnemyStates.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/Remains.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/BossLine.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

void Enemy::Die(const AttackInfo* /*attacker*/) {
    // Without this guard a second call would pay loot, experience and the kill count twice.
    if (!_isAlive) return Log::Error("이미 죽은 유닛을 Die 하려 합니다 : " + Name());
    OnBeforeDead();
    // Cleared before the change of state, because a state's _Finish may ask IsAlive: the teleport
    // retreat then leaves the return to the pool to this path.
    _isAlive = false;
    UnRegistIdentifier();
    ChangeState(E_EnemyState::Die);
    _deadDisappearTimer.ReStartTimer();
    RemoveAllObserveEnemies();
    OnDead();
}
void Enemy::OnBeforeDead() {
    // Turned first, since the push goes against the direction it looks: facing its target, it is
    // thrown away from it.
    if (LookingTarget()) LookLookingTarget();
    KnockBack(-LookVector_Smooth(), 2, 0, true);
}

void Enemy::OnDead() {
    SpitOutStackableItem(C_DEAD_SPIT_RANDOM_ANGLE);
    EnemyHUDManager::ReturnHUD(this);
    PlayerLevel::AddExp(_data->DropAccountExpAmount);
    HapticUtil::Haptic(HapticPreset::LightImpact);
    CreateEffect(_data->DeadFX, {}, Hero::Place() - GetObject()->Position());
    if (_ownSpawnGroup) _ownSpawnGroup->HideRetreatRange();
    _agent->SetEnabled(false);
    // Kept in a local, because ReportKill below would turn the answer to false.
    bool isFirst = IsFirstFall();
    if (isFirst && IsBig()) {
        int32_t level = PlayerLevel::Level();
        AnalyticsHelper::SendFirstBossKillStatus(level, QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID), _data->key);
        AnalyticsHelper::SendFirstBossKillSpecStatus(level, WeaponSlots::GetEquipWeaponIds(), _data->key);
    }
    if (EnemyType() == E_EnemyType::Boss) {
        _skin->SetDeadMaterial();
        if (isFirst) ShowFirstBossKill();
    }
    ReportKill();
    // A boss leaves no Remains and stays in its spawner's list, dead, until something calls
    // OnDeadDisappear or ReturnEnemy.
    if (EnemyType() == E_EnemyType::Boss) return;
    if (_isRendering) Remains::Leave(*this, GetObject()->Position() - Hero::Place());
    OnDeadDisappear();
}

bool Enemy::IsFirstFall() const { // until it is reported
    return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill_SpecificEnemy, _data->id) <= 0;
}
void Enemy::ReportKill() {
    GlobalEventManager::AddEventCount(E_GlobalEventType::Kill, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Kill_SpecificEnemy, 1, _data->id);
    if (IsBig()) GlobalEventManager::AddEventCount(E_GlobalEventType::Kill_Elite, 1, 0);
    E_TutoProgress step;
    // The step has a value only if the parse succeeds, so both tests must pass before it is used.
    if (!_data->KillOnboardingEvent.empty() && TryParse(_data->KillOnboardingEvent, step, true)) OnBoardingManager::SetTutoProgress(step);
}
// What still flies at the hero when a giant falls, and whoever stands around, takes no victory from him.
static Routine Co_ProtectWinner(Player* hero) {
    Hold protection = hero->Protect();
    // Waits before it looks, because ShowFirstBossKill starts this routine before it reserves the
    // focus camera; a check up front could find no camera work and end the protection at once.
    do co_await Seconds(1);
    while (CameraManager::GetFocusEqueueCount() > 0 || CameraManager::Instance()->IsCameraMoving());
}
void Enemy::ShowFirstBossKill() {
    if (Player* hero = Player::Instance()) hero->StartRoutine(Co_ProtectWinner(hero));
    EffectPoolManager::DestroyPools(E_PoolType::Enemy); // nothing is to be feared any more: no marks on the ground while he swells
    BattleManager::CreateEffect("FX_BossKill", this);
    TimeManager::StartSlowMotion(BOSS_KILL_SLOW_DURATION, BOSS_KILL_SLOW_TIME_SCALE);
    CameraManager::ReserveFocusCamera(CameraManager::GetBossKillFocusInfo(_data->id, GetObject()));
    BossLine::ClearMainQuest(_data->id);
    SoundManager::PlaySfx("Hit_Final", 0.5f);
    SoundManager::PlaySfx("Giant_Swells");
}

void Enemy::OnDeadDisappear() {
    // The teleport retreat calls ReturnEnemy directly from its own _Finish, so the machine is
    // dropped here and not in there.
    _stateMachine = nullptr;
    ReturnEnemy();
}
// Also reached without OnDead, by the teleport retreat, hence the second ReturnHUD. The pool comes
// last, as the enemy may be handed out again from then on.
void Enemy::ReturnEnemy() {
    if (_ownSpawnGroup) _ownSpawnGroup->OnEnemyDead(this);
    EnemyManager::Instance().RemoveVisibleEnemy(this);
    EnemyHUDManager::ReturnHUD(this);
    // The Die state left both layers in "Die"; a reused enemy must not start in that pose.
    PlayAnim("Idle", ANIM_LAYER_STATE, 0.2f);
    PlayAnim("Idle", ANIM_LAYER_MOVE, 0.2f);
    EnemyPoolManager::Return(this);
}

// ---- What it leaves behind flies away from the hero.

float Enemy::SpreadPower() const { return IsBig() ? 3 : Random::Range(2.f, 4.f); }

void Enemy::SpitOutStackableItem(float spreadAngle) const {
    using enum E_StackableItemType;
    Vector3 place = GetObject()->Position(), direction = (place - Hero::Place()).Flat();
    // True only while the kill is unreported, so OnDead spits before it calls ReportKill.
    const bool isOnlyOnce = EnemyType() == E_EnemyType::Boss && IsFirstFall(); // who leaves in the moment of victory has it all the same
    auto spit = [&](E_StackableItemType type, int64_t amount, int pieces, bool isSpinning) {
        for (auto* item : StackableItemHelper::SpitOutFromHarvestableObject(type, amount, pieces, place, isSpinning, SpreadPower(),
                                                                            direction, spreadAngle))
            if (isOnlyOnce) item->Promise();
    };
    if (int64_t rest = _data->DropGoldAmount; rest >= 1) {
        if (_data->DropGoldPieceCount <= 0)
            return Log::Error("[Enemy.SpitOutStackableItem] DropGoldAmount 가 1 이상일 때는 DropGoldPieceCount 가 0이면 안됩니다 : " +
                              Name());
        // Never more pieces than gold, so each is worth at least 1: 5 gold in 10 pieces becomes 5
        // pieces.
        int pieces = int(std::min<int64_t>(rest, _data->DropGoldPieceCount));
        int64_t perPiece = rest / pieces;
        auto spitBig = [&](E_StackableItemType type, float wanted) { // the fraction is the chance of one more
            if (pieces < 1 || rest < 1) return;
            // A wanted count of 1.25 gives 1, and 2 in a quarter of the cases, but no more than
            // the pieces left.
            int count = std::min(pieces, int(wanted) + (Random::Value() < wanted - std::floor(wanted)));
            if (count < 1) return;
            spit(type, perPiece * count, count, true);
            rest -= perPiece * count;
            pieces -= count;
        };
        // With 100 gold in 10 pieces each is worth 10. If T3 takes 2 and T2 takes 3, they carry 20
        // and 30, and 50 gold remains for 5 plain pieces.
        spitBig(Stackable_Gold_T3, _data->DropGoldT3_Count);
        spitBig(Stackable_Gold_T2, _data->DropGoldT2_Count);
        if (pieces >= 1 && rest >= 1) spit(Stackable_Gold, rest, pieces, true);
    }
    // A type of -1 means that no item drops.
    if (_data->DropItemType != -1) spit(_data->DropItemType_Enum, _data->DropItemAmount, _data->DropItemPieceCount, false);
    if (_data->DropItemType2 != -1) spit(_data->DropItemType2_Enum, _data->DropItemAmount2, _data->DropItemPieceCount2, false);
}

} // namespace Vantrel
