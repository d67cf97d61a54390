#include "Engine/Platform/Files.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Services/Journal.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/AdjustEventHelper.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

// With the shipped tokens: the first start is told once for an installation, a number of adverts when it is reached.
TEST(MilestonesTest, AreToldOnce) {
    TestFolder folder;
    ASSERT_TRUE(Files::SetFolder(folder.path));
    auto* secrets = Make<BuildTools::BuildSecrets>();
    secrets->AdjustKey = "key";
    Resources::Add("BuildSecrets", "Quorvel/BuildSecrets", secrets);
    auto events = [] { return Journal::Count("attribution", "event"); };
    AnalyticsManager::Instance().Init();
    EXPECT_EQ(events(), 1);
    AdjustEventHelper::AppFirstOpen();
    EXPECT_EQ(events(), 1);

    AdRevenuePaidInfo video{EAdType::RewardedVideo, "Network", "aos-rewarded", "gold_shop", "", "", 0.02};
    AdRevenuePaidInfo banner{EAdType::Banner, "Network", "aos-banner", "lobby", "", "", 0.01};
    std::string told; // after each report
    for (int i = 0; i < 6; ++i) {
        AnalyticsManager::Instance().AdEvent()->RevenuePaid(video);
        told += std::to_string(events());
    }
    EXPECT_EQ(told, "111122"); // the fifth video
    for (int i = 0; i < 4; ++i) AnalyticsManager::Instance().AdEvent()->RevenuePaid(banner);
    EXPECT_EQ(events(), 2); // banners count, and reach no milestone themselves
    EXPECT_EQ(Journal::Count("attribution", "ad revenue"), 10);

    // Nothing of these reaches a service
    size_t before = Journal::Entries().size();
    for (auto change : {+[](AdRevenuePaidInfo& info) { info.Revenue = 0; }, +[](AdRevenuePaidInfo& info) { info.Placement.clear(); },
                        +[](AdRevenuePaidInfo& info) { info.AdUnitId = "of another build"; }}) {
        AdRevenuePaidInfo wrong = video;
        change(wrong);
        AnalyticsManager::Instance().AdEvent()->RevenuePaid(wrong);
    }
    EXPECT_EQ(Journal::Entries().size(), before);
}
