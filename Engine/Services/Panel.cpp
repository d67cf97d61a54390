#include "Engine/Services/Panel.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/PanelView.h"
#include "Engine/Services/Script.h"
#include <deque>
#include <optional>

namespace Engine {

struct OpenPanel {
    Panel panel;
    std::function<void(int)> answer;
};
static std::deque<OpenPanel> panels; // the first one is open
static double openedAt = 0;

static void Answer(int choice) {
    auto answer = std::move(panels.front().answer);
    panels.pop_front();
    AnswerLater(0, [answer, choice] { answer(choice); });
}

static void OpenFirst() {
    if (panels.empty()) return;
    Scene::Pause(true);
    openedAt = Time::RealNow();
    if (PanelView::Show(panels.front().panel)) return HoldGame(true);
    // Nobody is there to tap it: it answers itself, as long as a player would have taken.
    Time::SetUtcTicks(Time::UtcTicks() + int64_t(panels.front().panel.countdown * Time::TicksPerSecond));
    Scene::Pause(false);
    Answer(panels.front().panel.ownChoice);
    if (!panels.empty()) AnswerLater(0, &OpenFirst);
}

void Panel::Open(Panel panel, std::function<void(int)> answer) {
    [[maybe_unused]] static const bool isEmptied = (AtShutdown([] { panels.clear(); }), true);
    Journal::Note("panel", "open", panel.title);
    panels.push_back({std::move(panel), std::move(answer)});
    if (panels.size() == 1) AnswerLater(0, &OpenFirst);
}
const Panel* Panel::Current() { return panels.empty() ? nullptr : &panels.front().panel; }
float Panel::SecondsOpen() { return float(Time::RealNow() - openedAt); }

void Panel::Choose(int choice) {
    if (panels.empty() || SecondsOpen() < panels.front().panel.choices.at(size_t(choice)).after) return;
    PanelView::Hide();
    HoldGame(false);
    Scene::Pause(false);
    Answer(choice);
    if (!panels.empty()) AnswerLater(0, &OpenFirst);
}

} // namespace Engine
