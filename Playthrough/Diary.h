#pragma once
#include "Engine/Core/Fields.h"
#include <string>
#include <vector>

// All that is to be told of one player's game. Times are seconds of play since his first step.
struct Story {
    double played = 0, questStart = 0;
    std::vector<double> quests, gates; // when each was done, and opened; quests by their number, 0: not yet
    int32_t deaths = 0, complaints = 0, frames = 0, slowFrames = 0;
    double slowestFrame = 0;     // in milliseconds of the processor
    double standstill = 0;       // the longest time in which he gained nothing, fought nobody, came no further and was shown nothing
    std::string standstillPlace; // where that was
    bool isOver = false;
    FIELDS(Story, void, played, questStart, quests, gates, deaths, complaints, frames, slowFrames, slowestFrame, standstill,
           standstillPlace, isOver)
};

// Watches the game while it is played, writes a line for whatever matters, and keeps the story beside the player's files, where the next
// sitting goes on with it.
class Diary {
public:
    static constexpr double LongStandstill = 15; // seconds

    static Story Read(const std::string& folder);
    static void Begin(const std::string& pictures = {}); // a sitting, with pictures in that folder
    static void End();

    static bool Frame(); // runs the game's next one; false when there is none
    static double Played();
    static void Note(const std::string& text);
    static void Doing(const std::string& what); // told when it takes long
    static const Story& Told();

    static void PrintTimeline(const Story& story); // beside that of docs/game.md, and all in figures
};
