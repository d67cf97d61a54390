#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Text/Format.h"
#include <exception>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Info, Warning, Error, Exception, None };

struct LogLine {
    LogLevel level;
    std::string text;
    std::string place; // file and line of the call
};

// The game's log. A text alone is data; with values it is a format, and no line is made of them when nobody listens:
//   Log::Info("{0} of {1} saved", count, all);
// Any thread may write; listeners hear their lines on the main thread.
class Log {
public:
    // Marks where a line was written, without work for the caller.
    struct Text {
        template<class T>
            requires std::is_convertible_v<const T&, std::string_view>
        Text(const T& text, const char* file = __builtin_FILE(), int line = __builtin_LINE()) : text(text), file(file), line(line) {}
        std::string_view text;
        const char* file;
        int line;
    };
    static void Info(Text text) { Write(LogLevel::Info, text); }
    template<class... Values>
        requires(sizeof...(Values) > 0)
    static void Info(Text format, const Values&... values) {
        if (IsHeard(LogLevel::Info)) Write(LogLevel::Info, {Format(format.text, values...), format.file, format.line});
    }
    static void Warning(Text text) { Write(LogLevel::Warning, text); }
    static void Error(Text text) { Write(LogLevel::Error, text); }
    static void Exception(const std::exception& error, std::string_view where);

    static void SetFilter(LogLevel lowest); // what lies below is neither shown nor heard
    static LogLevel Filter();
    static void SetShown(LogLevel lowest); // what the terminal shows of it; all is heard
    static LogLevel Shown();
    static int Count(LogLevel level);      // since the start; Error counts exceptions too

    static bool IsHeard(LogLevel level);   // by the terminal or a listener

    static Event<const LogLine&>& OnLine(LogLevel lowest = LogLevel::Info); // who needs errors only says so, and the others cost nothing
    static void Deliver(); // lines of other threads to the listeners, once a frame

private:
    static void Write(LogLevel level, Text text);
};

} // namespace Engine
