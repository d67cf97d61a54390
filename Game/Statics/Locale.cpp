/*
 * Looks a key up in the text table and returns the column of the current language, falling back to
 * the key itself.
 */
#include "Game/Statics/Locale.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/App.h"

namespace Quorvel::Statics {

// Null stands for a language without a column; Get then uses the key.
static std::string Locale::* ColumnOf(SystemLanguage language) {
    switch (language) {
    case SystemLanguage::Arabic: return &Locale::ar;
    case SystemLanguage::English: return &Locale::en;
    case SystemLanguage::French: return &Locale::fr;
    case SystemLanguage::German: return &Locale::de;
    case SystemLanguage::Indonesian: return &Locale::id_;
    case SystemLanguage::Italian: return &Locale::it;
    case SystemLanguage::Japanese: return &Locale::ja;
    case SystemLanguage::Korean: return &Locale::ko;
    case SystemLanguage::Portuguese: return &Locale::po;
    case SystemLanguage::Russian: return &Locale::ru;
    case SystemLanguage::Spanish: return &Locale::es;
    case SystemLanguage::Thai: return &Locale::th;
    case SystemLanguage::Turkish: return &Locale::tu;
    case SystemLanguage::ChineseSimplified: return &Locale::zh_simp;
    case SystemLanguage::ChineseTraditional: return &Locale::zh_trad;
    default: return nullptr;
    }
}

std::string Locale::Get(std::string_view key) {
    if (key.empty()) return "";
    auto* row = DataBase::Get<Locale>(key);
    if (!row) {
        Log::Info("<color=#FF0000>Not Found : " + std::string(key) + "</color>");
        return std::string(key);
    }
    auto column = ColumnOf(SystemLanguage(App::Language()));
    // The table may write a line break as a backslash and an n, which becomes a real one here. An
    // empty cell is returned empty: the key stands in only for a missing row or column.
    return Replace(column ? row->*column : std::string(key), "\\n", "\n");
}

} // namespace Quorvel::Statics
