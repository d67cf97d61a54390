#pragma once
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The round shadow under characters and weapons. It lies on the ground below them, however high they fly.
class ShadowManager : public BehaviourBase {
public:
    void Init(SceneObject* host);
    void SetHost(SceneObject* host);
    bool Visible_Shadow() const { return _shadow->IsActive(); }
    void SetVisible_Shadow(bool isVisible) { _shadow->SetActive(isVisible); }
    float Size_Shadow() const; // -1 without its parts
    void SetSize_Shadow(float size);
    void SetActive(bool isActive) { GetObject()->SetActive(isActive); }

    void Start() override;
    void LateUpdate() override;

private:
    Ref<SceneObject> _hostTF, _tf_anchor, _shadow;
    float _height_Shadow = 0.02f;
    bool _isInit = false;
    Vector3 _lastHostPos;
    FIELDS(ShadowManager, void, _hostTF, _tf_anchor, _shadow, _height_Shadow)
};

} // namespace Vantrel
