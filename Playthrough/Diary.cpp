/*
 * Runs the game frame by frame and turns what changes between two looks into printed lines and a
 * story that lasts over several sittings. Begin loads the story and must come before the first
 * Frame, so that the clock goes on from the earlier sittings; End stores it. Frame measures each
 * frame and four times a second calls Look, which compares the present state with the one it kept
 * in the variables below. PrintTimeline sets a finished story against the times promised in the
 * docs.
 */
#include "Playthrough/Diary.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Launch.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Playthrough/Giants.h"
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

using namespace Vantrel;

static constexpr char StoryFile[] = "story.json";
static constexpr double PictureInterval = 2;       // seconds
static constexpr double SlowFrame = 16, Start = 5; // milliseconds; seconds in which frames may be slow
static constexpr int32_t MainQuests = QuestManager::MAIN_QUEST_GROUP_ID;

namespace {
Story story;
double before = 0; // played in earlier sittings
std::string doing, pictureFolder;
double nextPicture = 0;
std::set<std::string> complaints;

struct Gains { // while they stay the same, he stands still
    int32_t quest = 0;
    int64_t progress = 0, experience = 0, gold = 0, gems = 0, weapons = 0, pockets = 0;
    bool operator==(const Gains&) const = default;
} gains;
double lastGain = 0, nextLook = 0, nextReminder = 0;
Vector3 lastPlace;
int32_t stage = 0;
bool wasAlive = true, isStandingTold = false;
} // namespace

// Hours simply grow, minutes and seconds wrap: 3725 seconds become 1:02:05.
static std::string Clock(double seconds) {
    return Format("{0}:{1:00}:{2:00}", int(seconds) / 3600, int(seconds) / 60 % 60, int(seconds) % 60);
}
static std::string HoursAndMinutes(double seconds) { return Format("{0}:{1:00}", int(seconds) / 3600, int(seconds) / 60 % 60); }

void Diary::Doing(const std::string& what) { doing = what; }
// Goes on across sittings. What concerns one sitting alone, such as its slow first seconds, is
// measured with InterfaceNow itself.
double Diary::Played() { return before + Time::InterfaceNow(); }
const Story& Diary::Told() { return story; }

void Diary::Note(const std::string& text) {
    // Lines may come before the player is loaded, so his figures are added only once both managers
    // are there.
    std::string hero = UserCurrencyManager::IsInit() && Player::IsInit()
                           ? Format(" (level {0}, power {1}, life {2}, gold {3})", UserCurrencyManager::Level(),
                                    TotalPowerManager::TotalPower(), Player::Instance()->MaxHp(), UserCurrencyManager::Gold())
                           : "";
    std::puts((Clock(Played()) + "  " + text + hero).c_str());
    // Whoever reads the output through a pipe sees the line at once, and it is not lost if the
    // game breaks off.
    std::fflush(stdout);
}

// Every error line is counted, but a text is told only once in a sitting. Cut to 160 characters
// and joined with its place, it is its own key in the set.
static void Hear(const LogLine& line) {
    story.complaints += line.level == LogLevel::Error;
    std::string text = line.text.substr(0, 160) + " (" + line.place + ")";
    if (complaints.insert(text).second) Diary::Note((line.level == LogLevel::Warning ? "WARNING " : "ERROR ") + text);
}

// ---- Sittings

Story Diary::Read(const std::string& folder) {
    Story told;
    // Without a file the story stays at its defaults, which is a new game.
    if (std::optional<std::string> text = Files::Read(folder + "/" + StoryFile)) FromJson(Json::Parse(*text), told);
    return told;
}
void Diary::Begin(const std::string& pictures) {
    pictureFolder = pictures;
    story = Read(Files::Folder());
    // Standstill is counted from here too, or the first look of a later sitting would take all
    // earlier play for one long standstill.
    before = lastGain = nextReminder = story.played;
    Log::OnLine(LogLevel::Warning).Add(&Hear);
}
void Diary::End() {
    story.played = Played();
    Files::Write(StoryFile, ToJson(story).Write(true));
}

// ---- What is new

static void LookAtQuest(double now) {
    // Look calls this before it replaces gains, so gains.quest is still the quest of the last
    // look, the one that has just been done.
    int32_t quest = QuestManager::GetCurrentQuestId(MainQuests);
    bool isOver = QuestManager::IsFinishQuestGroup(MainQuests);
    if (quest == gains.quest && isOver == story.isOver) return;
    if (gains.quest) { // else this sitting begins with it
        // The quest's number is the index: quest 7 needs a size of 8, and numbers never done keep
        // their 0.
        if (story.quests.size() <= size_t(gains.quest)) story.quests.resize(size_t(gains.quest) + 1);
        story.quests[size_t(gains.quest)] = now;
        story.questStart = now;
    }
    nextReminder = now + 300;
    story.isOver = isOver;
    const QuestData* row = QuestData::Get(quest);
    // Only a foe that stands alone and strikes is handed to Giants, at the moment its quest
    // begins.
    if (row && row->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy)
        if (auto* foe = EnemyData::Get(row->Condition_Param); foe->IsLone() && foe->AttackPower > 0) Giants::Remember(foe->id);
    Diary::Note(isOver || !row ? "THE END"
                               : Format("quest {0} {1}: {2}", quest, row->Title, QuestManager::GetDescText_FilledWithConditions(quest)));
}

// Compares with the life stored at the last call. Look asks only when gains, place and distance
// walked show nothing new, so that call may lie more than one look back.
static bool IsFighting() { // somebody was struck
    static int64_t life = 0, foesLife = 0;
    auto* foe = dynamic_cast<Enemy*>(Player::Instance()->BattleTarget());
    int64_t is = Player::Instance()->Hp(), foesIs = foe ? foe->Hp() : 0;
    // Two statements, not one joined with ||, since both stored values must be renewed even when
    // the first has already answered.
    bool isStruck = std::exchange(life, is) > is, hasStruck = std::exchange(foesLife, foesIs) > foesIs;
    return isStruck || hasStruck;
}

static void Look() {
    double now = Diary::Played();
    // Has to run before gains is overwritten below, as it compares with the old quest.
    LookAtQuest(now);
    float rate;
    int64_t goal;
    Gains is{QuestManager::GetCurrentQuestId(MainQuests),
             0,
             UserCurrencyManager::Exp_Acc(),
             UserCurrencyManager::Gold(),
             UserCurrencyManager::Gem(),
             int64_t(WeaponManager::OwnList().Count()),
             UserCurrencyManager::CurCargo()};
    // Fills the progress left at 0 above. The rate is not used, the goal only for the reminder.
    QuestManager::GetQuestProgression(MainQuests, rate, is.progress, goal);
    Vector3 place = Player::Instance()->CurPosition();
    // lastPlace moves only when something counts as a gain, so slow walking adds up until it
    // passes 2, while pacing to and fro within 2 is standing still.
    if (is != gains || (place - lastPlace).Length() > 2 || IsFighting() || CameraManager::Instance()->IsCameraMoving()) {
        gains = is;
        lastPlace = place;
        lastGain = now;
        isStandingTold = false;
    } else if (now - lastGain > story.standstill) {
        // The record grows while the standstill lasts: with the last gain at 100 and an old record
        // of 20, a look at 130 makes it 30. The place is rewritten along with it.
        story.standstill = now - lastGain;
        story.standstillPlace = Format("{0}, {3:f1} {4:f1}, quest {1}, {2}", Clock(lastGain), is.quest, doing, place.x, place.z);
    }
    // The exchange is reached only after the 15 seconds, so each standstill is told once, until
    // the next gain resets the flag.
    if (now - lastGain > Diary::LongStandstill && !std::exchange(isStandingTold, true))
        Diary::Note(Format("stands still at {0:f1} {1:f1}: {2}", place.x, place.z, doing));
    // The first reminder comes 300 seconds after a quest begins, the following ones 600 seconds
    // apart.
    if (now > nextReminder) {
        nextReminder = now + 600;
        Diary::Note(Format("still {0} of {1} after {2}: {3}, at {4:f0} {5:f0}, pockets {6} of {7}", is.progress, goal,
                           Clock(now - story.questStart), doing, place.x, place.z, is.pockets, UserCurrencyManager::MaxCargo()));
    }
    // stage is 0 until the first look, so gates opened in earlier sittings are not entered again.
    // Going from 2 to 3 is told as gate 2.
    int32_t open = WorldManager::Instance().UnlockedStage();
    if (stage && open > stage) {
        story.gates.push_back(now);
        Diary::Note(Format("GATE {0} opens", stage));
    }
    stage = open;
    bool isAlive = Player::Instance()->IsAlive();
    // The exchange stands first so that it happens at each look. Only the change from alive to
    // dead counts, not the looks while he lies there.
    if (std::exchange(wasAlive, isAlive) && !isAlive) {
        ++story.deaths;
        Diary::Note(Format("DIES in land {0}, at {1:f0} {2:f0}", WorldManager::Instance().CurrentStage(), place.x, place.z));
    }
}

bool Diary::Frame() {
    // Time of the thread, not of the clock, so waiting for the screen does not make a frame slow.
    // Taking a picture falls into the measured span.
    double start = Device::ThreadSeconds();
    if (!pictureFolder.empty() && Played() >= nextPicture) {
        nextPicture = Played() + PictureInterval;
        // A false from the picture or from the frame means that the game is over, and it is passed
        // on to the caller.
        if (!Launch::Picture(pictureFolder + Format("/{0:f1}.png", Played()))) return false;
    }
    if (!Launch::Frame()) return false;
    double took = (Device::ThreadSeconds() - start) * 1000, now = Time::InterfaceNow();
    ++story.frames;
    if (took > SlowFrame && now > Start) {
        ++story.slowFrames;
        Diary::Note(Format("a frame of {0:f0} ms: {1}", took, doing));
        story.slowestFrame = std::max(story.slowestFrame, took);
    }
    // The managers appear while the game loads, and Look uses them without asking, so it has to
    // wait for all three.
    if (now >= nextLook && QuestManager::IsInit() && Player::IsInit() && WorldManager::Instance().IsInit()) {
        nextLook = now + 0.25;
        Look();
    }
    return true;
}

// ---- The end

static std::map<int32_t, double> PromisedTimes() { // of quests, from the table in docs/game.md
    std::map<int32_t, double> times;
    // Found from the program's own place, not from the folder it was started in. If the file can't
    // be opened, the map stays empty and the table has no rows.
    std::ifstream file(std::filesystem::canonical("/proc/self/exe").parent_path() / "../docs/game.md");
    // Matches "| 1:05 | 12 ", which gives quest 12 the time 3900. It stops before the next bar, so
    // that this bar can open another entry in the same line.
    static const std::regex entry(R"(\| (\d+):(\d\d) \| (\d+) )");
    for (std::string line; std::getline(file, line);)
        for (std::sregex_iterator found(line.begin(), line.end(), entry), end; found != end; ++found)
            times[std::stoi((*found)[3])] = std::stoi((*found)[1]) * 3600 + std::stoi((*found)[2]) * 60;
    return times;
}

void Diary::PrintTimeline(const Story& story) {
    std::puts("\nquest  played  docs/game.md");
    // The docs decide which quests are listed; those he has not done are left out.
    for (auto [quest, promised] : PromisedTimes())
        if (size_t(quest) < story.quests.size() && story.quests[size_t(quest)] > 0)
            std::printf("%5d %7s %13s\n", quest, HoursAndMinutes(story.quests[size_t(quest)]).c_str(), HoursAndMinutes(promised).c_str());
    std::printf("\nHe stood still longest, %.0f seconds, at %s.\n", story.standstill, story.standstillPlace.c_str());
    std::printf("%d error lines; %d of %d frames took more than %.0f ms, the slowest %.1f\n", story.complaints, story.slowFrames,
                story.frames, SlowFrame, story.slowestFrame);
    std::string gates;
    for (double gate : story.gates) gates += (gates.empty() ? "" : ",") + HoursAndMinutes(gate);
    // The last line holds the main figures once more as name=value, easy to take apart by a
    // script.
    std::printf("finished=%d gates=%s deaths=%d standstill=%.0f\n", story.isOver, gates.c_str(), story.deaths, story.standstill);
}
