/*
 * Keeps loaded clips by path and drops entries when a new one would make the cache too large.
 * Cache loads and files a clip, GetClipInfo hands out its entry, and the player chains a source to
 * that entry at each start. These chains decide what may go: an entry with a playing source stays,
 * the others leave in order of fewest starts.
 */
#include "Framework/Core/Audio/CacheAudio.h"
#include "Engine/Core/Log.h"
#include <algorithm>

namespace Quorvel {

using namespace Engine;

void ClipInfo::UpdateChain() {
    std::erase_if(_chain,
                  [this](const Ref<AudioSource>& source) { return !source || !source->IsPlaying() || source->Clip() != _clip.Get(); });
}
void ClipInfo::Chain(AudioSource* source) {
    if (!source) return Log::Warning("[ClipInfo - Chain] AudioSource is null !");
    // Sweeps first, so the chain doesn't grow with sources that have finished or moved on to
    // another clip.
    UpdateChain();
    _chain.emplace_back(source);
    ++_priority;
}

void CacheAudio::Init(int autoClearCondition, int autoClearTargetCount) {
    _autoClearCondition = std::max(16, autoClearCondition);
    _autoClearTargetCount = std::max(8, autoClearTargetCount);
}

bool CacheAudio::Cache(const std::string& path, bool preload) {
    if (auto* entry = _dict.Find(path)) {
        if (preload && (*entry)->_clip) (*entry)->_clip->LoadAudioData();
        return true;
    }
    AudioClip* clip = Resources::Load<AudioClip>(path);
    if (!clip) {
        Log::Warning("[CacheAudio - OnPreloadAudio] Clip(" + path + ") is null !");
        return false;
    }
    if (preload) clip->LoadAudioData();
    // Makes room before adding. With 64 and 32, the 64th clip finds 63 entries, clears down to 31
    // and becomes the 32nd; more remain if too many are playing.
    if (int(_dict.Count()) >= _autoClearCondition - 1) ClearAudio_BasedOnPriority(_autoClearTargetCount - 1);
    _dict[path] = std::make_shared<ClipInfo>(path, clip);
    return true;
}
ClipInfo* CacheAudio::GetClipInfo(const std::string& path, bool preload) {
    if (Cache(path, preload)) return _dict.Find(path)->get();
    Log::Warning("[CacheAudio - GetClipInfo] Clip(" + path + ") is null !");
    return nullptr;
}

void CacheAudio::ClearAudio_BasedOnPriority(int target) {
    if (int(_dict.Count()) <= target) return;
    std::vector<std::shared_ptr<ClipInfo>> sorted;
    for (auto& [path, info] : _dict)
        if (!info->HasValidChain()) sorted.push_back(info); // who plays stays
    std::ranges::stable_sort(sorted, {}, &ClipInfo::_priority);
    for (auto& info : sorted) {
        if (int(_dict.Count()) <= target) break;
        _dict.Remove(info->_path);
    }
}
void CacheAudio::ClearAll() {
    for (auto& [path, info] : _dict)
        if (info->_clip) info->_clip->UnloadAudioData();
    _dict.Clear();
}

} // namespace Quorvel
