#pragma once
#include "Game/Common/ManagerBase.h"
#include "Game/UI/UILayerGroup.h"

namespace Vantrel {

// Owns the layers of the interface, and knows where a place of the world lies on them.
class UIGroupManager : public ManagerBase<UIGroupManager> {
public:
    static constexpr std::string_view ORIGIN_PATH = "DivadaVadad/UI/UILayerGroup";
    static constexpr float PIVOT_X = 0.5f, PIVOT_Y = 0.5f;

    static UIGroupManager& Instance() { return _Instance(); }
    static class CanvasScaler* CanvasScaler();

    float Width() const;
    float Height() const;
    RectTransform* GetLayerTransform(UILayerType layer) const; // none without the template
    SceneObject* HudContainer() const;                         // what floats over heads in the world is below it
    SceneObject* Marks() const; // what shows the way to something in the world is below it
    void ForceRebuildLayoutImmediate();
    Vector3 GetCameraToUIPosition(const Vector3& worldPoint) const; // the screen's middle is 0, 0

    bool OnInit() override;
    void OnRelease() override;

private:
    Ref<UILayerGroup> _uiLayerGroup;
};

} // namespace Vantrel
