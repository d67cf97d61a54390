/*
 * Declares the hero's health bar, its size limits and the two health values it starts from.
 */
#pragma once
#include "Game/Types/Names.h"
#include "MainPlayerHPBarView_Base.h"

namespace Vantrel {

struct MainPlayerHPBarViewContext {
    int64_t CurMaxHP = 0, LV1MaxHP = 0;
};

// The hero's health above the world. The bar grows with what he can have.
class MainPlayerHPBarView : public MainPlayerHPBarView_Base {
public:
    static constexpr const char* PATH_INSTANCE = "Battle/Views/MainPlayerHPBarView";
    // From this maximum on the bar keeps its full width of 260.
    static constexpr int64_t C_HP_AT_MAXSIZE = 300;
    static constexpr float C_HPBAR_SIZE_X_MIN = 110, C_HPBAR_SIZE_X_MAX = 260, C_HPBAR_SIZE_Y = 38;

    static MainPlayerHPBarView* LoadAndInstantiate(SceneObject* parent);
    void Init(const MainPlayerHPBarViewContext& context);
    void UpdateHpGuage(int64_t curHp, int64_t maxHp);

private:
    // Init puts LV1MaxHP in its place; a maximum at or below it gets the narrowest bar, 110 wide.
    int64_t HP_AT_MINSIZE = 110;
    Ref<Image> _curGauge;
    Ref<RectTransform> _bar;
    FIELDS(MainPlayerHPBarView, MainPlayerHPBarView_Base, _curGauge, _bar)
};

} // namespace Vantrel
