#pragma once
#include "Game/Battle/Bullet.h"
#include "Game/Battle/ObjectPool/ObjectPoolManager.h"

namespace Vantrel {

// The bullets that are not flying, by their keys in the table.
class BulletPoolManager {
public:
    static void Init();
    static void Release();
    static Bullet* Get(const std::string& key); // none when there is no such bullet
    static void Return(Bullet* bullet);
};

} // namespace Vantrel
