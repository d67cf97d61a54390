#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"
#include "Game/Types/UILayerType.h"
#include "UILayerGroup_Base.h"
#include <vector>

namespace Vantrel {

// The root of the interface with its layers. The game maps the world onto it by its size.
class UILayerGroup : public UILayerGroup_Base {
public:
    void Init();
    void Release();
    void Update() override;

    RectTransform* GetLayerTransform(UILayerType layer) const;
    SceneObject* HudContainer() const { return _hudContainer.Get(); }
    SceneObject* Marks() const { return _marks.Get(); }
    void ForceRebuildLayoutImmediate();
    class CanvasScaler* CanvasScaler() const {
        return _canvasScaler.Get();
    }
    float UIScreenWidth() const { return RTF_Root->GetRect().width; }
    float UIScreenHeight() const { return RTF_Root->GetRect().height; }

private:
    OrderedMap<UILayerType, Ref<RectTransform>> _layerDict;
    Ref<class CanvasScaler> _canvasScaler;
    Ref<SceneObject> _hudContainer;       // of what floats over heads in the world
    Ref<SceneObject> _marks;              // of what shows the way to something there
    Ref<CanvasGroup> _windows;            // those beside the world are out of sight while the camera is away
    std::vector<Ref<CanvasGroup>> _lobby; // out of sight while the camera shows something
    FIELDS(UILayerGroup, UILayerGroup_Base, _canvasScaler, _hudContainer, _marks, _windows, _lobby)
};

} // namespace Vantrel
