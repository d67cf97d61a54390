/*
 * Builds a table of an enumeration's names and numbers at run time, and turns text into numbers
 * and back with it. MakeEnumInfo runs a function that declares one EnumNumber per member; the
 * constructors append to `counted`, and the n-th number is paired with the n-th name cut from the
 * member text. `counted` serves one enumeration after another, so it is cleared before each count.
 */
#include "Engine/Core/Enum.h"
#include <algorithm>
#include <cctype>
#include <charconv>
#include <list>

namespace Engine {

static std::vector<int> counted;

EnumNumber::EnumNumber() : EnumNumber(counted.empty() ? 0 : counted.back() + 1) {}
EnumNumber::EnumNumber(int number) : number(number) { counted.push_back(number); }
// `Both = Ally` copies an EnumNumber; an implicit copy would add nothing to `counted`, and the
// names after it would get the wrong numbers.
EnumNumber::EnumNumber(const EnumNumber& other) : EnumNumber(other.number) {}

static std::string_view Trim(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

const EnumInfo& MakeEnumInfo(const char* name, const char* members, void (*countThem)()) {
    // A list never moves its elements, so references returned earlier stay valid as more
    // enumerations are added.
    static std::list<EnumInfo> all;
    counted.clear();
    countThem();
    EnumInfo& info = all.emplace_back();
    info.name = name;
    std::string_view rest = members;
    for (size_t i = 0; i < counted.size(); ++i) {
        // A comma inside parentheses belongs to a value: in `A = Max(1, 2), B` the depth is 1 at
        // the first comma, so the cut falls at the second.
        int depth = 0;
        size_t end = 0;
        while (end < rest.size() && (rest[end] != ',' || depth)) depth += rest[end] == '(' ? 1 : rest[end] == ')' ? -1 : 0, ++end;
        std::string_view member = rest.substr(0, end);
        info.members.push_back({std::string(Trim(member.substr(0, member.find('=')))), counted[i]});
        // Of several members with one number the first declared is kept, and EnumToText gives its
        // name.
        info._byNumber.try_emplace(counted[i], i);
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return info;
}

const EnumInfo::Member* EnumInfo::Find(int number) const {
    auto it = _byNumber.find(number);
    return it == _byNumber.end() ? nullptr : &members[it->second];
}

static bool IsSame(std::string_view a, std::string_view b, bool ignoreCase) {
    if (!ignoreCase) return a == b;
    return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

const EnumInfo::Member* EnumInfo::Find(std::string_view name, bool ignoreCase) const {
    for (const Member& member : members)
        if (IsSame(member.name, name, ignoreCase)) return &member;
    return nullptr;
}

std::string EnumToText(const EnumInfo& info, int number) {
    auto* member = info.Find(number);
    return member ? member->name : std::to_string(number);
}

bool ParseEnum(const EnumInfo& info, std::string_view text, int& number, bool ignoreCase) {
    text = Trim(text);
    if (text.empty()) return false;
    int sum = 0;
    while (true) {
        size_t comma = text.find(',');
        std::string_view part = Trim(text.substr(0, comma));
        // Names go before numbers, and the parts are joined bitwise: with Ally = 1, `Ally, 4`
        // gives 1 | 4 = 5.
        if (auto* member = info.Find(part, ignoreCase))
            sum |= member->number;
        else {
            int value = 0;
            auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), value);
            // The whole part must be a number that fits an int: `12x`, the empty part after a
            // trailing comma and an overflow all fail, and the caller's `number` stays as it was.
            if (part.empty() || error != std::errc() || end != part.data() + part.size()) return false;
            sum |= value;
        }
        if (comma == std::string_view::npos) break;
        text.remove_prefix(comma + 1);
    }
    number = sum;
    return true;
}

} // namespace Engine
