/*
 * Chooses the tutorial step that the campaign map shows and keeps the player from whatever would
 * lead away from it. Steps are known by their symbols: the tutorial object knows the running one,
 * and held repeats it as long as it blocks the map. The Explain methods start steps when the map,
 * another campaign or a place's adventures appear, and a step that closes may lead to the next.
 * ShowHold turns the running step into visible and enabled controls, and the rest of the dialog
 * can ask the May methods what is allowed.
 */
#include "engine/core/text_defines.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"
#include "game/dialogs/campaign_map/campaign_selector.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/campaign_map/location_indicator.h"
#include "game/dialogs/campaign_map/map_tutorial.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_objective_handler.h"

// The tutorial of the map. Some steps block everything else until the player does what they say, or closes their speech
// box.
namespace game
{

namespace
{

// The second follows the first when the adventures of a place open, as it is shown on their dialog
// and not on the map.
const Symbol &choosePlace = "choose_adventure_b_1"_sym, &chooseAdventure = "choose_adventure_b_2"_sym;
const Symbol &newCampaign = "new_campaign_available"_sym, &ownCurrency = "open_new_campaign"_sym;
const Symbol &eventHangsHere = "start_event_adventure_1"_sym, &eventIsShown = "start_event_adventure_1_alt"_sym,
             &eventRoad = "start_event_adventure_2"_sym, &eventTokens = "start_event_adventure_3"_sym,
             &eventVariants = "start_event_adventure_4"_sym;

// An active event without a campaign counts as none, so callers can use Campaign once the result
// isn't null.
SpecialEventHandler* ShownEvent()
{
    SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    return event && event->Campaign ? event : nullptr;
}

bool IsOfEvent(const CampaignDef& campaign)
{
    return ShownEvent() && ShownEvent()->Campaign->ID == campaign.ID;
}

// Decides which campaigns newCampaign and ownCurrency can speak of. A locked one doesn't count, so
// those steps wait until it is open.
bool IsOrdinary(const CampaignDef& campaign)
{
    return !campaign.IsLocked && !campaign.IsEvent() && !campaign.IsForEvent() && !campaign.IsTimeGate()
        && !campaign.IsTrials();
}

// The adventure that an event begins with; the others are variants of it.
bool HasFinishedFirst(const CampaignDef& campaign)
{
    // The lowest ID is the first, whatever the order of the list: of 12, 10 and 11 it is 10. An
    // empty list gives end(), which has to be ruled out before the iterator is used.
    const auto first = std::ranges::min_element(campaign.Adventures(), {}, [](const auto& one) { return one->ID; });
    return first != campaign.Adventures().end() && campaign.IsAdventureCompleted((*first)->ID, 0, 1);
}

// The adventure to which the tutorial points: the first that is open and new, and no variant or free play.
const AdventureDef* NextAdventure(const CampaignDef& campaign)
{
    const auto isNew = [&](const Ref<AdventureDef>& one) {
        return campaign.IsAdventureAvailable(one->ID, 0, 1) && !campaign.IsAdventureCompleted(one->ID, 0, 1)
            && !one->IsVariant() && !one->IsRepeatable();
    };
    // The first in the list's own order, not by ID; null if nothing new is open.
    const auto next = std::ranges::find_if(campaign.Adventures(), isNew);
    return next != campaign.Adventures().end() ? *next : nullptr;
}

}

// Makes the tutorial on first use. Code that only asks about a running step tests the pointer
// instead, so that asking creates nothing.
MapTutorial& CampaignMapDialog::Tutorial()
{
    if (!tutorial) {
        tutorial = New<MapTutorial>(*controller);
        tutorial->OnClosed = Bind<&CampaignMapDialog::TutorialClosed>(this);
    }
    return *tutorial;
}

// The map has shown all that is new.
void CampaignMapDialog::ExplainMap()
{
    // A step that is already running isn't replaced.
    if (!currentCampaign || (tutorial && !tutorial->Running().IsEmpty()))
        return;
    if (objectives->CurrentAdventure()) // the player only has a look
        return;
    // The steps are tried in order and the first that can be shown ends the method, so choosing a
    // place comes before events and new campaigns.
    if (MapTutorial::IsNew(choosePlace)) {
        const AdventureDef* const next = NextAdventure(*currentCampaign);
        const LocationDef* const place
            = next ? OstvarsGameDataSet::Instance().GetLocationDefByID(next->LocationID) : nullptr;
        // This also moves the map there. It returns null if there is no next adventure or its
        // place isn't visible, and then the later steps get their turn.
        if (LocationIndicator* const mark = mapDisplay->TargetLocation(place)) {
            // Must be selected before the step holds the map, since ShowHold then leaves a gamepad
            // only the selected place.
            SelectOnGamepad(*mark);
            return Tutorial().Show(choosePlace, *this, mark);
        }
    }
    if (ShownEvent() && MapTutorial::IsNew(eventHangsHere)) {
        // The event's campaign is already on show, so there is no need to point to it in the
        // selector.
        if (IsOfEvent(*currentCampaign))
            return MapTutorial::IsNew(eventIsShown) ? Tutorial().ShowDark(eventIsShown, *this)
                                                    : Tutorial().Show(eventRoad, *this);
        if (engine::Drawable* const item = selector->EnsureCampaignVisible(*ShownEvent()->Campaign))
            return Tutorial().Show(eventHangsHere, *this, item);
    }
    // An empty list finds nothing, and front() is then not reached, as it is used only within the
    // search.
    const auto next = std::ranges::find_if(
        campaigns, [this](const Ref<CampaignDef>& other) { return other != campaigns.front() && IsOrdinary(*other); });
    // If that campaign is already shown, the step appears without pointing to its item.
    if (next != campaigns.end() && MapTutorial::IsNew(newCampaign))
        if (engine::Drawable* const item = selector->EnsureCampaignVisible(**next))
            return *next == currentCampaign ? Tutorial().ShowDark(newCampaign, *this)
                                            : Tutorial().Show(newCampaign, *this, item);
}

// Another campaign is shown.
void CampaignMapDialog::ExplainCampaign()
{
    // Needs a current campaign, which TutorialClosed checks before it calls.
    const bool isLater = IsOrdinary(*currentCampaign) && currentCampaign != campaigns.front();
    if (tutorial) {
        const Symbol running = tutorial->Running();
        // The player has opened the campaign the step pointed to, which is what it asked for, so
        // it is finished and not just dropped.
        if ((running == eventHangsHere && IsOfEvent(*currentCampaign)) || (running == newCampaign && isLater))
            tutorial->Finish();
        tutorial->Drop();
    }
    // At most one step starts here, and the event goes before the currency.
    if (IsOfEvent(*currentCampaign) && MapTutorial::IsNew(eventRoad))
        Tutorial().Show(eventRoad, *this);
    else if (isLater && MapTutorial::IsNew(ownCurrency))
        Tutorial().ShowDark(ownCurrency, *this, currency);
}

void CampaignMapDialog::ExplainAdventures(LocationAdventuresDialog& adventures)
{
    if (tutorial && tutorial->Running() == choosePlace) {
        tutorial->Show(chooseAdventure, adventures); // done only when an adventure starts
        return adventures.SelectFirstAvailable();
    }
    if (!IsOfEvent(*currentCampaign))
        return;
    // ShownEvent() can't be null here, since IsOfEvent has just found it.
    const SpecialEventTokenInfo* const token = ShownEvent()->EventToken;
    // Tokens are explained before variants, and variants only once the event's first adventure is
    // completed. An event without a token goes straight to that second test.
    if (token && MapTutorial::IsNew(eventTokens))
        Tutorial().Show(eventTokens, adventures, nullptr,
            {{"$token_plural", token->NamePlural},
                {"$token_count", engine::Utils::FormatBigNumber(token->DisplayCount())}});
    else if (HasFinishedFirst(*currentCampaign) && MapTutorial::IsNew(eventVariants))
        Tutorial().Show(eventVariants, adventures);
}

void CampaignMapDialog::AdventuresClosed()
{
    // The steps of ExplainAdventures are shown on the dialog that closes, so what still runs must
    // not outlast it.
    if (tutorial)
        tutorial->Drop();
}

void CampaignMapDialog::TutorialClosed(Symbol step)
{
    if (step == eventIsShown)
        Tutorial().Show(eventRoad, *this);
    // Whoever has seen the road has found the event. ExplainMap asks only about eventHangsHere,
    // and without this it would start the event's steps over again.
    if (step == eventRoad)
        MapTutorial::Remember(eventHangsHere);
    // If the new campaign is the one on show, ownCurrency can follow at once.
    if (step == newCampaign && currentCampaign)
        ExplainCampaign();
}

// --- What a step keeps from the player

void CampaignMapDialog::ShowHold()
{
    const Symbol step = tutorial ? tutorial->Running() : Symbol();
    // newCampaign holds only as long as its box can't be closed. tutorial isn't null in that test,
    // since without one step is empty.
    const bool holds = step == choosePlace || step == eventHangsHere || step == eventIsShown || step == eventRoad
        || (step == newCampaign && !tutorial->CanBeClosed());
    // Runs in each frame, but does the work below only when the held step changes. held is stored
    // first because MayChoosePlace reads it further down.
    if (const Symbol before = std::exchange(held, holds ? step : Symbol()); before == held)
        return;
    close->SetVisible(AllowClose && !holds);
    // While a place must be chosen, the campaigns are hidden, so the player can't switch to
    // another map.
    selector->SetVisible(held != choosePlace);
    selector->SetEnabled(held != eventIsShown && held != eventRoad); // which speak of the campaign that is shown
    selector->ScrollWindow().GetScrollBar().AllowScroll = !holds;
    if (!holds && currentCampaign)
        selector->SetSelectedItem(*currentCampaign); // a gamepad may have gone to others
    if (console) {
        // Leaves a gamepad only the place that ExplainMap selected.
        mapDisplay->GamepadBlockUnselectedLocations(held == choosePlace);
        BottomContextMenu()->SetVisible(MayChoosePlace()); // "Pan" and "Select" do nothing otherwise
    }
    SetupAlternateMapBox();
}

// During a hold, only a campaign the step points to can be shown: the event's own, or an ordinary
// one other than the first.
bool CampaignMapDialog::MayShow(const CampaignDef& campaign) const
{
    return held.IsEmpty() || (held == eventHangsHere && IsOfEvent(campaign))
        || (held == newCampaign && campaigns.front() != &campaign && IsOrdinary(campaign));
}

bool CampaignMapDialog::MayChoosePlace() const
{
    return held.IsEmpty() || held == choosePlace;
}

bool CampaignMapDialog::MayLeaveAdventures() const
{
    // A running step keeps the player among the adventures only while it can't be closed; waiting
    // does so in any case.
    return !waiting && (!tutorial || tutorial->Running().IsEmpty() || tutorial->CanBeClosed());
}

bool CampaignMapDialog::MaySelectAdventure(bool force) const
{
    const Symbol step = tutorial ? tutorial->Running() : Symbol();
    // force passes over the tutorial, but not over waiting.
    return !waiting && (force || step.IsEmpty() || step == chooseAdventure);
}

bool CampaignMapDialog::MustStart() const
{
    return tutorial && tutorial->Running() == chooseAdventure;
}

bool CampaignMapDialog::CloseSpeech()
{
    // True only if a box was closed, which tells OnGamepadOwnerButton that the press is used up.
    return tutorial && tutorial->CloseByButton();
}

}
