/*
 * Keeps a place on the screen taken for 5 frames out of 12, with one RoomOnScreen that can step
 * aside and one that has nowhere to go, and counts turns and blinks. In each frame, Take comes
 * before Find.
 */
#include "Game/Common/RoomOnScreen.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// Somebody runs past, whose sign comes near it again and again.
TEST(RoomOnScreen, WhoGivesWayNeitherLeapsToAndFroNorBlinks) {
    Play play;
    play.UntilGameScene();
    // Shifted by up to 200, the wish reaches from x 100 to 600, which still lies inside all.
    const Rect wish{300, 600, 100, 100}, beside{330, 600, 100, 100}, all{0, 0, 720, 1280};
    RoomOnScreen aside, hidden;
    aside.Find(wish, {-200, 0}, {200, 0});
    int turns = 0, blinks = 0;
    float way = 0;
    for (int frame = 0; frame < 120; ++frame) {
        play.Frames(1);
        const bool isNear = frame % 12 < 5;
        if (isNear) aside.Take(beside), hidden.Take(all);
        float before = aside.Shift().x;
        aside.Find(wish, {-200, 0}, {200, 0});
        float step = aside.Shift().x - before;
        // way keeps the last step that was not zero, so a pause between two opposite steps does
        // not hide the turn.
        turns += step * way < 0;
        if (step != 0) way = step;
        hidden.Find(wish, {-200, 0}, {200, 0});
        blinks += hidden.IsClear();
    }
    EXPECT_EQ(turns, 0);
    EXPECT_EQ(blinks, 0);
    for (int frame = 0; frame < 60; ++frame) play.Frames(1), aside.Find(wish, {-200, 0}, {200, 0}), hidden.Find(wish, {-200, 0}, {200, 0});
    EXPECT_EQ(aside.Shift().x, 0);
    EXPECT_TRUE(hidden.IsClear());
}
