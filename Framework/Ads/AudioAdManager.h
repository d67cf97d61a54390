#pragma once
#include <functional>
#include <memory>

namespace Quorvel {

// Who plays an advert that is only heard.
namespace AudioAdapter {
class IAudioAdapter {
public:
    virtual ~IAudioAdapter() = default;
    virtual bool IsAdAvailable() = 0;
    virtual bool IsShowingAd() = 0;
    virtual void LoadAd() = 0;
    virtual void ShowAdIfAvailable(std::function<void(bool)> callback) = 0;
};
} // namespace AudioAdapter

// Nobody does so yet: there is never one, and who asks for it hears nothing.
class AudioAdManager {
public:
    static AudioAdManager& Instance();
    void InitAdapter() {}
    bool IsAdAvailable() { return _adapter && _adapter->IsAdAvailable(); }
    bool IsShowingAd() { return _adapter && _adapter->IsShowingAd(); }
    void LoadAd();
    void ShowAdIfAvailable(std::function<void(bool)> callback);

private:
    std::unique_ptr<AudioAdapter::IAudioAdapter> _adapter;
};

} // namespace Quorvel
