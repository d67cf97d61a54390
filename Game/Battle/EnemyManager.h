#pragma once
#include "Game/Battle/Enemy.h"
#include "Game/Common/ManagerBase.h"
#include <algorithm>

namespace Vantrel {

// The enemies in view: whoever looks for a target looks here.
class EnemyManager : public ManagerBase<EnemyManager> {
public:
    static EnemyManager& Instance() { return _Instance(); }

    bool UseIsRendering = false; // every enemy works, whether it is in view or not

    void AddVisibleEnemy(Enemy* enemy) {
        if (std::ranges::find(_visibleEnemies, enemy) == _visibleEnemies.end()) _visibleEnemies.emplace_back(enemy);
    }
    void RemoveVisibleEnemy(Enemy* enemy) { std::erase(_visibleEnemies, enemy); }
    void ClearEnemies() { _visibleEnemies.clear(); }
    std::vector<Enemy*> VisibleEnemies() const {
        std::vector<Enemy*> all;
        for (const Ref<Enemy>& enemy : _visibleEnemies)
            if (enemy) all.push_back(enemy.Get());
        return all;
    }

    bool OnInit() override {
        ClearEnemies();
        return true;
    }
    void OnRelease() override {}

private:
    std::vector<Ref<Enemy>> _visibleEnemies; // in the order in which they came
};

} // namespace Vantrel
