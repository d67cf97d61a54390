/*
 * Runs one gift chest from its appearance to its end. Touching it shows a gauge, and a full gauge
 * starts Co_Open, which stops the world, plays the opening and shows the reward view; closing that
 * view leads to FinishGetReward and the vanishing. A chest with a life time also has a routine
 * that removes it unopened. Both ways end in Co_Disappear, which destroys the object.
 */
#include "Game/DivadaVadad/GiftChest.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(GiftChestController)

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("GiftChest", "ffcc55");
    return printer;
}

void GiftChestController::Init(int32_t playerLevel, float lifeTime) {
    _playerLevel = playerLevel;
    _navigator = GiftChestNavigator::Show();
    if (_navigator) _navigator->Init(GetObject());
    // Decides two things: whether the chest runs out of time, and whether Promise books its gifts.
    _isPassing = lifeTime > 0;
    if (_isPassing) _life = StartRoutine(Co_Live(lifeTime));
}
Routine GiftChestController::Co_Live(float seconds) {
    Printer().Log("Co_Live", Format("선물상자 유지 대기 시작 LifeTime({0})", seconds));
    co_await Seconds(seconds);
    Printer().Log("Co_Live", "선물상자 유지 종료 후 제거!");
    PlayDestoryChest(false);
}

void GiftChestController::OnContactBegin(Collider*) {
    // One gauge at a time, and none once the chest is opening or vanishing.
    if (_gauge || _open.IsRunning() || _disappear.IsRunning()) return;
    _gauge = GiftChestCaptureGauge::Show();
    if (_gauge) _gauge->Init(_captureTime, GetObject(), [this] { OpenStart(); });
}
void GiftChestController::OnContactEnd(Collider*) {
    if (_gauge) _gauge->Release();
}

void GiftChestController::OpenStart() {
    if (_disappear.IsRunning()) return; // its time was over
    // From here the life time can't take the chest away in the middle of its opening.
    _life.Stop();
    _open.Stop();
    _open = StartRoutine(Co_Open());
}
Routine GiftChestController::Co_Open() {
    RemoveUI(); // the opening is to be seen
    Promise(1);
    // The world stands still as long as this is held; FinishGetReward lets go of it, with or
    // without gifts.
    _worldRest = TimeManager::Stop();
    Printer().Log("OpenSquenceCor", "선물상자 열기 애니메이션 시작");
    _animator->Play("Open");
    ParticleSystem::PlayOnce(GetObject(), "Fx_Chest_Open");
    while (_animator->IsIn("Open") && !_animator->HasEnded("Open")) co_await NextFrame();
    Printer().Log("OpenSquenceCor", "선물상자 열기 애니메이션 종료");
    // Nothing to give for this level: then it only opens.
    if (GiftChestData::GetDataByLevel(_playerLevel).empty()) {
        FinishGetReward();
        co_return;
    }
    Printer().Log("OpenSquenceCor", "선물상자 보상 UI 출력");
    ViewManager::ShowView<GiftChestView>(
        [self = Ref<GiftChestController>(this)] {
            if (self) self->FinishGetReward();
        },
        {_playerLevel});
}
// From now on it is his, though the game ends before he takes it. One that stays lies there again then.
void GiftChestController::Promise(int64_t times) const {
    if (!_isPassing) return;
    for (const GiftChestData* gift : GiftChestData::GetDataByLevel(_playerLevel))
        Purse::Promise(E_StackableItemType(gift->currency_type), times * gift->amount);
}
void GiftChestController::FinishGetReward() {
    Promise(-1);
    GlobalEventManager::AddEventCount(E_GlobalEventType::AcquireGiftChest, 1, 0);
    PlayDestoryChest(true);
    _worldRest = {};
}

void GiftChestController::PlayDestoryChest(bool isSuccess) {
    RemoveUI();
    _disappear.Stop();
    _disappear = StartRoutine(Co_Disappear(isSuccess ? "DisappearOpened" : "DisappearLocked"));
}
Routine GiftChestController::Co_Disappear(const char* animation) {
    _animator->Play(animation);
    while (!_animator->HasEnded(animation)) co_await NextFrame();
    // Only after the animation, since this destroys the object that plays it.
    Release();
}
void GiftChestController::RemoveUI() {
    if (_gauge) _gauge->Release();
    if (_navigator) _navigator->Release();
}
void GiftChestController::Release() {
    RemoveUI();
    Destroy(GetObject());
}

} // namespace Vantrel
