/*
 * Builds the panel's tabs once, while the controls below them come and go. A tapped tab runs the
 * callback given to Init, and the index it returns decides which tab lights up, so the choice
 * stays with the callback's owner. Showing creates no controls: they are added one by one, and
 * hiding removes them.
 */
#include "Framework/Util/Cheat/CheatView.h"
#include "Engine/Canvas/Widgets.h"
#include "Framework/Util/Cheat/CheatItemViews.h"
#include "Framework/Util/ObjectUtil.h"

namespace Quorvel::Util::Cheat {

COMPONENT(CheatGroupButton)
[[maybe_unused]] static const bool isKnownCheatView = (TypeOf<CheatView>().name = "CheatPanel", MakeComponentKnown<CheatView>());

static constexpr Color COLOR_SELECTED{0, 220 / 255.f, 1, 1}, COLOR_DESELECTED{0, 117 / 255.f, 137 / 255.f, 1};

void CheatGroupButton::Init(const std::string& groupName, std::function<void()> onClickGroupTab) {
    GetObject()->SetName(groupName);
    _textName->SetText(groupName);
    _onClickGroupTab = std::move(onClickGroupTab);
    _groupBtn->OnClick.Add(this, &CheatGroupButton::OnClick);
}
void CheatGroupButton::Select(bool isSelect) {
    for (auto& image : {_imgBg, _imgInner}) image->SetColor(isSelect ? COLOR_SELECTED : COLOR_DESELECTED);
}

void CheatView::Init(const std::vector<std::string>& groupArr, std::function<int32_t(int32_t)> onClickGroupButton, int32_t selectIndex) {
    _btnClose->OnClick.Add(this, &CheatView::OnClose);
    for (const std::string& group : groupArr) {
        auto* tab = ObjectUtil::LoadAndInstantiate<CheatGroupButton>("CheatGroupButton", _rtfGroup->GetObject());
        if (!tab) continue;
        // The index is taken before the push, so it is the place this tab is about to get. The
        // callback is copied in, as a tap comes after Init has returned.
        tab->Init(group, [=, this, index = int32_t(_groupButtons.size())] { RefreshUI(onClickGroupButton(index)); });
        _groupButtons.push_back(tab);
    }
    RefreshUI(selectIndex);
    SetVisible(false);
}

void CheatView::Hide() {
    SetVisible(false);
    RemoveCheatItemViews();
}
// Hidden means alpha 0 and no touches taken, so that the invisible panel does not block what lies
// below it.
void CheatView::SetVisible(bool isVisible) {
    _panelGroup->SetAlpha(isVisible);
    _panelGroup->SetInteractable(isVisible);
    _panelGroup->SetBlocksTouches(isVisible);
}
void CheatView::RefreshUI(int32_t selectIndex) {
    for (size_t i = 0; i < _groupButtons.size(); ++i) _groupButtons[i]->Select(int32_t(i) == selectIndex);
}

// The type's text completes the template's name; when nothing can be loaded, the cheat gets no
// control.
void CheatView::CreateCheatItemView(const CheatItem& cheatItem, const std::string& status) {
    auto* view = ObjectUtil::LoadAndInstantiate<CheatItemView>("CheatItem" + ToText(cheatItem.CheatType), _rtfItem->GetObject());
    if (view) view->Init(cheatItem, status);
}
void CheatView::RemoveCheatItemViews() {
    for (SceneObject* item : _rtfItem->GetObject()->Children()) Destroy(item);
}

} // namespace Quorvel::Util::Cheat
