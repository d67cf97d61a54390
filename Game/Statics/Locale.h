#pragma once
#include "Engine/Text/Format.h"
#include "Framework/Statics/DataBase.h"

namespace Quorvel::Statics {

// Texts in the languages of the world, by key. The game ships none yet: all its texts are English, and every key stands for itself.
struct Locale : Data {
    std::string en, zh_simp, zh_trad, ja, ko, de, fr, es, po, ar, it, tu, th, id_, ru;

    static std::string Get(std::string_view key); // in the player's language; the key when there is none
    template<class... Values> static std::string Get(std::string_view key, const Values&... values) { return Format(Get(key), values...); }
    FIELDS(Locale, Data, en, zh_simp, zh_trad, ja, ko, de, fr, es, po, ar, it, tu, th, id_, ru)
};

} // namespace Quorvel::Statics
