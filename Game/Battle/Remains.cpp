/*
 * Leaves a body where a foe fell, out of a pool kept for its model. Leave() places it, starts the
 * death clip and the sound, and Update() then moves it by its age until it has sunk and goes back
 * to the pool. The pools and the queue of fall sounds are shared by all bodies through the run's
 * state.
 */
#include "Game/Battle/Remains.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/ObjectPool/ObjectPoolManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

COMPONENT(Remains)

struct RemainsRun {
    ObjectPoolManager<Remains> pools; // by the foe's model
    int row = 0;                      // of those who fall at once
    double nextFall = 0;              // when the next of them may be heard
    RemainsRun() { pools.Init("RemainsPool"); }
};
static PerRun<RemainsRun> run;

void Remains::Leave(const Enemy& foe, const Vector3& away) {
    constexpr float begin = 0.11f; // of the clip: it has no time to tremble
    const std::string& model = foe.Data()->key;
    // A model's pool is made at its first fall. The callback dresses the body and notes the key
    // under which Update() returns it.
    if (!run->pools.CheckPoolExists(model))
        run->pools.CreatePool(model, Resources::Load<Remains>("Battle/Remains"), 1, [model](Remains* made) {
            made->_model = model;
            made->GetComponent<ModelRenderer>()->SetModel(model);
        });
    Remains* remains = run->pools.Get(model, 1);
    SceneObject* object = remains->GetObject();
    object->SetActive(true);
    object->SetPosition(foe.GetObject()->Position());
    object->SetRotation(foe.GetObject()->Rotation());
    // Bodies are used again, so start, direction and age are set anew; Update() works out the
    // place from these three.
    remains->_from = object->Position();
    // The height is dropped and the length made one, so how hard the blow was does not change how
    // far the body flies.
    remains->_away = away.Flat().Normalized() * THROW_WAY;
    remains->_age = 0;
    remains->GetComponent<ModelRenderer>()->SetSharedMaterial(SO_ConfigData::Instance()->EnemyHitMaterial.Get());
    for (int layer : {Enemy::ANIM_LAYER_STATE, Enemy::ANIM_LAYER_MOVE}) remains->GetComponent<Animator>()->Play("Die", layer, begin);
    if (foe.IsBig())
        SoundManager::PlaySfx("Hit_Final", 0.5f); // a large toy
    else
        remains->StartRoutine(remains->Co_Clatter());
}

// A pack that one blow fells is heard like skittles: one after the other, each a step higher.
Routine Remains::Co_Clatter() {
    constexpr double gap = 0.07;
    constexpr int most = 5;
    double now = Time::Now(), at = std::max(now, run->nextFall);
    // Three fall at 10.0 s after a silence: the first sounds at once, the others 0.07 and 0.14 s
    // later at pitch 1.08 and 1.16. A fall later than one gap past nextFall starts again at 0.
    run->row = now > run->nextFall + gap ? 0 : run->row + 1;
    // From the sixth on they are silent and leave nextFall alone, so the row can run out.
    if (run->row >= most) co_return;
    run->nextFall = at + gap;
    // Copied before the wait, as others who fall meanwhile move run->row on.
    int step = run->row;
    co_await Seconds(float(at - now));
    SoundManager::PlaySfx("Foe_Falls", 0.6f, 1 + 0.08f * float(step), 0);
}

void Remains::Update() {
    _age += TimeManager::DeltaTime();
    GetComponent<Animator>()->SetSpeed(TimeManager::TimeScale());
    if (_age >= SO_ConfigData::Instance()->Enemy_Hit_FX_DurationTime) GetComponent<ModelRenderer>()->SetSharedMaterial(nullptr);
    // Thrown fast, then slower: at 0.15 s rest is 0.5, which makes 0.75 of the way. Sinking starts
    // slowly: at 0.725 s sunk is 0.5, a quarter of the depth.
    float rest = 1 - Clamp01(_age / THROW_TIME), sunk = Clamp01((_age - SINK_START) / SINK_TIME);
    GetObject()->SetPosition(_from + _away * (1 - rest * rest) - Vector3::Up * (sunk * sunk * SINK_DEPTH));
    if (sunk >= 1) run->pools.Return(this, _model);
}

} // namespace Vantrel
