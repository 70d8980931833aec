/*
 * Plays a click effect twice with the same object, and follows it by passes of a sixtieth of a
 * second: shown and hiding what is near it, then gone with its callback called.
 */
#include "game/visuals/effects/click_slash.h"

#include "game/defs/items/click_skin_def.h"
#include "tests/engine/display_scene.h"

using namespace game;

using Slash = DisplayScene;

TEST_F(Slash, ShowsASkinOfASinglePictureLongEnoughToBeSeen)
{
    MakeGraphics({"Effect_ClickDamage", "spoon"});
    engine::GraphicDef& spoon = *engine::GraphicFactory::Instance().GetGraphicDefByName("spoon");
    // The old sequence is kept in hand while an empty one takes its place and gets its first frame
    // alone.
    const Ref<engine::SpriteSequenceDef> several = std::exchange(spoon.Sequences[0], New<engine::SpriteSequenceDef>());
    spoon.Sequences[0]->AddFrameCopy(*several, 0);
    const auto skin = New<ClickSkinDef>();
    skin->GraphicID = spoon.ID;
    const auto slash = New<ClickSlash>();
    slash->ClickDef = skin;
    for (int times = 0; times < 2; ++times) { // the second one isn't as faint as the first one was at its end
        bool done = false;
        slash->Play({50, 40}, Bind(slash, [&done] { done = true; }), *root);
        // Ten passes are about 0.17 seconds, where it must still be clear to see; after thirty
        // more, 0.67 seconds in all, it has to be over.
        for (int pass = 0; pass < 10; ++pass)
            Pass(1 / 60.f);
        ASSERT_EQ(root->NumChildren(), 1);
        EXPECT_GT(root->getChildAt(0)->Alpha(), 0.5f);
        EXPECT_FALSE(done);
        EXPECT_TRUE(slash->Hides({60, 40}));
        EXPECT_FALSE(slash->Hides({150, 40}));
        for (int pass = 0; pass < 30; ++pass)
            Pass(1 / 60.f);
        EXPECT_EQ(root->NumChildren(), 0);
        EXPECT_TRUE(done);
        EXPECT_FALSE(slash->Hides({50, 40}));
    }
}
