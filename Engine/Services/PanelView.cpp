/*
 * Puts the open panel on screen and keeps it current. Show copies the template named by the
 * panel's look and fills in its texts; from then on Refresh runs in the layout step and reads time
 * and choices from Panel::Current(). Taps and the back key end in Panel::Choose. One static view
 * holds the copy until Hide destroys it.
 */
#include "Engine/Services/PanelView.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Resources/Template.h"
#include "Engine/Services/Script.h"
#include "Engine/Text/Format.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(PanelView)

static Ref<PanelView> view;

bool PanelView::Show(const Panel& panel) {
    if (Time::HasFixedFrames() && !Script().HasPlayer) return false;
    auto* original = Resources::Load<PanelView>("UI/Services/" + panel.look);
    if (!original) return false;
    // A static initializer runs once, so the layout step gets a single Refresh however many panels
    // are shown.
    [[maybe_unused]] static const bool isRefreshed = [] {
        Steps().layout.Add(+[] {
            if (view) view->Refresh();
        });
        AtShutdown([] { view = nullptr; });
        return true;
    }();
    view = Copy(original);
    view->GetObject()->SetName("PanelView");
    Scene::Keep(view->GetObject());
    view->TMP_Title->SetText(panel.title);
    view->TMP_Text->SetText(panel.text);
    view->BTN_Second->GetObject()->SetActive(panel.choices.size() > 1);
    view->Refresh();
    return true;
}
void PanelView::Hide() {
    if (view) Destroy(view->GetObject());
    view = nullptr;
}

void PanelView::Refresh() {
    const Panel* panel = Panel::Current();
    if (!panel) return;
    bool goesBack = Input::IsPressed(Key::Back) || Input::IsPressed(Key::Escape);
    // Back stands for the last choice: with two choices it picks index 1.
    if (goesBack && !panel->needsAnswer) Panel::Choose(int(panel->choices.size()) - 1);
    // Choose may just have closed the panel, and then there is nothing to draw.
    if (!Panel::Current()) return;
    float open = Panel::SecondsOpen();
    // Rounds up, so 0 appears only when the time is over: 5 seconds with 0.8 gone leave 4.2 and
    // show 5.
    auto left = [open](float seconds) { return int(std::ceil(std::max(seconds - open, 0.f))); };
    if (TMP_Seconds) TMP_Seconds->SetText(Format("{0}", left(panel->seconds)));
    if (IMG_Progress && panel->seconds > 0) IMG_Progress->SetFillAmount(open / panel->seconds);
    if (AMT_Film && panel->seconds > 0) { // animators stand still with the game
        AMT_Film->Play("Film", 0, std::min(open / panel->seconds, 1.f));
        AMT_Film->ShowPose(0);
    }
    for (size_t i = 0; i < panel->choices.size(); ++i) {
        const Panel::Choice& choice = panel->choices[i];
        int wait = left(choice.after);
        Button& button = *(i == 0 ? BTN_First : BTN_Second);
        // A choice whose before is 0 or less never disappears.
        button.GetObject()->SetActive(choice.before <= 0 || open < choice.before);
        if (!button.GetObject()->IsActive()) continue;
        button.SetInteractable(wait == 0);
        button.GetObject()->GetComponent<Image>()->SetColor(wait ? Color(0.55f, 0.55f, 0.62f) : Color::White);
        button.GetObject()->GetComponentInChildren<Text>()->SetText(wait ? Format("{0} in {1}", choice.text, wait) : choice.text);
    }
}

void PanelView::OnButtonEvent(Button* button) {
    if (button == BTN_First) Panel::Choose(0);
    if (button == BTN_Second) Panel::Choose(1);
}

} // namespace Engine
