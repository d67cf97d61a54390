#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Texts are UTF-8 everywhere; these are the borders to other encodings. What is broken becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::string ToUtf16Bytes(std::string_view text); // little-endian, without a mark
std::string FromUtf16Bytes(std::string_view bytes);
std::string CleanUtf8(std::string_view text);

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text); // none when it is not Base64

std::string Md5(std::string_view bytes); // the digest's bytes
std::string Sha256(std::string_view bytes);
std::string ToHex(std::string_view bytes); // small letters

} // namespace Engine
