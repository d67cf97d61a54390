#include "Engine/Canvas/Widgets.h"
#include "Framework/UI/ImageText/PrintImageText.h"
#include "Framework/UI/v2/UIBase.h"
#include "Framework/Util/SimpleTF/SimpleTransformer2.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"

using namespace Engine;

// Brings the scene Toolkit to life: with each tap the number grows, the star flies over, and a toast tells of the button.
class ToolkitShow : public Quorvel::UIBase {
public:
    void Update() override {
        if (std::exchange(_isShown, true)) return;
        _number->PrintText(_amount);
    }
    void OnButtonEvent(Button* button) override {
        _number->PrintText(_amount *= 3);
        _flight->ChangePositionBezier(_flyer.Get(), Quorvel::SimpleTransformer2::EUpdateOption::Frame, 0.5f, "top",
                                      std::exchange(_isLeft, !_isLeft) ? "right" : "left", "way");
        Quorvel::SimpleToastMessage::Show("Tapped " + button->Name());
    }

private:
    Ref<Quorvel::PrintImageText> _number;
    Ref<Quorvel::SimpleTransformer2> _flight;
    Ref<SceneObject> _flyer;
    int _amount = 1234;
    bool _isShown = false, _isLeft = true;
    FIELDS(ToolkitShow, void, _number, _flight, _flyer)
};
COMPONENT(ToolkitShow)
