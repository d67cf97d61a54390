/*
 * Splits a line into words and sorts them into the statement's word, its args and its options, as
 * the grammar decides. Everything is stored as text; the getters look an option up and parse
 * numbers only when asked, with a fallback for what is missing or unreadable.
 */
#include "Engine/Text/Statement.h"
#include "Engine/Text/Number.h"

namespace Engine {

bool ParseNumber(std::string_view word, float& number) {
    if (word.starts_with('+')) word.remove_prefix(1);
    if (word.empty() || word.find_first_not_of("0123456789.-e") != std::string_view::npos || word.front() == 'e') return false;
    // Refuses trailing characters: "1-2" passes the check above, but only 1 of its 3 characters is
    // read. The number may have been changed by then, so use it only after true.
    return ReadNumber(word, number) == word.size();
}

// The words are views into the line, which must outlive them.
std::vector<std::string_view> SplitWords(std::string_view line) {
    std::vector<std::string_view> words;
    size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != std::string_view::npos) {
        size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        // Only a # at the start of a word begins a comment; "a#b" is one word.
        if (line[at] == '#') break;
        words.push_back(line.substr(at, end - at));
        at = end;
    }
    return words;
}

// When an option is given twice, the first one counts.
const Statement::Option* Statement::Find(std::string_view name) const {
    for (const Option& option : options)
        if (option.name == name) return &option;
    return nullptr;
}

static float NumberAt(const std::vector<std::string>& words, size_t index, float fallback) {
    float number;
    return index < words.size() && ParseNumber(words[index], number) ? number : fallback;
}

float Statement::Number(size_t index, float fallback) const { return NumberAt(args, index, fallback); }

float Statement::Number(std::string_view name, float fallback, size_t index) const {
    const Option* option = Find(name);
    return option ? NumberAt(option->values, index, fallback) : fallback;
}

std::string Statement::Text(std::string_view name, std::string_view fallback) const {
    const Option* option = Find(name);
    return option && !option->values.empty() ? option->values[0] : std::string(fallback);
}

std::vector<float> Statement::Numbers(std::string_view name) const {
    std::vector<float> numbers;
    // A word that is no number becomes 0 instead of being skipped, so the others keep their
    // positions, which matters for pairs of coordinates.
    if (const Option* option = Find(name))
        for (const std::string& word : option->values) numbers.push_back(NumberAt({word}, 0, 0));
    return numbers;
}

bool ReadStatement(std::string_view line, OptionGrammar grammar, Statement& statement, size_t plain) {
    std::vector<std::string_view> words = SplitWords(line);
    if (words.empty()) return false;
    // Clears everything from an earlier line except the line number, which the caller sets.
    statement = {std::string(words[0]), {}, {}, statement.line};
    int left = 0; // values that the latest option still takes
    for (size_t i = 1; i < words.size(); ++i) {
        int count = i <= plain ? NoOption : grammar(words[i]);
        // An option with a fixed count takes its values even if they look like option names. One
        // with AllThatFollow starts at 1000, above the half, and so gives way to the next word
        // that begins an option.
        bool isFixed = left > 0 && left < AllThatFollow / 2;
        if (left > 0 && (isFixed || count == NoOption)) {
            statement.options.back().values.emplace_back(words[i]);
            --left;
        } else if (count != NoOption) {
            statement.options.push_back({std::string(words[i]), {}});
            left = count;
        } else
            statement.args.emplace_back(words[i]);
    }
    return true;
}

} // namespace Engine
