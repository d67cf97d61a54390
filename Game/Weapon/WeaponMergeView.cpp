/*
 * Runs the screen where three weapons of one kind are merged, or all possible threes at once. A
 * tap on a row goes through Select, which changes the base or the materials; RefreshUI then
 * rebuilds the rows, material previews and buttons from that choice. SortWeapons runs only when
 * the base changes, and must come before RefreshUI, which walks the order it leaves behind. A
 * successful merge closes this screen and the weapon screens, then hands the results to an effect
 * view. In the tutorial the arrow is placed again after a change of the choice.
 */
#include "Game/Weapon/WeaponMergeView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/SkillKeyType.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/MergeRewardListView.h"
#include "Game/UI/YesNoPopupView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponMergeFXView.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(WeaponMergeView)

void WeaponMergeView::Init() {
    GetObject()->SetActive(false);
    _baseWeaponPreview->AddClickEvent(this, &WeaponMergeView::OnClickBase);
    _matWeaponPreview_1->AddClickEvent(this, &WeaponMergeView::OnClickMaterial1);
    _matWeaponPreview_2->AddClickEvent(this, &WeaponMergeView::OnClickMaterial2);
    _weaponMergeScrollRect->Init(_weaponMergeFormDatas);
    // One event serves all rows, so a single listener is enough however they are recycled; Release
    // has to take it off again.
    WeaponMergeForm::OnClick.Add(this, &WeaponMergeView::OnClickForm);
}
void WeaponMergeView::Release() {
    for (auto& preview : {_baseWeaponPreview, _matWeaponPreview_1, _matWeaponPreview_2}) preview->RemoveClickEvents();
    _weaponMergeScrollRect->Release();
    WeaponMergeForm::OnClick.Remove(this, &WeaponMergeView::OnClickForm);
}

void WeaponMergeView::Show(std::function<void()> onClose, const Args& datas) {
    SoundManager::PlaySfx("UI_Open");
    GetObject()->SetActive(true);
    _onClose = std::move(onClose);
    ClearBase();
    RefreshUI();
    if (datas.size() == 1 && !datas[0].IsNone())
        for (size_t i = 0; i < _weaponMergeFormDatas.size(); ++i) {
            auto* form = _weaponMergeScrollRect->GetViewItem(int(i)); // none below the edge: the player chooses himself
            if (_weaponMergeFormDatas[i].Status->UniqueId != datas[0].As<int32_t>() || !form) continue;
            OnClickForm(form);
            // OnClickForm can rebuild the very list this loop walks, so the loop must not go on.
            break;
        }
    ShowOnboarding();
}
void WeaponMergeView::Hide() {
    if (!GetObject()->IsActive()) return;
    SoundManager::PlaySfx("UI_Close");
    GetObject()->SetActive(false);
    _onClose();
}

// ---- What is chosen

void WeaponMergeView::ClearBase() {
    // Cleared first, because ShowNextTier and SortWeapons below read it. The materials go too,
    // since they only make sense with a base of their kind.
    _baseWeaponStatus = nullptr;
    _matWeaponStatusList.clear();
    _baseFlight.Stop();
    _baseWeaponPreview->SetVisible(false);
    ShowNextTier();
    SortWeapons();
}
void WeaponMergeView::SetBase(const WeaponMergeForm& form) {
    _baseWeaponStatus = form.Status();
    _matWeaponStatusList.clear();
    _baseWeaponPreview->SetVisible(true);
    _baseWeaponPreview->SetForm(_baseWeaponStatus);
    ShowNextTier();
    // Two flights would set the position of the same preview in every frame, so the older one ends
    // first.
    _baseFlight.Stop();
    _baseFlight = StartRoutine(Co_FlyBase(form.GetObject()->Position()));
    SortWeapons();
}

void WeaponMergeView::OnClickForm(WeaponMergeForm* form) {
    Select(*form);
    SoundManager::PlaySfx("UI_Equip");
}
void WeaponMergeView::Select(WeaponMergeForm& form) {
    // On true the form has already flipped its state, so IsSelect below tells the new choice, not
    // the old one.
    if (!form.TryClickButton(SelectCount(), _mergeOnboarding_CurSelectedWeaponID)) return;
    OwnedWeapon weapon = form.Status();
    if (!form.IsSelect()) {
        if (weapon == _baseWeaponStatus)
            ClearBase();
        else
            std::erase(_matWeaponStatusList, weapon);
    } else if (!_baseWeaponStatus)
        SetBase(form);
    else
        _matWeaponStatusList.push_back(weapon);
    RefreshUI();
    ShowOnboarding();
}
void WeaponMergeView::OnClickBase(Button*) {
    ClearBase();
    SoundManager::PlaySfx("UI_Equip");
    RefreshUI();
    ShowOnboarding();
}
void WeaponMergeView::OnClickMaterial1(Button*) {
    RemoveMaterial(0);
    SoundManager::PlaySfx("UI_Equip");
}
void WeaponMergeView::RemoveMaterial(size_t index) {
    // A tap on an empty material place ends here and changes nothing. Removing the first of two
    // moves the second into its place, as the previews follow the order of the list.
    if (index >= _matWeaponStatusList.size()) return;
    _matWeaponStatusList.erase(_matWeaponStatusList.begin() + long(index));
    RefreshUI();
    ShowOnboarding();
}

Routine WeaponMergeView::Co_FlyBase(Vector3 from) {
    constexpr float duration = 0.2f;
    Vector3 to = RTF_BaseWeapon->GetObject()->Position();
    for (float time = 0; time < duration; time += Time::DeltaTime()) {
        _baseWeaponPreview->GetObject()->SetPosition(Lerp(from, to, time / duration));
        co_await NextFrame();
    }
    // The loop seldom ends exactly on the duration: with frames of 0.06 seconds the last step is
    // at 0.18, or 90 percent of the way, so the end is set here.
    _baseWeaponPreview->GetObject()->SetPosition(to);
}

// ---- What one sees

static bool IsEnough(const OwnedWeapon& weapon) { // to become a better one, if there is any
    return !weapon->IsLock && WeaponForge::IsMergeAble(weapon->WeaponId);
}

void WeaponMergeView::SortWeapons() {
    struct Ranked {
        std::tuple<bool, bool, int64_t, bool, int, int32_t, int64_t, int32_t> rank;
        OwnedWeapon weapon;
    };
    std::vector<Ranked> ranked;
    for (auto& [uniqueId, weapon] : Arsenal::OwnList()) {
        bool goesWithBase = _baseWeaponStatus && weapon->WeaponId == _baseWeaponStatus->WeaponId;
        // This is 1 or 0, not a number of copies. With a base chosen it is 0 for all, since the
        // kind of the base leads then.
        int64_t count = !_baseWeaponStatus && IsEnough(weapon) ? 1 : 0;
        // Smaller ranks come first, so false goes before true, and negated values put the greater
        // first. Without a base, a weapon that can merge has -1 and goes before a rarer one with
        // 0; the highest rarity stays last in either case. Among weapons equal so far, the weapon
        // id gathers each kind, the stronger come first, and the unique id breaks ties, so the
        // order doesn't change by chance.
        ranked.push_back({{weapon->Rarity == WeaponForge::MAX_RARITY, !goesWithBase, -count, weapon->IsLock, -int(weapon->Rarity),
                           weapon->WeaponId, -weapon->DPS(), uniqueId},
                          weapon});
    }
    std::ranges::sort(ranked, {}, &Ranked::rank);
    _sortWeaponStatuses.clear();
    for (Ranked& entry : ranked) _sortWeaponStatuses.push_back(std::move(entry.weapon));
    _weaponMergeScrollRect->SetVerticalNormalizedPosition(1);
}

void WeaponMergeView::RefreshUI() {
    bool isBatchOpen = OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponBatchMerge);
    // Batch merging is offered only while no base is chosen; otherwise the off button takes its
    // place.
    bool canBatch = !_baseWeaponStatus && WeaponForge::IsMergeAble();
    BTN_Batch->GetObject()->SetActive(isBatchOpen && canBatch);
    BTN_Batch_Off->GetObject()->SetActive(isBatchOpen && !canBatch);

    int count = SelectCount();
    _weaponMergeFormDatas.clear();
    for (const OwnedWeapon& weapon : _sortWeaponStatuses) {
        WeaponMergeFormData data{weapon};
        bool goesWithBase = _baseWeaponStatus && weapon->WeaponId == _baseWeaponStatus->WeaponId;
        data.IsSelect = weapon == _baseWeaponStatus || std::ranges::count(_matWeaponStatusList, weapon);
        data.IsMergeAble = count < MERGE_COUNT && (_baseWeaponStatus ? goesWithBase : IsEnough(weapon));
        // With nothing chosen, only the highest rarity is barred. With one or two chosen, every
        // other kind is barred as well. With three, all but those three are barred, so that they
        // can still be taken out again.
        data.IsSelectLock =
            weapon->Rarity == WeaponForge::MAX_RARITY || (count >= MERGE_COUNT ? !data.IsSelect : count > 0 && !goesWithBase);
        _weaponMergeFormDatas.push_back(std::move(data));
    }
    _weaponMergeScrollRect->SetDataList(_weaponMergeFormDatas);

    GO_MergeMats->SetActive(count > 0);
    // ShowMaterial reads the base to fill an empty place, so it must not run without one.
    if (count > 0) {
        ShowMaterial(0, _matWeaponPreview_1.Get(), _matWeaponCanvasGroup_1.Get());
        ShowMaterial(1, _matWeaponPreview_2.Get(), _matWeaponCanvasGroup_2.Get());
    }
    BTN_Merge_On->GetObject()->SetActive(count == MERGE_COUNT);
    BTN_Merge_Off->GetObject()->SetActive(count != MERGE_COUNT);
}
void WeaponMergeView::ShowMaterial(size_t index, WeaponMergePreviewForm* preview, CanvasGroup* group) {
    bool isChosen = index < _matWeaponStatusList.size();
    // An empty place shows the base's kind very faintly at level 0, as a hint at what belongs
    // there.
    group->SetAlpha(isChosen ? 1 : 0.06f);
    if (isChosen)
        preview->SetForm(_matWeaponStatusList[index]);
    else
        preview->SetForm(_baseWeaponStatus->WeaponId, 0, nullptr);
}

void WeaponMergeView::ShowNextTier() {
    auto* row = _baseWeaponStatus ? WeaponData::Get(_baseWeaponStatus->WeaponId) : nullptr;
    // No base, or a base without a next tier, leaves next null: the preview and its texts go, and
    // the request to choose a base comes back.
    auto* next = row ? WeaponData::Get(row->NextTierID) : nullptr;
    _nextTierWeaponPreview->SetVisible(next);
    TMP_New_Name->GetObject()->SetActive(next);
    TMP_New_Desc->GetObject()->SetActive(next);
    TMP_SelectBaseWeapon->GetObject()->SetActive(!next);
    AMT_NextTierOutline->SetBool("On", next);
    if (!next) return;

    int32_t level = _baseWeaponStatus->Level;
    _nextTierWeaponPreview->SetForm(next->id, level, nullptr);
    Color color = SO_ConfigData::Instance()->GetColorByRarity(next->Rarity_Enum);
    TMP_New_Name->SetText(Format("[{0}] <color=#FFFFFF>{1}</color>", next->Rarity_Enum, next->Name));
    TMP_New_Name->SetColor(color);
    AMT_NextTierOutline->GetObject()->GetComponent<Image>()->SetColor(color.WithAlpha(0.45f));

    auto maxLevel = [](E_Rarity rarity) {
        auto* balancing = BalancingData_Rarity::Get(rarity);
        return balancing ? balancing->MaxLevel : 0;
    };
    std::string text = Format("DAMAGE       {0}<color=#1CFF00> > {1}</color>", _baseWeaponStatus->DPS(),
                              WeaponStatus::CalculateDPS(level, next->Rarity_Enum, 0, 0));
    text += Format("\nMAX LEVEL       {0}<color=#1CFF00> > {1}</color>", maxLevel(_baseWeaponStatus->Rarity), maxLevel(next->Rarity_Enum));
    if (next->SkillID_PSV != int(E_SkillKeyType::SK_None)) text += "\n<color=#1CFF00>+NEW WEAPON SKILL!</color>";
    TMP_New_Desc->SetText(text);
}

// ---- Buttons

void WeaponMergeView::OnButtonEvent(Button* button) {
    WeaponMergeView_Base::OnButtonEvent(button);
    auto refuse = [button](const char* text, const Vector3& place, float lift) {
        button->Refuse();
        ViewManager::ShowView<InfoToastView>(nullptr, {text, place, lift});
    };
    if (BTN_BgBlack == button || BTN_Close == button) Hide();
    if (BTN_Merge_Off == button) refuse("Select Weapons to Merge!", GO_MergeToastPos->Position(), 0);
    if (BTN_Merge_On == button) Merge();
    if (BTN_Batch == button || BTN_Batch_Off == button) SoundManager::PlaySfx("UI_Open");
    if (BTN_Batch == button) AskBatchMerge();
    if (BTN_Batch_Off == button) refuse("Nothing to Merge!", BTN_Batch_Off->GetObject()->Position(), 0.3f);
}

void WeaponMergeView::HideScreens() { // also what comes back when this one closes
    Hide();
    ViewManager::HideView<WeaponDetailView>();
    ViewManager::HideView<WeaponManagementView>();
}
static std::vector<ItemFormFillInfo> CardsOf(const WeaponForge::Refunds& refunds) {
    std::vector<ItemFormFillInfo> cards;
    for (auto& [type, amount] : refunds) cards.push_back(ItemFormFillInfo::CreateFillInfo_StackableItem(type, amount));
    return cards;
}

void WeaponMergeView::Merge() {
    // Makes sure that both materials exist before they are indexed below.
    if (SelectCount() != MERGE_COUNT) return;
    int32_t baseId = _baseWeaponStatus->WeaponId, newUniqueId;
    // Taken before the merge, so that the toast can show the change from the old power to the new.
    int64_t power = TotalPowerManager::TotalPower();
    WeaponForge::Refunds refunds;
    if (!WeaponForge::TryMergeWeapons(_baseWeaponStatus->UniqueId, _matWeaponStatusList[0]->UniqueId, _matWeaponStatusList[1]->UniqueId,
                                      newUniqueId, refunds))
        return;
    HideScreens();
    SoundManager::PlaySfx("UI_Open");
    ViewManager::ShowView<WeaponMergeFXView>(nullptr, {baseId, newUniqueId, CardsOf(refunds)});
    // Both values are set after ShowView, because the effect's Show resets
    // IsShowWeaponCompareView. The comparison is asked for only when the new weapon isn't worn but
    // rates better than what is.
    auto* effect = ViewManager::GetView<WeaponMergeFXView>();
    effect->PowerBefore = power;
    effect->IsShowWeaponCompareView = !WeaponSlots::IsEquipped(newUniqueId) && WeaponSlots::CheckWeaponIsBetterThanEquipping(newUniqueId);
}

void WeaponMergeView::AskBatchMerge() {
    bool usesEquipped = false;
    // A single worn weapon among the candidates is enough to ask the player first; without one the
    // merge starts at once.
    for (auto& [weaponId, group] : WeaponForge::GetMergeTargetWeapons_DPSSorted())
        usesEquipped |= std::ranges::any_of(group, [](auto& weapon) { return WeaponSlots::IsEquipped(weapon->UniqueId); });
    auto* popup = ViewManager::GetView<YesNoPopupView>();
    if (!usesEquipped || !popup) return BatchMerge();
    popup->SetTitle("NOTICE");
    popup->SetDesc("The <color=#7EFF0B>EQUIPPED WEAPON</color> will be used as a Merge material. Do you want to proceed?");
    popup->SetButtonText("CONFIRM", "CANCEL");
    popup->SetConfirmCancelEvent([this] { BatchMerge(); });
    ViewManager::ShowView<YesNoPopupView>();
}
void WeaponMergeView::BatchMerge() {
    std::vector<const WeaponData*> rows;
    std::vector<int32_t> newUniqueIds;
    WeaponForge::Refunds refunds;
    // Stored before the merge changes the power. The reward list itself opens later, when the
    // batch effect closes.
    ViewManager::GetView<MergeRewardListView>()->PowerBefore = TotalPowerManager::TotalPower();
    if (!WeaponForge::TryBatchMerge(rows, newUniqueIds, refunds)) return;
    HideScreens();
    auto* screen = ViewManager::GetView<WeaponManagementView>();
    // If a new weapon is already in a slot, the management screen is told to play the effect of
    // that slot.
    for (int32_t uniqueId : newUniqueIds)
        if (int32_t slot; WeaponSlots::CheckWeaponEquipped(uniqueId, slot) && screen) screen->ReservePlayEquipWeaponFX(slot);
    ViewManager::ShowView<BatchWeaponMergeFXView>(nullptr, {rows, newUniqueIds, CardsOf(refunds)});
}

// ---- The tutorial's arrow

Routine WeaponMergeView::Co_ShowOnboarding() {
    // The arrow needs positions on the screen, so they are read a frame after the refresh that may
    // have moved the rows.
    co_await NextFrame();
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    OnBoardingManager::HideUIArrow(); // it points into the screen before
    if (step == E_TutoProgress::BatchMergeWeapon) OnBoardingManager::SetUIArrow(step, BTN_Batch->GetObject()->Position());
    if (step != E_TutoProgress::MergeWeapon) co_return;
    if (SelectCount() == MERGE_COUNT) {
        OnBoardingManager::SetUIArrow(step, BTN_Merge_On->GetObject()->Position());
        co_return;
    }
    auto targets = WeaponForge::GetMergeTargetWeapons_DPSSorted();
    for (size_t i = 0; i < _weaponMergeFormDatas.size(); ++i) { // the first base, then its materials
        auto& data = _weaponMergeFormDatas[i];
        // With no base, the arrow goes to the first unlocked row of a kind that can merge. With a
        // base, it goes to the next unlocked row of that kind not yet chosen; with three chosen,
        // the merge button above has already taken it.
        bool isNext = _baseWeaponStatus ? data.Status->WeaponId == _baseWeaponStatus->WeaponId && !data.IsSelect
                                        : targets.Contains(data.Status->WeaponId);
        if (!isNext || data.Status->IsLock) continue;
        // Select passes this to TryClickButton, which in the merge step takes rows of this kind
        // alone.
        _mergeOnboarding_CurSelectedWeaponID = data.Status->WeaponId;
        OnBoardingManager::SetUIArrow(step, _weaponMergeScrollRect->GetItemPosition(int(i)));
        co_return;
    }
}

} // namespace Vantrel
