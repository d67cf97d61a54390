#pragma once
#include "Framework/UI/ImageText/ImageTextModuleOnCanvas.h"
#include <map>

namespace Quorvel {

// The pools and pictures of themes, glyph by glyph.
struct ImageTextTables {
    std::map<ImageTextTheme, std::vector<Engine::Ref<ImageTextPool>>> pools;
    std::map<ImageTextTheme, std::vector<Engine::Ref<Engine::Sprite>>> sprites;

    void Add(const ImageTextThemeData& theme, Engine::SceneObject* node, bool initPools = true); // one pool a glyph, below the node
    ImageTextModuleOnCanvas* Get(ImageTextTheme theme, CharacterType glyph, Engine::RectTransform* parent);
    void Release();
};

// The glyphs that all printers share. They survive scene changes.
class ImageTextManager {
public:
    ImageTextManager();
    static ImageTextManager& Instance();
    void Init();
    static void Release(); // the next use builds everything anew

    Engine::Sprite* GetTargetSprite(ImageTextTheme theme, int glyph) const;
    ImageTextModuleOnCanvas* GetImageTextFromObjectPool(ImageTextTheme theme, CharacterType glyph, Engine::RectTransform* parent);
    static Engine::Sprite* GetProperSpriteFromResources(const std::string& path);

private:
    Engine::Ref<Engine::SceneObject> _rootTF;
    bool _isInit = false;
    ImageTextTables _tables;
};

} // namespace Quorvel
