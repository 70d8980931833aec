/*
 * Puts two questions to the chat through the vote handler: whether to reset the running adventure,
 * and which adventure comes next. Each builds its options here and gets the result back by
 * callback, where VoteData::Data tells what was chosen. A won reset vote starts the reset. The
 * vote on the next adventure first waits for the campaigns, shows the leading option in a dialog
 * while it runs, and begins again when no adventure wins. The controller or the adventure may
 * change in the meantime, so the callbacks check them again before they act.
 */
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/chatplay/twitch_plays_handler.h"
#include "game/chatplay/twitch_plays_vote_handler.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr float secondsOfResetVote = 300;
constexpr float secondsOfAdventureVote = 60;
constexpr std::int32_t reroll = -1; // in place of an adventure

std::string Rounded(Quad amount)
{
    return engine::Utils::FormatBigNumber(amount, true);
}

// The amount counts as at least 1, so a tiny one can't blow up the percentage. A gain of 5 on 200
// is 100 * 5 / 200 = 2.5 percent; a gain of 1 on 200 is 0.5 and reads "< 1%".
std::string DescribeIncrease(Quad gain, double amount)
{
    if (gain == Quad())
        return "(0% increase)";
    const Quad percent = Quad(100) * gain / Quad(std::max(1.0, amount));
    return percent < Quad(1) ? "(< 1% increase)" : base::Concat("(", Rounded(percent), "% increase)");
}

}

void TwitchPlaysHandler::CastVote(std::string_view voter, std::int32_t option)
{
    voteHandler->VoteCast(voter, option);
}

bool TwitchPlaysHandler::IsOnAdventure() const
{
    // False without a controller, too, so callers may use the controller unchecked once this is
    // true.
    return controller && controller->GameInstance().ObjectiveHandler().CurrentAdventure();
}

// --- Whether to reset

void TwitchPlaysHandler::CountDownToResetVote(float elapsed)
{
    // The countdown stands still between adventures and keeps what is left of it.
    if (!IsOnAdventure())
        return;
    timeToResetVote -= elapsed;
    if (timeToResetVote > 0)
        return;
    timeToResetVote = TimeBetweenResetVotes;
    StartResetVote();
}

// Needs a controller with a current adventure, since DescribeReset uses both unchecked. The labels
// "Yes" and "No", in this order, are what the vote handler recognizes to apply its three-quarters
// rule, and what "vote yes" and "vote no" count on as options 0 and 1.
void TwitchPlaysHandler::StartResetVote()
{
    voteHandler->StartVote({.Label = "Do you want to Reset? (Requires 75% Yes vote)",
        .ExtraHTML = DescribeReset(),
        .Seconds = secondsOfResetVote,
        .Options = {{"Yes", true}, {"No", false}},
        .OnFinish = Bind(this, [this, asked = controller](const VoteData* winner) {
            // Both are weak, so both may be empty by now; asking for asked first keeps two empty
            // ones from passing as the same party.
            if (asked && controller == asked) // else another party is on the screen
                ResetVoteComplete(winner);
        })});
    // Without this, the subscription of an earlier vote would stay beside the new one. When the
    // adventure is reset in another way, the vote is dropped and its OnFinish isn't called.
    untilReset.Clear();
    untilReset(
        controller->GameInstance().Events().AdventureReset, Bind<&TwitchPlaysVoteHandler::DropVote>(voteHandler));
}

// The text is made once, when the vote starts, so its numbers are those of that moment and don't
// follow the game while the vote runs.
std::string TwitchPlaysHandler::DescribeReset() const
{
    QuellaneGameInstance& party = controller->GameInstance();
    const AdventureDef& adventure = *party.ObjectiveHandler().CurrentAdventure();
    const bool complete = adventure.LocalComplete(party);
    std::string text
        = base::Concat("Current adventure goals are ", complete ? "" : "NOT ", "Complete.<br/>Completing will yield:");
    if (const ResetCurrencyDef* const currency = party.ObjectiveHandler().ResetCurrency()) {
        const Ref<ResetInfo> info = party.ResetHandler().GenerateCurrentResetInfo();
        const Quad gain = info->ResetCurrency + info->ResetCurrencyAmountBonus();
        text += base::Concat("<br/>", currency->Name, ": +", engine::Utils::FormatBigNumber(gain));
        // With nothing owned yet there is no amount to compare the gain with, so the percentage is
        // left out.
        if (currency->CurrentAmount != 0)
            text += base::Concat(" ", DescribeIncrease(gain, currency->CurrentAmount));
    }
    // Rewards are listed only for reached goals; until then a reset yields just the currency
    // above.
    if (!complete)
        return text;
    // LocalComplete above decides whether rewards are listed at all; Completed only chooses
    // between the repeat rewards and the ordinary ones.
    for (const Ref<AdventureRewardData>& reward :
        adventure.Completed(party) ? adventure.RepeatRewards(party) : adventure.Rewards(&party)) {
        if (reward->Type == RewardType::ResetCurrency)
            continue; // the favor's gain includes it
        text += base::Concat("<br/>", reward->Description);
        if (reward->Type != RewardType::Ostvar)
            text += base::Concat(": +", engine::Utils::FormatBigNumber(reward->GetAmount(&party)));
    }
    return text;
}

// The winner is null when nobody has voted. Data is 1 for "Yes" and 0 for "No", so a "No" ends
// here as well and the adventure goes on.
void TwitchPlaysHandler::ResetVoteComplete(const VoteData* winner)
{
    if (!winner || !winner->Data || winner->NumVotes < 1)
        return;
    controller->GameInstance().ResetHandler().StartReset(true);
}

// --- Which adventure comes next

void TwitchPlaysHandler::StartCampaignVote()
{
    // The campaigns arrive in a callback, so no vote need be running yet when this returns.
    if (controller)
        controller->GameInstance().ObjectiveHandler().GetCampaignDetails(
            Bind<&TwitchPlaysHandler::RealStartCampaignVote>(this));
}

void TwitchPlaysHandler::RealStartCampaignVote(const std::vector<Ref<CampaignDef>>& campaigns)
{
    if (!controller || IsOnAdventure()) // a restart, or begun while the campaigns were loading
        return;
    // The subscription of the last reset vote drops whatever vote is running, so it has to go
    // before this one starts.
    untilReset.Clear();
    // Kept for ShowAdventureDialog, which falls back on them while the map has no campaigns of its
    // own.
    votedCampaigns = campaigns;
    voteHandler->StartVote({.Label = "Vote for the adventure you would like to do",
        .Seconds = secondsOfAdventureVote,
        .Options = ChooseAdventures(campaigns),
        .OnFinish = Bind<&TwitchPlaysHandler::AdventureVoteCompleted>(this),
        .CurrentWinnerUpdated = Bind<&TwitchPlaysHandler::ShowAdventureDialog>(this)});
}

// The cheapest of a running event, easy ones, and some that can be played again and again.
std::vector<VoteData> TwitchPlaysHandler::ChooseAdventures(const std::vector<Ref<CampaignDef>>& campaigns) const
{
    // Lower orders come first. What the order stands for depends on the list: token cost for
    // events, difficulty for regular adventures, chance for repeatable ones.
    struct Choice {
        std::int32_t Order;
        VoteData Option;
    };
    std::vector<Choice> events, regular, repeatable;
    QuellaneGameInstance& party = controller->GameInstance();
    for (const Ref<CampaignDef>& campaign : campaigns)
        for (const Ref<AdventureDef>& adventure : campaign->Adventures()) {
            if (!campaign->ShowsAdventure(*adventure, party) || adventure->IsQAOnly(party) || adventure->Locked(party)
                || (!adventure->IsRepeatable() && adventure->Completed(party)))
                continue;
            // Stays null for an adventure outside events, so runs is false for it.
            const SpecialEventHandler* const event
                = adventure->IsEvent() ? UserData::Instance().SpecialEvents().GetEvent(adventure->EventID) : nullptr;
            const bool runs = event && event->Active;
            const VoteData option{base::Concat(campaign->Name, ": ", adventure->Name), adventure->ID};
            // Repeatable ones get a random order, so a reroll can bring up others. For regular
            // ones the difficulty leads and chance only mixes equals: difficulty 2 gives 10 to 20,
            // difficulty 3 gives 20 to 30. One-time event adventures need a running event and a
            // cost the player can pay.
            if (adventure->IsRepeatable()) {
                if (!runs || adventure->UserSatisfiesCost())
                    repeatable.push_back({engine::Utils::GetRandom(), option});
            } else if (!adventure->IsEvent())
                regular.push_back(
                    {10 * std::int32_t(adventure->Difficulty(party)) - engine::Utils::GetRandom(0, 10), option});
            else if (runs && adventure->UserSatisfiesCost())
                events.push_back({adventure->EventTokenCost, option});
        }
    std::vector<VoteData> options;
    // upTo limits all options together, not those of one list, so a short list leaves its places
    // to the next. With no event and one regular adventure, up to three repeatable ones follow.
    // The stable sort keeps equals in the order of the campaigns.
    const auto fill = [&options](std::vector<Choice>& from, std::size_t upTo) {
        std::ranges::stable_sort(from, {}, &Choice::Order);
        for (const Choice& choice : from)
            if (options.size() < upTo)
                options.push_back(choice.Option);
    };
    fill(events, 1);
    fill(regular, 3);
    fill(repeatable, 4);
    // Comes last and is there even when no adventure could be chosen, so the vote has at least one
    // option.
    options.push_back({"Reroll", reroll});
    return options;
}

// Called each time another option takes the lead, so the dialog on the screen follows the vote.
// "Reroll" has no adventure: it only closes an open dialog.
void TwitchPlaysHandler::ShowAdventureDialog(const VoteData& winner)
{
    if (!controller || IsOnAdventure()) // a restart, or the streamer has chosen without the chat
        return;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    auto* const map = dialogs.GetActiveDialog<CampaignMapDialog>();
    AdventureDef* adventure = winner.Data == reroll ? nullptr : definitions.GetAdventureDefByID(winner.Data);
    CampaignDef* campaign = adventure ? adventure->GetCampaignDef() : nullptr;
    // Only loaded campaigns know what the player has done. The map may still wait for its own.
    for (const Ref<CampaignDef>& loaded :
        map && !map->UserCampaignDefs().empty() ? map->UserCampaignDefs() : votedCampaigns)
        for (const Ref<AdventureDef>& copy : loaded->Adventures())
            if (copy->ID == winner.Data) {
                adventure = copy;
                campaign = loaded;
            }
    LocationDef* const location = adventure ? definitions.GetLocationDefByID(adventure->LocationID) : nullptr;
    if (auto* const open = dialogs.GetActiveDialog<LocationAdventuresDialog>()) {
        // At the same location only the selection moves, and the dialog stays open.
        if (location && open->Location() == location)
            return open->AdventureItemSelected(adventure, true);
        open->Hide(true);
    }
    if (!location || !campaign)
        return;
    QuellaneGameInstance& party = controller->GameInstance();
    LocationAdventuresDialog& shown = GameDialogs::Instance().ShowLocationAdventuresDialog(
        party, location, campaign->GetAdventuresAtLocation(location->ID, party), true);
    // Tells the map, if there is one, when an objective is started from this dialog.
    if (map)
        shown.OnNewObjectiveStarted = Bind<&CampaignMapDialog::NewObjectiveStarted>(map);
    shown.SelectFirstAvailable();
    // Has to follow SelectFirstAvailable, which would otherwise replace the chat's choice.
    shown.AdventureItemSelected(adventure, true);
}

// The adventure that has won stays selected, and the streamer begins it.
void TwitchPlaysHandler::AdventureVoteCompleted(const VoteData* winner)
{
    // An adventure begun in the meantime ends the voting. StartCampaignVote chooses the options
    // anew.
    if (!IsOnAdventure() && (!winner || winner->Data == reroll || winner->NumVotes < 1))
        StartCampaignVote();
}

}
