#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <set>

using namespace Engine;

// How much of its wish a text's place grants it: in one line the width, in several the height.
static float Room(const Text& text, const RectTransform& place) {
    bool isOneLine = place.Height() < text.FontSize() * 2.2f;
    return isOneLine ? place.Width() / text.PreferredWidth() : place.Height() / text.PreferredSize(place.Width()).y;
}

TEST(ViewTexts, FitTheirPlacesInEveryView) {
    Play play("Views"); // shows them all, two seconds each
    play.Seconds(25);
    std::set<std::string> seen;
    for (int i = 0; i < 56; ++i, play.Seconds(2))
        for (SceneObject* root : Scene::Roots())
            for (Text* text : root->GetComponentsInChildren<Text>()) {
                auto* place = RectTransform::Of(text->GetObject());
                if (!place || !place->GetCanvas() || text->GetText().empty() || !seen.insert(text->GetText()).second) continue;
                EXPECT_GE(text->FontSize(), 20) << text->GetText();
                EXPECT_GE(Room(*text, *place), 0.75f) << text->GetText() << " in " << text->GetObject()->Name();
            }
    EXPECT_GT(seen.size(), 300u);
}
