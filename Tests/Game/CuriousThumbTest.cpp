#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/World.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Player.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <map>
#include <random>

using namespace Vantrel;

namespace {

std::string PathOf(const SceneObject* object) {
    return object->Parent() ? PathOf(object->Parent()) + "/" + object->Name() : object->Name();
}

// Taps what it has tapped least, of all buttons that a touch reaches now; sometimes anywhere.
class CuriousThumb {
public:
    explicit CuriousThumb(unsigned seed) : _chance(seed) {}
    void Tap(Play& play) {
        Input::Down(1, Choose());
        play.Frames(2);
        Input::Up(1);
        play.Frames(int(2 + _chance() % 30));
    }
    size_t Known() const { return _taps.size(); }

private:
    Vector2 Choose() {
        Vector2 place{float(int(_chance()) % Screen::Width()), float(int(_chance()) % Screen::Height())};
        int least = _chance() % 8 ? 1 << 20 : 0, *chosen = nullptr;
        for (const ComponentType* type : ComponentType::All())
            for (Component* component : type->living) {
                auto* button = dynamic_cast<Engine::Button*>(component);
                if (!button || !button->Exists() || !button->GetObject()->IsActiveInHierarchy() || !button->CanInteract()) continue;
                Vector2 center = RectTransform::Of(button->GetObject())->ScreenCenter();
                SceneObject* hit = Touches::Hit(center);
                if (!hit || hit->GetComponentInParent<Engine::Button>() != button) continue;
                int& taps = _taps[PathOf(button->GetObject())];
                if (taps >= least) continue;
                least = taps;
                chosen = &taps;
                place = center;
            }
        if (chosen) ++*chosen;
        return place;
    }

    std::map<std::string, int> _taps;
    std::minstd_rand _chance;
};

} // namespace

// Somebody who owns everything, comes to all lands, and taps wherever there is something to tap. All that nobody uses is freed again and
// again, as after an advertisement, and the next picture is drawn. Nothing complains, and afterwards the hero still walks.
TEST(Game, BearsACuriousThumb) {
    Play play;
    play.UntilGameScene();
    for (auto& content : InfoOfEnum<E_OpenContentsType>().members)
        if (content.number) OnBoardingManager::TryOpenContents(E_OpenContentsType(content.number), true);
    for (const StackableItemData* row : StackableItemData::GetAllData())
        UserCurrencyManager::AddStackableItem(row->Type_Enum, 1'000'000, false);
    play.Seconds(8);

    TestFolder folder;
    Screen::SetSize(360, 640);
    Player::Instance()->SetInvincible(true);
    const Vector3 lands[] = {{0, 0, -9}, {-35, 0, -64}, {-95, 0, 6}, {0, 0, 54}, {92, 0, 60}, {64, 0, -38}};
    CuriousThumb thumb(7);
    for (int i = 0; i < 400; ++i) {
        if (i % 40 == 0) Player::Instance()->ForceMove(lands[i / 40 % 6]);
        if (i % 20 == 10) Resources::UnloadUnused();
        thumb.Tap(play);
        if (i % 10 == 0) play.Shot(folder.path + "/picture.png");
    }
    EXPECT_GT(thumb.Known(), 10u);
    Screen::SetSize(720, 1280);

    for (int times = 0; times == 0 || (ViewManager::IsScreenOpen() && times < 60); ++times) { // what he gained is offered one by one
        ViewManager::HideAll();
        play.Seconds(times ? 3 : 15);
    }
    Vector3 before = Player::Instance()->CurPosition();
    play.Drag({{360, 1000}, {500, 1000}}, 1);
    EXPECT_GT((Player::Instance()->CurPosition() - before).Length(), 0.5f);
}
