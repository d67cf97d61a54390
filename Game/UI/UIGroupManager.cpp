/*
 * Makes one copy of the interface's layer template in OnInit and answers questions about its size,
 * layers and containers from it. Without that copy the getters give 0 or null. It also turns a
 * point of the world into a position on the interface, using the main camera.
 */
#include "Game/UI/UIGroupManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"

namespace Vantrel {

CanvasScaler* UIGroupManager::CanvasScaler() {
    UILayerGroup* group = Instance()._uiLayerGroup.Get();
    return group ? group->CanvasScaler() : nullptr;
}
float UIGroupManager::Width() const { return _uiLayerGroup ? _uiLayerGroup->UIScreenWidth() : 0; }
float UIGroupManager::Height() const { return _uiLayerGroup ? _uiLayerGroup->UIScreenHeight() : 0; }

bool UIGroupManager::OnInit() {
    auto* origin = Resources::Load<UILayerGroup>(ORIGIN_PATH);
    if (!origin) {
        Log::Error("[UIGroupManager - Instance] (" + std::string(ORIGIN_PATH) + ")에 원본 파일이 존재하지 않습니다.");
        return false;
    }
    // Init and all later changes go to the copy, so the loaded template stays as it was.
    _uiLayerGroup = Copy(origin);
    Scene::Keep(_uiLayerGroup->GetObject());
    _uiLayerGroup->Init();
    return true;
}
void UIGroupManager::OnRelease() {
    if (!_uiLayerGroup) return;
    // Release comes before Destroy, while the group's object still exists.
    _uiLayerGroup->Release();
    Destroy(_uiLayerGroup->GetObject());
}

RectTransform* UIGroupManager::GetLayerTransform(UILayerType layer) const {
    return _uiLayerGroup ? _uiLayerGroup->GetLayerTransform(layer) : nullptr;
}
SceneObject* UIGroupManager::HudContainer() const { return _uiLayerGroup ? _uiLayerGroup->HudContainer() : nullptr; }
SceneObject* UIGroupManager::Marks() const { return _uiLayerGroup ? _uiLayerGroup->Marks() : nullptr; }
void UIGroupManager::ForceRebuildLayoutImmediate() {
    if (_uiLayerGroup) _uiLayerGroup->ForceRebuildLayoutImmediate();
}

Vector3 UIGroupManager::GetCameraToUIPosition(const Vector3& worldPoint) const {
    Camera* camera = Camera::Main();
    // Without a main camera the answer is 0, 0, 0, which is also the middle of the screen.
    if (!camera) return {};
    Vector3 screen = camera->WorldToScreenPoint(worldPoint);
    // The pixel position becomes a share of the camera's size, is scaled to the interface and
    // shifted by half of it. With a camera 1000 pixels wide and an interface 500 wide, x = 750
    // gives 375 - 250 = 125, right of the middle.
    return {screen.x / float(camera->PixelWidth()) * Width() - Width() * PIVOT_X,
            screen.y / float(camera->PixelHeight()) * Height() - Height() * PIVOT_Y, 0};
}

} // namespace Vantrel
