/*
 * Works out a window's fade from stored times, whenever the pose is asked for. Static references
 * to the newest and the parting dim let one that opens and one that closes find each other,
 * whichever comes first.
 */
#include "Engine/Canvas/Dim.h"
#include "Engine/Core/Time.h"
#include <algorithm>

namespace Engine {

COMPONENT(Dim)

void Dim::OnEnable() {
    _start = _shownAt = Time::InterfaceNow();
    bool isSeen = Parting() || (_parting.Get() == this && _start - _end < PartingTime); // the same window again, with something else in it
    // Puts the start back by a whole fade, so the opacity is 1 at once.
    if (isSeen && IsDark() && _parting->IsDark()) _start -= FadeTime;
    _parting = nullptr;
    _newest = this;
}
void Dim::OnDisable() {
    _end = Time::InterfaceNow();
    bool isFollowed = _newest && _newest.Get() != this && _newest->IsActiveAndEnabled() && IsDark() && _newest->IsDark() &&
                      _end - _newest->_start < PartingTime;
    // The new window opened before the old one closed, so it is made full from here.
    if (isFollowed) _newest->_start = _end - FadeTime;
    // _start can't serve here, as it may have been put back.
    bool wasSeen = _end > _shownAt; // not when a window has just been made
    _parting = isFollowed || !wasSeen ? nullptr : this;
}
const Dim* Dim::Parting() {
    bool isSeen = _parting && !_parting->IsActiveAndEnabled() && Time::InterfaceNow() - _parting->_end < PartingTime;
    return isSeen ? _parting.Get() : nullptr;
}

CanvasPose Dim::GetPose() const {
    return {.alpha = IsActiveAndEnabled() ? std::min(1.f, float(Time::InterfaceNow() - _start) / FadeTime) : 1};
}
bool Dim::IsNew() const {
    constexpr double tapsOn = 0.4;
    return Time::InterfaceNow() - _shownAt < tapsOn;
}
float Dim::LeftOver() const { return std::max(0.f, 1 - float(Time::InterfaceNow() - _end) / PartingTime); }
bool Dim::IsDark() const { return bool(RectTransform::Of(GetObject())->GetOthers().graphic); }

} // namespace Engine
