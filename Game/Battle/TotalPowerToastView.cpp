/*
 * Shows a change of power for a short time and merges those that come while it is still up. The
 * timer decides both: as long as it runs the toast counts as shown, each new change restarts it,
 * and its alarm calls Hide(), which fires OnHideDone. Update() runs the timer and glides the toast
 * to the place that Move() asked for.
 */
#include "Game/Battle/TotalPowerToastView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/ViewManager.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(TotalPowerToastView)

void TotalPowerToastView::Init() {
    _showingTimer.SetAlarmTime(C_RESHOW_LIMIT_TIME);
    _showingTimer.AddAlarmListener(this, &TotalPowerToastView::Hide);
}
void TotalPowerToastView::Update() {
    _showingTimer.ElapsedTime(Time::DeltaTime());
    if (_y != _goalY) SetPlace(MoveTowards(_y, _goalY, Time::DeltaTime() * GLIDE_SPEED));
}

void TotalPowerToastView::Show(int64_t oldPower, int64_t newPower) {
    bool isShown = !_showingTimer.TimeOver();
    // While the toast is up, the figure it shows is what counts; otherwise the caller's old power.
    if (newPower == (isShown ? _lastNewPower : oldPower)) return;
    if (!isShown) {
        // Kept while the toast stays up: 100 to 120 and then 120 to 150 is told as 50 more.
        _firstOldPower = oldPower;
        AMT_Show->Play("Show");
    }
    // Jumps to its place; gliding is for a Move() that comes between two shows.
    SetPlace(_goalY);
    // OffsetY is read at this moment, so ShowLower() works for a toast shown while its change
    // runs.
    Exrensions::SetLocalY(GO_OffsetY.Get(), OffsetY);
    _showingTimer.StartTimer(C_RESHOW_LIMIT_TIME);
    // Against the first old power, so the arrow and the colour fit the merged difference.
    bool isLess = newPower < _firstOldPower;
    auto* config = SO_ConfigData::Instance();
    IMG_Arrow->SetSprite(Resources::Load<Sprite>(isLess ? "UI/Icons/down" : "UI/Icons/up"));
    TMP_Delta->SetColor(isLess ? config->Color_RedError : config->Color_GreenEmphasis);
    TMP_Delta->SetText(Exrensions::To1000KFormat(std::abs(newPower - _firstOldPower)));
    TMP_TotalPower->SetText(Exrensions::To1000KFormat(newPower));
    _lastNewPower = newPower;
}
void TotalPowerToastView::Move(float place) {
    // Sets the goal alone, and Update() does the moving. Without a view the call has no effect.
    if (auto* toast = ViewManager::GetView<TotalPowerToastView>()) toast->_goalY = place;
}
void TotalPowerToastView::SetPlace(float y) { Exrensions::SetLocalY(GO_Place.Get(), _y = y); }
void TotalPowerToastView::Hide() {
    AMT_Show->Play("Hide");
    _firstOldPower = _lastNewPower = 0;
    OnHideDone(PlayerLevel::Level());
}

} // namespace Vantrel
