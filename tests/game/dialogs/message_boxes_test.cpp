/*
 * Puts questions to the player through the dialog manager and checks what the callbacks are told.
 * A test shows a box, clicks or leaves it, and compares the words that the shared listener has
 * gathered since the last Take. Play lets time pass in between, so that a box can slide in, hide
 * or confirm itself. Several tests expect a later showing to hand out the same object as an
 * earlier one, so texts, size, scale and callbacks have to be set anew each time.
 */
#include "engine/display/drawable_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/dialogs/dont_show_again_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/dialogs/permissions_risks_dialog.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

using MessageBoxes = DialogScreen;

TEST_F(MessageBoxes, TellTheAnswerOnceAndLeave)
{
    // An empty ok text makes a box with a single button: in the third case "Go home" must not be
    // found, while "Stay" still answers no.
    const struct {
        const char *ok, *close, *click;
        std::string answer;
    } cases[]{{"Go home", "Stay", "Go home", "yes "}, {"Go home", "Stay", "Stay", "no "}, {"", "Stay", "Stay", "no "}};
    for (const auto& [ok, close, click, answer] : cases) {
        engine::Dialog& box
            = dialogs.ShowPrettyMessageBox("Leave the road?", ok, close, Bind<&Listener::Answered>(listener));
        EXPECT_EQ(FindText(box, "Go home") != nullptr, *ok != 0);
        Click(box, click);
        // This click reaches a box that has its answer already, and must not turn "yes " into "yes
        // yes ".
        Click(box, click);
        EXPECT_EQ(listener->Take(), answer);
        Play(1);
        EXPECT_FALSE(box.Active());
    }
}

TEST_F(MessageBoxes, AskBeforeSomethingIsDone)
{
    // Ask takes a callback for yes alone, so after "No" the listener has nothing to give.
    for (const auto& [answer, done] : {std::pair("No", ""), std::pair("Yes", "confirmed ")}) {
        Click(dialogs.Ask("Leave the road?", Bind<&Listener::Confirmed>(listener)), answer);
        EXPECT_EQ(listener->Take(), done);
        Play(1);
    }
}

TEST_F(MessageBoxes, GrowWithTheirMessage)
{
    engine::Dialog& box = dialogs.ShowPrettyMessageBox("Leave the road?", "Yes", "No");
    // The size for a short message, against which the growth below is measured.
    EXPECT_EQ(Vector2(float(box.DialogWidth), float(box.DialogHeight)), Vector2(380, 200));
    Play(1);
    box.Hide(true);
    std::string lines;
    for (int i = 0; i < 20; ++i)
        lines += "one more lamp\n";
    // Twenty lines need more than twice the former height of 200, and the reused box has to be
    // measured again to get it.
    EXPECT_EQ(&dialogs.ShowPrettyMessageBox(lines, "Yes", "No"), &box);
    EXPECT_GT(box.DialogHeight, 400);
    const engine::Drawable* const message = FindText(box, lines);
    const engine::Drawable* const yes = FindText(box, "Yes");
    ASSERT_TRUE(message && yes);
    // Compares the button with the lower edge of the message, so the two can't overlap however
    // long the text is.
    EXPECT_GT(yes->ScreenY(), message->ScreenY() + message->TextHeight());
    box.Hide(true);
    // With scrolling the height stays at the given 250, though the same text needed over 400
    // before. The message is then no longer found as one text, but a single line of it is.
    dialogs.ShowPrettyMessageBox(lines, "Yes", "", {}, {.scroll = ScrollingParams{400, 250}});
    EXPECT_EQ(box.DialogHeight, 250);
    EXPECT_FALSE(FindText(box, lines));
    EXPECT_TRUE(FindText(box, "one more lamp"));
}

TEST_F(MessageBoxes, AreSeenWhileTheySlideInAfterOneThatShrank)
{
    engine::Dialog& box = dialogs.ShowShopSoftPurchaseWarningDialog("Spend the gems?", 100, 100, {}, {});
    Play(1);
    box.Hide();
    Play(1);
    // No time passes between this showing and the check, so the scale left by the earlier box has
    // to be reset at once, not by the slide.
    EXPECT_EQ(&dialogs.ShowResetUpgradeWarningMessage("Leave the road?", {}, {}), &box);
    EXPECT_EQ(box.Scale(), 1);
}

TEST_F(MessageBoxes, TickTheirBox)
{
    engine::Dialog& box
        = dialogs.ShowPrettyMessageBox("Leave the road?", "Yes", "No", Bind<&Listener::Answered>(listener),
            {.checkboxText = "Always",
                .checkboxCallback = Bind<&Listener::Ticked>(listener),
                .checkboxDefaultSelected = true});
    // The box starts ticked, so the first click unticks it and the second ticks it again.
    ClickBeside(box, "Always");
    ClickBeside(box, "Always");
    Click(box, "Yes");
    EXPECT_EQ(listener->Take(), "unticked ticked yes ");
    DontShowAgainDialog& again = dialogs.ShowMessageBoxWithDontShowAgain(
        "Spend the gems?", Bind<&Listener::Answered>(listener), Bind<&Listener::Ticked>(listener), "Ok", "Not now");
    // This box starts unticked, so one click ticks it. The tick is told ahead of the answer, and
    // also when the answer is no.
    ClickBeside(again, "Don't Show Again");
    Click(again, "Not now");
    EXPECT_EQ(listener->Take(), "ticked no ");
}

TEST_F(MessageBoxes, ConfirmThemselvesAfterAWhile)
{
    GenericConfirmationDialog& box = dialogs.ShowGenericConfirmationDialog("The lamps stay lit.",
        {.title = "Leave the road?",
            .yesText = "Go",
            .noText = "Stay",
            .confirm = Bind<&Listener::Confirmed>(listener),
            .cancel = Bind<&Listener::Cancelled>(listener),
            .autoConfirm = 5});
    EXPECT_EQ(box.GetAllGamepadElements().size(), 2u); // a gamepad reaches both buttons
    // Four seconds fall short of the five in autoConfirm. The next two make six, so the
    // confirmation comes between the two checks.
    Play(4);
    EXPECT_EQ(listener->Take(), "");
    Play(2);
    EXPECT_EQ(listener->Take(), "confirmed ");
    Play(1);
    // Title, second button, confirm and autoConfirm are left out here, and nothing of them may
    // remain from the first showing. Ten seconds later the box must still be there to be clicked.
    EXPECT_EQ(&dialogs.ShowGenericConfirmationDialog(
                  "The lamps stay lit.", {.yesText = "Ok", .cancel = Bind<&Listener::Cancelled>(listener)}),
        &box);
    EXPECT_FALSE(FindText(box, "Leave the road?"));
    EXPECT_FALSE(FindText(box, "Stay"));
    Play(10);
    Click(box, "Ok");
    EXPECT_EQ(listener->Take(), "");
}

// The opener of a box waits for its answer, such as a map that has more to tell.
TEST_F(MessageBoxes, AnswerWhoeverLeavesThem)
{
    const auto answered = Bind<&Listener::Answered>(listener);
    // Leaves the box twice and returns what was heard, so a second answer would show up in the
    // result. The cast to a reference throws if the box is of another type.
    const auto leave = [&](engine::Dialog& box) {
        Play(1);
        dynamic_cast<MessageDialog&>(box).Leave();
        dynamic_cast<MessageDialog&>(box).Leave();
        EXPECT_TRUE(box.IsHiding());
        return listener->Take();
    };
    EXPECT_EQ(leave(dialogs.ShowPrettyMessageBox("Leave the road?", "Yes", "No", answered)), "no ");
    EXPECT_EQ(leave(dialogs.ShowMessageBoxWithDontShowAgain("Leave the road?", answered, {}, "Yes", "No")), "no ");
    ConfirmationOptions options{.yesText = "Yes",
        .noText = "No",
        .confirm = Bind<&Listener::Confirmed>(listener),
        .cancel = Bind<&Listener::Cancelled>(listener)};
    EXPECT_EQ(leave(dialogs.ShowGenericConfirmationDialog("Leave the road?", options)), "cancelled ");
    // Without a second button there is nothing to refuse, so leaving counts as the confirmation
    // and cancel isn't called, although it is still set.
    options.noText = "";
    EXPECT_EQ(leave(dialogs.ShowGenericConfirmationDialog("The road is open.", options)), "confirmed ");
}

TEST_F(MessageBoxes, AnswerTheQuestionForAPermissionOnce)
{
    std::string heard;
    const auto answered = Bind(listener, [&](PermissionsDialogResult result) {
        heard += result == PermissionsDialogResult::Allow ? "allow " : "close ";
    });
    PermissionsDialog& box = dialogs.ShowPermissionsDialog(nullptr, "why_the_road", answered);
    EXPECT_EQ(box.DialogWidth, 650);
    Click(box, "Allow");
    // The question was answered by "Allow", so this click must add no "close ".
    Click(box, "Close");
    EXPECT_EQ(std::exchange(heard, {}), "allow ");
    PermissionsDialog& warning = dialogs.ShowPermissionsRisksDialog(nullptr, "why_the_road", answered);
    EXPECT_EQ(warning.DialogWidth, 500);
    EXPECT_FALSE(warning.AllowClose); // by a key, without an answer
    // The gamepad can still leave the warning, but that has to count as the answer "close ".
    warning.OnGamepadOwnerButton(engine::GamepadButton::B, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(warning.IsHiding());
    EXPECT_EQ(heard, "close ");
}

TEST_F(MessageBoxes, TakeTheEnterKeyOnlyOnTop)
{
    // The first box is still open when the second is shown, so both could take the key. One tap
    // must confirm one of them, not two.
    for (int i = 0; i < 2; ++i)
        dialogs.ShowGenericConfirmationDialog(
            "Leave the road?", {.yesText = "Yes", .noText = "No", .confirm = Bind<&Listener::Confirmed>(listener)});
    Play(1);
    platform::InjectedInput::Tap(platform::KeyCode::Return);
    Play(0.5f);
    EXPECT_EQ(listener->Take(), "confirmed ");
}

}
