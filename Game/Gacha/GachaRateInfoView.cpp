#include "Game/Gacha/GachaRateInfoView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

COMPONENT(GachaRateInfoView)

void GachaRateInfoView::Init() {
    while (_rarityForms.size() < InfoOfEnum<E_Rarity>().members.size())
        _rarityForms.push_back(
            ObjectUtil::LoadAndInstantiate<RarityRateForm_Single>("Gacha/Views/RarityRateForm_Single", _rarityForm_Container->GetObject()));
    GetObject()->SetActive(false);
}

void GachaRateInfoView::Show(std::function<void()> onClose, const Args& datas) {
    _onClose = std::move(onClose);
    GetObject()->SetActive(true);
    if (datas.size() != 3 || datas[0].As<E_RateSourceType>() != E_RateSourceType::RewardGroupData || !datas[2].Is<std::string>()) {
        Log::Error(Format("[GachaRateInfoView] These chances cannot be shown ({0} values)", int(datas.size())));
        return Hide();
    }
    std::string title = datas[2].As<std::string>();
    GO_GachaTitleFrame->SetActive(!title.empty());
    TMP_GachaName->SetText(title);

    GachaOdds odds = GachaOdds::Of(datas[1].As<int32_t>());
    _rarityForm_Material->GetObject()->SetActive(odds.rates && odds.weaponShare != 1);
    _rarityForm_Material->SetRate(odds.OfMaterials());
    size_t used = 0;
    for (auto& member : InfoOfEnum<E_Rarity>().members) {
        auto rarity = E_Rarity(member.number);
        if (odds.Of(rarity) <= 0) continue;
        RarityRateForm_Single* line = _rarityForms[used++].Get();
        line->SetRarity(rarity);
        line->SetRate(odds.Of(rarity));
    }
    for (size_t i = 0; i < _rarityForms.size(); ++i) _rarityForms[i]->GetObject()->SetActive(i < used);
    RTF_Window->SetSize({RTF_Window->Width(), RTF_Content->Height() + 156});
    SoundManager::PlaySfx("UI_Open");
}
void GachaRateInfoView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    if (auto onClose = std::exchange(_onClose, nullptr)) onClose();
    SoundManager::PlaySfx("UI_Close");
}
void GachaRateInfoView::OnButtonEvent(Button* button) {
    GachaRateInfoView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
