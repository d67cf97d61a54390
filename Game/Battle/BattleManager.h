#pragma once
#include "Game/Battle/Bullet.h"
#include <limits>

namespace Vantrel {

class MainPlayerHPBarView;
class PanelJoypad;
class Player;
class World;

// What every attacker uses: bullets and effects by their keys, the damage formula, camps, and who is near.
class BattleManager {
public:
    static constexpr float Unlimited = std::numeric_limits<float>::max();
    static constexpr float NOT_PICK_SAME_ENEMY_DURATION_TIME = 1.0f;

    static bool Init(Player* player, PanelJoypad* joypad); // once
    static bool RegistView_HPBarView(MainPlayerHPBarView* view);
    static void Release();
    static bool IsInit();
    static void ResetBattle(World* world);
    static World* CurWorld();

    static SceneObject* TF_Layer_Player();
    static SceneObject* TF_Layer_Effect();
    static SceneObject* TF_Layer_Bullet();

    static Bullet* CreateBullet(const Shot& shot, CharacterBase* hostUnit, std::shared_ptr<const UnitStat> fireStat);
    static Bullet* CreateBullet(const std::string& key, BulletFireParams params);
    static int64_t CalculateDamage(const BulletData& bulletData, const UnitStat& fireStat, float skillDamageMult);
    static Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride,
                                const std::optional<Vector3>& lookVector = {}, float scaleOverride = 1);
    static Effect* CreateEffect(const std::string& key, CharacterBase* hostUnit, const std::optional<Vector3>& startPosOverride = {},
                                const std::optional<Vector3>& lookVector = {}, float scaleOverride = 1);
    // A place on a character. Without a target of his, TARGET_ROOT is himself, or none.
    static SceneObject* FindAnchor(CharacterBase* host, E_AnchorPoint point, bool isHostWithoutTarget);

    static E_Camp GetOppositeCamp(E_Camp hostCamp);
    static E_Camp GetTargetCamp(E_Camp hostCamp, E_TargetCamp targetCamp);

    // Among the enemies in view. Whoever is found is remembered for a second, and can be passed over meanwhile if there is another.
    static CharacterBase* GetUnit_NearestOpposite(CharacterBase* hostUnit, float rangeLimit = Unlimited);
    static CharacterBase* GetUnit_FarthestOpposite(CharacterBase* hostUnit, float rangeLimit = Unlimited);
    static CharacterBase* GetNearestEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit = Unlimited,
                                          bool isNotPickSameEnemyInOneSec = false, bool isPickDeadEnemy = false);
    static CharacterBase* GetFarthestEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit = Unlimited,
                                           bool isNotPickSameEnemyInOneSec = false, bool isPickDeadEnemy = false);
    static CharacterBase* GetNearestEnemy_NotPickSameEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit) {
        return GetNearestEnemy(hostPos, hostUnit, rangeLimit, true);
    }
    static std::vector<std::pair<float, CharacterBase*>> GetNearEnemyList(const Vector3& hostPos, CharacterBase* hostUnit,
                                                                          float rangeLimit);
    static void AddPickedEnemy(CharacterBase* character);

    // For the developer's console
    static inline float ChainSectorAngle = 30; // of the wand's lightning for pictures
    static inline int ChainSectorCount = 3;
    static void CheatSetInvinsible(bool isOn); // the hero, and all enemies

private:
    static CharacterBase* FindEnemy(const Vector3& hostPos, CharacterBase* hostUnit, float rangeLimit, bool isNearest, bool isNotSame,
                                    bool isDead);
    static bool WasPicked(const CharacterBase* character);
};

} // namespace Vantrel
