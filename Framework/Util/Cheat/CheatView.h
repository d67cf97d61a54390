#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Cheat/CheatItem.h"
#include <vector>

namespace Engine {
class Button;
class CanvasGroup;
class Image;
class RectTransform;
class Text;
} // namespace Engine

namespace Quorvel::Util::Cheat {

// One tab of the panel.
class CheatGroupButton : public BehaviourBase {
public:
    void Init(const std::string& groupName, std::function<void()> onClickGroupTab);
    void Select(bool isSelect);

private:
    void OnClick(Engine::Button*) { _onClickGroupTab(); }
    std::function<void()> _onClickGroupTab;
    Ref<Engine::Text> _textName;
    Ref<Image> _imgBg, _imgInner;
    Ref<Engine::Button> _groupBtn;
    FIELDS(CheatGroupButton, void, _textName, _imgBg, _imgInner, _groupBtn)
};

// The developers' panel: a tab for each group, and below them the controls of the chosen one. The game's opener has the same name, so
// templates know this one as CheatPanel.
class CheatView : public BehaviourBase {
public:
    // The callback gets the tapped tab and gives the one to highlight.
    void Init(const std::vector<std::string>& groupArr, std::function<int32_t(int32_t)> onClickGroupButton, int32_t selectIndex);
    void Show() { SetVisible(true); }
    void Hide();
    void RefreshUI(int32_t selectIndex);
    void CreateCheatItemView(const CheatItem& cheatItem, const std::string& status);
    void RemoveCheatItemViews();

private:
    void SetVisible(bool isVisible);
    void OnClose(Engine::Button*) { Hide(); }

    std::vector<Ref<CheatGroupButton>> _groupButtons;
    Ref<CanvasGroup> _panelGroup;
    Ref<RectTransform> _rtfGroup, _rtfItem;
    Ref<Engine::Button> _btnClose;
    FIELDS(CheatView, void, _panelGroup, _rtfGroup, _rtfItem, _btnClose)
};

} // namespace Quorvel::Util::Cheat
