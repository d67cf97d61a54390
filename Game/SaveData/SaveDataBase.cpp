#include "Game/SaveData/SaveDataBase.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveNode.h"
#include <algorithm>

namespace Vantrel {

// Looks once a frame, after the scene's updates, for records that are due. Survives scene changes, and saves everything when the app pauses
// or quits.
class SaveOwner : public Component {
public:
    static constexpr int UpdateOrder = 1'000'000; // is told last of a pause or quit: others still change their records then

    static void Wake() {
        if (_owner) return;
        auto* object = SceneObject::Create("SaveOwner");
        Scene::Keep(object);
        _owner = object->AddComponent<SaveOwner>();
    }

    void LateUpdate() override {
        if (pending.empty()) return;
        int32_t now = Time::FrameCount();
        auto isDue = [now](auto& record) { return record.IsSavePending() && now >= record._nextSaveFrame; };
        // With all that changed along with them, however long that could wait: what one record gave and another took or counted must not
        // be parted by a crash.
        if (!Take(isDue).empty())
            SaveDataBase::SaveTogether(
                Take([&](auto& record) { return isDue(record) || (record.IsSavePending() && record._changeFrame >= now - 1); }));
        for (auto& record : Take([now](auto& record) { return record._nextLoadFrame >= 0 && now >= record._nextLoadFrame; }))
            record->Load();
        Forget();
    }
    void OnPause(bool isPaused) override {
        if (isPaused) OnQuit(); // the system may end a paused app without a further word
    }
    void OnQuit() override {
        SaveDataManager::SaveAll();
        SaveDataBase::SavePending(); // also while nobody may save all
    }

    static void Forget() { // those without a reservation
        std::erase_if(pending, [](auto& record) { return record->_nextSaveFrame < 0 && record->_nextLoadFrame < 0; });
    }
    template<class IsDue> static std::vector<std::shared_ptr<SaveDataBase>> Take(IsDue isDue) {
        std::vector<std::shared_ptr<SaveDataBase>> due;
        std::ranges::copy_if(pending, std::back_inserter(due), [&](auto& record) { return isDue(*record); });
        return due;
    }

    static inline std::vector<std::shared_ptr<SaveDataBase>> pending; // records with a reservation
    static inline std::vector<std::shared_ptr<SaveDataBase>> failed;  // that could not be saved the last time

private:
    static inline Ref<SaveOwner> _owner;
};

std::string SaveDataBase::StoredName() const { return Filename() + "_" + std::to_string(SAVEDATA_VERSION); }

void SaveDataBase::OnLoad(SaveNode* node) {
    if (node) Members(*node);
}

void SaveDataBase::ReserveSave(int32_t waitingFrameCount, std::function<void()> onSave) {
    if (onSave) _onSave.push_back(std::move(onSave));
    int32_t now = _changeFrame = Time::FrameCount(), target = now + std::max(waitingFrameCount, 1);
    if (now > _nextSaveFrame || _nextSaveFrame >= target) _nextSaveFrame = target;
    CheckReservation();
}
void SaveDataBase::ReserveLoad(std::function<void()> onLoad) {
    if (onLoad) _onLoad.push_back(std::move(onLoad));
    int32_t now = Time::FrameCount();
    if (_nextLoadFrame != now) _nextLoadFrame = now + 1;
    CheckReservation();
}
void SaveDataBase::CheckReservation() {
    auto& pending = SaveOwner::pending;
    if (std::ranges::find(pending, this, [](auto& record) { return record.get(); }) != pending.end()) return;
    pending.push_back(shared_from_this());
    SaveOwner::Wake();
}

void SaveDataBase::Save() { SaveTogether({shared_from_this()}); }
void SaveDataBase::SavePending() {
    SaveTogether(SaveOwner::Take([](auto& record) { return record.IsSavePending(); }));
    SaveOwner::Forget();
}

// What one record gave and another took is never parted: all files take their places, or none does. After a failure its records stay
// together until all are saved.
void SaveDataBase::SaveTogether(const std::vector<std::shared_ptr<SaveDataBase>>& records) {
    auto& group = SaveOwner::failed;
    for (auto& record : records)
        if (!record->_isLoaded) // it holds nothing that the player ever had
            Log::Info("{0} is not saved: it was not loaded, or saving was stopped", record->Filename());
        else if (std::ranges::find(group, record) == group.end())
            group.push_back(record);
    std::vector<FileSaveUtil::Content> files;
    for (auto& record : group) {
        SaveNode node;
        record->OnSave(node);
        files.push_back({record->StoredName(), node.Text()});
    }
    if (!FileSaveUtil::SaveTogether(files)) {
        for (auto& record : group) record->TryAgain();
        return;
    }
    auto saved = std::exchange(group, {});
    for (auto& record : saved) record->_nextSaveFrame = -1;
    for (auto& record : saved)
        for (auto& call : std::exchange(record->_onSave, {})) call();
}
void SaveDataBase::TryAgain() { // with the next save that is asked for, or after the longest wait
    _nextSaveFrame = -1;
    ReserveLoosySave();
}

void SaveDataBase::Load() {
    SaveNode node(Json::Parse(FileSaveUtil::Load(StoredName())));
    if (node.IsObject()) OnLoad(&node);
    if (!node.IsObject() || node.IsBroken()) {
        FileSaveUtil::MarkBad(StoredName());
        SaveNode older(Json::Parse(FileSaveUtil::LoadOlder(StoredName())));
        if (older.IsObject() || !node.IsObject()) OnLoad(older.IsObject() ? &older : nullptr);
        if (node.IsObject()) OnLoad(&node); // over the older one: what can be read is read
    }
    _nextLoadFrame = -1;
    _isLoaded = true;
    for (auto& call : std::exchange(_onLoad, {})) call();
}

} // namespace Vantrel
