/*
 * Reads a font's glyphs and kerning from a text file and answers questions about them from two
 * maps. The first line that isn't a comment must hold the measures of the sheet, because the later
 * lines need them to bring pixels into ems and texture coordinates. The texture is loaded when
 * somebody asks for it.
 */
#include "Engine/Canvas/Font.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Encoding.h"
#include <algorithm>
#include <sstream>

namespace Engine {

struct FontFile {
    // Written by the tool FontBaker
    static Font* Load(const std::string& path) {
        std::string file = Resources::FindFile(path, {".txt"}), content;
        if (file.empty() || !Resources::ReadFile(file, content)) return nullptr;
        Font* font = Make<Font>();
        std::istringstream lines(content);
        float sheetWidth = 0, sheetHeight = 0, em = 0;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with('#')) continue;
            std::istringstream words(line);
            // The numbers have a decimal point whatever the system's language.
            words.imbue(std::locale::classic());
            if (!sheetWidth) {
                float ascender, descender, spread;
                words >> sheetWidth >> sheetHeight >> spread >> ascender >> descender >> font->_capitals >> em;
                font->_spread = spread;
            } else if (line.starts_with("kern")) {
                std::string word;
                uint64_t left, right;
                float shift;
                words >> word >> left >> right >> shift;
                // The pair in one key: left in the upper 32 bits, right in the lower. Kerning
                // builds the same key to find it.
                font->_kerning[left << 32 | right] = shift;
            } else {
                uint32_t character;
                float x, y, width, height;
                Font::Glyph glyph;
                words >> character >> glyph.advance >> glyph.left >> glyph.top >> x >> y >> width >> height >> glyph.channel;
                glyph.width = width / em;
                glyph.height = height / em;
                // The file counts y from the top, the texture from the bottom: at y 0, 64 of 512
                // pixels reach from 0.875 to 1.
                glyph.uvMin = {x / sheetWidth, 1 - (y + height) / sheetHeight};
                glyph.uvMax = {(x + width) / sheetWidth, 1 - y / sheetHeight};
                font->_glyphs[character] = glyph;
            }
        }
        return font;
    }
};
ASSET(Font, FontFile::Load)

Font* Font::Find(std::string_view name) {
    Font* font = Resources::Load<Font>("Fonts/ui_" + std::string(name));
    if (!font) Log::Error("There is no font \"" + std::string(name) + "\"");
    return font;
}

const Font::Glyph* Font::Get(char32_t character) const {
    auto it = _glyphs.find(character);
    // An empty box, then a question mark; the result is null if the font has neither.
    if (it == _glyphs.end()) it = _glyphs.find(U'\u25A1');
    if (it == _glyphs.end()) it = _glyphs.find(U'?');
    return it == _glyphs.end() ? nullptr : &it->second;
}
bool Font::CanShow(std::string_view text) const {
    // Asks the map and not Get, which would find a substitute.
    return std::ranges::all_of(ToUtf16(text), [this](char16_t c) { return _glyphs.contains(c); });
}
float Font::Kerning(char32_t left, char32_t right) const {
    if (_kerning.empty() || left > 126 || right > 126) return 0;
    auto it = _kerning.find(uint64_t(left) << 32 | right);
    return it == _kerning.end() ? 0 : it->second;
}

Texture* Font::GetTexture() const {
    if (!_texture) {
        _texture = Texture::Load(Path());
        if (_texture) _texture->KeepsPixels = false;
    }
    return _texture.Get();
}

} // namespace Engine
