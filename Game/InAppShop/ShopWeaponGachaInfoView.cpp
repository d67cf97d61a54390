/*
 * Shows the items of an opening as large cards one by one and then, if there were several,
 * together in a grid. SetData stores the items, builds the grid ahead of time and prices the
 * button for one more; StartGachaAnim then begins at the first card. From there Continue moves
 * _curInfoIndex forward and Skip jumps to the grid, until the last tap plays the acquire effect
 * and calls the callback given to Init. Opening once more goes through the shop and shows
 * ShopGachaView with the new items.
 */
#include "Game/InAppShop/ShopWeaponGachaInfoView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/InAppShop/GachaResultAcquireFXViews.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/CardList.h"

namespace Vantrel {

COMPONENT(ShopWeaponGachaInfoView)

bool ShopWeaponGachaInfoView::CanOpenAgain() const { // not while a new player is led to his first box
    return OnBoardingManager::CurrentStep() != E_TutoProgress::PurchaseShopFirstChest;
}

void ShopWeaponGachaInfoView::SetData(E_BoxType boxType, std::vector<ItemFormFillInfo> itemInfos, int32_t productId, bool isStartByRV) {
    _itemInfos = std::move(itemInfos);
    _boxType = boxType;
    _isStartByRV = isStartByRV;
    // The grid is filled here from _itemInfos, so that PlayResultInfo just has to switch panels.
    SetResultInfos();
    // With several items this button waits for the grid, where PlayResultInfo turns it on.
    BTN_Gacha->GetObject()->SetActive(_itemInfos.size() < 2 && CanOpenAgain());
    BTN_Skip->GetObject()->SetActive(_itemInfos.size() > 1);
    SetGachaBtn(productId);
}
void ShopWeaponGachaInfoView::ReadyForInfo() {
    GetObject()->SetActive(false);
    CLS_WeaponInfo.GO_Self->SetActive(false);
    CLS_Rewards.GO_Self->SetActive(false);
}
void ShopWeaponGachaInfoView::StartGachaAnim() {
    // Init must have set the callback and SetData at least one item: Continue calls the one, and
    // front() below needs the other.
    if (!_onClickResult || _itemInfos.empty())
        return Log::Error("[InAppShop.ShopWeaponGachaInfoView.StartGachaAnim] there is nothing to show");
    _curInfoIndex = 0;
    GetObject()->SetActive(true);
    SetSingleInfo(_itemInfos.front());
    PlaySingleInfo();
}

// ---- The cards

void ShopWeaponGachaInfoView::SetResultInfos() {
    ShowCards(_shopWeaponForms_Result, _itemInfos, PATH_SHOP_WEAPON_FORM, CLS_Rewards.RTF_GridLayout->GetObject(),
              [](ShopWeaponForm& card, const ItemFormFillInfo& item) { card.SetForm(WEAPON_FORM_RATIO, item, false); });
}

// The rarity alone is not enough: a resource card never gets the glow and the great animation.
static bool IsGreat(const ItemFormFillInfo& item) { return item.Type == E_ItemType::Weapon && WeaponAcquireView::IsSplendid(item.Rarity); }

void ShopWeaponGachaInfoView::SetSingleInfo(const ItemFormFillInfo& itemInfo) {
    SoundManager::PlaySfx("UI_Weapon_Success");
    auto& info = CLS_WeaponInfo;
    Color color = SO_ConfigData::Instance()->GetColorByRarity(itemInfo.Rarity);
    info.IMG_Halo->SetColor(color.WithAlpha(0.45f));
    info.IMG_Glow->SetColor(color);
    info.IMG_Glow->GetObject()->SetActive(IsGreat(itemInfo));
    info.GO_Rarity->SetActive(itemInfo.Type == E_ItemType::Weapon);
    if (itemInfo.Type == E_ItemType::Weapon) {
        info.TMP_Title->SetText("Weapon Card");
        if (auto* weapon = DataBase::Get<WeaponData>(itemInfo.ItemId)) {
            info.TMP_Name->SetText(weapon->Name);
            info.TMP_Rarity->SetText(ToText(weapon->Rarity_Enum));
            info.IMG_Rarity->SetColor(SO_ConfigData::Instance()->GetColorByRarity(weapon->Rarity_Enum, true));
        } else
            Log::Error(Format("[InAppShop.ShopWeaponGachaInfoView.SetItemName] itemID={0}를 통해 가져올 수 있는 WeaponData가 없습니다.",
                              itemInfo.ItemId));
    } else if (itemInfo.Type == E_ItemType::StackableItem) {
        info.TMP_Title->SetText("Resource Card");
        if (auto* item = StackableItemData::Get(E_StackableItemType(itemInfo.ItemId))) info.TMP_Name->SetText(item->Name);
    }
    SetSkillInfo(itemInfo);
    info.RTF_NewTag->GetObject()->SetActive(itemInfo.IsNew);
    bool isOnlyOne = _itemInfos.size() == 1;
    // With several items the whole button area stays hidden while single cards are shown, and Skip
    // takes its place.
    GO_GachaBtnArea->SetActive(isOnlyOne);
    BTN_Skip->GetObject()->SetActive(!isOnlyOne);
    // The new tag is suppressed on the card because RTF_NewTag of this view already shows it.
    _shopWeaponForm->SetForm(1, itemInfo, true);
}
void ShopWeaponGachaInfoView::SetSkillInfo(const ItemFormFillInfo& itemInfo) {
    auto& info = CLS_WeaponInfo;
    auto* weapon = itemInfo.Type == E_ItemType::Weapon ? DataBase::Get<WeaponData>(itemInfo.ItemId) : nullptr;
    // Anything without weapon data passes 0, which also replaces the skill left by the card
    // before. Data() is read after this call, since it belongs to the skill just set.
    _skillForm->SetForm(weapon ? weapon->SkillID_PSV : 0);
    const SkillData* skill = weapon ? _skillForm->Data() : nullptr;
    info.CVG_InfoSkill->GetObject()->SetActive(skill);
    // The texts may keep their old values here, as their group was switched off above.
    if (!skill) return;
    info.TMP_SkillName->SetText(skill->Name.empty() ? "None Skill" : skill->Name);
    info.TMP_SkillDesc->SetText(skill->Desc.empty() ? "Don't Have Skill" : skill->Description());
}

void ShopWeaponGachaInfoView::PlaySingleInfo() {
    CLS_WeaponInfo.GO_Self->SetActive(true);
    CLS_Rewards.GO_Self->SetActive(false);
    // Reads the current index, so Continue and StartGachaAnim set it before they come here.
    _anim->Play(IsGreat(_itemInfos[_curInfoIndex]) ? "ShowGreatSingle" : "ShowSingle");
}
void ShopWeaponGachaInfoView::PlayResultInfo() {
    SoundManager::PlaySfx("UI_Show");
    CLS_WeaponInfo.GO_Self->SetActive(false);
    CLS_Rewards.GO_Self->SetActive(true);
    GO_GachaBtnArea->SetActive(true);
    // SetData hid this button when there were several items, so it has to be turned on again here.
    BTN_Gacha->GetObject()->SetActive(CanOpenAgain());
    BTN_Skip->GetObject()->SetActive(false);
    _anim->Play("ShowResult");
}
void ShopWeaponGachaInfoView::PlayResultItemInfoAnim() {
    // The list keeps cards from larger results, and those beyond the present one are inactive and
    // must not play.
    for (auto& form : _shopWeaponForms_Result)
        if (form->GetObject()->IsActive()) form->PlayShowInfo();
}
void ShopWeaponGachaInfoView::OnClipEvent(const ClipEvent& event) {
    // The chain stops at the first Call that returns true, so one event runs at most one of these
    // methods.
    event.Call("OnReveal", this, &ShopWeaponGachaInfoView::OnReveal) ||
        event.Call("PlaySingleItemInfoAnim", this, &ShopWeaponGachaInfoView::PlaySingleItemInfoAnim) ||
        event.Call("PlayResultItemInfoAnim", this, &ShopWeaponGachaInfoView::PlayResultItemInfoAnim);
}

// ---- On, or once more

void ShopWeaponGachaInfoView::OnButtonEvent(Button* button) {
    ShopWeaponGachaInfoView_Base::OnButtonEvent(button);
    if (_itemInfos.empty()) return Log::Error("[InAppShop.ShopWeaponGachaInfoView.OnButtonEvent] _weapons가 null입니다.");
    if (BTN_Continue == button || BTN_Ground == button) Continue();
    if (BTN_Skip == button && _itemInfos.size() > 1) PlayResultInfo();
    if (BTN_Gacha == button) {
        // Shown for the items already on the screen, not for those about to be bought.
        ShowAcquireFX();
        OnClickGacha();
    }
}
void ShopWeaponGachaInfoView::Continue() {
    SoundManager::PlaySfx("UI_Click_Switch");
    // Three items go like this: two taps move the index from 0 to 1 and 2, the third makes it 3
    // and opens the grid, and the fourth finds the result state and ends the view. A single item
    // has no grid, so its first tap ends it.
    if (IsResultState() || _itemInfos.size() == 1) {
        ShowAcquireFX();
        _onClickResult();
    } else if (++_curInfoIndex < _itemInfos.size()) {
        SetSingleInfo(_itemInfos[_curInfoIndex]);
        PlaySingleInfo();
    } else
        PlayResultInfo();
}
void ShopWeaponGachaInfoView::ShowAcquireFX() const {
    // One item and many have separate views, which take a single item and the whole list.
    if (_itemInfos.size() == 1)
        ViewManager::ShowView<GachaSingleResultAcquireFXView>(nullptr, {_itemInfos.front()});
    else
        ViewManager::ShowView<Gacha10ResultAcquireFXView>(nullptr, {_itemInfos});
}

void ShopWeaponGachaInfoView::SetGachaBtn(int32_t productId) {
    const ProductViewData* product = ShopController::Instance().FindProduct(productId);
    // An unknown product leaves the button with the price and ids it had.
    if (!product) return;
    // Whoever started with RV is offered that cost first again; otherwise the stackable one comes
    // first.
    ProductViewData::Cost cost = _isStartByRV ? product->FirstPurchableCost_RVFirst() : product->FirstPurchableCost_StackableFirst();
    bool isVideo = cost.Is(E_ExternalCurrency::Ads), isFree = cost.Is(E_ExternalCurrency::Free);
    IMG_CostIcon->GetObject()->SetActive(!isFree);
    // Both read FREE, but only the video one keeps the icon visible; its button sprite differs as
    // well.
    if (isVideo || isFree) {
        IMG_CostIcon->SetSprite(ShopHelper::GetCostIcon(cost));
        TMP_CostAmount->SetText("FREE");
        TMP_CostAmount->SetColor(SO_ConfigData::Instance()->Color_White);
        BTN_Gacha->GetComponent<Image>()->SetSprite(Resources::Load<Sprite>(isVideo ? "UI/btn_orchid" : "UI/btn_sun"));
    } else
        ShopHelper::ShowCost(cost, IMG_CostIcon.Get(), TMP_CostAmount.Get());
    // Kept for OnClickGacha, and for ShowPrices, which calls this method again with the same
    // product to pick its cost anew.
    _productID = productId;
    _costID = cost._id;
    ShopHelper::CacheCostInfoToBehavior(BTN_Gacha.Get(), productId, cost._id);
}
void ShopWeaponGachaInfoView::OnClickGacha() {
    // Box type and start flag are captured by value, so the callback does not depend on what this
    // view holds by the time the result comes.
    ShopController::Instance().TryPurchase(
        BTN_Gacha.Get(), _productID, _costID, [boxType = _boxType, isStartByRV = _isStartByRV](auto& result) {
            if (!result._success) return;
            SoundManager::PlaySfx("UI_Purchase");
            ViewManager::ShowView<ShopGachaView>(nullptr, {boxType, result._gachaItemInfos, result._cost, result._productID, isStartByRV});
        });
}

void ShopWeaponGachaInfoView::Hide() {
    _curInfoIndex = 0;
    GetObject()->SetActive(false);
    OnboardingSequenceManager::RestartStep();
    OnboardingSequenceManager::MoveToNextStep();
}

} // namespace Vantrel
