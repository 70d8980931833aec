/*
 * Feeds JSON to overlays and their definitions and checks which sequence and frame get drawn, and
 * which key wins when several set the same thing. One overlay is cleared and reused for each
 * drawing, so a value left over from the previous definition would show as a wrong picture.
 */
#include "game/battle/heroes/overlay.h"

#include "tests/game/battle/battle_world.h"

using namespace game;

// Its graphic has eight sequences of ten frames. Overlays are lent again and again.
TEST_F(BattleWorld, AnOverlayShowsWhatItsDefinitionSays)
{
    const Ref<Overlay> overlay = New<Overlay>();
    const auto show = [&](std::string_view data, std::int64_t count) {
        overlay->Clear();
        root->addChild(overlay);
        overlay->Def.ReadData(*Json::Parse(data));
        overlay->Def.GraphicID = 20003;
        overlay->Count = count;
        overlay->UpdateGraphic();
        const engine::Drawable& graphic = overlay->Graphic();
        const std::pair shown(graphic.GetSequence(), graphic.CurrentFrame());
        overlay->RemoveFromParent();
        return shown;
    };
    // Sequences run from 0 to 7, so 9 is held at the last one.
    EXPECT_EQ(show(R"({"fixed_sequence": 9})", 1), std::pair(7, 0));
    EXPECT_EQ(show(R"({"active_graphic_use_count": true, "active_graphic_sequence_offset": 1})", 3), std::pair(3, 0));
    // Stack 2 with offset -1 gives frame 1; a stack of 20 stops at the last frame, 9.
    EXPECT_EQ(show(R"({"use_stack_as_frame": true, "stack_as_frame_offset": -1})", 2), std::pair(0, 1));
    EXPECT_EQ(show(R"({"use_stack_as_frame": true})", 20), std::pair(0, 9));
}

TEST(OverlayDef, TakesTheLastOfSeveralKeys)
{
    OverlayDef def;
    def.ReadData(*base::Json::Parse(R"({"graphic": 7, "graphic_id": 5, "overlay_play_mode": "always",
        "play_on_stack": false, "scale": 0.5, "overlay_location": "slot"})"));
    EXPECT_EQ(def.GraphicID, 7);
    EXPECT_EQ(def.PlayMode, OverlayPlayMode::Normal);
    EXPECT_EQ(def.Scale->x, 0.5f);
    def.ReadData(*base::Json::Parse(R"({"overlay_location": "portrait"})"));
    EXPECT_EQ(def.Location, SlotOverlayLocation::Hero);
}
