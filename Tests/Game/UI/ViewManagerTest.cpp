/*
 * Exercises the view system twice over: with two small views made here, one of them without a
 * template, and then with the game's real views in a played session. The sample view is created on
 * a layer, shown with an argument and a callback, closed by a simulated touch and released, and it
 * logs what it hears. The tests that use Play wait for the game scene and then drive screens by
 * taps and the back key, checking after a pause what is open or can be tapped. The last test loads
 * the templates without playing.
 */
#include "Game/Common/ViewManager.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/InAppShop/ShopGachaView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/OptionView.h"
#include "Game/UI/RewardListView.h"
#include "Game/UI/UIGroupManager.h"
#include "Game/UserCurrency/PlayerLevelUpRewardView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "SampleView_Base.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

class SampleView : public SampleView_Base, public IViewBase {
public:
    // At creation _onClose is still empty, so this first Hide switches the object off and calls
    // nobody.
    void Init() override { Hide(); }
    void Release() override { heard += "release "; }
    // The first argument becomes the reward's text and is read as std::string, the type that the
    // test passes. Without arguments the text is emptied, so nothing is left over from an earlier
    // showing.
    void Show(std::function<void()> onClose, const Args& datas) override {
        GetObject()->SetActive(true);
        _onClose = std::move(onClose);
        CLS_Reward.TMP_Amount->SetText(datas.empty() ? "" : datas[0].As<std::string>());
        heard += "show ";
    }
    void Hide() override {
        GetObject()->SetActive(false);
        // The exchange empties the member before the call. A second Hide therefore calls nobody,
        // and a callback that shows the view again can set a new one without losing it.
        if (auto onClose = std::exchange(_onClose, nullptr)) onClose();
    }
    void OnButtonEvent(Button* button) override {
        SampleView_Base::OnButtonEvent(button);
        if (BTN_Close == button) Hide();
    }
    // Hiding isn't logged, so the test expects "show release " although the view is closed between
    // the two.
    std::string heard;

private:
    std::function<void()> _onClose;
};
COMPONENT(SampleView)

class LostView : public UIBase, public IViewBase { // without a template
    void Init() override {}
    void Release() override {}
};

} // namespace

TEST(Views, AreMadeShownAndHiddenByTheirClass) {
    Time::UseFixedFrames(1 / 60.f);
    RectTransform* layer = UIGroupManager::Instance().GetLayerTransform(UILayerType::RTF_LobbyTop);
    EXPECT_EQ(layer->Name(), "RTF_LobbyTop");
    ViewManager::InitView<SampleView>(layer);
    auto* view = ViewManager::GetView<SampleView>();
    ASSERT_TRUE(view);
    EXPECT_EQ(view->GetRectTransform()->Size(), (Vector2{720, 1280})); // it fills its layer, whatever the template says
    EXPECT_EQ(view->LIST_CLS_Dot.size(), 2u);
    // The second dot's image must hang under the second dot's own object; were the entries wired
    // to the same dot, the size of the list alone would not tell.
    EXPECT_EQ(view->LIST_CLS_Dot[1].IMG_IsOn->GetObject()->Parent(), view->LIST_CLS_Dot[1].GO_Self.Get());

    bool isClosed = false;
    ViewManager::ShowView<SampleView>([&] { isClosed = true; }, {std::string("x3")});
    EXPECT_EQ(view->CLS_Reward.TMP_Amount->GetText(), "x3");
    // Press and release are run in separate frames, so that the button gets a whole click and goes
    // through OnButtonEvent and Hide to the callback.
    Input::Down(1, view->BTN_Close->GetObject()->GetComponent<RectTransform>()->ScreenCenter());
    RunFrame();
    Input::Up(1);
    RunFrame();
    EXPECT_TRUE(isClosed);
    EXPECT_FALSE(view->GetObject()->IsActive());

    EXPECT_FALSE(ViewManager::GetView<LostView>());
    ExpectError("[LostView] (UI/Views/LostView) 경로에 프리팹 생성 실패!");
    ViewManager::InitView<LostView>(layer);
    // The errors are announced before the calls that raise them; the 2 stands for one from
    // ShowView and one from HideView.
    ExpectError("[LostView] 해당 프리팹 생성되지 않았습니다!", 2);
    ViewManager::ShowView<LostView>();
    ViewManager::HideView<LostView>();

    ViewManager::Release();
    EXPECT_EQ(view->heard, "show release ");
    EXPECT_FALSE(ViewManager::GetView<SampleView>());
}

TEST(Views, LieOnTheirLayersInTheOrderOfTheTable) {
    Play play;
    play.UntilGameScene();
    ASSERT_TRUE(ViewManager::GetView<FadeOutView>());
    EXPECT_EQ(ViewManager::GetView<FadeOutView>()->GetObject()->Parent()->Name(), "RTF_TouchBlock");
    EXPECT_EQ(UIGroupManager::Instance().Width(), 720);
    Scene::Find("UILayerGroup")->SetActive(true);
    // The layers go first and take their views with them, so that the later release meets views
    // whose objects no longer exist.
    UIGroupManager::Release();
    EXPECT_FALSE(Scene::Find("UILayerGroup"));
    ViewManager::Release(); // views that are gone are passed over
}

TEST(Views, LieInFrontOfWhatTheyWereOpenedFrom) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    for (auto door : {E_OpenContentsType::OpenWorldMap, E_OpenContentsType::OpenCostume}) OnBoardingManager::TryOpenContents(door, true);
    auto weapons = [] { ViewManager::ShowView<WeaponManagementView>(); };
    auto house = [] { ViewManager::ShowView<BuildingUpgradeView>(nullptr, {DataBase::Get<BuildingData>(BuildingData::Bonfire)->id}); };
    // A row holds a way to open the first view and three taps: the button that leads on, the close
    // button of what it opens, and the close button of the first view.
    struct {
        std::function<void()> open;
        const char *button, *closeOfNext, *close;
    } cases[]{{weapons, "WeaponManagementView/BTN_Costume", "CostumeManagementView/BTN_Close", "WeaponManagementView/BTN_Close"},
              {house, "QuestPanelViewList/BTN_Progress", "QuestPopupView/BTN_Close", "BuildingUpgradeView/BTN_Close"},
              {house, "LobbySideMenuButtons/BTN_Minimap", "MinimapView/BTN_Close", "BuildingUpgradeView/BTN_Close"}};
    for (auto& [open, button, closeOfNext, close] : cases) {
        open();
        for (const char* next : {button, closeOfNext, close}) {
            play.Seconds(1);
            // This is the real check: if the second view lay behind the first, its close button
            // would be covered. The third round shows that the first view can be reached again.
            EXPECT_TRUE(Thumb::CanTap(next)) << next;
            play.Tap(next);
        }
    }
}

// Also those without a cross, which a tap anywhere closes.
TEST(Views, AreLeftWithTheKeyThatGoesBack) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    auto cards = std::vector{ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gem, 3)};
    const std::function<void()> all[]{
        [] { ViewManager::ShowView<WeaponManagementView>(); },
        [&] {
            ViewManager::ShowView<RewardListView>(nullptr, {"Material Refunded", cards});
        },
        [] {
            ViewManager::ShowView<WeaponAcquireView>(nullptr, {2006, Vector3(), Vector2()});
        },
        [] {
            std::vector card{ItemFormFillInfo::CreateFillInfo_Weapon(-1, 2006, E_Rarity::Ancient, 0, true)};
            ViewManager::ShowView<ShopGachaView>(nullptr, {E_BoxType::Legendary, card, ProductViewData::Cost{}, 141, false});
        },
        [] { ViewManager::GetView<PlayerLevelUpRewardView>()->OnShow(5); },
    };
    for (auto& show : all) {
        show();
        play.Seconds(2);
        EXPECT_TRUE(ViewManager::IsScreenOpen());
        // A view may take more than one press. The limit of six keeps one that ignores the key
        // from looping forever, and the check below then fails.
        for (int i = 0; i < 6 && ViewManager::IsScreenOpen(); ++i) {
            Input::SetKey(Key::Back, true);
            play.Frames(2);
            Input::SetKey(Key::Back, false);
            play.Seconds(2);
        }
        // The lambdas have no names, so the failure prints the row's index: 1 is the
        // RewardListView.
        EXPECT_FALSE(ViewManager::IsScreenOpen()) << &show - all;
    }
}

TEST(Views, AreClosedBeforeARewardIsShown) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    auto* reward = ViewManager::GetView<PlayerLevelUpRewardView>()->GetObject();
    ViewManager::ShowView<WeaponManagementView>();
    UserCurrencyManager::AddExp(30);
    play.Seconds(8);
    // This alone would also pass if no reward were owed. The last check, two frames after closing,
    // proves that one was waiting.
    EXPECT_FALSE(reward->IsActive());
    play.Tap("WeaponManagementView/BTN_Close");
    play.Frames(2);
    EXPECT_TRUE(reward->IsActive());
}

// Whatever stands in a view's template: its buttons reach a view.
TEST(Views, HearEveryButtonOfTheirTemplates) {
    for (const std::string& path : Resources::List("UI/Views", ".xml")) {
        // A template that doesn't load ends the test, while a button without a listener is just
        // recorded, so one run lists all such buttons of the templates that it reaches.
        SceneObject* view = Resources::LoadTemplate(path);
        ASSERT_TRUE(view) << path;
        for (Control* control : view->GetComponentsInChildren<Control>(true))
            EXPECT_TRUE(control->GetObject()->GetComponentInParent<IClickEventable>()) << path << ": " << control->Name();
    }
}
