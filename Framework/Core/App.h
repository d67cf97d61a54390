#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Text/DateTime.h"
#include <atomic>

namespace Quorvel {

ENUM(ResolutionType, Native = 0, _540 = 1, _720 = 2, _900 = 3, _1080 = 4)

// The languages that the system can name, by their numbers in the preferences.
ENUM(SystemLanguage, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch, English, Estonian, Faroese,
     Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian,
     Polish, Portuguese, Romanian, Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
     ChineseSimplified, ChineseTraditional, Hindi, Unknown)

// Lives from the first frame to the last. Brings up the outside services and the tables, one step a frame; hosts what must outlive
// its starter; hears of pause, resume and quit.
class App : public Engine::Component {
public:
    static constexpr int DEFAULT_LAN = 10;

    // Routines that no scene change ends. They hold references and copies, never a bare `this`.
    static Engine::RoutineHandle Coroutine(Engine::Routine routine);
    static void CancelCoroutine(const Engine::RoutineHandle& handle) { handle.Stop(); }
    static void SwapCoroutine(Engine::RoutineHandle& slot, Engine::Routine routine); // stops what is in it first
    static void ReleaseCoroutine(Engine::RoutineHandle& slot);

    static int Language();
    static void SetLanguage(int language);
    static bool IsChangedLanguage();
    static void SetIsChangedLanguage(bool isChanged);

    static bool IsInitialized(); // all start-up steps are done
    static inline Engine::RunEvent<> OnChangedRemoteConfig;
    static inline std::atomic<bool> IsInitedFirebase = false; // written by a worker thread
    static inline Engine::RunValue<bool> IsWaitingUMPProc = false;

    static void SetResolution(ResolutionType type);
    static void SetResolution(int shortSide);
    static void SetResolutionNative();
    static void RegistDontDestroy();

    // Services that this game does without: each only says so.
    static void LoadAppOpenAd();
    static void LoadAudioAd();
    static void LoadAppBroda();
    static void InitGoogleNative() {}
    static void InitAnzu();

    void OnCreate() override;
    void Start() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnDestroy() override;

private:
    Engine::Routine Co_Start();
    Engine::Routine Co_InitStatics();
    Engine::Routine Co_InitAdManager();
    Engine::Routine Co_UpdateRemoteConfigWithByteBrew();
    Engine::Routine InitFirebase();
    static void InitSessionManager();
    static void InitFacebook();
    static void SetAdvertiserTrackingEnabled(bool isEnabled);
    static void AppendCampaignInfoToFirebaseUserProperty();
    static void OnChangedAdjustAttribution();
    static void LogMessageReceiver(const Engine::LogLine& line);

    bool _isInitialized = false;
    Engine::DateTime _pausedTime;

    static inline Engine::Ref<App> singleton;
    static inline Engine::RunValue<int> _language = int(SystemLanguage::Unknown); // not read yet
    static inline Engine::RunValue<bool> _initFB = false;
};

} // namespace Quorvel
