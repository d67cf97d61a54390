#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Http.h"
#include "Game/Statics/Parser.h"
#include "Game/Statics/StageData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel::Statics;

// What the server says, whether the load counts as a success, and how many lands there are afterwards.
TEST(ServerTables, ReplaceOnlyWhatArrivesWhole) {
    constexpr const char* newStages = R"([{"id": 1}, {"id": 1, "Name": "Far"}, {"id": 8, "Name": "Farther"}])";
    struct {
        const char *versions, *stages;
        int status;
        bool isSuccess;
        int count;
    } cases[] = {
        {"<html>", newStages, 200, true, 7}, // no manifest: the shipped tables
        {R"({"StageData": 2, "../../Secrets": 1})", newStages, 200, true, 8},
        {R"({"StageData": 2})", newStages, 404, false, 8},
        {R"({"StageData": 2})", "[{\"id\": 1}, {\"id\": 9}", 200, false, 8},
        {R"({"StageData": 2})", R"({"error": "not found", "code": 404})", 200, false, 8},
        {R"({"StageData": 1})", "", 200, true, 8},
    };
    TestFolder folder;
    ASSERT_TRUE(Files::SetFolder(folder.path));
    Time::UseFixedFrames(1 / 60.f);
    Log::SetShown(LogLevel::None);
    Helper::Init(std::make_unique<Parser>());
    for (auto& [versions, stages, status, isSuccess, count] : cases) {
        SCOPED_TRACE(std::string(versions) + " " + stages);
        Http::StandIn = [&](const Http::Request& request) {
            // A path in the manifest, as in the second case, must not become part of an address.
            EXPECT_EQ(request.address.find("Secrets"), std::string::npos);
            bool isManifest = request.address.ends_with("/versions.json");
            return Http::Answer{.status = isManifest ? 200 : status, .body = isManifest ? versions : stages};
        };
        // Stays -1 if the callback is not called, which matches neither result.
        int heard = -1;
        auto* host = SceneObject::Create("host")->AddComponent<Component>();
        host->StartRoutine(Helper::Co_LoadFromServer([&](bool result) { heard = result; }));
        RunFrame();
        EXPECT_EQ(heard, int(isSuccess));
        EXPECT_EQ(StageData::MaxStage(), count);
    }
    Http::StandIn = nullptr;
}
