#pragma once
#include "Game/Types/Names.h"

namespace Vantrel {

// Classes that share one record of the save. Before it is taken, and after the run, there is none, and they change nothing.
// SaveDataManager.cpp, which lists all records, makes it for each of them, so that whoever uses these classes need not know how one is
// kept.
template<class T> class WithRecord {
public:
    static bool IsInit() { return Record() != nullptr; }
    static void ReserveSave();
    static void ReserveLoosySave();

protected:
    static T* Record();
    static bool TakeRecord();
    static void LeaveRecord();
};

} // namespace Vantrel
