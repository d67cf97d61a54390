#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Types/StackableItemType.h"
#include <functional>
#include <string>
#include <vector>

namespace Engine {
class Sprite;
}

namespace Vantrel {

class StackableItem;

// How goods look, sound and fly.
class StackableItemHelper {
public:
    static constexpr float ITEM_LIFETIME = 40, ITEM_LIFETIME_LONG = 70;                           // seconds in the world
    static constexpr float GOLD_DELAY_TIME = 0.5f, GEM_DELAY_TIME = 0.8f, ITEM_DELAY_TIME = 0.9f; // until they can be picked up
    static constexpr float DROP_HEIGHT_DEFAULT = 0.1f;
    static constexpr float ABSORB_SOUND_DEFAULT_VOLOME = 1, ABSORB_SOUND_GOLD_VOLOME = 0.2f, ABSORB_SOUND_PITCH_MUL_RATE = 0.05f;
    static constexpr float ABSORB_DELAY_SEC = 0.15f;

    static int GetItemTier(E_StackableItemType type);                                      // -1 for what is no goods
    static bool IsPreciousItem(E_StackableItemType type) { return GetItemTier(type) > 1; } // finds room in a full cargo
    static bool IsWeaponScrollItem(E_StackableItemType type) { return int(type) > 300 && int(type) <= 308; }
    static Sprite* GetItemIcon(E_StackableItemType type);
    static Sprite* GetItemPackageIcon(E_StackableItemType type); // of many
    static float GetLifeTime(E_StackableItemType type);
    static float GetDelayTime(E_StackableItemType type);
    static std::string GetAbsorbSoundName(E_StackableItemType type); // gold has three
    static float GetAbosorbVolume(E_StackableItemType type);
    static void PlayAbsorbSound(E_StackableItemType type); // quick gains climb

    // Throws so many pieces out of a point: in any direction, or into a fan of that many degrees to both sides. Gives them back.
    static std::vector<StackableItem*> SpitOutFromHarvestableObject(E_StackableItemType type, int64_t amount, int pieceCount,
                                                                    const Vector3& startPos, bool isRandomInitialSpin, float spitPowerRate,
                                                                    const Vector3& spreadDirection = {}, float spreadRange = 0);
    static Vector3 GetDestPos(const Vector3& startPos, float spitPowerRate, const Vector3& spreadDirection, float spreadRange);
    static Vector3 GetRandomDropPosition(const Vector3& spreadDirection, float spreadRange, float distance);
    static void CreateAndArcTween(E_StackableItemType type, int64_t amount, const Vector3& startPos, const Vector3& destPos,
                                  std::function<void(int64_t)> onFinish);
    // From the hero into a place, or from a worker into his storehouse.
    static void InsertIntoPurchasePlace(E_StackableItemType type, int64_t amount, SceneObject* from, SceneObject* to,
                                        std::function<void(int64_t)> onFinish);

    // Of a kind's counter on the screen: whether gains fly into it, and from where.
    static bool Get_UseAbsorbFx(E_StackableItemType type);
    static void Set_UseAbsorbFx(E_StackableItemType type, bool isOn);
    static void SetSpreadPoint_FromUI(E_StackableItemType type, const Vector3& position);
    static void FlyFrom(E_StackableItemType type, const Vector3& position); // both
    static void SetSpreadPoint_WorldPos(E_StackableItemType type, const Vector3& position);
};

} // namespace Vantrel
