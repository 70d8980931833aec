/*
 * Greets alpha testers with instructions and a row of buttons for support, web pages, an account
 * reset and a daily gift of chests. Show stores the controller, which may be null, sets the chest
 * button to match the remaining wait and pauses an active tutorial. Hide undoes the pause and
 * starts the game if it hasn't begun. The chest button moves between waiting and ready:
 * WaitForChests chooses the state, and the countdown's end or the server's answer to a claim
 * changes it.
 */
#include "game/debug/alpha_dialog.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/account_reset.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/support_question.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float width = 750, height = 588, buttonWidth = 120, margin = 20;
constexpr std::string_view welcome
    = "Welcome to the Quellane of the Mirrowdeep Alpha Test. Thanks for helping us test the game.\n\n"
      "Below you will see buttons for Support, Feedback, Forums, Reset Account and Add Chests.\n\n"
      "If you feel something in the game is broken or stuck report it in the Support system. This will allow us to "
      "more quickly check your account and resolve the problem\n\n"
      "Use the Feedback link to leave your general thoughts about the game.\n\n"
      "Discuss the game with your fellow alpha testers in the Forum.\n\n"
      "If you would like to start the game over from the beginning use Reset Account.\n\n"
      "Once a day you can claim 5 free Gold Chests.\n\n"
      "{All data will be reset when the Alpha is over!}\n\n"
      "Thanks again! Have Fun!";

}

// The timer is built on the label, so the label has to be initialised before it.
AlphaDialog::AlphaDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "QUELLANE ALPHA TEST", {width, height}),
      chestTimerText(engine::AddLabel(*this, "", "Zhavarr16", {.width = buttonWidth, .align = "center"})),
      chestTimer(*chestTimerText)
{
    SetName("Alpha Dialog");
    engine::AddLabel(*this, base::Concat(game::Text("USERID_TEXT"_sym, "UserID:"), GameSettings::Instance().UserID),
        "Verdana12", {.at = {margin, 10}});
    const Ref<engine::Drawable> instructions
        = engine::AddLabel(*this, "", "Zhavarr18", {.at = {margin, 65}, .width = width - 2 * margin});
    // The text has to be in place before the buttons are, since their row is set 20 below its
    // measured height.
    instructions->SetTextWithHighlightFormating(welcome, Color::FromHex(0xffeb04), "Zhavarr18");
    chestTimer.Format = [](std::int32_t seconds) { return engine::Utils::FormatCountdown(float(seconds)); };
    chestTimer.OnOver = Bind<&AlphaDialog::ChestsAreReady>(this);
    AddButton("Support", &AskForSupport);
    AddButton("Feedback", Bind(this, [this] {
        OfferPage("ALPHADIALOG_FEEDBACK_WILL_TEXT"_sym, "Feedback will open a new browser tab",
            [] { Game::Instance().OpenURL(GameSettings::Instance().FeedbackURL); });
    }));
    AddButton("Forums", Bind(this, [this] {
        OfferPage("ALPHADIALOG_FORUMS_WILL_TEXT"_sym, "Forums will open a new browser tab",
            [] { Game::Instance().OpenURL(GameSettings::Instance().ForumURL); });
    }));
    AddButton("Reset Account", &OfferAccountReset);
    // Must stay the last button added: the countdown's position and the enabling and disabling
    // below all reach it through buttons.back().
    AddButton("Claim 5 Chests", Bind<&AlphaDialog::AddChestsClicked>(this));
    engine::Spread({buttons.begin(), buttons.end()})
        .PlaceIn({0, instructions->Y() + instructions->TextHeight() + 20, width, buttons.front()->Height()});
    // Placed after the row is spread, because it takes its position from the chest button.
    chestTimerText->SetPosition({buttons.back()->X(), buttons.back()->Y() - 40});
}

void AlphaDialog::AddButton(std::string_view label, Callback<void()> chosen)
{
    buttons.push_back(engine::AddButton(*this, "Button_SimpleGreen", label, {buttonWidth, 0}));
    buttons.back()->OnClick = std::move(chosen);
}

// The page opens on a yes alone. Since open is a plain function pointer, the lambdas passed in
// can't capture anything and read the address from the settings when they run. The message is the
// fallback wording for its key.
void AlphaDialog::OfferPage(Symbol key, std::string_view message, void (*open)())
{
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text(key, message), game::Text("OK_TEXT"_sym, "Ok"),
        game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, [open](bool yes) {
            if (yes)
                open();
        }));
}

void AlphaDialog::Show(OstvarsGameController* to, Game&)
{
    controller = to;
    // Done at each opening, so the button and countdown follow the wait known at that moment.
    WaitForChests();
    TutorialController* const tutorial = controller ? controller->GetTutorialController() : nullptr;
    // The flag is set just when a tutorial is really paused, and a repeated Show doesn't pause it
    // a second time.
    if (tutorial && controller->TutorialActive() && !std::exchange(pausesTutorial, true))
        tutorial->PauseForDialog();
    ShowDialog();
}

void AlphaDialog::Hide(bool instant)
{
    // A tutorial that something else paused is left alone, and a second Hide doesn't resume twice.
    if (std::exchange(pausesTutorial, false))
        if (TutorialController* const tutorial = controller->GetTutorialController())
            tutorial->ResumeAfterDialog();
    // Has to come before the base class hides the dialog, as the test asks whether it is still
    // open and not yet closing. A Hide on a closed dialog therefore doesn't start the game.
    if (Active() && !IsHiding() && !Game::Instance().GameStarted())
        Game::Instance().StartGame();
    FramedDialog::Hide(instant);
}

// --- Chests, once a day

void AlphaDialog::AddChestsClicked()
{
    ServerRequests::Instance().AlphaChests(Bind<&AlphaDialog::ChestsAdded>(this));
}

void AlphaDialog::ChestsAdded(const Json& answer)
{
    // Without an answer nothing was granted as far as is known here, so the button stays as it is
    // and can be clicked again.
    if (answer.IsNothing())
        return;
    UserData& user = UserData::Instance();
    user.ReadActions(controller ? &controller->GameInstance() : nullptr, answer);
    // If the answer lacks the field, the wait known so far is kept.
    user.SecondsUntilAlphaChests
        = SafeRead::Float(answer, "alpha_chest_seconds_remaining"_sym, user.SecondsUntilAlphaChests);
    WaitForChests();
}

void AlphaDialog::WaitForChests()
{
    // Rounded up so that the button doesn't open early: 0.4 seconds left counts as 1, while 0 or
    // less means ready.
    const auto seconds = std::int32_t(std::ceil(UserData::Instance().SecondsUntilAlphaChests));
    if (seconds <= 0)
        return ChestsAreReady();
    buttons.back()->SetEnabled(false);
    chestTimer.Init(engine::SimpleTimeRemaining(seconds),
        base::Concat(game::Text("ALPHADIALOG_AVAILABLE_IN_TEXT"_sym, "Available in:\n"), "$time"));
}

void AlphaDialog::ChestsAreReady()
{
    // Reached from the countdown's end and straight from WaitForChests, when an earlier countdown
    // may still be running. It is stopped before the label is emptied, so that it can't write
    // there again.
    chestTimer.Stop();
    engine::ChangeText(*chestTimerText, "");
    buttons.back()->SetEnabled(true);
}

}
