#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class Player;

// Torn between two wishes, whichever they are, the hero would tread on the spot or run to and fro for ever.
class Wavering {
public:
    void Update(const Player& hero);
    void End() { _astrayUntil = 0; }
    bool IsStuck() const;                            // there is no way on from here
    bool IsResolved() const { return _resolve > 0; } // having trodden on the spot he leaves for a while what lies beside his way
    bool IsAstray() const;                           // having run to and fro in vain he goes home for a while

private:
    void Tread(const Player& hero);
    void Stray(const Player& hero);

    Vector3 _place; // where he has last come forward
    float _treadTime = 0, _resolve = 0;
    Vector3 _post, _last;
    float _postedAt = 0, _strayed = 0, _astrayUntil = 0; // how far he has walked since then round that post
    int64_t _gain = 0;
};

} // namespace Vantrel
