/*
 * Announces a stage by name, number, colour and emblem. Show looks the stage up and fills the
 * widgets at once, then starts a routine that holds the animation back until the camera is free
 * and the tutorial is far enough. An unknown stage is logged and plays nothing.
 */
#include "Game/UI/LocationNameToastView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CameraManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/StageData.h"

namespace Vantrel {

COMPONENT(LocationNameToastView)
const int32_t LocationNameToastView::ANIM_HASH_SHOW = Animator::Hash("Show");

void LocationNameToastView::Show(int stageIndex) {
    GetObject()->SetActive(true);
    if (stageIndex == -1) Log::Error("[LocationNameToastView] _targetStageID 가 세팅되지 않았습니다. (gameObject.name=" + Name() + ")");
    auto* stage = DataBase::Get<StageData>(stageIndex);
    if (!stage)
        return Log::Error(
            Format("[LocationNameToastView - Show] StageData 가 존재하지 않아 연출을 재생하지 않습니다. stageIndex={0}", stageIndex));
    TMP_LocationName->SetText(stage->Name);
    TMP_StageName->SetText(Format("STAGE {0}", stageIndex));
    // Stage 1 uses entry 0. Stage 0 wraps round to a huge number and fails both checks below; a
    // stage past the end of a list keeps the earlier colour or emblem.
    size_t place = size_t(stageIndex) - 1;
    // Only the hue comes from the list; the image keeps its own alpha.
    if (place < _stageColorList.size()) IMG_BG_Gradation->SetColor(_stageColorList[place].WithAlpha(IMG_BG_Gradation->Alpha()));
    if (place < _stageIconList.size()) IMG_BossEmblem->SetSprite(_stageIconList[place].Get());
    StartRoutine(Co_Play());
}
Routine LocationNameToastView::Co_Play() {
    auto isBusy = [] { // it sees another place, or a newcomer follows his first arrows
        return CameraManager::IsVisiting() || CameraManager::GetFocusEqueueCount() > 0 ||
               OnBoardingManager::TutoProgress() < E_TutoProgress::SlimeKilled;
    };
    co_await While(isBusy);
    AMT_Show->Play(ANIM_HASH_SHOW);
}

} // namespace Vantrel
