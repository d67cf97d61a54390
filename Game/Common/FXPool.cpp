/*
 * Keeps effects ready as hidden copies and hands out a free one by kind. The pool finds the list,
 * the list searches its copies, and the caller places and plays what it gets. An effect frees
 * itself when its length has passed, by clearing the flag that the search reads.
 */
#include "Game/Common/FXPool.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Template.h"

namespace Vantrel {

COMPONENT(FXBase)
COMPONENT(FXList)
COMPONENT(FXPool)

// ---- One effect

void FXBase::Init() {
    _owner = GetObject()->Parent();
    Stop();
}
void FXBase::SetPositionChildRoot(const Vector3& localPosition) {
    // Without a child root the offset is turned and added to the object's own place, so that place
    // must be set first, and a second call adds again.
    if (_childRoot)
        _childRoot->SetLocalPosition(localPosition);
    else
        GetObject()->SetPosition(GetObject()->Position() + GetObject()->Rotation() * localPosition);
}
void FXBase::SetRotationChildRoot(const Quaternion& localRotation) {
    if (_childRoot)
        _childRoot->SetLocalRotation(localRotation);
    else
        GetObject()->SetLocalRotation(GetObject()->LocalRotation() * localRotation);
}
void FXBase::Play() {
    _isPlaying = true;
    _lastUsedAt = Time::Now();
    GetObject()->SetActive(true);
}
void FXBase::Stop() {
    // A caller may have hung the effect elsewhere; it goes back under its list's object.
    if (_owner && GetObject()->Parent() != _owner.Get()) GetObject()->SetParent(_owner.Get());
    SetPosition({100000, 0, 0});
    _isPlaying = false;
    GetObject()->SetActive(false);
}
void FXBase::Update() {
    if (_isPlaying && !_isInfinite && Time::Now() - _lastUsedAt >= _timeLength) Stop();
}

// ---- Its copies

void FXList::Init() {
    if (!_origin) return Log::Warning("[FXList - Init] " + Name() + "'s Origin is null !");
    for (int32_t i = 0; i < _poolingCount; ++i) {
        _list.emplace_back(Copy(_origin.Get(), GetObject()));
        _list.back()->Init();
    }
}
FXBase* FXList::Get() {
    for (size_t i = 0; i < _list.size(); ++i) {
        // The search goes on after the last one handed out: with 12 copies, 11 is followed by 0.
        // An empty list never gets to the modulo.
        _lastIndex = int32_t(size_t(_lastIndex + 1) % _list.size());
        if (const Ref<FXBase>& effect = _list[size_t(_lastIndex)]; effect && !effect->IsPlaying()) return effect.Get();
    }
    return nullptr;
}

// ---- All kinds

FXBase* FXPool::Get(FXType key) {
    const Ref<FXList>* list = _instance ? _instance->_dict.Find(key) : nullptr;
    return list && *list ? (*list)->Get() : nullptr;
}
void FXPool::OnCreate() {
    if (_instance) return Log::Warning("[FXPool - Awake] FXPool Instance is already exsit !");
    _instance = this;
    if (_autoInitOnAwake) Init();
}
void FXPool::OnDestroy() {
    // A surplus pool that is destroyed must not clear the entry of the first one.
    if (_instance.GetEvenDestroyed() == this) _instance = nullptr;
}
void FXPool::Init() {
    for (const Ref<FXList>& list : _allList) {
        if (!list) continue;
        FXType kind;
        if (!TryParse(list->Name(), kind))
            Log::Warning("[FXPool - Init] " + list->Name() + " is not FXType!");
        else if (_dict.Contains(kind))
            Log::Warning("[FXPool - Init] " + list->Name() + " is already contians!");
        else {
            // Only a list with a valid and new kind makes its copies.
            list->Init();
            _dict[kind] = list;
        }
    }
}

} // namespace Vantrel
