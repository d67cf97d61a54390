/*
 * Shows a skill's icon, name and description next to a given point, and closes on a tap on the
 * dimmed background. Show expects that point first and the skill second.
 */
#include "Game/UI/SkillInfoToastView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"

namespace Vantrel {

COMPONENT(SkillInfoToastView)

void SkillInfoToastView::Show(std::function<void()>, const Args& datas) {
    // A wrong count or a first argument that is no position ends the call without a log entry.
    if (datas.size() != 2 || !datas[0].Is<Vector3>()) return;
    auto* skill = datas[1].As<const SkillData*>();
    if (!skill) return Log::Error("[SkillInfoToastView.Show] 두번째 인자가 SkillData 가 아닙니다");
    GetObject()->SetActive(true);
    _skillData = skill;
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetSkillIcon(skill->IconSprite));
    TMP_SkillName->SetText(skill->Name);
    TMP_SkillDesc->SetText(skill->Description());

    Vector3 place = datas[0].As<Vector3>();
    // The frame is first put right at the point and then pushed back inside the canvas margins, so
    // near an edge it ends up beside the point.
    RTF_Frame->GetObject()->SetPosition(place);
    Exrensions::LimitPosition_RectInCanvas(RTF_Frame.Get(), _rectMain.Get(), TOAST_MARGIN_PIXEL_X, TOAST_MARGIN_PIXEL_Y);
    Exrensions::SetX(IMG_BgArrow->GetObject(), place.x); // it points at the button, wherever the frame had to go
}
void SkillInfoToastView::Hide() {
    // The skill is forgotten on hiding, so the pointer is held only while the toast is up.
    _skillData = nullptr;
    GetObject()->SetActive(false);
}
void SkillInfoToastView::OnButtonEvent(Button* button) {
    SkillInfoToastView_Base::OnButtonEvent(button);
    if (BTN_Dimmed == button) Hide();
}

} // namespace Vantrel
