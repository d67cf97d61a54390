#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The way that somebody goes, and where it leads if he goes on like that: straight ahead, or round his circle. Who turns about all the
// time gets nowhere.
class Course {
public:
    void Follow(const Vector3& place, float seconds); // each frame
    Vector3 Ahead(float seconds) const;

private:
    Vector3 _place, _speed, _drift; // his speed now, and what remained of it lately
    float _turn = 0;                // radians a second
};

} // namespace Vantrel
