/*
 * Splits a toast into static calls, a view that holds the canvas and the alignment, and an item
 * view that animates the message. The settings asset is read when the view is set up, so later
 * changes to it don't reach a view that already exists.
 */
#pragma once
#include "Engine/Canvas/Widgets.h"
#include "Engine/Resources/Resources.h"
#include <functional>
#include <optional>

namespace Quorvel {

// How toasts look, beside their template.
class SimpleToastMessageSettings : public Engine::Asset {
public:
    Engine::Sprite* BgSprite() const { return _bgSprite.Get(); }
    Engine::Color BgColor() const { return _bgColor; }
    Engine::Vector2 PositionOffset() const { return _posOffset; }
    const std::string& FontAsset() const { return _fontAsset; }
    int SortingOrder() const { return _sortingOrder; }

private:
    Engine::Ref<Engine::Sprite> _bgSprite; // none: the template's
    Engine::Color _bgColor{0, 0, 0, 0.5f};
    // Added to the template's position, not put in its place.
    Engine::Vector2 _posOffset;
    std::string _fontAsset; // a text style; empty: the template's
    int _sortingOrder = 20;
    FIELDS(SimpleToastMessageSettings, Engine::Asset, _bgSprite, _bgColor, _posOffset, _fontAsset, _sortingOrder)
};

// A notice that slides into view, stays for two seconds and goes on upwards. A new one takes the place of the last.
class SimpleToastMessage {
public:
    // An empty message is ignored, along with its callback.
    static void Show(const std::string& message, std::function<void()> doneCallback = nullptr);
    // Stays in force for later toasts, as one item view serves them all.
    static void SetFont(const std::string& style);

private:
    static void Init();
};

class SimpleToastMessageItemView : public Engine::Component {
public:
    void Init(Engine::Sprite* sprite, const Engine::Color& color, const std::string& font);
    void Show(const std::string& message, std::function<void()> doneCallback);
    void SetFont(const std::string& style);

private:
    Engine::Routine Co_Show(std::function<void()> doneCallback);

    Engine::Ref<Engine::Image> _imageBg;
    Engine::Ref<Engine::Text> _tmpMessage;
    Engine::Ref<Engine::CanvasGroup> _canvasGroup;
    // Maps the share of a slide's time to the share of its way; it shapes the movement, while the
    // alpha runs evenly.
    Engine::Curve _curve;
    Engine::Ref<Engine::RectTransform> _rtfSelf;
    Engine::RoutineHandle _coShow;
    FIELDS(SimpleToastMessageItemView, void, _imageBg, _tmpMessage, _canvasGroup, _curve, _rtfSelf)
};

class SimpleToastMessageView : public Engine::Component {
public:
    void Init(const SimpleToastMessageSettings& settings);
    void SetSortingOrder(int order);
    SimpleToastMessageItemView* ItemView() const { return _itemView.Get(); }

private:
    Engine::Ref<Engine::RectTransform> _rtfAlign;
    Engine::Ref<SimpleToastMessageItemView> _itemView;
    Engine::Ref<Engine::Canvas> _canvas;
    // Empty until the first Init, so that a position of 0 isn't taken for unset.
    std::optional<Engine::Vector2> _orgAlignPos;
    FIELDS(SimpleToastMessageView, void, _rtfAlign, _itemView, _canvas)
};

} // namespace Quorvel
