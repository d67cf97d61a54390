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
        void Describe(auto& bytes) { bytes(name), bytes(values); }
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
    void Describe(auto& bytes) { bytes(word), bytes(args), bytes(options), bytes(line); }
};

bool ParseNumber(std::string_view word, float& number);          // the whole word must be one
std::vector<std::string_view> SplitWords(std::string_view line); // up to the comment

// How many values a word takes when it begins an option; NoOption for all other words.
constexpr int NoOption = -1, AllThatFollow = 1000;
using OptionGrammar = int (*)(std::string_view word);

// False for an empty line. The first `plain` words after the statement's own never begin an option.
bool ReadStatement(std::string_view line, OptionGrammar grammar, Statement& statement, size_t plain = 0);

} // namespace Engine
