/*
 * Plays effects and music through SoundManager and AudioManager, and checks the log of starts, the
 * sources, and in the later tests the recorded samples themselves. Time moves by frames that the
 * tests run, 60 to a second, so delays and limits can be met to the frame. SoundManager adds the
 * limit on repeats and the mute; AudioManager hands out the 64 sources below it.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/Audio/AudioManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/SoundData.h"
#include "Game/Statics/WeaponData.h"
#include "Tests/Game/Rules.h"
#include <cmath>

using namespace Vantrel;

class SoundTest : public Rules {
protected:
    void SetUp() override {
        Rules::SetUp();
        SoundManager::Init();
    }
    static void Frames(int count) {
        while (count-- > 0) RunFrame();
    }
};

TEST_F(SoundTest, EveryNameHasItsSound) {
    std::vector<std::string> names = DataBase::GetKeys<SoundData>();
    EXPECT_EQ(names.size(), 105u);
    // The tables hold several names in one field, parted by commas, with blanks around them.
    auto add = [&names](const std::string& list) {
        for (const std::string& name : Split(list, ',')) names.emplace_back(Trim(name));
    };
    for (auto* bullet : DataBase::GetValues<BulletData>()) add(bullet->StartSfx), add(bullet->HitSfx);
    for (auto* weapon : DataBase::GetValues<WeaponData>()) add(weapon->FireSFX);
    for (const std::string& name : names)
        if (!name.empty()) EXPECT_TRUE(Resources::Load<AudioClip>("Sound/SFX/" + name)) << name;
    SO_ConfigData::LoadData();
    EXPECT_TRUE(SO_ConfigData::Instance()->BGM);
}

TEST_F(SoundTest, AHundredHitsInAFrameSoundOnce) {
    auto count = [] { return Audio::CountStarts("Hit_Sword"); };
    for (int i = 0; i < 100; ++i) SoundManager::PlaySfx("Hit_Sword", 0.3f);
    EXPECT_EQ(count(), 1);
    // Six frames are a tenth of a second, which is not yet more than the limit; the seventh is.
    Frames(6);
    SoundManager::PlaySfx("Hit_Sword");
    EXPECT_EQ(count(), 1);
    Frames(1); // more than a tenth of a second later
    SoundManager::PlaySfx("Hit_Sword");
    EXPECT_EQ(count(), 2);
    // The limit counts game time: half a second of frames at time scale 0 does not bring the next
    // start nearer.
    Time::SetTimeScale(0);
    Frames(30);
    SoundManager::PlaySfx("Hit_Sword");
    EXPECT_EQ(count(), 2);
    Time::SetTimeScale(1);

    for (int i = 0; i < 3; ++i) SoundManager::PlaySfx("Jump", 1, 1, 0); // no limit
    SoundManager::PlaySfx("NoSuchSound");
    // Both choices are the same sound once the blanks are trimmed, so the count does not depend on
    // chance.
    std::vector<std::string> choice{" Punch", "Punch "};
    SoundManager::PlayRandomSfx(1, 1, 0, choice);
    EXPECT_EQ(Audio::CountStarts("Jump"), 3);
    EXPECT_EQ(Audio::CountStarts("Punch"), 1);
}

TEST_F(SoundTest, EffectsTakeTheirSourcesInTurn) {
    int fish = 0, bird = 0; // keys are any objects
    AudioPlayInfo loop = AudioManager::PlaySFX(&fish, "Sound/SFX/Boomerang", 1, 1, true, 0, {});
    AudioPlayInfo once = AudioManager::PlaySFX(&bird, "Sound/SFX/UI_Click_Switch", 1, 1, false, 0.5f, {});
    // 29 frames are 0.48 s, just short of the delay of 0.5 s. After 60 frames the short click is
    // over, while the loop goes on.
    Frames(29);
    EXPECT_TRUE(once.IsPlaying()); // its delay counts
    Frames(31);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_TRUE(loop.IsPlaying());

    // loop and once had the first two of the 64 sources. These 62 take the ones not yet used,
    // although that of once is free again, so the next effect has to come round to it.
    for (int i = 0; i < 62; ++i) EXPECT_TRUE(AudioManager::PlaySFX("Sound/SFX/EarthQuake").IsPlaying());
    AudioPlayInfo reused = AudioManager::PlaySFX("Sound/SFX/YouWin");
    EXPECT_EQ(reused.Source, once.Source);
    EXPECT_FALSE(AudioManager::PlaySFX("Sound/SFX/YouWin").Source); // all 64 are busy
    // The source has passed from bird to another effect, so bird's key must no longer stop it.
    AudioManager::StopAudio_TargetKey(&bird);
    EXPECT_TRUE(reused.IsPlaying());
    AudioManager::StopAudio_TargetKey(&fish);
    EXPECT_FALSE(loop.IsPlaying());
    AudioManager::StopAudio_All();
    EXPECT_FALSE(reused.IsPlaying());
}

TEST_F(SoundTest, MutesAreKeptAndMusicGoesOnByItsList) {
    SoundManager::SetIsMuteSFX(true);
    EXPECT_EQ(Preferences::GetInt("IsMuteSFX"), 1);
    // A muted effect still starts, but at volume 0.
    SoundManager::PlaySfx("Jump");
    EXPECT_EQ(Audio::Starts().back().volume, 0);
    SoundManager::SetIsMuteSFX(false);

    AudioManager::PlayBGMList({"Sound/SFX/Jump", "Sound/BGM/None", "Sound/SFX/Punch"});
    // The list starts its first clip at once, so that start is already the last entry of the log.
    size_t before = Audio::Starts().size() - 1;
    Frames(180);
    std::string heard;
    for (size_t i = before; i < before + 4; ++i) heard += Audio::Starts()[i].clip + " ";
    // The clip that does not exist is passed over, and after the last one the list begins again.
    EXPECT_EQ(heard, "Jump Punch Jump Punch ");
    SoundManager::PlayBgm("World", 0.8f);
    // Music that is not found leaves the present one playing.
    SoundManager::PlayBgm("None");
    Frames(10);
    EXPECT_EQ(Audio::Starts().back().clip, "World");
    EXPECT_TRUE(AudioManager::IsPlayingBGM());
    SoundManager::StopBGM();
    EXPECT_FALSE(AudioManager::IsPlayingBGM());
}

// What a player hears, left and right in turn.
class RecordingTest : public SoundTest {
protected:
    // Calls Rules::SetUp and not that of SoundTest, which would run SoundManager::Init before the
    // recorder is open.
    void SetUp() override {
        Rules::SetUp();
        ASSERT_TRUE(Audio::OpenRecorder());
        SoundManager::Init();
    }
    static constexpr size_t Second = 44100 * 2;

    // Hardly anything sounds above 12 kHz, but a click does: what is left after taking ten times the difference to the sample before.
    static double LoudestClick(std::span<const float> samples) {
        // For each channel, the latest value of each of the ten orders of difference. A step from
        // 0 to 1 grows to 126 in the tenth, so even a small jump stands out from smooth sound.
        double loudest = 0, last[2][10] = {};
        for (size_t i = 0; i < samples.size(); ++i) {
            double value = samples[i];
            for (double& before : last[i % 2]) value -= std::exchange(before, value);
            // The first ten samples of each channel have no full history and would look like a
            // click.
            if (i >= 20) loudest = std::max(loudest, std::abs(value));
        }
        return loudest;
    }
};

TEST_F(RecordingTest, ABusyMinuteIsClean) {
    SoundManager::PlayBgm("World", 0.8f);
    Frames(60);
    std::vector<std::string> fight, screens;
    for (const std::string& name : DataBase::GetKeys<SoundData>()) (name.starts_with("UI_") ? screens : fight).push_back(name);
    AudioPlayInfo last;
    for (int i = 0; i < 3600; ++i) {
        if (i % 2 == 0) SoundManager::PlayRandomSfx(0.3f, Random::Range(0.8f, 1.2f), 0.1f, fight);
        // The pitch climbs from 1 to 1.32 in five steps and starts over, as when items are picked
        // up in a row.
        if (i % 10 == 0) SoundManager::PlaySfx("AbsorbItem", 1, 1 + 0.08f * float(i / 10 % 5));
        if (i % 60 == 0) SoundManager::PlayRandomSfx(1, 1, 0.1f, screens);
        if (i % 20 == 0) last = AudioManager::PlaySFX("Sound/SFX/Tornado_Heavy", 0.3f);
        if (i % 20 == 13) last.Stop(); // amid its sound
        Frames(1);
    }
    // Leaves out the first second, in which the music begins.
    std::span samples = std::span(Audio::Recording()).subspan(Second);
    EXPECT_GT(samples.size(), 59 * Second);
    float highest = 0;
    size_t silent = 0, longestSilence = 0;
    for (float sample : samples) {
        highest = std::max(highest, std::abs(sample));
        silent = std::abs(sample) < 1e-5f ? silent + 1 : 0;
        longestSilence = std::max(longestSilence, silent);
    }
    EXPECT_GT(highest, 0.3f);
    EXPECT_LT(highest, 0.99f);
    // A thousandth of a second: a longer silence would be a hole in the sound.
    EXPECT_LT(longestSilence, Second / 1000);
    // By the factor of 126 this is a jump of about 0.02.
    EXPECT_LT(LoudestClick(samples), 2.5);
}

TEST_F(RecordingTest, TheMusicBeginsAgainWithoutASeam) {
    SoundManager::PlayBgm("World");
    Frames(60 * 130);
    std::span all(Audio::Recording());
    // From the second round on it is the first again, and between them nothing is louder than elsewhere.
    size_t seam = Second * 120;
    auto start = all.subspan(Second / 10, Second / 10);
    while (seam < Second * 129 && !std::ranges::equal(start, all.subspan(seam + Second / 10, start.size()))) seam += 2;
    ASSERT_NEAR(double(seam) / Second, 125.217, 0.001);
    // A tenth of a second on both sides of the seam, measured against a minute of the music
    // itself.
    EXPECT_LT(LoudestClick(all.subspan(seam - Second / 10, Second / 5)), LoudestClick(all.subspan(Second * 10, Second * 60)));
}
