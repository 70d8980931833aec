/*
 * Runs the time gates of an account: opening and paying, the three objectives and free play behind
 * them, closing, and what a client is told. The account's "time_gates" holds one "open" gate and a
 * list of "closed" ones that may still matter to parties inside or to a corrected clock. Parties
 * refer to a gate by the number it got at opening, so a run can be finished after its gate has
 * closed. A gate whose time is over stays in "open" until CloseGate moves it, so CurrentGate,
 * which looks at the clock, tells whether one can be used.
 */
#include "playserver/gates.h"

#include "playserver/amounts.h"
#include "playserver/details.h"
#include "playserver/item_levels.h"
#include "playserver/rounds.h"
#include "playserver/shop.h"
#include "playserver/visit.h"

#include "base/text.h"

namespace playserver
{

namespace
{

constexpr std::int64_t pieces = 6, openFor = 3 * secondsInDay;

const Json& RecordOf(const Account& account)
{
    return account.details["time_gates"_sym];
}

const Json& OpenOne(const Account& account)
{
    return RecordOf(account)["open"_sym];
}

Json FreeGates()
{
    Json when;
    when.Set("from"_sym, 4); // from Friday on
    when.Set("days"_sym, 3);
    return when;
}

bool CanOpenForNothing(const World& world, const Account& account)
{
    // One gate is free in each round. OpenGate notes the number of the round in which it was used,
    // and -1 stands for an account that has never used one.
    const Round round = FindRound(FreeGates(), world.clock.Now());
    return round.IsOn(world.clock.Now()) && RecordOf(account).Read("free_round"_sym, std::int64_t(-1)) != round.number;
}

const Json& GateOf(const World& world, std::int64_t hero)
{
    static const Json none;
    const Json* const gate = FindRecord(world.hidden.Records("time_gate"), "valdrun_id"_sym, hero);
    return gate ? *gate : none;
}

// The history of a hero's gates, as the collections read it.
Json& HistoryOf(Account& account, std::int64_t hero)
{
    // Each hero's entry has "c", how often the gate was opened, "a", the highest area reached, and
    // "g" and "s", the gold and silver chests won. OpenGate and CompleteGateRun fill them.
    return At(At(At(account.details, "time_gates"_sym), "history"_sym), std::to_string(hero));
}

void Add(Json& record, base::Symbol key, std::int64_t more)
{
    record.Set(key, NumberOf(record, key) + more);
}

// Whether the reward of each objective was claimed.
Json::List Claimed(const Json& gate)
{
    Json::List claimed = Items(gate["rewards_claimed"_sym]);
    // The result has exactly three entries, with false for those missing in the record, so callers
    // may index it with objective - 1 for objectives 1 to 3.
    claimed.resize(3, false);
    return claimed;
}

bool IsThrough(const Party& party, const Json& gate)
{
    // The number tells two gates of the same hero apart. A party that went home, or that has
    // objective 0, is through no gate.
    return party.Adventure() != -1 && NumberOf(party.details, "time_gate_objective"_sym) > 0
        && NumberOf(party.details, "time_gate_number"_sym) == NumberOf(gate, "number"_sym);
}

// The third objective, with the area that this gate asks for.
Json VariantOf(const Json& gate, std::int64_t area)
{
    Json variant = gate["variant"_sym];
    // The definition's own text fits its own third level, so it is replaced only when the run asks
    // for another area.
    if (area != GateLevel(gate, 3))
        variant.Set("objectives_text"_sym, base::Concat("Complete area ", area));
    return variant;
}

// The gate through which the party went, which may have closed since. Nothing once it is forgotten.
Json* GateOfRun(Account& account, const Party& party)
{
    Json& record = At(account.details, "time_gates"_sym);
    // Looks at the open gate first and then at the closed ones. The pointer leads into the
    // account, so callers can write their results through it.
    if (Json& open = At(record, "open"_sym); open.AsDictionary() && IsThrough(party, open))
        return &open;
    Json::List& closed = ListAt(record, "closed"_sym);
    const auto gate = std::ranges::find_if(closed, [&](const Json& one) { return IsThrough(party, one); });
    return gate == closed.end() ? nullptr : &*gate;
}

}

void GiveFirstPieces(Account& account, Json& given)
{
    constexpr std::int64_t pieceGraphic = 3378;
    // As many as opening one gate costs.
    Gain(At(At(account.details, "time_gates"_sym), "time_gate_key_pieces"_sym), pieces);
    Json& told = At(given, "generic"_sym);
    told.Set("name"_sym, base::Concat("x", pieces, " Time Gate Pieces")); // all that is shown
    told.Set("amount"_sym, pieces);
    told.Set("graphic_id"_sym, pieceGraphic);
}

const Json& CurrentGate(const World& world, const Account& account)
{
    static const Json none;
    const Json& open = OpenOne(account);
    // Gives the world's definition of the gate, not the account's record of it; what belongs to
    // this opening has to be read from OpenOne. It is nothing from the second at which the gate
    // closes, even if the record is still there.
    return NumberOf(open, "closes_at"_sym) > world.clock.Now() ? GateOf(world, NumberOf(open, "valdrun_id"_sym)) : none;
}

std::int64_t SecondsUntilGateCloses(const World& world, const Account& account)
{
    return std::max<std::int64_t>(NumberOf(OpenOne(account), "closes_at"_sym) - world.clock.Now(), 0);
}

void OpenGate(const World& world, Account& account, std::int64_t hero)
{
    // A hero without a gate is refused in the same way as a second gate while one is still open.
    if (GateOf(world, hero).IsNothing() || !CurrentGate(world, account).IsNothing())
        throw Denial("This gate can't be opened now");
    // Decided before the record changes: once "free_round" is set below, the same question would
    // be answered with no.
    const bool isFree = CanOpenForNothing(world, account);
    if (!isFree) {
        Json price;
        price.Set("time_gate_key_fragments"_sym, pieces);
        Pay(world, account, price);
    }
    CloseGate(world, account); // the one before, whose time is over
    Json& record = At(account.details, "time_gates"_sym);
    if (isFree)
        record.Set("free_round"_sym, FindRound(FreeGates(), world.clock.Now()).number);
    // The counter only grows and gives the gate its number, which parties carry with them.
    Add(record, "opened"_sym, 1);
    Json open;
    open.Set("number"_sym, record["opened"_sym]);
    open.Set("valdrun_id"_sym, hero);
    open.Set("objective_levels"_sym, GateOf(world, hero)["objective_levels"_sym]); // a new version may have others
    open.Set("closes_at"_sym, world.clock.Now() + openFor);
    // Remembers that the clock stood behind an earlier time at the opening. CorrectGateTime uses
    // it when that time is reached again.
    if (const std::int64_t later = TimeBeforeClockWentBack(world, account))
        open.Set("opened_before"_sym, later);
    record.Set("open"_sym, std::move(open));
    Add(HistoryOf(account, hero), "c"_sym, 1);
    Json::List& recent = ListAt(record, "recent"_sym); // the latest last
    // Removed before it is added, so a hero is listed once and at the end: with [3, 7, 9], opening
    // 7 gives [3, 9, 7].
    std::erase(recent, Json(hero));
    recent.emplace_back(hero);
}

namespace
{

// Opens the last gate again if it closed only because the clock was ahead. Takes back the pieces that came in place of
// its rewards.
void OpenAgain(const World& world, Account& account)
{
    Json& record = At(account.details, "time_gates"_sym);
    Json::List& closed = RecordsAt(record, "closed"_sym);
    const std::int64_t now = world.clock.Now();
    // A gate that is open now takes precedence. Only the last closed one is considered, which is
    // why ConsoleForClosedGates keeps it.
    if (OpenOne(account).AsDictionary() || closed.empty())
        return;
    const std::int64_t closedAt = NumberOf(closed.back(), "closed_at"_sym),
                       end = NumberOf(closed.back(), "closes_at"_sym);
    // With an end at 1000, a gate closed at 1200 ran out by the clock, and if it is only 800 now,
    // it opens again. One that was closed at 600 was closed on purpose and stays so.
    if (now >= end || closedAt < end) // or the player has closed it
        return;
    Json gate = std::move(closed.back());
    closed.pop_back();
    Json::List claimed = Claimed(gate);
    for (const Json& objective : Items(gate["consoled"_sym])) {
        // Objectives count from 1, the list from 0. Only those that were replaced by a piece
        // become claimable again; rewards that were really claimed stay claimed.
        claimed[static_cast<std::size_t>(objective.To<std::int64_t>(1) - 1)] = false;
        Json& held = At(record, "time_gate_key_pieces"_sym);
        // Stops at 0, because the player may have spent the pieces in the meantime.
        held = std::max<std::int64_t>(0, held.To<std::int64_t>(0) - 1);
    }
    gate.Set("rewards_claimed"_sym, std::move(claimed));
    // Emptied, so that the next closing can note its own objectives and a later reopening doesn't
    // take pieces back twice.
    gate.Set("consoled"_sym, Json::List());
    record.Set("open"_sym, std::move(gate));
}

}

void CorrectGateTime(const World& world, Account& account)
{
    // Comes first, so that a gate that opens again has its time corrected too.
    OpenAgain(world, account);
    if (!OpenOne(account).AsDictionary())
        return;
    Json& open = At(At(account.details, "time_gates"_sym), "open"_sym);
    // No gate may stay open longer than a new one would, which is three days from now.
    const std::int64_t now = world.clock.Now(), latest = now + openFor, closes = NumberOf(open, "closes_at"_sym);
    if (const std::int64_t later = NumberOf(open, "opened_before"_sym); later > 0 && now >= later) {
        // The clock was behind when the gate was opened. Nobody knows how long ago that was.
        open.Set("closes_at"_sym, latest);
        for (const base::Symbol key : {"opened_before"_sym, "first_closes_at"_sym})
            open.AsDictionary()->Remove(key);
    } else if (closes > latest) {
        // Either the clock was ahead when the gate was opened, or it is behind now. Then the first time holds again
        // later.
        if (!open.Has("first_closes_at"_sym))
            open.Set("first_closes_at"_sym, closes);
        // The first time is noted only once, so repeated cuts don't lose it. On day 10, a gate
        // that closes on day 20 is cut to day 13, and 20 is remembered.
        open.Set("closes_at"_sym, latest);
    } else if (const std::int64_t first = NumberOf(open, "first_closes_at"_sym); first > 0 && first <= latest) {
        // The remembered time returns as soon as it is no more than three days away: one of day 20
        // holds again from day 17 on.
        open.Set("closes_at"_sym, first);
        open.AsDictionary()->Remove("first_closes_at"_sym);
    }
}

void KeepEarlierLevels(const World& world, Account& account)
{
    const Json& open = OpenOne(account);
    // A gate that was opened with its levels keeps them. This is for records that have none.
    if (!open.AsDictionary() || open.Has("objective_levels"_sym))
        return;
    // The record knows only the hero, while the earlier goals are listed by adventure, so the
    // gate's definition links the two.
    const std::int64_t adventure = NumberOf(GateOf(world, NumberOf(open, "valdrun_id"_sym)), "adventure_id"_sym);
    if (const Json* const earlier = FindRecord(world.hidden.Records("earlier_goal"), "adventure_id"_sym, adventure))
        At(At(account.details, "time_gates"_sym), "open"_sym)
            .Set("objective_levels"_sym, (*earlier)["objective_levels"_sym]);
}

std::int64_t GateLevel(const Json& gate, std::int64_t objective)
{
    constexpr std::int64_t unknown = 50;
    const Json::List& levels = Items(gate["objective_levels"_sym]);
    if (levels.empty())
        return unknown;
    // An objective without a level of its own falls back to the first: with [50, 125], objective 2
    // gives 125 and objective 3 gives 50. An empty list gives 50 for any.
    const bool hasOwn = objective >= 1 && objective <= std::ssize(levels);
    return levels[hasOwn ? static_cast<std::size_t>(objective - 1) : 0].To(unknown);
}

void CloseGate(const World& world, Account& account)
{
    Json& record = At(account.details, "time_gates"_sym);
    // Takes the gate out and leaves "open" empty in one step. Without a gate nothing is added to
    // the closed ones, so this can be called at any time. Pieces for unclaimed rewards are left to
    // ConsoleForClosedGates.
    if (Json open = std::exchange(At(record, "open"_sym), Json()); open.AsDictionary()) {
        open.Set("closed_at"_sym, world.clock.Now());
        ListAt(record, "closed"_sym).push_back(std::move(open));
    }
}

Json::List ConsoleForClosedGates(const World& world, Account& account)
{
    // A gate that ran out is moved first, so that the loop below finds it among the closed ones.
    if (CurrentGate(world, account).IsNothing())
        CloseGate(world, account);
    // A party that is still inside can complete its objective and get the real reward, so no piece
    // is given for that one yet.
    const auto isUnderWay = [&](const Json& gate, std::int64_t objective) {
        return std::ranges::any_of(account.parties, [&](const Party& party) {
            return IsThrough(party, gate) && NumberOf(party.details, "time_gate_objective"_sym) == objective;
        });
    };
    const auto isEmpty = [&](const Json& gate) {
        return std::ranges::none_of(account.parties, [&](const Party& party) { return IsThrough(party, gate); });
    };
    std::int64_t consolation = 0;
    Json::List& closed = RecordsAt(At(account.details, "time_gates"_sym), "closed"_sym);
    for (Json& gate : closed) {
        Json::List claimed = Claimed(gate);
        std::int64_t objective = 0;
        for (Json& one : claimed)
            if (!isUnderWay(gate, ++objective) && one != Json(true)) {
                // Marking it as claimed keeps a later call from paying again, and keeps a later
                // run from also taking the reward. If the first objective is claimed and a party
                // still walks for the second, only the third brings a piece now.
                one = true;
                // OpenAgain needs to know which claims were made here and not by the player.
                At(gate, "consoled"_sym).Append(objective);
                ++consolation;
            }
        gate.Set("rewards_claimed"_sym, std::move(claimed));
    }
    // Gates are forgotten once no party is through them. The check for an empty list is needed
    // because end() - 1 doesn't exist there.
    if (!closed.empty()) // the last one may open again
        closed.erase(std::remove_if(closed.begin(), closed.end() - 1, isEmpty), closed.end() - 1);
    if (consolation == 0)
        return {};
    Add(At(account.details, "time_gates"_sym), "time_gate_key_pieces"_sym, consolation);
    return {Json::Dictionary{{"action"_sym, "give_time_gate_key_fragments"}, {"count"_sym, Json(consolation)}}};
}

void EnterGate(const Account& account, Party& party, std::int64_t objective)
{
    party.details.Set("time_gate_objective"_sym, objective);
    // Number and goal are copied to the party, so the run keeps them when the gate closes or
    // another one opens. Objective 0 ends the tie: the goal becomes 0 and IsThrough no longer
    // holds.
    party.details.Set("time_gate_number"_sym, NumberOf(OpenOne(account), "number"_sym));
    party.details.Set("goal_area"_sym, objective > 0 ? GateLevel(OpenOne(account), objective) : 0);
}

bool IsBehindGate(const World& world, const Json& adventure)
{
    // The -1 for an adventure without an id is meant to match no gate.
    return FindRecord(
        world.hidden.Records("time_gate"), "adventure_id"_sym, adventure.Read("id"_sym, std::int64_t(-1)));
}

Json AsPlayed(const World& world, const Json& adventure, const Party& party)
{
    const Json* const gate
        = FindRecord(world.hidden.Records("time_gate"), "adventure_id"_sym, NumberOf(adventure, "id"_sym));
    if (!gate)
        return adventure;
    // A party without an objective, as when the adventure is just looked up, sees the first one.
    const std::int64_t objective
        = std::clamp<std::int64_t>(NumberOf(party.details, "time_gate_objective"_sym), 1, freePlay);
    const auto index = static_cast<std::size_t>(objective - 1);
    const Json::List& rewards = Items((*gate)["rewards"_sym]);
    Json played = adventure;
    played.Set("rewards"_sym, index < rewards.size() ? rewards[index] : Json(Json::List()));
    const std::int64_t ownGoal = NumberOf(party.details, "goal_area"_sym);
    // The goal that the party took with it counts before the definition's level, so a run isn't
    // changed under way when the definition is.
    const std::int64_t area = ownGoal > 0 ? ownGoal : GateLevel(*gate, objective);
    Json goal;
    goal.Set("condition"_sym, "complete_area");
    goal.Set("area"_sym, area);
    played.Set("objectives"_sym, Json::List{std::move(goal)});
    played.Set("repeatable"_sym, objective == freePlay ? 1 : 0);
    if (objective != 3)
        return played;
    const Json variant = VariantOf(*gate, area);
    // Not its name: the client would also show that as the gate's.
    for (const base::Symbol key : {"objectives_text"_sym, "restrictions_text"_sym})
        if (variant.Has(key))
            played.Set(key, variant[key]);
    // Added to the adventure's own changes, which stay in force. Only the third objective gets
    // this far.
    std::ranges::copy(Items(variant["game_changes"_sym]), std::back_inserter(ListAt(played, "game_changes"_sym)));
    return played;
}

bool IsGateObjectiveOpen(const World& world, const Account& account, std::int64_t objective)
{
    if (CurrentGate(world, account).IsNothing() || objective < 1 || objective > freePlay)
        return false;
    const Json::List claimed = Claimed(OpenOne(account));
    // The first objective opens everything else. After it, the second and third can be done in
    // either order, each once, and free play as often as wanted.
    const bool isFirstDone = claimed.front() == Json(true);
    if (objective == freePlay)
        return isFirstDone;
    return (objective == 1 || isFirstDone) && claimed[static_cast<std::size_t>(objective - 1)] != Json(true);
}

bool CanCompleteGateRun(Account& account, const Party& party)
{
    const Json* const gate = GateOfRun(account, party);
    const std::int64_t objective = NumberOf(party.details, "time_gate_objective"_sym);
    // A gate that was found implies an objective of at least 1, since IsThrough asks for that.
    // Free play is tested first, because it has no entry in the list of claims.
    return gate && (objective == freePlay || Claimed(*gate)[static_cast<std::size_t>(objective - 1)] != Json(true));
}

void CompleteGateRun(Account& account, const Party& party, const Json& rewards)
{
    constexpr std::int64_t silverChest = 1, goldChest = 2;
    Json* const gate = GateOfRun(account, party);
    if (!gate)
        return;
    // Free play claims nothing, but still counts for the history below.
    if (const std::int64_t objective = NumberOf(party.details, "time_gate_objective"_sym); objective < freePlay) {
        Json::List claimed = Claimed(*gate);
        claimed[static_cast<std::size_t>(objective - 1)] = true;
        gate->Set("rewards_claimed"_sym, std::move(claimed));
    }
    Json& history = HistoryOf(account, NumberOf(*gate, "valdrun_id"_sym));
    // A record over all gates of this hero, so a run that got less far doesn't lower it.
    history.Set("a"_sym, std::max(NumberOf(history, "a"_sym), NumberOf(party.details, "highest_area"_sym)));
    for (const Json& reward : Items(rewards)) {
        const std::int64_t type = NumberOf(reward, "chest_type_id"_sym);
        if (type == silverChest || type == goldChest)
            Add(history, type == goldChest ? "g"_sym : "s"_sym, reward.Read("count"_sym, std::int64_t(1)));
    }
}

void NoteGateArea(Account& account, const Party& party)
{
    // Kept in the gate, because the party's own value no longer counts once it has left. TellGates
    // takes the highest of this and of the parties still inside.
    if (Json* const gate = GateOfRun(account, party))
        gate->Set("highest_area"_sym,
            std::max(NumberOf(*gate, "highest_area"_sym), NumberOf(party.details, "highest_area"_sym)));
}

const Json& GateHistory(const Account& account)
{
    return RecordOf(account)["history"_sym];
}

namespace
{

const Json& ChestOf(const World& world, std::int64_t hero)
{
    const Json& properties = world.definitions.Find("hero", hero)["properties"_sym];
    return world.definitions.Find("chest_type", NumberOf(properties, "gold_chest_type_id"_sym));
}

}

void TellGates(const World& world, const Account& account, Json& answer)
{
    const std::int64_t now = world.clock.Now();
    const Round free = FindRound(FreeGates(), now);
    const bool isFree = CanOpenForNothing(world, account);
    Json told;
    told.Set("time_gate_key_pieces"_sym, NumberOf(RecordOf(account), "time_gate_key_pieces"_sym));
    told.Set("time_gate_campaign_id"_sym, 17);
    told.Set("time_gate_reset_currency_id"_sym, 17);

    Json available;
    // Exactly one of the two can be above 0. If the free gate of the running round is used up, the
    // countdown leads to the next round and not to the end of this one.
    available.Set("time_to_free_gate"_sym, isFree ? 0 : free.next - now);
    available.Set("time_to_free_ends"_sym, isFree ? free.end - now : 0);
    Json::List& gates = ListAt(available, "available_valdruns"_sym);
    for (const Json& gate : Items(world.hidden.Records("time_gate"))) {
        // A copy of the definition, to which the price and the hero's average item level are added
        // for this account.
        Json& one = gates.emplace_back(gate);
        one.Set("cost"_sym, isFree ? 0 : pieces);
        At(one, "sort_stats"_sym).Set("ilvl"_sym, AverageItemLevel(account, NumberOf(one, "valdrun_id"_sym)));
        one.Set("rewards_claimed"_sym, Json::List{false, false, false});
    }
    told.Set("time_gate_available"_sym, std::move(available));
    Json& recent = At(told, "recent_valdruns"_sym) = Json::Dictionary();
    for (const Json& hero : Items(RecordOf(account)["recent"_sym]))
        if (IsChestInShop(world, account, ChestOf(world, hero.To<std::int64_t>(0)))) // the client leads there
            recent.Set(std::string_view(hero.To<std::string>({})), 1);

    if (const Json& gate = CurrentGate(world, account); !gate.IsNothing()) {
        // Starts from the definition and then puts over it what the account's own record says
        // about this opening.
        Json open = gate;
        open.Set("time_to_close"_sym, NumberOf(OpenOne(account), "closes_at"_sym) - now);
        open.Set("rewards_claimed"_sym, Claimed(OpenOne(account)));
        if (const Json& levels = OpenOne(account)["objective_levels"_sym]; levels.AsList())
            open.Set("objective_levels"_sym, levels);
        // Has to follow the levels set above: GateLevel reads the third one from the merged gate,
        // and VariantOf changes the text if it differs from the definition's.
        open.Set("variant_adventure_details"_sym, VariantOf(gate, GateLevel(open, 3)));
        std::int64_t highest = NumberOf(OpenOne(account), "highest_area"_sym);
        Json& objectives = At(open, "current_objective_by_instance"_sym) = Json::Dictionary();
        for (const Party& party : account.parties)
            if (IsThrough(party, OpenOne(account))) {
                // A party under way may be further than what was last noted in the gate.
                highest = std::max(highest, NumberOf(party.details, "highest_area"_sym));
                At(objectives, std::to_string(party.id)) = NumberOf(party.details, "time_gate_objective"_sym);
            }
        open.Set("highest_area_unlocked"_sym, highest);
        told.Set("time_gate_open"_sym, std::move(open));
    }
    answer.Set("time_gates"_sym, std::move(told));
    answer.Set("time_gates_enabled"_sym, account.Resets() >= resetsBeforeGates);
}

}
