#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Resources/Resources.h"

namespace Quorvel {

ENUM(ImageTextTheme, None = 0, Theme01 = 1, Theme02 = 2, Theme03 = 3)
ENUM(CharacterType, _0 = 0, _1 = 1, _2 = 2, _3 = 3, _4 = 4, _5 = 5, _6 = 6, _7 = 7, _8 = 8, _9 = 9, Comma = 10, Period = 11, Plus = 12,
     Minus = 13, None = 1000)
ENUM(PrefixType, None = 0, Plus = 1, Minus = 2)
ENUM(PunctuationMark, None = 0, Comma = 1, Period = 2)

// One glyph's picture, and how it lies in its cell.
class ImageMetaData {
public:
    const std::string& CharacterImagePath() const { return _characterImagePaths; }
    Engine::Sprite* Sprite() const { return _sprite.Get(); }
    Engine::Vector2 Pivot() const { return _pivot; }
    Engine::Vector2 Size() const { return _size; }

private:
    std::string _characterImagePaths;
    Engine::Ref<Engine::Sprite> _sprite;
    Engine::Vector2 _pivot{0.5f, 0}, _size{100, 100}; // in canvas units
    FIELDS(ImageMetaData, void, _characterImagePaths, _sprite, _pivot, _size)
};

// Its glyphs stand in the order of CharacterType; what is missing at the end has a default place and no picture.
class ImageTextThemeData {
public:
    ImageTextTheme Theme() const { return _theme; }
    int GetImagePathCounts() const { return int(_characterImageMetaDatas.size()); }
    std::string GetProperPath(int index) const { return Has(index) ? _characterImageMetaDatas[size_t(index)].CharacterImagePath() : ""; }
    Engine::Sprite* GetProperSprite(int index) const { return Has(index) ? _characterImageMetaDatas[size_t(index)].Sprite() : nullptr; }
    Engine::Vector2 GetProperPivot(int index) const {
        return Has(index) ? _characterImageMetaDatas[size_t(index)].Pivot() : ImageMetaData().Pivot();
    }
    Engine::Vector2 GetProperSize(int index) const {
        return Has(index) ? _characterImageMetaDatas[size_t(index)].Size() : ImageMetaData().Size();
    }

private:
    bool Has(int index) const { return index >= 0 && index < GetImagePathCounts(); }
    ImageTextTheme _theme = ImageTextTheme::None;
    std::vector<ImageMetaData> _characterImageMetaDatas;
    FIELDS(ImageTextThemeData, void, _theme, _characterImageMetaDatas)
};

// The themes of numbers made of pictures. Entry k describes theme k + 1.
class ImageTextSetting : public Engine::Asset {
public:
    static ImageTextSetting& Instance();                                        // empty when its asset is missing
    static bool SetInnerObjectPool() { return Instance()._setInnerObjectPool; } // each printer has its own glyphs, instead of shared ones
    static const std::string& BaseImageTextPrefabPath() { return Instance()._baseImageTextPrefabPath; }
    static const std::vector<ImageTextThemeData>& ImageTextThemeDatas() { return Instance()._datas; }
    static const ImageTextThemeData* Find(ImageTextTheme theme); // by its place

    bool _setInnerObjectPool = false;

private:
    std::string _baseImageTextPrefabPath;
    std::vector<ImageTextThemeData> _datas;
    FIELDS(ImageTextSetting, Engine::Asset, _setInnerObjectPool, _baseImageTextPrefabPath, _datas)
};

} // namespace Quorvel
