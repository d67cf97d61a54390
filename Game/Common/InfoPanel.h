#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Game/Types/Names.h"
#include "InfoPanel_Base.h"
#include <string>

namespace Vantrel {

// An icon with a label, on the screens of upgrades.
class InfoPanel : public InfoPanel_Base {
public:
    void SetInfo(Sprite* sprite, const std::string& text);
};

} // namespace Vantrel
