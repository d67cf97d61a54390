#pragma once
#include "Engine/Canvas/Touches.h"
#include "Game/Common/IViewBase.h"
#include "MinimapBossIcon_Base.h"
#include "MinimapPopup_Base.h"
#include "MinimapView_Base.h"

namespace Quorvel::Statics {
struct EnemyData;
}
namespace Vantrel {

// The level of a stage's boss, beside his face on the map, and whether he is beaten or his stage still closed.
class MinimapBossIcon : public MinimapBossIcon_Base {
public:
    void Start() override;
    void OnEnable() override;
    const EnemyData* Boss() const;

private:
    std::string _enemyKey;
    FIELDS(MinimapBossIcon, MinimapBossIcon_Base, _enemyKey)
};

// The map's picture, on which a marker follows the hero, and another shows where the arrow in the world leads him. It names what is tapped.
class MinimapPopup : public MinimapPopup_Base, public IPressable {
public:
    void Init() {}
    void Release() {}
    void Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint);
    void OnEnable() override;
    void Update() override;
    void OnPointerClick(const Pointer& pointer) override;

private:
    void TurnPointer();
    void Tell(Vector2 place, const std::string& name, const std::string& where);

    float _worldSize = 168; // what the picture shows of the world, from edge to edge
    Ref<SceneObject> _playerTrans, _worldCenterPoint;
    double _toldUntil = 0;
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
