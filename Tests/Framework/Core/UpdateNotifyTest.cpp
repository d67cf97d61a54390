/*
 * Opens the two update popups and the social links and checks what they show and answer. The
 * popups report through a callback whose result number is appended to a string, so one comparison
 * covers both the values and their order. The links take their settings from a source of remote
 * values, which is replaced here by a map the test fills.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/App.h"
#include "Framework/Core/SNSLinker.h"
#include "Framework/Core/UpdateNotify/AppUpdateNotifyManager.h"
#include "Framework/Core/UpdateNotify/UpdateNotifyHelper.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <map>

using namespace Engine;
using namespace Quorvel;

TEST(UpdateNotices, SpeakTheLanguageOfTheApp) {
    Play play("EmptyScene");
    std::string heard;
    auto hear = [&](AppUpdateNotifyManager::EResult result) { heard += std::to_string(int(result)); };
    // A language without its own translation falls back to the English words, as Swedish does;
    // Korean shows that title and button are looked up separately.
    const std::tuple<SystemLanguage, const char*, const char*> cases[]{
        {SystemLanguage::English, "Notice", "UPDATE"},
        {SystemLanguage::Korean, "Notice", "업데이트"},
        {SystemLanguage::German, "Beachten", "AKTUALISIEREN"},
        {SystemLanguage::Swedish, "Notice", "UPDATE"}, // not translated
        {SystemLanguage::Turkish, "Fark etme", "GÜNCELLEME"},
        {SystemLanguage::Portuguese, "Perceber", "ATUALIZAR"},
        {SystemLanguage::Thai, "สังเกต", "อัปเดต"},
        {SystemLanguage::ChineseSimplified, "注意", "更新"},
        {SystemLanguage::Arabic, "Notice", "UPDATE"}, // the fonts cannot join its letters
    };
    for (auto [language, title, update] : cases) {
        App::SetLanguage(int(language));
        // ShowPopup runs nine times before anything is tapped, and none of these calls may answer.
        // The "0" after the tap is therefore the first result heard.
        AppUpdateNotifyManager::ShowPopup(hear);
        auto* view = Scene::FindComponent<AppUpdateNotifyPopupView>();
        EXPECT_EQ(view->TXT_Title->GetText(), title) << ToText(language);
        EXPECT_EQ(view->TXT_UpdateCaption->GetText(), update) << ToText(language);
    }
    play.Tap("AppUpdateNotifyPopupView/Window/BTN_Update");
    EXPECT_EQ(heard, "0");
    // The flag is set by hand. While it is true, a further ShowPopup opens nothing to tap and
    // answers 3 at once.
    AppUpdateNotifyManager::IsVisiblePopup = true;
    AppUpdateNotifyManager::ShowPopup(hear);
    EXPECT_EQ(heard, "03");

    std::string other;
    auto hearOther = [&](UpdateNotifyHelper::EResult result) { other += std::to_string(int(result)); };
    // This popup has result numbers of its own: 1 for the tap on the button and 2 when one is
    // already visible.
    UpdateNotifyHelper::ShowPopup(hearOther);
    play.Tap("UpdateNotifyPopupView/Window/BTN_Update");
    UpdateNotifyHelper::IsVisiblePopup = true;
    UpdateNotifyHelper::ShowPopup(hearOther);
    EXPECT_EQ(other, "12");
}

// std::less<> allows a search with a string_view without building a string for it.
static std::map<std::string, std::string, std::less<>> remote;

TEST(SocialLinks, FollowTheRemoteConfiguration) {
    // Only the lookup of a text is supplied. It returns a pointer into the map, or null for a key
    // that is not set, so the pointer is good only until the map changes.
    RemoteValues::SetSource({nullptr,
                             [](std::string_view key) -> const std::string* {
                                 auto found = remote.find(key);
                                 return found == remote.end() ? nullptr : &found->second;
                             },
                             nullptr});
    EXPECT_TRUE(SNSLinker::TryOpenSNS(ESNSType::TikTok));
    // A reward that is negative or no number counts as 0, so neither "-5" nor "many" may reach a
    // player.
    remote = {{"SNS_A_ON", "0"}, {"SNS_A_I_RA", "-5"}, {"SNS_A_Y_RA", "30"}, {"SNS_A_T_RA", "many"}};
    EXPECT_EQ(SNSLinker::GetRewardAmount(ESNSType::Instagram), 0);
    EXPECT_EQ(SNSLinker::GetRewardAmount(ESNSType::Youtube), 30);
    EXPECT_EQ(SNSLinker::GetRewardAmount(ESNSType::TikTok), 0);
    // The first question settles the answer, so it has to come while the switch still says "0".
    // Emptying the map afterwards does not turn the links on again.
    EXPECT_FALSE(SNSLinker::Enabled());
    remote.clear();
    EXPECT_FALSE(SNSLinker::Enabled()); // for the whole run
}
