#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Common/GameTimer.h"
#include "Game/Types/StackableItemType.h"

namespace Vantrel {

// One kind of a price: how much of it is paid, and what is still missing.
class UI_PurchasePlaceInfos : public BehaviourBase {
public:
    void Init(int64_t paidAmount, int64_t totalAmount, E_StackableItemType type);
    void UpdatePaidUI(float fillRate, int64_t remainCost);

private:
    Ref<Image> _costIcon, _costFill, _completeCheckIcon;
    Ref<Text> _remainingCost;
    FIELDS(UI_PurchasePlaceInfos, void, _costIcon, _costFill, _completeCheckIcon, _remainingCost)
};

// A zone in which the hero pays a price piece by piece, for as long as he stands in it. What he carries goes first. Its owner keeps the
// tables of the price and of what is paid, and adds to the second what arrives.
class PurchasePlace : public BehaviourBase {
public:
    static constexpr float WAIT_FOR_START_REQUEST = 0.3f, REQUEST_INTERVAL = 0.06f;
    static constexpr float TOTAL_INSERT_DURTAION = 0.9f; // in which a whole price flows in
    using Costs = OrderedMap<E_StackableItemType, int64_t>;
    using OnPaid = std::function<void(E_StackableItemType, int64_t)>;

    // Success comes within the call when all is paid already.
    void Init(const Costs& totalCosts, const Costs& paidCosts, OnPaid onAddCostAmount, std::function<void()> onPurchaseSuccess);
    void Release();
    bool IsInteractable() const { return !_isPurchased; }

    int64_t GetTotalCost(E_StackableItemType type) const;
    int64_t GetPaidAmount(E_StackableItemType type) const { return _curPaidCosts ? _curPaidCosts->Get(type) : 0; }
    int64_t GetRemainingCost(E_StackableItemType type) const { return GetTotalCost(type) - GetPaidAmount(type); }
    int64_t GetMissingAmount(E_StackableItemType type) const; // without what flies here already
    bool CheckPayFinished(E_StackableItemType type) const { return _isPurchased || GetPaidAmount(type) >= GetTotalCost(type); }
    bool CheckPayFinished_All() const;
    bool TryPayCostAmount(E_StackableItemType requestType, int64_t requestAmount, int64_t& result); // out of the hero's pockets
    void StopRequestingItemFromPlayer();
    void DoPurchaseTask(); // all is paid
    void UpdatePaidUI(E_StackableItemType type);

    void OnCreate() override { _enterDurationTimer.AddAlarmListener(this, &PurchasePlace::StartRequestPurchase); }
    void Update() override;
    void OnContactBegin(Collider* other) override;
    void OnContactEnd(Collider* other) override;

private:
    void StartRequestPurchase();
    Routine Co_RequestItem(E_StackableItemType type);
    void Land(E_StackableItemType type, int64_t amount);

    std::vector<Ref<UI_PurchasePlaceInfos>> _purchaseInfoList;
    Ref<ModelRenderer> _mark;      // on the ground
    Ref<SceneObject> _insertPoint; // into which the pieces fall
    FIELDS(PurchasePlace, void, _purchaseInfoList, Needed(_mark), _insertPoint)

private:
    bool _isInit = false, _isPurchased = false;
    std::vector<E_StackableItemType> _costKeys; // as the rows show them
    const Costs *_totalCosts = nullptr, *_curPaidCosts = nullptr;
    Costs _flying; // towards us, and not yet among what is paid
    OnPaid _onAddCostAmount;
    std::function<void()> _onPurchaseSuccess;
    GameTimer _enterDurationTimer;
};

// A box in the field that opens for a price in one kind of goods.
class FieldItemPlace : public BehaviourBase {
public:
    void SetPrice(E_StackableItemType type, int32_t amount) { _costType = type, _costAmount = amount; } // before it starts
    void Start() override;

private:
    void SuccessPurchase();

    Ref<PurchasePlace> _purchasePlace;
    E_StackableItemType _costType = E_StackableItemType::Unknown;
    int32_t _costAmount = 10;
    Ref<SceneObject> _canvas, _sampleModel, _nextPurchasePlace; // the price; what is to be seen before and after
    Ref<Animator> _boxAnim;
    int32_t _cheatCode = -1;
    FIELDS(FieldItemPlace, void, _purchasePlace, _costType, _costAmount, _canvas, _sampleModel, _nextPurchasePlace, _boxAnim, _cheatCode)
    PurchasePlace::Costs _costs, _paid;
};

} // namespace Vantrel
