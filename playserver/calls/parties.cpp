/*
 * Leads a party through its adventures and keeps the formations that players save.
 * SetCurrentObjective begins an adventure and SoftReset ends it or begins it again; a patron set
 * aside at a gate passes from the first to the second in the party's "patron_after_gate".
 * SoftReset leaves its result in the account's resetDetails, from which it answers a repeated
 * request and which GetCampaignDetails sends along until SeenResetDetails clears it. Saved
 * formations lie in one list for the whole account, and GetAllFormationSaves groups them by
 * campaign.
 */
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/calls.h"
#include "playserver/details.h"
#include "playserver/favors.h"
#include "playserver/gates.h"
#include "playserver/history.h"
#include "playserver/patrons.h"
#include "playserver/purchases.h"
#include "playserver/requirements.h"
#include "playserver/restarts.h"
#include "playserver/trials.h"

namespace playserver
{

namespace
{

// The name of the adventure or campaign that these line-ups are for, and the game changes that shape its formation.
Json FormationPlaces(const World& world, std::int64_t id)
{
    const Json::List& adventures = Items(world.definitions.Records("adventure"));
    // An adventure has its own formation if its formation campaign differs from the campaign it
    // belongs to. If the id is 1000 and such an adventure belongs to campaign 2, the name and game
    // changes come from the adventure, but the event flag and campaign changes from campaign 2.
    const auto own = std::ranges::find_if(adventures, [id](const Json& adventure) {
        return FormationCampaign(adventure) == id && adventure.Read("campaign_id"_sym, std::int64_t(0)) != id;
    });
    const bool isOwn = own != adventures.end(); // the adventure has a formation of its own
    const Json& campaign
        = world.definitions.Find("campaign", isOwn ? own->Read("campaign_id"_sym, std::int64_t(0)) : id);
    Json places;
    places.Set("campaign_id"_sym, id);
    places.Set("campaign_name"_sym, (isOwn ? *own : campaign)["name"_sym]);
    places.Set("is_event_campaign"_sym, campaign["properties"_sym].Read("is_event"_sym, false));
    places.Set("game_change_data"_sym, isOwn ? (*own)["game_changes"_sym] : Json(Json::List()));
    places.Set("campaign_changes"_sym, campaign["game_changes"_sym]);
    return places;
}

}

Json SoftReset(Visit& visit)
{
    // A client that counts fewer resets than there were asks again for one whose answer got lost.
    const std::int64_t resets = visit.GetAccount().Resets();
    const Party& party = visit.GetParty();
    const bool inBackground = visit.request.Number("bg_reset") == 1; // then the adventure begins again
    Json::List actions;
    // A request without a number counts as a new one. If the account stands at 13 resets, a client
    // that sends 12 skips this block and gets the stored details again.
    if (visit.request.Number("reset_number", resets) >= resets) {
        if (party.Adventure() == -1)
            throw Refusal("This party is on no adventure");
        Party& own = visit.ChangeParty();
        Account& account = visit.Change();
        // A copy of the state before the reset, since NoteReset runs when EndAdventure is already
        // done with the account.
        const Json before = account.details;
        // Has to come while the run is still there, before it is restarted or ended.
        ReportTrialsDamage(visit.world, account, own, Run::Ends);
        if (inBackground) {
            const Restarts restarts = RestartAdventure(visit.world, account, own, 1, actions);
            if (restarts.count == 0)
                throw Refusal("This adventure can't be begun again");
            account.resetDetails = restarts.details;
            own.begunBy = visit.request.Number("request_id", -1);
        } else {
            account.resetDetails = EndAdventure(visit.world, account, own);
            NoteReset(visit.world, account, before, own.id);
            // SetCurrentObjective stores 0 here for adventures that aren't behind a gate, and then
            // the patron stays as it is.
            if (const auto patron = own.details.Read("patron_after_gate"_sym, std::int64_t(0)); patron > 0)
                own.details.Set("current_patron_id"_sym, patron); // as the game has promised at the gate
        }
        // Without the field, a reset counts as manual and clears the statistics of automatic ones.
        if (visit.request.Number("manual_reset", 1) == 1)
            own.details.Set("auto_reset_stats"_sym, Json::Dictionary());
        else
            CountRestarts(own, 1);
    }
    const Account& account = visit.GetAccount();
    Json answer = Accept();
    answer.Set("new_resets_number"_sym, account.Resets());
    // Copied, so that the count goes into the answer but not into the stored details.
    Json details = account.resetDetails;
    details.Set("new_resets_number"_sym, account.Resets());
    answer.Set("reset_details"_sym, std::move(details));
    if (inBackground)
        answer.Set("instance_details"_sym, PartyDetails(visit.world, account, visit.GetParty()));
    else // gems that lay on the battlefield are gone with it, and the client would never count them
        actions.push_back(
            Json::Dictionary{{"action"_sym, "set_gems"}, {"gems"_sym, account.details["red_rubies"_sym]}});
    if (HasOpenedTrials(account)) // perhaps just now
        actions.push_back(Json::Dictionary{{"action"_sym, "unlock_trials"}});
    answer.Set("actions"_sym, std::move(actions));
    return answer;
}

Json SeenResetDetails(Visit& visit)
{
    visit.Change().resetDetails = Json();
    return Accept();
}

Json GetCampaignDetails(Visit& visit)
{
    const World& world = visit.world;
    const Account& account = visit.GetAccount();
    const std::int64_t only = visit.request.Number("campaign_id");
    Json::List campaigns;
    for (const Json& campaign : Items(world.definitions.Records("campaign"))) {
        // The map has an entrance to the trials from the beginning, with what unlocks it.
        const bool isShownLocked = campaign["properties"_sym].Read("is_trials"_sym, false);
        // A number of 0 or less asks for all campaigns. One asked for by its id still has to meet
        // its requirements, unless it is the trials.
        if ((only <= 0 || campaign.Read("id"_sym, std::int64_t(0)) == only)
            && (isShownLocked || AreMet(world, account, campaign["requirements"_sym])))
            campaigns.push_back(CampaignProgress(world, account, campaign));
    }
    Json answer = Accept();
    answer.Set("campaigns"_sym, std::move(campaigns));
    answer.Set("reset_currencies"_sym, Favors(world, account));
    answer.Set("reset_upgrade_levels"_sym, account.details["reset_upgrade_levels"_sym]);
    answer.Set("last_reset_upgrade_purchase"_sym, LastPurchase(account, blessingPurchases));
    answer.Set("trials_data"_sym, TrialsData(world, account));
    TellGates(world, account, answer);
    Json& patrons = At(answer, "patrons"_sym);
    TellPatrons(world, account, patrons);
    // The patron belongs to a party, not to the account, so it is set here only if the request
    // names a party that exists.
    if (const Party* party = account.FindParty(visit.request.Number("game_instance_id", -1)))
        patrons.Set("current_patron_id"_sym, party->details["current_patron_id"_sym]);
    Json& cores = At(answer, "tikkor"_sym);
    for (const base::Symbol key : {"tikkor_saves"_sym, "tikkor_components"_sym, "tiles"_sym})
        cores.Set(key, account.details[key]);
    if (account.resetDetails.AsDictionary())
        answer.Set("reset_details"_sym, account.resetDetails);
    return answer;
}

// The tests come before PayFor, and PayFor before BeginAdventure, so a start that fails a test
// costs no tokens and none begins unpaid.
Json SetCurrentObjective(Visit& visit)
{
    const Json& adventure = visit.GetRecord("adventure", "adventure_id");
    Party& party = visit.ChangeParty();
    // Has to come before the next test, which would refuse the repeated request, and before
    // PayFor, which would charge for it again.
    if (party.Adventure() == adventure.Read("id"_sym, std::int64_t(0)))
        return Accept(); // the game never read that it has begun, and still shows the map
    if (party.Adventure() != -1) {
        const Json& current = visit.world.definitions.Find("adventure", party.Adventure());
        throw Refusal(base::Concat("This party is still on an adventure: ", current.Read("name"_sym, std::string())));
    }
    if (!IsAvailable(visit.world, visit.GetAccount(), adventure))
        throw Refusal("This adventure can't be started now");
    const std::int64_t patron = IsForPatrons(adventure) ? visit.request.Number("patron_id") : 0;
    if (patron > 0)
        GetPatron(visit.Change(), patron);
    const bool isBehindGate = IsBehindGate(visit.world, adventure);
    const std::int64_t gateObjective = isBehindGate ? visit.request.Number("time_gate_objective") : 0;
    if (isBehindGate && !IsGateObjectiveOpen(visit.world, visit.GetAccount(), gateObjective))
        throw Refusal("There is no way through this gate now");
    std::int64_t patronAfterwards = 0;
    if (isBehindGate) {
        // Read before "current_patron_id" is overwritten below. A party with patron 3 that goes
        // through a gate to an adventure without patrons has 0 meanwhile and 3 set aside, unless
        // the request names another, and SoftReset gives it 3 back.
        const std::int64_t former = party.details.Read("current_patron_id"_sym, std::int64_t(0));
        patronAfterwards = visit.request.Number("patron_after_gate", former);
    }
    if (patronAfterwards > 0)
        GetPatron(visit.Change(), patronAfterwards);
    party.details.Set("patron_after_gate"_sym, patronAfterwards);
    party.details.Set("current_patron_id"_sym, std::max<std::int64_t>(0, patron));
    EnterGate(visit.GetAccount(), party, gateObjective);
    if (!PayFor(visit.world, visit.Change(), adventure))
        throw Refusal("There are too few tokens for this adventure");
    BeginAdventure(visit.world, visit.Change(), party, adventure);
    party.begunBy = visit.request.Number("request_id", -1);
    return Accept();
}

Json SaveInstanceName(Visit& visit)
{
    visit.ChangeParty().details.Set("custom_name"_sym, visit.request.Text("name"));
    return Accept();
}

Json SaveFormation(Visit& visit)
{
    const Request& request = visit.request;
    Json formation;
    for (const base::Symbol key : {"formation"_sym, "familiars"_sym, "specializations"_sym, "feats"_sym})
        formation.Set(key, visit.GetJson(key.Text()));
    const std::int64_t campaign = request.Number("campaign_id");
    formation.Set("campaign_id"_sym, campaign);
    formation.Set("name"_sym, request.Text("name"));
    formation.Set("favorite"_sym, request.Number("favorite"));

    Account& account = visit.Change();
    Json& all = account.formations;
    Json* place = nullptr;
    std::int64_t id = request.Number("formation_save_id");
    // The presence of the field decides, not its value: with it a saved formation is replaced,
    // without it a new one is made.
    if (request.Has("formation_save_id")) {
        place = FindRecord(all, "formation_save_id"_sym, id);
        if (!place)
            throw Refusal("This formation was deleted");
    } else {
        const auto isOfCampaign
            = [&](const Json& one) { return one.Read("campaign_id"_sym, std::int64_t(0)) == campaign; };
        // The limit holds per campaign and for new formations only, so saving over an old one
        // works when the campaign is full.
        if (std::ranges::count_if(Items(all), isOfCampaign) >= mostFormations)
            throw Refusal("There is no room for another formation");
        // Numbers come from a counter, so that of a deleted formation isn't given out again.
        id = ++account.lastFormation;
        all.Append(Json());
        // Taken after the append, which may move the elements of the list.
        place = &all.AsList()->back();
    }
    formation.Set("formation_save_id"_sym, id);
    *place = std::move(formation);
    Json answer = Accept();
    answer.Set("formation_save_id"_sym, id);
    return answer;
}

Json DeleteFormationSave(Visit& visit)
{
    const std::int64_t id = visit.request.Number("formation_save_id");
    // There may be no list yet in an account without formations. A number that isn't found erases
    // nothing, and the call still succeeds.
    if (Json::List* all = visit.Change().formations.AsList())
        std::erase_if(*all, [=](const Json& one) { return one.Read("formation_save_id"_sym, std::int64_t(0)) == id; });
    return Accept();
}

Json GetAllFormationSaves(Visit& visit)
{
    // Dictionaries from the start, so a player without formations gets two empty ones.
    Json saves = Json::Dictionary(), places = Json::Dictionary();
    for (const Json& one : Items(visit.GetAccount().formations)) {
        const std::string campaign = one.Read("campaign_id"_sym, std::string());
        At(saves, campaign).Append(one);
        // One search through the definitions per campaign is enough, however many formations it
        // has.
        if (!places.Has(base::Symbol(campaign)))
            At(places, campaign) = FormationPlaces(visit.world, one.Read("campaign_id"_sym, std::int64_t(0)));
    }
    Json answer = Accept();
    answer.Set("all_saves"_sym, std::move(saves));
    answer.Set("formation_objects"_sym, std::move(places));
    return answer;
}

// The dialogue of a completed adventure, by area, for the journal.
Json GetAdditionalCinematicDef(Visit& visit)
{
    const std::int64_t adventure = visit.GetNumber("adventure_id");
    const std::vector<std::int64_t>& completed = visit.GetAccount().completed;
    if (std::ranges::find(completed, adventure) == completed.end())
        throw Refusal("You haven't been there yet");
    Json answer = Accept();
    Json& scenes = At(At(answer, "data"_sym), "cinematics_defines"_sym);
    // An adventure without scenes gives an empty dictionary.
    scenes = Json::Dictionary();
    // Keyed by area, so of several scenes for the same area the last one stays.
    for (const Json& scene : Items(visit.world.hidden.Records("journal")))
        if (scene.Read("adventure_id"_sym, std::int64_t(0)) == adventure)
            scenes.Set(scene.Read("area_id"_sym, std::string()), scene);
    return answer;
}

}
