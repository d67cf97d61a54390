/*
 * Shows the hero's health as a filled gauge with numbers, on a bar that widens with his maximum
 * health. Init sets the lower end of that scale and then draws a full bar; UpdateHpGuage redraws
 * it from the values it is given.
 */
#include "Game/Battle/MainPlayerHPBarView.h"
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/Exrensions.h"
#include <cmath>

namespace Vantrel {

COMPONENT(MainPlayerHPBarView)

MainPlayerHPBarView* MainPlayerHPBarView::LoadAndInstantiate(SceneObject* parent) {
    auto* view = ObjectUtil::LoadAndInstantiate<MainPlayerHPBarView>(PATH_INSTANCE, parent);
    if (view) view->GetRectTransform()->Stretch();
    return view;
}
void MainPlayerHPBarView::Init(const MainPlayerHPBarViewContext& context) {
    HP_AT_MINSIZE = context.LV1MaxHP;
    UpdateHpGuage(context.CurMaxHP, context.CurMaxHP);
}
void MainPlayerHPBarView::UpdateHpGuage(int64_t curHp, int64_t maxHp) {
    float width = C_HPBAR_SIZE_X_MAX;
    // Grows in a straight line between the two ends: with 110 as the lower one, a maximum of 205
    // gives 110 + 150 * 95 / 190 = 185. The second test keeps the divisor above 0.
    if (maxHp < C_HP_AT_MAXSIZE && HP_AT_MINSIZE < C_HP_AT_MAXSIZE)
        width =
            std::trunc(C_HPBAR_SIZE_X_MIN + (C_HPBAR_SIZE_X_MAX - C_HPBAR_SIZE_X_MIN) * float(std::max<int64_t>(maxHp - HP_AT_MINSIZE, 0)) /
                                                float(C_HP_AT_MAXSIZE - HP_AT_MINSIZE));
    _bar->SetSizeDelta({width, C_HPBAR_SIZE_Y});
    _curGauge->SetFillAmount(maxHp > 0 ? float(curHp) / float(maxHp) : 0);
    TMP_Health->SetText(Exrensions::To1000KFormat(curHp) + "/" + Exrensions::To1000KFormat(maxHp));
}

} // namespace Vantrel
