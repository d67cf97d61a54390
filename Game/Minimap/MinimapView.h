#pragma once
#include "Game/Common/IViewBase.h"
#include "MinimapBossIcon_Base.h"
#include "MinimapPopup_Base.h"
#include "MinimapView_Base.h"

namespace Vantrel {

// The level of a stage's boss, beside his face on the map.
class MinimapBossIcon : public MinimapBossIcon_Base {
public:
    void Start() override;

private:
    std::string _enemyKey;
    FIELDS(MinimapBossIcon, MinimapBossIcon_Base, _enemyKey)
};

// The map's picture, on which a marker follows the hero.
class MinimapPopup : public MinimapPopup_Base {
public:
    void Init() {}
    void Release() {}
    void Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint);
    void Update() override;

private:
    float _worldSize = 168; // what the picture shows of the world, from edge to edge
    Ref<SceneObject> _playerTrans, _worldCenterPoint;
    Ref<RectTransform> _contentsRect;
    FIELDS(MinimapPopup, MinimapPopup_Base, _worldSize, _contentsRect)
};

class MinimapView : public MinimapView_Base, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint) { _popup->Remap(playerTrans, worldCenterPoint); }
    void OnButtonEvent(Button* button) override;

private:
    Ref<RectTransform> _rectMain;
    Ref<MinimapPopup> _popup;
    FIELDS(MinimapView, MinimapView_Base, _rectMain, _popup)
};

} // namespace Vantrel
