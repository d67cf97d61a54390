/*
 * Lends out aiming marks from one pool for each shape. ShowAimingView() takes a view, places and
 * sizes it and starts its lifetime; the view counts that down in Update(), and the alarm hands it
 * back through ReturnPool(). Init() must have run before, and Release() drops the pools with the
 * object that idle views hang under.
 */
#include "Game/Battle/SkillAimingManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/TimeManager.h"
#include <cmath>
#include <map>

namespace Vantrel {

COMPONENT(FieldSkillAimingView)

struct SkillAimingRun {
    Ref<SceneObject> home;
    std::map<E_SkillAimingType, std::unique_ptr<ObjectPool<SkillAimingViewBase>>> pools;
};
static PerRun<SkillAimingRun> run;

// ---- A view

void SkillAimingViewBase::StartLifeTime(float seconds) {
    // With -1 the timer stays stopped, as OnGet() left it, so no alarm comes.
    if (seconds != -1) _lifetimeTimer.StartTimer(seconds);
}
void SkillAimingViewBase::ReturnPool() {
    if (!_ownPool) return Log::Error("[SkillAimingViewBase] OwnPool 이 Null 입니다.");
    _ownPool->Return(this);
}
// Measured from the z axis towards x: 0 looks along (0, 0, 1), a quarter turn along (1, 0, 0).
void SkillAimingViewBase::SetLookVectorRadian(float radian) { ApplyLookVector({std::sin(radian), 0, std::cos(radian)}); }
void SkillAimingViewBase::Update() { _lifetimeTimer.ElapsedTime(TimeManager::DeltaTime()); }

// Bound here and not in OnGet(), so a view that is lent again does not gather a second listener.
void SkillAimingViewBase::OnGenerate() { _lifetimeTimer.AddAlarmListener(this, &SkillAimingViewBase::ReturnPool); }
void SkillAimingViewBase::OnTerminate() { _lifetimeTimer.RemoveAllAlarmListener(); }
void SkillAimingViewBase::OnGet() {
    GetObject()->SetActive(true);
    // Clears what the last use left on the timer; a view shown without a lifetime must not run out
    // on it.
    _lifetimeTimer.ResetAndStop();
}
void SkillAimingViewBase::OnReturn() {
    _lifetimeTimer.Stop();
    GetObject()->SetActive(false);
    GetObject()->SetParent(run->home.Get()); // it must not go with whom it was shown on
}

void FieldSkillAimingView::SetWidth(float width) { Exrensions::SetScaleX(_scaler.Get(), width); }
void FieldSkillAimingView::SetHeight(float height) { Exrensions::SetScaleZ(_scaler.Get(), height); }
void FieldSkillAimingView::ApplyLookVector(const Vector3& direction) { GetObject()->SetRotation(Quaternion::LookRotation(direction)); }
void FieldSkillAimingView::BeginSkillAiming(const SkillAimingStatus& status) {
    GetObject()->SetPosition(status.WorldPosition);
    SetLookVectorRadian(status.Radian);
}

// ---- All of them

void SkillAimingManager::Init() {
    // The home object doubles as the mark that Init() has run, so a second call changes nothing.
    if (run->home) return;
    run->home = SceneObject::Create("SkillAimingViewPool");
    Scene::Keep(run->home.Get());
    auto add = [](E_SkillAimingType type, const char* path) {
        auto* origin = Resources::Load<FieldSkillAimingView>(path);
        run->pools[type] = std::make_unique<ObjectPool<SkillAimingViewBase>>(origin, run->home.Get(), 10);
    };
    add(E_SkillAimingType::Circle, PATH_SKILLAIMINGVIEW_CIRCLE);
    add(E_SkillAimingType::Straight, PATH_SKILLAIMINGVIEW_STRAIGHT);
}
void SkillAimingManager::Release() {
    // Before the reset, which drops the reference to it.
    if (run->home) Destroy(run->home);
    run.Reset();
}

SkillAimingViewBase* SkillAimingManager::ShowAimingView(E_SkillAimingType type, const SkillAimingStatus& status, float width, float height,
                                                        float lifetime, SceneObject* parent) {
    if (!run->home) {
        Log::Error("[SkillAimingManager - CreateAimingView] 초기화 되지 않았습니다. Init 을 부르고 참조해 주세요!");
        return nullptr;
    }
    // Init() makes pools for Circle and Straight; Unknown ends here with an error and null.
    auto pool = run->pools.find(type);
    if (pool == run->pools.end()) {
        Log::Error(Format("[{0} - {1}] _skillAimingViewPoolDict로 부터 타입에 해당하는 풀을 찾지 못함! (type={2})", "SkillAimingManager",
                          "ShowAimingView", type));
        return nullptr;
    }
    // The pool may give nothing, so callers have to expect null here as well.
    SkillAimingViewBase* view = pool->second->Get(true);
    if (!view) return nullptr;
    // The parent comes first and the world position after it, so the mark lies where the status
    // says, wherever the parent stands.
    if (parent) view->GetObject()->SetParent(parent);
    view->BeginSkillAiming(status);
    view->SetWidth(width);
    view->SetHeight(height);
    view->StartLifeTime(lifetime);
    return view;
}

} // namespace Vantrel
