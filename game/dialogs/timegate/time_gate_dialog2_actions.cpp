#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/timegate/time_gate_dialog2.h"
#include "game/dialogs/timegate/time_gate_questions.h"
#include "game/game_text.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

// The player's actions in the dialog of the time gates.
namespace game
{

namespace
{

void ShowMessage(std::string_view message, std::string_view button = Text("okay"_sym, "Okay"))
{
    GameDialogs::Instance().ShowPrettyMessageBox(message, button);
}

// "Level Requirements:", and a line for each of the first two adventures.
std::string RequirementText(const TimeGateData& gate)
{
    std::string text = Text("level_requirements"_sym, "Level Requirements") + ":";
    const std::pair<Symbol, std::string_view> lines[]{
        {"first_adventure_area_num"_sym, "First Adventure - Area $areaNum"},
        {"second_adventure_area_num"_sym, "Second Adventure - Area $areaNum"}};
    for (std::size_t i = 0; i < std::min(std::size(lines), gate.ObjectiveLevels.size()); ++i)
        text += "\n" + Text(lines[i].first, lines[i].second, {{"$areaNum", gate.ObjectiveLevels[i]}});
    return text;
}

}

// --- Opening

void TimeGateDialog2::TimeGateClicked(TimeGateData& gate)
{
    if (opening || (gate.Cost > 0 && TellWhyNot(gate)))
        return;
    const std::string requirements = "\n\n" + RequirementText(gate);
    const std::string question = gate.Cost > 0
        ? game::Text("open_valdrunname_time_gate"_sym,
              "Open $valdrunName Time Gate? Opening this time gate will cost $timeGateData time gate pieces.",
              {{"$valdrunName", gate.ValdrunName()}, {"$timeGateData", gate.Cost}})
            + requirements
        : game::Text("open_valdrun_name_time_gate"_sym,
              "Open $valdrunName Time Gate? You may only open one time gate for free. $levelRequirements",
              {{"$valdrunName", gate.ValdrunName()}, {"$levelRequirements", requirements}});
    const auto answered = [this, hero = gate.ValdrunID, cost = gate.Cost](bool yes) {
        if (yes)
            OpenGate(hero, cost);
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        question, game::Text("OPEN_TEXT"_sym, "Open"), game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, answered));
}

// Free gates can always be asked for.
bool TimeGateDialog2::TellWhyNot(const TimeGateData& gate) const
{
    if (gate.Blackout)
        ShowMessage(game::Text("TIMEGATEDIALOG2_THIS_TIME_TEXT"_sym, "This time gate is currently unavailable."));
    else if (handler->GatePieces < gate.Cost)
        ShowMessage(game::Text(
            "TIMEGATEDIALOG2_YOU_DO_TEXT"_sym, "You do not have enough time gate pieces to open this gate."));
    else if (handler->OnAnyTimeGateAdventures())
        ShowMessage(game::Text("timegate_already_have_open"_sym,
            "You already have a timegate open for another party. Only one timegate may be open at a time."));
    else
        return false;
    return true;
}

// A free weekend may have ended while the question was open: the server would take pieces now.
void TimeGateDialog2::OpenGate(std::int32_t hero, std::int32_t cost)
{
    const auto isOffered = [&](const Ref<TimeGateData>& gate) { return gate->ValdrunID == hero && gate->Cost <= cost; };
    if (std::ranges::none_of(handler->AvailableGates(), isOffered))
        return ShowMessage(
            game::Text("TIMEGATEDIALOG2_THIS_TIME_TEXT"_sym, "This time gate is currently unavailable."));
    opening = true;
    handler->OpenTimeGate(hero, Bind<&TimeGateDialog2::TimeGateOpened>(this));
}

void TimeGateDialog2::TimeGateOpened(TimeGateData* gate)
{
    opening = false;
    if (Active())
        HideValdrunSelect();
    if (!gate)
        Refresh(); // it may be open, with the answer lost
}

// --- Closing

void TimeGateDialog2::AskToClose()
{
    const TimeGateData* const gate = handler->ActiveTimeGate();
    if (!gate)
        return;
    if (handler->OnAnyTimeGateAdventures())
        return ShowMessage(game::Text("TIMEGATEDIALOG2_PLEASE_COMPLETE_TEXT"_sym,
                               "Please complete your adventure before attempting to close the time gate."),
            game::Text("OK_TEXT"_sym, "OK"));
    const auto claimed = std::ranges::count(gate->RewardsClaimed, true);
    const std::string question = claimed == 0
        ? game::Text("TIMEGATEDIALOG2_YOU_HAVE_TEXT"_sym,
              "You have not claimed ANY rewards from this time gate. If you close the gate now, you will no longer be "
              "able to claim any of these rewards. Really close?")
        : claimed < std::ssize(gate->RewardsClaimed)
        ? game::Text("TIMEGATEDIALOG2_YOU_STILL_TEXT"_sym,
              "You still have unclaimed rewards in this time gate. If you close the gate now, you will no longer be "
              "able to claim those rewards. Really close?")
        : game::Text("TIMEGATEDIALOG2_REALLY_CLOSE_TEXT"_sym,
              "Really close the gate early?\nReopening this time gate later will cost time gate pieces. Only do this "
              "if you are absolutely sure.");
    // With the pointer the first button is the harmless one; with a gamepad it has to be held.
    const bool holds = engine::IsConsole();
    const std::string cancel = game::Text("TIMEGATEDIALOG2_CANCEL_TEXT"_sym, "CANCEL"),
                      close = game::Text("TIMEGATEDIALOG2_CLOSE_GATE_TEXT"_sym, "CLOSE GATE");
    const auto answered = [this, holds](bool first) {
        if (first == holds)
            CloseGate();
    };
    engine::Dialog& box = GameDialogs::Instance().ShowPrettyMessageBox(
        question, holds ? close : cancel, holds ? cancel : close, Bind(this, answered), {.consoleLongPress = holds});
    box.AllowClose = holds; // Escape would take the second button, and close the gate
}

void TimeGateDialog2::CloseGate()
{
    handler->CloseTimeGate(Bind<&TimeGateDialog2::TimeGateClosed>(this));
}

void TimeGateDialog2::TimeGateClosed()
{
    DataChanged();
    if (handler->ActiveTimeGate())
        Refresh(); // it may be closed, with the answer lost
}

// --- Starting an adventure

void TimeGateDialog2::StartAdventure(std::int32_t adventure)
{
    AskToEnterTimeGate(controller->GameInstance(), Bind(this, [this, adventure] { Start(adventure); }));
}

void TimeGateDialog2::Start(std::int32_t adventure)
{
    const TimeGateData* const gate = handler->ActiveTimeGate();
    AdventureDef* const def = gate ? gate->GetAdventureDef() : nullptr;
    if (!def) // the gate has closed meanwhile
        return UpdateDisplay();
    QuellaneGameInstance& party = controller->GameInstance();
    party.ObjectiveHandler().SelectAdventureTimeGate(*def, Bind<&TimeGateDialog2::AdventureStarted>(this), adventure,
        party.PatronHandler().ActivePatronID()); // perhaps chosen just now, so that the server doesn't know him
}

// The server has answered, whatever it said. A player who is asked for heroes of other parties may also say no.
void TimeGateDialog2::AdventureStarted()
{
    OnAdventureStarted();
    Hide();
}

}
