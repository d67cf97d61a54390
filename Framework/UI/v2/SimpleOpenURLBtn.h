#pragma once
#include "Engine/Canvas/Controls.h"

namespace Quorvel {

// Opens an address in the system's browser when its button is tapped.
class SimpleOpenURLBtn : public Engine::Component {
public:
    void OnClickButton_OpenUrlEvent(Engine::Button* button);
    void OnCreate() override;

private:
    std::string _url;
    Engine::Ref<Engine::Button> _button;
    FIELDS(SimpleOpenURLBtn, void, _url, _button)
};

} // namespace Quorvel
