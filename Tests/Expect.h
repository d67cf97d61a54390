#pragma once
#include <string>
#include <string_view>

// An error line in the log fails the test, unless the test said that it would come: ExpectError("is not contained");
// A test that hides the log (Log::SetShown(LogLevel::None)) counts or reads the errors itself.
void ExpectError(std::string_view part, int times = 1);

// For the runner of the tests.
struct Expected {
    static void Listen();
    static std::string Complaint(); // about lines that nobody expected, and expected ones that did not come
};
