/*
 * Tells the owner of a home or building when the hero comes and goes, and for a home also switches
 * the hero's state, the quest pass and the ring's colour. HomePlace hears of contacts through its
 * InteractionPlace, whereas BuildingPlace gets them itself and checks them with Hero::Is. Init
 * must come before either reports anything, and Release drops the callbacks.
 */
#include "Game/DivadaVadad/HomePlace.h"
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(HomePlace)
COMPONENT(BuildingPlace)

void HomePlace::Init(std::function<void()> onEnter, std::function<void()> onExit) {
    _onPlayerEnter = std::move(onEnter);
    _onPlayerExit = std::move(onExit);
    _interactionPlace->Init([this] { Enter(); }, [this] { Exit(); });
}
void HomePlace::Release() {
    _onPlayerEnter = _onPlayerExit = nullptr;
    _interactionPlace->Release();
}

void HomePlace::Enter() {
    Player::Instance()->EnterHome(_tf_HomeChest.Get());
    QuestManager::AddFreePassCondition(E_GlobalEventType::EmptyCargo);
    _rangeLine->OwnMaterial()->Cover = SO_ConfigData::Instance()->Color_GreenHomePlace.WithAlpha(0.5f);
    // Calls a copy, so the function stays alive while it runs even if it calls Release or Init and
    // so replaces the member.
    if (auto enter = _onPlayerEnter) enter();
    EffectPoolManager::DestroyPools(E_PoolType::Enemy); // out there it may be another land's foes next time
    GlobalEventManager::SetEventCount(E_GlobalEventType::Base_Enter, 1, 0);
}
void HomePlace::Exit() {
    GlobalEventManager::SetEventCount(E_GlobalEventType::Base_Exit, 1, 0);
    Player::Instance()->ExitHome();
    // Takes back the pass that Enter added; the two must stay paired.
    QuestManager::RemoveFreePassCondition(E_GlobalEventType::EmptyCargo);
    _rangeLine->OwnMaterial()->Cover = Color::White.WithAlpha(0.6f);
    if (auto exit = _onPlayerExit) exit();
}

void BuildingPlace::Init(std::function<void()> onEnter, std::function<void()> onExit) {
    _onPlayerEnter = std::move(onEnter);
    _onPlayerExit = std::move(onExit);
    _isInit = true;
}
void BuildingPlace::Release() {
    _onPlayerEnter = _onPlayerExit = nullptr;
    _isInit = false;
}
void BuildingPlace::OnContactBegin(Collider* other) {
    if (auto enter = _onPlayerEnter; enter && _isInit && Hero::Is(other)) enter();
}
void BuildingPlace::OnContactEnd(Collider* other) {
    if (auto exit = _onPlayerExit; exit && _isInit && Hero::Is(other)) exit();
}

} // namespace Vantrel
