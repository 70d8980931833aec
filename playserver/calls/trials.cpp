/*
 * Runs the shared campaigns of the trials, from opening and joining through roles and potions to
 * the rewards. The campaign is changed only inside the function passed to ChangeCampaign, while an
 * account keeps its own part in TrialsRecord, where "host" names the account whose campaign it
 * plays in. The host sits at seat 0 and pays when opening; guests pay with their first role. What
 * a guest owes or gets back is written into the campaign and settled in his own account later.
 * Every handler ends in Tell, which settles first and then sends the fresh state.
 */
#include "playserver/trials.h"

#include "playserver/adventures.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/history.h"
#include "playserver/item_levels.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

void Settle(Visit& visit)
{
    // Asks before it calls Change(), so that a mere look at the trials leaves the account alone
    // when nothing is open.
    if (HasOpenFlasks(visit.world, visit.GetAccount()))
        SettleFlasks(visit.world, visit.Change());
}

Json Tell(Visit& visit)
{
    // Comes before TrialsData, or the client would see the flasks as they were before settling.
    Settle(visit);
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("trials_data"_sym, TrialsData(visit.world, visit.GetAccount()));
    return answer;
}

// The price that the player chose among those of the difficulty: {"normal": 1}. Denied if he can't pay it.
Json PriceOf(Visit& visit, const Json& difficulty)
{
    // Without a choice this is -1, which is denied unless the difficulty costs nothing.
    const std::int64_t choice = visit.request.Number("cost_choice", -1);
    const Json::List& costs = Items(difficulty["cost"_sym]);
    Json price = Json::Dictionary();
    if (costs.empty())
        return price;
    if (choice < 0 || choice >= std::ssize(costs))
        throw Denial("Choose a flask to pay with");
    const Json& cost = costs[static_cast<std::size_t>(choice)];
    const std::string token = cost.Read("difficulty_token_id"_sym, std::string());
    const std::int64_t count = cost.Read("count"_sym, std::int64_t(1));
    visit.CheckPrice(static_cast<double>(count), "trials_difficulty", {difficulty});
    // This is a copy, so Spend only tests whether the flasks suffice. The caller has to take them:
    // TrialsOpenCampaign from the account, TrialsPickRoleHero by WriteFlasks.
    Json left = visit.GetAccount().details["trials_data"_sym]["difficulty_token_inventory"_sym][token];
    Spend(left, static_cast<double>(count));
    At(price, token) = count;
    return price;
}

// Makes the inventory and the entry if they are missing, so a kind of flask that the account never
// had can be gained as well.
Json& FlasksOf(Account& account, std::string_view token)
{
    return At(At(TrialsRecord(account), "difficulty_token_inventory"_sym), token);
}

// Returns what the "paid" entry of a seat names. Only for the account at hand; other players get
// theirs through WriteFlasks.
void GiveBack(Account& account, const Json& player)
{
    for (const auto& [token, count] : Entries(player["paid"_sym]))
        Gain(FlasksOf(account, token.Text()), count.To<std::int64_t>(0));
}

// From here on "started_at" is above 0, by which the other handlers know that roles and seats are
// fixed.
void Start(const World& world, Json& campaign)
{
    campaign.Set("started_at"_sym, world.clock.Now());
    campaign.Set("updated"_sym, world.clock.Now());
    SayInTrials(world, campaign, 0, "Up we go. Mind the fir cones.");
}

bool IsReady(const Json& player)
{
    return NumberOf(player, "role_id"_sym) > 0 && NumberOf(player, "hero_id"_sym) > 0;
}

// Once an account has left, its "host" is 0, so it is nobody's host.
bool IsHost(const Account& account)
{
    return NumberOf(account.details["trials_data"_sym], "host"_sym) == account.id;
}

// A campaign that is over still blocks a new one until its rewards are claimed. The rest after a
// claim blocks, too.
void RefuseWhileBusy(const Visit& visit)
{
    if (const Json campaign = CampaignOf(visit.world, visit.GetAccount()); campaign.AsDictionary())
        throw Denial(
            IsOver(campaign) ? "First claim the rewards of your last campaign" : "You are in a campaign already");
    if (RestLeft(visit.world, visit.GetAccount()) > 0)
        throw Denial("Zhavarr is still resting. Try again later.");
}

// `before`: the account's details before the rewards.
void NoteRewards(const World& world, Account& account, const Json& before)
{
    constexpr std::int64_t pointsGraphic = 11040;
    // Compares the details instead of listing the gifts, so the history shows what really changed.
    const Json& after = account.details;
    Json::List changes;
    // Leaves out what stayed the same. An amount that wasn't there before counts as 0, so the
    // first three chests of a type read as 0 to 3.
    const auto add = [&changes](const Json& graphic, const Json& from, const Json& to) {
        if (from != to)
            changes.emplace_back(FromTo(from.IsNothing() ? Json(0) : from, to)).Set("graphic_id"_sym, graphic);
    };
    add(gemGraphic, before["red_rubies"_sym], after["red_rubies"_sym]);
    for (const auto& [type, count] : Entries(after["chests"_sym]))
        add(world.definitions.Find("chest_type", Json(type.Text()).To<std::int64_t>(0))["graphic_id"_sym],
            before["chests"_sym][type.Text()], count);
    const auto points = [](const Json& details) { return details["stats"_sym].Read("multiplayer_points"_sym, 0.0); };
    add(pointsGraphic, points(before), points(after));
    Note(world, account, Entry::ClaimTrial, Json::Dictionary{{"rewards"_sym, Json(std::move(changes))}});
}

}

Json TrialsRefreshData(Visit& visit)
{
    return Tell(visit);
}

// Writes the name that the server suggests and ignores any name in the request.
Json TrialsSetName(Visit& visit)
{
    Account& account = visit.Change();
    const std::string name = SuggestedName(account);
    TrialsRecord(account).Set("player_name"_sym, name);
    return Tell(visit);
}

// Only counts the refusal. No name is written until TrialsSetName is called.
Json TrialsRefreshName(Visit& visit)
{
    Gain(At(TrialsRecord(visit.Change()), "names_refused"_sym), 1);
    return Tell(visit);
}

Json TrialsOpenCampaign(Visit& visit)
{
    const Json& difficulty = visit.GetRecord("trials_difficulty", "difficulty_id");
    RefuseWhileBusy(visit);
    // Flasks that are still to be settled must be in the account before PriceOf counts them.
    Settle(visit);
    Account& account = visit.Change();
    // Without a record only difficulty 1 is open. Number 3 needs a highest of 3, which a victory
    // in 2 brings.
    if (NumberOf(difficulty, "id"_sym) > TrialsRecord(account).Read("highest_available_difficulty"_sym, 1))
        throw Denial("Defeat Zhavarr in easier weather first");
    const Json paid = PriceOf(visit, difficulty);
    // PriceOf has only checked the price; here the flasks leave the account.
    for (const auto& [token, count] : Entries(paid))
        Gain(FlasksOf(account, token.Text()), -count.To<std::int64_t>(0));
    OpenCampaign(visit.world, account, difficulty, visit.request.Flag("private"), visit.request.Flag("auto_start"));
    // Keeps the payment with the host's seat, the first one, where GiveBack finds it later.
    ChangeCampaign(
        visit.world, account, [&](Json& campaign) { ListAt(campaign, "players"_sym).front().Set("paid"_sym, paid); });
    return Tell(visit);
}

// Joining costs nothing yet. A guest pays in TrialsPickRoleHero.
Json TrialsJoinCampaign(Visit& visit)
{
    RefuseWhileBusy(visit);
    JoinCampaign(visit.world, visit.Change(), visit.request.Text("join_key"));
    return Tell(visit);
}

// Takes a role and its hero. Both 0: gives the role back.
Json TrialsPickRoleHero(Visit& visit)
{
    const World& world = visit.world;
    const std::int64_t role = visit.GetNumber("role_id"), hero = visit.GetNumber("hero_id");
    Settle(visit);
    Account& account = visit.Change();
    TrialsRecord(account);
    const Json* const own = FindRecord(account.details["heroes"_sym], "hero_id"_sym, hero);
    // Giving a role back skips these checks, since no hero is needed for it.
    if (role != 0
        && (world.definitions.Find("trials_role", role).IsNothing() || !own || !own->Read("owned"_sym, false)))
        throw Refusal("There is no such role or hero");
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        const std::int64_t seat = SeatOf(campaign, account.id);
        Json::List& players = ListAt(campaign, "players"_sym);
        // The player's own seat is left out, so he may keep his role and change the hero.
        for (const Json& other : players)
            if (role != 0 && NumberOf(other, "role_id"_sym) == role && NumberOf(other, "account"_sym) != account.id)
                throw Denial("Somebody else has this role already");
        if (NumberOf(campaign, "started_at"_sym) > 0)
            throw Denial("The campaign has begun already");
        Json& player = players[static_cast<std::size_t>(seat)];
        // The host has paid on opening. A guest pays once: "paid" stays at his seat, so changing
        // the role or giving it back and taking another costs nothing more.
        if (role != 0 && seat != 0 && !player.Has("paid"_sym)) {
            const Json& difficulty
                = world.definitions.Find("trials_difficulty", NumberOf(campaign, "difficulty_id"_sym));
            const Json price = PriceOf(visit, difficulty);
            player.Set("paid"_sym, price);
            WriteFlasks(campaign, account.id, price, Flasks::Paid);
        }
        player.Set("role_id"_sym, role);
        player.Set("hero_id"_sym, role == 0 ? 0 : hero);
        player.Set("ilvls"_sym, role == 0 ? 0 : AverageItemLevel(account, hero));
        // Checked after the new role is in place, so the last of five players to get ready starts
        // the campaign. Without "auto_start" it waits for TrialsStartCampaign.
        if (campaign.Read("auto_start"_sym, false) && players.size() == 5 && std::ranges::all_of(players, IsReady))
            Start(world, campaign);
    });
    return Tell(visit);
}

// The host sends somebody away, or somebody leaves. Without its host a campaign is over. A player who leaves before the
// start gets his flasks back.
Json TrialsKickPlayer(Visit& visit)
{
    const std::int64_t seat = visit.GetNumber("player_index");
    Account& account = visit.Change();
    bool isOwn = false;
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        Json::List& players = ListAt(campaign, "players"_sym);
        // Set inside the change and read after it, since only the campaign knows the seat.
        isOwn = seat == SeatOf(campaign, account.id);
        // A guest can only remove himself, the host anybody.
        if (seat < 0 || seat >= std::ssize(players) || !(isOwn || IsHost(account)))
            throw Refusal("There is nobody to send away");
        if (NumberOf(campaign, "started_at"_sym) > 0)
            throw Denial("The campaign has begun, so nobody can leave it now");
        // The host takes everybody along: of five players seat 0 removes all, seat 2 only one.
        // Those behind move up, so seat 3 becomes 2.
        const auto first = players.begin() + seat, last = seat == 0 ? players.end() : first + 1;
        // A copy, because the payments are still needed after the seats are erased.
        const Json::List leaving(first, last);
        players.erase(first, last);
        // Only the host's own flasks go straight into the account at hand. Everybody else's are
        // written into the campaign, also those of a guest who leaves by himself.
        for (const Json& player : leaving)
            if (const std::int64_t id = NumberOf(player, "account"_sym); id != account.id || !IsHost(account))
                WriteFlasks(campaign, id, player["paid"_sym], Flasks::Back);
            else
                GiveBack(account, player);
    });
    // Not earlier, as IsHost is still asked while the flasks are returned.
    if (isOwn)
        TrialsRecord(account).Set("host"_sym, 0);
    return Tell(visit);
}

Json TrialsActivateBuff(Visit& visit)
{
    const Json& potion = visit.GetRecord("buff", "buff_id");
    const std::int64_t count = visit.GetNumber("count");
    if (count < 1 || !potion["properties"_sym].Read("for_trials"_sym, false))
        throw Refusal("This potion is of no use on the mountain");
    Settle(visit);
    Account& account = visit.Change();
    const std::int64_t id = NumberOf(potion, "id"_sym);
    const Json price = Json::Dictionary{{"buff_id"_sym, Json(id)}, {"count"_sym, Json(count)}};
    // The host pays from his account here. A guest's potions are written into the campaign below.
    if (IsHost(account))
        Pay(visit.world, account, price);
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        if (!IsRunning(campaign))
            throw Denial("This potion only works while a campaign is running");
        if (!IsHost(account)) {
            // The request number marks the potions as written. If they already are, they aren't
            // drunk a second time.
            if (!WritePotions(campaign, account.id, id, count, visit.request.Number("request_id", -1)))
                return; // the server ended before it had written the guest's account
            // Pays on a copy, only to find out whether the guest has enough.
            Account after = account;
            Pay(visit.world, after, price); // or denies it
        }
        DrinkInTrials(campaign, potion, count);
        SayInTrials(visit.world, campaign, SeatOf(campaign, account.id), "Drink this. Don't ask.");
    });
    const Json left = Json::Dictionary{{"add_inventory_buff_id"_sym, potion["id"_sym]}};
    // Tell settles the account, so the amounts for the actions are taken after it.
    Json answer = Tell(visit);
    answer.Set("actions"_sym, AmountsAfter(account, {left}, Added::Nothing));
    return answer;
}

Json TrialsStartCampaign(Visit& visit)
{
    Account& account = visit.Change();
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        // Unlike the automatic start this doesn't ask for five players, only that those who are
        // there are ready.
        if (!IsHost(account) || NumberOf(campaign, "started_at"_sym) > 0
            || !std::ranges::all_of(Items(campaign["players"_sym]), IsReady))
            throw Denial("Not everybody is ready");
        Start(visit.world, campaign);
    });
    return Tell(visit);
}

Json TrialsSetLastSendingStoneSeen(Visit& visit)
{
    TrialsRecord(visit.Change()).Set("last_sending_stone_read"_sym, visit.GetNumber("sending_stone_seen"));
    return Tell(visit);
}

// After claiming, a player leaves the campaign. A defeat brings points for what was done.
Json TrialsClaimRewards(Visit& visit)
{
    const World& world = visit.world;
    // A copy, which can still be read after the account has left the campaign.
    const Json campaign = CampaignOf(world, visit.GetAccount());
    // The number must fit, so a late claim for an earlier campaign can't take the rewards of the
    // present one.
    if (!campaign.AsDictionary() || !IsOver(campaign)
        || campaign["campaign_id"_sym] != Json(visit.GetNumber("campaign_id")))
        throw Denial("There is nothing to claim yet");
    Account& account = visit.Change();
    const Json& difficulty = world.definitions.Find("trials_difficulty", NumberOf(campaign, "difficulty_id"_sym));
    const bool isWon = campaign.Read("zhavarr_defeated"_sym, false);
    // Copied before anything is given, as NoteRewards compares it with the result.
    const Json before = account.details;
    Json given = Json::Dictionary();
    if (isWon)
        GiveRewards(world, difficulty["rewards"_sym], account, given);
    const std::int64_t keepsake = isWon ? KeepsakeOf(world, account, campaign) : 0;
    if (keepsake > 0)
        Award(world, account, Json::List{Json::Dictionary{{"unlock_click_skin"_sym, keepsake}}});
    Json& points = At(At(account.details, "stats"_sym), "multiplayer_points"_sym);
    points = points.To(0.0) + PointsOf(world, campaign);
    NoteRewards(world, account, before);

    Json& record = TrialsRecord(account);
    // Ends the account's part in the campaign, so the same rewards can't be claimed again.
    record.Set("host"_sym, 0);
    RestFromTrials(world, account);
    // The flasks paid for the seat come back after a victory and after a defeat.
    GiveBack(account, Items(campaign["players"_sym])[static_cast<std::size_t>(SeatOf(campaign, account.id))]);
    if (isWon) {
        const std::int64_t id = NumberOf(difficulty, "id"_sym);
        Json& highest = At(record, "highest_available_difficulty"_sym);
        // Winning 2 opens 3, and winning 1 again later leaves it at 3.
        highest = std::max(highest.To<std::int64_t>(1), id + 1);
        // Every victory brings a normal flask. The "any" flask comes only with the first victory
        // in a difficulty, which "difficulties_won" remembers.
        Gain(FlasksOf(account, "normal"), 1);
        if (Json::List& won = ListAt(record, "difficulties_won"_sym); std::ranges::find(won, Json(id)) == won.end()) {
            won.emplace_back(id);
            Gain(FlasksOf(account, "any"), 1);
        }
    }

    // These entries give nothing, as all is booked above. They name the amounts that AmountsAfter
    // tells the client.
    Json::List gifts{Json()};
    gifts.front().Set("award_gems"_sym, 0);
    for (const auto& [chest, count] : Entries(given["chests"_sym]))
        gifts.emplace_back().Set("chest_type_id"_sym, Json(chest.Text()).To<std::int64_t>(0));
    gifts.emplace_back().Set("add_legendary_currency"_sym, 0);
    if (keepsake > 0)
        gifts.emplace_back().Set("unlock_click_skin"_sym, keepsake);
    Json answer = Tell(visit);
    answer.Set("actions"_sym, AmountsAfter(account, gifts, Added::Nothing));
    return answer;
}

}
