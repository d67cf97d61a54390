#include "Engine/Canvas/Widgets.h"
#include "Framework/UI/ImageText/PrintImageText.h"
#include "Framework/UI/v2/UIBase.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"

using namespace Engine;

// Brings the scene Toolkit to life: the number grows with each tap, and a toast tells of the button.
class ToolkitShow : public Quorvel::UIBase {
public:
    void Update() override {
        if (std::exchange(_isShown, true)) return;
        _number->PrintText(_amount);
    }
    void OnButtonEvent(Button* button) override {
        _number->PrintText(_amount *= 3);
        Quorvel::SimpleToastMessage::Show("Tapped " + button->Name());
    }

private:
    Ref<Quorvel::PrintImageText> _number;
    int _amount = 1234;
    bool _isShown = false;
    FIELDS(ToolkitShow, void, _number)
};
COMPONENT(ToolkitShow)
