/*
 * Times how fast templates are copied and parsed, with Slat as a component that has a number, a
 * text and references to fill. Both benchmarks end each iteration with Scene::DestroyDoomed(),
 * because no frame runs here that could clear away what Destroy() was given; without it the
 * objects would pile up from one iteration to the next.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Template.h"
#include <benchmark/benchmark.h>

using namespace Engine;

namespace {

class Slat : public Component {
public:
    void Update() override { ++_count; }

private:
    int _count = 0;
    float width = 1;
    std::string text;
    Ref<Slat> next;
    Ref<SceneObject> GO_End;
    // Slat and its fields have to be declared here for the templates below to set them by name.
    FIELDS(Slat, void, width, text, next, GO_End)
};
COMPONENT(Slat)

// Target: 60 ms for 10,000 copies of five objects with four components, made and destroyed.
void CopyAndDestroy(benchmark::State& state) {
    SceneObject* original = Template::Parse(
        R"(<Slat next="A"><Slat name="A" next="B"/><Slat name="B" next="C"/><Slat name="C"/><Object name="GO_End"/></Slat>)", "Fence",
        "Fence");
    Time::UseFixedFrames(1 / 60.f);
    for (auto _ : state) {
        for (int i = 0; i < 10000; ++i) Copy(original);
        for (SceneObject* root : Scene::Roots()) Destroy(root);
        Scene::DestroyDoomed();
    }
    Destroy(original);
    Shutdown();
}
BENCHMARK(CopyAndDestroy)->Unit(benchmark::kMillisecond);

// As much as all views of the game together.
void Read8000Elements(benchmark::State& state) {
    std::string text = "<Slat>\n";
    for (int i = 0; i < 2000; ++i) {
        std::string n = std::to_string(i);
        // Four elements for each i, which makes 8,001 with the root. The second one refers back to
        // its own parent by name.
        text += "<Slat name='A" + n + "' width='2' position='1 2 3'><Slat name='B" + n + "' text='Hello' next='A" + n + "'/>";
        text += "<Object name='C" + n + "' active='false'/><Slat name='D" + n + "' width='7'/></Slat>\n";
    }
    text += "</Slat>";
    for (auto _ : state) {
        Destroy(Template::Parse(text, "Fence", "Fence"));
        Scene::DestroyDoomed();
    }
    Shutdown();
}
BENCHMARK(Read8000Elements)->Unit(benchmark::kMillisecond);

} // namespace
