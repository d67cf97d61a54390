#pragma once
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Json.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A kit: not all of it is used.
namespace Quorvel {

bool IsNullOrEmpty(std::string_view text); // "null" counts as empty

// Numbers out of texts; the fallback for all that is none, or beyond the range.
float FloatValue(std::string_view text, float fallback = 0);
double DoubleValue(std::string_view text, double fallback = 0);
int32_t IntValue(std::string_view text, int32_t fallback = 0);
int64_t LongValue(std::string_view text, int64_t fallback = 0);

std::vector<std::string> ToStringList(std::string_view s, char separator); // empty pieces stay; an empty text has none

std::string Md5Sum(std::string_view strToEncrypt);     // 32 small hexadecimal digits
std::string ToSha256(std::string_view strOrg);         // as Base64
std::string EncodeToBase64(std::string_view txt);      // of the text in UTF-16
std::string DecodeFromBase64(std::string_view base64); // throws std::invalid_argument for what is no Base64

// Lengths and characters are counted in UTF-16 here.
std::string Short(std::string_view o, int length); // "The lon..."
std::string UTF8(std::string_view text);           // in ASCII: all else as \u00e9
std::string Unicode(std::string_view text);        // what is no valid character becomes the replacement character
std::string ReplaceChar(std::string_view text, const std::function<std::optional<char16_t>(char16_t)>& callback); // none removes it
std::string ConvertClassString(std::string_view inValue); // skill_cool_time: SkillCoolTime

std::string Join(const std::vector<std::string>& list, std::string_view delemiter);

Engine::DateTime ToDateTime(std::string_view s, std::string_view format); // the earliest date for what does not fit the format
std::string DateTimeToString(Engine::DateTime dateTime);                  // 2024/03/07 09:05:00

// The flags, 32-bit and floating numbers, enumerations and texts of a record; empty texts are left out.
Engine::Json EncodeToJsonClass(const Engine::FieldTable& fields, const void* record);
template<Engine::Record T> Engine::Json EncodeToJsonClass(T& record) { return EncodeToJsonClass(record.Fields(), &record); }

// Its name, and a line "field:value" for each field.
std::string Obj2String(const Engine::FieldTable& fields, const void* record);
template<Engine::Record T> std::string Obj2String(T& record) { return Obj2String(record.Fields(), &record); }

} // namespace Quorvel
