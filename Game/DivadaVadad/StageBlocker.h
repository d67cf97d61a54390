#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Hold.h"
#include "Engine/Physics/Collider.h"
#include "Game/Common/GameTimer.h"

namespace Vantrel {

// A gate between two stages. It is shut until a boss falls; then the camera comes to see it open.
class StageBlocker : public Component {
public:
    static constexpr float MAX_FOCUS_TIME = 6.0f;

    void Init();
    void Release() { _noticeTimer.RemoveAllAlarmListener(); }

    int32_t TargetStage() const { return _targetStage; }
    void SetTargetStage(int32_t stage) { _targetStage = stage; }
    bool IsOpened() const { return _isOpened; } // or about to be
    bool IsFinishOpenAnim() const { return !_isPlayingOpenAnim; }

    bool TryUnlock(int32_t stage); // with the show; false when it is open
    void CheckAndSetOpenned_Immediately(int32_t unlockedStage);
    void CheatLock();
    // Something that opens with the gate: jump pads that lead back. It gets the same flags, and `content` is there only afterwards.
    void AddUnlockAnim(Animator* animator, SceneObject* content = nullptr);

    void Update() override;
    void OnContactBegin(Collider* other) override;

private:
    void Open();
    void OpenImmediately();
    void ReserveCamera();
    void PlayOpeningAnim();
    Routine PlayingFocusFx();
    bool HasOpened() const; // all its parts
    void ShowNotice(const Vector3& position);
    void HideNotice();
    void ShowOnBoard(bool isNotice); // or the sign
    void SetFlag(const char* flag, bool isOn);
    void SetPassable(bool isOpen);

    int32_t _targetStage = 9999;
    std::vector<Ref<Animator>> _unlockAnimList;
    std::vector<Ref<SceneObject>> _contents;
    Ref<Text> _unlockCondLvText, _noticeText;
    Ref<SceneObject> _barrier; // on the way through
    Ref<SceneObject> _board;   // with the sign, while it is shut
    float _cameraMoveTime = 1.5f;
    bool _isOpened = false, _isPlayingOpenAnim = false;
    GameTimer _noticeTimer;
    RoutineHandle _openingFxCor;
    Hold _cameraRest, _worldRest; // while it opens
    FIELDS(StageBlocker, void, _targetStage, _unlockAnimList, Needed(_unlockCondLvText), Needed(_noticeText), Needed(_barrier),
           Needed(_board), _cameraMoveTime)
};

} // namespace Vantrel
