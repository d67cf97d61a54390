#pragma once
#include "Engine/Core/Log.h"
#include <functional>
#include <gtest/gtest.h>
#include <string>

// The game's rules with its own tables and a new player, without a scene: weapons, abilities, chests, purse, quests.
class Rules : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;
    void Restart(const std::function<void()>& whileClosed = {}); // the app is closed and started again
    int NewErrors() {
        return Engine::Log::Count(Engine::LogLevel::Error) - std::exchange(_errors, Engine::Log::Count(Engine::LogLevel::Error));
    }

private:
    static void Begin();
    std::string _folder;
    int _errors = 0;
};
