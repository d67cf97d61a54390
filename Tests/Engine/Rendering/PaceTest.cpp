#include "Engine/Platform/Files.h"
#include "Engine/Rendering/Pace.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Play.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace Engine;

// What ever slower machines show after a minute of play. A frame may take 1/60 s; each million pixels takes it so many of them.
TEST(Pace, FindsThePictureThatTheMachineCanDraw) {
    struct Machine {
        double framesForAMillion;
        int pixels;
    };
    TestFolder folder; // the quality is kept there
    Files::SetFolder(folder.path);
    constexpr double wanted = 1 / 60.;
    for (auto [frames, pixels] : {Machine{.2, 720 * 1280}, {2, 540 * 960}, {5, 405 * 720}, {12, 304 * 540}}) {
        Pace::Begin();
        for (double time = 0; time < 60;) {
            double taken = wanted * frames * Renderer::Settings.pixels / 1e6 * (Renderer::Settings.samples ? 2 : 1);
            time += std::max(taken, wanted);
            Pace::Tell(taken, wanted);
        }
        EXPECT_EQ(Renderer::Settings.pixels, pixels) << frames;
    }
}
