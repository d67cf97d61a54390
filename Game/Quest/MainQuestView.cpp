/*
 * Fills the window of the main quest with the bosses' faces, their stones and a progress bar. The
 * lists are matched by position with the boss index that BossLine uses, so entry 0 of each belongs
 * to boss 0. Faces and stones refresh when they are enabled, while Show sets the bar and its text
 * and holds the camera until Hide. A stone's effect must be started after Show, because Show
 * switches all effects off.
 */
#include "Game/Quest/MainQuestView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

COMPONENT(LegendaryMonsterElement)
COMPONENT(LegendaryMonsterView)
COMPONENT(StoneImgItem)
COMPONENT(MagicStoneView)
COMPONENT(MainQuestView)

void LegendaryMonsterElement::SetMonster(const EnemyData* enemy) {
    // A slot without a boss is hidden as a whole and keeps whatever face and name it had.
    GetObject()->SetActive(enemy);
    if (!enemy) return;
    // Both images get the same face; SetIsBeaten then shows just one of them.
    for (Image* face : {IMG_Face_On.Get(), IMG_Face_Off.Get()})
        face->SetSprite(CacheResourceManager::Instance().GetEnemyIcon("Face_" + enemy->key));
    TMP_Name->SetText(enemy->Name);
}
void LegendaryMonsterElement::SetIsBeaten(bool isBeaten) {
    IMG_Face_On->GetObject()->SetActive(isBeaten);
    IMG_Face_Off->GetObject()->SetActive(!isBeaten);
    IMG_Check->GetObject()->SetActive(isBeaten);
    TMP_Name->SetColor(isBeaten ? Color::White : Exrensions::ParseColor_Hex("8883B1"));
}

void LegendaryMonsterView::OnEnable() {
    // Nothing is drawn before the quests are set up; the next enabling or a direct RefreshUI makes
    // up for it.
    if (QuestManager::IsInit()) RefreshUI();
}
void LegendaryMonsterView::RefreshUI() {
    auto bosses = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    for (size_t i = 0; i < _stoneItemList.size(); ++i) {
        // There may be more slots than bosses: with 8 slots and 6 bosses, slots 6 and 7 get
        // nullptr and hide.
        _stoneItemList[i]->SetMonster(i < bosses.size() ? DataBase::Get<EnemyData>(bosses[i]) : nullptr);
        BossLine::IsMainQuestCleared(int32_t(i)) ? _stoneItemList[i]->Enable() : _stoneItemList[i]->Disable();
    }
}
void MagicStoneView::RefreshUI() {
    // These entries are StoneImgItem objects, so Enable and Disable only swap a sprite and the
    // slot stays visible.
    for (size_t i = 0; i < _legendaryMonsterItemList.size(); ++i)
        BossLine::IsMainQuestCleared(int32_t(i)) ? _legendaryMonsterItemList[i]->Enable() : _legendaryMonsterItemList[i]->Disable();
}

void MainQuestView::Show(std::function<void()>, const Args&) {
    _cameraRest = CameraManager::Wait();
    GetObject()->SetActive(true);
    _stoneProgressView->SetProgress(BossLine::GetMainQuestClearRate());
    _stoneProgressView->SetText(Format("{0}/{1}", BossLine::MainQuestClearedCount(), BossLine::MainQuestCount()));
    for (auto& fx : _stoneAcquireFxList) fx->SetActive(false);
    SoundManager::PlaySfx("UI_Page");
}
void MainQuestView::ShowWithMainQuestClearFX(int32_t stoneIndex) {
    ViewManager::ShowView<MainQuestView>();
    ShowStoneAcquireFX(stoneIndex);
}
void MainQuestView::ShowStoneAcquireFX(int32_t stoneIndex) {
    // The sign is tested before the cast to size_t. With 6 effects, 0 to 5 pass, while -1 and 6
    // are logged and show nothing.
    if (stoneIndex < 0 || size_t(stoneIndex) >= _stoneAcquireFxList.size())
        return Log::Error(Format(
            "[MainQuestView.ShowStoneAcquireFX] 게임에 없는 magicStone index 의 연출을 보여주려 합니다. stoneIndex={0}", stoneIndex));
    _stoneAcquireFxList[size_t(stoneIndex)]->SetActive(true);
    SoundManager::PlaySfx("VictoryApplause", 0.5f);
}
void MainQuestView::Hide() {
    // Hiding a window that is already closed must not play the closing sound again.
    if (!GetObject()->IsActive()) return;
    _cameraRest = {};
    GetObject()->SetActive(false);
    SoundManager::PlaySfx("UI_Close");
}
void MainQuestView::OnButtonEvent(Button* button) {
    if (BTN_Confirm == button || BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
