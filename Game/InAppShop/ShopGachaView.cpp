/*
 * Plays the opening of bought weapon boxes and then shows the cards drawn. Show checks its five
 * arguments and starts a routine that fills the info view, plays the box animation and waits for
 * its end before the cards are started. A new Show stops the routine of the one before, so two
 * runs never drive the same views. The info view closes the whole screen through the callback it
 * gets in Init.
 */
#include "Game/InAppShop/ShopGachaView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"

namespace Vantrel {

COMPONENT(ShopGachaView)

void ShopGachaView::Init() {
    GetObject()->SetActive(false);
    _weaponGachaView->Hide();
    _weaponGachaInfoView->Init([this] { Hide(); });
}

void ShopGachaView::Show(std::function<void()>, const Args& datas) {
    using Items = std::vector<ItemFormFillInfo>;
    // All checks come before the screen is touched, so a bad call leaves a running show as it was.
    auto complain = [](const char* what) { Log::Error(std::string("[InAppShop.ShopGachaView.Show] ") + what); };
    if (datas.size() < 5) return complain("뷰에 필요한 파라미터가 부족합니다.");
    if (!datas[0].Is<E_BoxType>()) return complain("첫 번째 매개변수가 E_BoxType이 아닙니다.");
    if (!datas[1].Is<Items>()) return complain("두 번째 매개변수가 ItemFormFillInfo[]이 아닙니다.");
    if (!datas[2].Is<ProductViewData::Cost>()) return complain("세 번째 매개변수가 ProductViewData.Cost이 아닙니다.");
    if (!datas[3].Is<int32_t>()) return complain("네 번째 매개변수가 int이 아닙니다.");
    if (!datas[4].Is<bool>()) return complain("다섯 번째 매개변수가 bool이 아닙니다.");
    GetObject()->SetActive(true);
    _coGacha.Stop();
    _coGacha = StartRoutine(Co_PlayGachaAnim(datas[0].As<E_BoxType>(), datas[1].As<Items>(), datas[2].As<ProductViewData::Cost>(),
                                             datas[3].As<int32_t>(), datas[4].As<bool>()));
}
void ShopGachaView::Hide() {
    if (!GetObject()->IsActive()) return;
    GetObject()->SetActive(false);
    _weaponGachaInfoView->Hide();
}

Routine ShopGachaView::Co_PlayGachaAnim(E_BoxType boxType, std::vector<ItemFormFillInfo> items, ProductViewData::Cost gachaCost,
                                        int32_t productId, bool isStartByRV) {
    _weaponGachaInfoView->SetData(boxType, std::move(items), productId, isStartByRV);
    _weaponGachaInfoView->ReadyForInfo();
    _weaponGachaView->PlayGachaAnim(boxType);
    // The animation gets a frame to start. The first loop then waits until it has left idle;
    // without it the second could find nothing going on yet and let the cards appear too early.
    co_await NextFrame();
    while (_weaponGachaView->IsIdle()) co_await Seconds(INTERVAL);
    while (_weaponGachaView->IsGachaOnGoing()) co_await Seconds(INTERVAL);
    _weaponGachaInfoView->StartGachaAnim();
    _weaponGachaInfoView->SetGachaBtn(productId);
    Log::Info("[ShopGachaView.Co_PlayGachaAnim]gachaCost._currentPurchaseCount({0})", gachaCost._currentPurchaseCount);
}

} // namespace Vantrel
