/*
 * Copies what a camera has drawn into a square picture and writes it as a PNG. Textures made on
 * the way are destroyed before the result is logged.
 */
#include "Framework/Util/ScreenShotUtil.h"
#include "Engine/Core/Log.h"
#include "Framework/Util/TextureScaleUtil.h"
#include <filesystem>

using namespace Engine;

namespace Quorvel {

void ScreenShotUtil::SaveScene(std::string folder, std::string fileName, Camera* camera, int outputSize) {
    if (folder.empty()) return Log::Error("[ScreenShotUtil.SaveScene] 폴더 경로가 정상적이지 않습니다.");
    // With an error code, a folder that can't be created does not throw, and the work goes on.
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // The path is joined with a slash later: "shots/" and "a" give "shots/a.png".
    if (folder.ends_with('/')) folder.pop_back();
    if (fileName.empty()) return Log::Error("[ScreenShotUtil.SaveScene] 파일 이름이 지정되지 않았습니다.");
    if (fileName.find(".png") == std::string::npos) fileName += ".png";
    if (!camera) return Log::Error("[ScreenShotUtil.SaveScene] 카메라가 지정되지 않았습니다.");

    Ref<Texture> own; // for a camera without a target
    if (!camera->Target) {
        // Without a target there is nothing to read, so the camera draws once into a temporary
        // one.
        camera->Target = own = Texture::Create(outputSize, outputSize);
        camera->Render();
    }
    Texture& target = *camera->Target;
    bool isSeen = target.ReadBack();
    Ref<Texture> picture = Texture::Create(outputSize, outputSize); // what lies outside the target stays clear
    // Pixels are copied one to one from (0, 0), not scaled: a size of 512 takes 512 by 512 pixels
    // of a larger target.
    for (int y = 0; y < std::min(outputSize, target.Height()); ++y)
        for (int x = 0; x < std::min(outputSize, target.Width()); ++x) picture->SetPixel(x, y, target.GetPixel(x, y));
    if (outputSize < 1024) TextureScaleUtil::ChangeScale(picture.Get(), outputSize, outputSize, true);

    std::string path = folder + "/" + fileName;
    // If the read back fails, no file is written and the error is logged.
    bool isWritten = isSeen && picture->WritePng(path);
    Destroy(picture);
    camera->Target = nullptr;
    Destroy(own);
    if (isWritten)
        Log::Info("<color=#00ff55>화면 저장을 완료했습니다.</color>\n" + path);
    else
        Log::Error("[ScreenShotUtil.SaveScene] " + path);
}

} // namespace Quorvel
