#pragma once
#include "Engine/Core/Log.h"
#include "Engine/Math/Vector.h"
#include "Engine/Text/Format.h"
#include <functional>
#include <string>
#include <string_view>
#include <vector>
// Whoever plays meets them, and asks about them.
#include "Game/Battle/EnemySpawner.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Types/AbilityType.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"

// Starts the game headless in a test, and plays it as a thumb would:
//   Play play;
//   play.UntilGameScene();
//   play.Tap("OptionView/BTN_Close");
//   play.Seconds(600);
// Time is the game's own, so ten minutes take a second or two. The player's files are new, unless a folder is given.
class Play {
public:
    explicit Play(std::string scene = {}, std::string dataFolder = {});
    ~Play(); // quits

    void Frames(int count);
    void Seconds(double seconds);
    bool Until(const std::function<bool()>& condition, double patience = 60); // fails the test when it takes longer
    bool UntilScene(std::string_view name);
    bool UntilGameScene();        // its start-up is done and the player can play
    void SkipToQuest(int32_t id); // those before it, of its group, are done and claimed

    // Gestures, with the time they take. Points as in Engine/Input/Thumb.h.
    void Tap(std::string_view widget);
    void Tap(Engine::Vector2 point);
    void Drag(std::vector<Engine::Vector2> points, double seconds);
    void Shot(const std::string& file); // a picture of the next frame, to look at while a test is written

    // An earlier run of the game, in a process of its own and over when this returns; the folder has its files. Before any other play.
    static void Before(const std::string& dataFolder, const std::function<void(Play&)>& run, const std::string& scene = {});
};

// A folder for a test's files, gone with it.
class TestFolder {
public:
    TestFolder();
    ~TestFolder();
    const std::string path;
};
