/*
 * Answers questions about a type of goods, such as tier, times and sounds, mostly by sorting it
 * into gold, stones and the rest. It also throws goods into the world: an amount is split into
 * pooled pieces, each gets a random spot, which is lowered to the ground and moved to where it can
 * be reached, and flies there. Two further functions send a single piece to a place or an object,
 * report its amount on arrival and return it to its pool.
 */
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/UserCurrency/GainPitch.h"

namespace Vantrel {

using enum E_StackableItemType;

static bool IsGold(E_StackableItemType type) { return type == Stackable_Gold || type == Stackable_Gold_T2 || type == Stackable_Gold_T3; }
static bool IsStone(E_StackableItemType type) { return type == Stackable_Gem || type == Stackable_Crystal; }

// The first match wins, and a type that fits no group logs an error and gives -1, so callers must
// not use the result as an index unchecked.
int StackableItemHelper::GetItemTier(E_StackableItemType type) {
    int number = int(type);
    if (IsGold(type) || type == Stackable_Exp || type == Stackable_Wood || type == Stackable_Rock) return 1;
    if (IsWeaponScrollItem(type) || (number >= 201 && number <= 205)) return 2;
    if (IsStone(type) || (number >= 2001 && number <= 2003)) return 3;
    Log::Error(Format("[StackableItemHelper.GetItemTier] 티어가 정의되지 않은 StackableItem 입니다 typ={0}", type));
    return -1;
}
Sprite* StackableItemHelper::GetItemIcon(E_StackableItemType type) { return CacheResourceManager::Instance().GetCurrencyIcon(type); }
Sprite* StackableItemHelper::GetItemPackageIcon(E_StackableItemType type) {
    return CacheResourceManager::Instance().GetCurrencyPackageIcon(type);
}
float StackableItemHelper::GetLifeTime(E_StackableItemType type) {
    return IsGold(type) || IsStone(type) ? ITEM_LIFETIME : ITEM_LIFETIME_LONG;
}
float StackableItemHelper::GetDelayTime(E_StackableItemType type) {
    return IsGold(type) ? GOLD_DELAY_TIME : IsStone(type) ? GEM_DELAY_TIME : ITEM_DELAY_TIME;
}

std::string StackableItemHelper::GetAbsorbSoundName(E_StackableItemType type) {
    if (type == Stackable_Gold) return "CoinGet" + std::to_string(Random::Range(1, 4));
    // Gold is tested before precious, so the higher kinds of gold keep their own sound.
    return IsGold(type) ? "CoinGet_Many" : IsPreciousItem(type) ? "ItemGet_Epic" : "AbsorbItem";
}
float StackableItemHelper::GetAbosorbVolume(E_StackableItemType type) {
    return type == Stackable_Gold ? ABSORB_SOUND_GOLD_VOLOME : ABSORB_SOUND_DEFAULT_VOLOME;
}
void StackableItemHelper::PlayAbsorbSound(E_StackableItemType type) {
    bool isPrecious = IsPreciousItem(type);
    // The combo is read before this sound joins it, so a piece is pitched by those that came
    // before. Precious goods keep pitch 1 but still add to the combo.
    float pitch = isPrecious ? 1 : 1 + ABSORB_SOUND_PITCH_MUL_RATE * float(GainPitch::Combo_Pitch());
    SoundManager::PlaySfx(GetAbsorbSoundName(type), GetAbosorbVolume(type), pitch,
                          isPrecious ? SoundManager::DefaultLimit : ABSORB_DELAY_SEC);
    GainPitch::AddSFXCombo();
}

// Looks down no further than 3 units from the given point; where no ground is hit, the height
// becomes 0.
static Vector3 GroundBelow(const Vector3& above) {
    static const uint32_t ground = Layers::Mask("Ground");
    RayHit hit;
    return {above.x, Physics::Raycast(above, -Vector3::Up, 3, ground, &hit) ? hit.point.y : 0, above.z};
}
// Who falls over water leaves his goods at the shore, and who falls at a terrace's edge on his own side of it.
static Vector3 WithinReach(const Vector3& place, const Vector3& start) {
    constexpr float Reach = 1.5f; // from where the hero still picks them up
    Vector3 ground;
    // Nothing to walk on within reach: the closest edge takes the piece, and if there is none
    // either, the place stays.
    if (!NavMesh::FindNearest(place, Reach, ground)) return NavMesh::FindClosestEdge(place, ground) ? ground : place;
    // Raised by half a unit, so that the ray doesn't begin in the very floor the thrower stands
    // on.
    const Vector3 below = GroundBelow(start + Vector3::Up * 0.5f);
    const int own = NavMesh::PieceAt(below, Reach);
    // A different piece of the mesh means the other side of an edge, so the goods land by the
    // thrower instead. If own is 0, there is nothing to compare and the place stays.
    return own && own != NavMesh::PieceAt(place, Reach) && NavMesh::FindNearest(below, Reach, ground) ? ground : place;
}

std::vector<StackableItem*> StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType type, int64_t amount, int pieceCount,
                                                                              const Vector3& startPos, bool isRandomInitialSpin,
                                                                              float spitPowerRate, const Vector3& spreadDirection,
                                                                              float spreadRange) {
    std::vector<StackableItem*> items;
    // An unknown type gives an empty list without a word; a known one with nothing to drop is
    // logged.
    if (type != Unknown && amount <= 0)
        Log::Error(Format("[SpitOutFromHarvestableObject] 드롭 amount 가 0 이하 입니다. amount={0}, pieceCount={1}", amount, pieceCount));
    if (type == Unknown || amount <= 0) return items;
    // No piece may be empty: an amount of 3 in 10 pieces makes 3. A pieceCount of 0 gives no
    // pieces and so no division.
    int64_t pieces = std::min<int64_t>(amount, pieceCount);
    for (int64_t i = 0; i < pieces; ++i) {
        StackableItem* item = StackableItemPoolManager::Get(type);
        if (!item) break;
        items.push_back(item);
        // The first piece carries the remainder: 17 in 5 pieces makes 5, 3, 3, 3, 3.
        item->SetAmount(amount / pieces + (i == 0 ? amount % pieces : 0));
        float height = 1 + 0.5f * Random::Range(0.f, 0.5f * spitPowerRate);
        const Vector3 place = GetDestPos(startPos, spitPowerRate, spreadDirection, spreadRange);
        // Without a callback the piece just lies there after landing, until it is picked up or its
        // time is over.
        item->StartArcTween(startPos, WithinReach(place, startPos), nullptr, height);
        if (isRandomInitialSpin) item->StartRandomRotaterTween();
    }
    return items;
}
Vector3 StackableItemHelper::GetDestPos(const Vector3& startPos, float spitPowerRate, const Vector3& spreadDirection, float spreadRange) {
    // With a power of 2 the distance lies between 0.5 and 1.5.
    float distance = 0.5f + Random::Range(0.f, 0.5f * spitPowerRate);
    // Lifted before the ray goes down, so ground somewhat higher than the start is found as well.
    return GroundBelow(startPos + GetRandomDropPosition(spreadDirection, spreadRange, distance) + Vector3::Up * DROP_HEIGHT_DEFAULT);
}
// A zero direction means anywhere around, and spreadRange is then ignored. Otherwise the angle
// goes to both sides: 30 opens a wedge of 60 degrees. The direction is flattened before it is
// normalized, so a slope in it doesn't shorten the throw.
Vector3 StackableItemHelper::GetRandomDropPosition(const Vector3& spreadDirection, float spreadRange, float distance) {
    bool isAnywhere = spreadDirection.IsZero();
    float angle = isAnywhere ? Random::Range(0.f, 360.f) : Random::Range(-spreadRange, spreadRange);
    Vector3 way = isAnywhere ? Vector3::Forward : spreadDirection.Flat().Normalized();
    return Quaternion::Euler(0, angle, 0) * way * distance;
}
// A piece with its amount, and what happens when it arrives.
static std::pair<StackableItem*, std::function<void()>> Send(E_StackableItemType type, int64_t amount,
                                                             std::function<void(int64_t)> onFinish) {
    StackableItem* item = type == Unknown ? nullptr : StackableItemPoolManager::Get(type);
    if (item) item->SetAmount(amount);
    // The amount is reported before the piece goes back, since a pooled piece may soon serve
    // somebody else. The function may only be called when there is an item.
    return {item, [item, onFinish = std::move(onFinish)] {
                if (onFinish) onFinish(item->Amount());
                item->Return();
            }};
}
void StackableItemHelper::CreateAndArcTween(E_StackableItemType type, int64_t amount, const Vector3& startPos, const Vector3& destPos,
                                            std::function<void(int64_t)> onFinish) {
    auto [item, arrive] = Send(type, amount, std::move(onFinish));
    // Without a piece nothing flies and onFinish isn't called, so a caller can't count on it.
    if (item) item->StartArcTween(startPos, destPos, arrive, 1);
}
void StackableItemHelper::InsertIntoPurchasePlace(E_StackableItemType type, int64_t amount, SceneObject* from, SceneObject* to,
                                                  std::function<void(int64_t)> onFinish) {
    auto [item, arrive] = Send(type, amount, std::move(onFinish));
    // The start is read once, but the flight follows the receiver if it moves.
    if (item) item->StartArcTween(from->Position(), to, arrive, 1);
}

} // namespace Vantrel
