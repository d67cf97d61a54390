#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Game/Common/IViewBase.h"
#include "LocationOpenFXView_Base.h"

namespace Vantrel {

// Celebrates that the way into a new land is open, and at last that all of it is done.
class LocationOpenFXView : public LocationOpenFXView_Base, public IViewBase {
public:
    static constexpr int BASE_LAYER = 0;
    static constexpr float SHOW_TIME = 3.8f;
    static const int32_t ANIM_HASH_OPEN;

    void Init() override { Hide(); }
    using IViewBase::Show;
    void Show(int stageIndex);
    void ShowTheEnd();
    void Hide() override { GetObject()->SetActive(false); }
    bool IsFinishAnim() const;

private:
    void Open();
    Routine Co_Hide();

    std::vector<Ref<Sprite>> _stageIconList; // from the first stage on
    FIELDS(LocationOpenFXView, LocationOpenFXView_Base, _stageIconList)
};

} // namespace Vantrel
