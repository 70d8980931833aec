/*
 * Answers a client's calls that end an adventure, begin one, or ask how the campaigns stand. Calls
 * that can be refused check everything against GetAccount first and ask for Change after that, so
 * a refusal leaves the account alone. The details of a reset stay on the account from SoftReset
 * until SeenResetDetails clears them, which lets a lost answer be given again.
 */
#include "playserver/adventures.h"
#include "playserver/calls.h"

namespace playserver
{

Json SoftReset(Visit& visit)
{
    const Account& before = visit.GetAccount();
    const std::int64_t id = visit.request.Number("game_instance_id", -1);
    if (!before.FindParty(id))
        return Refuse("This party doesn't exist");

    // A client that counts fewer resets than there were asks again for one whose answer got lost.
    const bool done = visit.request.Number("reset_number", before.Resets()) < before.Resets();
    // With 5 resets on the account, a request that says 4 gets the stored details and ends
    // nothing. One that says 5, or gives no number, ends the adventure.
    if (!done) {
        if (before.FindParty(id)->Adventure() == -1)
            return Refuse("This party is on no adventure");
        Account& account = visit.Change();
        account.resetDetails = Reset(visit.world, account, *account.FindParty(id));
    }
    // Fetched after the change, so that the number and the details include the reset just made.
    const Account& account = visit.GetAccount();
    Json answer = Accept();
    answer.Set("new_resets_number"_sym, account.Resets());
    Json details = account.resetDetails;
    details.Set("new_resets_number"_sym, account.Resets());
    answer.Set("reset_details"_sym, std::move(details));
    return answer;
}

Json GetCampaignDetails(Visit& visit)
{
    const World& world = visit.world;
    const Account& account = visit.GetAccount();
    // 0 or less asks for all campaigns.
    const std::int64_t only = visit.request.Number("campaign_id");
    Json::List campaigns;
    for (const Json& campaign : Items(world.definitions.Records("campaign")))
        if (only <= 0 || campaign.Read("id"_sym, std::int64_t(0)) == only)
            campaigns.push_back(Progress(world, account, campaign));
    Json answer = Accept();
    answer.Set("campaigns"_sym, std::move(campaigns));
    answer.Set("reset_currencies"_sym, account.details["reset_currencies"_sym]);
    answer.Set("reset_upgrade_levels"_sym, account.details["reset_upgrade_levels"_sym]);
    // Sent with each of these answers until the client reports that the player has seen them.
    if (account.resetDetails.AsDictionary())
        answer.Set("reset_details"_sym, account.resetDetails);
    return answer;
}

Json SeenResetDetails(Visit& visit)
{
    visit.Change().resetDetails = Json();
    return Accept();
}

Json SetCurrentObjective(Visit& visit)
{
    const std::int64_t id = visit.request.Number("game_instance_id", -1);
    const Json& adventure = visit.world.definitions.Find("adventure", visit.request.Number("adventure_id"));
    const Party* before = visit.GetAccount().FindParty(id);
    if (!before)
        return Refuse("This party doesn't exist");
    // -1 stands for no adventure. One that is under way has to be ended first, or what it earned
    // would be overwritten.
    if (before->Adventure() != -1)
        return Refuse("This party is still on an adventure");
    if (!IsAvailable(adventure, visit.GetAccount()))
        return Refuse("This adventure can't be started yet");
    Account& account = visit.Change();
    Begin(visit.world, account, *account.FindParty(id), adventure);
    return Accept();
}

}
