/*
 * Matches the error lines of the log against those a test has announced. ExpectError fills one
 * list, Hear strikes entries off it or notes the line in the other, and Complaint reports what is
 * left in both; empty text means that all went as announced.
 */
#include "Tests/Expect.h"
#include "Engine/Core/Log.h"
#include <algorithm>
#include <vector>

using namespace Engine;

static std::vector<std::string> expected, unexpected;

void ExpectError(std::string_view part, int times) { expected.insert(expected.end(), size_t(times), std::string(part)); }

static void Hear(const LogLine& line) {
    if (Log::Shown() == LogLevel::None) return;
    // One line uses up one entry, so an error announced twice has to come twice.
    auto it = std::ranges::find_if(expected, [&](const std::string& part) { return line.text.find(part) != std::string::npos; });
    if (it != expected.end())
        expected.erase(it);
    else
        unexpected.push_back(line.text + " (" + line.place + ")");
}

void Expected::Listen() { Log::OnLine(LogLevel::Error).Add(&Hear); }
std::string Expected::Complaint() {
    std::string text;
    for (const std::string& line : unexpected) text += "unexpected error line: " + line + "\n";
    for (const std::string& part : expected) text += "expected error line that did not come: " + part + "\n";
    return text;
}
