/*
 * Shows panels one at a time from a queue whose front is the open one or the next to open. Open
 * adds to it, OpenFirst pauses the game and shows the front, and Choose ends it. Without a view
 * OpenFirst chooses by itself; both ways lead through Answer, which starts the next panel.
 */
#include "Engine/Services/Panel.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/PanelView.h"
#include "Engine/Services/Script.h"
#include <deque>

namespace Engine {

struct WaitingPanel {
    Panel panel;
    std::function<void(int)> answer;
};
static std::deque<WaitingPanel> panels; // the first one is open, or opens with the next frame
static bool isOpen = false;
static double openedAt = 0;

static void OpenFirst();

static void Answer(int choice) {
    // Moved out first, because pop_front destroys the entry. The callback runs later, so it can
    // open another panel.
    auto answer = std::move(panels.front().answer);
    panels.pop_front();
    AnswerLater(0, [answer, choice] { answer(choice); });
    if (!panels.empty()) AnswerLater(0, &OpenFirst);
}

static void OpenFirst() {
    const Panel& panel = panels.front().panel;
    Input::CancelAll(); // whoever holds the game now lets it go
    Scene::Pause(true);
    openedAt = Time::InterfaceNow();
    isOpen = PanelView::Show(panel);
    if (isOpen) return HoldGame(true);
    // Nobody is there to tap it: it answers itself, as long as a player would have taken.
    Time::SetUtcTicks(Time::UtcTicks() + int64_t(panel.seconds * Time::TicksPerSecond));
    Scene::Pause(false);
    Answer(panel.ownChoice);
}

void Panel::Open(Panel panel, std::function<void(int)> answer) {
    [[maybe_unused]] static const bool isEmptied = (AtShutdown([] {
                                                        panels.clear();
                                                        isOpen = false;
                                                        HoldGame(false);
                                                    }),
                                                    true);
    Journal::Note("panel", "open", panel.title);
    panels.push_back({std::move(panel), std::move(answer)});
    // Only the first panel starts the chain; for those behind it Answer does, or one would be
    // opened twice.
    if (panels.size() == 1) AnswerLater(0, &OpenFirst);
}
const Panel* Panel::Current() { return isOpen ? &panels.front().panel : nullptr; }
float Panel::SecondsOpen() { return float(Time::InterfaceNow() - openedAt); }

void Panel::Choose(int choice) {
    // With `after` at 5, a tap at 4.9 seconds is ignored. An index outside the choices throws
    // while a panel is open.
    if (!isOpen || SecondsOpen() < panels.front().panel.choices.at(size_t(choice)).after) return;
    isOpen = false;
    PanelView::Hide();
    HoldGame(false);
    Scene::Pause(false);
    Answer(choice);
}

} // namespace Engine
