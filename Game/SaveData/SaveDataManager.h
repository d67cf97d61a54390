#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Core/TypeName.h"
#include "Game/SaveData/SaveDataBase.h"
#include <string_view>

namespace Vantrel {

// Makes the fifteen records, loads them once, and hands them out by their class.
class SaveDataManager {
public:
    static void Init();
    static void Release(); // writes what is pending and lets go of all records

    template<class T> static std::shared_ptr<T> GetData() { return std::static_pointer_cast<T>(Find(TypeName<T>())); }

    static void SaveAll();                                    // now, unless IsDoNotSave; also when the app pauses or quits
    static void ReserveSaveAll(std::function<void()> onSave); // called once, after the last of them
    static void ReserveLoadAll(std::function<void()> onLoad);

    static void StopSaving(); // for the rest of the run: what the records hold is no longer the player's

    static bool IsDoNotSave();
    static void SetIsDoNotSave(bool isDoNotSave);

    // A damaged disk may hand out another record's text: all that the other one saves is there, and nothing that only this one does.
    static bool IsOfAnother(SaveDataBase& record, const Json& text);

private:
    struct Run;
    static PerRun<Run> _run;
    static std::shared_ptr<SaveDataBase> Find(std::string_view name);
    static bool TryRegistData(std::string_view name, std::shared_ptr<SaveDataBase> data);
    template<class T> static void Regist() { TryRegistData(TypeName<T>(), std::make_shared<T>()); }
};

} // namespace Vantrel
