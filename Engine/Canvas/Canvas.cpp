/*
 * Works out how large a canvas is, how its world maps to pixels and back, and in what order
 * canvases are drawn. The topmost canvas decides space and scale for those below it, so most
 * calculations start at Root(). ToScreen() and Meet() both build on ScaleFactor() and have to stay
 * inverse to each other, or touches would miss what is drawn. PlaceInWorld() supplies the planes
 * for Meet() and the places for SheetsFromBottom().
 */
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasOrder.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include <algorithm>
#include <tuple>

namespace Engine {

COMPONENT(Canvas)
COMPONENT(CanvasScaler)
COMPONENT(CanvasGroup)
COMPONENT(Mask)

[[maybe_unused]] static const bool isResizeHeard = (Screen::OnResize().Add(&RectTransform::SizesChanged), true);

void Canvas::OnCreate() {
    SceneObject* parent = GetObject()->Parent();
    bool isInView = parent && RectTransform::Of(parent); // which may wake before it comes below a canvas
    // Below another rectangle the scale from above applies already; a second 0.01 on top of a
    // root's 0.01 would shrink the canvas to 0.0001.
    if (_space == CanvasSpace::Screen && !isInView) GetObject()->SetLocalScale(UnitSize);
}

bool Canvas::IsRoot() const {
    const SceneObject* parent = GetObject()->Parent();
    return !parent || !parent->GetComponentInParent<Canvas>();
}
const Canvas* Canvas::Root() const {
    const Canvas* root = this;
    for (const SceneObject* object = GetObject()->Parent(); object; object = object->Parent())
        if (const Canvas* above = object->GetComponent<Canvas>()) root = above;
    return root;
}

// The smaller ratio wins, so the reference fits whole: 1080 x 2400 pixels against 720 x 1280 give
// min(1.5, 1.875) = 1.5, and Size() becomes 720 x 1600. The floor of 0.001 keeps Size() from
// dividing by zero.
float Canvas::ScaleFactor() const {
    auto* scaler = Root()->GetComponent<CanvasScaler>();
    Vector2 reference = scaler ? scaler->ReferenceResolution() : CanvasScaler::Portrait, screen = Screen::Size();
    return std::max(std::min(screen.x / reference.x, screen.y / reference.y), 0.001f);
}
Vector2 Canvas::Size() const { return Screen::Size() / ScaleFactor(); }

void CanvasScaler::SetReferenceResolution(Vector2 resolution) {
    // At least 1 each way, since ScaleFactor() divides by both.
    _referenceResolution = {std::max(resolution.x, 1.f), std::max(resolution.y, 1.f)};
    RectTransform::SizesChanged();
}
void CanvasGroup::SetAlpha(float alpha) { _alpha = Clamp01(alpha); }

// ---- Canvas, world and screen

Projection Canvas::ToScreen() const {
    const Canvas* root = Root();
    if (root->_space == CanvasSpace::World) {
        Camera* camera = Camera::Main();
        return camera ? camera->ToScreen() : Projection();
    }
    Projection flat;
    Vector2 screen = Screen::Size();
    Vector3 middle = root->GetObject()->Position();
    // Clip space is 2 wide, hence the 2. With 1080 pixels and a factor of 1.5 this is 300, so m[0]
    // is 0.278 and the canvas's edge, 3.6 world units from the middle, lands on 1.
    float scale = 2 * ScaleFactor() / UnitSize;
    flat.m[0] = scale / screen.x;
    flat.m[5] = scale / screen.y;
    flat.m[10] = 0;
    flat.m[12] = -middle.x * flat.m[0];
    flat.m[13] = -middle.y * flat.m[5];
    return flat;
}

Vector2 Canvas::WorldToScreen(const Vector3& point, bool* isInFront) const {
    Vector4 place = ToScreen().Transform(point);
    // Behind the camera w is negative and the division below mirrors the point, so the pixel is of
    // use only when this is true.
    if (isInFront) *isInFront = place.w > 0;
    Vector2 half = Screen::Size() / 2;
    return {half.x + half.x * place.x / place.w, half.y + half.y * place.y / place.w};
}

bool Canvas::Meet(Vector2 pixel, const Matrix& plane, Vector2& point) const {
    Vector3 from, way{0, 0, 1}; // of the ray through the pixel
    const Canvas* root = Root();
    if (root->Space() == CanvasSpace::World) {
        Camera* camera = Camera::Main();
        if (!camera) return false;
        from = camera->GetObject()->Position();
        way = camera->ScreenDirection(pixel);
    } else
        from = root->GetObject()->Position() + Vector3((pixel - Screen::Size() / 2) * (UnitSize / ScaleFactor()), -1);
    // from + way * t = origin + x * point.x + y * point.y
    Vector3 gap = from - plane.origin;
    // Cramer's rule for x, y and t of the equation above: `whole` is the determinant of plane.x,
    // plane.y and -way, near zero when the ray runs along the plane. In that case `point` stays as
    // the caller left it.
    float whole = Dot(plane.x, Cross(plane.y, -way));
    if (std::fabs(whole) < 1e-12f) return false;
    point = {Dot(gap, Cross(plane.y, -way)) / whole, Dot(plane.x, Cross(gap, -way)) / whole};
    // This is t: a plane behind the start of the ray gives false, though `point` is already
    // written.
    return Dot(plane.x, Cross(plane.y, gap)) / whole > 0;
}

Vector3 Canvas::ScreenToWorld(Vector2 pixel) const {
    Matrix place = PlaceInWorld(GetObject());
    Vector2 point;
    Meet(pixel, place, point);
    return place.Point(Vector3(point));
}
bool Canvas::ScreenToLocal(const RectTransform* rect, Vector2 pixel, Vector2& point) {
    Canvas* canvas = rect->GetCanvas();
    return canvas && canvas->Meet(pixel, PlaceInWorld(rect->GetObject()), point);
}

// ---- Their order

Matrix PlaceBelow(const Matrix& parent, const SceneObject* child) {
    const Quaternion& turn = child->LocalRotation();
    const Vector3& scale = child->LocalScale();
    Vector3 position = child->LocalPosition();
    if (turn == Quaternion()) {
        if (scale == Vector3::One) return {parent.x, parent.y, parent.z, parent.Point(position)};
        return {parent.x * scale.x, parent.y * scale.y, parent.z * scale.z, parent.Point(position)};
    }
    return parent * Matrix::Place(position, turn, scale);
}
Matrix PlaceInWorld(const SceneObject* object) { return PlaceBelow(object->Parent() ? PlaceInWorld(object->Parent()) : Matrix(), object); }

std::vector<CanvasSheet> SheetsFromBottom() {
    std::vector<CanvasSheet> sheets;
    Camera* camera = Camera::Main();
    for (Canvas* canvas : Living<Canvas>()) {
        if (!canvas->IsActiveAndEnabled() || !canvas->HasOwnOrder()) continue;
        CanvasSheet sheet{canvas, canvas->Root()->Space() == CanvasSpace::World, 0, PlaceInWorld(canvas->GetObject())};
        if (sheet.isInWorld) {
            if (!camera) continue;
            sheet.distance = Dot(sheet.place.origin - camera->GetObject()->Position(), camera->GetObject()->Forward());
            if (sheet.distance <= 0) continue;
        }
        sheets.push_back(sheet);
    }
    std::ranges::sort(sheets, {}, [](const CanvasSheet& sheet) { // those in the world below the others, far ones first
        // Compared from left to right: the sorting order outweighs the rest, false (world) comes
        // before true, and a distance of 9, as -9, before one of 5. The instance ID settles ties,
        // which this sort would otherwise leave in no certain order.
        return std::tuple(sheet.canvas->SortingOrder(), !sheet.isInWorld, -sheet.distance, sheet.canvas->GetInstanceID());
    });
    return sheets;
}

} // namespace Engine
