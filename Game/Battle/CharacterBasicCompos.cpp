/*
 * Sets up the parts a character carries: Init hands the host to the shadow, the range notifier and
 * the skill container, and the setters pass later changes on. One radius goes to both the drawn
 * range and the detecting one, so the two agree.
 */
#include "Game/Battle/CharacterBasicCompos.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Skill/MonoSkillContainer.h"

namespace Vantrel {

COMPONENT(CharacterBasicCompos)

void CharacterBasicCompos::Init(CharacterBase* hostUnit) {
    _shadowManager->Init(hostUnit->TF_Center());
    _atkRangeViewer->Init();
    _atkRangeNotifier->GetObject()->SetActive(true);
    _atkRangeNotifier->Init(hostUnit);
    if (_skillContainer) _skillContainer->Init(hostUnit);
    SetQuestMarkVisible(false);
}
void CharacterBasicCompos::SetAtkRange(float radius) {
    _atkRangeViewer->SetRange(radius);
    _atkRangeNotifier->SetRange(radius);
}
void CharacterBasicCompos::SetShadowSize(E_UnitSize size) {
    switch (size) {
    case E_UnitSize::Small: return _shadowManager->SetSize_Shadow(C_SHADOW_SIZE_SMALL);
    case E_UnitSize::Medium: return _shadowManager->SetSize_Shadow(C_SHADOW_SIZE_MEDIUM);
    case E_UnitSize::Large: return _shadowManager->SetSize_Shadow(C_SHADOW_SIZE_LARGE);
    // An unknown size is logged, and the shadow keeps the size it had.
    default: Log::Error(Format("[Enemy.Init] Enemy 데이터에 UnitSize 를 파싱할 수 없습니다. : UnitSize={0}", ToText(size)));
    }
}

} // namespace Vantrel
