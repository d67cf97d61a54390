#pragma once
#include <memory>

namespace Quorvel {

// Who shows an advert as the player comes back to the app.
namespace AppOpenAdapter {
class IAppOpenAdapter {
public:
    virtual ~IAppOpenAdapter() = default;
    virtual bool IsAdAvailable() = 0;
    virtual bool IsShowingAd() = 0;
    virtual void LoadAd() = 0;
    virtual void ShowAdIfAvailable() = 0;
};
class EditorAdapter : public IAppOpenAdapter { // only tells that it was asked
public:
    bool IsAdAvailable() override { return false; }
    bool IsShowingAd() override { return false; }
    void LoadAd() override;
    void ShowAdIfAvailable() override;
};
} // namespace AppOpenAdapter

class AppOpenAdManager {
public:
    static AppOpenAdManager& Instance();
    AppOpenAdManager() { InitAdapter(); }
    void InitAdapter() { _adapter = std::make_unique<AppOpenAdapter::EditorAdapter>(); }
    bool IsAdAvailable() { return _adapter && _adapter->IsAdAvailable(); }
    bool IsShowingAd() { return _adapter && _adapter->IsShowingAd(); }
    void LoadAd();
    void ShowAdIfAvailable();

private:
    std::unique_ptr<AppOpenAdapter::IAppOpenAdapter> _adapter;
};

} // namespace Quorvel
