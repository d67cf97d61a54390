#pragma once
#include "Engine/Math/Rect.h"
#include <algorithm>
#include <vector>

namespace Engine {
class SceneObject;
}
namespace Vantrel {

using namespace Engine;

// Finds room for what hangs over the world and wants to be read: beside the interface and the signs of others. Whoever looks for some each
// frame keeps one of these, and glides from place to place. All in pixels, from the lower left.
class RoomOnScreen {
public:
    // What always lies over the world: counters, quests, buttons, a land's name; not the view that is `but` or has it.
    void TakeInterface(const SceneObject* but = nullptr);
    void TakeSigns(const SceneObject* but = nullptr); // what others hold up in the world; not what hangs below `but`
    void TakeHero();                                  // with his plate, and the sign of the hunt below his feet
    void TakeToast();                                 // for as long as there is one
    void TakeAllOf(const SceneObject* part);          // of the interface
    void Take(const Rect& area) { _taken.push_back(area); }

    bool IsTaken(const Rect& area) const { // by what was named so far
        return std::ranges::any_of(_taken, [&](const Rect& taken) {
            return taken.x < area.Max().x && taken.Max().x > area.x && taken.y < area.Max().y && taken.Max().y > area.y;
        });
    }

    // The nearest free place to where it would like to lie, moved by `least` to `most` and on the screen; false when there is none. Ends
    // this search.
    bool Find(const Rect& wish, Vector2 least, Vector2 most);
    Vector2 Shift() const { return _shift; }           // from the wish to the place, or on the way there
    bool IsClear() const { return _free >= Patience; } // of all others, also on the way, and not for a blink only

private:
    std::vector<Rect> _taken;
    Vector2 _shift;
    bool _isShown = false; // so that it glides there
    static constexpr float Patience = 0.3f;
    float _free = Patience, _better = 0; // for so many seconds its place has been free, and another one better
};

} // namespace Vantrel
