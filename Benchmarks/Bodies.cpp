/*
 * Times physics, navigation, animation and ground queries on scenes that are made in code. Each
 * benchmark calls Begin(), which fixes the frame length, the layers and the random seed, then
 * fills its scene, runs the timed loop and ends with Shutdown(). Google Benchmark may call one
 * function several times while it looks for a fitting number of iterations, so each call builds
 * its scene afresh, and the seed makes it the same one. Chasers and Animators time whole frames
 * through RunFrame(), the others call Physics directly.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavMeshBuilder.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/ModelRenderer.h"
#include <benchmark/benchmark.h>

using namespace Engine;

static void Begin() {
    Time::UseFixedFrames(1 / 60.f);
    // The layers must be known before the benchmarks ask for them by name through Layers::Find and
    // Layers::Mask.
    Layers::Read("Default\nPlayer meets Place\nEnemy meets Blow View\nGround\nPlace\nBlow\nView");
    Random::SetSeed(1);
}
static Vector3 Somewhere(float side) { return {Random::Range(-side, side), 0, Random::Range(-side, side)}; }

// One pass over 1,000 volumes that all move, in the crowd of a fight and spread over the world.
static void MovingVolumes(benchmark::State& state) {
    Begin();
    auto side = float(state.range(0));
    SceneObject* root = SceneObject::Create("World");
    std::vector<SceneObject*> bodies;
    for (int i = 0; i < 1000; ++i) {
        SceneObject* body = SceneObject::Create("body", root);
        body->SetPosition(Somewhere(side));
        // Every fourth body is a Blow: 250 of them among 750 enemies.
        body->SetLayer(Layers::Find(i % 4 ? "Enemy" : "Blow"));
        body->AddComponent<SphereCollider>()->SetRadius(0.5f);
        bodies.push_back(body);
    }
    for (auto _ : state) {
        // The moves are kept out of the measured time. They are at most 0.1 along each axis, so
        // the crowd stays about as dense as it began.
        state.PauseTiming();
        for (SceneObject* body : bodies) body->SetPosition(body->Position() + Somewhere(0.1f));
        state.ResumeTiming();
        Physics::FindContacts();
    }
    Shutdown();
}
BENCHMARK(MovingVolumes)->Arg(20)->Arg(120)->Unit(benchmark::kMicrosecond);

static void SearchesForTheHero(benchmark::State& state) {
    Begin();
    for (int i = 0; i < 2000; ++i) {
        SceneObject* body = SceneObject::Create("body");
        body->SetPosition(Somewhere(100));
        // Only the first body is a Player, so the mask has to single out one in 2,000.
        body->SetLayer(Layers::Find(i ? "Enemy" : "Player"));
        body->AddComponent<SphereCollider>();
    }
    // Runs once before the loop, so that the first pass over 2,000 new bodies is not counted as
    // part of a search.
    Physics::FindContacts();
    Collider* found[10];
    uint32_t mask = Layers::Mask("Player");
    for (auto _ : state) benchmark::DoNotOptimize(Physics::OverlapSphere({}, 5, mask, found));
    Shutdown();
}
BENCHMARK(SearchesForTheHero);

// A frame of agents who run after one who runs himself, among 60 rocks.
static void Chasers(benchmark::State& state) {
    Begin();
    NavGround ground;
    ground.low = {-60, -60}, ground.high = {60, 60};
    ground.height = [](Vector2) { return 0.f; };
    for (int i = 0; i < 60; ++i) {
        Vector3 at = Somewhere(55);
        ground.solids.push_back({{at.x, at.z}, Random::Range(0.5f, 3.f)});
    }
    // Built in the first call only, as that is not what is measured. Later calls still draw the
    // rocks above: the seed gives the same ones, and the agents below then get the same places
    // too.
    static const std::string mesh = BuildNavMesh(ground);
    NavMesh::Use(mesh);
    auto agent = [](Vector3 at) {
        SceneObject* object = SceneObject::Create("agent");
        object->SetPosition(at);
        return object->AddComponent<NavAgent>();
    };
    NavAgent* hero = agent({});
    std::vector<NavAgent*> chasers;
    for (int i = 0; i < state.range(0); ++i) chasers.push_back(agent(Somewhere(50)));
    float heading = 0;
    for (auto _ : state) {
        heading += Random::Range(-0.1f, 0.1f);
        // The direction has length 1, so the hero goes 0.08 a frame, which is 4.8 a second at 60
        // frames.
        hero->Move(Vector3(std::sin(heading), 0, std::cos(heading)) * 0.08f);
        Vector3 goal = hero->GetObject()->Position();
        for (NavAgent* chaser : chasers) chaser->SetDestination(goal);
        RunFrame();
    }
    Shutdown();
}
BENCHMARK(Chasers)->Arg(300)->Arg(1000)->Unit(benchmark::kMicrosecond);

// A frame of foes who strike again and again, with nobody looking.
static void Animators(benchmark::State& state) {
    Begin();
    Launch::FindAssets();
    std::vector<Animator*> foes;
    for (int i = 0; i < 300; ++i) {
        SceneObject* object = SceneObject::Create("foe");
        object->AddComponent<ModelRenderer>()->SetModel("CH2_Goblin");
        foes.push_back(object->AddComponent<Animator>());
    }
    int frame = 0;
    for (auto _ : state) {
        // At 60 fixed frames a second, all foes strike together once a second.
        if (++frame % 60 == 0)
            for (Animator* foe : foes) foe->Play("BA_Melee", 2);
        RunFrame();
    }
    Shutdown();
}
BENCHMARK(Animators)->Unit(benchmark::kMicrosecond);

// Each figure asks once a frame for the ground below it.
static void RaysDown(benchmark::State& state) {
    Begin();
    Launch::FindAssets();
    SceneObject* land = SceneObject::Create("land");
    land->SetLayer(Layers::Find("Ground"));
    land->AddComponent<LandRenderer>()->SetLand("DivadaVadad");
    land->AddComponent<LandCollider>();
    uint32_t mask = Layers::Mask("Ground");
    // The ray starts at height 5 and is 20 long, so it finds ground down to a height of -15.
    for (auto _ : state) benchmark::DoNotOptimize(Physics::Raycast(Somewhere(100) + Vector3(0, 5, 0), {0, -1, 0}, 20, mask));
    Shutdown();
}
BENCHMARK(RaysDown);
