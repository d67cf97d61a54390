#pragma once
#include "GachaRateInfoView_Base.h"
#include "Game/Common/IViewBase.h"
#include "Game/Gacha/RarityRateForms.h"

namespace Vantrel {

ENUM(E_RateSourceType, Unknown = 0, GachaRateData = 1, RewardGroupData = 2) // what an id of chances names

// What a draw may bring, and how likely. {E_RateSourceType::RewardGroupData, group id, name of the draw}
class GachaRateInfoView : public GachaRateInfoView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    std::vector<Ref<RarityRateForm_Single>> _rarityForms;
    Ref<RarityRateForm_Single> _rarityForm_Material;
    Ref<RectTransform> _rarityForm_Container;
    CloseListeners _onClose;
    FIELDS(GachaRateInfoView, GachaRateInfoView_Base, _rarityForm_Material, _rarityForm_Container)
};

} // namespace Vantrel
