/*
 * Draws the older bars, either by a picture's fill amount or by a mask's padding, and passes text
 * on to a label that may be absent.
 */
#include "Game/ProgressView/LegacyProgressView.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"

using namespace Engine;

namespace Halvet::Legacy {

// Templates find classes by their short names, which the newer bars have taken.
class LegacyProgressBar : public ProgressBar {};
class LegacyProgressView : public ProgressView {};
COMPONENT(LegacyProgressBar)
COMPONENT(ProgressBar_Mask)
COMPONENT(LegacyProgressView)

void ProgressBar::SetProgress(float percent) {
    _percent = Clamp01(percent);
    _imgBar->SetType(ImageType::Filled);
    _imgBar->SetFillAmount(_isReverse ? 1 - percent : percent);
}

void ProgressBar_Mask::SetProgress(float percent) {
    _percent = Clamp01(percent);
    Vector2 size = _rtfSelf->Size();
    // The share to hide. At 0.25 with a width of 200 and the pivot on the left, 0.75 is covered,
    // so the right padding is 150 and the left 50 stay visible.
    float covered = _isReverse ? percent : 1 - percent;
    // Clears all four sides, so that padding from an earlier pivot does not linger. An unhandled
    // pivot logs an error and leaves nothing covered.
    _padding = {};
    switch (_pivotType) {
    case PivotType::Left: _padding.z = size.x * covered; break;
    case PivotType::Right: _padding.x = size.x * covered; break;
    case PivotType::Top: _padding.y = size.y * covered; break;
    case PivotType::Bottom: _padding.w = size.y * covered; break;
    default: Log::Error("[GaugeBarView - SetGauge] " + ToText(_pivotType) + "에 대한 처리가 구현되어 있지 않습니다.");
    }
    _rectMask2D->SetPadding(_padding);
}

void ProgressView::SetText(const std::string& text) {
    if (_tmpText) _tmpText->SetText(text);
}
void ProgressView::SetTextActive(bool isActive) {
    if (_tmpText) _tmpText->GetObject()->SetActive(isActive);
}

} // namespace Halvet::Legacy
