#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout.h"
#include "Framework/UI/ImageText/ImageTextManager.h"
#include "Framework/Util/BehaviourBase.h"

namespace Quorvel {

// Marks a theme's node among the pools that a printer brings along.
class ThemeModule : public Engine::Component {
public:
    ImageTextTheme Theme() const { return _theme; }
    void SetTheme(ImageTextTheme theme) { _theme = theme; }

private:
    ImageTextTheme _theme = ImageTextTheme::None;
    FIELDS(ThemeModule, void, _theme)
};

// Shows a number as a row of pictures, one a digit.
class PrintImageText : public BehaviourBase {
public:
    using Needs = Engine::RectTransform;

    void Init();
    void Release();
    void PrintText(int value);
    void PrintText(float value); // with two digits after the point
    void HideText();
    void ChangeAlpha(float alpha);                // stays for later numbers
    void ChangeColor(const Engine::Color& color); // of what is shown now
    Engine::Vector2 GetFontSize(int glyph) const;
    void SetTheme(ImageTextTheme theme) { _theme = theme; }

    void Start() override { Init(); }
    void OnDestroy() override { Release(); }

private:
    static std::vector<CharacterType> Digits(int64_t value, bool needComma);
    void Print(std::vector<CharacterType> glyphs, bool isNegative);
    void InitTables();

    ImageTextTheme _theme = ImageTextTheme::None;
    bool _needComma = false, _needSign = false;
    bool _usingImageTextSettingFontSize = true;
    Engine::Vector2 _fontSize;
    float _spacing = 0;
    Engine::Vector4 _paddingOffset; // left, top, right, bottom
    Engine::LayoutAlign _align = Engine::LayoutAlign::Center;
    Engine::Ref<Engine::SceneObject> _parentOfPools;
    FIELDS(PrintImageText, void, _theme, _needComma, _needSign, _usingImageTextSettingFontSize, _fontSize, _spacing, _paddingOffset, _align,
           _parentOfPools)

    bool _isInit = false;
    Engine::Ref<Engine::RectTransform> _parent;
    Engine::Ref<Engine::RowLayout> _horizontalLayoutGroup;
    Engine::Ref<Engine::CanvasGroup> _canvasGroup;
    std::vector<Engine::Ref<ImageTextModuleOnCanvas>> _list; // on show
    ImageTextTables _ownTables;                              // unless the shared ones serve
};

// Writes a number into pictures that stand in a template, the first digit first.
class PrintImageTextWithFixedImageComponents : public Engine::Component {
public:
    void PrintWithFixedImageComponent(int value);

private:
    std::vector<Engine::Ref<Engine::Image>> _printImages;
    FIELDS(PrintImageTextWithFixedImageComponents, void, _printImages)
};

} // namespace Quorvel
