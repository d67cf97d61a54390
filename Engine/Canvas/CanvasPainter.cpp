/*
 * Walks the canvases from the bottom up and turns their graphics into heaps of vertices. Place,
 * opacity, light and the number of valid masks go down the tree by value, so a child's changes
 * don't reach its siblings; the mask planes themselves lie in one shared stack in world space. A
 * graphic's mesh is built only when needed, then shaded, cut by the masks and projected. What
 * Paint returns holds until the next Paint.
 */
#include "Engine/Canvas/CanvasPainter.h"
#include "Engine/Canvas/CanvasOrder.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Core/Time.h"
#include <algorithm>
#include <cmath>

namespace Engine {

std::span<const CanvasPainter::Heap> CanvasPainter::Paint() {
    for (Heap& heap : _heaps) heap.vertices.clear(), heap.textures.clear();
    _used = 0;
    _cover = 0;
    _parting = Dim::Parting();
    constexpr double justNow = 0.1;
    _wasSeen = Time::InterfaceNow() - std::exchange(_paintedAt, Time::InterfaceNow()) < justNow;
    for (const CanvasSheet& sheet : SheetsFromBottom()) {
        _toScreen = sheet.canvas->ToScreen();
        _masks.clear();
        State state;
        // Begins at the parent because PaintObject applies the sheet's own group.
        for (const SceneObject* above = sheet.canvas->GetObject()->Parent(); above; above = above->Parent()) {
            auto* group = above->GetComponent<CanvasGroup>();
            if (group && group->IsEnabled()) state.alpha *= group->Alpha();
        }
        PaintObject(sheet.canvas->GetObject(), sheet.place, state, sheet.canvas);
    }
    return {_heaps.data(), _used};
}

void CanvasPainter::Pose(const CanvasPose& pose, const Rect& area, Matrix& place, State& state) {
    if (pose.IsAtRest()) return;
    Vector3 center(area.Center()), pivot(pose.pivot);
    // Read from right to left: the pivot, counted from the centre, goes to the origin, the object
    // is scaled and turned there, and it goes back with the shift added. Children are placed below
    // the result and so move along.
    place = place * Matrix::Translation(center + pivot + Vector3(pose.shift)) *
            Matrix::Place({}, Quaternion::Euler(0, 0, pose.angle), {pose.size, pose.size, 1}) * Matrix::Translation(-center - pivot);
    state.light *= pose.light;
    state.alpha *= pose.alpha;
}

void CanvasPainter::Pose(const PartPose& pose, const Rect& area, Matrix& place, State& state) {
    if (pose == PartPose()) return;
    Vector3 center(area.Center());
    place = place * Matrix::Place(center + pose.move, Quaternion::Euler(pose.turn), pose.size) * Matrix::Translation(-center);
    state.alpha *= std::clamp(pose.opacity, 0.f, 1.f); // clips shoot beyond their ends
}

void CanvasPainter::PaintObject(const SceneObject* object, const Matrix& givenPlace, State state, const Canvas* sheet) {
    Matrix place = givenPlace;
    if (RectTransform* rect = RectTransform::Of(object)) {
        const RectTransform::Others& others = rect->GetOthers();
        // A canvas with its own order gets its turn as a sheet in Paint and would be painted twice
        // here. The test against sheet lets it through on that turn.
        if (others.canvas && others.canvas.Get() != sheet && others.canvas->IsEnabled() && others.canvas->HasOwnOrder()) return;
        if (others.group && others.group->IsEnabled()) {
            state.alpha = (others.group->IgnoresParents() ? 1 : state.alpha) * others.group->Alpha();
            if (state.alpha <= 0) return;
        }
        Rect area = rect->GetRect();
        Pose(rect->GetPose(), area, place, state);
        if (others.control) Pose(others.control->GetPose(), area, place, state);
        if (others.poser && others.poser->IsEnabled()) Pose(others.poser->GetPose(), area, place, state);
        if (others.graphic && others.graphic->IsEnabled()) PaintGraphic(*others.graphic, area, place, state);
        if (others.mask && others.mask->IsEnabled()) {
            // Drops planes above this object's count. The mask comes after its own graphic, so it
            // cuts only what is below it.
            _masks.resize(state.masks);
            AddMask(*others.mask, area, place);
            state.masks = _masks.size();
        }
    }
    for (const SceneObject* child : object->Children())
        if (child->IsActive()) {
            _masks.resize(state.masks);
            PaintObject(child, PlaceBelow(place, child), state, sheet);
        } else if (_parting && _parting->GetObject()->IsBelow(child)) { // the whole window goes with its dim
            State parting = state;
            parting.isParting = _wasSeen; // pictures may be rare
            // Taken out of _parting here, so that it is handled once and the fade reaches
            // everything below the window's root.
            parting.alpha *= std::exchange(_parting, nullptr)->LeftOver();
            PaintObject(child, PlaceBelow(place, child), parting, sheet);
        }
}

void CanvasPainter::AddMask(const Mask& mask, const Rect& rect, const Matrix& place) {
    const Vector4& padding = mask.Padding();
    Vector2 min = rect.Min() + Vector2{padding.x, padding.y}, max = rect.Max() - Vector2{padding.z, padding.w};
    if (max.x <= min.x || max.y <= min.y) max = min; // nothing is to be seen
    auto add = [&](Vector2 from, Vector2 to) {       // keeps the right side of the way
        Vector3 a = place.Point(Vector3(from)), b = place.Point(Vector3(to));
        // The corners run clockwise. The left edge goes up, (0, 1, 0), and with the rect's normal
        // (0, 0, 1) gives (1, 0, 0), inwards. Taking that normal from place keeps this true for
        // turned rects.
        Vector3 normal = Cross(b - a, Cross(place.x, place.y)).Normalized();
        _masks.push_back({normal, Dot(normal, a)});
    };
    // At most half a side, or the cuts at both its ends would cross.
    float cut = std::min({mask.Cut(), (max.x - min.x) / 2, (max.y - min.y) / 2});
    Vector2 corners[] = {min, {min.x, max.y}, max, {max.x, min.y}};
    if (max == min) {
        // With a normal of zero no point reaches 1, so everything below is out.
        _masks.push_back({{0, 0, 0}, 1});
        return;
    }
    for (int i = 0; i < 4; ++i) {
        Vector2 from = corners[i], to = corners[(i + 1) % 4], next = corners[(i + 2) % 4];
        add(from, to);
        // In a rect from 0 to 100 a cut of 10 takes the corner (0, 100) off along a line from (0,
        // 90) to (10, 100).
        if (cut > 0) add(to - (to - from).Normalized() * cut, to + (next - to).Normalized() * cut);
    }
}

static uint32_t Shade(uint32_t color, float light, float alpha) {
    // Rounds to the nearest: a light of 0.78 brings 255 to 199. Above 1 a channel could run over
    // into the next.
    auto channel = [&](int shift, float by) { return uint32_t(float(color >> shift & 255) * by + 0.5f) << shift; };
    return channel(0, light) | channel(8, light) | channel(16, light) | channel(24, alpha);
}

void CanvasPainter::PaintGraphic(Graphic& graphic, const Rect& rect, const Matrix& place, const State& state) {
    // A parting window keeps its last mesh even if its content has changed since. Gone textures
    // still make it build again, because quads hold bare pointers to them.
    bool isChanged = !state.isParting && (graphic._isChanged || !(graphic._meshRect == rect));
    if (isChanged || graphic._goneTextures != Texture::GoneCount()) {
        graphic._isChanged = false;
        graphic._goneTextures = Texture::GoneCount();
        graphic._meshRect = rect;
        graphic._mesh.Clear();
        graphic.Build(graphic._mesh, rect);
    }
    if (graphic._mesh.Quads().empty()) return;

    auto project = [&](const Vector3& v, float w) {
        const float* m = _toScreen.m;
        auto row = [&](int i) { return m[i] * v.x + m[4 + i] * v.y + m[8 + i] * v.z + m[12 + i] * w; };
        return Vector4{row(0), row(1), row(2), row(3)};
    };
    // Projected once for the graphic; AddQuad then only adds up origin, x times _x and y times _y
    // for each corner. The axes are directions and so take a w of 0.
    _origin = project(place.origin, 1);
    _x = project(place.x, 0);
    _y = project(place.y, 0);

    _cuts.clear();
    for (size_t i = 0; i < state.masks; ++i) {
        const Plane& plane = _masks[i];
        // Puts origin + x * place.x + y * place.y into the plane's equation. A plane at 50 facing
        // right, with the graphic at 30 and twice as large, becomes 2x >= 20.
        _cuts.push_back({{Dot(plane.normal, place.x), Dot(plane.normal, place.y)}, plane.distance - Dot(plane.normal, place.origin)});
    }

    bool isShaded = state.alpha < 1 || state.light < 1;
    std::array<CanvasMesh::Corner, 16> polygon;
    for (const CanvasMesh::Quad& quad : graphic._mesh.Quads()) {
        uint32_t color = isShaded ? Shade(quad.color, state.light, state.alpha) : quad.color;
        if (color >> 24 == 0) continue;
        bool isOut = false, isCut = false;
        for (const CanvasMesh::HalfPlane& cut : _cuts) {
            int inside = 0;
            // The tolerance keeps a quad that ends right on the mask's edge whole in spite of
            // rounding. All corners outside one plane drop it, a single one has it cut.
            for (const CanvasMesh::Corner& corner : quad.corners) inside += Dot(cut.normal, corner.position) >= cut.distance - 1e-5f;
            isOut |= inside == 0;
            isCut |= inside < 4;
        }
        if (isOut) continue;
        if (!isCut) {
            AddQuad({&quad.corners[0], &quad.corners[1], &quad.corners[2], &quad.corners[3]}, quad, color);
            continue;
        }
        size_t count = CanvasMesh::Cut(quad, _cuts, polygon);
        for (size_t i = 1; i + 1 < count; i += 2)
            AddQuad({&polygon[0], &polygon[i], &polygon[i + 1], &polygon[std::min(i + 2, count - 1)]}, quad, color);
    }
}

// One corner beyond each of the screen's.
static bool FillsScreen(std::span<const CanvasPainter::Vertex> corners) {
    int found = 0;
    for (const CanvasPainter::Vertex& corner : corners) {
        const Vector4& p = corner.position;
        // Before the division by w the screen's edges lie at -w and w. Each corner then sets the
        // bit of its quadrant, so 15 means that all four are taken, in whatever order.
        if (std::min(std::abs(p.x), std::abs(p.y)) < p.w * .9999f) return false;
        found |= 1 << ((p.x > 0) + 2 * (p.y > 0));
    }
    return found == 15;
}

void CanvasPainter::AddQuad(const CanvasMesh::Corner* const (&corners)[4], const CanvasMesh::Quad& quad, uint32_t color) {
    // Only the last heap takes quads, since going back to an earlier one would change what lies
    // above what.
    Heap* heap = _used ? &_heaps[_used - 1] : nullptr;
    size_t slot = 0;
    auto findSlot = [&] {
        if (!quad.texture) return true;
        slot = size_t(std::ranges::find(heap->textures, quad.texture) - heap->textures.begin());
        if (slot == heap->textures.size() && slot < Slots) heap->textures.push_back(quad.texture);
        return slot < Slots;
    };
    // With all slots taken findSlot adds nothing, and its second call finds a slot in the new
    // heap. MostVertices is a multiple of 4, so below it there is room for a whole quad.
    if (!heap || heap->vertices.size() >= MostVertices || !findSlot()) {
        if (_used == _heaps.size()) _heaps.emplace_back();
        heap = &_heaps[_used++];
        findSlot();
    }
    for (const CanvasMesh::Corner* corner : corners) {
        auto [x, y] = corner->position;
        heap->vertices.push_back({{_origin.x + _x.x * x + _y.x * y, _origin.y + _x.y * x + _y.y * y, _origin.z + _x.z * x + _y.z * y,
                                   _origin.w + _x.w * x + _y.w * y},
                                  corner->uv,
                                  color,
                                  uint8_t(slot),
                                  uint8_t(quad.look),
                                  quad.edge,
                                  0});
    }
    if (quad.look != CanvasMesh::Look::Plain || !FillsScreen(std::span(heap->vertices).last(4))) return;
    uint8_t opacity = uint8_t(color >> 24);
    _cover = std::max(_cover, opacity);
    if (opacity < 255) return;
    std::array<Vertex, 4> sheet; // nobody sees what lies below it
    // Copied out first, because the clearing takes away the heap they are in.
    std::copy_n(heap->vertices.end() - 4, 4, sheet.begin());
    for (size_t i = 0; i < _used; ++i) _heaps[i].vertices.clear(), _heaps[i].textures.clear();
    _used = 1;
    _heaps[0].vertices.assign(sheet.begin(), sheet.end());
}

} // namespace Engine
