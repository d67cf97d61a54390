/*
 * Leads the hero to a goal by touch: it presses the glass, finds the path anew every four frames,
 * pulls the thumb towards the next corner and lifts it at the end. At most 1200 rounds are made,
 * so a blocked way can't hang a test.
 */
#include "Tests/Game/Walk.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Navigation/NavMesh.h"
#include "Game/Battle/Player.h"

using namespace Vantrel;

bool WalkTo(Play& play, const Vector3& goal, float near) {
    Player* hero = Player::Instance();
    Vector2 middle = Thumb::ToPixels({360, 900});
    Input::Down(1, middle);
    play.Frames(2);
    for (int steps = 0; steps < 1200 && (hero->CurPosition() - goal).Flat().Length() > near; ++steps) {
        auto way = NavMesh::FindPath(hero->CurPosition(), goal);
        Vector3 to = (way.empty() ? goal : way.front()) - hero->CurPosition();
        // So close to the first corner the direction would waver, so he heads for the second.
        if (way.size() > 1 && to.Flat().Length() < 0.3f) to = way[1] - hero->CurPosition();
        Vector3 direction = to.Flat().Normalized();
        Input::Move(1, middle + Vector2{direction.x, direction.z} * 100);
        play.Frames(4);
    }
    Input::Up(1);
    play.Frames(2);
    return (hero->CurPosition() - goal).Flat().Length() <= near;
}
