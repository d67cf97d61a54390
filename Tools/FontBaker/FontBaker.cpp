// Makes the fonts' distance fields.
//
//   FontBaker characters <file> <folders ...>              all characters beyond the plain Latin ones that the folders' texts use
//   FontBaker font <name> <characters> <folder> <font files ...>   <name>.png and <name>.txt; a later file fills in what the first lacks
//
// Four glyphs lie on top of each other, one in each colour of the picture. 128 is the glyph's edge, more is inside.
#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <ft2build.h>
#include <iostream>
#include <set>
#include <sstream>
#include <vector>
#include FT_FREETYPE_H
#include FT_MODULE_H
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

namespace fs = std::filesystem;

namespace {

// Works in two steps that share a list of character numbers. WriteCharacters gathers the
// characters from the folders' texts and rewrites the list only if it changed. BakeFont opens the
// fonts, adds plain Latin and then the listed characters to a Baker, and has it write the picture
// and its table. Within the Baker the fonts must be open before Add, and all glyphs added before
// Write, which packs them first and then copies their distances to the places found.
constexpr int EmSize = 56; // pixels; texts are drawn at a third to twice of it
constexpr int Spread = 10; // how far around a glyph distances are known: outlines are up to a sixth of the size
constexpr int SheetWidth = 1000; // no power of two, as with most drawings' sheets: a driver may compile the canvas's shader anew for one

// A file that cannot be opened reads as empty.
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Reads UTF-8; what is broken is left out.
void Collect(const std::string& text, std::set<char32_t>& characters) {
    for (size_t i = 0; i < text.size();) {
        auto byte = uint8_t(text[i++]);
        int more = byte >= 0xF0 ? 3 : byte >= 0xE0 ? 2 : byte >= 0xC0 ? 1 : 0;
        // Keeps the payload bits of the first byte. E2 82 AC: more is 2 and the mask 0x0F, so c
        // goes from 2 to 0x82 to 0x20AC.
        char32_t c = more ? byte & (0x3F >> more) : byte;
        // A byte that does not continue the character is not consumed, so reading resumes with it;
        // more then stays above 0 and the unfinished character is dropped.
        for (; more > 0 && i < text.size() && (uint8_t(text[i]) & 0xC0) == 0x80; --more) c = c << 6 | (uint8_t(text[i++]) & 0x3F);
        if (c >= 0xA0 && more == 0) characters.insert(c);
    }
}

int WriteCharacters(const fs::path& target, const std::vector<fs::path>& folders) {
    static const std::set<std::string> texts{".xml", ".json", ".txt", ".cpp", ".h"};
    std::set<char32_t> characters;
    for (const fs::path& folder : folders)
        for (auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && texts.contains(entry.path().extension())) Collect(ReadFile(entry.path()), characters);
    std::ostringstream list;
    for (char32_t c : characters) list << uint32_t(c) << '\n';
    // An empty list equals what a missing file reads as, so the check for existence makes sure
    // that the file is written the first time.
    if (ReadFile(target) == list.str() && fs::exists(target)) return 0; // nothing new: the fonts stay as they are
    std::ofstream(target) << list.str();
    return 0;
}

// Characters that may rightly have no outline; Add takes any other without one as missing from the
// font.
bool IsBlank(char32_t c) { return c == ' ' || c == 0xA0 || (c >= 0x2000 && c <= 0x200F) || c == 0x3000 || c == 0xFEFF; }

// left and top include the margin of Spread pixels. distances holds width * height bytes without
// padding; Pack sets x, y and channel. A blank keeps a width of 0 and takes no room in the sheet.
struct Glyph {
    char32_t character;
    float advance = 0, left = 0, top = 0; // in ems, from the baseline
    int width = 0, height = 0, x = 0, y = 0, channel = 0;
    std::vector<uint8_t> distances;
};

class Baker {
public:
    Baker() {
        FT_Init_FreeType(&_library);
        FT_Int spread = Spread;
        // Add makes the distances from a rendered bitmap, which is the work of FreeType's "bsdf"
        // renderer, so the spread is set there. Write reports the same Spread in the table.
        FT_Property_Set(_library, "bsdf", "spread", &spread);
    }
    bool Open(const char* file) {
        FT_Face face;
        if (FT_New_Face(_library, file, 0, &face)) return false;
        FT_Set_Pixel_Sizes(face, EmSize, EmSize);
        _faces.push_back(face);
        return true;
    }
    void Add(char32_t character) {
        // The fonts are tried in the order they were opened, and the first that has the character
        // supplies it. If none does, no glyph is added.
        for (FT_Face face : _faces) {
            FT_UInt index = FT_Get_Char_Index(face, character);
            if (!index || FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING)) continue;
            FT_GlyphSlot slot = face->glyph;
            if (!slot->outline.n_points && !IsBlank(character)) continue; // some fonts know letters that they never drew
            Glyph& glyph = _glyphs.emplace_back();
            glyph.character = character;
            // The advance comes in 65536ths of a pixel: 1835008 is 28 pixels, or half an em.
            glyph.advance = float(slot->linearHoriAdvance) / 65536 / EmSize;
            // The glyph is in the list by now, so a blank, or one that fails to render, still
            // keeps its advance. The plain rendering must come first: the distances are computed
            // from it.
            if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || !slot->bitmap.width) return;
            if (FT_Render_Glyph(slot, FT_RENDER_MODE_SDF)) return;
            glyph.left = float(slot->bitmap_left) / EmSize;
            glyph.top = float(slot->bitmap_top) / EmSize;
            glyph.width = int(slot->bitmap.width);
            glyph.height = int(slot->bitmap.rows);
            for (int row = 0; row < glyph.height; ++row) {
                // Rows may be padded, so pitch and not width leads to the next one.
                const uint8_t* line = slot->bitmap.buffer + row * slot->bitmap.pitch;
                glyph.distances.insert(glyph.distances.end(), line, line + glyph.width);
            }
            return;
        }
    }
    bool Write(const fs::path& folder, const std::string& name) {
        int height = Pack();
        // Starts at 0, the farthest outside, so gaps between glyphs read as empty.
        std::vector<uint8_t> pixels(size_t(SheetWidth) * height * 4);
        for (const Glyph& g : _glyphs)
            for (int row = 0; row < g.height; ++row)
                for (int column = 0; column < g.width; ++column)
                    pixels[(size_t(g.y + row) * SheetWidth + g.x + column) * 4 + g.channel] = g.distances[row * g.width + column];
        fs::create_directories(folder);
        std::ofstream list(folder / (name + ".txt"));
        FT_Face face = _faces[0];
        float em = face->units_per_EM;
        float capitals = 0.7f;
        // The height of H without the margin; .7 stands if there is no H.
        for (const Glyph& g : _glyphs)
            if (g.character == 'H') capitals = g.top - float(Spread) / EmSize;
        list << "# sheet width height  spread (ems)  ascender descender capitals (ems)  pixels of an em\n"
             << SheetWidth << ' ' << height << ' ' << float(Spread) / EmSize << ' ' << face->ascender / em << ' ' << face->descender / em
             << ' ' << capitals << ' ' << EmSize << "\n# character  advance left top (ems)  x y width height (pixels) channel\n";
        for (const Glyph& g : _glyphs)
            list << uint32_t(g.character) << ' ' << g.advance << ' ' << g.left << ' ' << g.top << ' ' << g.x << ' ' << g.y << ' ' << g.width
                 << ' ' << g.height << ' ' << g.channel << '\n';
        WriteKerning(list);
        return stbi_write_png((folder / (name + ".png")).c_str(), SheetWidth, height, 4, pixels.data(), SheetWidth * 4) && list;
    }

private:
    // Lines of glyphs, the highest first; each next one goes into the channel that is filled least.
    int Pack() {
        std::vector<Glyph*> order;
        for (Glyph& glyph : _glyphs)
            if (glyph.width) order.push_back(&glyph);
        // Equal heights are ordered by address, which is their order in _glyphs, so the same input
        // packs the same way. The pointers hold as long as _glyphs does not grow.
        std::ranges::sort(order, [](Glyph* a, Glyph* b) { return std::pair(-a->height, a) < std::pair(-b->height, b); });
        struct Channel {
            int x = 1, y = 1, lineHeight = 0;
        };
        std::array<Channel, 4> channels;
        for (Glyph* glyph : order) {
            // The first four glyphs all land at (1, 1), one in each channel. If the first is 40
            // wide, its channel goes on at x = 42.
            auto least = std::ranges::min_element(channels, {}, [](const Channel& c) { return std::pair(c.y, c.x); });
            Channel& c = *least;
            // A full line ends below its highest glyph, one pixel apart, so that neighbours do not
            // bleed into each other when sampled.
            if (c.x + glyph->width + 1 > SheetWidth) c = {1, c.y + c.lineHeight + 1, 0};
            glyph->x = c.x, glyph->y = c.y, glyph->channel = int(least - channels.begin());
            c.x += glyph->width + 1;
            c.lineHeight = std::max(c.lineHeight, glyph->height);
        }
        int height = 0;
        for (const Channel& c : channels) height = std::max(height, c.y + c.lineHeight + 1);
        // Rounded up to a multiple of 4: 413 becomes 416.
        return (height + 3) / 4 * 4;
    }
    void WriteKerning(std::ostream& list) const {
        FT_Face face = _faces[0];
        if (!FT_HAS_KERNING(face)) return;
        list << "# kerning: left right (ems)\n";
        for (const Glyph& a : _glyphs)
            for (const Glyph& b : _glyphs) {
                if (a.character >= 127 || b.character >= 127) continue;
                FT_Vector shift{};
                // Unscaled shifts are in font units, so -100 in a font of 1000 units gives -.1 em.
                // Pairs without a shift are not listed.
                FT_Get_Kerning(face, FT_Get_Char_Index(face, a.character), FT_Get_Char_Index(face, b.character), FT_KERNING_UNSCALED,
                               &shift);
                if (shift.x)
                    list << "kern " << uint32_t(a.character) << ' ' << uint32_t(b.character) << ' ' << float(shift.x) / face->units_per_EM
                         << '\n';
            }
    }

    FT_Library _library = nullptr;
    std::vector<FT_Face> _faces;
    std::vector<Glyph> _glyphs;
};

int BakeFont(const std::string& name, const fs::path& characters, const fs::path& folder, const std::vector<fs::path>& files) {
    Baker baker;
    for (const fs::path& file : files)
        if (!baker.Open(file.c_str())) return std::cerr << file.string() << ": error: no such font\n", 1;
    for (char32_t c = ' '; c < 127; ++c) baker.Add(c);
    std::ifstream list(characters);
    for (uint32_t c; list >> c;) baker.Add(c);
    return baker.Write(folder, name) ? 0 : 1;
}

} // namespace

// The minimum keeps the range valid with fewer than three arguments. A font needs more than two in
// rest, so the Baker gets at least one file.
int main(int count, char** arguments) {
    std::vector<fs::path> rest(arguments + std::min(count, 3), arguments + count);
    std::string what = count > 1 ? arguments[1] : "";
    if (what == "characters" && rest.size() > 0) return WriteCharacters(arguments[2], rest);
    if (what == "font" && rest.size() > 2) return BakeFont(arguments[2], rest[0], rest[1], {rest.begin() + 2, rest.end()});
    std::cerr << "usage: FontBaker characters <file> <folders ...> | font <name> <characters> <folder> <font files ...>\n";
    return 2;
}
