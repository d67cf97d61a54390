#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Game/Common/IViewBase.h"
#include "LocationNameToastView_Base.h"
#include <map>

namespace Vantrel {

// Names the land that the hero enters; in passing, when he was there a short while ago or comes home.
class LocationNameToastView : public LocationNameToastView_Base, public IViewBase {
public:
    static const int32_t ANIM_HASH_SHOW;

    void Init() override { GetObject()->SetActive(false); }
    using IViewBase::Show;
    void Show(int stageIndex);
    void Leave(); // he goes elsewhere before it was read

private:
    std::vector<Color> _stageColorList; // from the first stage on
    std::vector<Ref<Sprite>> _stageIconList;
    Ref<RectTransform> _place, _placeAgain;
    FIELDS(LocationNameToastView, LocationNameToastView_Base, _stageColorList, _stageIconList, _place, _placeAgain)
    int _stage = 0;                // that was named last
    std::map<int, double> _leftAt; // by stage
};

} // namespace Vantrel
