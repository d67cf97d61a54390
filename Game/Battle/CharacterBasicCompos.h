#pragma once
#include "Game/Battle/AtkRange.h"
#include "Game/Common/ShadowManager.h"

namespace Vantrel {

class CharacterBase;
class MonoSkillContainer;

// What every character carries besides his skin: a shadow, his attack range, and the mark of a quest that asks for him.
class CharacterBasicCompos : public BehaviourBase {
public:
    static constexpr float C_SHADOW_SIZE_SMALL = 0.2f, C_SHADOW_SIZE_MEDIUM = 0.3f, C_SHADOW_SIZE_LARGE = 0.56f;

    void Init(CharacterBase* hostUnit);
    MonoSkillContainer* SkillContainer() const { return _skillContainer.Get(); } // of those who have one
    float AtkRange() const { return _atkRangeNotifier->Range(); }
    void SetAtkRange(float radius);
    void SetAtkRangeEnable(bool isShown) { _atkRangeViewer->SetVisible(isShown); }
    void SetShadowSize(E_UnitSize size);
    void SetShadowHostTransform(SceneObject* host) { _shadowManager->SetHost(host); }
    void SetShadowActive(bool isShown) { _shadowManager->SetVisible_Shadow(isShown); }
    void SetActive(bool isActive) { GetObject()->SetActive(isActive); }
    void SetQuestMarkVisible(bool isVisible) {
        if (_questMarker) _questMarker->SetActive(isVisible);
    }

private:
    Ref<ShadowManager> _shadowManager;
    Ref<AtkRangeViewer> _atkRangeViewer;
    Ref<AtkRangeNotifier> _atkRangeNotifier;
    Ref<MonoSkillContainer> _skillContainer;
    Ref<SceneObject> _questMarker;
    FIELDS(CharacterBasicCompos, void, Needed(_shadowManager), Needed(_atkRangeViewer), Needed(_atkRangeNotifier), _skillContainer,
           _questMarker)
};

} // namespace Vantrel
