/*
 * Models a character picture as a pooled object. ImageTextPool stands for one character of one
 * theme; its ImageTextModuleOnCanvas objects carry the image, the rectangle of the cell and,
 * optionally, a PunctuationControlModule that moves the picture inside it. SetCharacterType and
 * SetPivot on a glyph only store what its Init reads, so they go first.
 */
#pragma once
#include "Framework/UI/ImageText/ImageTextSetting.h"
#include "Framework/Util/Repository/ObjectPool.h"

namespace Quorvel {

// Places a glyph's picture within its cell.
class PunctuationControlModule : public Engine::Component {
public:
    // A share of the picture's own height, so the shift grows with the font size.
    static constexpr float Y_POS_OFFSET = 0.25f;

    // Must run before the other setters, which use _rtf without a check.
    void Init();
    void Release() { _rtf = nullptr; }
    void SetPivot(Engine::Vector2 pivot);
    void SetSize(Engine::Vector2 size);
    void SetProperYPos(); // a quarter of its height lower

private:
    Engine::Ref<Engine::RectTransform> _rtf;
    FIELDS(PunctuationControlModule, void, _rtf)
};

// One glyph on a canvas.
class ImageTextModuleOnCanvas : public Engine::Component, public IPoolObject {
public:
    void Init();
    void SetSpriteToImage(Engine::Sprite* sprite); // and takes its name
    void SetParent(Engine::RectTransform* parent);
    void SetImageSize(Engine::Vector2 size);
    void SetCharacterType(CharacterType type) { _characterType = type; }
    void SetPivot(Engine::Vector2 pivot) { _pivot = pivot; }
    void SetColor(const Engine::Color& color);
    void ReturnToPool();

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override;
    void OnGet() override;
    void OnReturn() override;
    void OnTerminate() override;

private:
    Engine::Ref<Engine::Image> _imageText;
    Engine::Ref<Engine::RectTransform> _rtf;
    // May be null; the glyph then skips placing its picture and only sizes its cell.
    Engine::Ref<PunctuationControlModule> _punctuationControlModule;
    CharacterType _characterType = CharacterType::None;
    Engine::Vector2 _pivot;
    // Noted by OnGenerate and used by OnReturn; if it is gone, the glyph stays under its current
    // parent.
    Engine::Ref<Engine::SceneObject> _initParent;
    // Not owned. While it is null, ReturnToPool does nothing.
    IPoolBase* _ownPool = nullptr;
    FIELDS(ImageTextModuleOnCanvas, void, _imageText, _rtf, _punctuationControlModule, _characterType, _pivot)
};

// All glyph objects of one character of a theme. A new one is set up like the first ones.
class ImageTextPool : public Engine::Component {
public:
    void Init(); // makes the first ones
    void SetPrefabTarget();
    void SetParent(Engine::SceneObject* parent) { _parent = parent; }
    // Read once by Init, so a later change has no effect on a pool already made.
    void SetCapacity(int count) { _createCount = count; }
    void SetEnumType(CharacterType type) { _enumType = type; }
    CharacterType EumType() const { return _enumType; }
    // Reaches glyphs set up from now on; those already made keep their picture.
    void SetSprite(Engine::Sprite* sprite) { _targetSprite = sprite; }
    Engine::Sprite* GetSprite() const { return _targetSprite.Get(); }
    void SetPivot(Engine::Vector2 pivot) { _pivot = pivot; }
    void SetCharacterType(CharacterType) {}

    ImageTextModuleOnCanvas* Get();
    void Return(ImageTextModuleOnCanvas* glyph);
    void ReturnAll();
    void Clear();
    void Release();

private:
    void SetUp(ImageTextModuleOnCanvas* glyph) const;

    // Needed only until Init has handed it to the ObjectPool, and cleared there.
    Engine::Ref<ImageTextModuleOnCanvas> _prefabTarget;
    // If null at Init, the pool's own node takes this place.
    Engine::Ref<Engine::SceneObject> _parent;
    int _createCount = 0;
    bool _isInit = false;
    CharacterType _enumType = CharacterType::None;
    Engine::Ref<Engine::Sprite> _targetSprite;
    Engine::Vector2 _pivot;
    // Null before Init: Get then logs an error and returns null, while Return, ReturnAll and Clear
    // do nothing.
    std::unique_ptr<ObjectPool<ImageTextModuleOnCanvas>> _pool;
    FIELDS(ImageTextPool, void, _createCount, _enumType, _targetSprite, _pivot)
};

} // namespace Quorvel
