/*
 * Scales a picture of four bytes a pixel by computing the new pixels in a separate buffer and then
 * putting it in place of the old. The rows are split among threads, which read one shared copy of
 * the source and write rows of their own, so no lock is needed.
 */
#include "Framework/Util/TextureScaleUtil.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <thread>

using namespace Engine;

namespace Quorvel {

void TextureScaleUtil::ChangeScale(Texture* texture, int width, int height, bool useBilinear) {
    if (!texture || !texture->Exists()) return Log::Error("[TextureScaleUtil.ChangeScale] 텍스쳐가 정상적이지 않습니다.");
    if (width <= 0 || height <= 0)
        return Log::Error(std::string("[TextureScaleUtil.ChangeScale] ") + (width <= 0 ? "width" : "height") + " 가 정상적이지 않습니다.");

    int oldWidth = texture->Width(), oldHeight = texture->Height();
    const std::vector<uint8_t> source = texture->Pixels();
    std::vector<uint8_t> result(size_t(width) * size_t(height) * 4);
    // Holds coordinates to the last row and column, as the neighbour at left + 1 lies outside a
    // source one pixel wide.
    auto at = [&](int x, int y) { return &source[size_t(std::min(y, oldHeight - 1) * oldWidth + std::min(x, oldWidth - 1)) * 4]; };
    // From 4 columns to 2, the plain way steps by 2 and takes 0 and 2; bilinear steps by 1.5 and
    // takes 0 and an even mix of 1 and 2.
    float stepX = float(useBilinear ? oldWidth - 1 : oldWidth) / float(width);
    float stepY = float(useBilinear ? oldHeight - 1 : oldHeight) / float(height);
    auto scaleRows = [&](int start, int end) {
        for (int y = start; y < end; ++y)
            for (int x = 0; x < width; ++x) {
                float fromX = float(x) * stepX, fromY = float(y) * stepY;
                int left = int(fromX), low = int(fromY);
                uint8_t* pixel = &result[size_t(y * width + x) * 4];
                if (!useBilinear) {
                    std::copy_n(at(left, low), 4, pixel);
                    continue;
                }
                float tx = fromX - float(left), ty = fromY - float(low);
                for (int c = 0; c < 4; ++c) {
                    float below = LerpUnclamped(at(left, low)[c], at(left + 1, low)[c], tx);
                    float above = LerpUnclamped(at(left, low + 1)[c], at(left + 1, low + 1)[c], tx);
                    pixel[c] = uint8_t(LerpUnclamped(below, above, ty) + 0.5f);
                }
            }
    };
    // hardware_concurrency may give 0, hence at least one slice.
    int slices = std::clamp(int(std::thread::hardware_concurrency()), 1, height);
    if (slices > 1) Log::Info("Scaleing Process Begin.");
    std::vector<std::thread> threads;
    for (int i = 0; i < slices - 1; ++i) threads.emplace_back(scaleRows, i * (height / slices), (i + 1) * (height / slices));
    // The calling thread takes the last slice with the remainder: of 10 rows in 4 slices, the
    // threads do 2 each and this does 6 to 9.
    scaleRows((slices - 1) * (height / slices), height);
    for (std::thread& thread : threads) thread.join();
    if (slices > 1) Log::Info("Scaleing Process End.");

    texture->Resize(width, height);
    texture->Pixels() = std::move(result);
    texture->Apply();
}

} // namespace Quorvel
