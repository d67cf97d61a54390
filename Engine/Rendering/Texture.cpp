/*
 * Reads pictures and moves them into the graphics memory. ReadPixels fills either _pixels or the
 * packed levels, from what was read ahead or by reading now; Upload then sends them, all at once
 * for Use and piece by piece for UseAhead. When the context has changed, Upload starts over with a
 * new handle and, if nothing is left here, reads the file again; LetGoUnseen relies on this. Only
 * Read runs on the other thread; ahead and sheets are touched outside it and have no lock.
 */
#include "Engine/Rendering/Texture.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Baked.h"
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/TextureFile.h"
#include <algorithm>
#include <chrono>
#include <cstring>
#include <future>
#include <unordered_set>
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STB_IMAGE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace Engine {

namespace {
struct Picture : TextureFile { // 0 pixels wide: there is none
    std::vector<uint8_t> pixels;
};
// The path stays here after the reading has ended, until the picture is taken or another one
// replaces it.
struct {
    std::string path;
    std::future<Picture> picture;
} ahead; // one that another thread reads
} // namespace

// Looks for a baked sheet first and then for a PNG. A width of 0 tells the caller that neither
// could be read.
static Picture Read(const std::string& path) {
    Picture picture;
    if (ReadBaked<TextureFile>(path, ".texture", picture)) return picture;
    std::string content, file = Resources::FindFile(path, {".png"});
    if (file.empty() || !Resources::ReadFile(file, content)) return picture;
    // Rows are kept from the bottom up. The flag of this thread is set, not the common one, as
    // Read may run beside another Read.
    stbi_set_flip_vertically_on_load_thread(true);
    int channels;
    auto* pixels = stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(content.data()), int(content.size()), &picture.width,
                                         &picture.height, &channels, 4);
    // An empty Picture, since width and height may have been written before the decoding failed.
    if (!pixels) return {};
    picture.pixels.assign(pixels, pixels + size_t(picture.width) * size_t(picture.height) * 4);
    stbi_image_free(pixels);
    return picture;
}

// valid has to be asked first: waiting on a future without a state is undefined.
static bool IsReading() { return ahead.picture.valid() && ahead.picture.wait_for(std::chrono::seconds(0)) != std::future_status::ready; }

bool Texture::ReadAhead(const std::string& path) {
    if (IsReading()) return false; // whatever it is: to let go of it would mean to wait for it
    if (ahead.path == path) return true;
    ahead = {path, std::async(std::launch::async, [path] { return Read(path); })};
    return false;
}
// Letting go of a future from std::async waits for its thread, so a reading under way ends before
// shutdown goes on.
[[maybe_unused]] static const bool isReadingEnded = (AtShutdown([] { ahead = {}; }), true);

bool Texture::ReadPixels(const std::string& path) {
    // Taking the picture empties ahead, so it is used once; get waits if the thread is still
    // reading.
    Picture picture = !path.empty() && ahead.path == path ? std::exchange(ahead, {}).picture.get() : Read(path);
    if (!picture.width) return false;
    _width = picture.width;
    _height = picture.height;
    _pixels = std::move(picture.pixels);
    _packed = std::move(picture.levels);
    _isChanged = true;
    return true;
}

Texture* ReadTexture(const std::string& path) {
    Texture* texture = Make<Texture>();
    if (texture->ReadPixels(path)) return texture;
    Finish(texture);
    return nullptr;
}
ASSET(Texture, ReadTexture)

Texture* Texture::Load(std::string_view path) {
    Texture* texture = Resources::Load<Texture>(path);
    if (ahead.path == path && !IsReading()) ahead = {}; // it was loaded before, and read in vain
    return texture;
}

Texture* Texture::White() {
    static Ref<Texture> white;
    if (!white) Resources::Add("Texture", "White", (white = Create(1, 1, Color::White)).Get());
    return white.Get();
}

Texture* Texture::Create(int width, int height, Color color) {
    Texture* texture = Make<Texture>();
    texture->Resize(width, height);
    uint32_t bytes = color.ToBytes();
    // Resize has already filled the pixels with zeros, so a colour of 0 needs no loop.
    for (size_t i = 0; bytes && i < texture->_pixels.size(); i += sizeof bytes) std::memcpy(&texture->_pixels[i], &bytes, sizeof bytes);
    return texture;
}

static uint32_t goneCount = 0;
uint32_t Texture::GoneCount() { return goneCount; }

static std::unordered_set<Texture*> sheets; // in the graphics memory

void Texture::LetGoUnseen() {
    for (Texture* sheet : sheets) {
        // Sheets used in this frame or the one before stay.
        if (Time::FrameCount() - sheet->_lastUse <= 1) continue;
        FreeTexture(sheet->_handle, sheet->_context);
        sheet->_context = 0; // as if it was lost
    }
}

Texture::~Texture() {
    sheets.erase(this);
    FreeTexture(_handle, _context);
    ++goneCount;
}

Color Texture::GetPixel(int x, int y) const {
    // Places outside give the nearest pixel of the edge. The pixels must still be here, which they
    // are not for sheets or after an upload without KeepsPixels.
    const uint8_t* p = &_pixels[size_t(Clamp(y, 0, _height - 1) * _width + Clamp(x, 0, _width - 1)) * 4];
    return {float(p[0]) / 255.f, float(p[1]) / 255.f, float(p[2]) / 255.f, float(p[3]) / 255.f};
}

void Texture::SetPixel(int x, int y, Color color) {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return;
    uint32_t bytes = color.ToBytes();
    std::copy_n(reinterpret_cast<uint8_t*>(&bytes), 4, &_pixels[size_t(y * _width + x) * 4]);
}

void Texture::Resize(int width, int height, bool hasPixels) {
    _width = std::max(width, 1);
    _height = std::max(height, 1);
    _pixels.assign(hasPixels ? size_t(_width) * size_t(_height) * 4 : 0, 0);
    _isChanged = true;
}

bool Texture::ReadBack() {
    if (!_handle || _context != GpuContext() || !Screen::IsDrawn()) return false;
    GLint readFrom;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &readFrom);
    GLuint frame;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _handle, 0);
    _pixels.resize(size_t(_width) * size_t(_height) * 4);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, _pixels.data());
    // The framebuffer bound before is put back, or the drawing code would go on reading from a
    // deleted one.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(readFrom));
    glDeleteFramebuffers(1, &frame);
    return true;
}

bool Texture::WritePng(const std::string& path) const {
    stbi_flip_vertically_on_write(true);
    return stbi_write_png(path.c_str(), _width, _height, 4, _pixels.data(), _width * 4) != 0;
}

// What is left of a sheet's levels, by rows of blocks; true when nothing is.
bool Texture::UploadLevels(size_t mostBytes) {
    // A block of 4 x 4 pixels takes 16 bytes and only whole rows of blocks are sent. A level 10
    // wide has 3 blocks or 48 bytes a row, so 100 bytes allow 96: two rows of blocks, 8 rows of
    // pixels. With less than one row allowed it would never get on.
    constexpr int block = 4, blockBytes = 16;
    while (_level < _packed.size()) {
        const std::string& level = _packed[_level];
        int width = std::max(_width >> _level, 1), height = std::max(_height >> _level, 1);
        size_t rowBytes = size_t(width + block - 1) / block * blockBytes, first = size_t(_row / block) * rowBytes;
        size_t bytes = std::min(level.size() - first, mostBytes / rowBytes * rowBytes);
        if (!bytes) return false;
        // The last row of blocks may reach past the picture: at height 10 and _row 8 only 2 rows
        // are left.
        int rows = std::min(int(bytes / rowBytes) * block, height - _row);
        glCompressedTexSubImage2D(GL_TEXTURE_2D, GLint(_level), 0, _row, width, rows, GL_COMPRESSED_RGBA8_ETC2_EAC, GLsizei(bytes),
                                  level.data() + first);
        mostBytes -= bytes;
        _row += rows;
        if (_row == height) ++_level, _row = 0;
    }
    return true;
}

bool Texture::Upload(size_t mostBytes) {
    if (_context != GpuContext()) { // none yet, or it is lost
        // A handle without any data here means that it was uploaded and let go, so the file is
        // read again.
        if (_handle && _pixels.empty() && _packed.empty()) ReadPixels(Path());
        _handle = 0;
        _context = GpuContext();
        _isChanged = true;
    }
    if (!_isChanged) return true;
    bool isNew = !_handle;
    if (isNew) glGenTextures(1, &_handle);
    glBindTexture(GL_TEXTURE_2D, _handle);
    if (!_packed.empty()) {
        if (isNew) {
            // Such storage can be set only once for a handle; later pieces go into the same one.
            glTexStorage2D(GL_TEXTURE_2D, GLsizei(_packed.size()), GL_COMPRESSED_RGBA8_ETC2_EAC, _width, _height);
            _level = 0, _row = 0;
        }
        // _isChanged stays true, so the next call goes on at _level and _row.
        if (!UploadLevels(mostBytes)) return false;
    } else if (_pixels.empty()) { // a camera's, shown about as large as it is
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // The filter set below reads mipmaps; without this limit a texture with one level would be
        // incomplete.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, _width, _height, 0, GL_RGBA, GL_UNSIGNED_BYTE, _pixels.data());
        glGenerateMipmap(GL_TEXTURE_2D);
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    GLint wrap = IsRepeating ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // Swapping gives the memory back, where clear would keep it reserved.
    if (!KeepsPixels) std::vector<uint8_t>().swap(_pixels);
    if (!_packed.empty()) sheets.insert(this);
    _packed.clear();
    _isChanged = false;
    return true;
}

unsigned Texture::Use() {
    _lastUse = Time::FrameCount();
    Upload(SIZE_MAX);
    return _handle;
}
bool Texture::UseAhead() { return Upload(256 * 1024); }

} // namespace Engine
