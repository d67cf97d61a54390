/*
 * Times CanvasPainter::Paint() on a grid of 500 cells, each copied from one template with a frame,
 * an icon and a text. The changes to the widgets are made within the timed loop and count too. The
 * number of draws in the last frame is reported beside the time.
 */
#include "Engine/Canvas/CanvasPainter.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Resources/Template.h"
#include <benchmark/benchmark.h>

using namespace Engine;

// A canvas of 2,000 widgets, a tenth of which moves or changes its number in every frame: layout and triangles, without drawing.
static void CanvasFrame(benchmark::State& state) {
    Launch::FindAssets();
    SceneObject* sheet = Template::Parse(R"(<Object rect="stretch"><Canvas/>
        <Object name="Grid" rect="stretch"><GridLayout cellSize="30 30" spacing="4 4"/></Object></Object>)", "Sheet.xml", "Sheet");
    SceneObject* cell = Template::Parse(R"(<Object rect="C 30x30">
        <Image name="Frame" rect="stretch" sprite="UI/card"/><Image name="Icon" rect="C 20x20" sprite="UI/Icons/heart"/>
        <Text name="Amount" rect="stretch" style="t12o1.5" text="12"/></Object>)", "Cell.xml", "Cell");
    SceneObject* canvas = Copy(sheet);
    std::vector<SceneObject*> cells;
    for (int i = 0; i < 500; ++i) cells.push_back(Copy(cell, canvas->Find("Grid")));
    CanvasPainter painter;
    size_t calls = 0;
    int frame = 0;
    for (auto _ : state) {
        ++frame;
        // Every fifth cell changes its icon and its text: 200 widgets of 2,000. The number grows
        // with the frame, so no text is the same as in the frame before.
        for (size_t i = 0; i < 100; ++i) {
            RectTransform::Of(cells[i * 5]->Find("Icon"))->SetAnchoredPosition({float(frame % 10), 0});
            cells[i * 5]->Find("Amount")->GetComponent<Text>()->SetText(std::to_string(frame + int(i)));
        }
        calls = painter.Paint().size();
    }
    state.counters["draws"] = double(calls);
    Shutdown();
}
BENCHMARK(CanvasFrame)->Unit(benchmark::kMillisecond);
