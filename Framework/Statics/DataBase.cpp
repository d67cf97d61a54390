/*
 * Reads a design table's JSON into rows and indexes them by id and key. The first member is the
 * header, whose columns decide which indexes exist; the objects after it become rows. Parsing
 * again adds to the same table.
 */
#include "Framework/Statics/DataBase.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Statics/Decode.h"

namespace Quorvel::Statics {

void Data::LogUndefined(std::string_view enumeration, int number, std::string_view column) const {
    Log::Error(Format("[Parse {0}] {1} 으로 파싱이 불가능한 데이터입니다. :{2} = {3}, id = {4}", ShortTypeName(typeid(*this)), enumeration,
                      column, number, id));
}

void DataTable::Parse(std::string_view text) {
    Json table = Json::Parse(text);
    if (!table.IsList() || table.Size() < 2) {
        Log::Error(Format("Static - {0}이 비어있습니다.", name));
        return;
    }
    const Json& header = table.Members().front().value;
    if (header.Has("id") && !byId) byId.emplace();
    if (header.Has("key") && !byKey) byKey.emplace();
    for (const Json::Member& member : table.Members().subspan(1)) {
        if (!member.value.IsObject()) continue;
        Data& row = *rows.emplace_back(make());
        DecodeTo(member.value, fields(row), &row);
        // Ids of 0 or below are kept in rows but cannot be found by id.
        if (byId && row.id > 0) (*byId)[row.id] = &row;
        // The index key is a view, so row.key must stay unchanged from here on, in ParseJson too.
        if (byKey && !row.key.empty()) (*byKey)[row.key] = &row;
        row.ParseJson();
    }
}

Data* DataTable::Get(int id) const { return byId ? byId->Get(id) : nullptr; }
Data* DataTable::Get(std::string_view key) const { return byKey ? byKey->Get(key) : nullptr; }
void DataTable::LogMissing(std::string_view idOrKey) const { Log::Error(Format("데이터가 없습니다! : {0} ({1})", idOrKey, name)); }

} // namespace Quorvel::Statics
