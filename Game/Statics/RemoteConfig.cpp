#include "Game/Statics/RemoteConfig.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

bool RemoteConfig::Change(std::string_view key, std::string_view value) {
    auto* row = static_cast<RemoteConfig*>(DataBase::Table<RemoteConfig>().Get(key));
    if (!row || row->value == value) return false;
    row->value = value;
    return true;
}

std::string RemoteConfigAsString(std::string_view key) {
    auto* row = DataBase::Get<RemoteConfig>(key);
    return row ? row->value : "";
}

template<class T> static T Read(std::string_view key) {
    T value = 0;
    TryParse(RemoteConfigAsString(key), value);
    return value;
}
int RemoteConfigAsInt(std::string_view key) { return Read<int>(key); }
int64_t RemoteConfigAsLong(std::string_view key) { return Read<int64_t>(key); }
float RemoteConfigAsFloat(std::string_view key) { return Read<float>(key); }
double RemoteConfigAsDouble(std::string_view key) { return Read<double>(key); }

DateTime RemoteConfigAsDateTime(std::string_view key) {
    std::string text = RemoteConfigAsString(key);
    DateTime value = DateTime::Min;
    if (!DateTime::TryParse(text, "yyyy/MM/dd/HH/mm", value)) Log::Error(text + "를 파싱할 수 없습니다.");
    return value;
}

} // namespace Quorvel::Statics
