/*
 * Builds a fixed table of buttons, one row each, with an icon on the left and its meaning beside
 * it. It is all done in the constructor: a running height y is shared by the helpers that place
 * icons and labels. The texts are looked up once, so a panel keeps the language it was made in.
 */
#include "game/console/menu/console_controls_panel.h"

#include "base/text.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The texts start at a fixed x, so they line up however wide the icons are.
constexpr float rowHeight = 58, iconHeight = 38, textLeft = 76;
constexpr std::string_view font = "Zhavarr26";

struct Control {
    std::string_view icon;
    Symbol key;
    std::string_view english;
};

}

ConsoleControlsPanel::ConsoleControlsPanel()
{
    // The order here is the order on the screen. The table holds keys and English texts rather
    // than translations, so being static doesn't tie later panels to the first one's language.
    static const std::array controls{
        Control{"[B]", "use_spell_attack"_sym, "Use Spell Attack"},
        Control{"[X]", "purchase_level_up"_sym, "Purchase Level Up"},
        Control{"[Y]", "show_valdrun_details"_sym, "Show Valdrun Details"},
        Control{"[LB]", "decrease_level_up_purchase_amount"_sym, "Decrease Level Up Purchase Amount"},
        Control{"[RB]", "increase_level_up_purchase_amount"_sym, "Increase Level Up Purchase Amount"},
        Control{"[LeftStick]", "navigate"_sym, "Navigate"},
        Control{"[RightStick]", "change_areas"_sym, "Change Areas"},
        Control{"[LT]", "hold_for_valdrun_dmg"_sym, "Hold for Valdrun DMG"},
        Control{"[RT]", "hold_for_distraction_kill"_sym, "Hold for Distraction Kill"},
        Control{"[STR]", "main_menu_text"_sym, "Main Menu"},
        Control{"[SEL]", "game_menu"_sym, "Game Menu"},
    };
    float y = 0;
    const auto put = [&](engine::Drawable& node, float x) {
        // Centres a node in its row, so its height must be known by now: 38 in a row of 58 goes 10
        // down. Rounding down keeps odd heights off half pixels.
        node.SetPosition({x, y + std::floor((rowHeight - node.Height()) / 2)});
    };
    const auto addIcon = [&](std::string_view code, float x) {
        const auto icon = New<engine::ConsoleButton>();
        icon->Init(engine::ConsoleButtonData(code, font, std::int32_t(iconHeight)));
        addChild(icon);
        put(*icon, x);
        return icon;
    };
    const auto addText = [&](std::string_view text, float x) {
        const Ref<engine::Drawable> label = engine::AddLabel(*this, text, font, {.outlined = true});
        label->SetPosition({x, y + std::floor((rowHeight - label->TextHeight()) / 2)});
        // Returns the right edge of the text, so that more can be put behind it in the same row.
        return x + label->TextWidth();
    };
    // The first row is made by hand, as its text joins two translations. The loop moves y before
    // each row, so the eleven others start at 58 and end with one at 638.
    addIcon("[A]", 0);
    addText(base::Concat(game::Text("pickup"_sym, "Pickup"), "/", game::Text("drop"_sym, "Drop")), textLeft);
    for (const Control& control : controls) {
        y += rowHeight;
        addIcon(control.icon, 0);
        const float end = addText(game::Text(control.key, control.english), textLeft);
        if (control.icon != "[RightStick]")
            continue;
        // This row goes on with a second icon and text for the trigger that changes what the stick
        // does. If the first text ends at 300, the icon stands at 322; if that is 40 wide, its
        // text starts at 372.
        const auto modifier = addIcon("[RT]", end + 22);
        addText(game::Text("modify_behavior"_sym, "Alternative Behavior"), modifier->X() + modifier->Width() + 10);
    }
}

}
