/*
 * Takes a user over a jump pad in stages: approach to the start, flight along curves, landing. A
 * contact comes to the pad itself or through a zone below it, must find a usable IShortCutUsable,
 * and starts the routine. That routine asks virtual getters for its points, so a kind of pad only
 * decides where these lie.
 */
#include "Game/DivadaVadad/ShortCutObject.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"

namespace Vantrel {

COMPONENT(ShortCutObject)
COMPONENT(ShortCutLineObject)
COMPONENT(ShortCutZone)

void ShortCutZone::OnContactBegin(Collider* other) {
    if (auto* pad = GetObject()->GetComponentInParent<ShortCutObjectBase>()) pad->OnContactBegin(other);
}

void ShortCutObjectBase::OnContactBegin(Collider* other) {
    auto* user = other->GetObject()->GetComponent<IShortCutUsable>();
    if (user && user->IsShortCutUsable()) ShortCutMove(user);
}
void ShortCutObjectBase::ShortCutMove(IShortCutUsable* target) {
    // The hook comes first: the line pad fills in its start and end there, and the routine needs
    // StartPoint() for the approach.
    OnStartShortCutMove(target);
    StartRoutine(Co_Move(target));
}

Routine ShortCutObjectBase::Co_Move(Ref<IShortCutUsable> target) {
    float force = 0.4f + 0.12f * JumpAmount(); // the higher he jumps, the more dust and noise
    auto raiseDust = [force](const Vector3& place, float size) { BattleManager::CreateEffect("FX_HeroLanding", place, {}, size * force); };
    co_await target->CO_ApproachingToShortCutStartPos(StartPoint(), ApproachStartPosDuration());
    raiseDust(StartPoint(), 0.4f);
    target->PrepareUsingShortCut(LookingPoint(), PlayAnimHash());
    // Elapsed starts one frame in and the loop stops short of the full duration, so the exact end
    // is set after it. A duration of 0 skips the loop and its division.
    for (float elapsed = TimeManager::DeltaTime(); elapsed < MoveDuration(); elapsed += TimeManager::DeltaTime()) {
        float u = elapsed / MoveDuration();
        Vector3 start = StartPoint(), way = EndPoint() - start;
        // Clamped, so a curve that overshoots can't carry the user past the end; the jump height
        // below has no such limit.
        float across = Clamp01(XZCurve().Evaluate(u));
        Vector3 position = start + Vector3(way.x * across, way.y * Clamp01(YCurve().Evaluate(u)), way.z * across);
        if (JumpAmount() > 0) position.y += JumpCurve().Evaluate(u) * JumpAmount();
        target->ForceMove(position);
        target->SetLookVector_Smooth(LookingPoint() - position);
        co_await NextFrame();
    }
    target->ForceMove(EndPoint());
    raiseDust(EndPoint(), 0.65f);
    SoundManager::PlaySfx("Landing", force);
    target->FinishUsingShortCut();
}

void ShortCutObject::OnStartShortCutMove(IShortCutUsable* /*target*/) {
    if (auto* animator = GetComponent<Animator>()) animator->Play("Jump");
    SoundManager::PlaySfx(SoundData::Jump, 0.3f);
}

void ShortCutLineObject::SetEdges(const Vector3& startA, const Vector3& startB, const Vector3& endA, const Vector3& endB) {
    const Vector3 middle = (startA + startB) / 2, along = startB - startA, ahead{-along.z, 0, along.x};
    GetObject()->SetPosition(middle);
    // Faces the end edge: with startA (0,0,0), startB (4,0,0) and endA (0,0,-6) the dot is -24, so
    // ahead flips to (0,0,-4).
    GetObject()->SetForward(Dot(ahead, endA - middle) < 0 ? -ahead : ahead);
    _tf_StartPoint_A->SetPosition(startA);
    _tf_StartPoint_B->SetPosition(startB);
    _tf_EndPoint_A->SetPosition(endA);
    _tf_EndPoint_B->SetPosition(endB);
}
void ShortCutLineObject::OnStartShortCutMove(IShortCutUsable* target) {
    _startPoint = target->CurPosition();
    _endPoint = GetEndPos(_startPoint);
    SoundManager::PlaySfx(SoundData::Jump, 0.3f);
}
// Keeps the share of the edge: entering at (1,0,2) on an edge from (0,0,0) to (4,0,0) gives 1/4,
// so ends (0,0,10) and (8,0,10) yield (2,0,10).
Vector3 ShortCutLineObject::GetEndPos(const Vector3& enteringPlayerPos) const {
    if (!_tf_StartPoint_A || !_tf_StartPoint_B || !_tf_EndPoint_A || !_tf_EndPoint_B) {
        Log::Error("[ShortCutLineObject.GetEndPos] 필요한 Transform 이 누락되어 있습니다!");
        return {};
    }
    Vector3 startA = _tf_StartPoint_A->Position(), startB = _tf_StartPoint_B->Position();
    Vector3 endA = _tf_EndPoint_A->Position(), endB = _tf_EndPoint_B->Position();
    // An edge without length would divide by zero, here and in the helper.
    if ((startB - startA).LengthSquared() == 0) return endA;
    Vector3 closest = GetClosestPointOnLineSegment(startA, startB, enteringPlayerPos);
    return endA + (endB - endA) * (Distance(closest, startA) / Distance(startB, startA));
}
Vector3 ShortCutLineObject::GetClosestPointOnLineSegment(const Vector3& a, const Vector3& b, const Vector3& c) {
    float length = Distance(a, b);
    Vector3 direction = (b - a) / length;
    return a + direction * Clamp(Dot(c - a, direction), 0.f, length);
}

} // namespace Vantrel
