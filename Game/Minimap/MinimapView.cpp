#include "Game/Minimap/MinimapView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Costume.h"
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/EnemyData.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(MinimapBossIcon)
COMPONENT(MinimapPopup)
COMPONENT(MinimapView)

void MinimapBossIcon::Start() {
    if (_enemyKey.empty()) return Log::Error("[MinimapBossIcon] EnemyKey가 비었습니다!");
    if (auto* enemy = DataBase::Get<EnemyData>(_enemyKey)) TMP_Level->SetText(Format("Lv{0}", enemy->Level));
}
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
    auto costumes = SaveDataManager::GetData<SaveData_Costume>();
    if (auto* hat = costumes ? CostumeData::Get(costumes->EquipID) : nullptr)
        IMG_Cap->SetSprite(Resources::Load<Sprite>("Costume/Skin_Face/" + hat->IconSprite));
}
void MinimapPopup::Update() {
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
        if (std::ranges::none_of(faces, isHidden)) return;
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
