#include "Game/Common/Welcome.h"
#include "Engine/Core/Time.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Types/Hero.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/UIGroupManager.h"

namespace Vantrel {

bool Welcome::IsNow() { return !ViewManager::IsScreenOpen() && !Hero::IsHuntingByHimself(); }
// Beside a giant he stands low in the picture: then a note lies over his head, not over him.
static float RaiseOverHero() {
    constexpr float lowest = -240, height = 200, lowerEdge = -320; // of the usual place
    float feet = Hero::IsThere() ? UIGroupManager::Instance().GetCameraToUIPosition(Hero::Place()).y : 0;
    return feet < lowest ? feet + height - lowerEdge : 0;
}
// There is one, or it comes at once: what the smith makes is shown on a card.
static bool IsScreenOpening() {
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    return ViewManager::IsScreenOpen() || (menu && menu->IsPlayingGachaFx());
}
bool Welcome::Tell(const std::string& text) {
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    bool hasSteppedAside = menu && !menu->GetObject()->IsActive(); // for a spectacle
    if (hasSteppedAside || IsScreenOpening() || CameraManager::IsVisiting() || CameraManager::GetFocusEqueueCount()) return false;
    SimpleToastMessage::Show(text, nullptr, &IsScreenOpening, RaiseOverHero());
    return true;
}
Routine Welcome::Wait(bool hidesWorld) {
    constexpr float RunThrough = 0.8f; // the ring before a house
    constexpr float Pause = 3;         // who came by himself goes on within this time, unless the player stays
    if (Hero::IsHuntingByHimself())
        for (double since = Time::Now(); Time::Now() < since + Pause && !(IsNow() && Hero::IsWalking()); co_await NextFrame())
            if (!IsNow()) since = Time::Now();
    double passedAt = Time::Now() + RunThrough;
    if (hidesWorld) co_await Until([passedAt] { return !Hero::IsWalking() || Time::Now() > passedAt; });
    if (!IsNow()) co_await Until([] { return IsNow() && !Hero::IsWalking(); });
}

} // namespace Vantrel
