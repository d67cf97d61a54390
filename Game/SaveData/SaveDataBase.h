#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/Names.h"
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Vantrel {

class SaveNode;

// One part of the player's progress, kept in a file of its own. Who changes it reserves a save, and many changes cost one write on a later
// frame. Records that changed together are written together. When the app pauses or quits, all are written.
class SaveDataBase : public std::enable_shared_from_this<SaveDataBase> {
public:
    static constexpr int SAVEDATA_VERSION = 1;
    static constexpr int LOOSY_SAVE_WATTING_FRAME_COUNT = 600;

    virtual ~SaveDataBase() = default;
    virtual std::string Filename() const = 0;
    virtual void OnSave(SaveNode& node) { Members(node); }
    virtual void OnLoad(SaveNode* node); // none: there is no file, and everything keeps its first value

    void ReserveSave(int32_t waitingFrameCount = 1, std::function<void()> onSave = nullptr); // the earliest frame asked for holds
    void ReserveLoosySave(std::function<void()> onSave = nullptr) { ReserveSave(LOOSY_SAVE_WATTING_FRAME_COUNT, std::move(onSave)); }
    void ReserveLoad(std::function<void()> onLoad = nullptr); // on the next frame
    void Save();                                              // now; nothing until it has been loaded
    void Load();                                              // now
    bool IsSavePending() const { return _nextSaveFrame >= 0; }

    static void SavePending(); // all that is reserved, now
    static bool IsFailing();   // nothing could be saved the last time: the disk is full, or nobody may write there

protected:
    virtual void Members(SaveNode& node) = 0; // each with its key, in the file's order: the same list writes and reads

private:
    friend class SaveOwner;
    friend class SaveDataManager;
    std::string StoredName() const;
    void CheckReservation();
    static void SaveTogether(const std::vector<std::shared_ptr<SaveDataBase>>& records); // with no frame waiting for the disk
    static void SaveNow(const std::vector<std::shared_ptr<SaveDataBase>>& records);

    Json _unknown; // what a newer version of the game has saved
    bool _isLoaded = false;
    int32_t _nextSaveFrame = -1; // none
    int32_t _nextLoadFrame = -1;
    int32_t _changeFrame = -1; // in which a save was last asked for
    std::vector<std::function<void()>> _onSave, _onLoad;
};

} // namespace Vantrel
