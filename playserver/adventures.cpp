/*
 * Takes a party through an adventure: which ones are open, how one begins, whether its objectives
 * are met, and what it pays at the end. BeginAdventure fills the run's values in the party's
 * details, IsObjectiveMet judges them, and EndAdventure pays and then has LeaveAdventure set them
 * back. The order matters, because LeaveAdventure wipes the gold and areas from which the pay is
 * worked out. A "current_adventure_id" of -1 marks a party at home. Heroes belong to the account
 * and name their party by "game_instance_id", so joining and leaving touch both places.
 */
#include "playserver/adventures.h"

#include "base/number.h"
#include "base/text.h"
#include "playserver/details.h"
#include "playserver/events.h"
#include "playserver/favors.h"
#include "playserver/gates.h"
#include "playserver/patrons.h"
#include "playserver/potions.h"
#include "playserver/requirements.h"
#include "playserver/rewards.h"
#include "playserver/trials.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// Judges one condition by the party's own details. A statistic that was never written counts as 0,
// so "no_wipe" holds for a party without any.
bool IsMet(const World& world, const Json& condition, const Party& party)
{
    const auto stat = [&](base::Symbol name) { return party.details["stats"_sym].Read(name, std::int64_t(0)); };
    const std::string kind = condition.Read("condition"_sym, std::string());
    const std::int64_t highest = party.details.Read("highest_area"_sym, std::int64_t(1));
    if (kind == "complete_area") {
        // An area is complete once a higher one was reached: area 50 needs a highest area of 51.
        // The goal noted when the run began can lower this but not raise it: with a noted 40 and a
        // condition of 50, 41 is enough. A goal of 0 means none was noted.
        const std::int64_t goal = NumberOf(party.details, "goal_area"_sym), area = NumberOf(condition, "area"_sym);
        return highest > (goal > 0 ? std::min(goal, area) : area);
    }
    if (kind == "reach_area")
        return highest >= condition.Read("area"_sym, std::int64_t(0));
    if (kind == "no_wipe")
        return stat("wipes_this_reset"_sym) == 0;
    if (kind == "no_escort_deaths")
        return stat("escort_deaths_this_reset"_sym) == 0;
    if (kind == "distractions_clicked")
        return stat("this_reset_distractions_clicked"_sym) >= condition.Read("distractions"_sym, std::int64_t(0));
    // An unknown kind counts as not met, so the party can leave such an adventure but isn't paid
    // for completing it.
    world.WarnOfContent(base::Concat("no adventure can be completed on this server by \"", kind, "\""));
    return false;
}

// From 0, easy, to 3, by the area in which it ends.
std::int64_t DifficultyOf(const Json& objectives)
{
    std::int64_t end = 0;
    for (const Json& objective : Items(objectives))
        end = std::max(end, objective.Read("area"_sym, std::int64_t(0)));
    // Ending in area 50 gives 25 / 30 = 0, area 55 gives 1, 85 gives 2, and from 115 on it is 3.
    // Without an area the quotient is 0 as well, since the division cuts off towards 0.
    return std::clamp<std::int64_t>((end - 25) / 30, 0, 3);
}

std::int64_t PatronOf(const Party& party)
{
    return party.details.Read("current_patron_id"_sym, std::int64_t(0));
}

// The adventure's record for the party's patron under a key like "patron_rewards".
const Json& ForPatron(const Json& adventure, base::Symbol key, const Party& party)
{
    // For patron 2 this is adventure["patron_rewards"]["2"]["1"]. A party without a patron looks
    // under "0".
    return adventure[key][std::string_view(std::to_string(PatronOf(party)))]["1"];
}

// The area that the party has to complete; 0: its adventure ends otherwise.
std::int64_t GoalArea(const Json& adventure, const Party& party)
{
    // The patron's objectives come first because they replace the adventure's own of the same
    // kind, as in IsObjectiveMet.
    for (const Json* const all : {&ForPatron(adventure, "patron_objectives"_sym, party), &adventure["objectives"_sym]})
        for (const Json& one : Items(*all))
            if (one["condition"_sym] == Json("complete_area"))
                return NumberOf(one, "area"_sym);
    return 0;
}

// Adventures that were completed for a patron count only for him. Patron 0: completed without a patron.
bool IsCompletedFor(const Account& account, std::int64_t patron, std::int64_t adventure)
{
    if (!patron)
        return std::ranges::find(account.completed, adventure) != account.completed.end();
    // A patron whom the account has no record of has no completed adventures either.
    const Json* const record = FindRecord(account.details["patrons"_sym], "patron_id"_sym, patron);
    const std::span<const Json> done = record ? (*record)["adventures"_sym].Items() : std::span<const Json>();
    return std::ranges::find(done, Json(adventure)) != done.end();
}

// Whether the adventure was opened by another one that no longer opens it.
bool WasOpenedEarly(const Account& account, const Json& adventure)
{
    const std::int64_t opener = adventure.Read("opened_early_by"_sym, std::int64_t(0));
    return std::ranges::find(account.completedEarly, opener) != account.completedEarly.end();
}

// Resets the statistics of a single run. They are set to 0, since a client keeps the old value of a missing one.
void ClearRun(Json& stats)
{
    // Needed beside the search for "this_reset", which these names don't contain. The statistics
    // must be a dictionary; LeaveAdventure makes sure of it before calling.
    static const std::vector<std::string_view> ofRun
        = {"gold", "gold_gained", "highest_gold_hoarded", "dps", "click_damage"};
    for (auto& [key, value] : *stats.AsDictionary())
        if (key.Text().find("this_reset") != std::string_view::npos
            || std::find(ofRun.begin(), ofRun.end(), key.Text()) != ofRun.end())
            value = 0;
}

// The favor that an adventure earns; 0: none.
std::int64_t FavorOf(const World& world, const Json& adventure)
{
    return NumberOf(
        world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym)), "reset_currency_id"_sym);
}

// What a party begins with. The first areas pay for early heroes only: a late one whom these can't join would stand
// alone for days, however strong he is, so he gets gold to hire company.
std::string FirstGold(const World& world, std::int64_t hero)
{
    // A hero with a base cost of 999 begins with 0, one of 5000 with 500000. No hero means no
    // price and so no gold.
    constexpr double lateFrom = 1000, times = 100;
    const double price = world.definitions.Find("hero", hero).Read("base_cost"_sym, 0.0);
    return base::GeneralText(price < lateFrom ? 0 : price * times);
}

// Adds to an amount in a dictionary by id: {"7": 3}.
void Count(Json& amounts, std::int64_t id, std::int64_t more)
{
    Gain(At(amounts, std::to_string(id)), more);
}

// The open places on the account's maps, under the keys by which a client is told of new ones.
Json OpenPlaces(const World& world, const Account& account)
{
    // EndAdventure calls this before and after paying and compares the two, so both must be built
    // by the same rules and under the same keys.
    Json open;
    // Others open elsewhere, and each piece of news is a box that the player has to close.
    const auto isOnMap = [](const Json& campaign) { return campaign["properties"_sym].Read("has_map"_sym, false); };
    Json::List& campaigns = ListAt(open, "campaigns_unlocked"_sym);
    for (const Json& campaign : Items(world.definitions.Records("campaign")))
        if (isOnMap(campaign) && AreMet(world, account, campaign["requirements"_sym]))
            campaigns.push_back(campaign["id"_sym]);
    Json::List adventures, locations;
    for (const Json& adventure : Items(world.definitions.Records("adventure"))) {
        if (!isOnMap(world.definitions.Find("campaign", adventure.Read("campaign_id"_sym, std::int64_t(0))))
            || !IsAvailable(world, account, adventure))
            continue;
        adventures.push_back(adventure["id"_sym]);
        // Several adventures may share a location, which is listed once. 0 stands for none and is
        // left out.
        if (const Json& location = adventure["location_id"_sym];
            location != Json(0) && !Holds(Items(locations), location))
            locations.push_back(location);
    }
    open.Set("locations_unlocked"_sym, std::move(locations));
    open.Set("adventures_unlocked"_sym, std::move(adventures));
    return open;
}

// Each branch does two things: it changes the account and adds the same to `given`, which the
// client is told. Amounts of the same kind add up, so two rewards of 50 rubies are reported as
// 100.
void GiveReward(const World& world, const Json& reward, Account& account, Json& given)
{
    const std::string kind = reward.Read("reward"_sym, std::string());
    // "count" goes before "amount", and a reward with neither is worth 1.
    const std::int64_t amount = reward.Read(reward.Has("count"_sym) ? "count"_sym : "amount"_sym, std::int64_t(1));
    const std::int64_t patron = reward.Read("patron_id"_sym, std::int64_t(0));
    if (kind == "red_rubies") {
        Gain(At(account.details, "red_rubies"_sym), amount);
        Gain(At(given, "red_rubies"_sym), amount);
    } else if (kind == "chest") {
        const std::int64_t type = reward.Read("chest_type_id"_sym, std::int64_t(0));
        Gain(ChestCount(account, type), amount);
        Count(At(given, "chests"_sym), type, amount);
    } else if (kind == "patron_influence" || kind == "patron_currency") {
        AddToPatron(account, patron, kind == "patron_influence" ? Purse::Influence : Purse::Currency,
            static_cast<double>(amount));
        Count(At(given, kind), patron, amount);
    } else if (kind == "claim_ostvar") {
        // A hero without a record in the account is passed over and not reported.
        const std::int64_t id = reward.Read("ostvar_id"_sym, std::int64_t(0));
        if (Json* hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id)) {
            hero->Set("owned"_sym, 1);
            given.Set("ostvar_id"_sym, id);
        }
    } else if (kind == "instance_unlock") {
        // EndAdventure holds a reference to its party meanwhile. It stays valid because the
        // parties are in a deque and the new one is appended.
        Count(At(given, "game_instance"_sym), AddParty(account).id, 1);
    } else if (kind == "tikkor_core") {
        const std::int64_t id = NumberOf(reward, "core_id"_sym);
        // The result has one entry for the one award passed in. If that entry holds gems, the
        // client is told of rubies instead of a core, so exactly one of the two is reported.
        const Json::List awarded
            = Award(world, account, Json::List{Json::Dictionary{{"unlock_tikkor_core"_sym, Json(id)}}});
        if (const std::int64_t gems = NumberOf(awarded.front(), "award_gems"_sym); gems > 0) // the core was there
            Gain(At(given, "red_rubies"_sym), gems);
        else
            Count(At(given, kind), id, 1);
    } else if (kind != "reset_currency") { // counted with what the gold earned
        world.WarnOfContent(base::Concat("this server can't give the reward \"", kind, "\""));
    }
}

// A patron pays only so much of his currency a week for free play. Returns the reward with the amount that is left.
Json WithinLimit(const World& world, Account& account, const Json& reward)
{
    if (reward["reward"_sym].To<std::string>({}) != "patron_currency")
        return reward;
    const std::int64_t patron = reward.Read("patron_id"_sym, std::int64_t(0));
    const std::int64_t most
        = world.definitions.Find("patron", patron).Read("weekly_free_play_cap"_sym, std::int64_t(0));
    // The amount is booked here, before it is given, so the result must be given exactly once.
    // With a cap of 5000, 4900 already earned and a reward of 250, 100 is left; the next reward
    // that week comes out as 0.
    Json& earned = CountOfWeek(world, account, patron, "free_play");
    const std::int64_t amount
        = std::clamp<std::int64_t>(most - earned.To<std::int64_t>(0), 0, reward.Read("amount"_sym, std::int64_t(0)));
    Gain(earned, amount);
    // Works on a copy, as the reward itself belongs to the adventure's record.
    Json limited = reward;
    limited.Set("amount"_sym, amount);
    return limited;
}

}

void GiveRewards(const World& world, const Json& rewards, Account& account, Json& given)
{
    for (const Json& reward : Items(rewards))
        GiveReward(world, reward, account, given);
}

// Works with logarithms, so the gold may be far beyond what a double can hold. Each time the gold
// grows by `goldGrowth`, the favor grows by `currencyGrowth`. With a first gold of 1000 and
// growths of 10 and 2, 1e5 gold is two steps above the first, which makes 2 * 2 = 4.
double ResetCurrency(const Json& gold, const ResetRates& rates)
{
    const std::string text = base::ToLower(gold.To<std::string>("0"));
    // "2.5e12" splits into 2.5 and 12. Without an "e" the whole text is the digits, and the power
    // of ten is 0.
    const std::size_t e = text.find('e');
    const double digits = base::ParseReal(text.substr(0, e)).value_or(0);
    const double tens = e == std::string::npos ? 0 : base::ParseReal(text.substr(e + 1)).value_or(0);
    // Written as a negation so that NaN is caught as well. The logarithm of 0 would be minus
    // infinity.
    if (!(digits > 0))
        return 0;
    // log(2.5e12) is log(2.5) + 12 * log(10), so the full number is never formed. Gold below the
    // first gives negative steps and, with a growth above 1, rounds down to 0.
    const double logarithm = std::log(digits) + tens * std::log(10.0);
    const double doublings = (logarithm - std::log(rates.first)) / std::log(rates.goldGrowth);
    // A hair above, so that exactly the first gold earns the first unit.
    return std::floor(std::pow(rates.currencyGrowth, doublings) * (1 + 1e-12));
}

// Picks the free hero with the lowest seat whom the party's patron admits. Of two on the same
// seat, the one defined first stays. The result is 0 when nobody is free, which BeginAdventure
// allows for.
std::int64_t FirstHero(const World& world, const Account& account, const Party& party)
{
    const Json& patron = world.definitions.Find("patron", PatronOf(party));
    const Json* first = nullptr;
    const std::int64_t away = HeroOnTheMountain(world, account);
    const auto seat = [](const Json& hero) { return hero.Read("seat_id"_sym, std::int64_t(100)); };
    for (const Json& hero : Items(world.definitions.Records("hero"))) {
        const Json* const own
            = FindRecord(account.details["heroes"_sym], "hero_id"_sym, hero.Read("id"_sym, std::int64_t(0)));
        // 0 or less means at home. A hero who is still marked with this very party is free for it,
        // too.
        const std::int64_t home = own ? own->Read("game_instance_id"_sym, std::int64_t(0)) : 0;
        const bool isFree
            = own && own->Read("owned"_sym, false) && (home <= 0 || home == party.id) && hero["id"_sym] != Json(away);
        if (isFree && (!first || seat(hero) < seat(*first)) && Admits(patron, hero))
            first = &hero;
    }
    return first ? first->Read("id"_sym, std::int64_t(0)) : 0;
}

// Hidden adventures are not even listed as locked: CampaignProgress leaves them out altogether.
bool IsHidden(const World& world, const Account& account, const Json& adventure)
{
    const std::int64_t id = adventure.Read("id"_sym, std::int64_t(0));
    const Json& campaign = world.definitions.Find("campaign", adventure.Read("campaign_id"_sym, std::int64_t(0)));
    return IsOfLockedYear(world, account, id)
        || (campaign["properties"_sym].Read("is_trials"_sym, false) && !IsOfTrialsRole(world, account, id));
}

bool IsAvailable(const World& world, const Account& account, const Json& adventure)
{
    // An unknown adventure comes from the definitions as no dictionary, and must not pass for one
    // without requirements.
    if (!adventure.AsDictionary())
        return false;
    const Json& campaign = world.definitions.Find("campaign", adventure.Read("campaign_id"_sym, std::int64_t(0)));
    const bool isOpen = campaign["properties"_sym].Read("is_trials"_sym, false) // whoever has a role there may go
        || AreMet(world, account, campaign["requirements"_sym]);
    // An early opening stands in for the adventure's own requirements. The campaign must still be
    // open, and what is hidden stays closed.
    return isOpen && (WasOpenedEarly(account, adventure) || AreMet(world, account, adventure["requirements"_sym]))
        && !IsHidden(world, account, adventure);
}

bool IsForPatrons(const Json& adventure)
{
    return !adventure["patron_rewards"_sym].IsNothing();
}

// Names the campaign of the first adventure, in the order of the definitions, that still has a
// party to give. Completing it for a patron doesn't count, as that pays the patron's rewards
// instead. 0 when there is none left.
std::int64_t CampaignForAnotherParty(const World& world, const Account& account)
{
    for (const Json& adventure : Items(world.definitions.Records("adventure"))) {
        const bool givesParty = std::ranges::any_of(Items(adventure["rewards"_sym]),
            [](const Json& reward) { return reward["reward"_sym].To<std::string>({}) == "instance_unlock"; });
        if (givesParty && !IsCompletedFor(account, 0, adventure.Read("id"_sym, std::int64_t(0))))
            return adventure.Read("campaign_id"_sym, std::int64_t(0));
    }
    return 0;
}

// A patron's terms take the place of the adventure's own of the same kind.
bool IsObjectiveMet(const World& world, const Json& adventure, const Party& party)
{
    // If the adventure asks for area 50 and no wipe, and the patron for area 100, then area 100
    // and no wipe are needed; the 50 is dropped.
    const Json::List& ofPatron = Items(ForPatron(adventure, "patron_objectives"_sym, party));
    const auto isReplaced = [&](const Json& one) {
        return std::ranges::any_of(
            ofPatron, [&](const Json& other) { return other["condition"_sym] == one["condition"_sym]; });
    };
    const auto isMet = [&](const Json& one) { return IsMet(world, one, party); };
    // Empty lists count as met. An adventure that isn't found has no objectives, so EndAdventure
    // checks that it exists before it asks.
    return std::ranges::all_of(ofPatron, isMet)
        && std::ranges::all_of(
            Items(adventure["objectives"_sym]), [&](const Json& one) { return isReplaced(one) || isMet(one); });
}

// True for a run that has met the goal noted at its start where today's adventure asks for more. A
// run begun with goal 50 that reached area 51 qualifies when the adventure now asks for 75. With
// equal goals it is false, even if the objectives are met.
bool IsMetByEarlierGoal(const World& world, const Party& party)
{
    const std::int64_t goal = NumberOf(party.details, "goal_area"_sym);
    if (goal <= 0)
        return false;
    const Json adventure = AsPlayed(world, world.definitions.Find("adventure", party.Adventure()), party);
    return goal < GoalArea(adventure, party) && IsObjectiveMet(world, adventure, party);
}

void KeepEarlierGoals(const World& world, Account& account)
{
    for (Party& party : account.parties) {
        // Looks at runs without the key, which BeginAdventure sets on new ones. A goal of 0 is
        // also a noted goal and isn't replaced.
        if (party.Adventure() == -1 || party.details.Has("goal_area"_sym))
            continue;
        // The adventure and the patron must both fit, since a patron may ask for another area. A
        // record without an area of its own gets it from the level of the party's gate.
        for (const Json& earlier : Items(world.hidden.Records("earlier_goal")))
            if (NumberOf(earlier, "adventure_id"_sym) == party.Adventure()
                && NumberOf(earlier, "patron_id"_sym) == PatronOf(party))
                party.details.Set("goal_area"_sym,
                    earlier.Has("area"_sym) ? NumberOf(earlier, "area"_sym)
                                            : GateLevel(earlier, NumberOf(party.details, "time_gate_objective"_sym)));
    }
}

// The campaign whose line-ups are offered, normally the adventure's own. If several changes name
// one, the last wins; a change without an id leaves it as it was.
std::int64_t FormationCampaign(const Json& adventure)
{
    std::int64_t campaign = adventure.Read("campaign_id"_sym, std::int64_t(0));
    for (const Json& change : Items(adventure["game_changes"_sym]))
        if (change["type"_sym].To<std::string>({}) == "formation_saves_campaign_id")
            campaign = change.Read("id"_sym, campaign);
    return campaign;
}

// Expects a party at home: values of an earlier run are overwritten without being paid for.
// Callers check availability beforehand.
void BeginAdventure(const World& world, Account& account, Party& party, const Json& adventure)
{
    Json& run = party.details;
    run.Set("current_adventure_id"_sym, adventure["id"_sym]);
    run.Set("reset_currency_id"_sym, FavorOf(world, adventure));
    run.Set("first_load_on_adventure"_sym, true);
    run.Set("current_area"_sym, 1);
    run.Set("highest_area"_sym, 1);
    // Noted so that a definition that asks for more later doesn't make this run longer: IsMet
    // takes the lower of the two.
    run.Set("goal_area"_sym, GoalArea(AsPlayed(world, adventure, party), party));
    run.Set("click_level"_sym, 0);
    run.Set("adventure_specific_data"_sym, Json::Dictionary());
    run.Set("seconds_behind"_sym, 0);
    At(run, "stats"_sym).Set("last_choose_objective_time"_sym, world.clock.Now());
    // The last save counts as now, so that the time at home isn't taken for time in the run.
    party.saved = world.clock.Now();

    const std::int64_t first = FirstHero(world, account, party);
    run.Set("gold"_sym, FirstGold(world, first));
    // With no free hero there is no record for 0, and the party begins with the formation it has,
    // which LeaveAdventure left empty.
    if (Json* hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, first)) {
        hero->Set("level"_sym, 1);
        hero->Set("game_instance_id"_sym, party.id);
        run.Set("formation"_sym, Json::List{first});
        const Json& seat = world.definitions.Find("hero", first)["seat_id"_sym];
        At(At(run, "hero_in_seats"_sym), seat.To<std::string>("1")) = first; // a save may have put anything there
    }
}

// Brings home parties whose adventure is no longer defined. They get the favor for their gold, but
// no rewards, since there are no objectives left to judge, and the reset isn't counted.
void LeaveLostAdventures(const World& world, Account& account)
{
    for (Party& party : account.parties) {
        if (party.Adventure() == -1)
            continue;
        if (const Json& adventure = world.definitions.Find("adventure", party.Adventure()); !adventure.IsNothing()) {
            // Refreshed while the adventure is still known. Should it vanish later, this number is
            // the one trace of which favor the run was earning.
            party.details.Set("reset_currency_id"_sym, FavorOf(world, adventure));
            continue;
        }
        // Has to come before LeaveAdventure, which sets "gold_gained" to 0.
        EarnFavor(account, NumberOf(party.details, "reset_currency_id"_sym),
            ResetCurrency(party.details["stats"_sym]["gold_gained"_sym]));
        LeaveAdventure(world, account, party);
    }
}

// Pays for the run, met or not, and sends the party home. Callers make sure that the party is on
// an adventure. The gold earns favor in either case; rewards need the objectives. The returned
// details are built before the party leaves, because they show the highest area.
Json EndAdventure(const World& world, Account& account, Party& party)
{
    const Json adventure = AsPlayed(world, world.definitions.Find("adventure", party.Adventure()), party);
    const std::int64_t id = adventure.Read("id"_sym, std::int64_t(0));
    const std::int64_t gateObjective = party.details.Read("time_gate_objective"_sym, std::int64_t(0));
    // A gate run must also pass the gate's own check, on top of the objectives.
    const bool met = adventure.AsDictionary() && IsObjectiveMet(world, adventure, party)
        && (gateObjective == 0 || CanCompleteGateRun(account, party));
    const std::int64_t patron = PatronOf(party);
    // A gate run never counts as a repetition, even if the same adventure was completed before.
    const bool again = gateObjective == 0 && IsCompletedFor(account, patron, id);

    // Taken before anything is paid or marked as completed, or the places that this run opens
    // would look old.
    const Json before = OpenPlaces(world, account);

    // 1. The favor that the run earned.
    const double earned = ResetCurrency(party.details["stats"_sym]["gold_gained"_sym]);
    double bonus = 0; // each time, for patrons too: the client adds it to what it is told
    Json given = Json::Dictionary();
    if (met) {
        // Without a patron, a repetition has rewards of its own. With one, the list stays the
        // same, but on a repetition his currency is cut to the week's limit.
        const Json& rewards = patron ? ForPatron(adventure, "patron_rewards"_sym, party)
                                     : adventure[again ? "repeat_rewards"_sym : "rewards"_sym];
        for (const Json& reward : Items(rewards))
            GiveReward(world, patron && again ? WithinLimit(world, account, reward) : reward, account, given);
        for (const Json& reward : Items(adventure["rewards"_sym]))
            if (reward["reward"_sym].To<std::string>({}) == "reset_currency")
                bonus += reward.Read("amount"_sym, 1.0);
        if (bonus > 0) { // the client takes the amount from beside the key
            given.Set("reset_currency"_sym, 1);
            given.Set("amount"_sym, bonus);
        }
        // A completed gate run goes to the gate alone and doesn't mark the adventure as completed.
        // Otherwise a first completion is noted with the patron, or in the account's own list when
        // there is none, and a repetition isn't noted again.
        if (gateObjective > 0)
            CompleteGateRun(account, party, rewards);
        else if (!again && patron)
            At(GetPatron(account, patron), "adventures"_sym).Append(id);
        else if (!again)
            account.completed.push_back(id);
    }
    // Done for runs that weren't completed too, and while the party still has its areas.
    if (gateObjective > 0)
        NoteGateArea(account, party);
    // The count is raised further down, hence the + 1. It equals the limit for a single reset, so
    // the first pieces come once.
    if (account.Resets() + 1 == resetsBeforeGates)
        GiveFirstPieces(account, given);
    EarnFavor(account, FavorOf(world, adventure), earned + bonus);

    // 2. The details for the player.
    Json details;
    details.Set("adventure_id"_sym, id);
    details.Set("objective_completed"_sym, met);
    // Copied now, since LeaveAdventure sets the area back to 1.
    details.Set("highest_area_unlocked"_sym, party.details["highest_area"_sym]);
    Json& rewards = At(details, "rewards"_sym);
    rewards.Set("reset_currency"_sym, earned);
    rewards.Set("adventure_rewards"_sym, std::move(given));
    Json& unlocks = At(details, "unlocks"_sym) = OpenPlaces(world, account);
    // Keeps what is new: 1 and 2 open before and 1, 2 and 3 after leave 3. Both sides come from
    // OpenPlaces, so each key has its counterpart.
    for (auto& [kind, ids] : *unlocks.AsDictionary())
        std::erase_if(*ids.AsList(), [&](const Json& id) { return Holds(Items(before[kind.Text()]), id); });
    const auto mapOf = [&](const Json& location) {
        return NumberOf(world.definitions.Find("location", location.To<std::int64_t>(0)), "map_id"_sym);
    };
    // The client follows the news from map to map, and ends where the adventure was.
    std::ranges::stable_partition(ListAt(unlocks, "locations_unlocked"_sym),
        [&, here = mapOf(adventure["location_id"_sym])](const Json& id) { return mapOf(id) != here; });

    // 3. Everybody goes home.
    At(At(account.details, "stats"_sym), "resets"_sym) = account.Resets() + 1;
    LeaveAdventure(world, account, party);
    return details;
}

// Sets back the run without paying for it, so whatever it earned must be booked before. Heroes and
// familiars of other parties are left alone. "hero_in_seats" isn't touched here.
void LeaveAdventure(const World& world, Account& account, Party& party)
{
    for (Json& hero : ListAt(account.details, "heroes"_sym)) {
        if (hero.Read("game_instance_id"_sym, std::int64_t(0)) != party.id)
            continue;
        hero.Set("level"_sym, 0);
        hero.Set("game_instance_id"_sym, 0);
        hero.Set("upgrades"_sym, Json::List());
        hero.Set("specialization_choices"_sym, Json::List());
    }
    // A familiar without an assignment reads as party 0 and is passed over.
    for (Json& familiar : ListAt(account.details, "familiars"_sym))
        if (familiar["assignment"_sym].Read("game_instance_id"_sym, std::int64_t(0)) == party.id)
            familiar.Set("assignment"_sym, Json::Dictionary());
    Json& run = party.details;
    run.Set("current_adventure_id"_sym, -1);
    run.Set("time_gate_objective"_sym, 0);
    run.Set("current_area"_sym, 1);
    run.Set("highest_area"_sym, 1);
    run.Set("goal_area"_sym, 0);
    // Gold is kept as text here as in FirstGold, as it can outgrow the number types.
    run.Set("gold"_sym, "0");
    run.Set("click_level"_sym, 0);
    run.Set("seconds_since_reset"_sym, 0);
    run.Set("formation"_sym, Json::List());
    run.Set("adventure_specific_data"_sym, Json::Dictionary());
    // ClearRun needs a dictionary, and a party may have no statistics yet.
    if (run["stats"_sym].AsDictionary())
        ClearRun(At(run, "stats"_sym));
    EndPotions(world, party);
}

// Takes the hero out of the party's formation. It finds the party through the hero's own record,
// so it must be called before that record is given another party. The record itself isn't changed.
void LeaveParty(Account& account, const Json& hero)
{
    Party* const left = account.FindParty(hero.Read("game_instance_id"_sym, std::int64_t(0)));
    if (!left)
        return;
    // The slot is emptied with -1 and not removed, because the position in the list is the place
    // in the formation: [5, 7, 3] without hero 7 becomes [5, -1, 3].
    for (Json& slot : ListAt(left->details, "formation"_sym))
        if (slot == hero["hero_id"_sym])
            slot = -1;
    Json::Dictionary seats = Entries(left->details["hero_in_seats"_sym]);
    for (const auto& [seat, seated] : seats)
        if (seated == hero["hero_id"_sym])
            seats.Remove(seat);
    left->details.Set("hero_in_seats"_sym, std::move(seats));
}

// Goes once through all adventures and sorts those of this campaign into the lists that the client
// shows. Nothing is stored; each answer is worked out anew from the definitions and the account.
Json CampaignProgress(const World& world, const Account& account, const Json& campaign)
{
    const std::int64_t id = campaign.Read("id"_sym, std::int64_t(0));
    Json::List available, locked, completed, locations;
    Json conditions = Json::Dictionary(), difficulties = Json::Dictionary(), availableFor = Json::Dictionary(),
         completedFor = Json::Dictionary(), difficultiesFor = Json::Dictionary();
    for (const Json& adventure : Items(world.definitions.Records("adventure"))) {
        // Hidden adventures are missing from every list, also from the locked ones and the
        // locations.
        if (adventure.Read("campaign_id"_sym, std::int64_t(0)) != id || IsHidden(world, account, adventure))
            continue;
        const Json& adventureId = adventure["id"_sym];
        const bool open = IsAvailable(world, account, adventure);
        if (!open && adventure.Read("repeatable"_sym, std::int64_t(0)) > 0)
            continue; // free play isn't spoken of before the adventure is done
        (open ? available : locked).push_back(adventureId);
        const std::string name = adventureId.To<std::string>({});
        const std::int64_t number = adventureId.To<std::int64_t>(0);
        At(difficulties, name) = DifficultyOf(adventure["objectives"_sym]);
        if (IsCompletedFor(account, 0, number))
            completed.push_back(adventureId);
        for (const Json& patron :
            Items(account.details["patrons"_sym])) { // {"9001": {"1": [1]}}, with his tier at last
            // The id is read as text here because it serves as a key, and as a number below where
            // completions are looked up.
            const std::string who = patron.Read("patron_id"_sym, std::string());
            // Listed for each patron the account has a record of. His own terms aren't checked
            // here.
            if (open && IsForPatrons(adventure))
                At(At(availableFor, name), who) = Json::List{1};
            // A patron's objectives may end in another area, so the same adventure can have a
            // difficulty for him that differs from its own.
            if (const Json& objectives = adventure["patron_objectives"_sym][std::string_view(who)]["1"];
                !objectives.IsNothing())
                At(At(difficultiesFor, who), name) = DifficultyOf(objectives);
            if (IsCompletedFor(account, patron.Read("patron_id"_sym, std::int64_t(0)), number))
                At(At(completedFor, name), who) = Json::List{1};
        }
        const Json& location = adventure["location_id"_sym];
        // A location enters with its first adventure, locked or open, and isn't repeated for the
        // next.
        if (std::find(locations.begin(), locations.end(), location) == locations.end())
            locations.push_back(location);
        Json::List met;
        // One answer per requirement, in the order of the definitions, so that the client can
        // match them up: [true, false] means that the second is missing. An adventure opened early
        // shows all of them as met.
        for (const Json& need : Items(adventure["requirements"_sym]))
            met.push_back(WasOpenedEarly(account, adventure) || IsMet(world, account, need));
        At(conditions, name) = std::move(met);
    }
    Json::List campaignConditions;
    for (const Json& need : Items(campaign["requirements"_sym]))
        campaignConditions.push_back(IsMet(world, account, need));
    Json progress;
    progress.Set("campaign_id"_sym, id);
    progress.Set("locked"_sym, !AreMet(world, account, campaign["requirements"_sym]));
    progress.Set("campaign_conditions"_sym, std::move(campaignConditions));
    progress.Set("visible_location_ids"_sym, std::move(locations));
    progress.Set("available_adventure_ids"_sym, std::move(available));
    progress.Set("locked_adventure_ids"_sym, std::move(locked));
    progress.Set("completed_adventure_ids"_sym, std::move(completed));
    progress.Set("adventure_difficulties"_sym, std::move(difficulties));
    progress.Set("patron_adventure_difficulties"_sym, std::move(difficultiesFor));
    progress.Set("adventure_conditions"_sym, std::move(conditions));
    progress.Set("available_patron_adventure_ids"_sym, std::move(availableFor));
    progress.Set("completed_patron_adventure_ids"_sym, std::move(completedFor));
    return progress;
}

}
