/*
 * Draws the health bar and level text through CharacterHUDManager and runs the level-up
 * celebration. Two flags remember what may be seen, and Show and UpdateHealth obey them. While the
 * hero uses a shortcut ShowHealth and ShowLevel draw nothing, but the flags keep their values for
 * the next call.
 */
#include "Game/Battle/HeroHud.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/LevelData.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

void HeroHud::ShowHealth(float turnOffTime) {
    if (_hero.UsingShortCut) return; // he turns head over heels
    // Both sides are cast, as whole numbers would turn 50 of 200 into 0 instead of 0.25.
    CharacterHUDManager::RefreshHpBar(&_hero, float(_hero.Hp()) / float(_hero.MaxHp()), turnOffTime);
}
void HeroHud::ShowLevel() {
    if (!_hero.UsingShortCut) CharacterHUDManager::ShowLVText(&_hero, PlayerLevel::Level(), -1);
}

void HeroHud::Show(float turnOffTime) {
    if (_showsHealth) ShowHealth(turnOffTime);
    if (_showsLevel) ShowLevel();
}
void HeroHud::UpdateHealth() {
    // At full health the bar gets 2.5 as its turn-off time; at 99 of 100 it stays.
    if (_showsHealth) ShowHealth(_hero.Hp() == _hero.MaxHp() ? 2.5f : CharacterHUDManager::Always);
}
void HeroHud::SetShowsHealth(bool isShown) {
    _showsHealth = isShown;
    isShown ? ShowHealth(CharacterHUDManager::Always) : CharacterHUDManager::HideHPBar(&_hero);
}
void HeroHud::SetShowsLevel(bool isShown) {
    _showsLevel = isShown;
    isShown ? ShowLevel() : CharacterHUDManager::HideLVText(&_hero);
}

void HeroHud::CelebrateLevel(int32_t level) {
    // A second level gained quickly replaces the first celebration, so two never run side by side.
    _celebration.Stop();
    _celebration = _hero.StartRoutine(Co_Celebrate(level));
}
Routine HeroHud::Co_Celebrate(int32_t level) {
    Hold cameraRest = CameraManager::Wait(); // ends with this, however it ends
    co_await NextFrame();
    if (_hero.IsProtected()) { // it was a giant: first it falls
        // Assigning an empty Hold lets the camera go during the wait; a new one is taken
        // afterwards.
        cameraRest = {};
        co_await Until([this] { return !_hero.IsProtected(); });
        cameraRest = CameraManager::Wait();
    }
    // Made at the first celebration as a child of the hero, then reused.
    if (!_flash) {
        _flash = SceneObject::Create("LevelUp", _hero.GetObject())->AddComponent<ParticleSystem>();
        _flash->SetEffect("Fx_Level_Up");
    }
    _flash->Play();
    CharacterHUDManager::ShowLVText(&_hero, level, -1);
    CharacterHUDManager::ShowPlayerLevelUpFX(&_hero);
    SoundManager::PlaySfx("LevelUp", 0.35f);
    co_await Until([this] { return !_flash->IsPlaying() || CharacterHUDManager::FinishPlayerLevelUp(&_hero); });
    const LevelUpRewardData::Datas* rewards = nullptr;
    // A level without rewards ends here, and the hold on the camera ends with it.
    if (LevelUpRewardData::TryGetDatas(level, rewards)) // its window comes next
        while (!PlayerLevel::IsClaimedReward(level)) {
            if (_hero.IsProtected()) cameraRest = {};
            co_await NextFrame();
        }
}

} // namespace Vantrel
