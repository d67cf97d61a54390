#include "Game/IngameRV/IngameRVManager.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"

namespace Vantrel {

static void PlayVideo(const char* placement, std::function<void()> onDoneSuccess) {
    if (!AdManager::IsRewardedAdReady())
        return SimpleToastMessage::Show("There are no ads available to watch.\nPlease try again later.");
    AdManager::ShowRewardedVideo(
        [onDoneSuccess = std::move(onDoneSuccess)](AdCode code) {
            if (code != AdCode::SUCCESS && code != AdCode::REWARED) return SimpleToastMessage::Show("AD Play Failure");
            if (onDoneSuccess) onDoneSuccess();
        },
        placement);
}

void IngameRVManager::PlayLevelUpRV(int32_t, std::function<void()> onDoneSuccess) { PlayVideo("levelup_bonus", std::move(onDoneSuccess)); }
void IngameRVManager::PlayGiftChestRV(std::function<void()> onDoneSuccess) {
    PlayVideo("field_giftbox_bonus", std::move(onDoneSuccess));
}

} // namespace Vantrel
