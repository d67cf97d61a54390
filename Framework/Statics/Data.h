#pragma once
#include "Engine/Core/Fields.h"
#include <string>

namespace Quorvel {
using namespace Engine;
}
namespace Quorvel::Statics {

// A row of a design table. Its fields are the table's columns, filled by name.
struct Data {
    int id = 0;
    std::string key;

    virtual ~Data() = default;
    virtual void ParseJson() {} // once, when the columns are filled: what is derived from them

    FIELDS(Data, void, id, key)

protected:
    // Takes a column's number as a member of its enumeration. Any other number is an error line and changes nothing.
    template<class E> bool Take(E& member, int number, std::string_view column) {
        if (IsDefined(E(number))) {
            member = E(number);
            return true;
        }
        LogUndefined(InfoOfEnum<E>().name, number, column);
        return false;
    }
    template<class E> E ConvertEnum(int number) const { // the member 0 when it is undefined
        if (IsDefined(E(number))) return E(number);
        LogUndefined(InfoOfEnum<E>().name, number, "value");
        return E(0);
    }

private:
    void LogUndefined(std::string_view enumeration, int number, std::string_view column) const;
};

// A text by which rows are found, under its own name.
#define KEY(name) static constexpr const char* name = #name;

} // namespace Quorvel::Statics
