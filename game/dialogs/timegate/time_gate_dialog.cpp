/*
 * Leads the player through a time gate: waiting for a set, choosing one of the offered gates, then
 * starting adventures behind the open one. UpdateDisplay picks one of these three views from the
 * handler's data, and the visibility of its parts then tells the other methods which view is on.
 * Update refreshes the countdown and asks the server for new data when time is up. Answers to
 * reloading, opening and closing all come back through Reloaded, which draws the view again.
 */
#include "game/dialogs/timegate/time_gate_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/timegate/time_gate_adventure_item.h"
#include "game/dialogs/timegate/time_gate_item.h"
#include "game/dialogs/timegate/time_gate_keeper.h"
#include "game/dialogs/timegate/time_gate_questions.h"
#include "game/dialogs/timegate/time_gate_scroll_panel_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 size{1040, 670};
constexpr float margin = TimeGateKeeper::Margin, padding = TimeGateKeeper::Padding;
constexpr Rect lower{margin, TimeGateKeeper::FixedHeight, size.x - 2 * margin, 370};
constexpr Vector2 offerSize{310, 340};
constexpr float askAgainAfter = 30; // seconds
// The cards' area begins right of the gate item, with three paddings between the lower panel's
// edge and the cards in all, and ends one padding before the panel does.
constexpr float adventuresLeft = lower.x + TimeGateItem::FixedSize.x + 3 * padding,
                adventuresWidth = lower.x + lower.width - adventuresLeft - padding;

std::string TimeText(std::int32_t seconds)
{
    // The flag for FormatTime is set below one day: 86'399 seconds have it, 86'400 don't.
    constexpr std::int32_t day = 86'400;
    return engine::Utils::FormatTime(seconds, seconds < day);
}

}

TimeGateDialog::TimeGateDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("time_gates"_sym, "Time Gates"), size),
      keeper(New<TimeGateKeeper>()),
      openGate(New<engine::Drawable>()),
      gateItem(New<TimeGateItem>())
{
    addChild(keeper);
    engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "ContainerBox2", lower);
    waiting = engine::AddLabel(*this,
        game::Text("TIMEGATEDIALOG_TO_PREVENT_OVERLAP"_sym,
            "You must wait for a set of Time Gates to become available. To prevent overlap, the option to open Time "
            "Gates manually is disabled while within 3 days of a natural opening."),
        "Zhavarr16", {.width = 900, .align = "center"});
    engine::Arrangement(waiting).PlaceInMiddleOf(lower);
    // The slots are made once and stay; UpdateDisplay fills and shows as many as there are gates
    // to offer.
    for (Ref<TimeGateScrollPanelItem>& item : offered) {
        item = New<TimeGateScrollPanelItem>();
        item->OnSelected = Bind<&TimeGateDialog::Choose>(this);
        addChild(item);
    }

    // Holds all that belongs to an open gate, so that one SetVisible switches the whole view.
    addChild(openGate);
    openGate->IsGamepadTraversible = gateItem->IsGamepadTraversible = true;
    openGate->addChild(gateItem);
    gateItem->SetPosition({lower.x + padding, lower.y + (lower.height - TimeGateItem::FixedSize.y) / 2});
    gateItem->OnCloseClicked = Bind<&TimeGateDialog::AskToClose>(this);
    const auto rules = engine::AddLabel(*openGate,
        game::Text("TIMEGATEDIALOG_COMPLETE_ADVENTURES_TEXT"_sym,
            "Complete adventures to earn rewards. You can only earn one reward per adventure. If you can't complete "
            "the objective, you can reset to gain Qirevane favor and try again. Once you've earned both rewards, you "
            "can complete free plays to gather more Qirevane favor, which you can convert after the Time Gate closes."),
        "Zhavarr14", {.width = adventuresWidth, .align = "center"});
    completeFirst = engine::AddLabel(
        *openGate, " ", "Zhavarr14", {.width = adventuresWidth, .align = "center", .color = UIConstants::LightYellow});
    for (Ref<TimeGateAdventureItem>& item : adventures) {
        item = New<TimeGateAdventureItem>();
        item->IsGamepadTraversible = true;
        // The controller is looked up at the click, since it isn't known before Show. Start is
        // handed over as the step that follows the question.
        item->OnClicked = Bind(
            this, [this] { AskToEnterTimeGate(controller->GameInstance(), Bind<&TimeGateDialog::Start>(this)); });
        openGate->addChild(item);
    }
    constexpr Vector2 card = TimeGateAdventureItem::FixedSize;
    const engine::Arrangement cards = engine::Row(4 * padding, {adventures.begin(), adventures.end()});
    cards.PlaceInMiddleOf({adventuresLeft, lower.y + lower.height - card.y - 34, adventuresWidth, card.y});
    rules->SetPosition({adventuresLeft, lower.y + padding});
    completeFirst->SetPosition({adventuresLeft, lower.y + lower.height - 26});
    // Set before the return below, so the button works on every platform; only the menu that names
    // it is for consoles.
    SetButtonAction(engine::GamepadButton::Y, &TimeGateKeeper::ShowFAQ);
    if (!engine::IsConsole())
        return;
    Frame().SetTitle(""); // the title would overlap the contents
    SetBottomContextMenu(
        std::array{engine::ConsoleButtonData(engine::GamepadButton::Y, "$" + game::Text("faq"_sym, "FAQ"))}, true,
        "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void TimeGateDialog::Show(UserData& user, OstvarsGameController* of, Callback<void()> whenClosed)
{
    handler = &user.TimeGateHandler();
    controller = of;
    closed = std::move(whenClosed);
    // Show clears this, so whoever wants to hear of a start has to set it after calling Show.
    OnAdventureStarted = nullptr;
    sinceTick = 0;
    // The view is filled before the dialog appears, and needs the handler and controller that were
    // set above.
    UpdateDisplay();
    ShowDialog();
}

void TimeGateDialog::Hide(bool instant)
{
    // The caller's callback runs before the base class hides the dialog.
    closed.CallOnce();
    FramedDialog::Hide(instant);
}

engine::IGamepadElement* TimeGateDialog::GetDefaultGamepadElement() const
{
    // With no gate open there are no cards to select, so the base class chooses.
    if (!openGate->Visible())
        return FramedDialog::GetDefaultGamepadElement();
    // The first card that can start wins: with the first reward claimed and the party free, that
    // is the second card.
    for (const Ref<TimeGateAdventureItem>& item : adventures)
        if (item->PlayButton().Enabled())
            return &item->PlayButton();
    return &gateItem->CloseButton(); // the party is on an adventure
}

// --- Display

void TimeGateDialog::UpdateDisplay()
{
    const std::vector<Ref<TimeGateData>>& gates = handler->AvailableGates();
    const bool isOpen = handler->ActiveTimeGate();
    // An open gate brings the count to 0, which hides all offers whatever the list holds.
    // Otherwise gates beyond the number of slots are left out.
    const std::size_t count = isOpen ? 0 : std::min(gates.size(), MostOffered);
    keeper->Init(*handler,
        isOpen ? game::Text("the_gate_is_succesfully"_sym,
                     "The gate is successfully opened! Don't forget your time is limited, so use it wisely!")
            : count > 0
            ? game::Text("with_qirevane_guidance"_sym,
                  "With Qirevane's guidance I've prepared 3 Time Gates to past events. Select which gate to go "
                  "through, "
                  "and I can keep it open for a short period of time. Choose wisely. Once you open a gate there is no "
                  "going back. That is, until the next time I can open a gate again.")
            : game::Text("i_am_almost_finished"_sym,
                  "I am almost finished communing with Qirevane. Another Time Gate will be ready soon."));
    // Shown only if there is neither an open gate nor an offer, so the three views exclude each
    // other.
    waiting->SetVisible(!isOpen && count == 0);
    // Goes through all slots, not only the filled ones, so that offers from an earlier set
    // disappear.
    for (std::size_t i = 0; i < offered.size(); ++i) {
        offered[i]->SetVisible(i < count);
        offered[i]->SetPosition({lower.x + padding + (offerSize.x + padding) * float(i), lower.y + padding});
        if (i < count)
            offered[i]->Init(*gates[i], offerSize);
    }
    openGate->SetVisible(isOpen);
    if (isOpen)
        ShowOpenGate();
    // Has to be last: Remaining and ShowTime choose the countdown by what was made visible above.
    ShowTime();
}

void TimeGateDialog::ShowOpenGate()
{
    // Only to be called with an active gate, as UpdateDisplay does; neither the gate nor the
    // controller is checked here.
    const TimeGateData& gate = *handler->ActiveTimeGate();
    gateItem->Init(gate);
    QuellaneGameInstance& party = controller->GameInstance();
    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    // A claim list that is too short counts as not claimed.
    const auto isClaimed = [&](std::size_t i) { return i < gate.RewardsClaimed.size() && gate.RewardsClaimed[i]; };
    // Stands in where the gate has no reward list for a card, which then shows no rewards.
    static const std::vector<Ref<AdventureRewardData>> nothing;
    for (std::size_t i = 0; i < adventures.size(); ++i) {
        // If only the first reward is claimed, card 0 is complete, card 1 is available and card 2,
        // the free play, is still locked. Once the second is claimed too, card 2 opens; it never
        // counts as complete, so it can be played again and again.
        const TimeGateAdventureItem::State state{.IsComplete = i < 2 && isClaimed(i),
            .IsAvailable = i == 0 || isClaimed(i - 1), // one after the other
            .MayStart = !current};
        if (i == 2)
            adventures[i]->InitFreeplay(state);
        else
            adventures[i]->Init(game::Text("complete_area"_sym, "Complete Area $areaNumber",
                                    {{"$areaNumber", i < gate.ObjectiveLevels.size() ? gate.ObjectiveLevels[i] : 0}}),
                i < gate.Rewards.size() ? gate.Rewards[i] : nothing, state, party);
    }
    // Any current adventure blocks a start, also one outside the time gates.
    completeFirst->SetVisible(current);
    const CampaignDef* const campaign = current ? current->GetCampaignDef() : nullptr;
    // The wording depends on where the party is: "a new" adventure if it is in a time gate
    // campaign already, else just "a" one. Without an adventure the text is set too, but stays
    // hidden.
    engine::ChangeText(*completeFirst,
        campaign && campaign->IsTimeGate() ? game::Text("start_new_time_gate_adventure"_sym,
                                                 "Complete current adventure to start a new Time Gate adventure!")
                                           : game::Text("start_time_gate_adventure"_sym,
                                                 "Complete current adventure to start a Time Gate adventure!"));
}

// --- Time

// The countdown that ends next.
const engine::SimpleTimeRemaining& TimeGateDialog::Remaining() const
{
    // An open gate counts down to its closing, an empty view to the next opening, and a set of
    // offers to the end of the free choice.
    return openGate->Visible() ? handler->TimeToClose
        : waiting->Visible()   ? handler->TimeToOpen
                               : handler->TimeToFreeEnd;
}

void TimeGateDialog::ShowTime()
{
    const std::string time = TimeText(Remaining().TimeRemaining());
    const std::string closes
        = game::Text("gate_closes_in"_sym, "Gate closes in $timeRemaining", {{"$timeRemaining", time}});
    // An open gate shows the time on its own item, and the keeper's line is emptied below.
    if (openGate->Visible())
        gateItem->SetText(closes);
    // The keeper also shows nothing if the countdown isn't running, rather than a time that means
    // nothing.
    keeper->ShowTime(openGate->Visible() || !Remaining().Active() ? ""
            : waiting->Visible()
            ? base::Concat(
                  game::Text("CONSOLETIMEGATEDIALOG_GATES_AVAILABLE_TEXT"_sym, "Gates available in:"), "\n", time)
            : closes);
}

void TimeGateDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    sinceTick += elapsed;
    // Lets a tick through about once a second. While an answer is awaited there is none, so a
    // second request can't overtake the first.
    if (sinceTick <= 1 || reloading)
        return;
    sinceTick = 0;
    ShowTime();
    if (handler->IsTimeUp())
        Reload();
}

void TimeGateDialog::Reload()
{
    // Set before the call, so that an answer that comes at once can clear it again.
    reloading = true;
    handler->ReloadDetails(Bind<&TimeGateDialog::Reloaded>(this));
}

void TimeGateDialog::Reloaded()
{
    reloading = false;
    // If time is still up after the answer, the counter starts at -30 and has to pass 1: the next
    // tick, and with it the next request, comes some 31 seconds later instead of every second.
    sinceTick = handler->IsTimeUp() ? -askAgainAfter : 0; // the server has nothing new, or is away
    // The dialog may have been closed while the answer was on its way; the next Show draws the
    // view anyway.
    if (Active())
        UpdateDisplay();
}

// --- Opening, closing, starting

void TimeGateDialog::Choose(TimeGateData& gate)
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("open_time_gate_to_valdrunname"_sym,
            "Open Time Gate to $valdrunName?\nThe other two Time Gates you don't choose will become unavailable until "
            "the next set of Time Gates comes available.",
            {{"$valdrunName", gate.ValdrunName()}}),
        game::Text("open"_sym, "Open"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this,
            [this, hero = gate.ValdrunID](bool yes) {
                // Uses the copied ID, not the gate itself, whose data may be replaced while the
                // question is open.
                if (yes)
                    handler->OpenTimeGate(hero, Bind<&TimeGateDialog::Reloaded>(this));
            }),
        {.consoleLongPress = engine::IsConsole()});
}

void TimeGateDialog::AskToClose()
{
    // A running adventure rules out closing, so the player is told and isn't asked at all.
    if (handler->OnAnyTimeGateAdventures()) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("TIMEGATEDIALOG_PLEASE_COMPLETE_TEXT"_sym,
                "Please complete your Adventure before attempting to close the time gate."),
            game::Text("ok_button"_sym, "OK"));
        return;
    }
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("TIMEGATEDIALOG_REALLY_CLOSE_TEXT"_sym,
            "Really close the gate early? Access to this gate will be lost until the next time it is randomly selected "
            "for opening."),
        game::Text("YES_TEXT"_sym, "Yes"), game::Text("NO_TEXT"_sym, "No"),
        Bind(this,
            [this](bool yes) {
                // The view changes only when the handler has answered; a no leaves everything as
                // it is.
                if (yes)
                    handler->CloseTimeGate(Bind<&TimeGateDialog::Reloaded>(this));
            }),
        {.consoleLongPress = engine::IsConsole()});
}

// All cards lead into the same adventure.
void TimeGateDialog::Start()
{
    // Looked up anew, because the gate that was open at the click may be gone by the time the
    // player has answered.
    const TimeGateData* const gate = handler->ActiveTimeGate();
    AdventureDef* const adventure = gate ? gate->GetAdventureDef() : nullptr;
    if (!adventure) // the gate has closed meanwhile
        return UpdateDisplay();
    controller->GameInstance().ObjectiveHandler().SelectAdventure(
        *adventure, Bind<&TimeGateDialog::AdventureStarted>(this));
}

// The server has answered, whatever it said. A player who is asked for heroes of other parties may also say no.
void TimeGateDialog::AdventureStarted()
{
    // The start is reported before Hide, so the owner hears of it ahead of the callback for
    // closing.
    OnAdventureStarted();
    Hide();
}

}
