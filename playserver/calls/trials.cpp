#include "playserver/trials.h"

#include "playserver/adventures.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/item_levels.h"
#include "playserver/rewards.h"

namespace playserver
{

namespace
{

Json Tell(const Visit& visit)
{
    Json answer = Accept();
    answer.Set("okay"_sym, true);
    answer.Set("trials_data"_sym, TrialsData(visit.world, visit.GetAccount()));
    return answer;
}

// The price that the player chose among those of the difficulty; paid with flasks. Returns what was paid: {"normal":
// 1}.
Json PayFor(Account& account, const Json& difficulty, std::int64_t choice)
{
    const Json::List& costs = Items(difficulty["cost"_sym]);
    Json paid = Json::Dictionary();
    if (costs.empty())
        return paid;
    if (choice < 0 || choice >= std::ssize(costs))
        throw Denial("How would you like to pay?");
    const Json& cost = costs[static_cast<std::size_t>(choice)];
    Json& tokens = At(TrialsRecord(account), "difficulty_token_inventory"_sym);
    const std::string token = cost.Read("difficulty_token_id"_sym, std::string());
    const std::int64_t count = cost.Read("count"_sym, std::int64_t(1));
    Spend(At(tokens, token), static_cast<double>(count));
    At(paid, token) = count;
    return paid;
}

// Whoever leaves before the start takes his flasks with him.
void GiveBack(Account& account, const Json& player)
{
    for (const auto& [token, count] : Entries(player["paid"_sym]))
        Gain(At(At(TrialsRecord(account), "difficulty_token_inventory"_sym), token.Text()), count.To<std::int64_t>(0));
}

void Start(const World& world, Json& campaign)
{
    campaign.Set("started_at"_sym, world.clock.Now());
    campaign.Set("updated"_sym, world.clock.Now());
    Say(world, campaign, 0, "Up we go. Mind the fir cones.");
}

bool IsReady(const Json& player)
{
    return NumberOf(player, "role_id"_sym) > 0 && NumberOf(player, "hero_id"_sym) > 0;
}

bool IsHost(const Account& account)
{
    return NumberOf(account.details["trials_data"_sym], "host"_sym) == account.id;
}

void RefuseWhileBusy(const Visit& visit)
{
    if (CampaignOf(visit.world, visit.GetAccount()).AsDictionary())
        throw Denial("You are in a campaign already");
}

}

Json TrialsRefreshData(Visit& visit)
{
    return Tell(visit);
}

Json TrialsSetName(Visit& visit)
{
    Account& account = visit.Change();
    const std::string name = SuggestedName(account);
    TrialsRecord(account).Set("player_name"_sym, name);
    return Tell(visit);
}

Json TrialsRefreshName(Visit& visit)
{
    Gain(At(TrialsRecord(visit.Change()), "names_refused"_sym), 1);
    return Tell(visit);
}

Json TrialsOpenCampaign(Visit& visit)
{
    const Json& difficulty = visit.GetRecord("trials_difficulty", "difficulty_id");
    RefuseWhileBusy(visit);
    Account& account = visit.Change();
    if (NumberOf(difficulty, "id"_sym) > TrialsRecord(account).Read("highest_available_difficulty"_sym, 1))
        throw Denial("Try the weather before this one first");
    const Json paid = PayFor(account, difficulty, visit.request.Number("cost_choice", -1));
    OpenCampaign(visit.world, account, difficulty, visit.request.Flag("private"), visit.request.Flag("auto_start"));
    ChangeCampaign(
        visit.world, account, [&](Json& campaign) { ListAt(campaign, "players"_sym).front().Set("paid"_sym, paid); });
    return Tell(visit);
}

Json TrialsJoinCampaign(Visit& visit)
{
    RefuseWhileBusy(visit);
    JoinCampaign(visit.world, visit.Change(), visit.request.Text("join_key"));
    return Tell(visit);
}

// Both 0: the role is free again.
Json TrialsPickRoleHero(Visit& visit)
{
    const World& world = visit.world;
    const std::int64_t role = visit.GetNumber("role_id"), hero = visit.GetNumber("hero_id");
    Account& account = visit.Change();
    const Json* const own = FindRecord(account.details["heroes"_sym], "hero_id"_sym, hero);
    if (role != 0
        && (world.definitions.Find("trials_role", role).IsNothing() || !own || !own->Read("owned"_sym, false)))
        throw Refusal("There is no such role or hero");
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        const std::int64_t seat = SeatOf(campaign, account.id);
        Json::List& players = ListAt(campaign, "players"_sym);
        for (const Json& other : players)
            if (role != 0 && NumberOf(other, "role_id"_sym) == role && NumberOf(other, "account"_sym) != account.id)
                throw Denial("Somebody else does this already");
        if (NumberOf(campaign, "started_at"_sym) > 0)
            throw Denial("The campaign is on its way");
        Json& player = players[static_cast<std::size_t>(seat)];
        if (role != 0 && seat != 0 && !player.Has("paid"_sym)) {
            const Json& difficulty
                = world.definitions.Find("trials_difficulty", NumberOf(campaign, "difficulty_id"_sym));
            player.Set("paid"_sym, PayFor(account, difficulty, visit.request.Number("cost_choice", -1)));
        }
        player.Set("role_id"_sym, role);
        player.Set("hero_id"_sym, role == 0 ? 0 : hero);
        player.Set("ilvls"_sym, role == 0 ? 0 : AverageItemLevel(account, hero));
        if (campaign.Read("auto_start"_sym, false) && players.size() == 5 && std::ranges::all_of(players, IsReady))
            Start(world, campaign);
    });
    return Tell(visit);
}

// The host sends somebody away, or somebody leaves. Without its host a campaign is over.
Json TrialsKickPlayer(Visit& visit)
{
    const std::int64_t seat = visit.GetNumber("player_index");
    Account& account = visit.Change();
    bool isClosed = false, isOwn = false;
    Json::List leaving;
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        Json::List& players = ListAt(campaign, "players"_sym);
        isOwn = seat == SeatOf(campaign, account.id);
        if (seat < 0 || seat >= std::ssize(players) || !(isOwn || IsHost(account)))
            throw Refusal("There is nobody to send away");
        if (NumberOf(campaign, "started_at"_sym) > 0)
            throw Denial("Nobody leaves on the way up");
        isClosed = seat == 0;
        if (isClosed)
            leaving = std::exchange(players, {});
        else {
            leaving.push_back(players[static_cast<std::size_t>(seat)]);
            players.erase(players.begin() + seat);
        }
    });
    Json& record = TrialsRecord(account);
    if (isOwn)
        record.Set("host"_sym, 0);
    if (isClosed)
        ListAt(record, "campaigns"_sym).pop_back();
    for (const Json& player : leaving) {
        const std::int64_t id = NumberOf(player, "account"_sym);
        const Account* const other = id == account.id ? nullptr : visit.world.accounts.Find(id);
        if (id == account.id)
            GiveBack(account, player);
        else if (other) {
            Account guest = *other;
            GiveBack(guest, player);
            if (!visit.world.accounts.Keep(std::move(guest)))
                throw Refusal("The flasks couldn't be given back");
        }
    }
    return Tell(visit);
}

Json TrialsActivateBuff(Visit& visit)
{
    const Json& potion = visit.GetRecord("buff", "buff_id");
    const std::int64_t count = visit.GetNumber("count");
    if (count < 1 || !potion["properties"_sym].Read("for_trials"_sym, false))
        throw Refusal("This potion is of no use on the mountain");
    Account& account = visit.Change();
    Json price;
    price.Set("buff_id"_sym, potion["id"_sym]);
    price.Set("count"_sym, count);
    Pay(visit.world, account, price);
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
        if (!IsRunning(campaign))
            throw Denial("Keep it for the mountain");
        Gain(At(At(campaign, "active_potions"_sym), potion.Read("id"_sym, std::string())), count);
        Say(visit.world, campaign, SeatOf(campaign, account.id), "Drink this. Don't ask.");
    });
    const Json left = Json::Dictionary{{"add_inventory_buff_id"_sym, potion["id"_sym]}};
    Json answer = Tell(visit);
    answer.Set("actions"_sym, AmountsAfter(account, {left}, Added::Nothing));
    return answer;
}

Json TrialsStartCampaign(Visit& visit)
{
    Account& account = visit.Change();
    ChangeCampaign(visit.world, account, [&](Json& campaign) {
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
    const Json campaign = CampaignOf(world, visit.GetAccount());
    if (!campaign.AsDictionary() || !IsOver(campaign)
        || campaign["campaign_id"_sym] != Json(visit.GetNumber("campaign_id")))
        throw Denial("There is nothing to claim yet");
    Account& account = visit.Change();
    const Json& difficulty = world.definitions.Find("trials_difficulty", NumberOf(campaign, "difficulty_id"_sym));
    const bool isWon = campaign.Read("zhavarr_defeated"_sym, false);
    Json given = Json::Dictionary();
    if (isWon)
        GiveRewards(world, difficulty["rewards"_sym], account, given);
    const std::int64_t keepsake = isWon ? KeepsakeOf(world, account, campaign) : 0;
    if (keepsake > 0)
        Award(world, account, Json::List{Json::Dictionary{{"unlock_click_skin"_sym, keepsake}}});
    Json& points = At(At(account.details, "stats"_sym), "multiplayer_points"_sym);
    points = points.To(0.0) + PointsOf(world, campaign);

    Json& record = TrialsRecord(account);
    record.Set("host"_sym, 0);
    if (isWon) {
        Json& highest = At(record, "highest_available_difficulty"_sym);
        highest = std::max(highest.To<std::int64_t>(1), NumberOf(difficulty, "id"_sym) + 1);
    }
    Gain(At(At(record, "difficulty_token_inventory"_sym), "normal"_sym), 1);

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
