#include "Game/SaveData/SaveDataBase.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Files.h"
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

void SaveDataBase::Save() { SaveNow({shared_from_this()}); }
void SaveDataBase::SavePending() {
    SaveNow(SaveOwner::Take([](auto& record) { return record.IsSavePending(); }));
    SaveOwner::Forget();
}

void SaveDataBase::SaveNow(const std::vector<std::shared_ptr<SaveDataBase>>& records) {
    SaveTogether(records);
    Files::Finish();
}

static PerRun<bool> isFailing;
bool SaveDataBase::IsFailing() { return *isFailing; }

// What one record gave and another took is never parted: all files take their places, or none does.
void SaveDataBase::SaveTogether(const std::vector<std::shared_ptr<SaveDataBase>>& records) {
    std::vector<std::pair<std::shared_ptr<SaveDataBase>, std::vector<std::function<void()>>>> waiting; // with who wants to hear of it
    std::vector<FileSaveUtil::Content> files;
    for (auto& record : records) {
        if (!record->_isLoaded) { // it holds nothing that the player ever had
            Log::Info("{0} is not saved: it was not loaded, or saving was stopped", record->Filename());
            continue;
        }
        SaveNode node;
        record->OnSave(node);
        node.Keep(record->_unknown);
        files.push_back({record->StoredName(), node.Text()});
        record->_nextSaveFrame = -1;
        waiting.emplace_back(record, std::exchange(record->_onSave, {}));
    }
    if (files.empty()) return;
    FileSaveUtil::SaveTogether(files, [waiting = std::move(waiting)](bool isSaved) {
        *isFailing = !isSaved;
        for (auto& [record, calls] : waiting)
            if (!isSaved) {
                record->_onSave.insert(record->_onSave.begin(), calls.begin(), calls.end());
                record->ReserveLoosySave(); // if nothing else is saved before
            }
        if (!isSaved) return;
        for (auto& [record, calls] : waiting)
            for (auto& call : calls) call();
    });
}

void SaveDataBase::Load() {
    auto read = [this](SaveNode& node) {
        if (!node.IsObject()) return false;
        OnLoad(&node);
        _unknown = node.Unknown();
        return true;
    };
    auto parse = [this](const std::string& text) {
        Json json = Json::Parse(text);
        return SaveDataManager::IsOfAnother(*this, json) ? Json() : json;
    };
    SaveNode node(parse(FileSaveUtil::Load(StoredName())));
    if (!read(node) || node.IsBroken()) {
        FileSaveUtil::MarkBad(StoredName());
        SaveNode older(parse(FileSaveUtil::LoadOlder(StoredName())));
        bool isRead = read(older);
        isRead |= read(node); // over the older one: what can be read is read
        if (!isRead) OnLoad(nullptr);
    }
    _nextLoadFrame = -1;
    _isLoaded = true;
    for (auto& call : std::exchange(_onLoad, {})) call();
}

} // namespace Vantrel
