/*
 * Passes the rest of the game's requests on to the MinimapView, and does nothing when ViewManager
 * has none.
 */
#include "Game/Minimap/MinimapManager.h"
#include "Engine/Core/Log.h"
#include "Game/Common/ViewManager.h"
#include "Game/Minimap/MinimapView.h"

namespace Vantrel {

void MinimapManager::Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint) {
    // The marker's place is the difference of both positions, so with either missing the view
    // keeps its former pair.
    if (!playerTrans) return Log::Error("[MinimapManager - Init] playerTrans 가 널입니다.");
    if (!worldCenterPoint) return Log::Error("[MinimapManager - Init] worldCenterPoint 가 널입니다.");
    if (auto* view = ViewManager::GetView<MinimapView>()) view->Remap(playerTrans, worldCenterPoint);
}
void MinimapManager::ShowMinimap() {
    if (ViewManager::GetView<MinimapView>()) ViewManager::ShowView<MinimapView>();
}

} // namespace Vantrel
