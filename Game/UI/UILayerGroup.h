#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"
#include "Game/Types/UILayerType.h"
#include "UILayerGroup_Base.h"

namespace Vantrel {

// The root of the interface with its layers. Measured once: the game maps the world onto it by that size.
class UILayerGroup : public UILayerGroup_Base {
public:
    void Init();
    void Release();

    RectTransform* GetLayerTransform(UILayerType layer) const;
    void ForceRebuildLayoutImmediate();
    class CanvasScaler* CanvasScaler() const { return _canvasScaler.Get(); }
    float UIScreenWidth() const { return _uiRect.width; }
    float UIScreenHeight() const { return _uiRect.height; }

private:
    OrderedMap<UILayerType, Ref<RectTransform>> _layerDict;
    Ref<class CanvasScaler> _canvasScaler;
    Ref<SceneObject> _hudContainer; // of what floats over heads in the world
    Rect _uiRect;
    FIELDS(UILayerGroup, UILayerGroup_Base, _canvasScaler, _hudContainer)
};

} // namespace Vantrel
