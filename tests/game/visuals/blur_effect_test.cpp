/*
 * Blurs a layer of two coloured boxes over the whole screen, and checks its cost in blits and that
 * the edge between them stays at x = 48.
 */
#include "game/visuals/effects/blur_effect.h"
#include "platform/graphics/renderer.h"
#include "tests/engine/display_scene.h"

using BlurEffectTest = DisplayScene;

TEST_F(BlurEffectTest, OfTheWholeScreenKeepsEverythingInItsPlace)
{
    const auto layer = base::New<engine::Drawable>();
    root->addChild(layer);
    layer->AddLiveEffect(base::New<game::BlurEffect>(true, 1.0f));
    // Starts the count afresh, so that only the next Draw is in it.
    platform::Renderer::TakeCounts();
    Draw();
    EXPECT_EQ(platform::Renderer::TakeCounts().blits, 0) << "an empty layer costs nothing";

    layer->addChild(Box(0, 0, 48, height, red));
    layer->addChild(Box(48, 0, width - 48, height, blue));
    const platform::Picture picture = Draw();
    EXPECT_EQ(platform::Renderer::TakeCounts().blits, 2);
    const auto redAt = [&](int x) { return int(picture.At(x, height / 2).r); };
    EXPECT_EQ(redAt(42), 255);
    // These two pixels lie on either side of the edge, so their reds add up to 255 unless the
    // picture has shifted.
    EXPECT_NEAR(redAt(47) + redAt(48), 255, 30);
    EXPECT_EQ(redAt(53), 0);
}
