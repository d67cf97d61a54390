#include "Game/Common/Welcome.h"
#include "Game/Common/ViewManager.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

bool Welcome::IsNow() { return !ViewManager::IsScreenOpen() && !Hero::IsHuntingByHimself(); }
Routine Welcome::Wait() {
    if (!IsNow()) co_await Until([] { return IsNow() && !Hero::IsWalking(); });
}

} // namespace Vantrel
