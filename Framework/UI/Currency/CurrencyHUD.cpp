/*
 * Shows an amount held elsewhere and animates its gains. A change arrives at RefreshAll, which
 * passes it to the enabled counters of one class: the one enabled last may animate, the others
 * take the amount at once. OnRefresh splits what is shown into a settled _value and a list of
 * gains under way, each driven by its own Co_PlayFx routine, and ApplyValue_ForUI draws their sum.
 * Counters of one class share a HUDInfos record, in which later amounts of the same frame wait for
 * Update.
 */
#include "Framework/UI/Currency/CurrencyHUD.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include <map>

using namespace Engine;

namespace Quorvel {

// Numbers of any size have no fractions: shares of them are counted in ten-thousandths.
constexpr int BIG_INTEGER_CALC_FACTOR = 10000;

static int64_t Round(double sum) { return RoundToLong(sum); }
static BigInteger Round(const BigInteger& sum) { return sum; }
static double ShareOf(int64_t amount, float share) { return share * double(amount); }
// The share is cut to whole ten-thousandths, and the product is taken before the division so that
// small amounts survive: a share of 0.33333 of 1000 is 1000 * 3333 / 10000 = 333.
static BigInteger ShareOf(const BigInteger& amount, float share) {
    return amount * TruncToInt(share * BIG_INTEGER_CALC_FACTOR) / BIG_INTEGER_CALC_FACTOR;
}
static std::string ToText(int64_t amount) { return std::to_string(amount); }
static std::string ToText(const BigInteger& amount) { return amount.get_str(); }

// Makes an empty record at the first request for a class. Map entries stay where they are when
// others are added, so callers may hold the reference.
template<class Amount> typename CurrencyHUD<Amount>::HUDInfos& CurrencyHUD<Amount>::InfosOf(const ComponentType& counter) {
    static PerRun<std::map<const ComponentType*, HUDInfos>> _hudDict;
    return (*_hudDict)[&counter];
}

// ---- Life

template<class Amount> void CurrencyHUD<Amount>::OnCreate() {
    if (_fx) {
        _fx->Init();
        _fx->OnAbsorbParticle.Add(this, &CurrencyHUD::OnAbsorbParticle);
    }
    _Awake();
}
template<class Amount> void CurrencyHUD<Amount>::OnDestroy() {
    if (_fx) _fx->OnAbsorbParticle.Remove(this, &CurrencyHUD::OnAbsorbParticle);
    _obtainInfos.clear();
    _OnDestroy();
}
template<class Amount> void CurrencyHUD<Amount>::OnEnable() {
    InfosOf(GetType()).List.push_back(this);
    RegistEvent(&CurrencyHUD::RefreshAll_CurrentType);
    InfosOf(GetType()).Ignored.reset();
    // Jumps to the current amount, so what changed while the counter was off is not counted up. It
    // also drops gains left over from before, which OnDisable does not clear.
    OnRefresh(GetCurrencyValue_FromUserData(), true);
    _OnEnable();
}
template<class Amount> void CurrencyHUD<Amount>::OnDisable() {
    _OnDisable();
    // The counter enabled before this one becomes the last in the list and so the next to animate.
    std::erase(InfosOf(GetType()).List, Ref<CurrencyHUD>(this));
    UnregistEvent(&CurrencyHUD::RefreshAll_CurrentType);
}

// ---- Refreshing

template<class Amount> void CurrencyHUD<Amount>::RefreshAll(const ComponentType& counter, Amount amount, bool force) {
    HUDInfos& infos = InfosOf(counter);
    if (!force && infos.LastRefreshFrame == Time::FrameCount()) { // every counter of the class hears of the change, one call is enough
        // Only the latest amount of the frame is kept: if 100 is shown and then 120 and 150
        // arrive, Update passes on 150 alone.
        infos.Ignored = amount;
        return;
    }
    infos.LastRefreshFrame = Time::FrameCount();
    infos.LastAmount = amount;
    infos.Ignored.reset();
    bool isFocused = true;
    // A copy, since OnRefresh runs code of the derived counters, which may enable or disable some
    // and so change List.
    auto list = infos.List;
    // Goes from the newest to the oldest; the first live counter may animate, the later ones skip
    // it.
    for (size_t i = list.size(); i-- > 0;)
        if (list[i]) {
            list[i]->OnRefresh(amount, !isFocused);
            isFocused = false;
        }
}

template<class Amount> void CurrencyHUD<Amount>::Update() {
    HUDInfos& infos = InfosOf(GetType());
    // The first counter to run in a later frame takes the held amount for its whole class; the
    // others then find nothing.
    if (!infos.Ignored || infos.LastRefreshFrame == Time::FrameCount()) return;
    Amount amount = *infos.Ignored;
    infos.Ignored.reset();
    // With two counters enabled, one change is told twice. The second telling is held, equals
    // LastAmount and ends here.
    if (amount != infos.LastAmount) RefreshAll(GetType(), amount, true);
}

template<class Amount> CurrencyHUD<Amount>* CurrencyHUD<Amount>::GetFocusedHUD(const ComponentType& counter) {
    auto& list = InfosOf(counter).List;
    return list.empty() ? nullptr : list.back().Get();
}
template<class Amount> std::vector<Ref<CurrencyHUD<Amount>>> CurrencyHUD<Amount>::GetHUDList(const ComponentType& counter) {
    return InfosOf(counter).List;
}

template<class Amount> void CurrencyHUD<Amount>::OnRefresh(Amount amount, bool skipAnimation) {
    if (skipAnimation) {
        // Each Co_PlayFx holds an iterator into _obtainInfos, so the routines must stop before the
        // list is cleared.
        this->StopAllRoutines();
        if (_fx) _fx->HideAllParticle();
        _obtainInfos.clear();
        _value = amount;
        return ApplyValue_ForUI();
    }
    // The new gain is what is neither settled nor under way. With _value 100, a running gain of 50
    // and a new amount of 180, it is 30.
    Amount gain = amount - _value;
    for (const ObtainInfo& info : _obtainInfos) gain -= info.Target;
    if (gain > 0 && GetObject()->IsActiveInHierarchy()) {
        _obtainInfos.push_back({gain});
        // List iterators stay valid while other gains come and go, so each routine can keep its
        // own.
        StartRoutine(Co_PlayFx(std::prev(_obtainInfos.end())));
    } else {
        // A loss is taken from _value at once while running gains go on. With _value 0, a gain of
        // 50 under way and a new amount of 20, _value becomes -30 and ends at 20.
        _value += gain;
        ApplyValue_ForUI();
    }
}

template<class Amount> void CurrencyHUD<Amount>::ApplyValue_ForUI() {
    Amount shown = _value;
    // With no gain under way the amount is not sent through double, which holds each whole number
    // exactly only up to 2^53.
    if (!_obtainInfos.empty()) {
        Part sum = Part(_value);
        for (const ObtainInfo& info : _obtainInfos) sum += info.Current;
        shown = Amount(Round(sum));
    }
    // _value can be below zero until the running gains make up for an early loss.
    if (shown < 0) shown = 0;
    std::string text = ValueToString(shown);
    if (_valueTMP) _valueTMP->SetText(std::move(text));
    _ApplyValue_ForUI(shown);
}
template<class Amount> std::string CurrencyHUD<Amount>::ValueToString(Amount shown) { return ToText(shown); }

// ---- Counting up

static int64_t CountFor(int64_t gain, float perValue) { return RoundToLong(perValue * float(gain)); }
static BigInteger CountFor(const BigInteger& gain, float perValue) { return ShareOf(gain, perValue); }

// The count stays in its wide type until it is known to lie within the limits, so the conversion
// to int fits. By default a gain of 20 gives 16 and a gain of 1000 gives 800, cut to 30.
template<class Amount> int CurrencyHUD<Amount>::FxCount(Amount gain) const {
    auto count = CountFor(gain, _fxCountPerValue);
    if (count > _maxFxMaxCountPerObtain) return _maxFxMaxCountPerObtain;
    if (count < _minFxMaxCountPerObtain) return _minFxMaxCountPerObtain;
    return std::stoi(ToText(count));
}

template<class Amount> Routine CurrencyHUD<Amount>::Co_PlayFx(typename std::list<ObtainInfo>::iterator info) {
    Amount target = info->Target;
    float countTime = 0.25f;
    bool hasFx = _useAbsorbFx && _fx;
    if (hasFx) {
        Sprite* icon = _fxIcon ? _fxIcon.Get() : _icon ? _icon->GetSprite() : nullptr;
        Vector2 size = _fxIcon ? _fxSize : _icon ? _icon->GetRectTransform()->Size() : Vector2();
        auto arrival = std::make_shared<std::optional<float>>(); // of the first one; shared, for this routine may end before the effect
        auto time = std::make_shared<float>(countTime);
        // The count lasts from the first arrival to the last, but at least 0.25 seconds: arrivals
        // at 0.6 and 1.4 mean a wait of 0.6 and a count of 0.8.
        _fx->Play(icon, size, FxCount(target), [arrival, time](float first, float last) {
            *arrival = first;
            *time = std::max(*time, last - first);
        });
        co_await Until([arrival] { return arrival->has_value(); });
        countTime = *time;
        if (**arrival > 0) co_await Seconds(**arrival);
    }
    for (float elapsed = Time::DeltaTime();; elapsed += Time::DeltaTime()) {
        // The last step may pass the full share but is never drawn. With steps of 0.1 and a count
        // of 0.25 seconds, a gain of 100 shows 40, 80 and then the settled 100.
        info->Current = ShareOf(target, elapsed / countTime);
        if (elapsed >= countTime) break;
        ApplyValue_ForUI();
        // Without an effector no particle reports its arrival, so the count itself sets off the
        // bumps and haptics.
        if (_useAbsorbFx && !_fx) OnAbsorbParticle();
        co_await NextFrame();
    }
    // The gain moves into _value and leaves the list before the next drawing; otherwise it would
    // be counted twice.
    _value += target;
    _obtainInfos.erase(info);
    ApplyValue_ForUI();
}

template<class Amount> void CurrencyHUD<Amount>::OnAbsorbParticle() {
    double now = Time::Now();
    // Arrivals closer together than the interval share one bump; haptics keep their own clock, and
    // _OnAbsorbParticle still runs for every arrival.
    if (now - _lastAnimAt > Interval_Anim()) {
        PlayIconAnim();
        _lastAnimAt = now;
    }
    if (now - _lastHapticAt > Interval_Haptic()) {
        PlayHaptic();
        _lastHapticAt = now;
    }
    _OnAbsorbParticle();
}
template<class Amount> void CurrencyHUD<Amount>::PlayIconAnim() {
    if (_iconAnim) _iconAnim->Rebind();
}

// ---- Looks

template<class Amount> void CurrencyHUD<Amount>::SetFxCountInfo(int min, int max, float countPerValue) {
    _minFxMaxCountPerObtain = min;
    _maxFxMaxCountPerObtain = max;
    _fxCountPerValue = countPerValue;
}
template<class Amount> void CurrencyHUD<Amount>::SetIcon(Sprite* icon) {
    if (_icon) _icon->SetSprite(icon);
}
template<class Amount> void CurrencyHUD<Amount>::SetFxInfo(Sprite* icon, Vector2 size) {
    _fxIcon = icon;
    _fxSize = size;
}
template<class Amount> void CurrencyHUD<Amount>::SetSpreadPoint_FromUI(const Vector3& worldPosition) {
    if (_fx) _fx->SetSpreadPoint_FromUI(worldPosition);
}
template<class Amount> void CurrencyHUD<Amount>::SetAbsorbPoint_FromUI(const Vector3& worldPosition) {
    if (_fx) _fx->SetAbsorbPoint_FromUI(worldPosition);
}
template<class Amount>
void CurrencyHUD<Amount>::SetSpreadPoint_FromWorld(const Vector3& worldPosition, Camera* camera, RectTransform* canvas) {
    Vector3 screen = camera->WorldToScreenPoint(worldPosition), origin = canvas->GetObject()->Position();
    // Offsets are shares of the screen counted from its middle, with the canvas position taken as
    // that middle. At x 1440 of 1920 the share is 0.25; a canvas 1000 wide at scale 0.01 puts the
    // point 2.5 to the right.
    Vector2 size = canvas->Size(), share{screen.x / float(Screen::Width()) - 0.5f, screen.y / float(Screen::Height()) - 0.5f};
    float scale = canvas->GetObject()->LocalScale().x;
    SetSpreadPoint_FromUI({origin.x + share.x * size.x * scale, origin.y + share.y * size.y * scale, origin.z});
}

// The template bodies are in this source file, so a further amount type needs its own line here to
// link.
template class CurrencyHUD<int64_t>;
template class CurrencyHUD<int32_t>;
template class CurrencyHUD<BigInteger>;

} // namespace Quorvel
