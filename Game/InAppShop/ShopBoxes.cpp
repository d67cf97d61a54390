// Weapon boxes, with weapons that are certain after a while.
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/SaveData/SaveData_Shop.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponDraws.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

namespace {
// Lives for one call of OpenWeaponBox: the progress is read from the save, counted on here and
// written back at the end.
struct RarityPityData {
    E_Rarity _rarity;
    int32_t _targetCount, _progressCount; // no target: never certain
};
constexpr int32_t warriorBox = 1; // its draws are never given to new players
constexpr int32_t firstWeaponId = 1000;
} // namespace

// The rarity that this box must hold, or none. At most one a box; another one that is due comes with the next.
static E_Rarity CountBox(std::span<RarityPityData> pities) {
    // All are counted before one is chosen, so that a due legendary does not cost the epic its
    // step. With targets of 50 and 10 and progress of 49 and 9, this box is legendary and sets
    // that count to 0; the epic waits at 10 and is due at the next box with 11.
    for (RarityPityData& pity : pities)
        if (pity._targetCount > 0) ++pity._progressCount;
    for (RarityPityData& pity : pities)
        if (pity._targetCount > 0 && pity._progressCount >= pity._targetCount) {
            pity._progressCount = 0;
            return pity._rarity;
        }
    return E_Rarity::NONE;
}

static ItemFormFillInfo DrawCertain(E_Rarity rarity) {
    ItemFormFillInfo card = GachaManager::GetRarityRandomWeapon(rarity);
    // The unique id comes from the arsenal, and the comparison with the equipped weapons needs it
    // later.
    card.UniqueId = Arsenal::AcquireWeapon(card.ItemId, {card.IsRandomDPS, card.IsBonusOption, card.FixedDPSAdd});
    Log::Info("==> Pity Activated! New Item Form : ItemID({0}), Rarity({1})", card.ItemId, card.Rarity);
    return card;
}

std::vector<ItemFormFillInfo> ShopController::OpenWeaponBox(int32_t weaponBoxId, int32_t amount) {
    std::vector<ItemFormFillInfo> cards;
    auto* box = DataBase::Get<WeaponBoxData>(weaponBoxId);
    if (!box) return Log::Error(Format("Failed to get weaponBox data, {0}", weaponBoxId)), cards;
    // Without a save the progress could be neither read nor kept, so no box is opened.
    if (!_saveData) return cards;

    // CountBox returns the first that is due, so this order decides which rarity wins.
    RarityPityData pities[2]; // the higher one first
    for (size_t i = 0; i < 2; ++i) {
        E_Rarity rarity = i == 0 ? E_Rarity::Legendary : E_Rarity::Epic;
        pities[i] = {rarity, box->GetPityCountByGrade(rarity), _saveData->GetPityProgressCount(weaponBoxId, rarity)};
    }
    for (int32_t i = 0; i < amount; ++i) {
        ItemFormFillInfo card;
        if (E_Rarity certain = CountBox(pities); certain != E_Rarity::NONE) {
            card = DrawCertain(certain);
        } else {
            auto* rows = RewardGroupData::Get(box->gacha_rate_group_id);
            if (!rows) return {};
            auto* first = rows->front();
            // The first row must name a rarity, because the draw for new players takes its
            // parameter from it.
            if (first->RewardType_Enum != E_ItemType::Weapon_Rarity) {
                Log::Error(
                    Format("에러! 대장간뽑기의 RewardGroupData의 첫번째 열은 Weapon_Rarity 항목이어야만 합니다! : id=={0}, 현재Type={1}",
                           first->id, first->RewardType_Enum));
                return {};
            }
            if (weaponBoxId == warriorBox || GachaManager::IsOnBoardingRandomWeaponFinished_InApp()) {
                auto drawn = RewardGroupData::CalculateRewards_InApp(box->gacha_rate_group_id, false);
                if (drawn.empty()) continue;
                card = drawn.front();
            } else
                card = WeaponDraws::AcquireRandomWeapon_InApp(first->RewardParam, true);
            // Luck counts as well: an epic drawn at 7 of 10 starts its count again at 0. For a
            // certain one CountBox has done this already.
            for (RarityPityData& pity : pities)
                if (pity._rarity == card.Rarity) pity._progressCount = 0;
        }
        if (card.ItemId > firstWeaponId) card.IsNew = Arsenal::CheckFirstAcquiredWeapon_AndRegist(card.ItemId);
        cards.push_back(card);
    }
    // Written once for the whole batch, so a box in the middle sees the counts of those before it
    // in pities and not in the save.
    for (const RarityPityData& pity : pities)
        if (pity._targetCount > 0) _saveData->SetPityProgressCount(weaponBoxId, pity._rarity, pity._progressCount);

    CurrencyHelper::GiveRewards(cards);
    // Asked by unique id, so the cards must have theirs by now.
    for (ItemFormFillInfo& card : cards)
        if (card.Type == E_ItemType::Weapon || card.Type == E_ItemType::Weapon_Rarity)
            card.IsStronger = WeaponSlots::CheckWeaponIsBetterThanEquipping(card.UniqueId, true);
    ReserveSave();
    return cards;
}

} // namespace Vantrel
