#pragma once
#include "Engine/Canvas/Graphic.h"

namespace Engine {

class Font;

// A look that texts name: styles stand in Assets/UI/Styles.txt. Any other name is a font's letter and a size: "t26", "d40".
struct TextStyle {
    std::string name;
    std::string font = "text";
    float size = 24;
    Color color;
    float outline = 0; // in canvas units; the same once more a little lower
    Color outlineColor{0x17 / 255.f, 0x12 / 255.f, 0x2B / 255.f, 1};
    float lineHeight = 1.3f; // of the size

    static const TextStyle& Find(std::string_view name);
    const Font* GetFont() const; // stays loaded from its first use on

private:
    mutable Ref<Font> _font;
};

ENUM(TextAlign, Center = 0, Left = 1, Right = 2, Top = 3, TopLeft = 4, TopRight = 5, Bottom = 6, BottomLeft = 7, BottomRight = 8)

// A text with its style. It wraps at the width of its rectangle and understands <color=#RRGGBB>, <#RRGGBB>, <size=22>, <b> and their ends.
class Text : public Graphic {
public:
    Text() {
        _receivesTouches = false;
        _color.r = -1; // the style's
    }

    const std::string& GetText() const { return _text; }
    void SetText(std::string text);
    const TextStyle& Style() const;
    void SetStyle(std::string name);
    float FontSize() const; // the style's unless set
    void SetFontSize(float size);
    Color GetColor() const override; // the style's unless set
    void SetOutline(float width, const Color& color);
    TextAlign Align() const { return _align; }
    void SetAlign(TextAlign align);
    void SetWraps(bool wraps);

    Vector2 PreferredSize() const override;                     // of the text as it would wrap now
    Vector2 PreferredSize(float width) const;                   // wrapped at that width; 0: not at all
    float PreferredWidth() const { return PreferredSize(0).x; } // in one line

    void Build(CanvasMesh& mesh, const Rect& rect) override;

private:
    struct Glyphs;
    Glyphs MakeGlyphs(float room, float size) const;
    void Changed();

    std::string _text;
    std::string _style = "text";
    float _size = 0;
    float _outline = -1;
    Color _outlineColor{-1, 0, 0, 1};
    TextAlign _align = TextAlign::Center;
    bool _wraps = true;
    bool _shrinks = false;            // to fit into its rectangle, down to half its size
    mutable float _preferredFor = -1; // the width for which _preferred holds
    mutable Vector2 _preferred;
    FIELDS(Text, Graphic, _text, _style, _size, _outline, _outlineColor, _align, _wraps, _shrinks)
};

} // namespace Engine
