#include "Engine/Core/SceneObject.h"
#include "Framework/Util/TextureScaleUtil.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using Quorvel::TextureScaleUtil;

TEST(Pictures, ChangeTheirSize) {
    Ref<Texture> picture = Texture::Create(4, 4);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) picture->SetPixel(x, y, {float(x) / 3, float(y) / 3, 0, 1});
    TextureScaleUtil::ChangeScale(picture.Get(), 8, 8, true);
    EXPECT_EQ(picture->Width(), 8);
    EXPECT_EQ(picture->GetPixel(0, 0), Color(0, 0, 0, 1));
    EXPECT_NEAR(picture->GetPixel(7, 7).r, 2.625f / 3, 0.003f);
    EXPECT_NEAR(picture->GetPixel(7, 3).g, 1.125f / 3, 0.003f);
    TextureScaleUtil::ChangeScale(picture.Get(), 2, 1, false);
    EXPECT_NEAR(picture->GetPixel(1, 0).r, 1.5f / 3, 0.003f);
    TextureScaleUtil::ChangeScale(picture.Get(), 5, 3, true); // from a single line
    EXPECT_NEAR(picture->GetPixel(4, 2).r, 0.8f * 1.5f / 3, 0.003f);
    ExpectError("height 가 정상적이지 않습니다.");
    TextureScaleUtil::ChangeScale(picture.Get(), 5, -1, true);
    EXPECT_EQ(picture->Height(), 3);
    Destroy(picture);
}
