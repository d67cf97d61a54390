/*
 * Brings the game's services up in a fixed order and then looks after pausing, language and
 * resolution. OnCreate asks for the player's consent, loads the record and hooks the error log;
 * Start then runs Co_Start, which spreads the services over frames and waits where an answer is
 * needed. Flags carry the answers from callbacks back to the waiting routines, and consent, remote
 * settings and Firebase have time limits, so the game starts without them if they are slow. Only
 * when Co_Start has passed these steps does IsInitialized become true, and OnPause holds back its
 * advert until then.
 */
#include "Framework/Core/App.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/Ads/CMP/UMPHelper.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/ABTestHelper/ByteBrewABTestHelper.h"
#include "Framework/Core/AnalyticsCommon/AdjustVersionHelper.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/Audio/AudioManager.h"
#include "Framework/Core/Performance/FirebasePerformance.h"
#include "Framework/Core/Performance/FpsMonitor.h"
#include "Framework/Core/SlackLogger.h"
#include "Framework/Core/User.h"
#include "Framework/Statics/DataBase.h"
#include "Framework/Statics/Helper.h"
#include "Framework/Telmar/IAP_v2/DataBase.h"
#include "Framework/Telmar/IAP_v2/PaymentManager.h"
#include "Framework/Util/ScreenLog/ScreenLogPrinter.h"

namespace Quorvel {

using namespace Engine;

COMPONENT(App)

// The start-up is read in the log: every line begins alike.
static void Tell(std::string_view text) { Log::Info("[Quorvel.App.Start] " + std::string(text)); }

// ---- Creation

void App::OnCreate() {
    IsInitedFirebase = false; // with the next one, what no RunValue can begin anew
    User::LastAdTime = User::SteadyNow();
    Log::Info("[Quorvel.App.Awake] Call UMPHelper.RunUMPProc");
    // Set before the call, so that a callback which comes at once finds it true and isn't taken
    // for a late one.
    IsWaitingUMPProc = true;
    UMPHelper::RunUMPProc([] {
        // An answer in time only ends the wait, and Co_Start passes the choice on at its own step.
        // If Co_Start has already cleared the flag, the callback goes on and passes the choice on
        // itself.
        if (std::exchange(*IsWaitingUMPProc, false)) return;
        // Later than the start-up could wait: who hears of the player already hears what he allows.
        Services::Ads().SetUserConsents(UMPHelper::AllowsTracking());
        SetAdvertiserTrackingEnabled(UMPHelper::AllowsTracking());
    });
    // Reads the file even if a getter has loaded the record before, so a new App starts from what
    // was saved.
    User::Init(true);
    // Development builds keep the full log; others do so only when the build setting asks for it.
    if (!BuildSetting::IS_DEV() && !BuildSetting::IS_ON_DEBUGLOG_AT_RELEASEMODE()) Log::SetFilter(LogLevel::Error);
    Screen::SetFrameRate(60);
    if (!singleton)
        singleton = this;
    else if (singleton != this)
        Destroy(GetObject());
    if (BuildSetting::IS_DEV()) SlackLogger::Init();
    ScreenLogPrinter::Init();
    Log::OnLine(LogLevel::Error).Add(&App::LogMessageReceiver);
    Telmar::IAP_v2::DataBase::CollectItems();
}
void App::OnDestroy() {
    // Must name the same function that OnCreate added, or error lines would go on reaching it
    // after the App is gone.
    Log::OnLine(LogLevel::Error).Remove(&App::LogMessageReceiver);
    QvPerformance::PerformanceManager::Cleanup();
}

// Receives error lines from anywhere in the game. Don't call Log::Error in here, as that line
// could come straight back to this function.
void App::LogMessageReceiver(const LogLine& line) {
    Services::AppAnalytics().LogCrash(line.text + line.place);
    if (BuildSetting::IS_DEV()) SlackLogger::Send(line.text, line.place);
}

// True also when a service timed out or failed: it says that the start-up has run through, not
// that each service is there.
bool App::IsInitialized() { return singleton && singleton->_isInitialized; }
void App::RegistDontDestroy() {
    if (!singleton) return;
    singleton->GetObject()->SetActive(true);
    Scene::Keep(singleton->GetObject());
}

// ---- Start-up: one step a frame, each awaited where the next one needs it.

void App::Start() { StartRoutine(Co_Start()); }

Routine App::Co_Start() {
    Tell("Begin");
    RegistDontDestroy();
    co_await NextFrame();
    for (float budget = 5; IsWaitingUMPProc && budget > 0; budget -= Time::DeltaTime()) co_await NextFrame(); // a form stops the clock
    // Closes the wait whether or not the answer came. From here on, the callback in OnCreate
    // treats an answer as late and passes it on itself.
    IsWaitingUMPProc = false;
    InitSessionManager();
    co_await NextFrame();
    AdjustVersionHelper::InitAdjust();
    co_await NextFrame();
    InitFacebook();
    co_await NextFrame();
    Tell("Proc PaymentManager. Begin");
    Telmar::IAP_v2::PaymentManager::Initialize();
    Tell("Proc PaymentManager. End");
    co_await NextFrame();
    // Awaited, so the steps below start only once the data has loaded or failed to.
    co_await Co_InitStatics();
    Tell("Proc AudioManager. Begin");
    AudioManager::Init(64, 64, 32);
    Tell("Proc AudioManager. End");
    co_await NextFrame();
    Tell("Proc Update RemoteConfig. with GA. Not USE");
    co_await NextFrame();
    Tell("Proc Analytics v3. Begin");
    AnalyticsManager::Instance().Init();
    Tell("Proc Analytics v3. End");
    co_await NextFrame();
    co_await Co_InitAdManager();
    for (int unused = 0; unused < 5; ++unused) co_await NextFrame();
    // Comes well after InitFacebook, which gives the social service time to get ready. If it still
    // isn't, the call only leaves a note for the callback there.
    SetAdvertiserTrackingEnabled(UMPHelper::AllowsTracking());
    co_await NextFrame();
    co_await Co_UpdateRemoteConfigWithByteBrew();
    Tell("Proc MobileNotification. Not USE");
    co_await NextFrame();
    Tell("Proc Init Firebase. Begin");
    co_await InitFirebase();
    Tell("Proc Init Firebase. End");
    // Set only after the waits above; until then OnPause neither reports a return to the game nor
    // shows an advert.
    _isInitialized = true;
    co_await NextFrame();
    Tell("End");
    if (BuildSetting::IS_DEV() && !BuildSetting::IS_DeployAll()) StartRoutine(SlackLogger::Co_SendPlayTime());
    // Starts last, so the load of the start-up steps comes before the measurement.
    QvPerformance::PerformanceManager::Instance().StartMeasurement();
}

void App::InitSessionManager() {
    SessionTimeTracker::Initialize();
    DeviceInstallationInfo::RecordAccessDate();
    // The callback only writes to the log, and only in development builds.
    DeviceInfoManager::Initialize([] {
        if (!BuildSetting::IS_DEV()) return;
        Log::Info("기기 설치일 출력 : {0}", DeviceInstallationInfo::InstallationDate());
        Log::Info("국가 코드 : " + DeviceInfoManager::CountryCode());
        Log::Info("유저 유입 채널 출력 : " + DeviceInstallationInfo::UserAcquisitionChannel());
        Log::Info("가입 기준 경과일수 출력 : {0}", DeviceInstallationInfo::GetDaysSinceInstallation());
        Log::Info("접속한 날짜 수 출력 : {0}", DeviceInstallationInfo::GetActiveDaysCount());
        Log::Info("세션 카운트 출력 : {0}", SessionTimeTracker::GetSessionCount());
        Log::Info("누적 플레이 타임 출력 : {0}", SessionTimeTracker::GetTotalPlayTimeSeconds());
        Log::Info("오늘 플레이 타임 출력 : {0}", SessionTimeTracker::GetTodayPlayTimeSeconds());
        Log::Info("누적 유저 플레이 타임 출력 : {0}", SessionTimeTracker::GetUserTotalPlayTimeSeconds());
    });
}

static RunValue<bool> hasMissedTracking; // the social service wasn't up when it was to hear what he allows

void App::InitFacebook() {
    if (_initFB) return;
    Tell("Proc Facebook. Begin");
    // Runs at once if the service is already up, otherwise when Initialize answers, which may be
    // after the closing log line below.
    auto begin = [] {
        if (!Services::SocialNetwork().IsInitialized()) return; // it refused
        // Asks for the choice now rather than using the value that was missed, since the player
        // may have answered since. It goes before ActivateApp, so the service knows the choice
        // before the first activation is reported.
        if (*hasMissedTracking) Services::SocialNetwork().SetAdvertiserTracking(UMPHelper::AllowsTracking());
        Services::SocialNetwork().ActivateApp();
    };
    if (Services::SocialNetwork().IsInitialized())
        begin();
    else
        Services::SocialNetwork().Initialize(begin);
    Tell("Proc Facebook. End");
    _initFB = true;
}
// Can be called at any time: before the service is up, only the fact that a call was missed is
// kept, and InitFacebook's callback makes up for it.
void App::SetAdvertiserTrackingEnabled(bool isEnabled) {
    Tell(Format("Proc Advertiser Tracking. Facebook. enabled: {0}. Begin", isEnabled));
    if (Services::SocialNetwork().IsInitialized())
        Services::SocialNetwork().SetAdvertiserTracking(isEnabled);
    else
        hasMissedTracking = true;
    Tell(Format("Proc Advertiser Tracking. Facebook. enabled: {0}. End", isEnabled));
    Tell(Format("Proc Advertiser Tracking. AudienceNetwork. enabled: {0}. Not USE", isEnabled));
}

Routine App::Co_InitStatics() {
    Tell("Proc Statics. Begin");
    // Without a parser the data can't be read. The error is logged and Co_Start carries on with
    // its next step.
    if (!Statics::Helper::MakeParser) {
        Log::Error("[Quorvel.App.Start] Proc Statics. Fail. Quorvel.Statics.Parser is null");
        co_return;
    }
    // The parser has to be in place before Load is called.
    Statics::Helper::Init(Statics::Helper::MakeParser());
    // Shared with the callback, so the flag still exists if the answer comes after this routine
    // has gone. The wait has no time limit, so Load must answer on failure too.
    auto isWaiting = std::make_shared<bool>(true);
    Statics::Helper::Load([isWaiting](bool isSuccess) {
        *isWaiting = false;
        // A failed load also ends the wait, but the data base is then not marked as initialized.
        if (isSuccess) Statics::DataBase::SetInitialized();
    });
    while (*isWaiting) co_await NextFrame();
    Tell("Proc Statics. End");
}

Routine App::Co_InitAdManager() {
    Tell("Proc AdManager. Begin");
    auto isWaiting = std::make_shared<bool>(true);
    // The start-up stands still until this callback comes, as this wait has no time limit either.
    AdManager::Init([isWaiting] { *isWaiting = false; });
    while (*isWaiting) co_await NextFrame();
    Tell("Proc AdManager. End");
}

// Both waits share one budget of five seconds; a later answer still counts.
Routine App::Co_UpdateRemoteConfigWithByteBrew() {
    constexpr const char* trace = "QV_RemoteConfig_b";
    const std::string step = "Proc Update RemoteConfig. With ByteBrew. ";
    FirebasePerformance::StartTrace(trace);
    Tell(step + "Begin");
    ByteBrewABTestHelper::Init();
    // If Init takes 2 of the 5 seconds, the update below has 3 left.
    float budget = 5;
    while (!ByteBrewABTestHelper::IsInited()) {
        co_await NextFrame();
        budget -= Time::DeltaTime();
        if (budget < 0) {
            Log::Info("[Quorvel.App.Co_UpdateRemoteConfigWithByteBrew] STOP. Timeout");
            // The trace has to be stopped on this way out as well. The update isn't asked for,
            // because the helper isn't ready.
            FirebasePerformance::StopTrace(trace);
            co_return;
        }
    }
    Tell(step + "Call ByteBrewABTestHelper.UpdateRemoveConfig");
    auto isWaiting = std::make_shared<bool>(true);
    // Captures copies, not references: after a timeout the routine and its locals are gone, while
    // the answer can still arrive and raise OnChangedRemoteConfig.
    ByteBrewABTestHelper::UpdateRemoveConfig([isWaiting, step](bool isChanged) {
        *isWaiting = false;
        Tell(step + Format("Callback ByteBrewABTestHelper.UpdateRemoveConfig. isChanged: {0}", isChanged));
        if (isChanged) OnChangedRemoteConfig();
    });
    while (*isWaiting) {
        co_await NextFrame();
        budget -= Time::DeltaTime();
        // Looks at the flag again, because the answer may have come during the very frame in which
        // the time ran out.
        if (*isWaiting && budget < 0) {
            Tell(step + "Stop. Timeout");
            break;
        }
    }
    Tell(step + "End");
    FirebasePerformance::StopTrace(trace);
}

Routine App::InitFirebase() {
    auto tell = [](const std::string& text) { Log::Info("[Quorvel.App.InitFirebase] " + text); };
    tell("BEGIN");
    auto isWaiting = std::make_shared<std::atomic<bool>>(true); // a worker thread answers
    tell("CALL | CheckAndFixDependenciesAsync");
    Services::AppAnalytics().CheckDependencies([isWaiting, tell](bool isAvailable, const std::string& result) {
        tell("CALLBACK | CheckAndFixDependenciesAsync");
        // The result is written before the flag that ends the wait, so the loop below can't finish
        // on an answer and then read an old result.
        if (isAvailable)
            IsInitedFirebase = true;
        else
            Log::Error(Format("Could not resolve all Firebase dependencies {0}", result));
        *isWaiting = false;
    });
    // Waits up to 17 seconds for the worker's answer. Running out ends only this routine, and
    // Co_Start goes on to finish.
    for (float budget = 17; *isWaiting;) {
        budget -= Time::DeltaTime();
        if (budget < 0) {
            tell("STOP | Timeout");
            co_return;
        }
        co_await NextFrame();
    }
    if (IsInitedFirebase) {
        tell("SetUserProperty");
        Services::AppAnalytics().SetUserProperty("version", std::string(Device::AppVersion));
        // The campaign is known only once the attribution has arrived. If it has, its name is sent
        // now; if not, a listener sends it later.
        if (AdjustVersionHelper::IsChangedAttribution()) {
            tell("AppendCampaignInfo at now");
            AppendCampaignInfoToFirebaseUserProperty();
        } else {
            tell("AppendCampaignInfo lazy");
            AdjustVersionHelper::RegisterOnChangedAttribution(&App::OnChangedAdjustAttribution);
        }
    }
    tell("END");
    co_await NextFrame();
}
void App::OnChangedAdjustAttribution() {
    AppendCampaignInfoToFirebaseUserProperty();
    // Takes itself off again, so the campaign is sent once for each registration.
    AdjustVersionHelper::UnregisterOnChangedAttribution(&App::OnChangedAdjustAttribution);
}

// "Summer Sale (12345)": the campaign's name, and its id in the last brackets.
void App::AppendCampaignInfoToFirebaseUserProperty() {
    auto tell = [](const std::string& text) { Log::Info("[Quorvel.App.AppendCampaign] " + text); };
    tell("BEGIN");
    std::string name = DeviceInstallationInfo::UserAcquisitionCampaign();
    if (name.empty()) return tell("STOP | name is null or empty");
    // Sent before the id is looked for, so a name without brackets still gets through.
    Services::AppAnalytics().SetUserProperty("campaign_name", name);
    tell("name: " + name);
    // In "Summer Sale (12345)" begin is 12 and end is 18, so the id is the 5 characters from 13
    // on. Searching from the back means that earlier brackets in the name don't matter.
    size_t begin = name.rfind('('), end = name.rfind(')');
    if (begin == std::string::npos || end == std::string::npos) return tell("STOP | not found id.");
    // Covers both "()" and a closing bracket that stands before the opening one, where the length
    // below would wrap round to a huge number.
    if (end <= begin + 1) return tell(Format("id is null or empty. begin: {0},  end: {1}", begin, end));
    std::string id = name.substr(begin + 1, end - begin - 1);
    Services::AppAnalytics().SetUserProperty("campaign_id", id);
    tell("id: " + id);
    tell("END");
}

void App::LoadAppOpenAd() { Tell("Proc AppOpenAd. Not USE"); }
void App::LoadAudioAd() { Tell("Proc AudioAd. Not USE"); }
void App::LoadAppBroda() { Tell("Proc AppBroda. Not USE"); }
void App::InitAnzu() {
    Tell("Proc Anzu. Begin");
    SceneObject* origin = Resources::LoadTemplate("AnzuSDK");
    // A missing template stops only this step, with a line in the log.
    if (!origin) return Tell("Proc Anzu. STOP. failed to load AnzuSDK");
    Scene::Keep(Copy(origin));
    Tell("Proc Anzu. End");
}

// ---- Pause, resume, quit

void App::OnPause(bool isPaused) {
    Log::Info("[Quorvel.App.OnApplicationPause] Begin. pause: {0}", isPaused);
    if (isPaused) {
        SessionTimeTracker::Pause();
        QvPerformance::PerformanceManager::Instance().Pause();
        // Taken from SteadyNow, so changing the device's clock while away can't fake a long
        // absence.
        _pausedTime = User::SteadyNow();
    } else {
        SessionTimeTracker::Resume();
        QvPerformance::PerformanceManager::Instance().Resume();
        double away = User::SteadyNow().SecondsSince(_pausedTime);
        // Short interruptions of up to 5 seconds don't count as a return. After 60 seconds the
        // activation is reported, if the social service is up; after 120 an advert is also asked
        // for, if EnablePauseAd is set.
        if (away > 5 && _isInitialized) {
            if (Services::SocialNetwork().IsInitialized()) Services::SocialNetwork().ActivateApp();
            if (AdManager::EnablePauseAd && away > 90) AdManager::ShowInterstitialByCondition(nullptr, "paused");
        }
    }
    Log::Info("[Quorvel.App.OnApplicationPause] End. pause: {0}", isPaused);
}
void App::OnQuit() { SessionTimeTracker::Quit(); }

// ---- Language and resolution

int App::Language() {
    // Unknown stands for "not read yet", so the preference is fetched on first use. A stored
    // number outside the enum's range gives DEFAULT_LAN instead.
    if (_language == int(SystemLanguage::Unknown)) {
        _language = Preferences::GetInt("sa_l", DEFAULT_LAN);
        if (_language < 0 || _language > int(SystemLanguage::Unknown)) _language = DEFAULT_LAN;
    }
    return _language;
}
void App::SetLanguage(int language) {
    if (_language == language) return;
    _language = language;
    Preferences::SetInt("sa_l", language);
    // The mark is stored in the preferences and stays there until someone calls
    // SetIsChangedLanguage(false).
    SetIsChangedLanguage(true);
}
bool App::IsChangedLanguage() { return Preferences::GetInt("sa_cl") == 1; }
void App::SetIsChangedLanguage(bool isChanged) { Preferences::SetInt("sa_cl", isChanged); }

void App::SetResolution(ResolutionType type) {
    switch (type) {
    case ResolutionType::Native: return SetResolutionNative();
    case ResolutionType::_720: return SetResolution(720);
    case ResolutionType::_900: return SetResolution(900);
    case ResolutionType::_1080: return SetResolution(1080);
    // Any other type falls to a short side of 540.
    default: return SetResolution(540);
    }
}
void App::SetResolution(int shortSide) {
    // Height over width: below 1 is landscape, and a square counts as portrait. The short side is
    // set to the wanted size and the long one follows the ratio, so 1920x1080 with 720 gives
    // 1280x720. A screen whose short side is smaller than that is not scaled up but goes to
    // SetResolutionNative.
    double ratio = double(Screen::Height()) / Screen::Width();
    if (ratio < 1 && Screen::Height() >= shortSide)
        Screen::SetSize(int(shortSide / ratio), shortSide);
    else if (ratio >= 1 && Screen::Width() >= shortSide)
        Screen::SetSize(shortSide, int(ratio * shortSide));
    else
        SetResolutionNative();
}
void App::SetResolutionNative() { Screen::SetSize(Screen::Width(), Screen::Height()); }

} // namespace Quorvel
