#pragma once
#include "Engine/Canvas/Text.h"
#include "Game/Common/GameTimer.h"
#include "Game/DivadaVadad/EdibleItem.h"
#include <memory>

namespace Quorvel::Statics {
struct ChestSpawnerData;
}
namespace Vantrel {

struct ChestSpawnerStatus;
class FieldChest;

ENUM(E_ChestEatFailError, Unknown = -1, Error_FullSmithyChestSlot = 0, Error_AlreadyCarringChest = 1)

struct FieldChestParam : EdibleItemParam {
    int32_t ChestID = -1;
    FieldChest* EdibleItemMono = nullptr;
};

// A chest that lies in the world. The hero carries it home, one at a time.
class FieldChest : public EdibleItemBase {
public:
    static FieldChest* Create(int32_t chestId, SceneObject* parent);
    void HoldIn(SceneObject* arms);
    void SpitOut(const Vector3& startPos, float spitPower); // lands somewhere around, and can be taken again
    Event<E_ChestEatFailError> OnEatFailed;

private:
    std::unique_ptr<EdibleItemParam> ItemParam() const override;
    bool CheckEdible() override;
    void AfterEatTask() override; // it has left its place, and may lie elsewhere later
    Routine Co_Fly(Vector3 from, Vector3 to);

    int32_t _chestID = -1;
};

// A place where chests appear, one after another, each some time after the last was taken: by the wall clock, also while the game is
// closed. Its object is named like its row.
class ChestSpawner : public BehaviourBase {
public:
    void Init();
    void Release();

    void Update() override;
    void OnPause(bool isPaused) override;

private:
    void OnOpened(bool isOpen); // the chest house stands
    void OnForced(int32_t spawnerId);
    void CreateChest();
    void TryRespawnChest();
    void WaitChestRespawn();
    void TryPickUpChest();
    void PickFailedChest(E_ChestEatFailError error);
    void HideNoticeText() { TMP_NoticeText->GetObject()->SetActive(false); }
    void UpdateCoolTimeTMP();

    Ref<SceneObject> _tf_Chest;
    Ref<Text> TMP_respawnCoolTime, TMP_NoticeText;
    FIELDS(ChestSpawner, void, _tf_Chest, TMP_respawnCoolTime, TMP_NoticeText)

private:
    const ChestSpawnerData* _data = nullptr;
    std::shared_ptr<ChestSpawnerStatus> _status;
    GameTimer _respawnTimer, _noticeTimer;
};

} // namespace Vantrel
