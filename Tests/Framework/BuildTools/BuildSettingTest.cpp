/*
 * Checks the build settings read through BuildSetting's static getters, and how a changed
 * singleton alters the answer of SLACK.
 */
#include "Engine/Platform/Launch.h"
#include "Framework/BuildTools/BuildSetting.h"
#include <gtest/gtest.h>

using Quorvel::BuildSetting;

TEST(BuildSettingTest, ComesFromItsAssetAndHasNoSecrets) {
    // The order matters: BundleId is still empty here and has its value once CODE has been read.
    EXPECT_EQ(BuildSetting::BundleId(), "");
    EXPECT_EQ(BuildSetting::CODE(), "Sornet");
    EXPECT_NE(BuildSetting::BundleId(), "");
    EXPECT_EQ(BuildSetting::INTERSTITIAL_AD_ID(), "aos-interstitial");
    EXPECT_EQ(BuildSetting::ADJUST_SECRET(), "");
    EXPECT_TRUE(BuildSetting::FIREBASE_URL().ends_with("/statics"));
    BuildSetting& setting = BuildSetting::singleton();
    std::string release = BuildSetting::SLACK();
    setting._isDeployAll = true;
    EXPECT_NE(BuildSetting::SLACK(), release);
    // An address set directly goes before the one chosen by _isDeployAll.
    setting._slack = "own";
    EXPECT_EQ(BuildSetting::SLACK(), "own");
}
