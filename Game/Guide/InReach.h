#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>
#include <set>
#include <vector>

namespace Vantrel {

class Enemy;
class EnemySpawner;

// To what somebody is led, and among whom that was last: he stays with them while others are not much better.
struct Trail {
    Ref<SceneObject> to;
    Ref<EnemySpawner> pack;
    std::optional<Vector3> post; // to which he will come back
    std::optional<Vector3> next; // to where he goes as soon as he has enough
};

// What the hero can get to now: on foot, and on from there by pads and ladders.
class InReach {
public:
    InReach();
    bool Has(const Vector3& place) const;
    bool IsHere(const Vector3& place) const; // on foot

    // By the way there, not as the crow flies.
    template<class T> T* FindNearest(const std::function<bool(const T&)>& fits) const {
        std::vector<std::pair<float, T*>> all;
        for (T* thing : Living<T>())
            if (thing->GetObject()->IsActiveInHierarchy() && fits(*thing)) all.emplace_back(Distance(thing), thing);
        std::ranges::stable_sort(all, {}, &std::pair<float, T*>::first);
        T* nearest = nullptr;
        float least = INFINITY;
        int looks = 8; // they cost time
        for (auto [distance, thing] : all) {
            if (distance >= least || looks == 0) break;
            Vector3 place = thing->GetObject()->Position();
            if (!Has(place)) continue;
            --looks;
            if (float way = WayTo(place); way < least) nearest = thing, least = way;
        }
        return nearest;
    }
    // One of the pack that brings most for the time, the way there in mind, or its camp when they will soon be back; more than enough
    // counts for nothing.
    SceneObject* FindPrey(const std::function<int64_t(const Enemy&)>& worth, int64_t enough, Trail& trail, float* rate = nullptr) const;

    // An empty camp of this kind of foe, to which he comes a little before them.
    SceneObject* FindCamp(int32_t enemyId) const;

    static float Distance(const Component* thing); // from the hero, on the flat
    static float WayTo(const Vector3& place);      // its length
    static constexpr float SPEED = 5;              // that he usually has, a second

private:
    static float Patience(); // at an empty camp, in seconds
    std::set<int> _lands;
    int _here;
};

} // namespace Vantrel
