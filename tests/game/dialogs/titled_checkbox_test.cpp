/*
 * Checks that a TitledCheckbox, with its title on either side, puts the gamepad's focus ring round
 * the box and not round the whole row, shows the button's verb beyond the row, and keeps its state
 * while disabled.
 */
#include "game/dialogs/settings/titled_checkbox.h"

#include "base/log.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

using TitledCheckboxes = DialogScreen;

TEST_F(TitledCheckboxes, ShowTheFocusRoundTheirBox)
{
    for (const auto side : {TitledCheckbox::TitleSide::Left, TitledCheckbox::TitleSide::Right}) {
        const auto box = New<TitledCheckbox>(side, "Switch");
        root->addChild(box);
        box->Init("Lamps", "Zhavarr16");
        // Both bounds are taken before the selection, as the verb that it adds may widen the row.
        const Rect ringed = box->CheckBox().Background().ScreenBounds();
        const Rect row = box->ScreenBounds();
        box->OnGamepadSelectionChanged(true);
        base::Log::TakeWarnings({"Graphic Failed to Load"});
        EXPECT_EQ(engine::GamepadUtils::GetRingedRect(*box), ringed);
        const engine::Drawable* const verb = FindText(*box, " Switch");
        ASSERT_TRUE(verb);
        EXPECT_GT(verb->ScreenBounds().x, row.Right()); // nothing lies on the title

        box->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        EXPECT_TRUE(box->Selected());
        box->SetEnabled(false);
        EXPECT_LT(box->TitleText().Alpha(), 1);
        // A disabled box still reports the press as handled, but stays ticked; an enabled one
        // would lose its tick here.
        EXPECT_TRUE(box->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down));
        EXPECT_TRUE(box->Selected());
        box->OnGamepadSelectionChanged(false);
        EXPECT_FALSE(FindText(*box, " Switch"));
        box->RemoveFromParent();
    }
}

}
