/*
 * Repeats a party's adventure and sums up what came of it. RestartAdventure copies the party's and
 * the account's details, then pays, ends and begins in a loop, and at last compares the account
 * with its copy to find favor and gains. PayFor decides before each round whether there is
 * another. The actions for the client are written once, for all rounds together.
 */
#include "playserver/restarts.h"

#include "playserver/adventures.h"
#include "playserver/events.h"
#include "playserver/favors.h"
#include "playserver/history.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// Adds the heroes of the party: {"1001": {"instance_id": 1, "level": 7}}
void AddHeroes(const Account& account, const Party& party, bool went, Json& heroes)
{
    // Called twice for the same dictionary. The first call, with "went", notes all who were in the
    // party as gone, with instance 0 and level 0; the second overwrites those who are in it after
    // the restarts. If 1001 is back and 1002 isn't, 1002 keeps the zeros.
    for (const Json& hero : Items(account.details["heroes"_sym]))
        if (hero.Read("game_instance_id"_sym, std::int64_t(0)) == party.id) {
            Json& told = At(heroes, hero.Read("hero_id"_sym, std::string()));
            told.Set("instance_id"_sym, went ? 0 : party.id);
            told.Set("level"_sym, went ? Json(0) : hero["level"_sym]);
        }
}

Json::List FamiliarsOf(const Account& account, const Party& party)
{
    Json::List ids;
    for (const Json& familiar : Items(account.details["familiars"_sym]))
        if (familiar["assignment"_sym].Read("game_instance_id"_sym, std::int64_t(0)) == party.id)
            ids.push_back(familiar["familiar_id"_sym]);
    return ids;
}

void TellAmounts(const Json& adventure, const Restarts& done, Json::List& actions)
{
    // The result refers to the newest action, so it is filled before the next one is added.
    const auto tell = [&actions](std::string_view name) -> Json& {
        Json& action = actions.emplace_back();
        action.Set("action"_sym, name);
        return action;
    };
    for (const Json& cost : Items(adventure["costs"_sym]))
        if (const std::int64_t price = cost.Read("amount"_sym, std::int64_t(0)); price > 0) {
            Json& paid = tell("remove_event_tokens");
            paid.Set("event_id"_sym, cost["event_id"_sym]);
            // One action covers all rounds: a price of 50 and 3 restarts tell of 150.
            paid.Set("removed"_sym, price * done.count);
        }
    for (const auto& [chest, change] : Entries(done.gains["chest_changes"_sym])) {
        Json& won = tell("update_chest_count");
        won.Set("chest_type_id"_sym, Json(chest.Text()).To<std::int64_t>(0));
        // The count after the change, not the difference; the gems below are a new total, too.
        won.Set("count"_sym, change["after"_sym]);
    }
    if (done.gains["total_red_rubies"_sym] != done.gains["red_rubies_before"_sym])
        tell("set_gems").Set("gems"_sym, done.gains["total_red_rubies"_sym]);
}

}

bool PayFor(const World& world, Account& account, const Json& adventure)
{
    const auto price = [](const Json& cost) { return cost.Read("amount"_sym, std::int64_t(0)); };
    const auto tokens = [&](const Json& cost) -> Json& { // adventures cost tokens, if anything
        return EventTokens(world, account, cost.Read("event_id"_sym, std::int64_t(0)));
    };
    const Json::List& costs = Items(adventure["costs"_sym]);
    // All costs are compared before the loop below takes something, so a refusal leaves the tokens
    // as they were. An adventure without costs passes.
    if (std::ranges::any_of(costs, [&](const Json& cost) { return tokens(cost).To<std::int64_t>(0) < price(cost); }))
        return false;
    for (const Json& cost : costs)
        Gain(tokens(cost), -price(cost));
    return true;
}

void CountRestarts(Party& party, std::int64_t more)
{
    Gain(At(At(party.details, "auto_reset_stats"_sym), "resets_since_last_manual"_sym), more);
}

Restarts RestartAdventure(const World& world, Account& account, Party& party, std::int64_t times, Json::List& actions)
{
    Restarts done;
    const Json& adventure = world.definitions.Find("adventure", party.Adventure());
    // A count of 0 and no actions tell the caller that nothing was begun again.
    if (adventure.Read("repeatable"_sym, std::int64_t(0)) == 0)
        return done;
    // Copies, as the loop changes both: "run" is put back for each round, and "before" is what
    // gains and history are measured against.
    const Json run = party.details, before = account.details;
    Json heroes = Json::Dictionary();
    AddHeroes(account, party, true, heroes);
    // Listed before the first round, so it names those who were assigned at the start.
    Json::List familiars = FamiliarsOf(account, party);
    const Json& campaign = world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym));
    const auto earned = [&] { // the adventure's own favor counts, too
        // The account may have no purse for this favor until some is earned; that counts as 0.
        const Json* const purse = FindPurse(account, NumberOf(campaign, "reset_currency_id"_sym));
        return purse ? purse->Read("total_earned"_sym, 0.0) : 0;
    };
    const double favorBefore = earned();
    // The count is tested first, so nothing is paid beyond the last round. Asked for 5 with tokens
    // for 3, it makes 3.
    while (done.count < times && PayFor(world, account, adventure)) {
        // BeginAdventure has left a fresh run here, so the finished one is put back for
        // EndAdventure to reward again.
        party.details = run;
        done.details = EndAdventure(world, account, party);
        ++done.count;
        BeginAdventure(world, account, party, adventure);
    }
    if (done.count == 0)
        return done;
    done.favor = earned() - favorBefore;
    // Counted after the loop, because each round puts the old details back and would lose a number
    // added on the way.
    CountRestarts(party, done.count);
    NoteReset(world, account, before, party.id);
    done.gains = GainsSince(before, account.details);
    TellAmounts(adventure, done, actions);
    AddHeroes(account, party, false, heroes);
    Json& home = actions.emplace_back();
    home.Set("action"_sym, "offline_reset_heroes");
    home.Set("heroes"_sym, std::move(heroes));
    if (!familiars.empty()) {
        Json& free = actions.emplace_back();
        free.Set("action"_sym, "offline_reset_familiars");
        free.Set("familiar_ids"_sym, std::move(familiars));
    }
    return done;
}

}
