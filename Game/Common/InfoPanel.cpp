/*
 * Puts a picture and a text into the panel's two widgets.
 */
#include "Game/Common/InfoPanel.h"
#include "Engine/Canvas/Widgets.h"

namespace Vantrel {

COMPONENT(InfoPanel)

void InfoPanel::SetInfo(Sprite* sprite, const std::string& text) {
    IMG_Icon->SetSprite(sprite);
    TMP_Label->SetText(text);
}

} // namespace Vantrel
