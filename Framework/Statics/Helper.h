#pragma once
#include "Engine/Core/Routine.h"
#include "Engine/Text/Json.h"
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace Quorvel::Statics {

using namespace Engine;

// Turns a table's text into rows.
class IParser {
public:
    virtual ~IParser() = default;
    virtual void ParseStatic(std::string_view key, std::string_view jsonString) = 0; // key: the table's name
};

// Reads all design tables. A manifest names them with their versions, in the order in which they are read.
class Helper {
public:
    using LoadingListener = std::function<void(bool isSuccess)>;

    static inline std::unique_ptr<IParser> (*MakeParser)() = nullptr; // the game's own

    static void Init(std::unique_ptr<IParser> parser) { _parser = std::move(parser); }
    static void Load(const LoadingListener& callback); // has called back when it returns
    static bool LoadFromResources();                   // false without a readable manifest
    // The same from the server, for builds whose tables change without an update. Only the tables that ship are taken, and one that does
    // not arrive whole is read as it ships. Success: every table came.
    static Routine Co_LoadFromServer(LoadingListener callback);
    static std::string URL();
    static bool LoadData(std::string_view fileName, int version, std::string& loadedString);
    static std::string staticVersions() { return _staticVersionSet ? _staticVersionSet.Write() : ""; }

private:
    static inline std::unique_ptr<IParser> _parser;
    static inline Json _staticVersionSet;
};

} // namespace Quorvel::Statics
