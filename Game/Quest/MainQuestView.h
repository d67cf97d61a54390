#pragma once
#include "Engine/Core/Hold.h"
#include "Game/Common/IViewBase.h"
#include "Game/ProgressView/ProgressView.h"
#include "LegendaryMonsterElement_Base.h"
#include "MagicStoneView_Base.h"
#include "MainQuestView_Base.h"
#include "StoneImgItem_Base.h"

namespace Quorvel::Statics {
struct EnemyData;
}
namespace Vantrel {

// A boss of the main line: a shadow until he is beaten.
class LegendaryMonsterElement : public LegendaryMonsterElement_Base {
public:
    void SetMonster(const EnemyData* enemy);
    void Enable() { SetIsBeaten(true); }
    void Disable() { SetIsBeaten(false); }

private:
    void SetIsBeaten(bool isBeaten);
};

// All of them, as they are when it comes into sight.
class LegendaryMonsterView : public UIBase {
public:
    void OnEnable() override;
    void RefreshUI();

private:
    std::vector<Ref<LegendaryMonsterElement>> _stoneItemList; // by the boss's place in the main line
    FIELDS(LegendaryMonsterView, void, _stoneItemList)
};

// What a boss keeps until then.
class StoneImgItem : public StoneImgItem_Base {
public:
    void Enable() { IMG_Stone->SetSprite(_stoneImg.Get()); }
    void Disable() { IMG_Stone->SetSprite(_disableImg.Get()); }

private:
    Ref<Sprite> _stoneImg, _disableImg;
    FIELDS(StoneImgItem, StoneImgItem_Base, _stoneImg, _disableImg)
};

// The stones of all bosses, as they are when it comes into sight.
class MagicStoneView : public MagicStoneView_Base {
public:
    void OnEnable() override { RefreshUI(); }
    void RefreshUI();

private:
    std::vector<Ref<StoneImgItem>> _legendaryMonsterItemList; // by the boss's place in the main line
    FIELDS(MagicStoneView, MagicStoneView_Base, _legendaryMonsterItemList)
};

// All bosses that guard a stage, and how many of them are beaten.
class MainQuestView : public MainQuestView_Base, public IViewBase {
public:
    void Init() override { GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args& datas) override;
    void ShowWithMainQuestClearFX(int32_t stoneIndex); // and celebrates this one
    void ShowStoneAcquireFX(int32_t stoneIndex);
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    Ref<Halvet::ProgressView> _stoneProgressView;
    std::vector<Ref<SceneObject>> _stoneAcquireFxList; // by the boss's place in the main line
    FIELDS(MainQuestView, MainQuestView_Base, _stoneProgressView, _stoneAcquireFxList)
    Hold _cameraRest;
};

} // namespace Vantrel
