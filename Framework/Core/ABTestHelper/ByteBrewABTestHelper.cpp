/*
 * Starts the product analytics service and brings its remote values into the game's configuration.
 * An update asks the service to refresh; the callback then goes through the keys known to
 * RemoteValues, filters each answer and writes the ones that are not empty. The same pass passes
 * the player's A/B group to the analytics manager.
 */
#include "Framework/Core/ABTestHelper/ByteBrewABTestHelper.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Services/Services.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"

namespace Quorvel {

using namespace Engine;

static FuncLogPrinter& Printer(const char* function) {
    static LogClassPrinter printer("ByteBrewABTestHelper", "#5588ff");
    return printer.GetFuncPrinter(function);
}

void ByteBrewABTestHelper::Init() {
    Printer("Init").Begin();
    SceneObject* origin = Resources::Load<SceneObject>("ByteBrew");
    // Both early returns come before Start, so without the prefab this method does not start the
    // service.
    if (!origin) return Log::Error("[ByteBrewABTestHelper.Init] ByteBrew 프리팹 로드에 실패했습니다.");
    SceneObject* service = Copy(origin);
    if (!service) return Log::Error("[ByteBrewABTestHelper.Init] ByteBrew 오브젝트 생성에 실패했습니다.");
    Scene::Keep(service);
    Services::ProductAnalytics().Start();
    Printer("Init").End(Format("result: {0}", IsInited()));
}
bool ByteBrewABTestHelper::IsInited() { return Services::ProductAnalytics().IsStarted(); }

// Only characters that a value can mean something with.
static std::string Filtered(std::string text) {
    constexpr std::string_view marks = ",./<>?;:~!@#$%^&*()_+-=`";
    // Bytes from 128 up are dropped before isalnum is asked, which keeps the locale out of it and
    // removes UTF-8 letters outside ASCII. Blanks, quotes, braces and square brackets go as well:
    // {"a": 1} becomes a:1.
    std::erase_if(text, [&](unsigned char c) { return !(c < 128 && std::isalnum(c)) && marks.find(char(c)) == std::string_view::npos; });
    return text;
}
static std::string Value(const std::string& key) { return Filtered(Services::ProductAnalytics().RemoteValue(key)); }

void ByteBrewABTestHelper::UpdateRemoveConfig(std::function<void(bool)> done) {
    Printer("UpdateRemoveConfig").Begin();
    Printer("UpdateRemoveConfig").Call("RefreshRemoteValues");
    Services::ProductAnalytics().RefreshRemoteValues([done] {
        auto& print = Printer("UpdateRemoveConfig");
        print.Callback("RefreshRemoteValues");
        std::vector<std::string> keys = RemoteValues::Keys();
        if (keys.empty()) {
            print.End("not found remoteconfig. isChanged: FALSE");
            // Without keys the A/B group below is not looked at either.
            return done(false);
        }
        bool isChanged = false;
        for (const std::string& key : keys) {
            std::string value = Value(key);
            print.Log("key: " + key + ",  cur: " + RemoteValues::Get(key) + ",  new: " + value);
            // An empty answer leaves the shipped value in place. With |= Change still runs for the
            // keys after the first change, which a short-circuiting || would skip.
            if (!value.empty()) isChanged |= RemoteValues::Change(key, value);
        }
        // AB_TEST names another key, and that key's value is the group: if AB_TEST is exp_1 and
        // exp_1 is B, the manager gets exp_1 and B. This does not count as a change.
        if (std::string abKey = Value("AB_TEST"); !abKey.empty() && abKey != "null")
            AnalyticsManager::Instance().SetABStatus(abKey, Value(abKey));
        print.End(Format("isChanged: {0}", isChanged));
        done(isChanged);
    });
}

} // namespace Quorvel
