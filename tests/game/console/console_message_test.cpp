/*
 * Shows that a message laid out by data closes on A, once with a button and once with a region in
 * an otherwise equal layout.
 */
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/custom_message_dialog.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

// Its buttons are the same ones that the pointer clicks; regions are only for gamepads.
TEST_F(ConsoleMenuWorld, ServersMessagesObeyTheGamepad)
{
    Begin("{}");
    for (const std::string_view way : {"button", "console_region"}) {
        const auto layout = New<LayoutDef>();
        // The ribbon names the gamepad button and the actions say what follows, so A has to find
        // the element by its ribbon and run the close.
        layout->ReadData(*Json::Parse(R"({"title": "The Notice", "width": 500, "height": 300, "elements": [{"type": ")"
            + std::string(way) + R"(", "width": 100, "height": 40, "text": "Leave", "ribbon_details": {"button": "A"},
                "actions": [{"action": "close"}]}]})"));
        const engine::Dialog& message = GameDialogs::Instance().ShowCustomMessageDialog(Party().Controller(), *layout);
        Play(1);
        ASSERT_TRUE(message.Active());
        Press(GamepadButton::A);
        Play(1);
        EXPECT_FALSE(message.Active()) << way;
    }
}
