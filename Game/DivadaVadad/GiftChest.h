#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Hold.h"
#include "Engine/Physics/Collider.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/DivadaVadad/GiftChestSigns.h"
#include "Game/DivadaVadad/GiftChestSpawner.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A present in the field: it opens for whoever stays with it for a moment. Most don't wait for ever.
class GiftChestController : public BehaviourBase {
public:
    void Init(int32_t playerLevel, float lifeTime); // up to 0: it stays
    void Release();                                 // without a show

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

} // namespace Vantrel
