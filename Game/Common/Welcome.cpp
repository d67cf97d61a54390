#include "Game/Common/Welcome.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Core/Loader.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Common/ViewManager.h"
#include "Game/Types/Hero.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include <optional>

namespace Vantrel {

bool Welcome::IsNow() { return !ViewManager::IsScreenOpen() && !Hero::IsHuntingByHimself(); }
// What comes for a moment lies where nothing else does. Beside a giant he stands low in the picture: then a note lies over his head.
static float FindRaise(float width, std::optional<float> now) {
    constexpr float Usual = 328, Height = 64, Lower = 12; // down to the skills
    float unit = float(Screen::Width()) / CanvasScaler::Portrait.x;
    Rect wish{(float(Screen::Width()) - width * unit) / 2, Usual * unit, width * unit, Height * unit};
    RoomOnScreen hero;
    hero.TakeHero();
    if (now && !hero.IsTaken(Rect{wish.x, wish.y + *now * unit, wish.width, wish.height})) return *now; // it is being read
    auto find = [&](float most, bool sparesInterface, bool sparesFoes) -> std::optional<float> {
        RoomOnScreen room;
        room.TakeHero();
        if (sparesInterface) room.TakeInterface();
        if (sparesFoes) room.TakeFoes();
        return room.Find(wish, {0, -Lower * unit}, {0, most}) ? std::optional(room.Shift().y / unit) : std::nullopt;
    };
    const float most = float(Screen::Height()) / 2;
    if (auto raise = find(0, true, false)) return *raise;
    if (auto raise = find(most, true, true)) return *raise;
    return find(most, false, false).value_or(0); // he comes first
}
bool Welcome::IsScreenOpening() {
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    return ViewManager::IsScreenOpen() || (menu && menu->IsPlayingGachaFx());
}
bool Welcome::Tell(const std::string& text, std::function<bool()> isTrue) {
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    bool hasSteppedAside = menu && !menu->GetObject()->IsActive(); // for a spectacle
    if (!Quorvel::Loader::IsDone() || hasSteppedAside || IsScreenOpening() || CameraManager::IsVisiting() ||
        CameraManager::GetFocusEqueueCount())
        return false;
    auto isOver = [isTrue = std::move(isTrue)] { return IsScreenOpening() || (isTrue && !isTrue()); };
    SimpleToastMessage::Show(text, nullptr, std::move(isOver), &FindRaise);
    return true;
}
Routine Welcome::Wait(bool hidesWorld) {
    constexpr float RunThrough = 0.8f; // the ring before a house
    double passedAt = Time::Now() + RunThrough;
    if (hidesWorld) co_await Until([passedAt] { return !Hero::IsWalking() || Time::Now() > passedAt; });
    if (!IsNow()) co_await Until([] { return IsNow() && !Hero::IsWalking(); });
}

} // namespace Vantrel
