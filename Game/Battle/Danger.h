#pragma once
#include "Engine/Navigation/NavWay.h"
#include "Game/Types/Names.h"
#include <optional>

namespace Vantrel {

class Enemy;

// Where the hero had better not be while nobody leads him.
struct Danger {
    static bool IsFeared(const Enemy& foe);                          // a giant or a strong lone one; none that he has outgrown
    static Enemy* FindGuard(const Vector3& place, float share = 1);  // one of them, who would see him there
    static bool IsMarked(const Vector3& place);                      // a blow will fall there
    static std::optional<Vector3> FindUnmarked(const Vector3& from); // a few steps away
};

// His way out of it: home, unless that leads past it.
class Flight {
public:
    Vector3 Next(const Vector3& here, Enemy* pursuer);

private:
    Vector3 Find(const Vector3& here, Enemy* pursuer);
    NavRoute _home;
    Vector3 _next;
    float _until = 0;
};

} // namespace Vantrel
