/*
 * Draws an amount of money with its icon and fits the width of the label to both. The setters for
 * type, value, prefix and postfix store what they get and call Refresh, which loads the sprite if
 * the type has changed, writes the text and then measures.
 */
#include "Game/UserCurrency/CurrencyView.h"
#include "Engine/Text/Format.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/TimeManager.h"

namespace Vantrel {

COMPONENT(CurrencyView)

void CurrencyView::SetAutoUpdateLayout(bool isAuto) {
    _autoUpdateLayout = isAuto;
    // Changes made while it was off were not measured, so the layout catches up at once.
    if (isAuto) UpdateLayout();
}
void CurrencyView::SetCurrencyType(Vantrel::CurrencyType type) {
    _currencyType = type;
    _dirtyCurrencySprite = true;
    Refresh();
}
void CurrencyView::SetCurrencyValue(int32_t value) {
    _currencyValue = value;
    Refresh();
}
void CurrencyView::SetPrefix(std::string prefix) {
    _prefix = std::move(prefix);
    Refresh();
}
void CurrencyView::SetPostfix(std::string postfix) {
    _postfix = std::move(postfix);
    Refresh();
}

// The order matters: UpdateLayout reads the size of the icon and the preferred width of the text,
// so both must be set before it.
void CurrencyView::Refresh() {
    if (_dirtyCurrencySprite) ReloadCurrencySprite();
    _value->SetText(_prefix + Exrensions::To1000KFormat(_currencyValue) + _postfix);
    if (_autoUpdateLayout) UpdateLayout();
}
void CurrencyView::ReloadCurrencySprite() {
    _dirtyCurrencySprite = false;
    _icon->SetSprite(CurrencyHelper::LoadSprite(_currencyType));
    _icon->SetNativeSize();
    // This scale counts in UpdateLayout, which multiplies it into the width of the icon.
    if (_currencyType == CurrencyType::Gold || _currencyType == CurrencyType::Gem) _iconRTF->GetObject()->SetLocalScale(0.21f);
}

void CurrencyView::UpdateLayout() {
    constexpr Vector2 left{0, 0.5f};
    _iconPivotRTF->SetAnchors(left, left);
    _valueRTF->SetAnchors(left, left);
    _valueRTF->SetPivot(left);
    // With an icon 100 wide at scale 0.21, a text of 30 and other scales of 1, the icon takes 21
    // and the number 30.5. The label is then 55.5 wide, the icon is placed at 10.5 and the number
    // starts at 25.
    float icon = _iconRTF->Width() * _iconRTF->GetObject()->LocalScale().x * _iconPivotRTF->GetObject()->LocalScale().x;
    float value = _value->PreferredWidth() + VALUE_FACTOR;
    _valueRTF->SetSize({value, _valueRTF->Height()});
    _rtf->SetSize({icon + value * _valueRTF->GetObject()->LocalScale().x + _spacing, _rtf->Height()});
    _iconPivotRTF->SetAnchoredPosition({icon / 2, 0});
    _valueRTF->SetAnchoredPosition({icon + _spacing, 0});
}

void CurrencyView::PlayIconAnim() {
    float now = TimeManager::CurTime();
    // Calls that come too soon after the last restart are dropped, so a burst of gains does not
    // hold the animation at its first frame.
    if (now < _lastPlayAnimAt + ICON_ANIM_INTERVAL) return;
    _lastPlayAnimAt = now;
    _iconAnim->Rebind();
}

} // namespace Vantrel
