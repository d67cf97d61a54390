#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Statics/Data.h"
#include "Framework/Util/OrderedMap.h"
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

namespace Quorvel::Statics {

// One table, whatever its rows are.
struct DataTable {
    std::string_view name;
    std::unique_ptr<Data> (*make)();
    const FieldTable& (*fields)(Data&);
    std::vector<std::unique_ptr<Data>> rows;    // all that were ever read, since they are handed out for good
    std::optional<OrderedMap<int, Data*>> byId; // none when the table's header names no "id"
    std::optional<OrderedMap<std::string_view, Data*>> byKey;

    void Parse(std::string_view json);
    Data* Get(int id) const;
    Data* Get(std::string_view key) const;
    void LogMissing(std::string_view idOrKey) const;
};

// All design tables of the running game, found by the class of their rows. Rows are shared and nobody changes them.
class DataBase {
public:
    enum class TYPE_BY { ID = 0, KEY = 1 };

    // Adds the table's rows; one with the id or key of an earlier one takes its place.
    template<class T> static void Parse(std::string_view json) { Table<T>().Parse(json); }

    // None when there is no such row, without a word.
    template<class T> static const T* Get(int id) { return static_cast<const T*>(Table<T>().Get(id)); }
    template<class T> static const T* Get(std::string_view key) { return static_cast<const T*>(Table<T>().Get(key)); }
    // The same, but a missing row is an error line.
    template<class T> static const T* Require(int id) {
        auto* row = Get<T>(id);
        if (!row) Table<T>().LogMissing(std::to_string(id));
        return row;
    }
    template<class T> static const T* Require(std::string_view key) {
        auto* row = Get<T>(key);
        if (!row) Table<T>().LogMissing(key);
        return row;
    }
    template<class T> static bool ContainsKey(std::string_view key) { return Get<T>(key) != nullptr; }

    // What follows is in table order.
    template<class T> static int GetCount() { return Table<T>().byId ? int(Table<T>().byId->Count()) : 0; }
    template<class T> static std::vector<int> GetIds() {
        return Collect<int>(Table<T>().byId, [](auto& entry) { return entry.first; });
    }
    template<class T> static std::vector<std::string> GetKeys() {
        return Collect<std::string>(Table<T>().byKey, [](auto& entry) { return std::string(entry.first); });
    }
    template<class T> static std::vector<const T*> GetValues(TYPE_BY by = TYPE_BY::ID) {
        auto row = [](auto& entry) { return static_cast<const T*>(entry.second); };
        return by == TYPE_BY::ID ? Collect<const T*>(Table<T>().byId, row) : Collect<const T*>(Table<T>().byKey, row);
    }

    static bool Initialized() { return _initialized; } // the tables have been read
    static void SetInitialized() { _initialized = true; }

    template<class T> static DataTable& Table() {
        static DataTable table{TypeName<T>(),
                               [] { return std::unique_ptr<Data>(std::make_unique<T>()); },
                               [](Data& row) -> const FieldTable& { return static_cast<T&>(row).Fields(); },
                               {},
                               {},
                               {}};
        return table;
    }

private:
    template<class R, class Index, class Pick> static std::vector<R> Collect(const Index& index, Pick pick) {
        std::vector<R> all;
        if (!index) return all;
        all.reserve(index->Count());
        for (auto& entry : *index) all.push_back(pick(entry));
        return all;
    }

    static inline Engine::RunValue<bool> _initialized = false;
};

} // namespace Quorvel::Statics
