#pragma once
#include "Engine/Animation/Animator.h"
#include "Framework/UI/Currency/CurrencyEffector.h"
#include "Framework/Util/BigInteger.h"
#include <list>
#include <optional>

namespace Engine {
class Camera;
}

namespace Quorvel {

// An amount on the screen that follows one held elsewhere. Gains fly in as icons while the number counts up; everything else shows at once.
// Of several counters of one class only the one that was enabled last plays this, the others jump to the new amount.
template<class Amount> class CurrencyHUD : public Engine::Component {
public:
    using Needs = Engine::RectTransform;
    using Callback = void (CurrencyHUD::*)(Amount amount);

    bool UseAbsorbFx() const { return _useAbsorbFx; }
    void SetUseAbsorbFx(bool use) { _useAbsorbFx = use; }
    int MinFxMaxCountPerObtain() const { return _minFxMaxCountPerObtain; }
    int MaxFxMaxCountPerObtain() const { return _maxFxMaxCountPerObtain; }
    float FxCountPerValue() const { return _fxCountPerValue; }
    void SetFxCountInfo(int min, int max, float countPerValue);
    void SetIcon(Engine::Sprite* icon);
    void SetFxInfo(Engine::Sprite* icon, Engine::Vector2 size); // for the particles, instead of the counter's own
    void ClearFxInfo() { SetFxInfo(nullptr, {}); }
    void SetSpreadPoint_FromUI(const Engine::Vector3& worldPosition);
    void SetAbsorbPoint_FromUI(const Engine::Vector3& worldPosition);
    void SetSpreadPoint_FromWorld(const Engine::Vector3& worldPosition, Engine::Camera* camera, Engine::RectTransform* canvas);

    void Refresh(bool skipAnimation) { OnRefresh(GetCurrencyValue_FromUserData(), skipAnimation); }
    void Refresh(Amount amount, bool skipAnimation) { OnRefresh(amount, skipAnimation); }
    void RefreshAll_CurrentType(Amount amount) { RefreshAll(GetType(), amount, false); }
    static void RefreshAll(const Engine::ComponentType& counter, Amount amount, bool force);
    static CurrencyHUD* GetFocusedHUD(const Engine::ComponentType& counter);
    static std::vector<Engine::Ref<CurrencyHUD>> GetHUDList(const Engine::ComponentType& counter);
    template<class T> static void RefreshAll(Amount amount, bool force) { RefreshAll(Engine::TypeOf<T>(), amount, force); }
    template<class T> static T* GetFocusedHUD() { return static_cast<T*>(GetFocusedHUD(Engine::TypeOf<T>())); }

    // What each counter adds
    virtual float Interval_Anim() const { return 0.1f; } // seconds from one bump of the icon to the next
    virtual float Interval_Haptic() const { return 0.1f; }
    virtual void _Awake() {}
    virtual void _OnDestroy() = 0;
    virtual void _OnEnable() {}
    virtual void _OnDisable() {}
    virtual void _Start() = 0;
    virtual void _OnAbsorbParticle() = 0;
    virtual void PlayIconAnim();
    virtual void PlayHaptic() = 0;
    virtual void RegistEvent(Callback callback) = 0; // adds it to the event that tells of the amount
    virtual void UnregistEvent(Callback callback) = 0;
    virtual void _ApplyValue_ForUI(Amount shown) = 0;
    virtual Amount GetCurrencyValue_FromUserData() = 0;
    virtual std::string ValueToString(Amount shown);

    void OnCreate() override;
    void OnDestroy() override;
    void OnEnable() override;
    void OnDisable() override;
    void Start() override { _Start(); }
    void Update() override;
    void OnAbsorbParticle();

protected:
    bool _useAbsorbFx = true;
    int _minFxMaxCountPerObtain = 1, _maxFxMaxCountPerObtain = 30;
    float _fxCountPerValue = 0.8f;
    Engine::Ref<CurrencyEffector> _fx;
    Engine::Ref<Engine::Image> _icon;
    Engine::Ref<Engine::Animator> _iconAnim;
    Engine::Ref<Engine::Text> _valueTMP;
    FIELDS(CurrencyHUD, void, _useAbsorbFx, _minFxMaxCountPerObtain, _maxFxMaxCountPerObtain, _fxCountPerValue, _fx, _icon, _iconAnim,
           _valueTMP)

private:
    using Part = std::conditional_t<std::is_integral_v<Amount>, double, Amount>;
    struct ObtainInfo { // a gain that is counting up
        Amount Target;
        Part Current = 0;
    };
    struct HUDInfos {
        int LastRefreshFrame = 0;
        Amount LastAmount{};
        std::optional<Amount> Ignored;              // told in a frame that was refreshed already
        std::vector<Engine::Ref<CurrencyHUD>> List; // in the order in which they were enabled
    };
    static HUDInfos& InfosOf(const Engine::ComponentType& counter);

    void OnRefresh(Amount amount, bool skipAnimation);
    void ApplyValue_ForUI();
    int FxCount(Amount gain) const;
    Engine::Routine Co_PlayFx(typename std::list<ObtainInfo>::iterator info);

    Amount _value{}; // without the gains that are counting up
    double _lastAnimAt = 0, _lastHapticAt = 0;
    Engine::Ref<Engine::Sprite> _fxIcon;
    Engine::Vector2 _fxSize;
    std::list<ObtainInfo> _obtainInfos;
};

using CurrencyHUDBase_Long = CurrencyHUD<int64_t>;
using CurrencyHUDBase = CurrencyHUD<int32_t>;
using CurrencyHUDBase_BigInt = CurrencyHUD<BigInteger>;

} // namespace Quorvel
