/*
 * Resizes a small picture whose colours tell the position they came from, and saves what a camera
 * sees to a file that is then loaded again. The picture is resized in place several times, so each
 * expected value builds on the sizes before it. The camera test needs a running scene with frames
 * already drawn.
 */
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/ScreenShotUtil.h"
#include "Framework/Util/TextureScaleUtil.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <set>

using namespace Engine;
using Quorvel::ScreenShotUtil, Quorvel::TextureScaleUtil;

TEST(Pictures, ChangeTheirSize) {
    Ref<Texture> picture = Texture::Create(4, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) picture->SetPixel(x, y, {float(x) / 3, float(y) / 3, 0, 1});
    TextureScaleUtil::ChangeScale(picture.Get(), 8, 8, true);
    EXPECT_EQ(picture->Width(), 8);
    EXPECT_EQ(picture->GetPixel(0, 0), Color(0, 0, 0, 1));
    // Smooth scaling reads at x * (old width - 1) / new width: 7 * 3 / 8 is 2.625, and for row 3
    // it is 1.125.
    EXPECT_NEAR(picture->GetPixel(7, 7).r, 2.625f / 3, 0.003f);
    EXPECT_NEAR(picture->GetPixel(7, 3).g, 1.125f / 3, 0.003f);
    TextureScaleUtil::ChangeScale(picture.Get(), 2, 1, false);
    // Without smoothing, pixel 1 of 2 takes old pixel 4 of 8, whose red was 4 * 3 / 8 = 1.5
    // thirds.
    EXPECT_NEAR(picture->GetPixel(1, 0).r, 1.5f / 3, 0.003f);
    TextureScaleUtil::ChangeScale(picture.Get(), 5, 3, true); // from a single line
    EXPECT_NEAR(picture->GetPixel(4, 2).r, 0.8f * 1.5f / 3, 0.003f);
    ExpectError("height 가 정상적이지 않습니다.");
    // A refused size leaves the picture as it was, 5 by 3.
    TextureScaleUtil::ChangeScale(picture.Get(), 5, -1, true);
    EXPECT_EQ(picture->Height(), 3);
    Destroy(picture);
}

TEST(Pictures, ShowWhatACameraSees) {
    TestFolder folder;
    Play play("Yard");
    play.Frames(2);
    play.Shot(folder.path + "/before.png");
    ScreenShotUtil::SaveScene(folder.path + "/album/", "yard", Camera::Main(), 200);
    play.Shot(folder.path + "/after.png"); // the screen is still the screen
    // File size stands in for the image: a screen left blank or drawn at another size would
    // compress to something quite different.
    EXPECT_NEAR(double(std::filesystem::file_size(folder.path + "/after.png")),
                double(std::filesystem::file_size(folder.path + "/before.png")), 20000);

    Resources::AddRoot(folder.path);
    Texture* picture = Texture::Load("album/yard");
    ASSERT_TRUE(picture);
    std::set<uint32_t> colors;
    for (int i = 0; i < 200 * 200; ++i) colors.insert(picture->GetPixel(i % 200, i / 200).ToBytes());
    // More than 100 colours rules out an empty or plainly filled picture.
    EXPECT_GT(colors.size(), 100u);

    play.Frames(1); // nobody draws this one
    // The folder has no closing slash here and the name has its extension; the path must still
    // hold one of each.
    ExpectError("[ScreenShotUtil.SaveScene] " + folder.path + "/unseen.png");
    ScreenShotUtil::SaveScene(folder.path, "unseen.png", Camera::Main(), 200);
}
