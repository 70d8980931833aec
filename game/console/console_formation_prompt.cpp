/*
 * Wraps a button hint whose text is first set in Layout, so that Width and Height, which multiply
 * the hint's size by this prompt's scale, are of use only after that call.
 */
#include "game/console/console_formation_prompt.h"

#include "engine/ui/gamepad/console_button.h"
#include "game/game_text.h"

namespace game
{

ConsoleFormationPrompt::ConsoleFormationPrompt() : hint(New<engine::ConsoleButton>())
{
    addChild(hint);
}

void ConsoleFormationPrompt::Layout()
{
    FitScreen();
    hint->Init(engine::ConsoleButtonData(game::Text("press_to_save_load_formations"_sym,
                                             "Press $button to save and load formations", {{"$button", "[L]"}}),
        "Zhavarr26", 40));
    hint->Layout();
}

float ConsoleFormationPrompt::Width() const
{
    return hint->Width() * ScaleX();
}

float ConsoleFormationPrompt::Height() const
{
    return hint->Height() * ScaleY();
}

}
