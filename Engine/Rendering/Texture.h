#pragma once
#include "Engine/Math/Color.h"
#include "Engine/Resources/Resources.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A picture: its pixels here, and from its first use in a drawing on also in the graphics memory. Works without a drawing context.
class Texture : public Asset {
public:
    // A sheet that the build packed for the graphics memory, which has no pixels here, or a PNG; none when it is missing, without a
    // message.
    static Texture* Load(std::string_view path);
    static bool ReadAhead(const std::string& path); // reads one on another thread, for who loads it next; false: it is still at it
    static Texture* White();                        // one white pixel
    static Texture* Create(int width, int height, Color color = Color::Clear);
    ~Texture() override;
    static uint32_t GoneCount(); // of all that were destroyed: whoever noted a plain pointer to one asks anew when it has changed

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool IsRepeating = false; // else its edge goes on outside
    bool KeepsPixels = true;  // else they are let go once they are in the graphics memory

    // Pixels from the lower left, four bytes each. What changed is shown after Apply.
    std::vector<uint8_t>& Pixels() { return _pixels; }
    Color GetPixel(int x, int y) const;
    void SetPixel(int x, int y, Color color);
    void Resize(int width, int height, bool hasPixels = true); // without any: for a camera to draw into
    void Apply() { _isChanged = true; }
    bool ReadBack(); // what a camera drew into it, in a frame that is drawn; false when nobody did
    bool WritePng(const std::string& path) const;

    unsigned Use();            // its name in the graphics library; uploads what changed
    bool UseAhead();           // uploads a piece of it, for a frame to come; true when there is no more
    static void LetGoUnseen(); // of the graphics memory, all sheets that were not used just now; they come back when they are

private:
    friend Texture* ReadTexture(const std::string& path);
    bool ReadPixels(const std::string& path);
    bool Upload(size_t mostBytes);
    bool UploadLevels(size_t mostBytes);

    int _width = 0, _height = 0;
    std::vector<uint8_t> _pixels;
    std::vector<std::string> _packed; // or these: the levels of a sheet
    size_t _level = 0;                // of them, the one to upload next,
    int _row = 0;                     // and from where
    unsigned _handle = 0;
    int _context = 0; // of the handle
    int _lastUse = 0; // frame
    bool _isChanged = true;
};

} // namespace Engine
