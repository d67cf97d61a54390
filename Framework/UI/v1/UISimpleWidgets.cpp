/*
 * Scales one object by a single factor at Start so that its width or height matches its parent's,
 * and turns another about z, taking one full turn off or on when the angle leaves 0 to 360.
 */
#include "Framework/UI/v1/UISimpleWidgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(UISimpleRectMatchScaler)
COMPONENT(UISimpleRotation)

void UISimpleRectMatchScaler::Start() {
    auto complain = [this](const char* what) { Log::Error(std::string("[UISimpleRectMatchScaler.Start] ") + what + " name: " + Name()); };
    if (!GetObject()->Parent()) return complain("부모를 찾을 수 없습니다.");
    RectTransform *own = RectTransform::Of(GetObject()), *parent = RectTransform::Of(GetObject()->Parent());
    if (!parent) return complain("부모에 RectTransform 이 없습니다.");
    if (!own) return complain("RectTransform 이 없습니다.");
    Vector2 size = own->Size(), room = parent->Size();
    if (size.x <= 0 || size.y <= 0) return;
    // Expand fits the side that overhangs more: 200 by 100 in 150 by 80 overhangs by 50 and 20, so
    // the width decides and the scale is 0.75.
    bool byHeight = _matchMode == EMatchMode::Height || (_matchMode == EMatchMode::Expand && size.x - room.x < size.y - room.y);
    GetObject()->SetLocalScale(byHeight ? room.y / size.y : room.x / size.x);
}

void UISimpleRotation::Update() {
    _rot += Time::DeltaTime() * _rotationSpeed;
    if (_rot < 0) _rot += 360;
    if (_rot > 360) _rot -= 360;
    GetObject()->SetLocalEulerAngles({0, 0, _rot});
}

} // namespace Quorvel
