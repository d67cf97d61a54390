#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Controls.h"
#include "Engine/Services/Panel.h"

namespace Engine {

// Shows the open panel over everything, where somebody can see and tap it.
class PanelView : public Component, public IClickEventable {
public:
    static bool Show(const Panel& panel); // false where nobody is
    static void Hide();

    void Refresh(); // what is left of its seconds
    void OnButtonEvent(Button* button) override;
    void OnToggleEvent(Toggle*) override {}

private:
    Ref<Text> TMP_Title, TMP_Text, TMP_Seconds;
    Ref<Image> IMG_Progress; // this and the seconds only where there is something to wait for
    Ref<Button> BTN_First, BTN_Second;
    Ref<Animator> AMT_Film; // as long as its seconds
    FIELDS(PanelView, void, TMP_Title, TMP_Text, TMP_Seconds, IMG_Progress, BTN_First, BTN_Second, AMT_Film)
};

} // namespace Engine
