#include "Game/UI/LocationNameToastView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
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
    size_t place = size_t(stageIndex) - 1;
    if (place < _stageColorList.size()) IMG_BG_Gradation->SetColor(_stageColorList[place].WithAlpha(IMG_BG_Gradation->Alpha()));
    if (place < _stageIconList.size()) IMG_BossEmblem->SetSprite(_stageIconList[place].Get());
    constexpr double shortWhile = 300;
    constexpr int home = 1;
    double now = Time::Now();
    _leftAt[std::exchange(_stage, stageIndex)] = now;
    auto left = _leftAt.find(stageIndex);
    bool isAgain = left != _leftAt.end() && now - left->second < shortWhile;
    bool isAtHome = stageIndex == home && OnBoardingManager::IsBoneFireUnlocked(); // signs hang over its houses
    AMT_Show->GetObject()->SetParent((isAgain || isAtHome ? _placeAgain : _place)->GetObject(), false);
    AMT_Show->Play(ANIM_HASH_SHOW);
}
void LocationNameToastView::Leave() {
    constexpr float isPulledUp = 0.86f; // from then on
    if (AMT_Show->IsIn(ANIM_HASH_SHOW) && AMT_Show->NormalizedTime() < isPulledUp) AMT_Show->Play(ANIM_HASH_SHOW, 0, isPulledUp);
}

} // namespace Vantrel
