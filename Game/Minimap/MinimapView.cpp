#include "Game/Minimap/MinimapView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Costume.h"
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/StageData.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(MinimapBossIcon)
COMPONENT(MinimapPopup)
COMPONENT(MinimapView)

void MinimapBossIcon::Start() {
    if (_enemyKey.empty()) return Log::Error("[MinimapBossIcon] EnemyKey가 비었습니다!");
    if (auto* enemy = Boss()) TMP_Level->SetText(Format("Lv{0}", enemy->Level));
}
const EnemyData* MinimapBossIcon::Boss() const { return DataBase::Get<EnemyData>(_enemyKey); }
void MinimapBossIcon::OnEnable() {
    auto quests = SaveDataManager::GetData<SaveData_Quest>();
    auto bosses = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    auto place = int32_t(std::ranges::find(bosses, _enemyKey) - bosses.begin());
    bool isBeaten = quests && quests->MainQuestClears.Get(place);
    GO_Beaten->SetActive(isBeaten);
    GO_Closed->SetActive(!isBeaten && place > 0 && !(quests && quests->MainQuestClears.Get(place - 1)));
}

void MinimapPopup::Remap(SceneObject* playerTrans, SceneObject* worldCenterPoint) {
    _playerTrans = playerTrans;
    _worldCenterPoint = worldCenterPoint;
}
void MinimapPopup::OnEnable() {
    GO_Told->SetActive(false);
    auto costumes = SaveDataManager::GetData<SaveData_Costume>();
    if (auto* hat = costumes ? CostumeData::Get(costumes->EquipID) : nullptr)
        IMG_Cap->SetSprite(Resources::Load<Sprite>("Costume/Skin_Face/" + hat->IconSprite));
}
void MinimapPopup::Update() {
    if (Time::InterfaceNow() > _toldUntil) GO_Told->SetActive(false);
    if (!_playerTrans || !_worldCenterPoint) return;
    auto put = [&](RectTransform& point, const SceneObject& thing) {
        Vector3 way = thing.Position() - _worldCenterPoint->Position();
        Vector2 size = _contentsRect->Size();
        point.SetAnchoredPosition({way.x / (_worldSize / size.x), way.z / (_worldSize / size.y)});
    };
    put(*RTF_PlayerPoint, *_playerTrans);
    SceneObject* goal = OnboardingArrow::CurrentTarget();
    RTF_GoalPoint->GetObject()->SetActive(goal);
    if (!goal) return;
    put(*RTF_GoalPoint, *goal);
    TurnPointer();
}

static std::string LandAt(Vector2 place) {
    auto* shown = Scene::FindComponent<LandRenderer>();
    const Land::Area* area = shown && shown->GetLand() ? shown->GetLand()->AreaAt(place) : nullptr;
    auto* stage = area && !area->isWild ? DataBase::Get<StageData>(area->stage) : nullptr;
    return stage ? stage->Name : "";
}
void MinimapPopup::OnPointerClick(const Pointer& pointer) {
    constexpr float thumb = 46;
    const RectTransform* map = _contentsRect.Get();
    auto toMap = [map](Vector2 pixel) { return (pixel - map->ScreenCenter()) / map->GetCanvas()->Root()->ScaleFactor(); };
    const Vector2 tap = toMap(pointer.position);
    float nearest = thumb;
    Vector2 place;
    std::string name, where;
    std::optional<int32_t> goal; // he walks there when it is tapped again
    auto offer = [&](Vector2 at, const std::string& what, const std::string& in, std::optional<int32_t> giant = {}) {
        if (Distance(at, tap) >= nearest) return;
        nearest = Distance(at, tap);
        place = at, name = what, where = in, goal = giant;
    };
    auto landAt = [&](Vector2 at) { return LandAt(at * (_worldSize / map->Width())); };
    for (auto* icon : GetObject()->GetComponentsInChildren<MinimapBossIcon>()) {
        Vector2 at = icon->GetRectTransform()->AnchoredPosition();
        if (!icon->Boss()) continue;
        offer(at, icon->Boss()->Name, "Giant of " + landAt(at),
              icon->GO_Closed->IsActive() ? std::nullopt : std::optional(icon->Boss()->id));
    }
    offer({}, "Home", "Tap again: he walks there", 0);
    offer(RTF_PlayerPoint->AnchoredPosition(), "You", landAt(RTF_PlayerPoint->AnchoredPosition()));
    if (RTF_GoalPoint->GetObject()->IsActive())
        offer(toMap(RectTransform::Of(RTF_GoalPoint->GetObject()->Find("Pointer"))->ScreenCenter()), "Your next goal",
              "The yellow arrow leads there");
    if (name.empty()) place = tap, name = landAt(tap);
    if (goal && GO_Told->IsActive() && TMP_Name->GetText() == name) {
        ViewManager::HideView<MinimapView>();
        return MinimapManager::OnGoalChosen(*goal);
    }
    Tell(place, name, where);
}
void MinimapPopup::Tell(Vector2 place, const std::string& name, const std::string& where) {
    constexpr double readingTime = 4;
    constexpr float above = 40, below = 66, margin = 12;
    GO_Told->SetActive(false); // so that it comes anew
    if (name.empty()) return;
    TMP_Name->SetText(name);
    TMP_Where->SetText(where);
    TMP_Where->GetObject()->SetActive(!where.empty());
    auto* card = RectTransform::Of(GO_Told.Get());
    const Vector2 room = _contentsRect->Size() / 2 - Vector2{card->Width() / 2 + margin, margin};
    bool isBelow = place.y + above + card->Height() > room.y;
    card->SetAnchoredPosition({Clamp(place.x, -room.x, room.x), isBelow ? place.y - below - card->Height() : place.y + above});
    GO_Told->SetActive(true);
    _toldUntil = Time::InterfaceNow() + readingTime;
}

// From above, or from where it hides neither a boss nor the hero.
void MinimapPopup::TurnPointer() {
    constexpr float middle = 44, room = 64;
    std::vector<Vector2> faces{RTF_PlayerPoint->AnchoredPosition()};
    for (auto* icon : GetObject()->GetComponentsInChildren<MinimapBossIcon>())
        faces.push_back(icon->GetRectTransform()->AnchoredPosition());
    for (float turn : {0.f, 180.f, 90.f, -90.f, 0.f}) {
        RTF_GoalPoint->GetObject()->SetLocalRotation(Quaternion::Euler(0, 0, turn));
        Vector2 pointer = RTF_GoalPoint->AnchoredPosition() + (Quaternion::Euler(0, 0, turn) * Vector3(0, middle, 0)).XY();
        auto isHidden = [&](Vector2 face) { return std::abs(face.x - pointer.x) < room && std::abs(face.y - 10 - pointer.y) < room; };
        Vector2 edge = _contentsRect->Size() / 2 - Vector2{room, room} / 2;
        bool isWhole = std::abs(pointer.x) < edge.x && std::abs(pointer.y) < edge.y;
        if (isWhole && std::ranges::none_of(faces, isHidden)) return;
    }
}

void MinimapView::Init() {
    _rectMain->Stretch();
    GetObject()->SetActive(false);
}
void MinimapView::Show(std::function<void()>, const Args&) {
    GetObject()->SetActive(true);
    SoundManager::PlaySfx("UI_Open");
}
void MinimapView::Hide() {
    GetObject()->SetActive(false);
    SoundManager::PlaySfx("UI_Close");
}
void MinimapView::OnButtonEvent(Button* button) {
    MinimapView_Base::OnButtonEvent(button);
    if (BTN_Close == button) Hide();
}

} // namespace Vantrel
