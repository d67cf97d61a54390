#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Hold.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// A pillar of the temple: its stone wakes when its legendary monster is beaten.
class MainQuestPillar : public BehaviourBase {
public:
    static constexpr int BASE_LAYER = 0;

    int32_t TargetMainQuestIndex() const { return _targetMainQuestIndex; }
    void SetTargetMainQuestIndex(int32_t index) { _targetMainQuestIndex = index; }

    void Unlock(); // with its show
    void Leap();   // the same once more
    void SetUnlockedState();
    void SetLockedState();
    bool IsUnlocked() const { return _AMT_Status->IsIn("Unlocked", BASE_LAYER); } // the show is over

    void Start() override { StartRoutine(Co_CheckIndex()); }

private:
    Routine Co_CheckIndex();

    int32_t _targetMainQuestIndex = -1;
    Ref<Animator> _AMT_Status;
    FIELDS(MainQuestPillar, void, _targetMainQuestIndex, _AMT_Status)
    bool _unlocked = false;
};

// The temple of the main quest: it grows with each legendary monster beaten, and clouds hide it until the first one is.
class MainQuestObject : public BehaviourBase {
public:
    static constexpr float MAX_ANIM_TIME = 5;

    void Init();
    void Release();
    void AddPillar(MainQuestPillar* pillar) { _pillarList.emplace_back(pillar); }
    void RefreshAllPillars();
    void OnMainQuestCleared(int32_t mainQuestIndex); // the camera flies there and sees the pillar wake

    void SetTempleProgression(int32_t mainQuestClearedCount) { _AMT_Temple->SetInteger("Progression", mainQuestClearedCount); }
    void RevealCloudVeil(bool immediate) { _AMT_CloudVeil->Play(immediate ? "Revealed" : "Reveal", 0); }
    void HideCloudVeil() { _AMT_CloudVeil->Play("Veiled", 0); }
    MainQuestPillar* GetPillarByIndex(int32_t bossIndex) const; // or none
    void ResetAllPillars();                                     // for the developer's console
    void ShowUnlockEffect(int32_t targetMainQuestIndex);
    void PlayFocusFx(int32_t targetMainQuestIndex);

private:
    bool Visit(const std::string& key, std::function<void()> show); // false when nobody will come to see it
    void EndVisit() { _cameraRest = _worldRest = {}; }
    Routine Co_FocusFx(int32_t targetMainQuestIndex);
    void OnAllQuestsCleared(int32_t group);
    Routine Co_TheEnd();

    std::vector<Ref<MainQuestPillar>> _pillarList;
    Ref<Animator> _AMT_Temple, _AMT_CloudVeil;
    float _durationTime = 1, _radius = 44, _azimuth = -1, _elevation = -1; // of the camera's visit; -1: as it always looks
    FIELDS(MainQuestObject, void, _pillarList, _AMT_Temple, _AMT_CloudVeil, _durationTime, _radius, _azimuth, _elevation)
    Hold _cameraRest, _worldRest; // while one watches
};

} // namespace Vantrel
