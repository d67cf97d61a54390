#pragma once
#include <string>

// The fights with giants and other lone foes that the story asks for, at the strength with which a player comes to them.
class Giants {
public:
    static void Remember(int32_t giant);          // the player's files as they are now, before he fights it
    static void Fight(const std::string& folder); // each several times, with more and less care, and tells how they end
};
