/*
 * Runs the life of pooled glyphs. A configured ImageTextPool makes its ObjectPool in Init and
 * gives it SetUp as the callback that prepares a glyph. A user takes a glyph with Get, then
 * parents and sizes it, and ReturnToPool sends it back to the pool it belongs to.
 */
#include "Framework/UI/ImageText/ImageTextModuleOnCanvas.h"
#include "Engine/Core/Log.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(PunctuationControlModule)
COMPONENT(ImageTextModuleOnCanvas)
COMPONENT(ImageTextPool)

// ---- Where the picture lies

void PunctuationControlModule::Init() { _rtf = RectTransform::Of(GetObject()); }
void PunctuationControlModule::SetPivot(Vector2 pivot) { _rtf->SetPivot(pivot); }
void PunctuationControlModule::SetSize(Vector2 size) {
    _rtf->SetSizeDelta(size);
    // Puts the picture back at its anchor, so a shift by SetProperYPos lasts only if it comes
    // after the size.
    _rtf->SetAnchoredPosition({0, 0});
}
// A height of 100 gives y = -25.
void PunctuationControlModule::SetProperYPos() { _rtf->SetAnchoredPosition({0, -_rtf->Height() * Y_POS_OFFSET}); }

// ---- One glyph

void ImageTextModuleOnCanvas::Init() {
    _rtf = RectTransform::Of(GetObject());
    if (!_punctuationControlModule) return;
    _punctuationControlModule->Init();
    // Comma and period turn about their middle whatever pivot the theme gives; other characters
    // use the theme's.
    bool isMark = _characterType == CharacterType::Comma || _characterType == CharacterType::Period;
    _punctuationControlModule->SetPivot(isMark ? Vector2{0.5f, 0.5f} : _pivot);
}
void ImageTextModuleOnCanvas::SetSpriteToImage(Sprite* sprite) {
    _imageText->SetSprite(sprite);
    if (sprite) GetObject()->SetName(std::string(sprite->Name()));
}
void ImageTextModuleOnCanvas::SetParent(RectTransform* parent) {
    GetObject()->SetParent(parent->GetObject(), false);
    GetObject()->SetLocalScale(1);
}
void ImageTextModuleOnCanvas::SetImageSize(Vector2 size) {
    _rtf->SetSizeDelta(size);
    if (_punctuationControlModule) _punctuationControlModule->SetSize(size);
}
void ImageTextModuleOnCanvas::SetColor(const Color& color) { _imageText->SetColor(color); }
void ImageTextModuleOnCanvas::ReturnToPool() {
    if (_ownPool) _ownPool->Return(this);
}

void ImageTextModuleOnCanvas::OnGenerate() { _initParent = GetObject()->Parent(); }
void ImageTextModuleOnCanvas::OnGet() { GetObject()->SetActive(true); }
void ImageTextModuleOnCanvas::OnReturn() {
    // Leaves the printer's row, so that the row no longer lays this glyph out.
    if (_initParent) GetObject()->SetParent(_initParent.Get(), false);
}
void ImageTextModuleOnCanvas::OnTerminate() {
    _imageText = nullptr;
    _rtf = nullptr;
    _punctuationControlModule = nullptr;
    _initParent = nullptr;
}

// ---- All of one character

void ImageTextPool::SetPrefabTarget() {
    _prefabTarget = Resources::Load<ImageTextModuleOnCanvas>(ImageTextSetting::BaseImageTextPrefabPath());
}

void ImageTextPool::Init() {
    if (_isInit) return;
    // _isInit stays false here, so Init can be called again once a prefab is set.
    if (!_prefabTarget) return Log::Error("BaseObjectPool Init Error, _prefabTarget is null");
    if (!_parent) _parent = GetObject();
    // The callback captures this pool component, which owns the ObjectPool and must stay alive as
    // long as glyphs are made.
    _pool = std::make_unique<ObjectPool<ImageTextModuleOnCanvas>>(
        _prefabTarget.Get(), _parent.Get(), [this](ImageTextModuleOnCanvas* glyph) { SetUp(glyph); }, _createCount);
    _prefabTarget = nullptr;
    _isInit = true;
}
void ImageTextPool::SetUp(ImageTextModuleOnCanvas* glyph) const {
    // Character and pivot come before Init, which reads both to place the picture.
    glyph->SetCharacterType(_enumType);
    glyph->SetPivot(_pivot);
    glyph->Init();
    glyph->SetSpriteToImage(_targetSprite.Get());
}

ImageTextModuleOnCanvas* ImageTextPool::Get() {
    if (_pool) return _pool->Get(true);
    Log::Error("_pool is null");
    return nullptr;
}
void ImageTextPool::Return(ImageTextModuleOnCanvas* glyph) {
    if (_pool) _pool->Return(glyph);
}
void ImageTextPool::ReturnAll() {
    if (_pool) _pool->ReturnAll();
}
void ImageTextPool::Clear() {
    if (_pool) _pool->Clear(false);
}
void ImageTextPool::Release() {
    _parent = nullptr;
    Clear();
}

} // namespace Quorvel
