#include "Game/Battle/DmgFontManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Framework/Util/OrderedMap.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Enemy.h"
#include "Game/Common/Exrensions.h"
#include "Game/Types/Hero.h"
#include "Game/UI/UIGroupManager.h"

namespace Vantrel {

COMPONENT(DmgFont)
COMPONENT(DmgFontManager)

// ---- A number

void DmgFont::SetVisible(bool isVisible) {
    _isVisible = isVisible;
    _canvasGroup->SetAlpha(isVisible);
    _anim->SetEnabled(isVisible);
}
void DmgFont::OnGenerate() {
    _above = RectTransform::Of(_TXT_Dmg->GetObject())->AnchoredPosition();
    SetVisible(false);
}
void DmgFont::OnGet() {
    if (!GetObject()->IsActive()) GetObject()->SetActive(true);
    SetVisible(true);
}

void DmgFont::Show(CharacterBase* hitUnit, int64_t amount, bool isCrit) {
    SetVisible(true);
    _pastTime = 0;
    _anim->Rebind();
    _amount = 0;
    Add(amount);
    _born = Time::Now();
    _targetUnit = hitUnit;
    _isOverFoe = dynamic_cast<Enemy*>(hitUnit);
    _createdPos = hitUnit->Skin()->TF_OverHead()->Position();
    SetSize(1);
    bool isHero = Hero::IsThere() && hitUnit == Hero::Get();
    _offsetY = 10 - (isHero ? 11.f : 0.f) + (isCrit ? 20.f : 0.f);
    _offsetX = Random::Range(-10.f, 10.f);
    Place();
}
void DmgFont::SetSize(float size) {
    _size = size;
    GetObject()->SetLocalScale(size);
}
void DmgFont::Add(int64_t amount) {
    _amount += amount;
    _TXT_Dmg->SetText(Exrensions::To1000KFormat(_amount));
    _pastTime = std::min(_pastTime, 0.15f); // it stays to be read
}
bool DmgFont::TakesAlong(const CharacterBase* hitUnit, const IPoolBase* kind) const {
    return _targetUnit == hitUnit && _ownPool == kind && Time::Now() < _born + 0.4 && _isOverFoe;
}
void DmgFont::Fan(std::span<const Ref<DmgFont>> others) {
    // Over a small foe; beside a giant or the hero, and wherever bars or quests lie above. The ground stays free. Each also to the left.
    static constexpr Vector2 Over[] = {{0, 75}, {110, 50}, {65, 122}, {165, 5}, {170, 105}};
    static constexpr Vector2 Beside[] = {{160, 40}, {170, 85}, {165, -5}, {275, 60}, {275, 15}};
    constexpr float Quests = 430;                              // from the top of the screen down
    constexpr Vector2 Number{135, 48}, HeroAndBar{125, 190};   // how much they take
    auto apart = [](Vector2 way, Vector2 one, Vector2 other) { // 1: side by side, 0: on each other
        return std::min(1.f, 2 * std::max(std::abs(way.x) / (one.x + other.x), std::abs(way.y) / (one.y + other.y)));
    };
    Vector3 hero = Hero::IsThere() ? UIGroupManager::Instance().GetCameraToUIPosition(Hero::Center()->Position()) : Vector3(0, -9999, 0);
    auto* foe = dynamic_cast<Enemy*>(_targetUnit.Get());
    bool isFree = foe && !foe->IsBig() && UIGroupManager::Instance().Height() / 2 - GetObject()->LocalPosition().y > Quests;
    _start = {_above.x, foe && !isFree ? -_above.y : _above.y};
    bool isLeft = foe && !isFree ? _createdPos.x < Hero::Place().x : _above.x < 0; // a giant's away from the hero
    const Rect prizes = foe && foe->IsBig() ? EnemyHUDManager::PrizesOnScreen(foe) : Rect{};
    const float unit = RectTransform::Of(GetObject())->GetCanvas()->Root()->ScaleFactor();
    const Vector2 prizesAt = (prizes.Center() - Vector2{float(Screen::Width()), float(Screen::Height())} / 2) / unit;
    float side = isLeft ? -1.f : 1.f, most = -1;
    Vector2 best;
    for (Vector2 way : isFree ? Over : Beside)
        for (float x : {way.x * side, -way.x * side}) {
            _way = {x - _start.x, way.y};
            float room = 1;
            for (const Ref<DmgFont>& other : others)
                room = std::min(room, apart(End() - other->End(), Number * _size, Number * other->_size));
            if (prizes.width > 0) room = std::min(room, apart(End() - prizesAt, Number * _size, prizes.Size() / unit));
            room += 2 * apart(End() - Vector2{hero.x, hero.y + 20}, Number * _size, HeroAndBar); // he is to be seen above all
            if (room <= most) continue;
            most = room;
            best = _way;
        }
    _way = best;
    Rise();
}
Vector2 DmgFont::End() const { return Vector2{GetObject()->LocalPosition().x, GetObject()->LocalPosition().y} + _start + _way; }
void DmgFont::Rise() {
    float rest = 1 - Clamp01(_pastTime / _hideTime), edge = UIGroupManager::Instance().Width() / 2 - 70;
    Vector2 place = _start + _way * (1 - 0.75f * rest * rest * rest * rest); // soon there
    float x = GetObject()->LocalPosition().x;                                // the camera may have gone on
    RectTransform::Of(_TXT_Dmg->GetObject())->SetAnchoredPosition(Vector2{Clamp(x + place.x, -edge, edge) - x, place.y} / _size);
}
void DmgFont::Place() {
    Vector3 point = _isFollowTarget && _targetUnit ? _targetUnit->TF_Center()->Position() : _createdPos;
    GetObject()->SetLocalPosition(UIGroupManager::Instance().GetCameraToUIPosition(point) + Vector3(_offsetX, _offsetY, 0));
}
void DmgFont::LateUpdate() {
    if (!_isVisible) return;
    _pastTime += Time::DeltaTime();
    if (_pastTime > _hideTime) return Leave();
    Place();
    Rise();
}

// ---- All of them

struct DmgFontRun {
    Ref<DmgFontManager> instance;
    OrderedMap<E_DmgFontType, std::unique_ptr<ObjectPool<DmgFont>>> pools;
};
static PerRun<DmgFontRun> run;

void DmgFontManager::Init(SceneObject* tf_Parent) {
    if (run->instance) return;
    auto* origin = Resources::Load<DmgFontManager>(ORIGIN_PATH);
    if (!origin) return Log::Error(std::string("[DmgFontManager - Instance] (") + ORIGIN_PATH + ")에 원본 파일이 존재하지 않습니다.");
    run->instance = ObjectUtil::Instantiate(origin, tf_Parent);
    if (auto* rect = RectTransform::Of(run->instance->GetObject())) rect->Stretch();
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
        pool->InactiveObject = false;
        run->pools[type] = std::move(pool);
    }
}
void DmgFontManager::Release() {
    ObjectUtil::SafeDestroy(run->instance.Get());
    run.Reset();
}
DmgFontManager* DmgFontManager::Instance() {
    if (!run->instance) Log::Error("[DmgFontManager - Instance] 초기화 되지 않았습니다. Init 을 부르고 참조해 주세요!");
    return run->instance.Get();
}
void DmgFontManager::Start() {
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
    run->instance->_lateCreateQueue.push_back(std::move(info));
}

void DmgFontManager::Update() {
    std::erase_if(_shown, [](auto& shown) { return !shown || !shown->IsVisible(); });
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
        auto running = std::ranges::find_if(_shown, [&](auto& shown) { return shown->TakesAlong(info.HitUnit.Get(), pool->get()); });
        if (running != _shown.end()) {
            (*running)->Add(info.Amount);
            continue;
        }
        float size = dynamic_cast<Enemy*>(info.HitUnit.Get()) ? SizeOverFoe(info.Amount) : 1;
        if (size == 0) continue;
        DmgFont* font = (*pool)->Get(true);
        if (!font) continue;
        font->Show(info.HitUnit.Get(), info.Amount, info.IsCrit);
        font->SetSize(size);
        font->Fan(_shown);
        _shown.emplace_back(font);
    }
}
// In a crowd the greatest are seen, the small ones small, so that the fight is as well.
float DmgFontManager::SizeOverFoe(int64_t amount) {
    constexpr int Most = 6;
    int count = 0;
    int64_t greatest = std::max<int64_t>(amount, 1);
    DmgFont* smallest = nullptr;
    for (auto& shown : _shown) {
        if (!shown->IsOverFoe()) continue;
        ++count;
        greatest = std::max(greatest, shown->Amount());
        if (!smallest || shown->Amount() < smallest->Amount()) smallest = shown.Get();
    }
    if (count >= Most) {
        if (smallest->Amount() >= amount) return 0;
        std::erase(_shown, smallest);
        smallest->Leave();
    }
    return Lerp(0.6f, 1, float(amount) / float(greatest));
}
E_DmgFontType DmgFontManager::TypeOf(const DmgFontInfo& info) {
    if (info.IsHeal) return E_DmgFontType::DF_Heal;
    if (info.HitUnit->Camp() == E_Camp::Ally) return E_DmgFontType::DF_Player;
    if (info.IsSubWeaponAttack) return E_DmgFontType::DF_Ally;
    return info.IsCrit ? E_DmgFontType::DF_Critical : E_DmgFontType::DF_Normal;
}

} // namespace Vantrel
