/*
 * Checks that Rounded turns a coarse twelve-sided ring into a smooth circle but adds no points to
 * a plain rectangle.
 */
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Outline.h"
#include <gtest/gtest.h>

using namespace Engine;

TEST(Outline, GetsRoundAndKeepsItsCorners) {
    Outline coarse;
    // Points 30 degrees apart at radius 5, so a side is about 2.6 long before rounding.
    for (int i = 0; i < 12; ++i) coarse.push_back(Vector2{std::cos(float(i) * 30 * Deg2Rad), std::sin(float(i) * 30 * Deg2Rad)} * 5.f);
    Outline round = Rounded(coarse, 5);
    EXPECT_GE(round.size(), 70u);
    for (size_t i = 0; i < round.size(); ++i) {
        EXPECT_NEAR(round[i].Length(), 5, .02f);
        EXPECT_LT((round[(i + 1) % round.size()] - round[i]).Length(), .5f);
    }
    Outline quay{{0, 0}, {6, 0}, {6, 2}, {0, 2}};
    EXPECT_EQ(Rounded(quay, 5).size(), quay.size());
}
