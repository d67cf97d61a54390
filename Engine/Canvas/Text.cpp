/*
 * Turns a string into textured rectangles, one for each visible glyph. A style, found by name,
 * supplies font, size and colours unless the text has its own; RichText splits the string into
 * letters with size and colour, and Glyphs::Make sets them into lines. PreferredSize and Build
 * both go through MakeGlyphs, so measured and drawn text break alike for the same width and size.
 * Setters that alter the size go through Changed, the others only redraw.
 */
#include "Engine/Canvas/Text.h"
#include "Engine/Canvas/CanvasMesh.h"
#include "Engine/Canvas/Font.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Statement.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <map>

namespace Engine {

COMPONENT(Text)

// ---- Styles

namespace {

// Find hands out references into this map; they survive later insertions, as a map's nodes don't
// move.
std::map<std::string, TextStyle, std::less<>> styles;

// "heading display 30 FFF1D6 outline 3 17122B": name, font, size, colour, and an outline with its width and colour
void ReadStyles() {
    AtShutdown([] { styles.clear(); });
    // Entered before the file is read: it is the fallback for unknown names, and it keeps the map
    // from being empty, which would have the file read again.
    styles["text"].name = "text";
    auto* file = Resources::Load<TextAsset>("UI/Styles");
    if (!file) return;
    for (const std::string& line : Split(file->text, '\n')) {
        auto words = SplitWords(line);
        if (words.empty()) continue;
        TextStyle style;
        // Four words are the least; after "outline" a width must follow, while its colour may be
        // left out. A bad line is logged and skipped, and a repeated name replaces the earlier
        // style.
        bool isRead = words.size() >= 4 && TryParse(words[2], style.size) && Color::Parse(words[3], style.color);
        if (isRead && words.size() > 4)
            isRead = words[4] == "outline" && words.size() > 5 && TryParse(words[5], style.outline) &&
                     (words.size() < 7 || Color::Parse(words[6], style.outlineColor));
        if (!isRead) {
            Log::Error("UI/Styles.txt: can't read \"" + line + "\"");
            continue;
        }
        style.name = words[0];
        style.font = words[1];
        styles[style.name] = style;
    }
}

// "t26", "d40": a font's letter and a size; "t23o3" has an outline of 3
bool ReadShortStyle(std::string_view name, TextStyle& style) {
    if (name.size() < 2 || (name[0] != 't' && name[0] != 'd')) return false;
    // In "t23o3" the o is at 3, so the size is the 2 characters from 1 on, and the outline what
    // follows the o.
    size_t o = name.find('o');
    if (!TryParse(name.substr(1, o == std::string_view::npos ? o : o - 1), style.size)) return false;
    if (o != std::string_view::npos && !TryParse(name.substr(o + 1), style.outline)) return false;
    style.name = name;
    style.font = name[0] == 't' ? "text" : "display";
    return true;
}

} // namespace

const TextStyle& TextStyle::Find(std::string_view name) {
    if (styles.empty()) ReadStyles();
    auto it = styles.find(name);
    if (it != styles.end()) return it->second;
    TextStyle style;
    if (!ReadShortStyle(name, style)) {
        Log::Error("There is no text style \"" + std::string(name) + "\"");
        style = styles["text"];
    }
    // Stored under the name asked for, so an unknown one is logged once and then found.
    return styles[std::string(name)] = style;
}

const Font* TextStyle::GetFont() const {
    if (!_font) _font = Font::Find(font);
    return _font.Get();
}

// ---- Texts into glyphs

namespace {

struct Letter {
    char32_t character;
    float size;
    Color color;
    bool isColored; // by a tag, else by the text
};

// Reads one UTF-8 character and moves i behind it; i must be inside the text. The lead byte tells
// how many bytes follow: C3 A9 gives 3, then 3 << 6 | 29 = E9 (hex). A sequence cut short ends at
// the first byte that doesn't continue it, so the next character isn't swallowed.
char32_t TakeCharacter(std::string_view text, size_t& i) {
    auto byte = uint8_t(text[i++]);
    int more = byte >= 0xF0 ? 3 : byte >= 0xE0 ? 2 : byte >= 0xC0 ? 1 : 0;
    char32_t c = more ? byte & (0x3F >> more) : byte;
    for (; more > 0 && i < text.size() && (uint8_t(text[i]) & 0xC0) == 0x80; --more) c = c << 6 | (uint8_t(text[i++]) & 0x3F);
    return c;
}

// Tags change colour and size up to their end; what is no tag of ours is text.
class RichText {
public:
    static std::vector<Letter> Read(std::string_view text, float size) {
        RichText rich{size};
        for (size_t i = 0; i < text.size();) {
            // Without a closing ">" or with an unknown tag, the "<" is read as an ordinary letter,
            // as in "a < b".
            if (text[i] == '<')
                if (size_t end = text.find('>', i); end != std::string_view::npos && rich.TakeTag(text.substr(i + 1, end - i - 1))) {
                    i = end + 1;
                    continue;
                }
            char32_t c = TakeCharacter(text, i);
            if (c != '\r') rich._letters.push_back({c, rich._sizes.back(), rich._colors.back(), rich._colors.size() > 1});
        }
        return std::move(rich._letters);
    }

private:
    explicit RichText(float size) : _sizes{size}, _colors{Color::White} {}

    // True means the tag is used up and not shown. A closing tag without an opening one is used up
    // as well, but the lowest entry stays, since Read takes back() for each letter.
    bool TakeTag(std::string_view tag) {
        Color color;
        float size;
        if (tag == "/color") return _colors.size() > 1 ? _colors.pop_back() : void(), true;
        if (tag == "/size") return _sizes.size() > 1 ? _sizes.pop_back() : void(), true;
        if (tag == "b" || tag == "/b") return true; // the fonts are bold
        if (tag == "br") return _letters.push_back({'\n', _sizes.back(), {}, false}), true;
        // Both "<color=#...>" and "<#...>" work; a colour without "#" remains text.
        if (tag.starts_with("color=")) tag.remove_prefix(6);
        if (tag.starts_with('#') && Color::Parse(tag, color)) return _colors.push_back(color), true;
        if (tag.starts_with("size=") && TryParse(tag.substr(5), size)) return _sizes.push_back(size), true;
        return false;
    }

    std::vector<Letter> _letters;
    std::vector<float> _sizes;
    std::vector<Color> _colors;
};

bool IsIdeograph(char32_t c) { return (c >= 0x2E80 && c < 0xA000) || (c >= 0xFF00 && c < 0xFFF0); } // may end a line anywhere

} // namespace

// Each x counts from its line's left end, and a line is a range of indices into placed. Alignment
// comes only in Build.
struct Text::Glyphs {
    struct Placed {
        const Font::Glyph* glyph;
        float x, size;
        Color color;
        bool isColored;
    };
    struct Line {
        size_t first, count;
        float width, size; // of its largest letter
    };
    std::vector<Placed> placed;
    std::vector<Line> lines;
    Vector2 size;

    // Breaks between words where the line would grow wider than `room`, and within a word that is wider alone.
    static Glyphs Make(const Font& font, const std::vector<Letter>& letters, float room, float lineHeight, float emptySize) {
        Glyphs glyphs;
        // start is the current line's first glyph, wordStart the last place where it may break.
        // wordX is the x there, wordInkEnd where the visible part before it ends.
        size_t start = 0, wordStart = 0;
        float x = 0, wordX = 0, inkEnd = 0, wordInkEnd = 0; // blanks at a line's end take no room
        char32_t last = 0;
        // An empty line takes emptySize, so blank lines keep their height. Moves start to the next
        // line, which the calls of moveBack rely on.
        auto endLine = [&](size_t end, float width) {
            Line line{start, end - start, width, 0};
            for (size_t i = start; i < end; ++i) line.size = std::max(line.size, glyphs.placed[i].size);
            if (line.size == 0) line.size = emptySize;
            glyphs.size = {std::max(glyphs.size.x, width), glyphs.size.y + line.size * lineHeight};
            glyphs.lines.push_back(line);
            start = end;
        };
        auto moveBack = [&](size_t from, float by) {
            for (size_t i = from; i < glyphs.placed.size(); ++i) glyphs.placed[i].x -= by;
            x -= by;
            inkEnd -= by;
        };
        for (const Letter& letter : letters) {
            if (letter.character == '\n') {
                endLine(glyphs.placed.size(), inkEnd);
                x = wordX = inkEnd = wordInkEnd = 0;
                wordStart = start;
                last = 0;
                continue;
            }
            const Font::Glyph* glyph = font.Get(letter.character);
            if (!glyph) continue;
            bool isBlank = letter.character == ' ';
            if (last) x += font.Kerning(last, letter.character) * letter.size;
            // The line may break before a blank or an ideograph. Behind a blank the place moves on
            // once more, so the blank stays on the old line and the next word begins at 0.
            if (isBlank || IsIdeograph(letter.character)) wordStart = glyphs.placed.size(), wordX = x, wordInkEnd = inkEnd;
            float end = x + glyph->advance * letter.size;
            glyphs.placed.push_back({glyph, x, letter.size, letter.color, letter.isColored});
            x = end;
            if (!isBlank) inkEnd = end;
            if (isBlank) wordStart = glyphs.placed.size(), wordX = x;
            last = letter.character;

            // With a room of 100, letters 12 wide and a blank of 6, "aaaa bbbb" reaches 102 at the
            // last b: the line ends with width 48, and the b's move back by 54. A word that is
            // alone on its line gives only its last letter to the next, and a single letter stays
            // however wide it is.
            if (room > 0 && !isBlank && end > room + 0.01f) {
                if (wordStart > start) {
                    float by = wordX;
                    endLine(wordStart, wordInkEnd);
                    moveBack(start, by);
                } else if (glyphs.placed.size() - start > 1) {
                    size_t here = glyphs.placed.size() - 1;
                    float by = glyphs.placed[here].x;
                    endLine(here, by);
                    moveBack(start, by);
                }
                wordStart = start;
                wordX = wordInkEnd = 0;
            }
        }
        // A text that ends in a line break gets an empty last line; an empty text has none.
        if (!letters.empty()) endLine(glyphs.placed.size(), inkEnd);
        return glyphs;
    }
};

// ---- The text

void Text::SetText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    Changed();
}
const TextStyle& Text::Style() const { return TextStyle::Find(_style); }
void Text::SetStyle(std::string name) {
    if (name == _style) return;
    _style = std::move(name);
    Changed();
}
float Text::FontSize() const { return _size > 0 ? _size : Style().size; }
void Text::SetFontSize(float size) {
    if (size == _size) return;
    _size = size;
    Changed();
}
// A negative red stands for the style's colour, as a size of 0 does for the style's size.
Color Text::GetColor() const { return _color.r < 0 ? Style().color : _color; }
void Text::SetOutline(float width, const Color& color) {
    _outline = width;
    _outlineColor = color;
    Redraw();
}
void Text::SetAlign(TextAlign align) {
    _align = align;
    Redraw();
}
void Text::SetWraps(bool wraps) {
    _wraps = wraps;
    Changed();
}
void Text::Changed() {
    // No width is -1, whereas 0 is a real key: it asks for the size without wrapping.
    _preferredFor = -1;
    Redraw();
    RectTransform::SizesChanged();
}

Text::Glyphs Text::MakeGlyphs(float room, float size) const {
    const Font* font = Style().GetFont();
    if (!font) return {};
    return Glyphs::Make(*font, RichText::Read(_text, size), room, Style().lineHeight, size);
}

Vector2 Text::PreferredSize(float width) const {
    if (_preferredFor != width) {
        _preferredFor = width;
        _preferred = MakeGlyphs(width, FontSize()).size;
        // Rounded up to eighths, 100.03 becomes 100.125; a hair less room could break the last
        // word off.
        _preferred.x = std::ceil(_preferred.x * 8) / 8; // so that it fits into what it asked for
    }
    return _preferred;
}
Vector2 Text::PreferredSize() const {
    RectTransform* rect = GetRectTransform();
    // A rectangle that fits its width takes it from this text, so asking for that width here would
    // go round in a circle.
    return PreferredSize(_wraps && !rect->FitsWidth() ? rect->Width() : 0);
}

void Text::Build(CanvasMesh& mesh, const Rect& rect) {
    const TextStyle& style = Style();
    const Font* font = style.GetFont();
    if (!font || _text.empty()) return;

    float size = FontSize(), room = _wraps ? rect.width : 0;
    Glyphs glyphs = MakeGlyphs(room, size);
    // Shrinks by 5% a step, at most to half: 30, 28.5, 27.1 and so on down to 15. Each step breaks
    // the lines anew, as smaller letters may need fewer of them.
    if (_shrinks)
        for (float least = size / 2; size > least && (glyphs.size.x > rect.width + 0.1f || glyphs.size.y > rect.height + 0.1f);)
            glyphs = MakeGlyphs(room, size = std::max(least, size * 0.95f));

    int align = int(_align);
    // The values form a grid of centre, left and right by middle, top and bottom: 5 is right (1)
    // and top (0).
    float alignX = align == 1 || align == 4 || align == 7 ? 0 : align == 2 || align == 5 || align == 8 ? 1 : 0.5f;
    float alignY = align >= 6 ? 1 : align >= 3 ? 0 : 0.5f; // from the top
    Vector2 corner{rect.x, rect.y + rect.height - (rect.height - glyphs.size.y) * alignY};

    float outline = _outline >= 0 ? _outline : style.outline;
    uint32_t color = GetColor().ToBytes();
    // The outline takes the text's alpha, so both fade together.
    uint32_t outlineColor = (_outlineColor.r < 0 ? style.outlineColor : _outlineColor).WithAlpha(GetColor().a).ToBytes();
    Texture* texture = font->GetTexture();
    auto draw = [&](float drop, float width, bool isFace) {
        float top = corner.y - drop;
        for (const Glyphs::Line& line : glyphs.lines) {
            float height = line.size * style.lineHeight;
            // Centres the capitals in the line: at a height of 36 and capitals 21 high the
            // baseline lies 28.5 below the top, with 7.5 free above and below.
            float baseline = top - (height + font->Capitals() * line.size) / 2;
            float left = corner.x + (rect.width - line.width) * alignX;
            for (size_t i = line.first; i < line.first + line.count; ++i) {
                const Glyphs::Placed& p = glyphs.placed[i];
                if (p.glyph->width == 0) continue;
                Vector2 upperLeft{left + p.x + p.glyph->left * p.size, baseline + p.glyph->top * p.size};
                Vector2 min{upperLeft.x, upperLeft.y - p.glyph->height * p.size}, max{upperLeft.x + p.glyph->width * p.size, upperLeft.y};
                // The outline's width as a part of what the font's distances cover. It lowers the
                // edge value passed on below from 128, the letter's own edge, to 64 at 0.5; the
                // clamp keeps it above 0.
                float distance = width / p.size / font->Spread(); // 1 where the font's distances end
                uint32_t own = !isFace ? outlineColor : p.isColored ? p.color.WithAlpha(p.color.a * GetColor().a).ToBytes() : color;
                mesh.AddRect(min, max, p.glyph->uvMin, p.glyph->uvMax, own, texture,
                             CanvasMesh::Look(int(CanvasMesh::Look::Glyph) + p.glyph->channel),
                             uint8_t(128 - Clamp(distance, 0.f, 0.93f) * 128));
            }
            top -= height;
        }
    };
    // Outlines of the whole text come before the faces, so that no letter's outline covers its
    // neighbour. The first pass lies lower, by 2.1 for a width of 3, and thickens the bottom edge.
    if (outline > 0) {
        draw(outline * 0.7f, outline, false);
        draw(0, outline, false);
    }
    draw(0, 0, true);
}

} // namespace Engine
