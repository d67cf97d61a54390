#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"
#include <functional>
#include <optional>
#include <set>

namespace Vantrel {

class Enemy;
class EnemySpawner;

// To what somebody is led, and among whom that was last: he stays with them while others are not much better.
struct Trail {
    Ref<SceneObject> to;
    Ref<EnemySpawner> pack;
    std::optional<Vector3> post; // to which he will come back
};

// What the hero can get to now: on foot, and on from there by pads and ladders.
class InReach {
public:
    InReach();
    bool Has(const Vector3& place) const;
    bool IsHere(const Vector3& place) const; // on foot

    // What he walks to comes before what he jumps to.
    template<class T> T* FindNearest(const std::function<bool(const T&)>& fits) const {
        T* nearest = nullptr;
        float least = 0;
        for (T* thing : Living<T>()) {
            if (!thing->GetObject()->IsActiveInHierarchy() || !fits(*thing)) continue;
            float distance = Distance(thing);
            if (nearest && distance >= least) continue;
            if (Vector3 place = thing->GetObject()->Position(); !Has(place))
                continue;
            else if (!IsHere(place))
                distance += JUMP;
            if (!nearest || distance < least) nearest = thing, least = distance;
        }
        return nearest;
    }
    // One of the pack that brings most for the time, the way there in mind, or its camp when they will soon be back; more than enough
    // counts for nothing.
    SceneObject* FindPrey(const std::function<int64_t(const Enemy&)>& worth, int64_t enough, Trail& trail, float* rate = nullptr) const;

    // An empty camp of this kind of foe, to which he comes a little before them.
    SceneObject* FindCamp(int32_t enemyId) const;

    static float Distance(const Component* thing); // from the hero, on the flat
    static constexpr float SPEED = 5;              // that he usually has, a second

private:
    static constexpr float JUMP = 40; // as long as this way
    static float Patience();          // at an empty camp, in seconds
    std::set<int> _lands;
    int _here;
};

} // namespace Vantrel
