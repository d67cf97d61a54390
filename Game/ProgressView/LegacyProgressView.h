/*
 * ProgressView is the front for a background, a label and a bar, and hands each call on to the
 * part concerned. It knows the bar only as ProgressBarBase, so a template can put in the filling
 * or the masking kind without callers noticing. Each kind decides in SetProgress how a share
 * becomes visible, while picture and colour are handled alike in the base.
 */
#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text.h"
#include "Framework/Util/BehaviourBase.h"

// The older bars, which the video offer on the playing field still uses. Templates call them LegacyProgressBar and so on.
namespace Halvet::Legacy {

class ProgressBarBase : public Quorvel::BehaviourBase {
public:
    virtual void SetProgress(float percent) = 0; // 0 to 1
    // The share last set, clamped to 0 to 1, and not what is drawn: on a reversed bar set to 0.25
    // this returns 0.25, while 0.75 of the picture shows.
    float Percent() const { return _percent; }
    Engine::Sprite* Bar() const { return _imgBar->GetSprite(); }
    void SetBar(Engine::Sprite* sprite) { _imgBar->SetSprite(sprite); }
    Engine::Color BarColor() const { return _imgBar->GetColor(); }
    void SetBarColor(const Engine::Color& color) { _imgBar->SetColor(color); }

protected:
    bool _isReverse = false;
    Engine::Ref<Engine::Image> _imgBar;
    float _percent = 0;
    FIELDS(ProgressBarBase, void, _isReverse, _imgBar, _percent)
};

// Fills its picture.
class ProgressBar : public ProgressBarBase {
public:
    void SetProgress(float percent) override;
};

// The side at which the visible part begins; the padding goes on the opposite one.
ENUM(PivotType, Left = 0, Right = 1, Top = 2, Bottom = 3)

// Uncovers its picture from one side, by the paddings of a mask.
class ProgressBar_Mask : public ProgressBarBase {
public:
    void SetProgress(float percent) override;

private:
    // Its size is read only in SetProgress, so after a resize the padding is out of step until the
    // next call.
    Engine::Ref<Engine::RectTransform> _rtfSelf;
    Engine::Ref<Engine::Mask> _rectMask2D;
    PivotType _pivotType = PivotType::Left;
    Engine::Vector4 _padding; // left, bottom, right, top
    FIELDS(ProgressBar_Mask, ProgressBarBase, _rtfSelf, _rectMask2D, _pivotType, _padding)
};

// Only the label is optional. Background and bar are used without a check, so a template has to
// provide both.
class ProgressView : public Quorvel::BehaviourBase {
public:
    Engine::Sprite* BG() const { return _imgBg->GetSprite(); }
    void SetBG(Engine::Sprite* sprite) { _imgBg->SetSprite(sprite); }
    Engine::Sprite* Bar() const { return _progressBar->Bar(); }
    void SetBar(Engine::Sprite* sprite) { _progressBar->SetBar(sprite); }
    Engine::Color BarColor() const { return _progressBar->BarColor(); }
    void SetBarColor(const Engine::Color& color) { _progressBar->SetBarColor(color); }
    float Progress() const { return _progressBar->Percent(); }
    void SetProgress(float progress) { _progressBar->SetProgress(progress); }
    // An empty result can mean an empty label or none at all.
    std::string Text() const { return _tmpText ? _tmpText->GetText() : ""; }
    void SetText(const std::string& text);
    void SetTextActive(bool isActive);
    Engine::RectTransform* rectTransform() const { return _rtfSelf.Get(); }

private:
    Engine::Ref<Engine::RectTransform> _rtfSelf;
    Engine::Ref<Engine::Image> _imgBg;
    Engine::Ref<Engine::Text> _tmpText; // or none
    Engine::Ref<ProgressBarBase> _progressBar;
    FIELDS(ProgressView, void, _rtfSelf, _imgBg, _tmpText, _progressBar)
};

} // namespace Halvet::Legacy
