/*
 * Checks sounds from the tables down to the samples that leave the mixer. Names are gathered from
 * data, clips, layouts and code and must lead to real clips; other tests open the recorder, play
 * something, run frames and then measure peaks, clicks, gaps or energy in what was recorded. The
 * recorder has to be open before the sound that is to be measured. Recorded samples lie left and
 * right in turn, so a place in time is half the index.
 */
#include "Engine/Audio/Audio.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Files.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/Audio/AudioManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/SoundManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Rules.h"
#include "Tests/Play.h"
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <regex>
#include <set>

using namespace Vantrel;
using Quorvel::AudioManager;

// Samples per second of one channel; the recording grows by twice as many.
static constexpr int Rate = 44100;

class Sounds : public Rules {
protected:
    static void RunFor(double seconds) {
        // The small allowance keeps a rounding error in the sum of frame times from adding one
        // more frame.
        for (double end = Time::Now() + seconds; Time::Now() < end - 1e-6;) RunFrame();
    }

    // The loudest of what lies above 13 kHz. The sounds hold nearly nothing there, but whatever is cut off does.
    static float LoudestClick(size_t from, size_t to) {
        constexpr int Taps = 63;
        // Built once: a windowed low-pass is subtracted from a single 1 in the middle, which
        // leaves a high-pass. The window falls from 1 in the middle to 0.08 at both ends.
        static const auto filter = [] {
            std::array<float, Taps> taps;
            for (int i = 0; i < Taps; ++i) {
                double at = i - Taps / 2, pass = 2 * 13000. / Rate, turn = std::numbers::pi * at;
                // In the middle the quotient would be 0 / 0; its limit is pass, about 0.59, so the
                // middle tap becomes 0.41.
                double low = at == 0 ? pass : std::sin(turn * pass) / turn;
                taps[size_t(i)] = float((at == 0) - low * (0.54 + 0.46 * std::cos(2 * turn / (Taps - 1))));
            }
            return taps;
        }();
        const float* samples = Audio::Recording().data();
        float loudest = 0;
        // The sum reaches back 62 samples, so starting at 63 keeps the index from falling below
        // zero. The filter answers 31 samples late, in the middle of its taps.
        for (size_t i = std::max<size_t>(from, Taps); i < to; ++i) {
            float sum = 0;
            for (size_t tap = 0; tap < Taps; ++tap) sum += filter[tap] * samples[2 * (i - tap)];
            loudest = std::max(loudest, std::fabs(sum));
        }
        return loudest;
    }
};

TEST_F(Sounds, EveryNameHasItsSound) {
    std::set<std::string> names;
    // Empty entries are dropped, so a bullet or weapon without a sound adds nothing.
    auto addList = [&](const std::string& list) {
        for (const std::string& name : Split(list, ','))
            if (!Trim(name).empty()) names.emplace(Trim(name));
    };
    for (auto& key : DataBase::GetKeys<SoundData>()) names.insert(key);
    EXPECT_GT(names.size(), 100u);
    for (auto* bullet : DataBase::GetValues<BulletData>()) addList(bullet->StartSfx), addList(bullet->HitSfx);
    for (auto* weapon : DataBase::GetValues<WeaponData>()) addList(weapon->FireSFX);

    // What clips and code play, as it is written there
    std::filesystem::path clips = Resources::FindFile("Animation/Clips", {".txt"}), game = clips.parent_path() / "../../Game";
    // Puts in the first group of each match once for each ending: with "1" and "2", a clip line
    // that names Step would ask for Step1 and Step2.
    auto search = [&](const std::filesystem::path& file, const std::regex& pattern, std::initializer_list<const char*> endings) {
        std::ifstream stream(file);
        std::string text(std::istreambuf_iterator<char>(stream), {});
        for (std::sregex_iterator it(text.begin(), text.end(), pattern), end; it != end; ++it)
            for (const char* ending : endings) names.insert((*it)[1].str() + ending);
    };
    // A set takes a name once, so its size stays the same below just when each name found in the
    // files was there before.
    size_t before = names.size();
    search(clips, std::regex(R"(PlaySound (\w+))"), {""});
    search(clips, std::regex(R"(PlayRandomSound_4 (\w+))"), {"1", "2"});
    // Finds names that stand in the call as plain text; those put together while the game runs are
    // not seen here.
    for (auto& entry : std::filesystem::recursive_directory_iterator(game))
        if (entry.path().extension() == ".cpp") search(entry.path(), std::regex(R"re(Play(?:Sfx|Sound)\("(\w+)")re"), {""});
    for (auto& entry : std::filesystem::recursive_directory_iterator(clips.parent_path() / "../../Assets"))
        if (entry.path().extension() == ".xml") search(entry.path(), std::regex(R"re( sound="(\w+)")re"), {""});
    EXPECT_EQ(names.size(), before) << "a sound is played that is not in the table";

    for (const std::string& name : names) {
        auto* clip = Resources::Load<AudioClip>("Sound/SFX/" + name);
        ASSERT_TRUE(clip) << name;
        // Catches clips that are nearly empty, and effects that would hold their source for long.
        EXPECT_TRUE(clip->Length() > 0.03f && clip->Length() < 2.6f) << name;
    }
    SO_ConfigData::LoadData();
    EXPECT_TRUE(SO_ConfigData::Instance()->BGM);
}

// Everything at once for a minute, with starts at any time and loud sounds that are stopped in the middle.
TEST_F(Sounds, ABusyMinuteIsClean) {
    ASSERT_TRUE(Audio::OpenRecorder());
    SoundManager::Init();
    SoundManager::PlayBgm("World", 0.8f);
    std::vector<std::string> names = DataBase::GetKeys<SoundData>();
    // Its address serves as the key by which the loop is stopped.
    int key = 0;
    for (int frame = 0; frame < 3600; ++frame) {
        // About every second frame starts an effect of random name, volume and pitch, so they
        // overlap in ever new ways.
        if (Random::Value() < 0.5f)
            SoundManager::PlaySfx(names[size_t(Random::Range(0, int(names.size())))], Random::Range(0.1f, 0.3f), Random::Range(0.8f, 1.2f));
        // Looped, so that it surely still sounds when it is stopped 37 frames later.
        if (frame % 60 == 10) AudioManager::PlaySFX(&key, "Sound/SFX/Tornado_Heavy", 0.4f, 1, true, 0, {});
        if (frame % 60 == 47) AudioManager::StopAudio_TargetKey(&key);
        RunFrame();
    }
    const std::vector<float>& heard = Audio::Recording();
    // A minute of both channels, give or take a tenth of a second: the recorder must keep pace
    // with the frames.
    ASSERT_NEAR(double(heard.size()), 60 * 2 * Rate, 2 * Rate / 10);
    float peak = 0;
    int gaps = 0;
    for (size_t i = 0; i + Rate / 50 < heard.size(); i += Rate / 50) { // 10 ms
        float most = 0;
        for (size_t at = i; at < i + Rate / 50; ++at) most = std::max(most, std::fabs(heard[at]));
        peak = std::max(peak, most);
        // Counts exact zeros, so a stretch that is merely quiet is no gap.
        gaps += most == 0;
    }
    EXPECT_LT(peak, 0.89f); // -1 dB
    // Without this, a recording that is almost silent would pass as well.
    EXPECT_GT(peak, 0.2f);
    EXPECT_LE(gaps, 2); // before the music begins
    // Half the size, since LoudestClick counts samples of one channel.
    EXPECT_LT(LoudestClick(0, heard.size() / 2), 0.02f);
}

// Nothing in the game is louder: purchase upon purchase, and all that was bought flies into the purse.
TEST(SoundsInPlay, ARushInTheShopStaysBelowTheLimit) {
    Play play;
    ASSERT_TRUE(Audio::OpenRecorder());
    play.UntilGameScene();
    auto& shop = ShopController::Instance();
    // The products must have arrived, as buy uses what FindProduct returns without asking.
    play.Until([&] { return !shop.ProductView().IsEmpty(); });
    UserCurrencyManager::SetCrystal(100'000);
    // Pays with the first of the costs that the product offers.
    auto buy = [&](int32_t product) { shop.TryPurchase({{}, product, shop.FindProduct(product)->_costGroup[0]._id}); };
    for (int round = 0; round < 6; ++round) {
        for (int i = 0; i < 5; ++i) {
            buy(162); // gold
            // Shorter than what a purchase sets off may take, so that its sounds can pile up; the
            // 3 s below let a round end.
            play.Seconds(0.4);
        }
        buy(152); // crystals
        play.Seconds(3);
    }
    float peak = 0;
    for (float sample : Audio::Recording()) peak = std::max(peak, std::fabs(sample));
    EXPECT_LT(peak, 0.89f); // -1 dB
    // Shows that the purchases really were heard.
    EXPECT_GT(peak, 0.4f);
}

// A frame of a slow phone lasts longer: what is about to be heard in all of it counts.
TEST_F(Sounds, ALoudOneStaysBelowTheLimitOnASlowPhoneToo) {
    ASSERT_TRUE(Audio::OpenRecorder());
    SoundManager::Init();
    for (int framesPerSecond : {60, 30, 15}) {
        // At 15 frames per second one frame covers 2940 samples of each channel, four times as
        // many as at 60.
        Time::UseFixedFrames(1 / float(framesPerSecond));
        // Each frame rate is judged by its own part of the recording.
        size_t start = Audio::Recording().size();
        for (const char* sound : {"UI_Weapons", "UI_LevelUp", "UI_Achieved", "ItemGet_Epic"}) {
            SoundManager::PlaySfx(sound);
            RunFor(2);
        }
        float peak = 0;
        for (size_t at = start; at < Audio::Recording().size(); ++at) peak = std::max(peak, std::fabs(Audio::Recording()[at]));
        EXPECT_LT(peak, 0.89f) << framesPerSecond; // -1 dB
    }
}

TEST_F(Sounds, WhatIsStoppedFadesOut) {
    ASSERT_TRUE(Audio::OpenRecorder());
    float loudest = 0;
    for (int i = 0; i < 20; ++i) {
        auto playing = AudioManager::PlaySFX("Sound/SFX/Tornado_Heavy", 1, 1, true);
        // Stops after 0.3 s up to 1.25 s, at twenty places of the wave: a cut where it happens to
        // cross zero would hardly click and prove nothing.
        RunFor(0.3 + 0.05 * i);
        size_t stop = Audio::Recording().size() / 2;
        playing.Stop();
        RunFor(0.2);
        // The tenth of a second after the stop, well within the 0.2 s that were run.
        loudest = std::max(loudest, LoudestClick(stop, stop + Rate / 10));
    }
    EXPECT_LT(loudest, 0.005f); // 0.03 when they are cut off
}

TEST_F(Sounds, ARowIsHardlyLouderThanOne) {
    ASSERT_TRUE(Audio::OpenRecorder());
    // Measures five slots of 0.05 s. With coins = 0 one coin sounds in the first slot; otherwise a
    // row of that many has gone before and goes on through all five.
    auto energy = [](int coins) { // of a quarter of a second
        for (int i = 0; i < coins; ++i) {
            // The last 0 lifts the limit on repeats, which would swallow most coins at this pace.
            SoundManager::PlaySfx("CoinGet1", 0.4f, 1, 0);
            RunFor(0.05);
        }
        size_t start = Audio::Recording().size();
        for (int i = 0; i < 5; ++i) {
            if (i == 0 || coins > 0) SoundManager::PlaySfx("CoinGet1", 0.4f, 1, 0);
            RunFor(0.05);
        }
        double sum = 0;
        // Both measurements last equally long, so the sums can be compared without dividing by the
        // length.
        for (size_t at = start; at < Audio::Recording().size(); ++at) sum += std::pow(Audio::Recording()[at], 2);
        return sum;
    };
    double one = energy(0);
    // Lets the single coin die away before the row begins.
    RunFor(2);
    EXPECT_LT(energy(20), 2 * one); // three times as much where each is heard in full
}

TEST_F(Sounds, AClickHardlyHoldsTheMusicBack) {
    auto energy = [](bool hasClick) { // of the music, as soon as the click is over
        // Not ASSERT, which returns nothing and so cannot stand in a lambda that returns a number.
        // Opened anew for each of the two measurements.
        EXPECT_TRUE(Audio::OpenRecorder());
        SoundManager::PlayBgm("World", 0.8f);
        RunFor(3);
        if (hasClick) SoundManager::PlaySfx("UI_Click_Switch");
        // Waits also without a click, so that both measurements hear the same tenth of a second of
        // the music.
        RunFor(0.25);
        size_t start = Audio::Recording().size();
        RunFor(0.1);
        double sum = 0;
        for (size_t at = start; at < Audio::Recording().size(); ++at) sum += std::pow(Audio::Recording()[at], 2);
        SoundManager::StopBGM();
        return sum;
    };
    double alone = energy(false);
    // 0.35 of the energy is about 0.6 of the loudness of the wave, or 4.6 dB less.
    EXPECT_GT(energy(true), 0.35 * alone);
}

TEST_F(Sounds, TheMusicHasNoSeam) {
    ASSERT_TRUE(Audio::OpenRecorder());
    SoundManager::PlayBgm("World", 1);
    float length = Resources::Load<AudioClip>("Sound/BGM/World")->Length();
    // Five seconds beyond the first round leave room for the 3 s that are compared, even if the
    // music begins a little late.
    RunFor(length + 5);
    const std::vector<float>& heard = Audio::Recording();
    // Both count samples of one channel. start moves past the silence before the music, so that
    // the rounds are laid upon each other from the first sound.
    size_t start = 0, round = size_t(std::lround(length * Rate));
    while (heard[2 * start] == 0) ++start;
    // The second round is the first one again, to the sample, and goes on from its end without a step.
    for (size_t i = start; i < start + 3 * Rate; ++i) ASSERT_NEAR(heard[2 * i], heard[2 * (i + round)], 0.002) << i;
    // About 4.5 ms on each side of the seam.
    EXPECT_LT(LoudestClick(start + round - 200, start + round + 200), 0.001f);
}

TEST_F(Sounds, SourcesAndRepeatsHaveLimits) {
    SoundManager::Init();
    for (int i = 0; i < 100; ++i) SoundManager::PlaySfx("Hit_Sword1"); // a hundred foes are hit in one frame
    EXPECT_EQ(Audio::CountStarts("Hit_Sword1"), 1);
    for (int frame = 0; frame < 7; ++frame) { // that of the first start, and six more
        RunFrame();
        SoundManager::PlaySfx("Hit_Sword1");
        // Up to frame 5 no more than six frames, a tenth of a second, have passed; with frame 6 it
        // is more, and the second start comes.
        EXPECT_EQ(Audio::CountStarts("Hit_Sword1"), frame < 6 ? 1 : 2) << frame;
    }
    // Frees the sources that are still busy, so that the count below begins at none.
    AudioManager::StopAudio_All();
    // AudioManager itself has no limit on repeats: 64 calls get a source, the last six get none.
    for (int i = 0; i < 70; ++i) EXPECT_EQ(bool(AudioManager::PlaySFX("Sound/SFX/EarthQuake").Source), i < 64) << i;
    // Long enough for the effects to end and give their sources back.
    RunFor(4);
    EXPECT_TRUE(AudioManager::PlaySFX("Sound/SFX/EarthQuake").Source);
}

TEST_F(Sounds, EffectsTakeTheirSourcesInTurn) {
    int fish = 0, bird = 0; // keys are any objects
    AudioPlayInfo loop = AudioManager::PlaySFX(&fish, "Sound/SFX/Boomerang", 1, 1, true, 0, {});
    AudioPlayInfo once = AudioManager::PlaySFX(&bird, "Sound/SFX/UI_Click_Switch", 1, 1, false, 0.5f, {});
    RunFor(0.48);
    EXPECT_TRUE(once.IsPlaying()); // its delay counts
    RunFor(0.52);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_TRUE(loop.IsPlaying());

    // With the two above, each source has now been given out once. The next call wraps round and
    // finds the one whose click is over, while the loop still holds its own.
    for (int i = 0; i < 62; ++i) EXPECT_TRUE(AudioManager::PlaySFX("Sound/SFX/EarthQuake").IsPlaying());
    AudioPlayInfo reused = AudioManager::PlaySFX("Sound/SFX/YouWin");
    EXPECT_EQ(reused.Source, once.Source);
    EXPECT_FALSE(AudioManager::PlaySFX("Sound/SFX/YouWin").Source); // all 64 are busy
    // A key is tied to the effect, not to the source, so it has no hold on the one that came
    // after.
    AudioManager::StopAudio_TargetKey(&bird);
    EXPECT_TRUE(reused.IsPlaying());
    AudioManager::StopAudio_TargetKey(&fish);
    EXPECT_FALSE(loop.IsPlaying());
    AudioManager::StopAudio_All();
    EXPECT_FALSE(reused.IsPlaying());
}

TEST_F(Sounds, MutesAreKeptAndMusicGoesOnByItsList) {
    SoundManager::SetIsMuteSFX(true);
    EXPECT_EQ(Preferences::GetInt("IsMuteSFX"), 1);
    SoundManager::PlaySfx("Jump");
    // Muting turns the volume to 0 and does not keep the effect from starting.
    EXPECT_EQ(Audio::Starts().back().volume, 0);
    SoundManager::SetIsMuteSFX(false);

    AudioManager::PlayBGMList({"Sound/SFX/Jump", "Sound/BGM/None", "Sound/SFX/Punch"});
    // The first clip of the list has just been started and is the last entry.
    size_t before = Audio::Starts().size() - 1;
    RunFor(3);
    std::string heard;
    for (size_t i = before; i < before + 4; ++i) heard += Audio::Starts()[i].clip + " ";
    EXPECT_EQ(heard, "Jump Punch Jump Punch ");
    SoundManager::PlayBgm("World", 0.8f);
    // Asking for unknown music must not silence what plays.
    SoundManager::PlayBgm("None");
    RunFor(0.2);
    EXPECT_EQ(Audio::Starts().back().clip, "World");
    EXPECT_TRUE(AudioManager::IsPlayingBGM());
    SoundManager::StopBGM();
    EXPECT_FALSE(AudioManager::IsPlayingBGM());
}
