/*
 * Passes the contacts of a ball collider on to a receiver, and fades a range circle in and out.
 */
#include "Game/Battle/AtkRange.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Physics/Layers.h"
#include "Engine/Text/Format.h"
#include "Game/Common/TimeManager.h"

namespace Vantrel {

COMPONENT(AtkRangeNotifier)
COMPONENT(AtkRangeViewer)

// ---- The ball

void AtkRangeNotifier::Init(IAtkRangeNotifyReceiver* receiver) {
    _receiver = receiver;
    // From here on each change of camp moves the ball to another layer.
    receiver->OnCampChanged().Add(this, &AtkRangeNotifier::UpdateHostCamp);
}
void AtkRangeNotifier::UpdateHostCamp(E_Camp camp) {
    const char* layer = camp == E_Camp::Enemy ? "EnemyBullet" : camp == E_Camp::Ally ? "AllyBullet" : "Default";
    // None is logged, yet the ball still gets a layer below: Default.
    if (camp == E_Camp::None) Log::Error(Format("[AtkRangeNotifier] 지원하지 않는 targetCamp입니다. {0}", ToText(camp)));
    GetObject()->SetLayer(Layers::Find(layer));
}
void AtkRangeNotifier::OnContactBegin(Collider* other) {
    if (_receiver) _receiver->OnColliderEnterInAtkRange(other);
}
void AtkRangeNotifier::OnContactEnd(Collider* other) {
    if (_receiver) _receiver->OnColliderExitInAtkRange(other);
}

// ---- The circle

void AtkRangeViewer::HideRange_Immediately() {
    // Stopped first, or a running fade would write its own alpha over this one in the next frame.
    _fade.Stop();
    _rangeSprite->Tint.a = 1;
}
void AtkRangeViewer::Fade(bool isIn) {
    _fade.Stop();
    // On an inactive object no routine is started, and the circle stays as it is.
    if (GetObject()->IsActiveInHierarchy()) _fade = StartRoutine(Co_Fade(isIn));
}
Routine AtkRangeViewer::Co_Fade(bool isIn) {
    if (isIn) _go_Range->SetActive(true);
    // A fade goes on from the alpha that an interrupted one left: from 0.2 it needs only 0.3 more
    // to reach 0.5.
    float alpha = _rangeSprite->Tint.a;
    while (isIn ? alpha < RANGESPRITE_MAX_ALPHA : alpha > 0) {
        float step = isIn ? TimeManager::DeltaTime() : -TimeManager::DeltaTime();
        _rangeSprite->Tint.a = alpha = Clamp(alpha + step, 0.f, RANGESPRITE_MAX_ALPHA);
        co_await NextFrame();
    }
    if (!isIn) _go_Range->SetActive(false);
}

} // namespace Vantrel
