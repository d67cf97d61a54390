#pragma once
#include "Engine/Core/Ref.h"
#include "Game/Types/Names.h"
#include <string>

namespace Vantrel {

class Enemy;
class Player;
enum class E_Halt;

// What the player is told of a hero who hunts by himself.
class HuntWords {
public:
    explicit HuntWords(Player& hero);
    void Explain(); // once, what it means that he does
    bool IsExplained() const { return _isExplained; }
    void TellOfPockets(); // when they are full; and once, to who came home for that, that there are bigger ones
    void TellHalt(E_Halt halt, const Enemy* foe, bool isByHimself);
    void LeaveToThumb(const Enemy& foe, bool isByHimself);
    void WarnThumb();                      // before it leads him to somebody far stronger
    void TellNow(const std::string& word); // now and then, as long as it is true
    void Forget() { _told.clear(); }       // he begins anew, or a screen lay over it

private:
    void LeaveToThumb(const Enemy& foe, const char* word);
    bool WasTold(const std::string& word) const;

    Player& _hero;
    Ref<Enemy> _warnedOf;
    std::string _told;
    float _toldAt = 0, _fullTime = 0;
    bool _isFullTold = false, _wereFull = false, _arePocketsTold = false, _isExplained;
};

} // namespace Vantrel
