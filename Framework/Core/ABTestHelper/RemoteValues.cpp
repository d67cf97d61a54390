/*
 * Looks up a remote value, with an empty text where there is none.
 */
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Engine/Core/Log.h"
#include <set>

namespace Quorvel {

std::string RemoteValues::Get(std::string_view key) {
    if (const std::string* value = Find(key)) return *value;
    static std::set<std::string, std::less<>> missing;
    // The set remembers missing keys, so each warns once; without a source nothing warns.
    if (_source.find && missing.emplace(key).second) Engine::Log::Warning("There is no remote value " + std::string(key) + ".");
    return {};
}

} // namespace Quorvel
