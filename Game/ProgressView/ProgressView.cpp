/*
 * Each setter stores its value and then calls Refresh, which draws through the OnRefresh of the
 * bar's kind. One kind sets a fill amount; the other resizes a mask over a picture of constant
 * size. Both take the share from CalculateFillAmount, so reversing is dealt with in one place.
 */
#include "Game/ProgressView/ProgressView.h"
#include "Engine/Math/Mathf.h"
#include "Framework/Util/Extensions/TransformExtensions.h"

using namespace Engine;

namespace Halvet {

COMPONENT(ProgressBar_Filled)
COMPONENT(ProgressBar_Masked)
COMPONENT(ProgressView)

void ProgressBarBase::SetProgress(float progress) {
    // Stored even while the bar is hidden, so a later refresh draws the current value.
    _progress = Clamp01(progress);
    Refresh();
}
void ProgressBarBase::SetSprite(Engine::Sprite* sprite) {
    IMG_Image->SetSprite(sprite);
    Refresh();
}
void ProgressBarBase::SetColor(const Engine::Color& color) {
    IMG_Image->SetColor(color);
    Refresh();
}
void ProgressBarBase::Refresh() {
    if (GetObject()->IsActiveInHierarchy()) OnRefresh();
}

void ProgressBar_Filled::OnRefresh() {
    IMG_Image->SetType(ImageType::Filled);
    IMG_Image->SetFillAmount(CalculateFillAmount());
}

void ProgressBar_Masked::OnRefresh() {
    using Quorvel::AnchorType, Quorvel::PivotType;
    // Indexed by FillPivotType, so the order must follow its values 0 to 3. Unknown is -1 and has
    // to be turned away before the lookup.
    static const std::pair<AnchorType, PivotType> sides[] = {{AnchorType::LeftMiddle, PivotType::LeftMiddle},
                                                             {AnchorType::RightMiddle, PivotType::RightMiddle},
                                                             {AnchorType::CenterTop, PivotType::CenterTop},
                                                             {AnchorType::CenterBottom, PivotType::CenterBottom}};
    if (_pivot == FillPivotType::Unknown) return;
    auto [anchor, pivot] = sides[int(_pivot)];
    // Mask and picture are pinned to the same side, so the picture stays still while the mask
    // grows away from it. As each anchor is a single point, the size deltas below are plain sizes.
    for (RectTransform* rect : {RTF_Mask.Get(), RTF_Image.Get()}) {
        Quorvel::SetAnchor(rect, anchor);
        Quorvel::SetPivot(rect, pivot);
        rect->SetAnchoredPosition({0, 0});
    }
    RTF_Mask->SetSizeDelta(CalculateSize());
    RTF_Image->SetSizeDelta(RTF_Self->Size());
}
Vector2 ProgressBar_Masked::CalculateSize() const {
    Vector2 size = RTF_Self->Size();
    // Only the axis along the pivot shrinks. A 200 by 20 bar at 0.25 gets a mask of 50 by 20 from
    // the left, or 200 by 5 from the top.
    bool isFlat = _pivot == FillPivotType::Left || _pivot == FillPivotType::Right;
    return isFlat ? Vector2{size.x * CalculateFillAmount(), size.y} : Vector2{size.x, size.y * CalculateFillAmount()};
}

void ProgressView::SetText(const std::string& text) {
    if (TMP_Text) TMP_Text->SetText(text);
}

} // namespace Halvet
