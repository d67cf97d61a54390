/*
 * Declares the flying icons and the object that sends them. The effector keeps a list of particles
 * copied from _particleOrigin and lends them to bursts; several bursts can share the list, since a
 * particle in use is passed over. The shorter Play overloads lead to the longest one, which starts
 * the routine. A list of SpreadInfo carries the paths of a burst from its spread to its flight.
 */
#pragma once
#include "Engine/Canvas/Widgets.h"
#include <functional>

namespace Quorvel {

// One icon on its way.
class CurrencyParticle : public Engine::Component {
public:
    using Needs = Engine::RectTransform;

    void Init(); // free, and far off the screen
    bool IsUsed() const { return _isUsed; }
    void Use() { _isUsed = true; }

    // Without its part a getter gives a neutral value and a setter does nothing, so a particle
    // need not have all three parts.
    Engine::Vector2 AnchoredPosition() const { return _rectTransform ? _rectTransform->AnchoredPosition() : Engine::Vector2(); }
    void SetAnchoredPosition(Engine::Vector2 position);
    Engine::Vector2 SizeDelta() const { return _rectTransform ? _rectTransform->SizeDelta() : Engine::Vector2(); }
    void SetSizeDelta(Engine::Vector2 size);
    Engine::Vector3 LocalScale() const { return _rectTransform ? _rectTransform->GetObject()->LocalScale() : Engine::Vector3(); }
    void SetLocalScale(float scale);
    Engine::Sprite* IconSprite() const { return _icon ? _icon->GetSprite() : nullptr; }
    void SetIconSprite(Engine::Sprite* sprite);
    float Alpha() const { return _group ? _group->Alpha() : 0; }
    void SetAlpha(float alpha);

private:
    Engine::Ref<Engine::RectTransform> _rectTransform;
    Engine::Ref<Engine::Image> _icon;
    Engine::Ref<Engine::CanvasGroup> _group;
    bool _isUsed = false;
    FIELDS(CurrencyParticle, void, _rectTransform, _icon, _group)
};

// A burst of icons: they pop out around a point, wait, and fly one after another into a counter.
class CurrencyEffector : public Engine::Component {
public:
    using Needs = Engine::RectTransform;
    using OnPlayAbsorb = std::function<void(float minAbsorbTime, float maxAbsorbTime)>; // when the first and the last will arrive

    // Raised for an icon that completes its flight, so up to count times in a burst.
    Engine::Event<> OnAbsorbParticle; // one has arrived

    void Init();
    // A null icon leaves the particles' own sprite and size as they are, so the empty iconSize is
    // not used.
    void Play(int count, OnPlayAbsorb onAbsorb, Engine::SceneObject* spreadPoint = nullptr) {
        Play(nullptr, {}, count, std::move(onAbsorb), nullptr, spreadPoint);
    }
    void Play(int count, OnPlayAbsorb onAbsorb, std::function<void()> onFinish, Engine::SceneObject* spreadPoint = nullptr) {
        Play(nullptr, {}, count, std::move(onAbsorb), std::move(onFinish), spreadPoint);
    }
    void Play(Engine::Sprite* icon, Engine::Vector2 iconSize, int count, OnPlayAbsorb onAbsorb,
              Engine::SceneObject* spreadPoint = nullptr) {
        Play(icon, iconSize, count, std::move(onAbsorb), nullptr, spreadPoint);
    }
    void Play(Engine::Sprite* icon, Engine::Vector2 iconSize, int count, OnPlayAbsorb onAbsorb, std::function<void()> onFinish,
              Engine::SceneObject* spreadPoint = nullptr);
    void HideAllParticle(); // running bursts end without their callbacks
    void SetSpreadPoint_FromUI(const Engine::Vector3& worldPosition);
    void SetAbsorbPoint_FromUI(const Engine::Vector3& worldPosition);

    void Start() override;

private:
    // One particle's path, worked out before anything moves. The routines get copies of it.
    struct SpreadInfo {
        Engine::Ref<CurrencyParticle> Partial;
        Engine::Vector2 SpreadEndPoint;
        float SpraedTimeLength = 0;
        // Measured from the icon's spread end, not from the spread centre, to the absorb point;
        // the flight time is worked out from it.
        float AbsorbDist = 0;
        Engine::Vector2 AbosrbEndPoint;
    };
    std::vector<SpreadInfo> Calc_PlayInfos(Engine::Sprite* icon, Engine::Vector2 iconSize, int count);
    // Gives zero, with a warning, when the target or the helper rectangle is missing.
    Engine::Vector2 Calc_WorldToAnchoredPos(const Engine::RectTransform* target) const;
    void AddParticles(int count);
    Engine::Routine CoroutinePlay(Engine::Ref<Engine::Sprite> icon, Engine::Vector2 iconSize, int count, OnPlayAbsorb onAbsorb,
                                  std::function<void()> onFinish);
    Engine::Routine Co_Spread(SpreadInfo info);
    Engine::Routine Co_Absorb(SpreadInfo info, float timeLength);

    bool _autoInitOnStart = false;
    // How many Init provides; a burst that needs more can make the set grow if _autoGenerate is
    // on.
    int _particleCount = 100;
    bool _autoGenerate = true;
    // New particles come in batches of the first number, until the set holds the second.
    int _autoGenerateCount = 50, _autoGenerateMaxCount = 300;
    Engine::Ref<CurrencyParticle> _particleOrigin;
    std::vector<Engine::Ref<CurrencyParticle>> _particleList;
    float _spread_MinDistance = 30, _spread_MaxDistance = 130;
    float _spread_MinTimeLength = 0.2f, _spread_MaxTimeLength = 0.45f;
    // Equal by default, so an icon keeps 0.7 through the spread and grows only in flight, to
    // _absorb_EndScale.
    float _spread_StartScale = 0.7f, _spread_EndScale = 0.7f;
    float _spread_FinishWaitTime = 0;
    Engine::Curve _spread_MoveCurve = Engine::Curve::Linear(0, 0, 1, 1), _spread_ScaleCurve = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Ref<Engine::RectTransform> _spread_CenterPoint;
    float _absorb_MinTimeLength = 0.3f, _absorb_MaxTimeLength = 0.7f, _absorb_EndScale = 1;
    Engine::Curve _absorb_MoveCurve = Engine::Curve::Linear(0, 0, 1, 1), _absorb_ScaleCurve = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Ref<Engine::RectTransform> _absorb_CenterPoint;

    // The search for a free particle starts after this index, which spreads the use over the set.
    int _lastUsedPartialIndex = 0;
    // An inactive rectangle made by Init, moved about only to convert places.
    Engine::Ref<Engine::RectTransform> _calcSupportRTF;
    FIELDS(CurrencyEffector, void, _autoInitOnStart, _particleCount, _autoGenerate, _autoGenerateCount, _autoGenerateMaxCount,
           _particleOrigin, _particleList, _spread_MinDistance, _spread_MaxDistance, _spread_MinTimeLength, _spread_MaxTimeLength,
           _spread_StartScale, _spread_EndScale, _spread_FinishWaitTime, _spread_MoveCurve, _spread_ScaleCurve, _spread_CenterPoint,
           _absorb_MinTimeLength, _absorb_MaxTimeLength, _absorb_EndScale, _absorb_MoveCurve, _absorb_ScaleCurve, _absorb_CenterPoint)
};

} // namespace Quorvel
