/*
 * Holds the save records of a run, loads them at the start and saves them together on demand. Init
 * registers the records and then loads them; GetData and WithRecord hand them out by class.
 * Writing itself is left to SaveDataBase, which skips a record whose _isLoaded is false, and
 * StopSaving relies on that.
 */
#include "Game/SaveData/SaveDataManager.h"
#include "Engine/Core/Log.h"
#include "Game/SaveData/SaveData_Ability.h"
#include "Game/SaveData/SaveData_Account.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/SaveData/SaveData_Chest.h"
#include "Game/SaveData/SaveData_Costume.h"
#include "Game/SaveData/SaveData_EnemySpawner.h"
#include "Game/SaveData/SaveData_Event.h"
#include "Game/SaveData/SaveData_OnBoarding.h"
#include "Game/SaveData/SaveData_Player.h"
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/SaveData/SaveData_SpecialUpgrade.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/SaveData/SaveNode.h"
#include "Game/SaveData/WithRecord.h"
#include <algorithm>

namespace Vantrel {

struct SaveDataManager::Run {
    struct Entry {
        // Only a view: the text it points to has to outlive the entry.
        std::string_view name; // of the record's class
        std::shared_ptr<SaveDataBase> data;
    };
    std::vector<Entry> records;
    bool isDoNotSave = false;

    ~Run() {
        // Must come before StopSaving, after which these records would be skipped and their
        // reserved changes lost.
        SaveDataBase::SavePending();
        StopSaving(); // whoever still holds one writes nothing over the next one
    }
    void StopSaving() {
        // The records stay registered and readable. Loading one again would also let it be saved
        // again.
        for (auto& [name, data] : records) data->_isLoaded = false;
    }
};
PerRun<SaveDataManager::Run> SaveDataManager::_run;

void SaveDataManager::Init() {
    // A repeated call keeps the records and whatever has changed in them.
    if (!_run->records.empty()) return;
    Regist<SaveData_Account>();
    Regist<SaveData_Player>();
    Regist<SaveData_UserCurrency>();
    Regist<SaveData_Weapon>();
    Regist<SaveData_Building>();
    Regist<SaveData_World>();
    Regist<SaveData_EnemySpawner>();
    Regist<SaveData_OnBoarding>();
    Regist<SaveData_Ability>();
    Regist<SaveData_SpecialUpgrade>();
    Regist<SaveData_Event>();
    Regist<SaveData_Quest>();
    Regist<SaveData_Chest>();
    Regist<SaveData_Costume>();
    Regist<SaveData_Shop>();
    // Loads only once all are registered, because Load calls IsOfAnother, which compares a text
    // with every other record.
    for (auto& [name, data] : _run->records) data->Load();
}
void SaveDataManager::Release() { _run.Reset(); }

void SaveDataManager::StopSaving() { _run->StopSaving(); }
bool SaveDataManager::IsDoNotSave() { return _run->isDoNotSave; }
void SaveDataManager::SetIsDoNotSave(bool isDoNotSave) { _run->isDoNotSave = isDoNotSave; }

bool SaveDataManager::TryRegistData(std::string_view name, std::shared_ptr<SaveDataBase> data) {
    if (!data) {
        Log::Error("[SaveDataManager - OnTryRegistData] Data is null !");
        return false;
    }
    // The first record of a name stays; a second would never be found by Find.
    for (auto& entry : _run->records)
        if (entry.name == name) {
            Log::Error("[SaveDataManager - OnTryRegistData] " + std::string(name) + " is already contains !");
            return false;
        }
    _run->records.push_back({name, std::move(data)});
    return true;
}

std::shared_ptr<SaveDataBase> SaveDataManager::Find(std::string_view name) {
    for (auto& entry : _run->records)
        if (entry.name == name) return entry.data;
    Log::Warning("[SaveDataManager - OnGetData] " + std::string(name) + " is not contained !");
    return nullptr;
}

// Tells whether a text holds the members of a different record, in which case Load puts an empty
// Json in its place. The other record must find all its names there, and no name may be this
// record's alone. With own names a, b and another's a, c, the text a, c belongs to the other, but
// a, b, c does not.
bool SaveDataManager::IsOfAnother(SaveDataBase& record, const Json& text) {
    auto membersOf = [](SaveDataBase& of) {
        SaveNode node;
        of.OnSave(node);
        return Json::Parse(node.Text());
    };
    Json own = membersOf(record);
    // The same names in the same order are the record's own, even if another record has the very
    // same list.
    if (std::ranges::equal(own.Members(), text.Members(), {}, &Json::Member::name, &Json::Member::name)) return false;
    return std::ranges::any_of(_run->records, [&](auto& entry) {
        if (entry.data.get() == &record) return false;
        Json other = membersOf(*entry.data);
        return std::ranges::all_of(other.Members(), [&](auto& member) { return text.Has(member.name); }) &&
               std::ranges::none_of(own.Members(), [&](auto& member) { return text.Has(member.name) && !other.Has(member.name); });
    });
}

void SaveDataManager::SaveAll() {
    // Stops only this way of saving; reservations are still written, as they do not ask the flag.
    if (IsDoNotSave()) return Log::Info("Nothing is saved: IsDoNotSave is on");
    std::vector<std::shared_ptr<SaveDataBase>> all;
    for (auto& [name, data] : _run->records) all.push_back(data);
    SaveDataBase::SaveNow(all);
}

// Calls back once, after as many calls as there are records.
static std::function<void()> Countdown(size_t count, std::function<void()> call) {
    // The count is shared since every record gets its own copy of the function. With the 15
    // records of Init, the fifteenth call brings it to 0 and calls back.
    return [remaining = std::make_shared<size_t>(count), call = std::move(call)] {
        if (--*remaining == 0 && call) call();
    };
}
void SaveDataManager::ReserveSaveAll(std::function<void()> onSave) {
    // With no records nobody would ever count down, so the answer comes at once.
    if (_run->records.empty() && onSave) return onSave();
    auto countdown = Countdown(_run->records.size(), std::move(onSave));
    // Each record counts when its own save has succeeded, so a record that is not loaded or fails
    // to save delays onSave.
    for (auto& [name, data] : _run->records) data->ReserveSave(1, countdown);
}
void SaveDataManager::ReserveLoadAll(std::function<void()> onLoad) {
    if (_run->records.empty() && onLoad) return onLoad();
    auto countdown = Countdown(_run->records.size(), std::move(onLoad));
    for (auto& [name, data] : _run->records) data->ReserveLoad(countdown);
}

// ---- Who shares one

template<class T> static PerRun<std::shared_ptr<T>> taken;

template<class T> T* WithRecord<T>::Record() { return taken<T> ? taken<T>->get() : nullptr; }
// False if no record of this class is registered; Record then stays null.
template<class T> bool WithRecord<T>::TakeRecord() { return bool(*taken<T> = SaveDataManager::GetData<T>()); }
template<class T> void WithRecord<T>::LeaveRecord() { taken<T>.Reset(); }
template<class T> void WithRecord<T>::ReserveSave() {
    if (IsInit()) Record()->ReserveSave();
}
template<class T> void WithRecord<T>::ReserveLoosySave() {
    if (IsInit()) Record()->ReserveLoosySave();
}

// The members are defined in this .cpp, so each record class that uses WithRecord needs its line
// here, or the program does not link.
template class WithRecord<SaveData_Ability>;
template class WithRecord<SaveData_Account>;
template class WithRecord<SaveData_Chest>;
template class WithRecord<SaveData_Costume>;
template class WithRecord<SaveData_Event>;
template class WithRecord<SaveData_OnBoarding>;
template class WithRecord<SaveData_Quest>;
template class WithRecord<SaveData_SpecialUpgrade>;
template class WithRecord<SaveData_UserCurrency>;
template class WithRecord<SaveData_Weapon>;

} // namespace Vantrel
