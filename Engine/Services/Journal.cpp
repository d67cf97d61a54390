/*
 * Keeps notes of service calls in one bounded queue, oldest first, which Note fills, Count
 * searches and Clear empties.
 */
#include "Engine/Services/Journal.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include <algorithm>

namespace Engine {

static std::deque<Journal::Entry> entries;
static constexpr size_t Most = 10'000;

std::string Journal::Entry::ToText() const {
    std::string text = std::to_string(frame) + " " + service + " " + operation;
    return parameters.empty() ? text : text + " " + parameters;
}

void Journal::Note(std::string service, std::string operation, std::string parameters) {
    // The static makes sure that Clear is registered once, at the first note.
    [[maybe_unused]] static const bool isEmptied = (AtShutdown(&Journal::Clear), true);
    // Makes room before adding, so the queue never grows beyond `Most`.
    if (entries.size() == Most) entries.pop_front();
    entries.push_back({Time::FrameCount(), std::move(service), std::move(operation), std::move(parameters)});
    // The text is put together only if somebody listens.
    if (Log::IsHeard(LogLevel::Info)) Log::Info("[Journal] " + entries.back().ToText());
}
const std::deque<Journal::Entry>& Journal::Entries() { return entries; }
int Journal::Count(std::string_view service, std::string_view operation, std::string_view inParameters) {
    return int(std::ranges::count_if(entries, [&](const Entry& entry) {
        // An empty operation or parameter text matches every entry of the service.
        return entry.service == service && (operation.empty() || entry.operation == operation) &&
               entry.parameters.find(inParameters) != std::string::npos;
    }));
}
void Journal::Clear() { entries.clear(); }

} // namespace Engine
