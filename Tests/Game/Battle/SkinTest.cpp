/*
 * Lets the hero's body fall apart and puts it together again, judging both by the height of its
 * highest piece. That height is measured while he is whole, shortly after the blow, once the
 * pieces lie, and after the reset.
 */
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/Player.h"
#include "Game/Statics/EffectData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// Struck apart he lies on the ground in pieces, and stands up as he was.
TEST(Skin, ComesApartAndStandsAgain) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    CharacterSkin* skin = Player::Instance()->Skin();
    const ModelRenderer& body = *skin->BodyRenderer();
    // Parts without solids are left out.
    auto highest = [&] { // middle of a piece
        float height = 0;
        for (size_t i = 0; i < body.GetModel()->Parts().size(); ++i)
            if (body.GetModel()->Parts()[i].hasSolids)
                height = std::max(height, body.PartPlace(int(i)).Point(body.GetModel()->Parts()[i].center).y);
        return height;
    };
    float whole = highest();
    // The second round shows that a reset body can fall apart again and still returns to the
    // height measured at first.
    for (int time = 0; time < 2; ++time) {
        skin->Ragdollify({0, 2, 3});
        play.Seconds(0.2);
        EXPECT_GT(highest(), 0.5f);
        play.Seconds(3);
        EXPECT_LT(highest(), 0.4f);
        skin->ResetRagdoll();
        play.Seconds(0.5);
        EXPECT_NEAR(highest(), whole, 0.2f);
    }
}
