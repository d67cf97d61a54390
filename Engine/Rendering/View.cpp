/*
 * Works out from a camera and the light what one frame can show, and gathers what is to be drawn.
 * The constructor derives the sun, the slope of shadows and four side planes, on which the two
 * visibility tests rest. Instances, blobs, shines and lights then pile up in lists for whoever
 * draws the frame.
 */
#include "Engine/Rendering/View.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include <algorithm>

namespace Engine {

Matrix PlaceOf(const SceneObject* object) {
    Matrix place = Matrix::Place(object->LocalPosition(), object->LocalRotation(), object->LocalScale());
    return object->Parent() ? PlaceOf(object->Parent()) * place : place;
}

View::View(const Camera& camera, const Mood& light, Vector2 pixels, float groundHeight)
    : place(camera.Place()), field(camera.VerticalField()), aspect(pixels.x / pixels.y), ground(groundHeight), mood(light),
      layers(camera.Layers) {
    toScreen = Projection::Perspective(field, aspect, camera.Near, camera.Far) * place.Inverse();
    sun = Quaternion::Euler(mood.sunPitch, mood.sunYaw, 0) * Vector3(0, 0, -1);
    // Scaled to fall one unit: sun.y = .5 divides by -.5, so y becomes -1. A sun below .2 counts
    // as .2, or shadows would grow without end.
    shade = sun / -std::max(sun.y, .2f);
    // Ten units above the ground with z.y = -.5, the focus lies 20 units along the view. A level
    // look counts as -.1, which keeps the divisor from zero.
    focus = place.origin + place.z * ((ground - place.origin.y) / std::min(place.z.y, -.1f));
    float height = std::tan(field * Deg2Rad / 2), width = height * aspect;
    auto plane = [&](const Vector3& inwards, int index) {
        Vector3 n = place.Direction(inwards).Normalized();
        float slant = Dot(n, shade);
        // A shadow is shifted by shade times the height, so its distance to the plane changes by
        // slant for each unit; adding slant to n.y gives the factor for the radius.
        _planes[index] = {n, -Dot(n, place.origin), slant, (n + Vector3(0, slant, 0)).Length()};
    };
    plane({1, 0, width}, 0);
    plane({-1, 0, width}, 1);
    plane({0, 1, height}, 2);
    plane({0, -1, height}, 3);
}

bool View::Shows(const Vector3& center, float radius) const {
    return std::ranges::all_of(_planes, [&](const Plane& plane) { return Dot(plane.inwards, center) + plane.offset + radius >= 0; });
}

bool View::Touches(const Vector3& center, float radius) const {
    float height = std::max(center.y - ground, 0.f);
    return std::ranges::all_of(_planes, [&](const Plane& plane) {
        float inside = Dot(plane.inwards, center) + plane.offset;
        // The better of ball and shadow counts for each plane, so something just out of sight may
        // pass, but no visible shadow is lost.
        return std::max(inside + radius, inside + plane.slant * height + plane.spread * radius) >= 0;
    });
}

void View::GetGroundBox(Vector2& low, Vector2& high) const {
    low = {1e9f, 1e9f};
    high = {-1e9f, -1e9f};
    float height = std::tan(field * Deg2Rad / 2), width = height * aspect;
    for (float x : {-width, width})
        for (float y : {-height, height}) {
            Vector3 way = place.Direction({x, y, 1});
            for (float level : {sea, ground + 2}) { // a terrace is seen nearer to the eye
                // An eye 10 above the level with way.y = -.5 goes 20 times way. Rays near or over
                // the horizon count as -.08 to stay finite.
                Vector3 p = place.origin + way * (std::min(level - place.origin.y, 0.f) / std::min(way.y, -.08f));
                low = {std::min(low.x, p.x), std::min(low.y, p.z)};
                high = {std::max(high.x, p.x), std::max(high.y, p.z)};
            }
        }
}

Instance& View::Add(Kind kind, GpuMesh& mesh) {
    // Listed with its first instance only, so that it is there once; a mesh must keep to one kind
    // until its instances are emptied.
    if (mesh.instances.empty()) _meshes[size_t(kind)].push_back(&mesh);
    return mesh.instances.emplace_back();
}

// What lies on the ground is drawn a little nearer to the eye, or paths and lawns would hide it.
constexpr float GroundLift = .14f;

void View::AddBlob(const Vector3& center, Vector2 radius, float strength) {
    blobs.push_back({center - place.z * GroundLift, {radius.x, 0, 0}, {0, 0, radius.y}, Color(0, 0, 0, strength)});
}

void View::AddShine(const Vector3& center, float radius, const Color& color, float strength) {
    shines.push_back({center - place.z * .6f, place.x * radius, place.y * radius, color.WithAlpha(strength)});
}

void View::AddLight(const Vector3& center, float radius, const Color& color, float strength) {
    Color squared(color.r * color.r * strength, color.g * color.g * strength, color.b * color.b * strength);
    lights.push_back({center - place.z * GroundLift, {radius, 0, 0}, {0, 0, radius}, squared});
}

} // namespace Engine
