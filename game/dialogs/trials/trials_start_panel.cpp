/*
 * Forms the start page of the trials, with buttons to create or join a campaign, the time until
 * that is possible, and a display of an earlier campaign with unclaimed rewards. Show subscribes
 * to the handler's timer and to claimed rewards, and Refill then reads the whole state afresh from
 * the handler. Layout places everything and keeps the page's size, so that Refill can repeat it
 * when texts change their height. AskToClaimBefore stands between a wish for a new campaign and
 * its fulfilment.
 */
#include "game/dialogs/trials/trials_start_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_complete_dialog.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_previous_campaign_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t mountainGraphicID = 11011; // as large as the page
constexpr float margin = 30, gap = 10, padding = 18;
constexpr Vector2 buttonSize{190, 64};
constexpr float width = 2 * buttonSize.x + gap; // of all on the left
constexpr std::int32_t previousWidth = 240;

}

TrialsStartPanel::TrialsStartPanel()
{
    // Children are drawn in the order they are added, so the mountain comes first and lies behind
    // all else.
    const auto mountain = New<engine::Drawable>(mountainGraphicID);
    addChild(mountain);
    title = engine::AddLabel(*this, game::Text("trials_of_mount_zhavarr_newline"_sym, "Trials of\nMount Zhavarr"),
        "Zhavarr36", {.width = width, .align = "center", .outlined = true, .color = TrialsLook::Ember});
    narrativeGround = engine::AddPanel(*this, "Trials_Shade");
    narrative = engine::AddLabel(
        *this, game::Text("trials_narrative"_sym), "Verdana14", {.width = width - 2 * padding, .align = "center"});
    timeLeft = engine::AddLabel(*this, "", "Verdana14", {.width = width, .align = "center", .outlined = true});
    createButton = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("create_a_campaign"_sym, "Create a Campaign"), buttonSize);
    joinButton = engine::AddButton(
        *this, "Button_SimpleBlue", game::Text("join_a_campaign"_sym, "Join a Campaign"), buttonSize);
    createButton->OnClick = Bind<&TrialsStartPanel::CreateClicked>(this);
    joinButton->OnClick = Bind<&TrialsStartPanel::JoinClicked>(this);
    if (engine::IsConsole()) {
        createButton->SetConsoleButton(engine::GamepadButton::X);
        joinButton->SetConsoleButton(engine::GamepadButton::A);
    }
    previous = New<TrialsPreviousCampaignDisplay>();
    previous->OnClaim = Bind<&TrialsStartPanel::ShowResults>(this);
    addChild(previous);
}

std::string TrialsStartPanel::Title() const
{
    return game::Text("trials_of_mount_zhavarr"_sym, "Trials of Mount Zhavarr");
}

void TrialsStartPanel::Show()
{
    // The handler has to be set by now. The timer's updates renew just the text, while its end and
    // a claimed reward change what the page offers and so need a full Refill.
    news(handler->OnNoTrialsTimerUpdate, Bind<&TrialsStartPanel::ShowTimeLeft>(this));
    news(handler->OnNoTrialsTimerEnd, Bind<&TrialsStartPanel::Refill>(this));
    news(UserData::Instance().EventDispatcher().TrialsRewardClaimed, Bind<&TrialsStartPanel::Refill>(this));
    Refill();
}

void TrialsStartPanel::Refill()
{
    const bool canStart = handler->CanStartTrials();
    createButton->SetEnabled(canStart);
    joinButton->SetEnabled(canStart);
    // The time is of interest just while the buttons are disabled.
    timeLeft->SetVisible(!canStart);
    TrialsCampaignDef* const unclaimed = handler->PendingUnclaimedCampaign();
    previous->SetVisible(unclaimed);
    // The display keeps the campaign it is given, so it is filled just when there is one, and
    // otherwise stays hidden with its former content.
    if (unclaimed)
        previous->Init(*unclaimed);
    ShowTimeLeft();
    // Before the first Layout the size is still zero and there is nothing to place. Later the
    // display's height may have changed with its text, so all is placed again at the known size.
    if (size.x > 0)
        Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void TrialsStartPanel::ShowTimeLeft()
{
    // Fractions of a second are cut off. During the last hour the second argument of FormatTime is
    // true.
    const auto seconds = std::int64_t(handler->TimeLeftNoTrials());
    engine::ChangeText(*timeLeft,
        game::Text("trials_cant_start"_sym, "Zhavarr has fled, next campaign available in") + ":\n"
            + engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds));
}

void TrialsStartPanel::Layout(std::int32_t pageWidth, std::int32_t pageHeight)
{
    size = {float(pageWidth), float(pageHeight)};
    // The buttons hang on the lower edge: a page 600 high puts them at 600 - 30 - 64 = 506. The
    // time stands above them, by its own height and a gap.
    const float buttonTop = size.y - margin - buttonSize.y;
    createButton->SetPosition({margin, buttonTop});
    joinButton->SetPosition({margin + buttonSize.x + gap, buttonTop});
    timeLeft->SetPosition({margin, buttonTop - gap - std::ceil(timeLeft->TextHeight())});
    // The narrative is centred a little above the middle, at 45% of the height. With a text 104
    // high the box measures 140, and on a page of 600 it begins at 270 - 70 = 200.
    const float high = std::ceil(narrative->TextHeight()) + 2 * padding, top = std::floor(0.45f * size.y - high / 2);
    narrativeGround->SetPosition({margin, top});
    narrativeGround->SetWidth(width);
    narrativeGround->SetHeight(high);
    narrative->SetPosition({margin + padding, top + padding});
    // Centres the title between the page's upper edge and the narrative, so top has to be known
    // first. A title 80 high above a box at 200 begins at 60.
    title->SetPosition({margin, std::floor((top - title->TextHeight()) / 2)});
    // This sets the display's height, which the next line needs to put it in the lower right
    // corner.
    previous->Layout(previousWidth);
    previous->SetPosition({size.x - margin - previousWidth, size.y - margin - previous->Height()});
}

// The server refuses another campaign until the rewards of the last one are claimed.
void TrialsStartPanel::AskToClaimBefore(const Callback<void()>& next)
{
    const TrialsCampaignDef* const unclaimed = handler->PendingUnclaimedCampaign();
    // A campaign that still waits for other players has nothing to claim yet and does not hold up
    // the next one.
    if (!unclaimed || !unclaimed->RewardsLocked)
        return next();
    // Takes a copy of next, because the answer comes long after this method has returned and the
    // reference may be gone.
    const auto answered = [this, next](bool yes) {
        if (!yes)
            return;
        // The state may have changed while the question was open, so the handler is asked again.
        // If nothing is left to claim, next runs at once. Otherwise the results are shown and next
        // is dropped, as it is after a No.
        if (TrialsCampaignDef* const campaign = handler->PendingUnclaimedCampaign())
            ShowResults(*campaign);
        else
            next();
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("trials_claim_before"_sym, "The rewards of your last campaign come first. Claim them now?"),
        game::Text("YES_TEXT"_sym, "Yes"), game::Text("NO_TEXT"_sym, "No"), Bind(this, answered));
}

// A refusal may have told that nothing is left to claim.
void TrialsStartPanel::ShowResults(TrialsCampaignDef& campaign)
{
    // The page is brought up to date when the dialog has gone, whatever came of it there.
    GameDialogs::Instance()
        .ShowTrialsCompleteDialog(campaign, false)
        .OnHideFinish.Add(Bind<&TrialsStartPanel::Refill>(this));
}

bool TrialsStartPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The earlier campaign's display comes first while it is visible. It takes just the right
    // trigger, so A and X still get through to the buttons below.
    if (previous->Visible() && previous->OnGamepadButton(button, mode))
        return true;
    const bool isJoin = button == engine::GamepadButton::A;
    // A joins and X creates, on the press and not on the release. False passes any other input on.
    if (mode != engine::GamepadButtonMode::Down || (!isJoin && button != engine::GamepadButton::X))
        return false;
    (isJoin ? joinButton : createButton)->Clicked();
    return true;
}

}
