#pragma once
#include "Engine/Canvas/Touches.h"
#include "Engine/Core/Component.h"
#include "Engine/Core/SceneObject.h"

namespace Engine {
class Animator;
class CanvasGroup;
class ColumnLayout;
class Image;
class RawImage;
class RowLayout;
class Text;
} // namespace Engine

namespace Quorvel {

using Engine::IClickEventable;

// The base of every view, panel, form and list element, by way of the <View>_Base that is written from its template and holds its widgets.
// A tapped button tells the nearest view above it, which compares it with its BTN_ fields.
class UIBase : public Engine::Component, public IClickEventable {
public:
    using Needs = Engine::RectTransform;

    void OnButtonEvent(Engine::Button*) override {}
    void OnToggleEvent(Engine::Toggle*) override {}

    Engine::RectTransform* GetRectTransform() const { return Engine::RectTransform::Of(GetObject()); }
};

} // namespace Quorvel
