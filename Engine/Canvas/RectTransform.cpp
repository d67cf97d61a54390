/*
 * Works out sizes and places of canvas rectangles on demand. Setters change anchors, pivot or size
 * and call SizesChanged; Length then works out each axis anew when it is next read, asking
 * parents, layouts or graphics as needed. Positions are kept relative to the anchors and turned
 * into local ones on reading, after a layout above has arranged its children. Templates fill the
 * same fields through Place and MovePivot.
 */
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Text.h"
#include <algorithm>

namespace Engine {

COMPONENT(RectTransform)

RectTransform* RectTransform::Create(std::string name, RectTransform* parent) {
    // The object stays asleep until its RectTransform is on it, so it wakes under the parent with
    // its placement in place.
    SceneObject* object = SceneObject::CreateAsleep(std::move(name), nullptr);
    auto* rect = static_cast<RectTransform*>(object->AddAsleep(TypeOf<RectTransform>()));
    object->Wake(parent ? parent->GetObject() : nullptr);
    return rect;
}
RectTransform* RectTransform::Of(const SceneObject* object) {
    return object ? static_cast<RectTransform*>(object->GetPlacement()) : nullptr; // nothing else is a placement
}
RectTransform* RectTransform::Parent() const {
    const SceneObject* above = GetObject()->Parent();
    while (above && !above->GetPlacement()) above = above->Parent(); // plain objects between them only hold things together
    return Of(above);
}

// Looks up once what the other methods ask for often, and notes the number of components it saw.
// Poser, Graphic and LayoutGroup are base classes, so this finds whichever kind is there.
void RectTransform::FindOthers() const {
    const SceneObject* object = GetObject();
    _othersCount = object->Components().size();
    _others.canvas = object->GetComponent<Canvas>();
    _others.group = object->GetComponent<CanvasGroup>();
    _others.control = object->GetComponent<Control>();
    _others.poser = object->GetComponent<Poser>();
    _others.graphic = object->GetComponent<Graphic>();
    _others.mask = object->GetComponent<Mask>();
    _others.layout = object->GetComponent<LayoutGroup>();
    _others.element = object->GetComponent<LayoutElement>();
}

// ---- Size and place in the parent

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    if (min == _anchorMin && max == _anchorMax) return;
    _anchorMin = min;
    _anchorMax = max;
    SizesChanged();
}
void RectTransform::SetPivot(Vector2 pivot) {
    if (pivot == _pivot) return;
    _pivot = pivot;
    SizesChanged();
}
void RectTransform::SetSizeDelta(Vector2 delta) {
    if (delta == _sizeDelta) return;
    _sizeDelta = delta;
    SizesChanged();
}
void RectTransform::SetSize(Vector2 size) {
    RectTransform* parent = Parent();
    // The reverse of WorkOutLength for anchored sizes: 300 wanted across a parent of 400 gives a
    // delta of -100, and if the parent grows to 500 the width becomes 400.
    SetSizeDelta(size - (_anchorMax - _anchorMin) * (parent ? parent->Size() : Vector2()));
}
void RectTransform::Stretch() {
    SetAnchors({0, 0}, {1, 1});
    SetSizeDelta({0, 0});
    SetAnchoredPosition({0, 0});
}

static float At(Vector2 v, int axis) { return axis ? v.y : v.x; }

float RectTransform::Length(int axis) const {
    if (_lengthChanges[axis] != Placement::Changes) {
        _lengthChanges[axis] = Placement::Changes; // a parent that fits its content may ask back: it gets the last length
        _lengths[axis] = WorkOutLength(axis);
    }
    return _lengths[axis];
}
// The first rule that applies wins: the screen for a root canvas, then what a LayoutElement asks
// of a layout above, then the content, then the anchors. An asked length of 0 counts; one below 0
// does not.
float RectTransform::WorkOutLength(int axis) const {
    RectTransform* parent = Parent();
    const Others& others = GetOthers();
    if (!parent && others.canvas && others.canvas->Space() == CanvasSpace::Screen) return At(others.canvas->Size(), axis);
    if (others.element && parent && parent->GetOthers().layout) {
        float asked = axis ? others.element->PreferredHeight() : others.element->PreferredWidth();
        if (asked >= 0) return asked;
    }
    if (axis ? _fitsHeight : _fitsWidth) return PreferredLength(axis);
    float span = At(_anchorMax - _anchorMin, axis);
    // Anchors from 0.25 to 0.75 in a parent of 400 with a delta of -20 give 180. Without a span
    // the parent is not asked, which matters when its own length depends on its children.
    return At(_sizeDelta, axis) + (span != 0 && parent ? span * parent->Length(axis) : 0);
}
float RectTransform::PreferredLength(int axis) const {
    const Others& others = GetOthers();
    // The layout goes before the graphic, so a window with a background picture fits its children
    // and not the picture.
    if (others.layout) return others.layout->PreferredLength(axis);
    return others.graphic ? At(others.graphic->PreferredSize(), axis) : 0;
}

Rect RectTransform::GetRect() const {
    Vector2 size = Size();
    return {-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
}

// The point between the anchors at the pivot's share, counted from the parent's lower left corner:
// anchors from 0 to 1 and a pivot of 0.5 in 400 give 200.
Vector2 RectTransform::AnchorPoint(Vector2 parentSize) const { return (_anchorMin + (_anchorMax - _anchorMin) * _pivot) * parentSize; }
Vector2 RectTransform::AnchoredPosition() const {
    if (RectTransform* parent = Parent(); parent && parent->GetOthers().layout) parent->GetOthers().layout->Arrange();
    return _anchoredPosition;
}
Vector3 RectTransform::GetLocalPosition() const {
    Vector2 position = AnchoredPosition();
    if (RectTransform* parent = Parent()) {
        Vector2 size = parent->Size();
        // Local positions count from the parent's pivot, so its offset from the corner is taken
        // off: at the right edge of a centred parent 400 wide, an anchored x of -10 becomes -10 +
        // 400 - 200 = 190.
        position += AnchorPoint(size) - parent->_pivot * size;
    }
    return {position, _depth};
}
// Undoes GetLocalPosition. Below a layout, the next Arrange that has work replaces the position on
// axes where the anchors coincide.
void RectTransform::SetLocalPosition(const Vector3& position) {
    _anchoredPosition = position.XY();
    _depth = position.z;
    if (RectTransform* parent = Parent()) {
        Vector2 size = parent->Size();
        _anchoredPosition -= AnchorPoint(size) - parent->_pivot * size;
    }
}

// ---- In the world

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    Rect rect = GetRect();
    const SceneObject* object = GetObject();
    Vector3 corner = object->ToWorld(Vector3(rect.Min()));
    Vector3 up = object->ToWorld({rect.x, rect.y + rect.height, 0}) - corner;
    Vector3 right = object->ToWorld({rect.x + rect.width, rect.y, 0}) - corner;
    // From the lower left corner on: upper left, upper right, lower right. The third is the sum of
    // both edges, which saves a transformation.
    return {corner, corner + up, corner + up + right, corner + right};
}
// The upright box around the corners, so a square of 100 turned by 45 degrees gives about 141 each
// way.
Rect RectTransform::WorldRect() const {
    auto corners = WorldCorners();
    auto [left, right] = std::ranges::minmax(corners, {}, &Vector3::x);
    auto [low, high] = std::ranges::minmax(corners, {}, &Vector3::y);
    return {left.x, low.y, right.x - left.x, high.y - low.y};
}
Canvas* RectTransform::GetCanvas() const {
    for (const RectTransform* rect = this; rect; rect = rect->Parent())
        if (rect->GetOthers().canvas) return rect->GetOthers().canvas.Get();
    return nullptr;
}
Vector2 RectTransform::ScreenCenter() const {
    auto corners = WorldCorners();
    Canvas* canvas = GetCanvas();
    return canvas ? canvas->WorldToScreen((corners[0] + corners[2]) / 2) : Vector2();
}

// ---- As templates say it

namespace {

struct PlaceName {
    std::string_view name, shortName;
    Vector2 min, max;
};
constexpr float mid = 0.5f;
const PlaceName placeNames[] = {
    {"topleft", "TL", {0, 1}, {0, 1}},     {"top", "T", {mid, 1}, {mid, 1}},        {"topright", "TR", {1, 1}, {1, 1}},
    {"left", "L", {0, mid}, {0, mid}},     {"center", "C", {mid, mid}, {mid, mid}}, {"right", "R", {1, mid}, {1, mid}},
    {"bottomleft", "BL", {0, 0}, {0, 0}},  {"bottom", "B", {mid, 0}, {mid, 0}},     {"bottomright", "BR", {1, 0}, {1, 0}},
    {"stretch", "S", {0, 0}, {1, 1}},      {"topstretch", "TS", {0, 1}, {1, 1}},    {"bottomstretch", "BS", {0, 0}, {1, 0}},
    {"leftstretch", "LS", {0, 0}, {0, 1}}, {"rightstretch", "RS", {1, 0}, {1, 1}}, {"middlestretch", "MS", {mid, 0}, {mid, 1}},
};

} // namespace

bool RectTransform::Place(std::string_view text) {
    // Letters that name a number count as blanks. The name of the place is split off before, since
    // "stretch" has an h in it.
    auto isBlank = [](char c) { return std::string_view(" ,xyh").find(c) != std::string_view::npos; }; // also "TS 12,12 y-76 h74"
    size_t end = std::min(text.find(' '), text.size());
    auto place = std::ranges::find_if(
        placeNames, [&](const PlaceName& p) { return p.name == text.substr(0, end) || p.shortName == text.substr(0, end); });
    if (place == std::end(placeNames)) return false;

    float numbers[4]{};
    bool fits[4]{};
    int count = 0;
    for (size_t i = end; i < text.size();) {
        if (isBlank(text[i])) {
            ++i;
            continue;
        }
        size_t start = i;
        while (i < text.size() && !isBlank(text[i])) ++i;
        if (count == 4) return false;
        std::string_view word = text.substr(start, i - start);
        // The number stays 0 here, and the flag moves on to the width or height below.
        if (word == "fit")
            fits[count] = true;
        else if (!TryParse(word, numbers[count]))
            return false;
        ++count;
    }

    Vector2 position, delta;
    bool spansX = place->min.x != place->max.x, spansY = place->min.y != place->max.y;
    if (spansX && spansY) {
        if (count != 0 && count != 4) return false;
        auto [left, top, right, bottom] = numbers;
        // Margins of 10, 20, 30 and 40 move the middle by {-10, 10} and take {40, 60} off the
        // parent's size.
        position = {(left - right) / 2, (bottom - top) / 2};
        delta = {-left - right, -top - bottom};
    } else if (spansX || spansY) {
        if (count != 4) return false;
        auto [from, to, offset, thickness] = numbers;
        // "TS 12,12 y-76 h74" gives the position {0, -76} and the delta {-24, 74}. Where the
        // height is spanned, the first two are the margins at the top and the bottom.
        position = spansX ? Vector2{(from - to) / 2, offset} : Vector2{offset, (to - from) / 2};
        delta = spansX ? Vector2{-from - to, thickness} : Vector2{thickness, -from - to};
        // Just the thickness can fit. The width's flag is set first, because it reads fits[3]
        // before that is overwritten.
        fits[2] = spansY && fits[3], fits[3] = spansX && fits[3];
    } else {
        if (count != 2 && count != 4) return false;
        // Two numbers are a size alone, so they move to where the size is read and the position
        // stays 0.
        if (count == 2) numbers[2] = numbers[0], numbers[3] = numbers[1], fits[2] = fits[0], fits[3] = fits[1];
        position = count == 4 ? Vector2{numbers[0], numbers[1]} : Vector2();
        delta = {numbers[2], numbers[3]};
    }
    // Nothing is written before this point, so a text that fails leaves the rectangle as it was.
    _anchorMin = place->min;
    _anchorMax = place->max;
    // The pivot goes with the place: with "BR" the position says where the lower right corner
    // lies.
    _pivot = (place->min + place->max) / 2;
    _anchoredPosition = position;
    _sizeDelta = delta;
    _fitsWidth = fits[2];
    _fitsHeight = fits[3];
    SizesChanged();
    return true;
}

void RectTransform::MovePivot(Vector2 pivot) {
    Vector2 own = _sizeDelta; // what the anchors span moves with them
    if (_fitsWidth) own.x = Size().x;
    if (_fitsHeight) own.y = Size().y;
    // Makes up for the moved pivot: with a width of 100, going from 0.5 to 0 shifts x by -50 and
    // the rectangle stays where it is. This needs the old pivot, so SetPivot comes after.
    _anchoredPosition += (pivot - _pivot) * own;
    SetPivot(pivot);
}

// Either attribute may be the first to need the RectTransform, so whichever comes first adds it.
static RectTransform* Given(SceneObject* object) {
    if (auto* rect = RectTransform::Of(object)) return rect;
    return static_cast<RectTransform*>(object->AddAsleep(TypeOf<RectTransform>()));
}
// Registers both attributes during static initialization. Place sets a pivot of its own, so a
// "pivot" has to be applied after "rect" to last.
[[maybe_unused]] static const bool areAttributesKnown = [] {
    Template::AddAttribute("rect", [](SceneObject* object, std::string_view value) { return Given(object)->Place(value); });
    Template::AddAttribute("pivot", [](SceneObject* object, std::string_view value) {
        Vector2 pivot;
        if (!SetFromText(FieldTypeOf<Vector2>(), &pivot, value)) return false;
        Given(object)->MovePivot(pivot);
        return true;
    });
    return true;
}();

} // namespace Engine
