/*
 * Draws a ring and a path with a graphic that loads and with one that can't, and compares single
 * pixels. Both shapes must show the graphic's colour in the first case and leave the background
 * black in the second.
 */
#include "game/visuals/characters/drawable_circle.h"

#include "base/log.h"
#include "game/visuals/characters/drawable_path.h"
#include "tests/engine/display_scene.h"

using namespace game;

using Shapes = PictureScene;

TEST_F(Shapes, ShowTheirPictureOrNothing)
{
    MakeGraphics({"green", "missing"});
    textures[0]->SetPicture({40, 40, std::vector<base::Color32>(1600, green.ToBytes())});
    // Marked as not loaded, so that it is tried and fails.
    engine::GraphicFactory::Instance().GetGraphicDefByName("missing")->LoadStatus = engine::GraphicDef::LoadState::None;
    for (const auto& [graphic, color] : {std::pair("green", "00FF00"), std::pair("missing", "000000")}) {
        const auto ring = New<DrawableCircle>(graphic);
        ring->SetPosition({50, 40});
        root->addChild(ring);
        ring->SetCircle(16, 30, 10);
        const auto path = New<DrawablePath>(graphic, true, false, false);
        root->addChild(path);
        path->SetPath(std::array{Vector2{0, 5}, Vector2{100, 5}}, 6);
        const platform::Picture shown = Draw();
        // This point is 20 from the centre at (50, 40), on the ring itself.
        EXPECT_EQ(At(shown, 70, 40), color) << graphic;
        EXPECT_EQ(At(shown, 50, 40), "000000") << graphic << ": the hole";
        EXPECT_EQ(At(shown, 50, 5), color) << graphic;
        root->RemoveAllChildren();
    }
    base::Log::TakeWarnings({"Graphic Failed to Load: missing"});
}
