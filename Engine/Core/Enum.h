#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

// Names and numbers of an enumeration, in order of declaration.
struct EnumInfo {
    struct Member {
        std::string name;
        int number;
    };
    std::string name;
    std::vector<Member> members;

    const Member* Find(int number) const;
    const Member* Find(std::string_view name, bool ignoreCase = false) const;

private:
    friend const EnumInfo& MakeEnumInfo(const char*, const char*, void (*)());
    std::unordered_map<int, size_t> _byNumber;
};

// Stands for each member once more, so that the compiler itself counts their numbers.
struct EnumNumber {
    int number;
    EnumNumber();
    EnumNumber(int number);
    EnumNumber(const EnumNumber& other);
    operator int() const { return number; }
};
const EnumInfo& MakeEnumInfo(const char* name, const char* members, void (*countThem)());

template<class E>
concept Enumeration = requires(E e) {
    { InfoOf(e) } -> std::same_as<const EnumInfo&>;
};

template<Enumeration E> const EnumInfo& InfoOfEnum() { return InfoOf(E{}); }
std::string EnumToText(const EnumInfo& info, int number); // the number itself when no member has it
bool ParseEnum(const EnumInfo& info, std::string_view text, int& number,
               bool ignoreCase = false); // a name, several joined by ",", or a number

template<Enumeration E> std::string ToText(E value) { return EnumToText(InfoOf(value), int(value)); }
template<Enumeration E> bool IsDefined(E value) { return InfoOf(value).Find(int(value)) != nullptr; }
template<Enumeration E> bool TryParse(std::string_view text, E& value, bool ignoreCase = false) {
    int number;
    if (!ParseEnum(InfoOfEnum<E>(), text, number, ignoreCase)) return false;
    value = E(number);
    return true;
}

} // namespace Engine

// Defines an enumeration whose names and numbers are known: ENUM(E_Camp, None = 0, Ally = 1, Enemy = 2). Stands outside classes.
#define ENUM(Name, ...)                                                                                                                    \
    enum class Name : int { __VA_ARGS__ };                                                                                                 \
    inline const ::Engine::EnumInfo& InfoOf(Name) {                                                                                        \
        static const ::Engine::EnumInfo& info =                                                                                            \
            ::Engine::MakeEnumInfo(#Name, #__VA_ARGS__, [] { [[maybe_unused]] ::Engine::EnumNumber __VA_ARGS__; });                        \
        return info;                                                                                                                       \
    }
