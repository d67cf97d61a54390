#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// One line of an asset that people write: a word, what it speaks of, and options by name. Words are parted by blanks, # starts a comment.
// land grass y 1.1 drop 1.2 wild pts -6.5 16.6 -2 16.1
struct Statement {
    struct Option {
        std::string name;
        std::vector<std::string> values;
    };
    std::string word;
    std::vector<std::string> args;
    std::vector<Option> options;
    int line = 0;

    const Option* Find(std::string_view option) const;
    bool Has(std::string_view option) const { return Find(option) != nullptr; }
    std::string_view Arg(size_t index) const { return index < args.size() ? std::string_view(args[index]) : std::string_view(); }
    float Number(size_t index, float fallback = 0) const; // of the args
    float Number(std::string_view option, float fallback = 0, size_t index = 0) const;
    std::string Text(std::string_view option, std::string_view fallback = {}) const;
    std::vector<float> Numbers(std::string_view option) const;
};

bool ParseNumber(std::string_view word, float& number);          // the whole word must be one
std::vector<std::string_view> SplitWords(std::string_view line); // up to the comment

// Reads a line. `isOption` tells the words that begin an option; each takes what follows up to the next one.
// Without it every word that is no number begins one, and the numbers before the first belong to the statement.
bool ReadStatement(std::string_view line, Statement& statement, int (*valueCount)(std::string_view option));

} // namespace Engine
