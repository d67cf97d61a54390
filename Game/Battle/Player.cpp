/*
 * Brings the one hero into the world and runs his life: setup, damage, death and rebirth, the way
 * home and his choice of state. Instance copies him from a template, and Init must follow before
 * Update does anything. Each frame Update moves the state machine, his timers and the hunt, and
 * last looks for work at the place he stands on. Die leads through OnDead to a timer that ends in
 * Rebirth, while a coroutine darkens the screen around the move. State changes go through
 * ChangeState, so that a carried chest is dropped when it should be.
 */
#include "Game/Battle/Player.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Template.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/AutoHunt.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Battle/ChestInArms.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HeroGear.h"
#include "Game/Battle/HeroHud.h"
#include "Game/Battle/PlayerStates.h"
#include "Game/Battle/Weapon.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/InteractionPlace.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Types/Hero.h"
#include "Game/Types/Moment.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/PortalRest.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(Player)

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("Player", "3388ff");
    return printer;
}

// ---- How he comes into the world

Player::Player()
    : _originStat(std::make_unique<PlayerUnitStat>()), _stateMachine(std::make_unique<CharacterStateMachine<E_UnitState, Player>>()),
      _hunt(std::make_unique<AutoHunt>(*this)), _chest(std::make_unique<ChestInArms>(*this)), _gear(std::make_unique<HeroGear>(*this)),
      _hud(std::make_unique<HeroHud>(*this)) {}
Player::~Player() = default;

// Creates him on the first call; null when the template cannot be loaded.
Player* Player::Instance() { return _instance ? _instance.Get() : CreateStaticInstance(); }
Player* Player::CreateStaticInstance() {
    if (_instance) return _instance.Get();
    SceneObject* origin = Resources::LoadTemplate(PATH_INSTANCE);
    if (!origin) {
        Printer().Error("CreateStaticInstance", Format("({0})에 원본 파일이 존재하지 않습니다.", PATH_INSTANCE));
        return nullptr;
    }
    SceneObject* hero = Copy(origin);
    _instance = hero->GetComponent<Player>();
    Scene::Keep(hero);
    return _instance.Get();
}

bool Hero::IsThere() { return Player::IsInit(); }
// These questions ask IsThere first, because Instance would otherwise load and copy a hero merely
// to answer no.
bool Hero::Is(const SceneObject* object) { return IsThere() && object == Object(); }
bool Hero::Is(const Collider* body) { return IsThere() && body == Get()->GetCollider(); }
bool Hero::IsWalking() { return IsThere() && Get()->IsMoving(); }
bool Hero::IsHuntingByHimself() { return IsThere() && Player::Instance()->IsAutoModeState(); }
bool Hero::IsProtected() { return IsThere() && Get()->IsProtected(); }
// From here on nothing asks IsThere: without a hero these bring one into being, so a caller who
// only wants to know asks IsThere beforehand.
CharacterBase* Hero::Get() { return Player::Instance(); }
SceneObject* Hero::Object() { return Player::Instance()->GetObject(); }
SceneObject* Hero::Center() { return Player::Instance()->TF_Center(); }
Vector3 Hero::Place() { return Player::Instance()->CurPosition(); }

void Player::Start() {
    _stackPlace->SetEnabled(_isStacking);
    // Only the copy made by CreateStaticInstance may stay; another one, such as a hero placed in a
    // scene, removes itself.
    if (_instance == this) return;
    Log::Warning(Format("[Player - Start] ({0})은 ({1})을 복제한 인스턴스가 아닙니다. 제거합니다.", Name(), PATH_INSTANCE));
    Destroy(GetObject());
}

// Runs once; a later call changes nothing, not even the camp. _isInit is set last, so Update and
// the flying weapon rest until the setup is through.
void Player::Init(E_Camp camp) {
    if (_isInit) return;
    _basicCompos->Init(this);
    SetCamp(camp);
    OnInit();
    _isInit = true;
    _isRendering = true;
}

// The order matters: the states must be registered before ResetAndAlive enters Idle, and the stats
// recalculated before it fills his health to the maximum.
void Player::OnInit() {
    _playerStat.RegistStatModifier(&Player::GetStatModifications);
    _playerStat.RegistStatModifier(&AbilityManager::GetStatModifications);
    _playerStat.RegistStatModifier(&WeaponSlots::GetStatModifications);
    _playerStat.RegistStatModifier(&CostumeManager::GetStatModifications);
    _playerStat.RegistStatModifier(&SpecialUpgradeManager::GetStatModifications);
    UpdateAgentSpeedFromOriginStat_MoveSpeed();
    _agent->SetAcceleration(1000);
    _agent->SetAngularSpeed(0);
    SetHp(MaxHp());
    _deadDisappearTimer.AddAlarmListener(this, &Player::DeadDisappear);
    _deadDisappearTimer.SetAlarmTime(ConfigData::GetFloat(ConfigData::Enemy_DeadDisappear_WaitTime));

    _stateMachine->Init(this);
    RegisterPlayerStates(*_stateMachine);
    _basicCompos->SetAtkRange(MELEE_RANGE);
    Subscribe(true);

    _rebirthTimer.AddAlarmListener(this, &Player::Rebirth);
    _hpRegenTimer.SetRepeat(true);
    // Repeats each second, but counts only while he lives, as Update moves it on then alone.
    _hpRegenTimer.SetAlarmTime(1);
    _hpRegenTimer.AddAlarmListener(this, &Player::HPRegenHeal_Tick);

    ForceMove(WorldManager::Instance().RebirthPosition());
    CameraManager::Instance()->ResetCameraFocus();
    ChangeSkin(CostumeManager::EquipingCostumeID(), -1);
    RecalculateOriginStat();
    ResetAndAlive({});
    _gear->Flying().Init(this);
    // Foes are sought as far as his attack reaches, places only within his own radius, so he has
    // to stand at a place to work there.
    _enemyFinder.Init(this, INTERVAL_RANGE_FIND_TIME, Layers::Mask("Enemy"), _basicCompos->AtkRange(), MAX_ENEMY_COLLIDER_COUNT);
    _interactionPlaceFinder.Init(this, INTERVAL_RANGE_FIND_TIME, Layers::Mask("Place"), ColRadius(), MAX_PLACE_COLLIDER_COUNT);
}

// The Listen lines serve both ways: OnInit turns them on and OnRelease off with the same list, so
// a new one added here is also taken away.
void Player::Subscribe(bool isOn) {
    if (isOn) TimeManager::AddOnTimeScaleChangedEvent(static_cast<CharacterBase*>(this), &Player::OnChangedTimeScale);
    OnEnterBattle.Listen(isOn, this, &Player::ShowAtkRange);
    OnExitBattle.Listen(isOn, this, &Player::HideAtkRange);
    CameraManager::OnStartFocus.Listen(isOn, this, &Player::OnStartFocus);
    CameraManager::OnFinishFocus.Listen(isOn, this, &Player::OnFinishFocus);
    WeaponSlots::OnEquipMainWeapon.Listen(isOn, this, &Player::EquipMainWeaponTask);
    WeaponSlots::OnUnequipMainWeapon.Listen(isOn, this, &Player::UnEquipMainWeaponTask);
    WeaponSlots::OnChangeEquipWeapon.Listen(isOn, this, &Player::RecalculateOriginStat);
    WeaponSlots::OnChangeEquipWeaponLevel.Listen(isOn, this, &Player::RecalculateOriginStat);
    SpecialUpgradeManager::OnChangeGrade.Listen(isOn, this, &Player::RecalculateOriginStat);
    // A change of grade has two listeners, one for his stats and one for the look of the weapon.
    SpecialUpgradeManager::OnChangeGrade.Listen(isOn, this, &Player::RefreshWeaponFx);
    SpecialUpgradeManager::OnChangeStatLevel.Listen(isOn, this, &Player::RecalculateOriginStat);
    AbilityManager::OnChangeAbilityLevel.Listen(isOn, this, &Player::ChangeAbilityLevelTask);
    PlayerLevel::OnChangeLevel.Listen(isOn, this, &Player::ChangeLevel);
    CostumeManager::OnChangeCostume.Listen(isOn, this, &Player::ChangeSkin);
    CostumeManager::OnChangeCostume.Listen(isOn, this, &Player::RecalculateForCostume);
}
void Player::OnRelease() {
    Subscribe(false);
    for (GameTimer* timer : {&_rebirthTimer, &_hpRegenTimer}) timer->RemoveAllAlarmListener();
    _gear->Flying().Release();
    _enemyFinder.Release();
    _interactionPlaceFinder.Release();
    _originStat = std::make_unique<PlayerUnitStat>();
}

void Player::FirstGameStartSetting() {
    ForceMove(WorldManager::Instance().TF_Start()->Position());
    // After the move, since the camera is to settle on where he stands now.
    CameraManager::Instance()->ResetCameraFocus();
    ChangeState(E_UnitState::StandUp);
}

// ---- Life

void Player::ResetAndAlive(const Vector3& lookVector) {
    // Used at setup and by Rebirth. A living hero is left untouched, for otherwise his health
    // would be filled and his battle broken off.
    if (_isAlive) return Printer().Error("ResetAndAlive", "아직 살아있는 유닛을 ResetAndAlive 하려 합니다 : " + Name());
    CharacterBase::SetEnableHeadRotation(true);
    // A zero vector means no wish: he looks forward.
    SetLookVector_Smooth(lookVector.IsZero() ? Vector3::Forward : lookVector);
    GetObject()->SetLocalScale(1);
    _isAlive = true;
    _isMoving = false;
    StopAirborne();
    _basicCompos->SetShadowActive(true);
    ChangeState(E_UnitState::Idle);
    ResetBattle();
    PlayAnim_CrossFade_FixedTime("Idle", ANIM_LAYER_MOVE, 0);
    UpdatePose();
    SetHp(MaxHp());
    GetObject()->SetActive(true);
    _skin->ResetBodyMaterial();
    RegistIdentifier();
    OnAlive();
}
// The counterpart of OnDead: it brings back the HUD, the regeneration and the collider that death
// took away, and stops the count to the next rebirth.
void Player::OnAlive() {
    ShowPlayerHud(CharacterHUDManager::Always);
    _rebirthTimer.Stop();
    _hpRegenTimer.ReStartTimer();
    _col_push->SetEnabled(true);
}

// Takes the health, shows the number and the effect, then picks death or a flinch, and last pays
// the attacker his share. Returns the damage dealt, 0 when he is dead already.
int64_t Player::Damaged(const Hit& hit) {
    auto* foe = dynamic_cast<Enemy*>(hit.by);
    if (!_isAlive || (foe && foe->IsBig() && !foe->IsAlive())) return 0; // what a beaten giant has left in the air is harmless
    // Invincible makes the damage 0 but does not end the call: the number and the effect still
    // appear.
    int64_t damage = Invincible() ? 0 : DamageCalcFunc(hit.amount, hit.by, hit.isCritical, hit.isBasic);
    SetHp(_hp - damage);
    OnDamagedEvent(damage);
    _hud->UpdateHealth();
    DmgFontManager::CreateDmgFont(this, damage, hit.isCritical, hit.isBySubWeapon);
    CreateEffect(SO_ConfigData::Instance()->Player_HitFx_Key);
    if (_hp <= 0)
        Die(hit.by ? hit.by->SelfAttackInfo() : nullptr);
    else if (!IsAttackState())
        PlayAnim("Hit", ANIM_LAYER_HIT);
    // With a rate of 0.1 and a damage of 50, HealByRate gets 5. It comes after Die, so a killing
    // blow heals its giver too.
    if (float vamp = hit.by ? hit.by->OriginStat()->VampRate() : 0; vamp > 0) hit.by->HealByRate(vamp * float(damage), true);
    return damage;
}

// How often he died, today and in all
static void SendDeadInfo(const std::string& cause) {
    auto record = SaveDataManager::GetData<SaveData_Player>();
    if (!record) return;
    auto& log = Printer().GetFuncPrinter("SendDeadInfo");
    log.Begin();
    // Raised before the counts are read, so the event includes this death. Without a save record
    // nothing is counted or sent.
    record->IncreaseDeadCount();
    record->ReserveSave();
    int32_t today = record->GetDeadCount_Today(), total = record->GetDeadCount_Total();
    log.Log(Format("IncreaseDeadCount today({0}) total({1})", today, total));
    AnalyticsHelper::SendPlayerDeathEvent(PlayerLevel::Level(), total, today, cause);
    log.End();
}

// Ends battle and movement, then the state, and hands the rest to OnDead. The attacker may be
// null, and the cause is then sent empty. Entering Die also drops a chest he carries, through
// ChangeState.
void Player::Die(const AttackInfo* attacker) {
    if (!_isAlive) return Printer().Error("Die", "이미 죽은 유닛을 Die 하려 합니다 : " + Name());
    OnBeforeDead();
    ResetBattle();
    _isAlive = false;
    SetIsMoving(false);
    ChangeState(E_UnitState::Die);
    SendDeadInfo(attacker ? attacker->Name : "");
    PlayAnim_CrossFade_FixedTime("Die", ANIM_LAYER_MOVE, 0);
    UnRegistIdentifier();
    Anim()->SetBool("InBattle", false);
    // Runs on in Update as long as he is dead and leads to DeadDisappear.
    _deadDisappearTimer.ReStartTimer();
    OnDead();
    SetBattleTarget(nullptr);
    RemoveAllObserveEnemies();
}
void Player::OnDead() {
    ExitAutoMode();
    // Started before the coroutine, which reads the remaining time to know when to darken.
    _rebirthTimer.StartTimer(REBIRTH_TIME);
    StartRoutine(Co_CloseEyes());
    _hpRegenTimer.Stop();
    CharacterHUDManager::DeleteHUD(this);
    SpitOutAndClear_AllCargoItem();
    GlobalEventManager::AddEventCount(E_GlobalEventType::PlayerDead, 1, 0);
    _col_push->SetEnabled(false); // nothing reacts to him any more
}
// The camera does not fly home over all the lands: it is dark, and then he is there. While it shows something else he lies where he fell,
// and whatever stops the world then is seen in the light.
Routine Player::Co_CloseEyes() {
    constexpr float closing = 0.4f, opening = 0.6f;
    auto isLooking = [] { return CameraManager::IsVisiting() || ViewManager::IsWorldCovered() || TimeManager::TimeScale() == 0; };
    auto* view = ViewManager::GetView<FadeOutView>();
    // Each round waits for the last 0.4 seconds and fades out. If something else needs the screen
    // before he lives again, the view is hidden and the wait begins anew.
    while (view && !_isAlive) {
        co_await Until([&] { return _isAlive || (_rebirthTimer.RemainTime() <= closing && !isLooking()); });
        // He came back without any darkness, so there is nothing to fade in.
        if (_isAlive) co_return;
        // Lasts just as long as the rest of the wait, so it is fully dark as he rises: 0.4 seconds
        // as a rule, 0.2 if a visit held it up until then.
        view->StartFadeOut(_rebirthTimer.RemainTime(), nullptr, false);
        co_await Until([&] { return _isAlive || isLooking(); });
        if (!_isAlive) view->Hide();
    }
    if (!view) co_return;
    // Done while it is still dark, so the jump home is not seen; a camera that is visiting
    // something is left to it.
    if (!CameraManager::IsVisiting()) CameraManager::Instance()->ResetCameraFocus();
    view->StartFadeIn(opening, nullptr, false);
}
// First alive, then moved, then the state: ResetAndAlive enters Idle, and StandUp has to come
// after it to last. The weapon is set last, or it would be placed by where he fell.
void Player::Rebirth() {
    ResetAndAlive({});
    ReturnHome();
    ChangeState(E_UnitState::StandUp);
    _gear->Flying().ResetWeaponPosImmediately();
}
void Player::ReturnHome() { ReturnTo(WorldManager::Instance().RebirthPosition()); }
void Player::ReturnToPortal() {
    SetHp(MaxHp());
    ReturnTo(WorldManager::Instance().TF_Portal()->Position());
}
// Brings the cargo home before the move. After a death OnDead has already spilled it.
void Player::ReturnTo(const Vector3& place) {
    CargoHold::ClearCargoToInventory(1.1f);
    ForceMove(place);
    SetLookVector_Smooth({0, 0, -1});
}

void Player::EnterHome(SceneObject* homeChest) {
    _isInBonfire = true;
    _stackPlace->BringTo(homeChest);
    // Asked before the cargo is cleared, as afterwards there would be none left and never a sound.
    if (CargoHold::CurCargo() > 0) SoundManager::PlaySfx("UI_ClearCargo");
    CargoHold::ClearCargoToInventory(0);
    HealFullHp();
    CreateEffect("FX_Heal");
    GlobalEventManager::AddEventCount(E_GlobalEventType::EmptyCargo, 1, 0);
    SoundManager::PlaySfx("Heal_0", 0.4f);
}
// Begins the passage: the world stops, he enters the portal state and the screen darkens.
// ExitHomePortal must follow, for it is what lets the world run again.
void Player::EnterHomePortal() {
    if (!IsShortCutUsable()) return;
    ExitAutoMode();
    PortalRest::SetLastEnterPortalTimeTick(Moment::Now());
    TimeManager::StartStopMotion(1);
    ChangeState(E_UnitState::EnterHomePortal);
    StartRoutine(Co_PassPortal());
}
// It is dark in there too.
Routine Player::Co_PassPortal() {
    constexpr float spinning = 0.65f, closing = 0.25f, opening = 0.5f;
    auto isInside = [this] { return CurrentStateKey() == E_UnitState::EnterHomePortal; };
    // Dark after 0.65 + 0.25 = 0.9 seconds. If he has left the portal state by the end of the
    // first wait, the screen stays light.
    co_await Seconds(spinning);
    auto* view = ViewManager::GetView<FadeOutView>();
    if (!view || !isInside()) co_return;
    view->StartFadeOut(closing, nullptr, false);
    co_await Until([&] { return !isInside(); });
    // The move has been made by now, so the camera catches up before the light returns.
    if (!CameraManager::IsVisiting()) CameraManager::Instance()->ResetCameraFocus();
    view->StartFadeIn(opening, nullptr, false);
}
void Player::ExitHomePortal() {
    ReturnToPortal();
    // Ends what EnterHomePortal began with StartStopMotion. ChangeState is called directly,
    // because TerminateState refuses to leave the portal state.
    TimeManager::EndStopMotion();
    ChangeState(E_UnitState::ExitPortal);
}

// ---- What he does

void Player::Update() {
    if (!_isInit) return;
    float seconds = TimeManager::DeltaTime();
    if (!_isAlive) _deadDisappearTimer.ElapsedTime(seconds);
    // In auto mode the target is not refreshed here, so this does not override the choice of the
    // hunt.
    if (!IsAutoModeState()) RefreshBattleTarget();
    _stateMachine->Update();
    (_isAlive ? _hpRegenTimer : _rebirthTimer).ElapsedTime(seconds);
    UpdateAutoHunt();
    // Comes last, so it sees the state that the machine and the hunt have left him in this frame.
    ChangeState_ReservedInteraction();
}

void Player::LateUpdate() {
    CharacterBase::LateUpdate();
    if (_isInit) _gear->Flying().LateUpdate();
}

E_UnitState Player::CurrentStateKey() const { return _stateMachine->CurrentStateKey(); }
void Player::DoTimingEvent(int timing) { _stateMachine->DoTimingEvent(timing); }
void Player::ChangeState(E_UnitState key) {
    _stateMachine->ChangeState(key);
    // He can hold a chest in the Carry state alone, so any other state puts it down, whoever asked
    // for the change.
    if (key != E_UnitState::Carry) _chest->Drop();
}
// Called when a state has run its course, to choose the one he falls back to. Death and the portal
// are not ended here: Rebirth and ExitHomePortal lead out of them.
void Player::TerminateState() {
    if (!_isAlive || CurrentStateKey() == E_UnitState::EnterHomePortal) return;
    // The chest goes first: if he carries one while he hunts by himself he gets Carry, for
    // AutoMode_Idle would make ChangeState drop it.
    ChangeState(IsCarryingChest() ? E_UnitState::Carry : IsAutoModeState() ? E_UnitState::AutoMode_Idle : E_UnitState::Idle);
    UpdateWeaponAnchor_BackOrHand();
    ChangeState_ReservedInteraction(); // at once: a frame of rest between two blows would show his weapon in place of the tool
}

// None stands for a place without work of its own; the caller then keeps his state.
static E_UnitState WorkAt(E_InteractionType place) {
    switch (place) {
    case E_InteractionType::HandCrafting: return E_UnitState::HandCrafting;
    case E_InteractionType::Negotiating: return E_UnitState::Negotiating;
    case E_InteractionType::AxeChopping: return E_UnitState::AxeChopping;
    case E_InteractionType::PickPicking: return E_UnitState::PickPicking;
    case E_InteractionType::Mowing: return E_UnitState::Mowing;
    default: return E_UnitState::None;
    }
}
void Player::ChangeState_ReservedInteraction() {
    // Work begins out of an idle state and outside battle, so it does not cut into a blow or into
    // other work. InInteraction also guards the next line, as back() needs a list that is not
    // empty.
    if (_inBattle || !IsIdleState() || !InInteraction()) return;
    // With several places in reach the last in the list counts.
    Ref<InteractionPlace> place = _interactionPlaceFinder.RangeObjects().back();
    if (!place) return;
    if (E_UnitState work = WorkAt(place->InteractionType()); work != E_UnitState::None) ChangeState(work);
    // Also for a place without work: he then only turns to look.
    if (place->IsSetLookingTarget()) SetLookingTarget(place->FocusTarget());
}

} // namespace Vantrel
