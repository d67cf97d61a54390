/*
 * Builds a row of level emblems and shows the rewards of the selected one. Init makes an emblem
 * for level 1 and one for each level with rewards. Show then picks the last one reached, and its
 * OnSelected event leads to OnSelectItem, which clears the others and fills the reward forms. Taps
 * take the same way through Select.
 */
#include "Game/UserCurrency/PlayerLevelPathView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(RewardForm_Path)
COMPONENT(LevelEmblemView_Path)
COMPONENT(PlayerLevelPathView)

void RewardForm_Path::SetForm(E_StackableItemType stackableItemType, int32_t amount, bool isChecked) {
    GetObject()->SetActive(true);
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(stackableItemType));
    TMP_Amount->SetText("X" + Exrensions::To1000KFormat(amount));
    IMG_Check->GetObject()->SetActive(isChecked);
}

// ---- A level

void LevelEmblemView_Path::SetForm(int32_t level) {
    _level = level;
    const LevelUpRewardData::Datas* rows = nullptr;
    // Level 1 is the start of the path and has no rewards to look up.
    if (level != 1) {
        if (!LevelUpRewardData::TryGetDatas(level, rows))
            return Log::Error(Format("[LevelUpRewardData] 레벨에 대응하는 보상이 없습니다. level={0}", level));
        _datas = *rows;
    }
    TMP_Level->SetText(std::to_string(level));
    RTF_Contents->GetObject()->SetLocalScale(IsBigReward() ? 1 : 0.75f);
    IMG_BigReward->GetObject()->SetActive(IsBigReward());
    RTF_Arrow->GetObject()->SetActive(level != LevelUpRewardData::FinalLevel());
    RefreshEmblemEnable(false);
}
// Reaching the level is enough here; the claims that PlayerLevel saves are not asked.
bool LevelEmblemView_Path::IsClaimedReward() const { return PlayerLevel::Level() >= _level; }

void LevelEmblemView_Path::RefreshEmblemEnable(bool isSelected) {
    constexpr Color start(0.56f, 0.47f, 0.88f, 1), ahead(1, 0.69f, 0.18f, 1), past(0.5f, 0.5f, 0.5f, 1);
    _isSelected = isSelected;
    bool isFirst = _level == 1, isClaimed = IsClaimedReward();
    IMG_Highlight->GetObject()->SetActive(isSelected);
    IMG_Check->GetObject()->SetActive(isClaimed && !isFirst);
    // A reached emblem turns grey only while it is not selected; selected, it has the same colour
    // as those ahead.
    IMG_Frame->SetColor(isFirst ? start : isClaimed && !isSelected ? past : ahead);
    // Shown once the following reward level is reached too. With rewards at 3, 5 and 10 and a
    // player at level 6, it is on for 3 and off for 5.
    IMG_Done->GetObject()->SetActive(PlayerLevel::Level() >= LevelUpRewardData::GetNextLevel(_level));
}
void LevelEmblemView_Path::Select() {
    // Level 1 has nothing to show, and an emblem that is already selected does not raise the event
    // again.
    if (_isSelected || _level == 1) return;
    RefreshEmblemEnable(true);
    OnSelected(this);
}
void LevelEmblemView_Path::OnButtonEvent(Button* button) {
    if (BTN_Click != button) return;
    // Played here and not in Select, so opening the path, which selects by code, makes no click.
    SoundManager::PlaySfx("UI_Click_Switch");
    Select();
}

// ---- The path

void PlayerLevelPathView::Init() {
    // Level 1 must come first, because SelectLatestClaimedEmblem starts at index 1.
    AddEmblem(1);
    for (auto& [level, rows] : LevelUpRewardData::GetAllDatas()) AddEmblem(level);
    GetObject()->SetActive(false);
}
void PlayerLevelPathView::AddEmblem(int32_t level) {
    auto* emblem = ObjectUtil::LoadAndInstantiate<LevelEmblemView_Path>(EMBLEM_ORIGIN_PATH, RTF_EmblemContainer->GetObject());
    // A missing prefab is logged and the emblem left out.
    if (!emblem)
        return Log::Error(std::string("[LevelEmblemView_Path - Instance] (") + EMBLEM_ORIGIN_PATH + ")에 원본 파일이 존재하지 않습니다.");
    emblem->SetForm(level);
    emblem->OnSelected.Add(this, &PlayerLevelPathView::OnSelectItem);
    _levelEmblemList.push_back(emblem);
}

void PlayerLevelPathView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    // Select ignores an emblem that is still selected, so without this a second opening would not
    // refill the reward view for a level gained since.
    for (auto& emblem : _levelEmblemList) emblem->Deselect();
    SelectLatestClaimedEmblem();
    SoundManager::PlaySfx("UI_Open");
}
void PlayerLevelPathView::Hide() {
    // Keeps the closing sound from playing when the path is not open.
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    SoundManager::PlaySfx("UI_Close");
}
void PlayerLevelPathView::OnButtonEvent(Button* button) {
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

void PlayerLevelPathView::SelectLatestClaimedEmblem() {
    // With level 1 alone there is nothing to select.
    if (_levelEmblemList.size() < 2) return;
    // The walk stops at the first level not reached, so it relies on emblems in rising order. With
    // 1, 3, 5 and 10 and a player at level 6 it ends at 5.
    size_t latest = 1; // below the first reward the path shows what comes first
    while (latest + 1 < _levelEmblemList.size() && _levelEmblemList[latest + 1]->IsClaimedReward()) ++latest;
    _levelEmblemList[latest]->Select();
    FocusEmblem(_levelEmblemList[latest].Get());
}
void PlayerLevelPathView::FocusEmblem(LevelEmblemView_Path* emblem) {
    float view = _scrollRect->Viewport()->Width(), content = RTF_EmblemContainer->Width();
    // The anchor is a share of the content width, so it is turned into units before the offset is
    // added.
    float middle = emblem->GetRectTransform()->AnchoredPosition().x + content * emblem->GetRectTransform()->AnchorMin().x;
    // Puts the emblem in the middle of the view where the edges allow it. A view of 600, a content
    // of 1600 and a middle of 800 give 0.5; a middle of 200 gives -0.1, which becomes 0. Content
    // that fits the view is not scrolled, which also avoids dividing by zero.
    _scrollRect->SetHorizontalPosition(content > view ? Clamp01((middle - view / 2) / (content - view)) : 0);
}

void PlayerLevelPathView::OnSelectItem(LevelEmblemView_Path* emblem) {
    // The sender has already marked itself, so only the others are cleared.
    for (auto& other : _levelEmblemList)
        if (other != emblem) other->Deselect();
    SetRewardView(*emblem);
}
void PlayerLevelPathView::SetRewardView(const LevelEmblemView_Path& emblem) {
    auto& rows = emblem.RewardDatas();
    bool isClaimed = emblem.IsClaimedReward();
    // Forms are reused: with two rewards and three forms the third is hidden, so nothing stays
    // from the emblem before.
    for (size_t i = 0; i < _rewardFormList.size(); ++i)
        if (i < rows.size())
            _rewardFormList[i]->SetForm(rows[i]->StackableItemType, rows[i]->amount, isClaimed);
        else
            _rewardFormList[i]->GetObject()->SetActive(false);
    GO_Claimed->SetActive(isClaimed);
    GO_RequireLevel->SetActive(!isClaimed);
    TMP_RequireLevel->SetText(Format("Requires Level {0}!", emblem.Level()));
}

} // namespace Vantrel
