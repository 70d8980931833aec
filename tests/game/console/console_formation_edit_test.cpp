#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/dialog_types.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

// X clears what is selected, Y saves.
TEST_F(ConsoleMenuWorld, ChoicesOfASavedFormationAreClearedAndKept)
{
    Begin(R"({"upgrade_defines": [
        {"id": 30, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Lamp",
            "effect": "health_mult,100"}]})");
    const auto save = New<FormationSaveV2Def>();
    save->Formation = {1001};
    save->Specializations[1001] = {30};
    std::optional<FormationSaveEditData> kept;
    GameDialogs::Instance().ShowFormationSaveEditDialog(Party().Controller(), *save,
        Bind(Party().Controller(), [&kept](const FormationSaveEditData& data, bool changed) {
            EXPECT_TRUE(changed);
            kept = data;
        }));
    Play(1);
    EXPECT_TRUE(FindText(*root, "Change Specialization"));
    Press(GamepadButton::X);
    Press(GamepadButton::Y);
    Play(1);
    Press(GamepadButton::A); // yes
    Play(1);
    ASSERT_TRUE(kept);
    EXPECT_TRUE(kept->Specs.Get(1001).empty());
}
