#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Quorvel {

class FuncLogPrinter;

// Writes a class's lines to the log, as "[Quorvel.Class.Function] text". The colour is for consoles that show one.
class LogClassPrinter {
public:
    static constexpr std::string_view QuorvelSign = "Quorvel";

    bool Enable = true;

    LogClassPrinter(std::string className, std::string colorHex); // an empty colour is an error
    ~LogClassPrinter();
    const std::string& ClassName() const { return _className; }
    const std::string& ColorHex() const { return _colorHex; } // with a leading "#"

    void Log(std::string_view funcName, std::string_view log) const;
    void Warning(std::string_view funcName, std::string_view log) const;
    void Error(std::string_view funcName, std::string_view log) const;
    FuncLogPrinter& GetFuncPrinter(const std::string& funcName); // always the same for one name; an empty one is an error

private:
    std::string Line(std::string_view funcName, std::string_view log) const;

    std::string _className, _colorHex;
    std::unordered_map<std::string, std::unique_ptr<FuncLogPrinter>> _funcPrinterSet;
};

// The lines of one function: how it begins, goes on, gives up and ends.
class FuncLogPrinter {
public:
    FuncLogPrinter(LogClassPrinter* parent, std::string funcName) : _parent(parent), _funcName(std::move(funcName)) {}
    const std::string& FuncName() const { return _funcName; }

    void Begin(std::string_view log = {}) const { Log("BEGIN", log); }
    void End(std::string_view log = {}) const { Log("END", log); }
    void Stop(std::string_view log = {}) const { Log("STOP", log); }
    void Proc(std::string_view log = {}) const { Log("PROC", log); }
    void Call(std::string_view callFuncName, std::string_view log = {}) const { Log("CALL | " + std::string(callFuncName), log); }
    void Callback(std::string_view callFuncName, std::string_view log = {}) const { Log("CALLBACK | " + std::string(callFuncName), log); }

    void Log(std::string_view log) const;
    void Warning(std::string_view log) const;
    void Error(std::string_view log) const;

private:
    void Log(std::string_view type, std::string_view log) const;

    LogClassPrinter* _parent;
    std::string _funcName;
};

} // namespace Quorvel
