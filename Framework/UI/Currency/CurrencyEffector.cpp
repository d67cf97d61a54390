/*
 * Runs bursts of icons taken from a reusable set of particles. Play starts CoroutinePlay, which
 * has Calc_PlayInfos reserve particles and work out their paths, then starts a Co_Spread for each,
 * waits, and starts a Co_Absorb for each. The used flag of a particle ties these together: it is
 * set on reservation and cleared by CurrencyParticle::Init, and a routine that finds it cleared
 * stops. The effector's own Init has to run before Play, since it makes the helper rectangle for
 * the places and fills the set.
 */
#include "Framework/UI/Currency/CurrencyEffector.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Resources/Template.h"
#include "Framework/Util/MathUtil.h"
#include <cfloat>
#include <cmath>

using namespace Engine;

namespace Quorvel {

COMPONENT(CurrencyParticle)
COMPONENT(CurrencyEffector)

// ---- One particle

void CurrencyParticle::Init() {
    SetAnchoredPosition({100000, 0});
    SetLocalScale(1);
    SetAlpha(0);
    _isUsed = false;
}
void CurrencyParticle::SetAnchoredPosition(Vector2 position) {
    if (_rectTransform) _rectTransform->SetAnchoredPosition(position);
}
void CurrencyParticle::SetSizeDelta(Vector2 size) {
    if (_rectTransform) _rectTransform->SetSizeDelta(size);
}
void CurrencyParticle::SetLocalScale(float scale) {
    if (_rectTransform) _rectTransform->GetObject()->SetLocalScale(scale);
}
void CurrencyParticle::SetIconSprite(Sprite* sprite) {
    if (_icon) _icon->SetSprite(sprite);
}
void CurrencyParticle::SetAlpha(float alpha) {
    if (_group) _group->SetAlpha(alpha);
}

// ---- The set

void CurrencyEffector::Start() {
    if (_autoInitOnStart) Init();
}

// Can be called again: particles that are gone are dropped and the set is filled up to
// _particleCount. With 100 wanted and 97 left, 3 are added.
void CurrencyEffector::Init() {
    if (!_calcSupportRTF) {
        _calcSupportRTF = RectTransform::Create("CalcSupport", RectTransform::Of(GetObject()));
        _calcSupportRTF->GetObject()->ResetLocal();
        _calcSupportRTF->GetObject()->SetActive(false);
    }
    if (!_particleOrigin) return;
    std::erase_if(_particleList, [](const Ref<CurrencyParticle>& particle) { return !particle; });
    AddParticles(_particleCount - int(_particleList.size()));
}

void CurrencyEffector::AddParticles(int count) {
    for (int i = 0; i < count; ++i) {
        CurrencyParticle* particle = Copy(_particleOrigin.Get(), GetObject());
        particle->GetObject()->SetActive(true);
        particle->Init();
        _particleList.push_back(particle);
    }
}

void CurrencyEffector::HideAllParticle() {
    // Routines stop first, so none can move a particle after its reset.
    StopAllRoutines();
    for (size_t i = 0; i < _particleList.size(); ++i)
        if (_particleList[i])
            _particleList[i]->Init();
        else
            Log::Warning("[CurrencyEffector - HideAllParticle] " + Name() + "'s ParticleList[" + std::to_string(i) + "] is null !");
}

// ---- Places

static void MoveCenter(const Ref<RectTransform>& center, const Vector3& worldPosition) {
    if (!center) return;
    center->GetObject()->SetPosition(worldPosition);
    center->SetDepth(0);
}
void CurrencyEffector::SetSpreadPoint_FromUI(const Vector3& worldPosition) { MoveCenter(_spread_CenterPoint, worldPosition); }
void CurrencyEffector::SetAbsorbPoint_FromUI(const Vector3& worldPosition) { MoveCenter(_absorb_CenterPoint, worldPosition); }

// The middle of a rectangle, wherever it hangs, as a position below this one
Vector2 CurrencyEffector::Calc_WorldToAnchoredPos(const RectTransform* target) const {
    if (!_calcSupportRTF || !target) {
        Log::Warning("[CurrencyEffector - Calc_WorldToAnchoredPos] " + std::string(_calcSupportRTF ? "target" : "_calcSupportRTF") +
                     " is null!");
        return {};
    }
    // The helper hangs below this object, so once it stands at the target's world position, its
    // anchored position is the one the particles need. Adding the rectangle's centre moves from
    // there to the middle.
    _calcSupportRTF->GetObject()->SetPosition(target->GetObject()->Position());
    return _calcSupportRTF->AnchoredPosition() + target->GetRect().Center();
}

// The result can hold fewer than count entries, or none, when the free particles run out and the
// set may not grow.
std::vector<CurrencyEffector::SpreadInfo> CurrencyEffector::Calc_PlayInfos(Sprite* icon, Vector2 iconSize, int count) {
    std::vector<SpreadInfo> infos;
    Vector2 spreadCenter = Calc_WorldToAnchoredPos(_spread_CenterPoint.Get());
    Vector2 absorbCenter = Calc_WorldToAnchoredPos(_absorb_CenterPoint.Get());
    float angle = Random::Range(0.f, 360.f); // taken as radians: any direction

    auto use = [&](CurrencyParticle& particle) {
        // A step turns by 18 to 40.5 degrees, so the icons fan out round the circle and a full
        // turn takes about 9 to 20 of them.
        angle += Random::Range(Pi / 10, 0.225f * Pi);
        float distance = Random::Range(_spread_MinDistance, _spread_MaxDistance);
        Vector2 end = spreadCenter + Vector2{std::cos(angle), std::sin(angle)} * distance;
        float time = MathUtil::Lerp_Percent_Between_A_and_B(_spread_MinDistance, _spread_MaxDistance, distance, _spread_MinTimeLength,
                                                            _spread_MaxTimeLength);
        // Without an icon the particle keeps the sprite and size it had.
        if (icon) {
            particle.SetIconSprite(icon);
            particle.SetSizeDelta(iconSize);
        }
        particle.SetAnchoredPosition(spreadCenter);
        particle.SetLocalScale(0);
        particle.SetAlpha(0);
        // Marked at once, so that neither this search nor another burst can take the same particle
        // again.
        particle.Use();
        infos.push_back({&particle, end, time, Distance(end, absorbCenter), absorbCenter});
    };
    auto look = [&](int first, int number) { // at so many particles from there on, round the end of the set
        int size = int(_particleList.size());
        for (int i = 0; i < number && int(infos.size()) < count; ++i) {
            // With 100 particles, place 100 wraps to 0. The index also moves over particles in
            // use, so the next burst goes on from the last one looked at.
            _lastUsedPartialIndex = (first + i) % size;
            const Ref<CurrencyParticle>& particle = _particleList[size_t(_lastUsedPartialIndex)];
            if (particle && !particle->IsUsed()) use(*particle);
        }
    };
    int size = int(_particleList.size());
    // An empty set is skipped, as the wrap would divide by zero.
    if (size) look(_lastUsedPartialIndex + 1, size);

    int missing = count - int(infos.size());
    if (missing > 0 && _autoGenerate && _particleOrigin && _autoGenerateCount > 0 && size < _autoGenerateMaxCount) {
        // Rounds up to whole batches: 60 missing at 50 a batch makes 2 batches, so 100. With 250
        // in the set and a limit of 300, only 50 are added.
        int batches = (missing + _autoGenerateCount - 1) / _autoGenerateCount;
        AddParticles(std::min(batches * _autoGenerateCount, _autoGenerateMaxCount - size));
        look(size, int(_particleList.size()) - size);
    }
    return infos;
}

// ---- A burst

void CurrencyEffector::Play(Sprite* icon, Vector2 iconSize, int count, OnPlayAbsorb onAbsorb, std::function<void()> onFinish,
                            SceneObject* spreadPoint) {
    // A count of zero or less ends here without callbacks.
    if (count <= 0) return;
    if (spreadPoint) SetSpreadPoint_FromUI(spreadPoint->Position());
    StartRoutine(CoroutinePlay(icon, iconSize, count, std::move(onAbsorb), std::move(onFinish)));
}

Routine CurrencyEffector::CoroutinePlay(Ref<Sprite> icon, Vector2 iconSize, int count, OnPlayAbsorb onAbsorb,
                                        std::function<void()> onFinish) {
    RectTransform::Of(GetObject())->SetSizeDelta({0, 0});
    std::vector<SpreadInfo> infos = Calc_PlayInfos(icon.Get(), iconSize, count);
    float spreadTime = -FLT_MAX, nearest = FLT_MAX, farthest = -FLT_MAX;
    for (const SpreadInfo& info : infos) {
        spreadTime = std::max(spreadTime, info.SpraedTimeLength);
        nearest = std::min(nearest, info.AbsorbDist);
        farthest = std::max(farthest, info.AbsorbDist);
        StartRoutine(Co_Spread(info));
    }
    // With no particle to be had both callbacks still run, so a caller that waits for them is not
    // left hanging.
    if (infos.empty()) {
        if (onAbsorb) onAbsorb(0, 0);
        if (onFinish) onFinish();
        co_return;
    }
    // The longest spread sets the wait for the whole burst, so the flights start together.
    co_await Seconds(spreadTime);
    if (_spread_FinishWaitTime > 0) co_await Seconds(_spread_FinishWaitTime);

    float first = FLT_MAX, last = -FLT_MAX;
    for (const SpreadInfo& info : infos) {
        // Measured against this burst's own nearest and farthest icon, not against fixed
        // distances.
        float time =
            MathUtil::Lerp_Percent_Between_A_and_B(nearest, farthest, info.AbsorbDist, _absorb_MinTimeLength, _absorb_MaxTimeLength);
        first = std::min(first, time);
        last = std::max(last, time);
        StartRoutine(Co_Absorb(info, time));
    }
    // Called as the flights begin; both values are lengths counted from now.
    if (onAbsorb) onAbsorb(first, last);
    if (_absorb_MaxTimeLength > 0) co_await Seconds(_absorb_MaxTimeLength);
    if (onFinish) onFinish();
}

Routine CurrencyEffector::Co_Spread(SpreadInfo info) {
    CurrencyParticle* particle = info.Partial.Get();
    particle->SetLocalScale(_spread_StartScale);
    particle->SetAlpha(1);
    Vector2 start = particle->AnchoredPosition();
    for (float elapsed = Time::DeltaTime();; elapsed += Time::DeltaTime()) {
        if (!info.Partial || !info.Partial->IsUsed()) co_return;
        // A length of zero counts as complete, which avoids the division and ends the loop on the
        // first pass.
        float share = info.SpraedTimeLength > 0 ? elapsed / info.SpraedTimeLength : 1;
        // The last frame can overshoot the length, and a curve can leave 0 to 1; the clamp keeps
        // the icon between its start and its end.
        info.Partial->SetAnchoredPosition(LerpUnclamped(start, info.SpreadEndPoint, Clamp01(_spread_MoveCurve.Evaluate(share))));
        info.Partial->SetLocalScale(LerpUnclamped(_spread_StartScale, _spread_EndScale, Clamp01(_spread_ScaleCurve.Evaluate(share))));
        if (elapsed >= info.SpraedTimeLength) break;
        co_await NextFrame();
    }
}

Routine CurrencyEffector::Co_Absorb(SpreadInfo info, float timeLength) {
    Vector2 start = info.Partial ? info.Partial->AnchoredPosition() : Vector2();
    for (float elapsed = Time::DeltaTime();; elapsed += Time::DeltaTime()) {
        if (!info.Partial || !info.Partial->IsUsed()) co_return;
        float share = timeLength > 0 ? elapsed / timeLength : 1;
        info.Partial->SetAnchoredPosition(LerpUnclamped(start, info.AbosrbEndPoint, Clamp01(_absorb_MoveCurve.Evaluate(share))));
        // Begins at _spread_EndScale, where Co_Spread left off, so the size does not jump.
        info.Partial->SetLocalScale(LerpUnclamped(_spread_EndScale, _absorb_EndScale, Clamp01(_absorb_ScaleCurve.Evaluate(share))));
        if (elapsed >= timeLength) break;
        co_await NextFrame();
    }
    // Freed before the event, so a listener that starts a new burst can use it again. A flight cut
    // short above raises no event.
    if (info.Partial) info.Partial->Init();
    OnAbsorbParticle();
}

} // namespace Quorvel
