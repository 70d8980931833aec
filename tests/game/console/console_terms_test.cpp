/*
 * Opens the terms of service dialog from a console menu and answers it once with gamepad input and
 * once with mouse clicks. Both tests start with Begin and let Play run once before any input. They
 * then judge the dialog by its callback, its Active state or the buttons found under root.
 */
#include "game/dialogs/features/terms_of_service_dialog.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

TEST_F(ConsoleMenuWorld, TheTermsCanBeAcceptedWithAGamepad)
{
    Begin("{}");
    // The callback adds its bool as 0 or 1, so a total of 1 means that it ran with true exactly
    // once.
    std::int32_t accepted = 0;
    const TermsOfServiceDialog& terms = GameDialogs::Instance().ShowTermsOfServiceDialog(
        Bind(&GameDialogs::Instance(), [&accepted](bool isOldEnough) { accepted += isOldEnough; }));
    Play(1);
    Press(GamepadButton::A); // accepts the terms
    Push({0, -1}); // the 31st of December
    Push({1, 0});
    Push({0, -1});
    Push({1, 0});
    Press(GamepadButton::A);
    EXPECT_TRUE(terms.Active()) << "without a year";
    for (std::int32_t i = 0; i < 30; ++i)
        Push({0, -1});
    Press(GamepadButton::A);
    Play(1);
    EXPECT_EQ(accepted, 1);
    EXPECT_FALSE(terms.Active());
}

TEST_F(ConsoleMenuWorld, TheTermsCanBeAcceptedWithAMouseToo)
{
    Begin("{}");
    GameDialogs::Instance().ShowTermsOfServiceDialog({});
    Play(1);
    EXPECT_FALSE(FindButton(*root, "Submit"));
    engine::Drawable* const words
        = FindText(*root, "I have read and understand the Terms of Service and Privacy Policy");
    // A fatal check, because the next line dereferences the found text to reach its parent.
    ASSERT_TRUE(words);
    auto& checkbox = dynamic_cast<TitledCheckbox&>(*words->Parent());
    checkbox.Clicked();
    EXPECT_TRUE(checkbox.Selected() && FindButton(*root, "Submit"));
    checkbox.Clicked();
    EXPECT_FALSE(checkbox.Selected() || FindButton(*root, "Submit"));
}
