#pragma once
#include "Engine/Canvas/Controls.h"
#include "Game/Common/IViewBase.h"
#include "Game/UI/StatInfoForm.h"
#include "PlayerInfoPopupView_Base.h"

namespace Vantrel {

// The hero's combat power and his main stats, as they are when it is shown.
class PlayerInfoPopupView : public PlayerInfoPopupView_Base, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override { GetObject()->SetActive(false); }
    void RefreshUI();
    static int64_t GetPlayerDps(); // of all worn weapons together

private:
    void Close(Button*) { Hide(); }

    Ref<CanvasGroup> _canvasGroup;
    std::vector<Ref<StatInfoForm>> _statInfoForms;
    Ref<Text> _totalPowerTxt;
    Ref<Button> _closeBtn, _dimmedBtn;
    FIELDS(PlayerInfoPopupView, PlayerInfoPopupView_Base, _canvasGroup, _statInfoForms, _totalPowerTxt, _closeBtn, _dimmedBtn)
};

} // namespace Vantrel
