/*
 * Shows boss levels on the map and moves the hero's marker over it. MinimapView hands the two
 * objects from Remap to its MinimapPopup, whose Update turns the way between them into a place on
 * the picture.
 */
#include "Game/Minimap/MinimapView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

COMPONENT(MinimapBossIcon)
COMPONENT(MinimapPopup)
COMPONENT(MinimapView)

void MinimapBossIcon::Start() {
    if (_enemyKey.empty()) return Log::Error("[MinimapBossIcon] EnemyKey가 비었습니다!");
    if (auto* enemy = DataBase::Get<EnemyData>(_enemyKey)) TMP_Level->SetText(Format("Lv{0}", enemy->Level));
}

void MinimapPopup::Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint) {
    _playerTrans = playerTrans;
    _worldCenterPoint = worldCenterPoint;
}
void MinimapPopup::Update() {
    // Until Remap has given both objects, the marker stays where it is.
    if (!_playerTrans || !_worldCenterPoint) return;
    Vector3 way = _playerTrans->Position() - _worldCenterPoint->Position();
    Vector2 size = _contentsRect->Size();
    // World x and z become picture x and y; height is ignored. With 168 across and a picture 840
    // wide, 0.2 of the world fits one picture unit, so 20 to the side gives 100.
    RTF_PlayerPoint->SetAnchoredPosition({way.x / (_worldSize / size.x), way.z / (_worldSize / size.y)});
}

void MinimapView::Init() {
    _rectMain->Stretch();
    GetObject()->SetActive(false);
}
void MinimapView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    SoundManager::PlaySfx("UI_Open");
}
void MinimapView::Hide() {
    GetObject()->SetActive(false);
    SoundManager::PlaySfx("UI_Close");
}
void MinimapView::OnButtonEvent(Button* button) {
    MinimapView_Base::OnButtonEvent(button);
    if (BTN_Close == button) Hide();
}

} // namespace Vantrel
