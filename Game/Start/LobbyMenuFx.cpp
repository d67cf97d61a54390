/*
 * Runs two effects of the lobby menu as routines. OpenAnim starts the one for a newly opened door,
 * which waits for the camera and the stage, plays its clip and flies the icon to its button. Draw
 * buys from the smithy and passes the result to OpenGacha; after the pounding, a weapon is offered
 * to the player, and anything else goes straight to PutIn. Each effect keeps its routine's handle,
 * so that a new start can stop the one before.
 */
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/Extensions/Extensions.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/RoomOnScreen.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/UI/ItemForm.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponEquipmentView.h"

// What the lobby's menu celebrates: a door that opens, and what the smith made.
namespace Vantrel {

static const int32_t OPEN_APPEAR_ANIM_NAME = Animator::Hash("Appear");
static const int32_t SMITHY_POUND_ANIM_NAME = Animator::Hash("Pound");
static const int32_t SMITHY_POUND_SKIP_ANIM_NAME = Animator::Hash("Pound_Skip");

// ---- A new door

void LobbySideMenuButtons::OpenAnim(E_LobbySideMenuButtonType buttonType, const Vector3& endPos, const Vector3& endScale) {
    if (!GetObject()->IsActive()) return;
    if (IsPlayingFx()) {
        // A stopped routine doesn't get to its own clean-up, so its objects are switched off here.
        _openContentsCor.Stop();
        HideOpenFx();
    }
    _openContentsCor = StartRoutine(PlayOpenFx(buttonType, endPos, endScale));
}
void LobbySideMenuButtons::HideOpenFx() {
    for (SceneObject* object : {AMT_Anim->GetObject(), GO_OpenIcon.Get(), GO_OpenFx.Get()}) object->SetActive(false);
    ShowOnboarding();
}

// The end values are taken by copy, because the routine goes on after OpenAnim's references are
// gone.
Routine LobbySideMenuButtons::PlayOpenFx(E_LobbySideMenuButtonType buttonType, Vector3 endPos, Vector3 endScale) {
    co_await NextFrame();
    OnBoardingManager::HideUIArrow();
    OnboardingSequenceManager::PauseStep();
    // Lets a frame pass before the first look, then waits until the camera rests and the unlocking
    // of the stage is finished.
    do co_await NextFrame();
    while (CameraManager::IsWaitMove() || CameraManager::Instance()->IsCameraMoving() || !WorldManager::Instance().IsStageUnlockFinish());

    // The hold is a local of the routine, so it lasts through the icon's flight and until the
    // routine ends or is destroyed.
    Hold cameraRest = CameraManager::Wait(); // one thing after the other
    // Another door's icons may still be on from an earlier run, so all are switched off before the
    // right pair is shown.
    for (auto& info : _openIconInfos) {
        info.FxIcon->SetActive(false);
        info.MoveIcon->SetActive(false);
    }
    // The button type is the index, so the list has to follow the order of the enum.
    const OpenIconInfo& opened = _openIconInfos[size_t(buttonType)];
    opened.FxIcon->SetActive(true);
    opened.MoveIcon->SetActive(true);
    TMP_ContentsLabel->SetText(opened.OpenText);
    _openFxIcon->SetPosition(_openFxIconStartPos);
    GO_OpenIcon->SetPosition(_openFxIconStartPos);
    GO_OpenIcon->SetLocalScale({_openFxStartScale, _openFxStartScale, 1});
    GO_OpenFx->SetActive(true);
    AMT_Anim->GetObject()->SetActive(true);
    AMT_Anim->Play(OPEN_APPEAR_ANIM_NAME, 0, 0);
    co_await Until([this] { return AMT_Anim->IsIn(OPEN_APPEAR_ANIM_NAME) && GO_OpenIcon->IsActive(); }); // the clip switches it on
    co_await MoveIconFx(endPos, endScale);
    while (AMT_Anim->NormalizedTime() < 1) co_await NextFrame();
    HideOpenFx();
    OnboardingSequenceManager::ResumeStep();
}
Routine LobbySideMenuButtons::MoveIconFx(Vector3 endPos, Vector3 endScale) {
    GO_OpenFx->SetActive(false);
    // The middle is the control point of the curve. From x = 100 to 600, a ratio of -0.2 puts it
    // at 100 + 500 * -0.2 = 0, behind the start.
    Vector3 start = _openFxIconStartPos, middle = start + (endPos - start) * _middleMoveRatio; // it swings back first
    Vector2 startScale{_openFxStartScale, _openFxStartScale}, middleScale{_middleScale, _middleScale}, lastScale{endScale.x, endScale.y};
    for (float elapsed = 0; elapsed < _iconMoveTime; co_await NextFrame()) {
        elapsed += Time::DeltaTime();
        float t = elapsed / _iconMoveTime;
        Vector2 scale = CalcBezier(startScale, middleScale, lastScale, _scaleCurve.Evaluate(t));
        GO_OpenIcon->SetPosition(CalcBezier(start, middle, endPos, _moveCurve.Evaluate(t)));
        GO_OpenIcon->SetLocalScale({scale.x, scale.y, 1});
        _gachaMoveIconCanvasGroup->SetAlpha(_gachaMoveIconAlphaCurve.Evaluate(t));
    }
    // The last step seldom falls on t = 1: with a move time of 0.5, an elapsed 0.52 gives 1.04.
    // This sets the exact end, also when the move time is 0 and the loop doesn't run.
    GO_OpenIcon->SetPosition(endPos);
    GO_OpenIcon->SetLocalScale({lastScale.x, lastScale.y, 1});
}

// ---- The smithy's draw

void LobbySideMenuButtons::Draw() {
    SoundManager::PlaySfx("UI_Click_Switch");
    ItemFormFillInfo drawn;
    // When the purchase fails, the gacha button refuses and no effect starts.
    if (!GachaManager::TryBuyWeaponGacha_Smithy(drawn)) return Find(E_LobbySideMenuButtonType::Gacha)->GetButton()->Refuse();
    OnBoardingManager::HideUIArrow();
    SoundManager::PlaySfx("UI_Craft_Proc");
    OpenGacha(drawn);
}
void LobbySideMenuButtons::OpenGacha(const ItemFormFillInfo& itemFormFillInfo) {
    // The menu stays locked until OpenGachaFx unlocks it after the pounding, so a change to that
    // routine must keep its unlocking step.
    EnableClickMenuButtons(false);
    _openGachaCor.Stop();
    _openGachaCor = StartRoutine(OpenGachaFx(itemFormFillInfo));
}
Routine LobbySideMenuButtons::OpenGachaFx(ItemFormFillInfo info) {
    bool isWeapon = info.Type == E_ItemType::Weapon || info.Type == E_ItemType::Weapon_Rarity;
    OwnedWeapon weapon = isWeapon ? Arsenal::GetWeaponStatus(info.UniqueId) : nullptr;
    _gachaItemForm->SetVisible(true);
    _gachaItemForm->SetForm(info);
    if (weapon) _gachaItemForm->ForceHideCount();
    for (auto& shine : _weaponAppearFXs) shine->SetActive(false);
    // What isn't a weapon shines like a Normal one; a rarity beyond the list gets no shine.
    size_t rarity = size_t(weapon ? weapon->Rarity : E_Rarity::Normal);
    if (rarity < _weaponAppearFXs.size()) _weaponAppearFXs[rarity]->SetActive(true);
    _gachaAnim->Play(SMITHY_POUND_SKIP_ANIM_NAME);
    do co_await NextFrame();
    while (_gachaAnim->IsIn(SMITHY_POUND_ANIM_NAME) || _gachaAnim->IsIn(SMITHY_POUND_SKIP_ANIM_NAME));

    _gachaItemForm->SetVisible(false);
    ViewManager::HideView<WeaponEquipmentView>();
    OnBoardingManager::HideUIArrow();
    EnableClickMenuButtons(true);
    // The callback has its own copy of info, since the routine may be over by the time the player
    // decides.
    if (weapon)
        WeaponEquipmentView::Offer(
            weapon, [this] { Show(); }, [this, info] { PutIn(info); });
    else
        PutIn(info);
}
void LobbySideMenuButtons::PutIn(const ItemFormFillInfo& info, bool isReward) {
    _putInItemForm->SetForm(info);
    if (info.Type != E_ItemType::StackableItem) _putInItemForm->ForceHideCount();
    // Goods are looked up for a reward alone; otherwise the label is emptied, so that no earlier
    // name stays.
    auto* goods = isReward ? StackableItemData::Get(E_StackableItemType(info.ItemId)) : nullptr;
    TMP_Reward->SetText(goods ? goods->Name : "");
    _putWeaponInAnim->GetObject()->SetActive(false); // the last one is no hindrance

    constexpr Vector2 Card(134, 142), Reward(180, 180), Reach(260, 300);
    float unit = RTF_PutIn->GetCanvas()->Root()->ScaleFactor();
    // From canvas units to screen pixels: at a scale of 2, the card of 134 by 142 becomes 268 by
    // 284.
    Vector2 size = (isReward ? Reward : Card) * unit;
    // Back to its home place before measuring, as the shift found below is set as an offset from
    // there; otherwise the shifts of earlier calls would falsify the centre.
    RTF_PutIn->SetAnchoredPosition({});
    Vector2 middle = RTF_PutIn->ScreenCenter();
    RoomOnScreen room;
    room.TakeInterface();
    room.TakeHero();
    room.TakeToast();
    // The area starts half a card's height from the middle for a reward too: at a scale of 1 it
    // spans -71 to 109, so the added height lies on one side. The shift is divided by the scale to
    // return to canvas units, 50 pixels at a scale of 2 being 25. If no room is found, the form
    // stays at its home place.
    if (room.Find({middle.x - size.x / 2, middle.y - Card.y * unit / 2, size.x, size.y}, {-Reach.x * unit, 0}, Reach * unit))
        RTF_PutIn->SetAnchoredPosition(room.Shift() / unit);

    _putWeaponInAnim->GetObject()->SetActive(true);
    _putWeaponInAnim->Play(isReward ? "Receive" : "PutIn");
}

} // namespace Vantrel
