/*
 * Carries out what the player does on the card: switching or unlocking, opening the dialogs of the
 * core, typing a new name and resetting a party by hand, with the gamepad's prompts and the
 * developers' tools beside them. A reset passes through FindResetState when the button is shown
 * and again when it is pressed; then a question follows, and only a yes leads to Reset. Renaming
 * and resetting both end with Refresh, so the card shows the outcome at once.
 */
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/automation/tikkor_automation_display_box.h"
#include "game/dialogs/automation/tikkor_core_select_box.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/multiparty/instance_preview_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_data.h"
#include "platform/app/system.h"

namespace game
{

namespace
{

// Both are compared with the seconds since the party's last save: above 600 a reset has to wait,
// and above 60 the question mentions the progress that may be lost.
constexpr std::int32_t mostSecondsForReset = 600, worthTelling = 60;

// This belongs to the active instance, which needn't be the party on the card; the dialogs learn
// from the core ID which core is meant. There has to be an active instance, as the result isn't
// tested.
OstvarsGameController* Controller()
{
    return Game::Instance().ActiveValdrunsInstance()->Controller();
}

}

void InstancePreviewItem::MainClicked()
{
    if (party)
        OnSwitchClicked(*party);
    else
        OnUnlockClicked();
}

void InstancePreviewItem::OpenGrid()
{
    GameDialogs::Instance().ShowTikkorDialog(Controller(), coreBox->CoreID());
    OnGridOpened();
}

void InstancePreviewItem::OpenSettings()
{
    GameDialogs::Instance().ShowTikkorAutoDialog(Controller(), coreBox->CoreID());
}

// --- Gamepad

void InstancePreviewItem::SelectionChanged(const engine::IGamepadElement* to)
{
    // A tip on the reset button stays while that button is selected. A move to another part ends
    // it and its timer together.
    if (to == resetButton)
        return;
    tipEnds.Stop();
    resetTip.Hide();
}

std::vector<engine::ConsoleButtonData> InstancePreviewItem::PromptsFor(const engine::IGamepadElement* selected) const
{
    using engine::ConsoleButtonData;
    using engine::GamepadButton;
    const auto pressA = [](std::string_view does) {
        return std::vector{ConsoleButtonData(GamepadButton::A, base::Concat("$", does))};
    };
    // When disabled, the main button matches none of the tests below either and gets no prompts.
    if (selected == mainButton && mainButton->Enabled())
        return pressA(
            party ? game::Text("switch_party"_sym, "Switch Party") : game::Text("unlock_party"_sym, "Unlock Party"));
    const std::string modify = game::Text("modify_core"_sym, "Modify Core"),
                      swap = game::Text("swap_core"_sym, "Swap Core");
    if (selected == coreBox && coreBox->CoreID() > 0)
        return {ConsoleButtonData(GamepadButton::A, "$" + modify), ConsoleButtonData(GamepadButton::Y, "$" + swap)};
    // Without a core there is nothing to modify, so both buttons lead to the swap and share one
    // prompt.
    if (selected == coreBox)
        return {ConsoleButtonData("[A] / [Y] " + swap)};
    if (selected == automationBox)
        return pressA(game::Text("modify_automation"_sym, "Modify Automation"));
    if (selected == resetButton)
        return pressA("Hold to Reset Manually");
    return {};
}

// --- A new name

void InstancePreviewItem::Rename()
{
    // Once the field is open, a second call would replace what the player has typed with the old
    // name.
    if (!party || nameField->Visible())
        return;
    name->SetVisible(false);
    renameButton->SetVisible(false);
    nameField->SetVisible(true);
    // The field gets the name as it is stored, while the label shows it without markup.
    nameField->SetText(party->PartyName());
    nameField->Activate();
    nameField->SelectWithGamepad();
}

void InstancePreviewItem::Renamed()
{
    name->SetVisible(true);
    renameButton->SetVisible(true);
    nameField->SetVisible(false);
    // Needs a party: Rename opens the field only when there is one, and Clear ends the typing
    // before it drops the pointer.
    party->Rename(nameField->Text());
    Refresh();
}

// --- Reset by hand: a party in the background begins its adventure again

InstancePreviewItem::ResetState InstancePreviewItem::FindResetState(const InstanceSummary& summary) const
{
    // These cases hide the button altogether. Past this line the summary has an adventure, which
    // the cost below and the question in AskToReset rely on.
    if (party->IsActiveInstance() || coreBox->CoreID() <= 0 || !summary.Adventure || !summary.Adventure->IsRepeatable())
        return ResetState::No;
    if (!party->CanDoManualReset())
        return ResetState::InCall;
    const std::int32_t age = party->TimeSinceLastSave();
    // An age of exactly 600 still allows the reset and 601 doesn't. A negative age counts as
    // catching up too.
    if (age < 0 || age > mostSecondsForReset)
        return ResetState::CatchingUp;
    return summary.Adventure->UserSatisfiesCostForAutoRestart(summary.Area) ? ResetState::Yes
                                                                            : ResetState::NotEnoughCurrency;
}

void InstancePreviewItem::ShowResetButton(const InstanceSummary& summary)
{
    const ResetState state = FindResetState(summary);
    // In the states between No and Yes the button is visible but disabled, and the tip gives the
    // reason.
    resetButton->SetVisible(state != ResetState::No);
    resetButton->SetEnabled(state == ResetState::Yes);
    switch (state) {
    case ResetState::No:
        return resetTip.SetText("");
    case ResetState::Yes:
        return resetTip.SetText(
            game::Text("manually_reset_and_restart"_sym, "Manually reset this party and restart the adventure"));
    case ResetState::CatchingUp:
        return resetTip.SetText(game::Text(
            "manually_reset_wait"_sym, "This party is still catching up, please wait before manually resetting"));
    case ResetState::NotEnoughCurrency:
        return resetTip.SetText(game::Text("manually_reset_no_currency"_sym,
            "You don't have enough currency to restart the Adventure this party is on"));
    case ResetState::InCall:
        return resetTip.SetText(game::Text("manually_reset_contact_server"_sym, "Waiting for party to contact server"));
    }
}

void InstancePreviewItem::AskToReset()
{
    const InstanceSummary summary = party->GetInstanceSummary();
    // The button's look can be up to a second old, so the state is worked out again from a new
    // summary.
    if (FindResetState(summary) != ResetState::Yes)
        return;
    std::string question = game::Text("confirm_manual_bg_reset"_sym,
        "Would you like to interrupt background progress on this party by resetting and starting $ADVENTURE_NAME "
        "again?",
        {{"$ADVENTURE_NAME", summary.Adventure->Name}});
    // A save 45 seconds ago adds nothing to the question; one 300 seconds ago adds the warning
    // with that time.
    if (const std::int32_t age = party->TimeSinceLastSave(); age > worthTelling)
        question += "\n\n"
            + game::Text("confirm_manual_bg_reset_time"_sym, "You could lose up to $TIME of progress.",
                {{"$TIME", engine::Utils::FormatTime(age)}});
    GameDialogs::Instance().ShowPrettyMessageBox(
        question, "Reset", "Cancel", Bind(this, [this, asked = party](bool yes) {
            if (yes && party == asked) // the card may show another one by now
                Reset();
        }));
}

void InstancePreviewItem::Reset()
{
    // The question may have stood open for a while, and the party may no longer be able to reset.
    if (!party->CanDoManualReset())
        return;
    // The answer can come after the game instance is gone, so it is held weakly and tested.
    // UpdateContent runs either way; it works on the party that the card shows by then, and does
    // nothing if there is none.
    party->StopAndDoManualOfflineReset(Bind(this, [this, runs = Weak(party->AssignedGameInstance())] {
        if (runs)
            runs->ContinueFinishOfflineProgress();
        UpdateContent();
    }));
    // Shows the state of the button while the reset is under way, without waiting for the next
    // second.
    Refresh();
}

// --- For developers

void InstancePreviewItem::AddDebugTools()
{
    debugTools = New<engine::Drawable>();
    addChild(debugTools);
    debugText
        = engine::AddLabel(*debugTools, "", "Verdana12", {.at = {12, 240}, .outlined = true, .color = {1, 0, 0, 1}});
    catchUpButton = engine::AddButton(*debugTools, "Button_SimpleGreen", "Run BG Catchup", {130, 26}, {12, 180});
    catchUpButton->OnClick = Bind(this, [this] {
        UserData::Instance().PriorityInstance.push_back(party);
        party->StopAndRedoProgress(true);
    });
    const Ref<engine::DrawableButton> copy
        = engine::AddButton(*debugTools, "Button_SimpleGreen", "Copy Log", {130, 26}, {12, 210});
    copy->OnClick = Bind(this, [this] {
        const std::string log = party->GetInstanceSummary().LastOfflineLog;
        // An empty log is copied as words, so the clipboard doesn't go on holding something older.
        platform::System::SetClipboard(log.empty() ? "NULL LOG" : log);
    });
}

// Refresh calls this only when the tools have been made, so the label and the button are used
// without a test.
void InstancePreviewItem::ShowDebugText() const
{
    // The value of State() is the index, so these names have to stand in the order of its
    // enumerators and grow along with them.
    static constexpr std::array<std::string_view, 6> states{
        "WaitingForBackgroundProgressToStart", "Running", "Loading", "None", "Cleared", "WorldMap"};
    const auto brief = [](std::int64_t seconds) {
        return engine::Utils::FormatTime2(std::int32_t(seconds), engine::Utils::TimeResolution::Seconds, true);
    };
    // Catching up can't be asked for while the party is already running.
    catchUpButton->SetEnabled(!party->Running());
    std::string text = "Instance Not Loaded";
    // Without a game instance the first text stays. Otherwise the mode depends on two facts: not
    // offline is the foreground, offline and active is offline progress, and offline but not
    // active is the background.
    if (const QuellaneGameInstance* const runs = party->AssignedGameInstance())
        text = base::Concat("Mode: ",
            !runs->InOfflineMode()         ? "Foreground"
                : runs->IsActiveInstance() ? "OfflineProgress"
                                           : "BackgroundProgress",
            "\nState: ", states[std::size_t(runs->State())]);
    text += base::Concat("\nSaved: ", brief(party->TimeSinceLastSave()), "\nSTS: ", brief(party->SecondsToSimulate()));
    if (const BackgroundProgressWindow* const window = party->CurrentBGWindow())
        text += base::Concat("\nBG Window: ", brief(window->SecondsSinceStart()), " + ",
            brief(window->SecondsUntilEnd()), window->Simulated ? "\n(Finished Simulation)" : "");
    const auto [low, high] = party->GetTweenAreaRange(false);
    const std::optional<std::int64_t> running = party->TimeRunning();
    text += base::Concat("\nArea Range: ", low, ",", high, "\nRan For: ", running ? brief(*running) : "N/A");
    engine::ChangeText(*debugText, text);
}

}
