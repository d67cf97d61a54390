#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Hold.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Types/Names.h"
#include <functional>
#include <map>

namespace Quorvel::Statics {
struct GiftChestSpawnData;
}
namespace Vantrel {

// Fills while the hero stands by a gift chest, over the chest.
class GiftChestCaptureGauge : public BehaviourBase {
public:
    void Init(float captureTime, SceneObject* chest, std::function<void()> onFull);
    void Release() { Destroy(GetObject()); }
    void Update() override;
    bool IsOf(const SceneObject* chest) const { return _chest == chest; } // its own sign hangs there then

private:
    Ref<Image> IMG_Gauge;
    FIELDS(GiftChestCaptureGauge, void, IMG_Gauge)

private:
    Ref<SceneObject> _chest;
    std::function<void()> _onFull;
    RoomOnScreen _room;
    float _captureTime = 1, _elapsed = 0;
    bool _isTold = false; // why it doesn't fill
};

// Shows where a gift chest lies, how long the way there is and how long it stays; at the screen's edge, with an arrow, while it is out of
// sight. Also where the hero's pockets lie, and who won't be there for long.
class GiftChestNavigator : public BehaviourBase {
public:
    static GiftChestNavigator* Show(const char* name);                                 // its template
    void Init(SceneObject* chest, float lifeTime) { Init(chest, lifeTime, lifeTime); } // up to 0: it stays
    void Init(SceneObject* chest, float lifeTime, float left);
    void Prolong(float seconds) { _endsAt += seconds; }
    double SecondsLeft() const;
    void Release() { Destroy(GetObject()); }
    void LateUpdate() override;
    static void Tap(Vector2 pixel); // on a mark: the camera shows what lies there

private:
    Rect AreaOnScreen() const; // in pixels

    Ref<RectTransform> RTF_Range, RTF_Point, RTF_Arrow;
    Ref<Image> IMG_Life;
    Ref<Text> TMP_Info;
    bool _isForUnseen = false; // at the edge only
    bool _isUrgent = false;    // shown also over a fight with a giant
    FIELDS(GiftChestNavigator, void, RTF_Range, RTF_Point, RTF_Arrow, IMG_Life, TMP_Info, _isForUnseen, _isUrgent)
    Ref<SceneObject> _chest;
    float _lifeTime = 0;
    double _endsAt = 0; // on the game's clock
    RoomOnScreen _room; // beside the interface
    NavRoute _route;
    Vector2 _way; // on the screen, to where he has to walk
    float _textDrop = 0;
    std::string _land; // where it lies, unless he is there
};

// A present in the field: it opens for whoever stays with it for a moment. Most don't wait for ever.
class GiftChestController : public BehaviourBase {
public:
    void Init(int32_t playerLevel, float lifeTime); // up to 0: it stays
    void Release();                                 // without a show
    double SecondsLeft() const;                     // 0: it stays

    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    void OpenStart();
    void Promise(int64_t times) const;
    void FinishGetReward();
    void PlayDestoryChest(bool isSuccess);
    void RemoveUI();
    Routine Co_Live(float seconds);
    Routine Co_Open();
    Routine Co_Disappear(const char* animation);

    Ref<Animator> _animator;
    float _captureTime = 1;
    FIELDS(GiftChestController, void, _animator, _captureTime)

private:
    int32_t _playerLevel = 1;
    bool _isPassing = false;
    Ref<GiftChestCaptureGauge> _gauge;
    Ref<GiftChestNavigator> _navigator;
    RoutineHandle _life, _open, _disappear;
    Hold _worldRest; // while it opens and gives
};

// Lays gift chests out, one at a time: after a while, by chance, at one of several places.
class GiftChestSpawnerController : public BehaviourBase {
public:
    static constexpr int32_t GUIDE_GIFT_SPAWNER_ID = 1001;
    // For the developer's console
    static inline bool ForceSpawn = false;
    static inline int32_t ForceRespawnTime = 0, ForceLifeTime = 0; // seconds; 0: the table's

    void AddSpawner(int32_t id, SceneObject* place, float range);
    void Init();
    void Release();
    void RestartSpanwerSequence();

private:
    struct GiftChestSpawner {
        Ref<SceneObject> place;
        float range;
    };
    int32_t PlayerLevel() const;
    const GiftChestSpawnData* FindSpawnData(int32_t level) const;
    bool IsNear(int32_t spawnerId) const;               // to the hero, on foot, and not under his feet
    int32_t Draw(const GiftChestSpawnData& data) const; // a place by the weights, of those; 0 for none
    GiftChestController* SpwanGiftChest(int32_t spawnerId);
    Routine SpawnChestSequence();
    void OnReceiveQuest(int32_t questGroupId);
    void OnClearQuest(int32_t questGroupId);

    std::map<int32_t, GiftChestSpawner> _spawners;
    std::vector<const GiftChestSpawnData*> _bands; // by level
    int32_t _minimumLevel = 0, _maximumLevel = 0, _lastSpawner = 0;
    Ref<GiftChestController> _chest;
    RoutineHandle _loop;
};

} // namespace Vantrel
