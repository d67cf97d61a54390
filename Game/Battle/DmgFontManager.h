#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Text.h"
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Battle/CharacterBase.h"
#include <deque>

namespace Vantrel {

ENUM(E_DmgFontType, Unknown = -1, DF_Player = 0, DF_Ally = 1, DF_Critical = 2, DF_Heal = 3, DF_Normal = 4)

// One number over a unit. Free ones stay where they are and are not seen.
class DmgFont : public BehaviourBase, public IPoolObject {
public:
    void Show(CharacterBase* hitUnit, int64_t amount, bool isCrit);
    void LateUpdate() override;

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override { SetVisible(false); }
    void OnGet() override;
    void OnReturn() override { SetVisible(false); }
    void OnTerminate() override {}

private:
    void SetVisible(bool isVisible);
    void Place();

    Ref<CanvasGroup> _canvasGroup;
    Ref<Text> _TXT_Dmg;
    Ref<Animator> _anim;
    float _hideTime = 0.5f;
    bool _isFollowTarget = false; // else it stays where the blow fell
    FIELDS(DmgFont, void, _canvasGroup, _TXT_Dmg, _anim, _hideTime, _isFollowTarget)

    Ref<CharacterBase> _targetUnit;
    Vector3 _createdPos;
    float _pastTime = 0, _offsetX = 0, _offsetY = 0;
    bool _isVisible = false;
    IPoolBase* _ownPool = nullptr;
};

// Numbers over whoever is hurt or healed. They are asked for at any time and come up in turn, so that many blows in one frame don't hold
// it up.
class DmgFontManager : public BehaviourBase {
public:
    static constexpr const char* ORIGIN_PATH = "Common/DMGFontSpace/DmgFontManager";
    static constexpr int MAX_CREATE_FONT_IN_FRAME = 30;

    static void Init(SceneObject* tf_Parent);
    static void Release();
    static DmgFontManager* Instance(); // none, with an error line, before Init

    static void CreateDmgFont(CharacterBase* hitUnit, int64_t dmgAmount, bool isCrit, bool isSubWeaponAttack);
    static void CreateHealFont(CharacterBase* hitUnit, int64_t amount);

    void Start() override;
    void Update() override;

private:
    struct DmgFontInfo {
        Ref<CharacterBase> HitUnit;
        int64_t Amount = 0;
        bool IsCrit = false, IsSubWeaponAttack = false, IsHeal = false;
    };
    static void Reserve(DmgFontInfo info);
    static E_DmgFontType TypeOf(const DmgFontInfo& info);
    void MakePools();

    Ref<SceneObject> _tf_playerDmgFont_Parent, _tf_allyDmgFont_Parent, _tf_critDmgFont_Parent, _tf_normalDmgFont_Parent,
        _tf_healFont_Parent;
    FIELDS(DmgFontManager, void, _tf_playerDmgFont_Parent, _tf_allyDmgFont_Parent, _tf_critDmgFont_Parent, _tf_normalDmgFont_Parent,
           _tf_healFont_Parent)

    std::deque<DmgFontInfo> _lateCreateQueue;
};

} // namespace Vantrel
