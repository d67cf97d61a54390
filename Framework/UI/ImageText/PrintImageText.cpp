/*
 * Prints numbers as rows of glyph pictures. Init builds the row below the printer and has to
 * succeed, with a theme chosen, before anything can be printed. PrintText turns the magnitude into
 * a list of characters; Print adds the sign, takes glyphs from the printer's own pools or the
 * shared ones, as the settings say, and keeps them in _list until HideText returns them. The
 * variant with fixed images fills pictures that are already in place.
 */
#include "Framework/UI/ImageText/PrintImageText.h"
#include "Engine/Core/Log.h"
#include <algorithm>
#include <cmath>

using namespace Engine;

namespace Quorvel {

COMPONENT(ThemeModule)
COMPONENT(PrintImageText)
COMPONENT(PrintImageTextWithFixedImageComponents)

void PrintImageText::Init() {
    if (_isInit) return;
    auto* own = RectTransform::Of(GetObject());
    // _isInit stays false, so Init can be tried again once the printer is below a canvas.
    if (!own->GetCanvas()) return Log::Error("There is No Parent Canvas, please do canvas setting.");
    _parent = RectTransform::Create("Parent", own);
    _parent->SetSizeDelta({1000, 200});
    _horizontalLayoutGroup = _parent->GetObject()->AddComponent<RowLayout>();
    _horizontalLayoutGroup->SetPadding(_paddingOffset);
    _canvasGroup = _parent->GetObject()->AddComponent<CanvasGroup>();
    _canvasGroup->SetInteractable(false);
    _canvasGroup->SetBlocksTouches(false);
    if (ImageTextSetting::SetInnerObjectPool()) InitTables();
    _isInit = _theme != ImageTextTheme::None;
}

// The printer's own pools: those that its template brings along, then what is missing.
void PrintImageText::InitTables() {
    if (!_parentOfPools) {
        _parentOfPools = GetObject()->Find("ParentOfPools");
        if (!_parentOfPools) _parentOfPools = SceneObject::Create("ParentOfPools", GetObject());
    }
    for (SceneObject* node : _parentOfPools->Children()) {
        auto* theme = node->GetComponent<ThemeModule>();
        if (!theme) continue;
        // A second node of the same theme is passed over, since its pools would be appended behind
        // the first ones and never match their characters.
        if (_ownTables.pools.contains(theme->Theme())) {
            Log::Error("Aleay created theme pool : " + ToText(theme->Theme()));
            continue;
        }
        // The pools must stand in the order of CharacterType, for Get uses the character's number
        // as the index.
        for (ImageTextPool* pool : node->GetComponentsInChildren<ImageTextPool>(true)) {
            pool->Init();
            _ownTables.pools[theme->Theme()].push_back(pool);
            _ownTables.sprites[theme->Theme()].push_back(pool->GetSprite());
        }
    }
    if (_theme == ImageTextTheme::None) return Log::Error("Theme is None");
    const ImageTextThemeData* data = ImageTextSetting::Find(_theme);
    // Builds the theme from the settings only if the template did not bring it along.
    if (data && !_ownTables.pools.contains(_theme)) _ownTables.Add(*data, SceneObject::Create(ToText(_theme), _parentOfPools.Get()));
}

void PrintImageText::Release() {
    // Glyphs go back while their pools still exist.
    HideText();
    _ownTables.Release();
    _isInit = false;
}

// ---- Numbers into glyphs

std::vector<CharacterType> PrintImageText::Digits(int64_t value, bool needComma) {
    std::vector<CharacterType> glyphs; // from the last one on
    int count = 0;
    // Runs at least once, so 0 gives one digit. The comma goes in ahead of the fourth and seventh
    // digit from the right: 1234567 becomes 1,234,567.
    do {
        if (needComma && count && count % 3 == 0) glyphs.push_back(CharacterType::Comma);
        glyphs.push_back(CharacterType(value % 10));
        value /= 10;
        ++count;
    } while (value);
    std::ranges::reverse(glyphs);
    return glyphs;
}

// Widened before abs, because the magnitude of the smallest int does not fit an int.
void PrintImageText::PrintText(int value) { Print(Digits(std::abs(int64_t(value)), _needComma), value < 0); }
void PrintImageText::PrintText(float value) {
    // Rounds the whole number to hundredths before splitting it, so a carry reaches the integer
    // part: 1.999 becomes 200 and prints as 2.00.
    auto hundredths = int64_t(std::nearbyint(std::fabs(double(value)) * 100));
    std::vector<CharacterType> glyphs = Digits(hundredths / 100, _needComma);
    glyphs.insert(glyphs.end(), {CharacterType::Period, CharacterType(hundredths / 10 % 10), CharacterType(hundredths % 10)});
    Print(std::move(glyphs), value < 0);
}

void PrintImageText::Print(std::vector<CharacterType> glyphs, bool isNegative) {
    if (!_isInit) return Log::Error("no init complete");
    if (_theme == ImageTextTheme::None) return Log::Error("Please, Set 'Image Text Theme'");
    HideText();
    _horizontalLayoutGroup->SetAlign(_align);
    _horizontalLayoutGroup->SetSpacing({_spacing, 0});
    // Zero counts as positive and gets a plus. Without _needSign, 5 and -5 look alike.
    if (_needSign) glyphs.insert(glyphs.begin(), isNegative ? CharacterType::Minus : CharacterType::Plus);
    for (CharacterType glyph : glyphs) {
        bool isInner = ImageTextSetting::SetInnerObjectPool();
        auto* object = isInner ? _ownTables.Get(_theme, glyph, _parent.Get())
                               : ImageTextManager::Instance().GetImageTextFromObjectPool(_theme, glyph, _parent.Get());
        // A glyph that the theme lacks is left out and the rest of the number still appears.
        if (!object) continue;
        object->SetImageSize(GetFontSize(int(glyph)));
        _list.push_back(object);
    }
}

void PrintImageText::HideText() {
    for (auto& glyph : _list)
        if (glyph) glyph->ReturnToPool();
    _list.clear();
}
Vector2 PrintImageText::GetFontSize(int glyph) const {
    const ImageTextThemeData* data = ImageTextSetting::Find(_theme);
    // _fontSize also serves when the settings have no entry for the theme.
    return _usingImageTextSettingFontSize && data ? data->GetProperSize(glyph) : _fontSize;
}
void PrintImageText::ChangeAlpha(float alpha) {
    if (_canvasGroup) _canvasGroup->SetAlpha(alpha);
}
void PrintImageText::ChangeColor(const Color& color) {
    for (auto& glyph : _list)
        if (glyph) glyph->SetColor(color);
}

// ---- Pictures that are there already

void PrintImageTextWithFixedImageComponents::PrintWithFixedImageComponent(int value) {
    for (auto& image : _printImages) image->GetObject()->SetActive(false);
    std::string digits = std::to_string(std::abs(int64_t(value)));
    // Fills from the first image on: 42 with four images leaves the last two switched off.
    for (size_t i = 0; i < std::min(digits.size(), _printImages.size()); ++i) {
        _printImages[i]->GetObject()->SetActive(true);
        _printImages[i]->SetSprite(ImageTextManager::Instance().GetTargetSprite(ImageTextTheme::Theme01, digits[i] - '0'));
    }
}

} // namespace Quorvel
