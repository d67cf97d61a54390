#include "Game/IngameRV/IngameRVView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"

namespace Vantrel {

COMPONENT(IngameRVView)

void IngameRVView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyPackageIcon(reward.RewardCurrencyType()));
    TMP_Price->SetText(Exrensions::To1000KFormat(reward.RewardCurrenctAmount()));
    Update();
}
void IngameRVView::Update() {
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    if (!reward.IsActive()) return;
    _progressView->SetProgress(reward.ActiveElapsedPercent());
    _progressView->SetText(Format("{0}s", int(reward.ActiveDuration() - reward.ActiveElapsed())));
    _progressView->SetBarColor(reward.ActiveElapsedPercent() > _redLimit ? Color{1, 0.35f, 0.37f, 1} : Color{1, 0.69f, 0.18f, 1});
}
void IngameRVView::OnButtonEvent(Button* button) {
    IngameRVView_Base::OnButtonEvent(button);
    if (BTN_Button != button) return;
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    E_StackableItemType type = reward.RewardCurrencyType();
    int64_t amount = reward.RewardCurrenctAmount();
    Vector3 from = IMG_Icon->GetObject()->Position();
    IngameRVManager::PlayButtonRV([=] {
        StackableItemHelper::Set_UseAbsorbFx(type, true);
        StackableItemHelper::SetSpreadPoint_FromUI(type, from);
        UserCurrencyManager::AddStackableItem(type, amount, true);
    });
}

} // namespace Vantrel
