/*
 * Plays an account's adventure in a real battle and then shops with what it earned. Walk writes
 * the account out for a BattleRunner, fights, and saves heroes, gold, areas and stats back into
 * the same Account; GoHome later ends the adventure from those records. The functions share that
 * Account and change it in place, while Ask goes through a Visit and takes over its changes only
 * when the handler returns normally.
 */
#include "tests/support/battle/account_walk.h"

#include "base/singleton.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "playserver/adventures.h"
#include "playserver/calls.h"
#include "playserver/details.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"

#include <map>

using namespace playserver;

bool Ask(World& world, Account& account, std::string_view call, std::string_view form)
{
    Request request;
    request.Read(form);
    Visit visit(request, world, &account);
    try {
        FindCall(call)->handler(visit);
    } catch (const Denial&) {
        return false;
    } catch (const Refusal&) {
        return false;
    }
    // A denied or refused call has returned before this. One that has no changes to hand over
    // leaves the account as it is and still gives true.
    if (auto changed = visit.TakeChanges())
        account = *std::move(changed);
    return true;
}

// --- Shopping

std::int32_t SpendGems(World& world, Account& account)
{
    // The answer is not looked at: a patron who is denied doesn't keep the next one from being
    // asked for.
    for (const Json& patron : Items(world.definitions.Records("patron")))
        Ask(world, account, "unlockpatron", base::Concat("patron_id=", NumberOf(patron, "id"_sym)));
    // The same perk is asked for until the server says no, so it goes as far as it can before the
    // next one gets a turn.
    for (const Json& perk : Items(world.definitions.Records("patron_perk")))
        while (Ask(world, account, "purchasepatronperk", base::Concat("patron_perk_id=", NumberOf(perk, "id"_sym)))) { }
    constexpr double forPatrons = 300; // the dearest costs as much
    // With 350 rubies one more chest is asked for, with 349 none. A refusal ends the loop too, so
    // it can't go on for ever over a purchase that fails.
    while (account.details.Read("red_rubies"_sym, 0.0) >= forPatrons + 50
        && Ask(world, account, "buysoftcurrencychest", "chest_type_id=1&count=1")) { }
    std::int32_t opened = 0;
    for (const Json& type : Items(world.definitions.Records("chest_type")))
        for (const std::int64_t id = NumberOf(type, "id"_sym); ChestCount(account, id).To<std::int64_t>(0) > 0;
            ++opened) {
            // Without this the loop would not end. The count is read anew each round, so chests
            // that come out of a chest are opened as well, if they are of this type or a later
            // one.
            Gain(ChestCount(account, id), -1);
            OpenChest(world, account, type, 0);
        }
    return opened;
}

namespace
{

// Favor helps unspent, too: no blessing may cost more than a tenth of the purse, but for the first few.
void BuyBlessings(World& world, Account& account, std::int64_t currency)
{
    // With 50 favor a blessing for 8 is kept, though a tenth would be 5. With 500 one for 50 is
    // kept, and one for 51 is given back.
    constexpr double always = 10;
    // Looks into `account` by reference, so after a swap it tells what is left. The account must
    // have a record of this currency.
    const auto held = [&] {
        return FindRecord(account.details["reset_currencies"_sym], "currency_id"_sym, currency)
            ->Read("current_amount"_sym, 0.0);
    };
    // After each purchase the list is gone through from its start, since the purse and so the
    // tenth have shrunk. A round that keeps nothing is the last.
    for (bool bought = true; bought;) {
        bought = false;
        for (const Json& blessing : Items(world.definitions.Records("reset_upgrade"))) {
            // The purchase is tried on a copy: the server sets the price, and it shows only in
            // what the purse has lost.
            Account after = account;
            const double before = held();
            if (!Ask(world, after, "purchaseresetupgrade",
                    base::Concat("reset_upgrade_ids=[", NumberOf(blessing, "id"_sym), "]")))
                continue;
            std::swap(account, after);
            // Here `account` is the one with the blessing and `after` the one without. If the
            // price was too high, the second swap brings the old state back.
            if (bought = before - held() <= std::max(always, before / 10); bought)
                break;
            std::swap(account, after);
        }
    }
}

}

// --- Battles

std::int32_t GoalOf(const Json& adventure, std::int64_t patron)
{
    // The key is the patron's number as text. For patron 0 this isn't used, and the adventure's
    // own objectives are searched.
    const Json& ofPatron = adventure["patron_objectives"_sym][std::string_view(std::to_string(patron))]["1"];
    for (const Json& objective : Items(patron ? ofPatron : adventure["objectives"_sym]))
        if (objective.Has("area"_sym))
            return std::int32_t(NumberOf(objective, "area"_sym));
    // No objective names an area. As the goal of a Way, 0 ends the fight at the first area that is
    // counted.
    return 0;
}

namespace
{

// The heroes who take part: the first of each seat who is free, but for one whom the player prefers.
std::vector<std::int32_t> ChooseHeroes(
    const World& world, const Account& account, const Party& party, std::int64_t preferred)
{
    const Json& patron = world.definitions.Find("patron", NumberOf(party.details, "current_patron_id"_sym));
    std::map<std::int64_t, std::int32_t> seats;
    for (const Json& hero : Items(account.details["heroes"_sym])) {
        const std::int64_t id = NumberOf(hero, "hero_id"_sym), home = NumberOf(hero, "game_instance_id"_sym);
        const Json& definition = world.definitions.Find("hero", id);
        // A hero of another party can't come. A home of 0 is free: Save writes it for those who
        // stayed at level 0.
        if (!hero.Read("owned"_sym, false) || !definition.Read("is_available"_sym, false) || !Admits(patron, definition)
            || (home > 0 && home != party.id))
            continue;
        // emplace leaves a seat that is taken alone, so the account's order decides. If 3 and 7
        // share a seat and 7 is preferred, 3 sits down first and 7 then replaces him; if 7 comes
        // first, 3 changes nothing.
        const auto [seat, isFirst] = seats.emplace(NumberOf(definition, "seat_id"_sym), id);
        if (!isFirst && id == preferred)
            seat->second = std::int32_t(id);
    }
    std::vector<std::int32_t> heroes;
    // The map is sorted by seat, and DetailsFor makes this order the formation.
    for (const auto& [seat, hero] : seats)
        heroes.push_back(hero);
    return heroes;
}

// Looks at the handler after every 10 seconds, which are 50 passes, until it has simulated all
// that was asked. Five more passes follow before anything is read from the battle.
void CatchUp(BattleRunner& battle, std::int32_t seconds)
{
    battle.BeginCatchUp(seconds);
    const game::OfflineProgressHandlerV2& handler = *battle.Party().OfflineHandler();
    while (handler.OfflineTimeSimulated() < handler.OfflineTimeRequested())
        battle.Run(10, 0.2);
    battle.Run(1, 0.2);
}

// Writes heroes and gold to the account, as the game's save does.
void Save(const BattleRunner& battle, Account& account, Party& party, const std::vector<std::int32_t>& heroes)
{
    for (const std::int32_t id : heroes) {
        // The record is there, since ChooseHeroes took the ids from this very list.
        Json& record = *FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id);
        game::Hero& hero = battle.GetHero(id);
        Json::List upgrades;
        for (const game::UpgradeDef* const upgrade : hero.GetPurchasedUpgrades(battle.Party()))
            upgrades.emplace_back(upgrade->ID);
        record.Set("level"_sym, hero.Level());
        record.Set("upgrades"_sym, std::move(upgrades));
        // A hero who never got a level is let go, so that another party can choose him.
        record.Set("game_instance_id"_sym, hero.Level() > 0 ? party.id : 0);
    }
    const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    party.details.Set("gold"_sym, campaign.Gold().ToString());
    party.details.Set("click_level"_sym, battle.Party().ClickLevel);
    // Both areas become the highest available one, wherever the party stood at the end.
    party.details.Set("current_area"_sym, campaign.HighestAvailableAreaLevel());
    party.details.Set("highest_area"_sym, campaign.HighestAvailableAreaLevel());
    Json stats; // among them what was measured in play: time away pays by it
    battle.Party().StatHandler().AddSaveData(stats, false);
    // Set one by one, so that stats which the battle doesn't report keep their values.
    for (const auto& [stat, value] : Entries(stats["stats"_sym]))
        At(party.details, "stats"_sym).Set(stat.AsSymbol(), value);
}

// The account as the battle reads it: without what only shows, and with this party as the only one.
std::string DetailsFor(
    const World& world, const Account& account, const Party& party, const std::vector<std::int32_t>& heroes)
{
    const Json all = UserDetails(world, account, party.id);
    Json details;
    for (const base::Symbol key : {"heroes"_sym, "loot"_sym, "reset_currencies"_sym, "reset_upgrade_levels"_sym,
             "patrons"_sym, "patron_perks"_sym, "event_details"_sym})
        details.Set(key, all[key]);
    // BattleRunner sets up party 1, so this one gets that number for the battle, whatever its id
    // in the account. Save writes the real id again.
    for (Json& hero : ListAt(details, "heroes"_sym)) {
        const bool takesPart = std::ranges::find(heroes, std::int32_t(NumberOf(hero, "hero_id"_sym))) != heroes.end();
        hero.Set("game_instance_id"_sym, takesPart ? 1 : 0);
        if (!takesPart)
            hero.Set("level"_sym, 0);
    }
    Json own = *FindRecord(all["game_instances"_sym], "game_instance_id"_sym, party.id);
    own.Set("game_instance_id"_sym, 1);
    own.Set("formation"_sym, Json::List(heroes.begin(), heroes.end()));
    // Replaces the list that BattleRunner::Account makes from its Start, so gold and area come
    // from the account and not from the Start's own fields.
    details.Set("game_instances"_sym, Json::List{std::move(own)});
    return details.Write();
}

Outcome Fight(std::int32_t seed, const World& world, Account& account, Party& party, const Way& way)
{
    constexpr std::int32_t standsStillAfter = 5 * 60;
    BattleRunner battle(seed);
    battle.Logs = false;
    battle.UseDemoContent();
    const std::vector<std::int32_t> heroes = ChooseHeroes(world, account, party, way.preferred);
    const std::string details = DetailsFor(world, account, party, heroes);
    game::GameSettings::Instance().BetterOfflineGold = true; // as the start of the game reads it
    battle.Begin({.watched = true, .blind = true, .account = details});

    const auto player = base::New<SensiblePlayer>(battle, heroes, way.specializations);
    const game::ActiveCampaignData& campaign = battle.Party().GetActiveCampaignData();
    Outcome run;
    // `since` is the second in which the last new area opened: patience counts from there, the
    // evening from the beginning.
    for (std::int32_t since = 0; run.seconds - since < way.patience && run.seconds < way.evening;) {
        player->PlaySecond(way.clicks, way.secondsBetweenPurchases);
        ++run.seconds;
        const std::int32_t area = campaign.HighestAvailableAreaLevel();
        if (area > run.area) {
            // run.area is still the old area here. If 7 opened at second 100 and 8 opens at second
            // 460, walls gets " 7 (6 min)".
            if (run.seconds - since >= standsStillAfter)
                run.walls += base::Concat(" ", run.area, " (", (run.seconds - since) / 60, " min)");
            run.area = area;
            since = run.seconds;
            // An area is complete once the next is open: with a goal of 50 the fight ends at 51.
            if (area > way.goal)
                break;
        }
    }
    // Kept apart before the catch-up raises the area, because Walk pays for bosses only up to
    // here.
    run.played = run.area;
    run.defeats = player->Defeats();
    run.bosses = player->SecondsWithBosses();
    if (way.away > 0) {
        CatchUp(battle, way.away);
        run.area = campaign.HighestAvailableAreaLevel();
    }
    Save(battle, account, party, heroes);
    return run;
}

// What the play server gives for bosses. Those whom a catch-up passes have nothing.
void SearchBosses(Account& account, std::int64_t adventure, std::int64_t firstArea, std::int64_t end)
{
    constexpr std::int64_t gemsAtFirst = 10, gemsLater = 2, silverChest = 1, lastWithLoot = 50;
    Json& last = LastBossWithChest(account, adventure);
    // `end` is open but not beaten, so it doesn't count. From 8 to 21 there are bosses in 10, 15
    // and 20; if the last chest came from 10, they give 2, 10 and 10 gems and two chests.
    for (std::int64_t area = firstArea; area < end && area <= lastWithLoot; ++area) {
        if (area % 5 != 0)
            continue;
        // `last` refers into the account, so raising it below is what makes the same boss pay less
        // on the next walk.
        const bool isNew = area > last.To<std::int64_t>(0);
        Gain(At(account.details, "red_rubies"_sym), isNew ? gemsAtFirst : gemsLater);
        if (isNew) {
            last = area;
            Gain(ChestCount(account, silverChest), 1);
        }
    }
}

}

Outcome Walk(std::int32_t seed, World& world, Account& account, std::int64_t party, const Way& way)
{
    Party& own = *account.FindParty(party);
    own.saved = account.saved = world.clock.Now(); // or the game would catch up by itself
    // Must be read before Fight, whose Save overwrites it.
    const std::int64_t begun = NumberOf(own.details, "highest_area"_sym);
    Outcome run = Fight(seed, world, account, own, way);
    // Fight has ended its BattleRunner by now. The singletons go after it, so that the next Walk
    // doesn't meet this one's game.
    base::AnySingleton::DropAll();
    base::Object::Sweep();
    SearchBosses(account, own.Adventure(), begun, run.played);
    return run;
}

Return GoHome(World& world, Account& account, std::int64_t party)
{
    // Adds up what was ever earned, not what is held, so that spending doesn't lower it.
    const auto earned = [&] {
        double sum = 0;
        for (const Json& purse : Items(account.details["reset_currencies"_sym]))
            sum += purse.Read("total_earned"_sym, 0.0);
        return sum;
    };
    const double before = earned();
    const Json told = EndAdventure(world, account, *account.FindParty(party));
    const double favor = earned() - before;
    // Only currency 1 is spent, while the favor returned counts all currencies.
    BuyBlessings(world, account, 1);
    return {told.Read("objective_completed"_sym, false), favor};
}
