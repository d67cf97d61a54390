/*
 * Shows how likely each outcome of one reward group's draw is. Show checks its three values, works
 * out the odds once and fills a line for materials and one for every rarity that can come. Hide
 * runs the close callback, so Show stores that before anything can fail.
 */
#include "Game/Gacha/GachaRateInfoView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/UI/CardList.h"

namespace Vantrel {

COMPONENT(GachaRateInfoView)

void GachaRateInfoView::Show(std::function<void()> onClose, const Args& datas) {
    _onClose = std::move(onClose);
    // The window is switched on before the check: Hide returns at once for an inactive one, and a
    // refused call would then never reach _onClose.
    GetObject()->SetActive(true);
    if (datas.size() != 3 || datas[0].As<E_RateSourceType>() != E_RateSourceType::RewardGroupData || !datas[2].Is<std::string>()) {
        Log::Error(Format("[GachaRateInfoView] These chances cannot be shown ({0} values)", int(datas.size())));
        return Hide();
    }
    std::string title = datas[2].As<std::string>();
    GO_GachaTitleFrame->SetActive(!title.empty());
    TMP_GachaName->SetText(title);

    GachaOdds odds = GachaOdds::Of(datas[1].As<int32_t>());
    // Materials get no line when the group is no weapon draw, or when weaponShare is 1 and leaves
    // them 0 percent.
    _rarityForm_Material->GetObject()->SetActive(odds.rates && odds.weaponShare != 1);
    _rarityForm_Material->SetRate(odds.OfMaterials());
    std::vector<E_Rarity> possible;
    for (auto& member : InfoOfEnum<E_Rarity>().members)
        if (odds.Of(E_Rarity(member.number)) > 0) possible.push_back(E_Rarity(member.number));
    ShowCards(_rarityForms, possible, "Gacha/Views/RarityRateForm_Single", _rarityForm_Container->GetObject(),
              [&](RarityRateForm_Single& line, E_Rarity rarity) {
                  line.SetRarity(rarity);
                  line.SetRate(odds.Of(rarity));
              });
    RTF_Window->SetSize({RTF_Window->Width(), RTF_Content->Height() + 156});
    SoundManager::PlaySfx("UI_Open");
}
void GachaRateInfoView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _onClose();
    SoundManager::PlaySfx("UI_Close");
}
void GachaRateInfoView::OnButtonEvent(Button* button) {
    GachaRateInfoView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
