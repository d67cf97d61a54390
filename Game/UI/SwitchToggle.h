#pragma once
#include "Engine/Canvas/Controls.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A toggle that looks like a switch: its knob slides over, and each state has objects of its own.
class SwitchToggle : public BehaviourBase {
public:
    bool isOn() const { return _toggle->IsOn(); }
    void SetIsOn(bool isOn);

    template<class T, class C> void AddListener(T* who, void (C::*callback)(bool)) { _onValueChanged.Add(who, callback); }
    template<class T, class C> void RemoveListener(T* who, void (C::*callback)(bool)) { _onValueChanged.Remove(who, callback); }

    void OnEnable() override { Listen(); }
    void OnDisable() override;

private:
    void Listen();
    void Redraw(bool isOn);
    void ChangeValue(bool isOn);

    Ref<Toggle> _toggle;
    Ref<SceneObject> _TF_switch; // the knob, or none
    Vector3 _switchPos_On, _switchPos_Off;
    std::vector<Ref<SceneObject>> _on_ShowingObjects, _off_ShowingObjects;
    Event<bool> _onValueChanged;
    bool _isListening = false;
    FIELDS(SwitchToggle, void, Needed(_toggle), _TF_switch, _switchPos_On, _switchPos_Off, _on_ShowingObjects, _off_ShowingObjects)
};

} // namespace Vantrel
