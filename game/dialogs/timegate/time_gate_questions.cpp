/*
 * Decides whether `go` runs at once, later or not at all. A current adventure ends the matter with
 * a message; without an active patron, or with the warning turned off, `go` is called before the
 * function returns. Otherwise it waits in a PatronQuestion for the player's answer.
 */
#include "game/dialogs/timegate/time_gate_questions.h"

#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

// Outlives the function that asks: both callbacks of the dialog hold a Ref to it, so the tick and
// the answer meet in the same object.
struct PatronQuestion : base::Object {
    Callback<void()> go;
    bool neverAgain = false;

    void Ticked(bool on) { neverAgain = on; }
    void Answered(bool yes)
    {
        if (!yes)
            return;
        // Stored only on a yes. Whoever ticks the box and then declines will be asked again.
        GameSettings::Instance().DontShowTimeGatePatronWarning = neverAgain;
        GameSettings::Instance().SaveLocalSettings();
        go();
    }
};

}

void AskToEnterTimeGate(QuellaneGameInstance& party, Callback<void()> go)
{
    GameDialogs& dialogs = GameDialogs::Instance();
    if (party.ObjectiveHandler().CurrentAdventure()) {
        dialogs.ShowPrettyMessageBox(
            Text("LOCATIONADVENTURESDIALOG_YOU_WILL_TEXT"_sym,
                "You will need to complete your current adventure before you can start this adventure."),
            Text("OK_TEXT"_sym, "OK"));
        return;
    }
    if (GameSettings::Instance().DontShowTimeGatePatronWarning || !party.PatronHandler().HasPatronActive())
        return go();
    const auto question = New<PatronQuestion>();
    question->go = std::move(go);
    dialogs.ShowShopSoftPurchaseWarningDialog(
        Text("TIMEGATEDIALOG_WARNING_PATRONS_TEXT"_sym,
            "Warning: Patrons are not compatible with Time Gate Adventures. Would you like to start this Time Gate "
            "adventure with no Active Patron? If you do, we'll return you to your current Active Patron after you "
            "finish the adventure."),
        {}, {}, Bind(question, [question](bool yes) { question->Answered(yes); }),
        Bind(question, [question](bool on) { question->Ticked(on); }));
}

}
