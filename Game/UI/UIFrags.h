#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"
#include "UIFrag_CountGauge_Base.h"
#include "UIFrag_Count_Base.h"
#include "UIFrag_DPS_Base.h"
#include "UIFrag_EquipIcon_Base.h"
#include "UIFrag_ItemIcon_Base.h"
#include "UIFrag_Level_Base.h"
#include "UIFrag_RarityFrame_Base.h"
#include "UIFrag_UnknownMark_Base.h"
#include "UIFrag_UpDownArrow_Base.h"

namespace Vantrel {

// The pieces of cards: each shows one thing about an item, and appears when it is given something to show.
template<class Widgets> class UIFrag : public Widgets {
public:
    void HideFrame() { SetVisible(false); }
    bool Visible() const { return this->GetObject()->IsActive(); }
    void SetVisible(bool isVisible) {
        if (Visible() != isVisible) this->GetObject()->SetActive(isVisible);
    }
};

class UIFrag_Count : public UIFrag<UIFrag_Count_Base> {
public:
    void SetCount(int64_t count); // X12.3K
};

class UIFrag_CountGauge : public UIFrag<UIFrag_CountGauge_Base> {
public:
    void SetProgress(int cur, int max); // 3/5, and the mark when there are enough

private:
    Ref<Halvet::ProgressView> _progressView;
    FIELDS(UIFrag_CountGauge, UIFrag_CountGauge_Base, _progressView)
};

class UIFrag_DPS : public UIFrag<UIFrag_DPS_Base> {
public:
    void SetDPS(int64_t dps);
};

class UIFrag_EquipIcon : public UIFrag<UIFrag_EquipIcon_Base> {};
class UIFrag_UnknownMark : public UIFrag<UIFrag_UnknownMark_Base> {};

class UIFrag_ItemIcon : public UIFrag<UIFrag_ItemIcon_Base> {
public:
    void SetIcon(E_ItemType itemType, int id); // the icon stays as it was when there is none for that
    void SetIcon(Sprite* sprite);
    bool IsSilhouette() const { return _isSilhouette; } // grey
    void SetIsSilhouette(bool isSilhouette);
    Vector2 GetIconSize() const;

private:
    bool _isSilhouette = false;
    FIELDS(UIFrag_ItemIcon, UIFrag_ItemIcon_Base, _isSilhouette)
};

class UIFrag_Level : public UIFrag<UIFrag_Level_Base> {
public:
    void SetLevel(int level);
};

class UIFrag_RarityFrame : public UIFrag<UIFrag_RarityFrame_Base> {
public:
    void SetFrame(E_Rarity rarity); // its colour, and metal corners from Epic on
};

class UIFrag_UpDownArrow : public UIFrag<UIFrag_UpDownArrow_Base> {
public:
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void ShowUpArrow() { ShowArrow(true); }
    void ShowDownArrow() { ShowArrow(false); }

private:
    void ShowArrow(bool isUp);
};

} // namespace Vantrel
