#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Game/Common/CullableDetector.h"
#include "Game/DivadaVadad/InteractionPlace.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// A tree, a rock or tall grass that the hero works while he stands beside it. Each hit point is a piece of its model; losing one throws
// goods out, and some time after the last loss all are back.
class HarvestableObject : public BehaviourBase, public ICullable {
public:
    static HarvestableObject* Identify(Collider* identifier); // none for other things

    bool TryHarvest(); // one blow of a tool; false when there is nothing left
    void PlayHarvestAnim();
    void DecreaseHp(); // one of a worker, who takes the goods himself
    bool IsHarvestComplete() const { return _curHP == 0; }
    int Hp() const { return _curHP; }
    void SetHp(int hp);
    void RefillSingleHp() { SetHp(_maxHp); }
    void SetRefillDuration(float seconds) { _refillDuration = seconds; }
    void SetAmount(int amount) { _increaseAmount_Per_EatSingleItem = amount; } // of each lost hit point
    E_StackableItemType Goods() const { return _stackableItemType; }
    E_InteractionType InteractionType() const { return _interactionType; }

    void Start() override;
    void OnEnter() override {}
    void OnExit() override {}

private:
    bool CountHit(); // true when a hit point went
    void PlayHarvestSound();
    Routine Co_Refill();

    E_InteractionType _interactionType = E_InteractionType::None;
    E_StackableItemType _stackableItemType = E_StackableItemType::Unknown;
    int _maxHp = 4, _maxDurationPerHP = 2;
    float _refillDuration = 5;
    int _rewardItemCount_Per_SingleHarvest = 1, _increaseAmount_Per_EatSingleItem = 1;
    Ref<Collider> _col;
    Ref<InteractionPlace> _interactionPlace;
    Ref<NavObstacle> _obstacle; // none: one walks through it
    Ref<ModelRenderer> _model;  // its parts s1, s2 ... are the hit points
    Ref<Animator> _animator;
    Ref<SceneObject> _harvestFXPivot; // where the effect is, and the goods come out
    std::string _harvestFXKey;
    Ref<AudioClip> _harvestSound1, _harvestSound2; // either, when it has two
    FIELDS(HarvestableObject, void, _interactionType, _stackableItemType, _maxHp, _maxDurationPerHP, _refillDuration,
           _rewardItemCount_Per_SingleHarvest, _increaseAmount_Per_EatSingleItem, Needed(_col), Needed(_interactionPlace), _obstacle,
           Needed(_model), Needed(_animator), Needed(_harvestFXPivot), _harvestFXKey, _harvestSound1, _harvestSound2)

private:
    int _curHP = 0, _cur_DurationHP = 0;
    RoutineHandle _refillCor;
};

// The edge of a tool: it works things of one kind.
class HarvestTrigger : public BehaviourBase {
public:
    void SetInteractionType(E_InteractionType type) { _InteractionType = type; }
    void OnContactBegin(Collider* other) override;

private:
    E_InteractionType _InteractionType = E_InteractionType::None;
    FIELDS(HarvestTrigger, void, _InteractionType)
};

} // namespace Vantrel
