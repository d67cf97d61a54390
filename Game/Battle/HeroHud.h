#pragma once
#include "Engine/Core/Hold.h"
#include "Engine/Core/Ref.h"
#include "Engine/Core/Routine.h"
#include "Game/Types/Names.h"

namespace Engine {
class ParticleSystem;
}
namespace Vantrel {

class Player;

// What hangs over the hero's head: his health, his level, and the flash when he gains one. Buildings hide it while he stands before them.
class HeroHud {
public:
    explicit HeroHud(Player& hero) : _hero(hero) {}
    void Show(float turnOffTime);
    void UpdateHealth();
    bool ShowsHealth() const { return _showsHealth; }
    void SetShowsHealth(bool isShown);
    bool ShowsLevel() const { return _showsLevel; }
    void SetShowsLevel(bool isShown);
    void CelebrateLevel(int32_t level); // the camera stays with him, until its reward is taken

private:
    void ShowHealth(float turnOffTime);
    void ShowLevel();
    Routine Co_Celebrate(int32_t level);

    Player& _hero;
    bool _showsHealth = true, _showsLevel = true;
    Ref<ParticleSystem> _flash;
    RoutineHandle _celebration;
};

} // namespace Vantrel
