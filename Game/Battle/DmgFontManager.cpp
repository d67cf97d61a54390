/*
 * Shows the numbers that rise from units when they are hurt or healed. Callers put requests into a
 * queue, and Update takes some of them each frame, chooses a kind and gets a number from the pool
 * of that kind. Each number then places itself on the screen until its time is over and goes back
 * to its pool. The one manager and its pools live in the shared run: Init has to come before any
 * request, and Release clears both.
 */
#include "Game/Battle/DmgFontManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/OrderedMap.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Common/Exrensions.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"

namespace Vantrel {

COMPONENT(DmgFont)
COMPONENT(DmgFontManager)

// ---- A number

void DmgFont::SetVisible(bool isVisible) {
    _isVisible = isVisible;
    // A hidden number is transparent with its animator off, while its object stays active.
    _canvasGroup->SetAlpha(isVisible);
    _anim->SetEnabled(isVisible);
}
void DmgFont::OnGet() {
    if (!GetObject()->IsActive()) GetObject()->SetActive(true);
    SetVisible(true);
}

void DmgFont::Show(CharacterBase* hitUnit, int64_t amount, bool isCrit) {
    SetVisible(true);
    _pastTime = 0;
    // A number from the pool has been shown before, so its time and its animation both start
    // again.
    _anim->Rebind();
    _TXT_Dmg->SetText(Exrensions::To1000KFormat(amount));
    _targetUnit = hitUnit;
    // Kept for a number that does not follow, and for one whose unit vanishes while it is on the
    // screen.
    _createdPos = hitUnit->Skin()->TF_OverHead()->Position();
    GetObject()->SetLocalScale(1);
    bool isHero = Hero::IsThere() && hitUnit == Hero::Get();
    // Critical hits stand higher and the hero's numbers lower: 10 for a plain hit on a foe, 30 if
    // critical, -1 for the hero and 19 for a critical hit on him.
    _offsetY = 10 - (isHero ? 11.f : 0.f) + (isCrit ? 20.f : 0.f);
    // Chosen once for each showing, so hits on one unit do not cover each other and a number does
    // not tremble as it is placed again.
    _offsetX = Random::Range(-10.f, 10.f);
    Place();
}
void DmgFont::Place() {
    // One that follows goes by the centre of the unit as it moves, the others by the point over
    // its head at the time of the hit.
    Vector3 point = _isFollowTarget && _targetUnit ? _targetUnit->TF_Center()->Position() : _createdPos;
    GetObject()->SetLocalPosition(UIGroupManager::Instance().GetCameraToUIPosition(point) + Vector3(_offsetX, _offsetY, 0));
}
void DmgFont::LateUpdate() {
    // Hidden ones may still be active and get here; without this they would be returned again.
    if (!_isVisible) return;
    _pastTime += Time::DeltaTime();
    if (_pastTime > _hideTime)
        _ownPool->Return(this);
    else
        Place();
}

// ---- All of them

struct DmgFontRun {
    Ref<DmgFontManager> instance;
    OrderedMap<E_DmgFontType, std::unique_ptr<ObjectPool<DmgFont>>> pools;
};
static PerRun<DmgFontRun> run;

void DmgFontManager::Init(SceneObject* tf_Parent) {
    // A second call changes nothing until Release has cleared the run.
    if (run->instance) return;
    auto* origin = Resources::Load<DmgFontManager>(ORIGIN_PATH);
    if (!origin) return Log::Error(std::string("[DmgFontManager - Instance] (") + ORIGIN_PATH + ")에 원본 파일이 존재하지 않습니다.");
    run->instance = ObjectUtil::Instantiate(origin, tf_Parent);
    if (auto* rect = RectTransform::Of(run->instance->GetObject())) rect->Stretch();
    // The pools hang under the parents of the new copy, so it has to exist first.
    run->instance->MakePools();
}
void DmgFontManager::MakePools() {
    using enum E_DmgFontType;
    const struct {
        E_DmgFontType type;
        const char* path;
        SceneObject* parent;
        int capacity;
    } rows[] = {
        {DF_Player, "DivadaVadad/UI/DmgFont_Player", _tf_playerDmgFont_Parent.Get(), 50},
        {DF_Ally, "DivadaVadad/UI/DmgFont_Ally", _tf_allyDmgFont_Parent.Get(), 0},
        {DF_Critical, "DivadaVadad/UI/DmgFont_Crit", _tf_critDmgFont_Parent.Get(), 20},
        {DF_Normal, "DivadaVadad/UI/DmgFont_Normal", _tf_normalDmgFont_Parent.Get(), 30},
        {DF_Heal, "DivadaVadad/UI/DmgFont_Heal", _tf_healFont_Parent.Get(), 30},
    };
    for (auto& [type, path, parent, capacity] : rows) {
        auto pool = std::make_unique<ObjectPool<DmgFont>>(Resources::Load<DmgFont>(path), parent, capacity);
        // Goes with DmgFont::SetVisible, which hides by transparency; OnGet still wakes an object
        // that comes inactive.
        pool->InactiveObject = false;
        run->pools[type] = std::move(pool);
    }
}
void DmgFontManager::Release() {
    // Destroyed before the reset, which forgets the reference to it.
    ObjectUtil::SafeDestroy(run->instance.Get());
    run.Reset();
}
DmgFontManager* DmgFontManager::Instance() {
    if (!run->instance) Log::Error("[DmgFontManager - Instance] 초기화 되지 않았습니다. Init 을 부르고 참조해 주세요!");
    return run->instance.Get();
}
void DmgFontManager::Start() {
    // Just the copy made by Init may stay. One that was put into a scene by other means removes
    // itself here.
    if (run->instance == this) return;
    Log::Error("DmgFontManager - Start] (" + Name() + ")은 (" + ORIGIN_PATH + ")을 복제한 인스턴스가 아닙니다. 제거합니다.");
    Destroy(GetObject());
}

void DmgFontManager::CreateDmgFont(CharacterBase* hitUnit, int64_t dmgAmount, bool isCrit, bool isSubWeaponAttack) {
    Reserve({hitUnit, dmgAmount, isCrit, isSubWeaponAttack, false});
}
void DmgFontManager::CreateHealFont(CharacterBase* hitUnit, int64_t amount) { Reserve({hitUnit, amount, false, false, true}); }
void DmgFontManager::Reserve(DmgFontInfo info) {
    if (!run->instance) return Log::Error("[DmgFontManager - CreateDmgFont] 초기화 되지 않았습니다. Init 을 부르고 참조해 주세요!");
    // Nothing is drawn yet. The unit may be gone before its turn comes, which is why Update asks
    // for it again.
    run->instance->_lateCreateQueue.push_back(std::move(info));
}

void DmgFontManager::Update() {
    // The limit spreads a burst of hits over several frames, oldest first. A request that is
    // dropped uses up a turn as well.
    for (int i = 0; i <= MAX_CREATE_FONT_IN_FRAME && !_lateCreateQueue.empty(); ++i) {
        DmgFontInfo info = std::move(_lateCreateQueue.front());
        _lateCreateQueue.pop_front();
        if (!info.HitUnit) continue; // gone since it was hit
        E_DmgFontType type = TypeOf(info);
        auto* pool = run->pools.Find(type);
        if (!pool) {
            Log::Error(Format("[{0} - {1}] _dmgFontPoolDict로 부터 타입에 해당하는 풀을 찾지 못함! {2}", "DmgFontManager", "CreateDmgFont",
                              ToText(type)));
            continue;
        }
        // If the pool gives none, this number is left out and not tried again.
        if (DmgFont* font = (*pool)->Get(true)) font->Show(info.HitUnit.Get(), info.Amount, info.IsCrit);
    }
}
E_DmgFontType DmgFontManager::TypeOf(const DmgFontInfo& info) {
    // The order decides where several things are true. Healing wins over all, then comes a hit on
    // an ally, then the sub weapon: its critical hit is DF_Ally, though Show still sets it higher.
    // The unit must be there, which Update has checked.
    if (info.IsHeal) return E_DmgFontType::DF_Heal;
    if (info.HitUnit->Camp() == E_Camp::Ally) return E_DmgFontType::DF_Player;
    if (info.IsSubWeaponAttack) return E_DmgFontType::DF_Ally;
    return info.IsCrit ? E_DmgFontType::DF_Critical : E_DmgFontType::DF_Normal;
}

} // namespace Vantrel
