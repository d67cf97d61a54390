#pragma once
#include "Engine/Canvas/RectTransform.h"
#include <functional>

namespace Quorvel {

class UICullingHelper {
public:
    static void CheckVisibility(const Engine::RectTransform* rect, const Engine::RectTransform* viewport,
                                std::function<void(bool)> callback);
    static bool CalculateVisibility(const Engine::RectTransform* rect, const Engine::RectTransform* viewport); // they overlap
    static Engine::Rect GetWorldRect(const Engine::RectTransform* rect);
};

// Tells when a rectangle comes into sight within a viewport, and when it leaves. It begins as unseen.
class UICuller : public Engine::Component {
public:
    virtual Engine::RectTransform* RTF() = 0;
    virtual Engine::RectTransform* Viewport() = 0;
    virtual void OnChangeVisible(bool visible) = 0;
    virtual void OnLateUpdate() {}

    void ChangeVisible(bool visible);
    void LateUpdate() override;

private:
    bool _isVisible = false;
};

} // namespace Quorvel
