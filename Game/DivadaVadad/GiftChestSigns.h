#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/RectTransform.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// Fills while the hero stands by a gift chest, over the chest.
class GiftChestCaptureGauge : public BehaviourBase {
public:
    static GiftChestCaptureGauge* Show();
    void Init(float captureTime, SceneObject* chest, std::function<void()> onFull);
    void Release() { Destroy(GetObject()); }
    void Update() override;

private:
    Ref<Image> IMG_Gauge;
    FIELDS(GiftChestCaptureGauge, void, IMG_Gauge)

private:
    Ref<SceneObject> _chest;
    std::function<void()> _onFull;
    float _captureTime = 1, _elapsed = 0;
};

// Marks a gift chest; at the screen's edge, with an arrow, while it is out of sight.
class GiftChestNavigator : public BehaviourBase {
public:
    static GiftChestNavigator* Show();
    void Init(SceneObject* chest) { _chest = chest; }
    void Release() { Destroy(GetObject()); }
    void LateUpdate() override;

private:
    Ref<RectTransform> RTF_Range, RTF_Point, RTF_Arrow;
    FIELDS(GiftChestNavigator, void, RTF_Range, RTF_Point, RTF_Arrow)
    Ref<SceneObject> _chest;
};

} // namespace Vantrel
