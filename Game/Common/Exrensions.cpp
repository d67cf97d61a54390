/*
 * Changes scenes, turns amounts into short texts, and places, turns and limits objects. A scene
 * change is two loads chained by their completion callbacks: the empty scene, a clean-up, then the
 * wanted scene. The setters for one axis read the whole vector and write it back with the other
 * axes as they were.
 */
#include "Game/Common/Exrensions.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Resources.h"
#include <charconv>

namespace Vantrel {

// ---- Scenes

std::shared_ptr<SceneLoad> Exrensions::LoadSceneAsync(const std::string& name) {
    if (name.empty()) return nullptr;
    auto load = Scene::Load("EmptyScene");
    // The caller gets the load of the empty scene; the wanted one starts only in this callback.
    // The name is captured by value because the reference may be gone by then.
    if (load)
        load->onCompleted = [name] {
            Resources::UnloadUnused();
            LoadSceneNext(name);
        };
    return load;
}

void Exrensions::LoadSceneNext(const std::string& name) {
    auto load = Scene::Load(name);
    // A scene that cannot be loaded ends here, before the time scale is touched, so the game does
    // not stay frozen.
    if (!load) {
        Log::Error("there is no scene " + name);
        return;
    }
    Time::SetTimeScale(0);
    load->onCompleted = [] { Time::SetTimeScale(1); };
}

// ---- Numbers

static std::string UnitOf(int index) {
    static const char* const units[] = {"", "K", "M", "B", "T"};
    if (index < 5) return units[index];
    // From 5 on, two letters count in base 26: 5 gives AA, 6 gives AB, 31 gives BA.
    return {char('A' + (index - 5) / 26), char('A' + (index - 5) % 26)};
}

std::string Exrensions::To1000KFormat(int64_t currencyCount) {
    if (currencyCount < 1000) return std::to_string(currencyCount);
    double x = double(currencyCount);
    int unit = 0;
    // At least one division is needed, as only 1000 and more get here: 12345 becomes 12.345 with
    // unit 1.
    do {
        x /= 1000;
        ++unit;
    } while (x >= 1000);
    // Cutting off before formatting keeps the format from rounding up: 12.345 becomes 123.45, 123
    // and then 12.3, and 999999 stays 999K.
    std::string text = x >= 100  ? Format("{0:0}", std::floor(x))
                       : x >= 10 ? Format("{0:0.0}", std::floor(x * 10) / 10)
                                 : Format("{0:0.00}", std::floor(x * 100) / 100);
    return text + UnitOf(unit);
}

std::string Exrensions::FormatNumber(const FormatValue& value, TextFormatType type) {
    switch (type) {
    case TextFormatType::Percent: return FormatAll("{0}%", {value});
    case TextFormatType::Percent_F1: return FormatAll("{0:f1}%", {value});
    case TextFormatType::Percent_F2: return FormatAll("{0:f2}%", {value});
    case TextFormatType::Percent_F3: return FormatAll("{0:f3}%", {value});
    case TextFormatType::AtkSpd: return FormatAll("{0:f2}/s", {value});
    case TextFormatType::Number: return FormatAll("{0:#,###0}", {value});
    case TextFormatType::Number_F1: return FormatAll("{0:f1}", {value});
    case TextFormatType::Number_F2: return FormatAll("{0:f2}", {value});
    }
    // A type outside the enum gives the plain value.
    return value.ToText();
}

// ---- Places

void Exrensions::SetX(SceneObject* transform, float x) {
    Vector3 p = transform->Position();
    transform->SetPosition({x, p.y, p.z});
}
void Exrensions::SetY(SceneObject* transform, float y) {
    Vector3 p = transform->Position();
    transform->SetPosition({p.x, y, p.z});
}
void Exrensions::AddY(SceneObject* transform, float dy) { transform->SetPosition(transform->Position() + Vector3(0, dy, 0)); }
void Exrensions::SetLocalX(SceneObject* transform, float x) {
    Vector3 p = transform->LocalPosition();
    transform->SetLocalPosition({x, p.y, p.z});
}
void Exrensions::SetLocalY(SceneObject* transform, float y) {
    Vector3 p = transform->LocalPosition();
    transform->SetLocalPosition({p.x, y, p.z});
}
void Exrensions::SetLocalZ(SceneObject* transform, float z) {
    Vector3 p = transform->LocalPosition();
    transform->SetLocalPosition({p.x, p.y, z});
}
void Exrensions::SetScaleX(SceneObject* transform, float x) {
    Vector3 s = transform->LocalScale();
    transform->SetLocalScale({x, s.y, s.z});
}
void Exrensions::SetScaleZ(SceneObject* transform, float z) {
    Vector3 s = transform->LocalScale();
    transform->SetLocalScale({s.x, s.y, z});
}
SceneObject* Exrensions::ResetTRS(SceneObject* transform) {
    transform->ResetLocal();
    return transform;
}
SceneObject* Exrensions::ResetTR(SceneObject* transform) {
    transform->SetLocalPosition({});
    transform->SetLocalRotation({});
    return transform;
}

Vector3 Exrensions::RotateYAxis(const Vector3& v, float degree) {
    float angle = degree * Deg2Rad, c = std::cos(angle), s = std::sin(angle);
    // With 90 degrees, (0, 0, 1) becomes (-1, 0, 0); the height stays.
    return {v.x * c - v.z * s, v.y, v.x * s + v.z * c};
}
// x comes first so that the angle counts from the z axis: (1, 0, 0) gives half of pi.
float Exrensions::ToRad(const Vector3& v) { return std::atan2(v.x, v.z); }

Color Exrensions::ParseColor_Hex(std::string_view text) {
    uint32_t bits = 0;
    // Text that does not begin with a hex digit, such as one with a leading #, leaves the bits at
    // 0 and gives black.
    std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    // Only the lowest 24 bits count: 8883B1 splits into 136, 131 and 177, about 0.53, 0.51 and
    // 0.69.
    return {float(bits >> 16 & 255) / 255, float(bits >> 8 & 255) / 255, float(bits & 255) / 255, 1};
}

void Exrensions::LimitPosition_RectInCanvas(RectTransform* selfRectTransform, RectTransform* canvasRectTransform, float marginPixelX,
                                            float marginPixelY) {
    Rect canvas = canvasRectTransform->WorldRect(), self = selfRectTransform->WorldRect();
    Vector2 size = canvasRectTransform->Size();
    // The rectangles are in world units, so the margin is scaled: a canvas 19.2 wide in the world
    // and 1920 in size turns 50 into 0.5. A size of 0 gives no margin instead of a division by
    // zero.
    float marginX = size.x == 0 ? 0 : canvas.width / size.x * marginPixelX;
    float marginY = size.y == 0 ? 0 : canvas.height / size.y * marginPixelY;

    // One that is wider than the canvas is pushed from both sides.
    auto correction = [](float low, float high, float lowest, float highest) {
        // Within the limits both parts are 0. With limits 0 and 10, a span from -2 to 3 is moved
        // by 2.
        return std::max(lowest - low, 0.f) - std::max(high - highest, 0.f);
    };
    Vector3 position = selfRectTransform->GetObject()->Position();
    position.x += correction(self.Min().x, self.Max().x, canvas.Min().x + marginX, canvas.Max().x - marginX);
    position.y += correction(self.Min().y, self.Max().y, canvas.Min().y + marginY, canvas.Max().y - marginY);
    selfRectTransform->GetObject()->SetPosition(position);
}

} // namespace Vantrel
