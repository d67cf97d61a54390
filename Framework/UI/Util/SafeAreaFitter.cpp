/*
 * Turns the screen's safe area into anchors, as shares of the screen's size. One static record is
 * read at most once a frame and counts its changes. Each fitter remembers the count it last fitted
 * for and sets its anchors again only when the two differ.
 */
#include "Framework/UI/Util/SafeAreaFitter.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Screen.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(SafeAreaFitter)

// What the screen says, read once a frame for all
struct SafeArea {
    int frame = -1, change = 0;
    Vector2 min, max, size, ratioMin, ratioMax;

    void Read() {
        if (frame == Time::FrameCount()) return;
        frame = Time::FrameCount();
        if (min == Screen::SafeMin() && max == Screen::SafeMax() && size == Screen::Size()) return;
        ++change;
        min = Screen::SafeMin(), max = Screen::SafeMax(), size = Screen::Size();
        ratioMin = {min.x / size.x, min.y / size.y};
        ratioMax = {max.x / size.x, max.y / size.y};
    }
};
static SafeArea area;

void SafeAreaFitter::OnCreate() {
    area.Read();
    Fit();
}
void SafeAreaFitter::LateUpdate() {
    area.Read();
    if (_fittedFor != area.change) Fit();
}

void SafeAreaFitter::Fit() {
    _fittedFor = area.change;
    auto has = [this](AreaType side) { return (int(type) & int(side)) != 0; };
    // Works on one axis. Inside, a chosen side moves in to the safe edge and the other stays at 0
    // or 1. Outside, a single chosen side leaves the strip beyond it: with a safe low of 0.05, low
    // alone gives 0 to 0.05.
    auto span = [this](bool low, bool high, float safeLow, float safeHigh, float& from, float& to) {
        from = 0, to = 1;
        if (!isOuter) {
            if (low) from = safeLow;
            if (high) to = safeHigh;
        } else if (low && high)
            from = safeLow, to = safeHigh;
        else if (low)
            to = safeLow;
        else if (high)
            from = safeHigh;
    };
    Vector2 min, max;
    span(has(AreaType::Left), has(AreaType::Right), area.ratioMin.x, area.ratioMax.x, min.x, max.x);
    span(has(AreaType::Bottom), has(AreaType::Top), area.ratioMin.y, area.ratioMax.y, min.y, max.y);
    RectTransform::Of(GetObject())->SetAnchors(min, max);
}

} // namespace Quorvel
