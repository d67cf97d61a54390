#pragma once
#include "Engine/Audio/Audio.h"
#include "Framework/Util/OrderedMap.h"
#include <list>
#include <memory>
#include <string>

namespace Quorvel {

// A loaded clip, how often it was started, and who plays it.
struct ClipInfo {
    std::string _path;
    Engine::Ref<Engine::AudioClip> _clip;
    uint32_t _priority = 0;
    std::list<Engine::Ref<Engine::AudioSource>> _chain;

    void Chain(Engine::AudioSource* source);
    void UpdateChain();
    bool HasValidChain() {
        UpdateChain();
        return !_chain.empty();
    }
};

// Clips by path. Grown too large, it lets go of those that were played least and are silent.
class CacheAudio {
public:
    void Init(int autoClearCondition, int autoClearTargetCount);
    bool Cache(const std::string& path, bool preload);
    ClipInfo* GetClipInfo(const std::string& path, bool preload = false);
    void ClearAudio_BasedOnPriority(int target);
    void ClearAll();
    size_t Count() const { return _dict.Count(); }

private:
    OrderedMap<std::string, std::shared_ptr<ClipInfo>> _dict;
    int _autoClearCondition = 64, _autoClearTargetCount = 32;
};

} // namespace Quorvel
