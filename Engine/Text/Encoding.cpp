/*
 * Converts text between UTF-8 and UTF-16, and bytes to and from Base64, hex and digests. The
 * Unicode functions meet in single code points: NextCharacter decodes and checks one from UTF-8,
 * and Append encodes one. Input that is not valid becomes the Broken character instead of stopping
 * the conversion, whereas FromBase64 gives up on the whole text. Digests come out as raw bytes,
 * which ToHex can make readable.
 */
#include "Engine/Text/Encoding.h"
#include <array>
#include <openssl/evp.h>

namespace Engine {

static constexpr char32_t Broken = 0xFFFD;

// Takes the next character off the text.
static char32_t NextCharacter(std::string_view& text) {
    auto first = static_cast<unsigned char>(text[0]);
    text.remove_prefix(1);
    if (first < 0x80) return first;
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // C0 and C1 could only start overlong forms, and above F4 the value would pass 10FFFF. Bytes
    // 80 to BF are continuations and cannot come first.
    if (first < 0xC2 || first > 0xF4 || text.size() < size_t(more)) return Broken;
    // Keeps the lead byte's payload: 5 bits with one byte to follow, 4 with two, 3 with three. E2
    // 82 AC starts with 2 and ends as 20AC.
    char32_t c = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        auto next = static_cast<unsigned char>(text[size_t(i)]);
        if ((next & 0xC0) != 0x80) return Broken;
        c = c << 6 | (next & 0x3F);
    }
    constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    // Each length has a least value, so that a character has just one spelling: E0 80 80 would
    // decode to 0 and is refused. Surrogates are no characters of their own in UTF-8.
    if (c < least[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return Broken;
    text.remove_prefix(size_t(more));
    return c;
}
// Most texts are plain from end to end, and are copied as they are.
static size_t PlainLength(std::string_view text) {
    size_t length = 0;
    while (length < text.size() && static_cast<unsigned char>(text[length]) < 0x80) ++length;
    return length;
}
static void Append(std::string& text, char32_t c) {
    if (c < 0x80)
        text += char(c);
    else if (c < 0x800)
        text.append({char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))});
    else if (c < 0x10000)
        text.append({char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))});
    else
        text.append({char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))});
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // Enough for any input, since no character takes more UTF-16 units than it takes bytes.
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t c = NextCharacter(text);
        // D7C0 is D800 less 40, which takes off the 10000 that a pair leaves out: 1F600 becomes
        // D83D and DE00.
        if (c < 0x10000)
            units += char16_t(c);
        else
            units.append({char16_t(0xD7C0 + (c >> 10)), char16_t(0xDC00 | (c & 0x3FF))});
    }
    return units;
}
std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t c = units[i];
        // The bounds test must come before the look at the next unit. A half without its partner
        // falls through to Broken, and the unit after it is then judged by itself.
        bool isPair = c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
        if (isPair)
            c = 0x10000 + ((c & 0x3FF) << 10 | (units[++i] & 0x3FF));
        else if (c >= 0xD800 && c < 0xE000)
            c = Broken;
        Append(text, c);
    }
    return text;
}
std::string ToUtf16Bytes(std::string_view text) {
    size_t plain = PlainLength(text);
    std::string bytes(plain * 2, 0);
    // The string starts out as zeros, so only the low byte of each plain character has to be set.
    for (size_t i = 0; i < plain; ++i) bytes[i * 2] = text[i];
    for (char16_t unit : ToUtf16(text.substr(plain))) bytes.append({char(unit & 0xFF), char(unit >> 8)});
    return bytes;
}
std::string FromUtf16Bytes(std::string_view bytes) {
    std::u16string units;
    units.reserve(bytes.size() / 2 + 1);
    for (size_t i = 0; i + 1 < bytes.size(); i += 2)
        units += char16_t(static_cast<unsigned char>(bytes[i]) | static_cast<unsigned char>(bytes[i + 1]) << 8);
    // An odd byte at the end is half a unit and shows up as one broken character.
    if (bytes.size() % 2) units += char16_t(Broken);
    return ToUtf8(units);
}
std::string CleanUtf8(std::string_view text) {
    size_t plain = PlainLength(text);
    std::string clean(text.substr(0, plain));
    text.remove_prefix(plain);
    while (!text.empty()) Append(clean, NextCharacter(text));
    return clean;
}

static constexpr std::string_view Base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::string_view bytes) {
    // Every started group of 3 bytes takes 4 letters. Filling with '=' beforehand means the
    // padding is simply what the loop leaves alone.
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    char* letter = text.data();
    for (size_t i = 0; i < bytes.size(); i += 3, letter += 4) {
        size_t count = std::min<size_t>(bytes.size() - i, 3);
        uint32_t group = 0;
        for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0);
        // A group of `count` bytes needs count + 1 letters: the single byte 4D fills the group as
        // 4D0000, giving 19 and 16, so "TQ==".
        for (size_t k = 0; k <= count; ++k) letter[k] = Base64Letters[group >> (18 - 6 * k) & 63];
    }
    return text;
}
std::optional<std::string> FromBase64(std::string_view text) {
    static const auto values = [] {
        std::array<uint8_t, 256> all;
        all.fill(64); // no letter
        for (size_t i = 0; i < Base64Letters.size(); ++i) all[static_cast<unsigned char>(Base64Letters[i])] = uint8_t(i);
        return all;
    }();
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    int letters = 0, fillers = 0;
    for (char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        uint32_t value = values[static_cast<unsigned char>(c)];
        // A filler may stand only in the third or fourth place of a group, and once one was seen
        // any further letter is refused, so padding can only end the text.
        if (c == '=' && letters >= 2 && fillers < 2) {
            ++fillers;
            value = 0;
        } else if (value == 64 || fillers)
            return std::nullopt;
        group = group << 6 | value;
        if (++letters < 4) continue;
        // Each filler stands for one byte fewer: "TQ==" yields 3 - 2 = 1 byte.
        for (int k = 0; k < 3 - fillers; ++k) bytes += char(group >> (16 - 8 * k));
        letters = 0;
        group = 0;
    }
    // A group left open means that letters or padding are missing: "TQ" alone is refused.
    if (letters) return std::nullopt;
    return bytes;
}

static std::string Digest(std::string_view bytes, const EVP_MD* method) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    // The library reports the length through `size`: 16 bytes for MD5 and 32 for SHA-256.
    EVP_Digest(bytes.data(), bytes.size(), digest, &size, method, nullptr);
    return {reinterpret_cast<char*>(digest), size};
}
std::string Md5(std::string_view bytes) { return Digest(bytes, EVP_md5()); }
std::string Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }
std::string ToHex(std::string_view bytes) {
    std::string text;
    for (char c : bytes) {
        // Without the cast, bytes from 80 up could be negative and index before the digits.
        auto byte = static_cast<unsigned char>(c);
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

} // namespace Engine
