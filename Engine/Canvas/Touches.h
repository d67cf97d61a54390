#pragma once
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Core/Event.h"

namespace Engine {

class Button;
class Toggle;

// A finger, or the mouse, on its way over the canvases.
struct Pointer {
    int id = 0;
    Vector2 position; // in pixels, from the lower left
    Vector2 delta;    // since the last frame
    Vector2 pressPosition;
    bool isDragging = false; // it has left the place where it came down
    Ref<SceneObject> target; // what it came down on
};

// What the views hear of their widgets. A button or toggle tells the nearest object above it that has this.
class IClickEventable {
public:
    virtual void OnButtonEvent(Button* button) = 0;
    virtual void OnToggleEvent(Toggle* toggle) = 0;

protected:
    ~IClickEventable() = default;
};

// Components that touches reach: the topmost graphic that receives touches is hit, and the nearest object from there up that can take them
// gets them. Who was pressed is released for certain, also when the system takes the finger away or the object is switched off.
class IPressable {
public:
    virtual void OnPointerDown(const Pointer&) {}
    virtual void OnPointerUp(const Pointer&) {}
    virtual void OnPointerClick(const Pointer&) {} // came up over it, without a drag by somebody above

protected:
    ~IPressable() = default;
};
class IDraggable {
public:
    virtual bool WantsDrag(Vector2 /*way*/) const { return true; } // else it goes to the next above, if that wants it
    virtual void OnDragBegin(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {}
    virtual void OnDragEnd(const Pointer&) {}

protected:
    ~IDraggable() = default;
};

class Touches {
public:
    static SceneObject* Hit(Vector2 pixel); // the topmost thing there that receives touches
    static bool IsOverCanvas(Vector2 pixel) { return Hit(pixel); }
    static const Pointer* Find(int id); // while it is down
    static bool IsEnabled();            // all widgets at once
    static void SetEnabled(bool isEnabled);
    static void LiftAll(); // as when the window loses its focus
};

} // namespace Engine
