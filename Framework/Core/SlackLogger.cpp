/*
 * Send drops call stacks already seen, leaves a marker in the database and starts Co_Send, which
 * posts a chat message and then answers it in its thread with the call stack, the device rows and
 * a screenshot. Each step of Co_Send needs the one before: a failed one is logged and ends the
 * report. Init fills the device rows, and Send calls it itself. A release build gets empty bodies
 * instead.
 */
#include "Framework/Core/SlackLogger.h"

#ifdef RELEASE_BUILD // no reporter in what players get
namespace Quorvel {
void SlackLogger::Init() {}
void SlackLogger::Send(const std::string&, const std::string&) {}
void SlackLogger::SendErrorEvent() {}
// The co_return makes this a coroutine that ends at once, so it can be started in both kinds of
// build.
Engine::Routine SlackLogger::Co_SendPlayTime() { co_return; }
} // namespace Quorvel
#else

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Engine/Text/Text.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/App.h"
#include <unordered_set>

namespace Quorvel {

using namespace Engine;
using BuildTools::BuildSecrets;

static RunValue<std::vector<Json>> _additionalDatas;        // about the device, in every report
static RunValue<std::unordered_set<std::string>> _reported; // call stacks of this run

static Json Row(const char* color, const char* title, const std::string& text) {
    Json row = Json::Object();
    row.Set("color", color);
    row.Set("title", title);
    row.Set("text", text);
    return row;
}
static std::string Platform() { return Device::IsAndroid() ? "aos" : "ios"; }

void SlackLogger::Init() {
    if (std::exchange(*IsInited, true)) return;
    _additionalDatas = {Row("5040ff", "Device Name", "- " + Device::Name()), Row("5040ff", "Device Model", "- " + Device::Model()),
                        Row("5040ff", "Operating System", "- " + Device::OperatingSystem())};
}

// A version has one address per folder and platform, such as
// error_log/com_example_game/aos/1_2_3.json for version 1.2.3, so a repeated marker overwrites the
// same 1. Nothing waits for the answer. Without a DatabaseUrl there is no marker.
void SlackLogger::SendMarker(const std::string& folder) {
    const std::string& base = BuildSecrets::Get().DatabaseUrl;
    if (base.empty()) return;
    Http::Send({.method = "PUT",
                .address = base + folder + "/" + Http::Encode(Replace(Device::BundleId, ".", "_")) + "/" + Platform() + "/" +
                           Http::Encode(Replace(Device::AppVersion, ".", "_")) + ".json",
                .body = "1"});
}
void SlackLogger::SendErrorEvent() { SendMarker("error_log"); }

Routine SlackLogger::Co_SendPlayTime() {
    for (double played = 0; played < 600; played += Time::DeltaTime()) co_await NextFrame();
    SendMarker("test_log");
}

// The call stack alone decides what is a repeat: another message with the same stack is dropped,
// and of errors with an empty stack only the first goes out. The stack is recorded before the
// token is looked at, so a build without ChatToken can still leave its marker.
void SlackLogger::Send(const std::string& condition, const std::string& stackTrace) {
    if (!BuildSetting::IS_DEV()) return;
    Init();
    if (!_reported->insert(stackTrace).second) return;
    // Errors with this word, in capitals or not, can go to the chat but leave no marker.
    if (ToLower(condition).find("anzu") == std::string::npos) SendErrorEvent();
    if (BuildSecrets::Get().ChatToken.empty()) {
        static bool isTold = false;
        if (!std::exchange(isTold, true)) Log::Info("SEND_TO_SLACK] Off: the build's secrets have no ChatToken.");
        return;
    }
    App::Coroutine(Co_Send(condition, stackTrace));
}

static std::string Attachments(std::vector<Json> rows) {
    Json list = Json::List();
    for (Json& row : rows) list.Add(std::move(row));
    return list.Write();
}

// Takes its texts by value: it runs on over many frames after Send has returned, and references
// would dangle.
Routine SlackLogger::Co_Send(std::string condition, std::string stackTrace) {
    const BuildSecrets& secrets = BuildSecrets::Get();
    const std::string product(Device::ProductName), channel = BuildSetting::SLACK(), icon = ":" + BuildSetting::CODE() + ":";
    Log::Info("SEND_TO_SLACK] Begin.");
    std::string others;
    // Ids U1 and U2 become " <@U1> <@U2>", which the chat shows as mentions.
    for (const std::string& id : BuildSetting::EX_DEVELOPER_IDS()) others += " <@" + id + ">";
    std::string text = Format("`Alert!`  `{0}`  {1}  v{2}  {3}\n<@{4}>{5}", BuildSetting::IS_DeployAll() ? "QA" : "DEV", product,
                              Device::AppVersion, "Android", BuildSetting::DEVELOPER_ID(), others);
    // Adds the fields that both text messages share. It doesn't wait: the caller looks at isDone
    // frame by frame.
    auto post = [&](std::vector<std::pair<std::string, std::string>> fields) {
        fields.insert(fields.begin(), {"token", secrets.ChatToken});
        fields.push_back({"icon_emoji", icon});
        fields.push_back({"username", product});
        return Http::Send({.method = "POST", .address = secrets.ChatUrl + "api/chat.postMessage", .form = std::move(fields)});
    };

    auto answer = post({{"channel", channel}, {"text", text}, {"attachments", Attachments({Row("ff5040", "Exception type", condition)})}});
    while (!answer->isDone) co_await NextFrame();
    if (!answer->IsSuccess() || answer->body.empty()) {
        Log::Info("SEND_TO_SLACK] Failed to send main message.");
        co_return;
    }
    Log::Info("SEND_TO_SLACK] Send main message.");
    Json json = Json::Parse(answer->body);
    if (!json.IsObject()) {
        Log::Info("SEND_TO_SLACK] Failed to parse thread ts");
        co_return;
    }
    // The ts of the first message names its thread; both later posts carry it as thread_ts, which
    // makes them replies.
    std::string thread = json["ts"].Text();

    std::vector<Json> rows = {Row("50ff40", "Callstack", stackTrace)};
    rows.insert(rows.end(), _additionalDatas->begin(), _additionalDatas->end());
    answer = post({{"thread_ts", thread}, {"channel", channel}, {"attachments", Attachments(std::move(rows))}});
    while (!answer->isDone) co_await NextFrame();
    if (!answer->IsSuccess() || answer->body.empty()) {
        Log::Info("SEND_TO_SLACK] Failed to send thread message.");
        co_return;
    }
    Log::Info("SEND_TO_SLACK] Send thread message.");
    if (!Json::Parse(answer->body).IsObject()) {
        Log::Info("SEND_TO_SLACK] Failed to parse thread ts2");
        co_return;
    }

    // Left in place, it would pass the check below even if the new picture failed.
    Files::Delete("screen_shot.png"); // of an earlier report
    // Waits until the frame is drawn, so that the picture shows it whole.
    co_await EndOfFrame();
    Screen::SavePng(Files::PathOf("screen_shot.png"));
    // Gives the picture time to reach the disk before it is looked for.
    co_await Seconds(2);
    if (!Files::Exists("screen_shot.png")) {
        Log::Info("SEND_TO_SLACK] Failed to make a Screenshop");
        co_return;
    }
    answer = Http::Send(
        {.method = "POST",
         .address = secrets.ChatUrl + "api/files.upload",
         .form = {{"token", secrets.ChatToken}, {"thread_ts", thread}, {"channels", channel}, {"icon_emoji", icon}, {"username", product}},
         .fileField = "file",
         .filePath = Files::PathOf("screen_shot.png"),
         .fileName = "screenshot.png",
         .fileType = "image/png"});
    while (!answer->isDone) co_await NextFrame();
    if (!answer->IsSuccess() || answer->body.empty()) {
        Log::Info("SEND_TO_SLACK] Failed to send screenshop message.");
        co_return;
    }
    Log::Info("SEND_TO_SLACK] Send screenshop message.");
    Log::Info("SEND_TO_SLACK] End");
}

} // namespace Quorvel

#endif
