#pragma once
#include "Game/Battle/Enemy.h"
#include "Game/Battle/ObjectPool/ObjectPoolManager.h"

namespace Vantrel {

// The enemies that wait for their next life, by their keys in the table.
class EnemyPoolManager {
public:
    static void Init();
    static void InitTargetPool(const std::string& key, std::function<void(Enemy*)> onInit); // once for each kind
    static bool CheckPoolExists(const std::string& key);
    static Enemy* Get(const std::string& objName);
    static void Return(Enemy* enemy);
    static void ReturnAll();
    static void ReleasePool();
};

} // namespace Vantrel
