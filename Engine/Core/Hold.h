#pragma once
#include <memory>

namespace Engine {

// Whoever needs something to stay as it is holds it; it lasts until the last of them has let go.
//     Hold _rest = CameraManager::Wait(); // a member of who needs it
//     _rest = {};                         // or its end
using Hold = std::shared_ptr<void>;

// What can be held: true while somebody does.
class Holders {
public:
    explicit Holders(void (*onLetGo)() = nullptr) : _onLetGo(onLetGo) {}
    Hold Take() {
        Hold hold = _held.lock();
        if (!hold) _held = hold = Hold(this, [onLetGo = _onLetGo](void*) { if (onLetGo) onLetGo(); });
        return hold;
    }
    explicit operator bool() const { return !_held.expired(); }

private:
    void (*_onLetGo)();
    std::weak_ptr<void> _held;
};

} // namespace Engine
