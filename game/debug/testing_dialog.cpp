/*
 * Fills a sample dialog with a hero's portrait and a gamepad prompt: the constructor places both
 * as children, and Show gives them their content before it opens the dialog.
 */
#include "game/debug/testing_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/open_chest/card_hero_holder.h"

namespace game
{

TestingDialog::TestingDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "Test", {900, 600}),
      portraitHolder(New<CardHeroHolder>()),
      testConsoleButton(New<engine::ConsoleButton>())
{
    portraitHolder->SetPosition({150, 200});
    addChild(portraitHolder);
    testConsoleButton->SetPosition({250, 180});
    addChild(testConsoleButton);
}

void TestingDialog::Show(OstvarsGameController*)
{
    // Takes whichever hero is defined first, so the data set must be loaded and hold at least one.
    portraitHolder->Init(OstvarsGameDataSet::Instance().HeroDefines().front()->ID, {});
    portraitHolder->Layout();
    testConsoleButton->Init(
        engine::ConsoleButtonData(engine::GamepadButton::A, "$Recruit for [Icon_Store]5.00q", "Zhavarr20"));
    ShowDialog();
}

}
