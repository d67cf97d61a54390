/*
 * Connects the settings table to RemoteValues and offers typed reads of it. RemoteValues receives
 * three functions, to list keys, find a value and change one, and the readers below ask it or
 * StringExtension instead of the table.
 */
#include "Game/Statics/RemoteConfig.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Util/TimeUtil.h"

namespace Quorvel::Statics {

// The table hands out its rows as the base class, hence the cast. True means that the text really
// changed.
bool RemoteConfig::Change(std::string_view key, std::string_view value) {
    auto* row = static_cast<RemoteConfig*>(DataBase::Table<RemoteConfig>().Get(key));
    if (!row || row->value == value) return false;
    row->value = value;
    return true;
}

[[maybe_unused]] static const bool isGiven = RemoteValues::SetSource({[] { return DataBase::GetKeys<RemoteConfig>(); },
                                                                      [](std::string_view key) -> const std::string* {
                                                                          // The pointer leads to the row's own string, so
                                                                          // Change alters what it shows; null means an unknown
                                                                          // key.
                                                                          auto* row = DataBase::Get<RemoteConfig>(key);
                                                                          return row ? &row->value : nullptr;
                                                                      },
                                                                      &RemoteConfig::Change});

std::string RemoteConfigAsString(std::string_view key) { return RemoteValues::Get(key); }

int RemoteConfigAsInt(std::string_view key) { return StringExtension::RemoteConfigToInt(key); }
int64_t RemoteConfigAsLong(std::string_view key) { return StringExtension::RemoteConfigToLong(key); }
float RemoteConfigAsFloat(std::string_view key) { return StringExtension::RemoteConfigToFloat(key); }
double RemoteConfigAsDouble(std::string_view key) { return StringExtension::RemoteConfigToDouble(key); }

// A missing row reaches the parser as empty text.
DateTime RemoteConfigAsDateTime(std::string_view key) { return TimeUtil::ParseDateTime(RemoteConfigAsString(key)); }

} // namespace Quorvel::Statics
