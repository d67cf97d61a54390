#pragma once
#include "Game/Common/IViewBase.h"
#include "PlayerLowHPWarningView_Base.h"

namespace Vantrel {

// The edge of the screen glows red while the hero is nearly down.
class PlayerLowHPWarningView : public PlayerLowHPWarningView_Base, public IViewBase {
public:
    static constexpr float C_LOWHP_RATE = 0.4f;
    static const int32_t ANIM_HASH_WARNING;

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override { GetObject()->SetActive(false); }

private:
    void ChangeHp(int64_t hp, int64_t maxHp);
    Ref<Animator> _anim;
    FIELDS(PlayerLowHPWarningView, PlayerLowHPWarningView_Base, _anim)
};

} // namespace Vantrel
