/*
 * Forwards requests for audio adverts to the adapter, if there is one.
 */
#include "Framework/Ads/AudioAdManager.h"
#include "Engine/Core/PerRun.h"

namespace Quorvel {

AudioAdManager& AudioAdManager::Instance() {
    static Engine::PerRun<AudioAdManager> instance;
    return *instance;
}
void AudioAdManager::LoadAd() {
    if (_adapter) _adapter->LoadAd();
}
void AudioAdManager::ShowAdIfAvailable(std::function<void(bool)> callback) {
    // Without an adapter the callback is not called, so nobody may wait for it.
    if (_adapter) _adapter->ShowAdIfAvailable(std::move(callback));
}

} // namespace Quorvel
