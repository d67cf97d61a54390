/*
 * Loads the settings, registering empty ones if the asset is missing, and finds a theme's entry by
 * number.
 */
#include "Framework/UI/ImageText/ImageTextSetting.h"

using namespace Engine;

namespace Quorvel {

SETTINGS(ImageTextSetting)

ImageTextSetting& ImageTextSetting::Instance() {
    constexpr std::string_view path = "Quorvel/ImageText/ImageTextSetting";
    auto* setting = Resources::Load<ImageTextSetting>(path);
    if (!setting) Resources::Add("ImageTextSetting", path, setting = Make<ImageTextSetting>());
    return *setting;
}
const ImageTextThemeData* ImageTextSetting::Find(ImageTextTheme theme) {
    // Theme01 gives 0; None wraps round to the largest size_t and fails the same bounds check.
    size_t index = size_t(theme) - 1;
    return index < ImageTextThemeDatas().size() ? &ImageTextThemeDatas()[index] : nullptr;
}

} // namespace Quorvel
