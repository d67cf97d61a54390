#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text.h"
#include "Framework/Util/BehaviourBase.h"

namespace Halvet {

// A bar that shows a share from 0 to 1. A hidden one is not redrawn until it is set again, or told to.
class ProgressBarBase : public Quorvel::BehaviourBase {
public:
    using Needs = Engine::RectTransform;

    float Progress() const { return _progress; }
    void SetProgress(float progress);
    Engine::Sprite* Sprite() const { return IMG_Image->GetSprite(); }
    void SetSprite(Engine::Sprite* sprite);
    Engine::Color Color() const { return IMG_Image->GetColor(); }
    void SetColor(const Engine::Color& color);

    void Refresh();
    void ForceRefresh() { OnRefresh(); }
    float CalculateFillAmount() const { return _isReverseProgress ? 1 - _progress : _progress; }

protected:
    virtual void OnRefresh() = 0;

    Engine::Ref<Engine::RectTransform> RTF_Self, RTF_Image;
    Engine::Ref<Engine::Image> IMG_Image;
    bool _isReverseProgress = false;
    float _progress = 0;
    FIELDS(ProgressBarBase, void, RTF_Self, RTF_Image, IMG_Image, _isReverseProgress, _progress)
};

// Cuts its picture off.
class ProgressBar_Filled : public ProgressBarBase {
    void OnRefresh() override;
};

ENUM(FillPivotType, Unknown = -1, Left = 0, Right = 1, Top = 2, Bottom = 3)

// Uncovers its picture, which stays whole and still behind a mask.
class ProgressBar_Masked : public ProgressBarBase {
public:
    FillPivotType Pivot() const { return _pivot; }
    void SetPivot(FillPivotType pivot) { _pivot = pivot; }

private:
    void OnRefresh() override;
    Engine::Vector2 CalculateSize() const;

    Engine::Ref<Engine::RectTransform> RTF_Mask;
    FillPivotType _pivot = FillPivotType::Left;
    FIELDS(ProgressBar_Masked, ProgressBarBase, RTF_Mask, _pivot)
};

// A bar with its background and a text.
class ProgressView : public Quorvel::BehaviourBase {
public:
    using Needs = Engine::RectTransform;

    void SetBGSprite(Engine::Sprite* sprite) { IMG_Bg->SetSprite(sprite); }
    void SetBarSprite(Engine::Sprite* sprite) { _progressBar->SetSprite(sprite); }
    void SetBarColor(const Engine::Color& color) { _progressBar->SetColor(color); }
    void SetProgress(float progress) { _progressBar->SetProgress(progress); }
    void SetText(const std::string& text);
    Engine::RectTransform* rectTransform() const { return RTF_Self.Get(); }

private:
    Engine::Ref<Engine::RectTransform> RTF_Self;
    Engine::Ref<Engine::Image> IMG_Bg;
    Engine::Ref<Engine::Text> TMP_Text; // or none
    Engine::Ref<ProgressBarBase> _progressBar;
    FIELDS(ProgressView, void, RTF_Self, IMG_Bg, TMP_Text, _progressBar)
};

} // namespace Halvet
