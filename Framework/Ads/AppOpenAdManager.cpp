/*
 * Forwards load and show requests for app-open adverts to the adapter that the manager owns, here
 * one that logs each request and shows nothing.
 */
#include "Framework/Ads/AppOpenAdManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"

namespace Quorvel {

void AppOpenAdapter::EditorAdapter::LoadAd() { Engine::Log::Info("[Quorvel.Ads.AppOpenAdapter.EditorAdapter.LoadAd]"); }
void AppOpenAdapter::EditorAdapter::ShowAdIfAvailable() {
    Engine::Log::Info("[Quorvel.Ads.AppOpenAdapter.EditorAdapter.ShowAdIfAvailable]");
}

AppOpenAdManager& AppOpenAdManager::Instance() {
    static Engine::PerRun<AppOpenAdManager> instance;
    return *instance;
}
void AppOpenAdManager::LoadAd() {
    // With no adapter the request is dropped silently.
    if (_adapter) _adapter->LoadAd();
}
void AppOpenAdManager::ShowAdIfAvailable() {
    if (_adapter) _adapter->ShowAdIfAvailable();
}

} // namespace Quorvel
