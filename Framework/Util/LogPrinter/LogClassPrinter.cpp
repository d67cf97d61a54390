/*
 * Builds log lines from a class name, a function name and a text, and passes them to the engine's
 * log. A FuncLogPrinter adds its own function name and forwards to its LogClassPrinter, whose
 * Enable switch silences information, warnings and errors alike.
 */
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Engine/Core/Log.h"
#include <stdexcept>

namespace Quorvel {

LogClassPrinter::LogClassPrinter(std::string className, std::string colorHex)
    : _className(std::move(className)), _colorHex(std::move(colorHex)) {
    // The message reads the member, because the parameter has already been moved from.
    if (_colorHex.empty()) throw std::invalid_argument("a class printer needs a colour: " + _className);
    if (!_colorHex.starts_with('#')) _colorHex.insert(0, "#");
}
// Defined here, where FuncLogPrinter is a complete type, since unique_ptr must be able to delete
// it.
LogClassPrinter::~LogClassPrinter() = default;

std::string LogClassPrinter::Line(std::string_view funcName, std::string_view log) const {
    std::string line = "[";
    line.append(QuorvelSign).append(".").append(_className).append(".").append(funcName).append("] ").append(log);
    return line;
}
void LogClassPrinter::Log(std::string_view funcName, std::string_view log) const {
    // Asking first whether information is heard saves building a line that nobody reads.
    if (Enable && Engine::Log::IsHeard(Engine::LogLevel::Info)) Engine::Log::Info(Line(funcName, log));
}
void LogClassPrinter::Warning(std::string_view funcName, std::string_view log) const {
    if (Enable) Engine::Log::Warning(Line(funcName, log));
}
void LogClassPrinter::Error(std::string_view funcName, std::string_view log) const {
    if (Enable) Engine::Log::Error(Line(funcName, log));
}

FuncLogPrinter& LogClassPrinter::GetFuncPrinter(const std::string& funcName) {
    if (funcName.empty()) throw std::invalid_argument("a function printer needs a name: " + _className);
    // The map holds pointers, so a returned reference survives rehashing; it lasts as long as this
    // class printer.
    auto& printer = _funcPrinterSet[funcName];
    if (!printer) printer = std::make_unique<FuncLogPrinter>(this, funcName);
    return *printer;
}

// An empty text leaves no trailing separator: Call("Load", "id 7") gives "CALL | Load | id 7",
// Begin() just "BEGIN".
void FuncLogPrinter::Log(std::string_view type, std::string_view log) const {
    Log(log.empty() ? std::string(type) : std::string(type) + " | " + std::string(log));
}
void FuncLogPrinter::Log(std::string_view log) const {
    if (_parent) _parent->Log(_funcName, log);
}
void FuncLogPrinter::Warning(std::string_view log) const {
    if (_parent) _parent->Warning(_funcName, log);
}
void FuncLogPrinter::Error(std::string_view log) const {
    if (_parent) _parent->Error(_funcName, log);
}

} // namespace Quorvel
