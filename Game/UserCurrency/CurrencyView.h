/*
 * Holds the parts and settings of a money label that redraws itself when a setter is called. Start
 * draws it once, so the values stored in its fields show without a setter call. Layout follows
 * each Refresh unless automatic layout is switched off.
 */
#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Text.h"
#include "Game/UserCurrency/CurrencyHelper.h"

namespace Vantrel {

// Money as a label, as wide as its icon and number: what it shows is said by the template, or by whoever sets it.
class CurrencyView : public Component {
public:
    using Needs = RectTransform;
    // The first is extra width added to the measured text, the second the least time in seconds
    // between two restarts of the icon animation.
    static constexpr float VALUE_FACTOR = 0.5f, ICON_ANIM_INTERVAL = 0.05f;

    RectTransform* RTF() const { return _rtf.Get(); }
    bool AutoUpdateLayout() const { return _autoUpdateLayout; }
    void SetAutoUpdateLayout(bool isAuto);
    Vantrel::CurrencyType CurrencyType() const { return _currencyType; }
    void SetCurrencyType(Vantrel::CurrencyType type);
    int32_t CurrencyValue() const { return _currencyValue; }
    void SetCurrencyValue(int32_t value);
    const std::string& Prefix() const { return _prefix; }
    void SetPrefix(std::string prefix);
    const std::string& Postfix() const { return _postfix; }
    void SetPostfix(std::string postfix);
    Vector3 IconWorldPos() const { return _iconRTF->GetObject()->Position(); }

    // Needed by hand only when something other than the setters has changed the look.
    void Refresh();
    void ReloadCurrencySprite();
    // Whoever switches automatic layout off calls this after changing the text or icon.
    void UpdateLayout();
    void PlayIconAnim();
    void Start() override { Refresh(); }

private:
    // The pivot is what gets moved, while the icon inside it gives the size. The scales of both
    // count for the width.
    Ref<RectTransform> _rtf, _iconPivotRTF, _iconRTF, _valueRTF;
    Ref<Animator> _iconAnim;
    Ref<Image> _icon;
    Ref<Text> _value;
    bool _autoUpdateLayout = true;
    Vantrel::CurrencyType _currencyType = Vantrel::CurrencyType::None;
    int32_t _currencyValue = 0;
    std::string _prefix, _postfix;
    float _spacing = 4;
    FIELDS(CurrencyView, void, Needed(_rtf), Needed(_iconPivotRTF), Needed(_iconRTF), Needed(_valueRTF), Needed(_iconAnim), Needed(_icon),
           Needed(_value), _autoUpdateLayout, _currencyType, _currencyValue, _prefix, _postfix, _spacing)
    bool _dirtyCurrencySprite = true;
    // Below zero by more than the interval, so that even a call at time 0 plays.
    float _lastPlayAnimAt = -1;
};

} // namespace Vantrel
