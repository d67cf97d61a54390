#pragma once
#include "Engine/Math/Vector.h"
#include <cstdint>
#include <map>

namespace Vantrel {
class Player;
}

// What is about to hurt him: marks on the ground, and shots. He minds a share of them; what comes at once he sees or overlooks together.
class Dangers {
public:
    Dangers(double care, int64_t luck) : _care(care), _dice(uint32_t(luck) * 2654435761u) {}
    Engine::Vector3 WayOut(const Vantrel::Player& hero); // zero while he stands well
    bool IsSafe(const Engine::Vector3& place) const { return Safety(place) >= 0; }

private:
    struct Danger {
        Engine::Vector3 place;
        float size;
        bool isMinded;
        double since, seen;
    };
    struct Kind {
        std::map<const void*, Danger> all;
        double lastNew = -9;
        bool isMinding = false;
    };
    void Look(const Vantrel::Player& hero);
    void See(Kind& kind, const void* what, const Engine::Vector3& place, float size, bool isMoving);
    float Safety(const Engine::Vector3& place) const; // how far off the nearest is that he minds

    double _care;
    uint32_t _dice;
    Kind _marks, _shots;
};
