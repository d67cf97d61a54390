#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/World.h"
#include "Engine/Input/Input.h"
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
        Vector2 place{float(_chance() % 720), float(_chance() % 1280)};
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

// Somebody who owns everything, and taps wherever there is something to tap: nothing complains, and afterwards the hero still walks.
TEST(Game, BearsACuriousThumb) {
    Play play;
    play.UntilGameScene();
    for (auto& content : InfoOfEnum<E_OpenContentsType>().members)
        if (content.number) OnBoardingManager::TryOpenContents(E_OpenContentsType(content.number), true);
    for (const StackableItemData* row : StackableItemData::GetAllData())
        UserCurrencyManager::AddStackableItem(E_StackableItemType(row->id), 1'000'000, false);
    play.Seconds(8);

    CuriousThumb thumb(7);
    for (int i = 0; i < 400; ++i) thumb.Tap(play);
    EXPECT_GT(thumb.Known(), 10u);

    ViewManager::HideAll();
    play.Seconds(15);
    Vector3 before = Player::Instance()->CurPosition();
    play.Drag({{360, 1000}, {500, 1000}}, 1);
    EXPECT_GT((Player::Instance()->CurPosition() - before).Length(), 0.5f);
}
