/*
 * Builds and serves pools of glyph objects, one pool and one picture for each entry of a theme.
 * ImageTextTables does the work, both for the shared manager and for printers with pools of their
 * own. The manager fills its tables when constructed, unless the settings give printers their own
 * pools; then it has no root node, its tables stay empty and its lookups yield null.
 */
#include "Framework/UI/ImageText/ImageTextManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"

using namespace Engine;

namespace Quorvel {

// ---- Tables

void ImageTextTables::Add(const ImageTextThemeData& theme, SceneObject* node, bool initPools) {
    auto& ownPools = pools[theme.Theme()];
    auto& ownSprites = sprites[theme.Theme()];
    for (int i = 0; i < theme.GetImagePathCounts(); ++i) {
        Sprite* sprite = ImageTextManager::GetProperSpriteFromResources(theme.GetProperPath(i));
        auto* pool = SceneObject::Create(std::to_string(i), node)->AddComponent<ImageTextPool>();
        // Everything up to SetPivot must come before Init, which sets up the first glyphs from
        // these values.
        pool->SetEnumType(CharacterType(i));
        pool->SetPrefabTarget();
        pool->SetCapacity(5);
        pool->SetSprite(sprite);
        pool->SetPivot(theme.GetProperPivot(i));
        if (initPools) pool->Init();
        ownPools.push_back(pool);
        // A picture that failed to load is still entered, as null, so that the position in both
        // tables remains the number of the character.
        ownSprites.push_back(sprite);
    }
}

ImageTextModuleOnCanvas* ImageTextTables::Get(ImageTextTheme theme, CharacterType glyph, RectTransform* parent) {
    auto found = pools.find(theme);
    if (glyph == CharacterType::None || found == pools.end()) return nullptr;
    // A theme may list fewer glyphs than there are characters: with ten entries it has the digits
    // alone, and Comma, which is 10, ends here.
    if (size_t(glyph) >= found->second.size()) {
        Log::Error("GetImageTextFromObjectPool error, out of length");
        return nullptr;
    }
    ImageTextModuleOnCanvas* object = found->second[size_t(glyph)]->Get();
    if (object) object->SetParent(parent);
    return object;
}

void ImageTextTables::Release() {
    for (auto& [theme, ownPools] : pools)
        for (auto& pool : ownPools)
            if (pool) pool->Release();
    pools.clear();
    sprites.clear();
}

// ---- The shared ones

static PerRun<ImageTextManager> _instance;

ImageTextManager& ImageTextManager::Instance() { return *_instance; }
ImageTextManager::ImageTextManager() {
    if (ImageTextSetting::SetInnerObjectPool()) return;
    _rootTF = SceneObject::Create("ImageTextPools");
    Scene::Keep(_rootTF.Get());
    Init();
}
void ImageTextManager::Init() {
    // Without a root there is nothing to hang the pools on, so a call from outside does nothing
    // when printers own their pools.
    if (_isInit || !_rootTF) return;
    for (const ImageTextThemeData& theme : ImageTextSetting::ImageTextThemeDatas()) {
        if (_tables.pools.contains(theme.Theme())) return Log::Error("aleady in _themePoolTable : " + ToText(theme.Theme()));
        _tables.Add(theme, SceneObject::Create(ToText(theme.Theme()), _rootTF.Get()));
    }
    _isInit = true;
}
void ImageTextManager::Release() {
    if (!_instance) return;
    // The pools are components below _rootTF, so they are released before their nodes are
    // destroyed.
    _instance->_tables.Release();
    Destroy(_instance->_rootTF);
    _instance.Reset();
}

Sprite* ImageTextManager::GetTargetSprite(ImageTextTheme theme, int glyph) const {
    auto found = _tables.sprites.find(theme);
    bool exists = found != _tables.sprites.end() && glyph >= 0 && size_t(glyph) < found->second.size();
    return exists ? found->second[size_t(glyph)].Get() : nullptr;
}
ImageTextModuleOnCanvas* ImageTextManager::GetImageTextFromObjectPool(ImageTextTheme theme, CharacterType glyph, RectTransform* parent) {
    return _tables.Get(theme, glyph, parent);
}
Sprite* ImageTextManager::GetProperSpriteFromResources(const std::string& path) {
    auto* sprite = Resources::Load<Sprite>(path);
    if (!sprite) Log::Error("There is no proper sprite in path : " + path);
    return sprite;
}

} // namespace Quorvel
