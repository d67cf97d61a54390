#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Game/Common/IViewBase.h"
#include "LocationNameToastView_Base.h"

namespace Vantrel {

// Names the land that the hero enters, once the camera is with him.
class LocationNameToastView : public LocationNameToastView_Base, public IViewBase {
public:
    static const int32_t ANIM_HASH_SHOW;

    void Init() override { GetObject()->SetActive(false); }
    using IViewBase::Show;
    void Show(int stageIndex);

private:
    Routine Co_Play();

    std::vector<Color> _stageColorList; // from the first stage on
    std::vector<Ref<Sprite>> _stageIconList;
    FIELDS(LocationNameToastView, LocationNameToastView_Base, _stageColorList, _stageIconList)
};

} // namespace Vantrel
