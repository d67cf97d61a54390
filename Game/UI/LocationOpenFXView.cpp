/*
 * Celebrates a newly opened stage, or the end of the game, on one shared panel. Show and
 * ShowTheEnd fill the same texts and emblem, then both go through Open, which plays the "Open"
 * animation and starts the routine that hides the panel after SHOW_TIME.
 */
#include "Game/UI/LocationOpenFXView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/StageData.h"

namespace Vantrel {

COMPONENT(LocationOpenFXView)
const int32_t LocationOpenFXView::ANIM_HASH_OPEN = Animator::Hash("Open");

void LocationOpenFXView::Show(int stageIndex) {
    GetObject()->SetActive(true);
    SoundManager::PlaySfx("YouWin", 1, 1, 0);
    if (stageIndex == -1) Log::Error("[LocationOpenFXView] _targetStageID 가 세팅되지 않았습니다. (gameObject.name=" + Name() + ")");
    auto* stage = DataBase::Get<StageData>(stageIndex);
    if (!stage)
        return Log::Error(
            Format("[LocationOpenFXView - Show] StageData 가 존재하지 않아 연출을 재생하지 않습니다. stageIndex={0}", stageIndex));
    TMP_LocationName->SetText(stage->Name);
    TMP_StageName->SetText(Format("STAGE {0}", stageIndex));
    // Stages count from 1 and icons from 0, so stage 1 takes icon 0. Stage 0 wraps round to a huge
    // number, fails the bound and leaves the emblem as it was.
    if (size_t place = size_t(stageIndex) - 1; place < _stageIconList.size()) IMG_BossEmblem->SetSprite(_stageIconList[place].Get());
    TMP_Open->SetText("OPEN!");
    Open();
}
void LocationOpenFXView::ShowTheEnd() {
    GetObject()->SetActive(true);
    SoundManager::PlaySfx("YouWin", 1, 1, 0);
    TMP_StageName->SetText("SIX LANDS, SIX GIANTS");
    TMP_LocationName->SetText("And Home by Supper");
    TMP_Open->SetText("THE END");
    // back() needs at least one icon in the list.
    IMG_BossEmblem->SetSprite(_stageIconList.back().Get()); // the fire at home
    AMT_Show->SetSpeed(0.75f); // it is read only once
    Open();
}
void LocationOpenFXView::Open() {
    AMT_Show->Play(ANIM_HASH_OPEN, BASE_LAYER);
    StartRoutine(Co_Hide());
}
Routine LocationOpenFXView::Co_Hide() {
    // The wait runs on its own 3.8 seconds and does not ask the animator whether it has finished.
    co_await Seconds(SHOW_TIME);
    Hide();
}
bool LocationOpenFXView::IsFinishAnim() const { return AMT_Show->NormalizedTime(BASE_LAYER) >= 1; }

} // namespace Vantrel
