#include "base/codec.h"
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/amounts.h"
#include "playserver/calls.h"
#include "playserver/challenges.h"
#include "playserver/collections.h"
#include "playserver/cores.h"
#include "playserver/details.h"
#include "playserver/events.h"
#include "playserver/history.h"
#include "playserver/patrons.h"
#include "playserver/potions.h"
#include "playserver/purchases.h"
#include "playserver/restarts.h"
#include "playserver/rewards.h"
#include "playserver/seasons.h"
#include "playserver/shop.h"
#include "playserver/trials.h"

namespace playserver
{

namespace
{

constexpr std::size_t mostBytes = 1 << 20; // a long game's has a tenth of it

// Reads the document that was sent.
Json Unpack(const Visit& visit)
{
    const std::optional<std::string> packed = base::FromBase64(visit.request.Text("details_compressed"));
    const std::optional<std::string> text = packed ? base::Inflate(base::AsBytes(*packed), mostBytes) : std::nullopt;
    if (!text)
        throw Refusal("The save is damaged");
    const std::string checksum = base::Md5(base::AsBytes(*text + visit.world.settings.savePhrase));
    if (!base::SameSecret(checksum, visit.request.Text("checksum")))
        throw Refusal("The save's checksum is wrong");
    std::string error = "it is no dictionary";
    std::optional<Json> document = visit.Parse(*text, error);
    if (!document || !document->AsDictionary())
        throw Refusal(base::Concat("The save can't be read: ", error));
    return std::move(*document);
}

bool IsValue(const Json& value)
{
    return !value.IsNothing() && !value.AsList() && !value.AsDictionary();
}

// A save holds what has changed since the one before, so what it doesn't name stays.
void Take(const Json& from, Json& into, std::initializer_list<base::Symbol> keys)
{
    for (const base::Symbol key : keys)
        if (from.Has(key))
            into.Set(key, from[key]);
}

// A save may have been written before the last purchase, so what only the server changes isn't taken from it.
bool IsCountedHere(std::string_view stat)
{
    return stat == "resets" || stat == "multiplayer_points" || stat == "corrupted_gems_earned"
        || stat == "corrupted_gems_spent" || stat.starts_with("chests_opened")
        || stat.starts_with("forced_win_counter");
}

void TakeStats(const Json& from, Json& into)
{
    for (const auto& [key, value] : Entries(from["stats"_sym]))
        if (!IsCountedHere(key.Text()) && IsValue(value))
            At(At(into, "stats"_sym), key.Text()) = value;
}

// Adds the time since the last save, or since the game read the account: before that it wasn't played. Saves come at
// least every quarter of an hour, so of a longer time no more was played.
void AddTimePlayed(Json& seconds, const Account& account, std::int64_t lastSave, std::int64_t now)
{
    const std::int64_t since = std::max(lastSave, NumberOf(account.details, "read_at"_sym));
    if (lastSave)
        seconds = seconds.To<std::int64_t>(0) + std::clamp<std::int64_t>(now - since, 0, 900);
}

// Levels open places for feats, which stay open when the hero begins anew.
void OpenFeatSlots(Json& hero)
{
    const std::int64_t level = hero.Read("level"_sym, std::int64_t(0));
    const auto opened = std::erase_if(
        ListAt(hero, "feat_slot_unlocks"_sym), [=](const Json& unlock) { return unlock.To<std::int64_t>(0) <= level; });
    if (opened > 0)
        Gain(At(hero, "feat_slots"_sym), static_cast<std::int64_t>(opened));
}

// A save that was under way during a reset must not bring back what the reset took, nor change the next adventure.
bool IsOpenTo(const Party* party, const Visit& save)
{
    return party && party->Adventure() != -1 && !party->IsOfEarlierAdventure(save.request.Number("request_id", -1));
}

// The report of a time away that was booked already: its answer got lost. The party may have begun anew since.
bool IsReportedAgain(const Json& sent, const Party& party)
{
    const std::int64_t number = NumberOf(sent["offline_progress_details"_sym], "run_number"_sym);
    return number > 0 && number == NumberOf(party.lastReport, "number"_sym);
}

bool IsReportedAgain(const Json& save, const Account& account, std::int64_t party)
{
    const Json* const sent = FindRecord(save["game_instances"_sym], "game_instance_id"_sym, party);
    return sent && IsReportedAgain(*sent, *account.FindParty(party));
}

void TakeHeroes(const Visit& visit, const Json& save, Account& account)
{
    Json& heroes = At(account.details, "heroes"_sym);
    for (const Json& sent : Items(save["heroes"_sym])) {
        Json* hero = FindRecord(heroes, "hero_id"_sym, sent.Read("hero_id"_sym, std::int64_t(-1)));
        if (!hero || !hero->Read("owned"_sym, false))
            continue;
        const std::int64_t home
            = sent.Read("game_instance_id"_sym, hero->Read("game_instance_id"_sym, std::int64_t(0)));
        if (home > 0 && (!IsOpenTo(account.FindParty(home), visit) || IsReportedAgain(save, account, home)))
            continue;
        if (home != hero->Read("game_instance_id"_sym, std::int64_t(0)))
            LeaveParty(account, *hero); // the call that moves heroes may have failed
        Take(sent, *hero,
            {"level"_sym, "upgrades"_sym, "specialization_choices"_sym, "health"_sym, "skin_id"_sym,
                "use_random_skin"_sym, "game_instance_id"_sym, "active_feats"_sym});
        OpenFeatSlots(*hero);
    }
}

// Takes the new places of familiars that were moved (none: {}), and the looks of familiars and clicks.
void TakeFamiliars(const Json& save, Account& account)
{
    Json& familiars = At(account.details, "familiars"_sym);
    for (const auto& [id, place] : Entries(save["familiar_assignments"_sym]))
        if (Json* familiar = FindRecord(familiars, "familiar_id"_sym, Json(id.Text()).To<std::int64_t>(-1)))
            familiar->Set("assignment"_sym, place);
    if (save.Has("familiar_skin_assignments"_sym)) {
        const Json::List& unlocked = Items(account.details["unlocked_familiar_skins"_sym]);
        Json::List worn;
        for (const Json& skin : Items(save["familiar_skin_assignments"_sym]))
            if (std::find(unlocked.begin(), unlocked.end(), skin) != unlocked.end()) {
                Json entry;
                entry.Set("familiar_skin_id"_sym, skin);
                entry.Set("active"_sym, 1);
                worn.push_back(std::move(entry));
            }
        account.details.Set("assigned_familiar_skins"_sym, std::move(worn));
    }
    if (save.Has("active_click_skin"_sym))
        for (Json& skin : RecordsAt(account.details, "clickskins"_sym))
            skin.Set("active"_sym, skin["click_skin_id"_sym] == save["active_click_skin"_sym] ? 1 : 0);
}

// Takes the goals that the player tracks in the quest log, and the achievements that he has reached on other platforms.
void TakeGoals(const Json& save, Account& account)
{
    for (const auto& [sent, kept] : {std::pair("tracked_challenge_data"_sym, "tracked_challenges"_sym),
             {"tracked_achievement_data"_sym, "tracked_achievements"_sym},
             {"tracked_guide_quest_data"_sym, "tracked_guide_quests"_sym}})
        if (save.Has(sent))
            At(account.details, "tracked_challenge_details"_sym).Set(kept, Items(save[sent]));
    constexpr std::size_t mostReached = 1000; // no platform has as many
    Json::List& reached = ListAt(account.details, "external_achievements"_sym);
    for (const Json& id : Items(save["external_achievements"_sym])) {
        if (reached.size() >= mostReached)
            break;
        if (id.GetType() == Json::Type::Integer && std::ranges::find(reached, id) == reached.end())
            reached.push_back(id);
    }
}

// There is no area 0, and the client counts them in 32 bits.
std::int64_t AreaOf(const Json& party, base::Symbol key, std::int64_t fallback = 1)
{
    return std::clamp<std::int64_t>(party.Read(key, fallback), 1, std::numeric_limits<std::int32_t>::max());
}

// A summary of the party's time without the player, for the welcome when he is back.
Json Away(const Json& report, const Party& before, const Json& after)
{
    std::int64_t start = AreaOf(before.details, "highest_area"_sym);
    std::int64_t end = AreaOf(after, "highest_area"_sym, start);
    if (end <= start) // it got no further, and may have stayed in an earlier area
        start = end = AreaOf(after, "current_area"_sym, end);
    const std::string reason = report.Read("stop_reason"_sym, std::string());
    Json results;
    results.Set("offline_progress_id"_sym, 1); // a party has one at most
    results.Set("offline_event_tokens_id"_sym, 0);
    results.Set("gold"_sym, report["offline_gold_gained"_sym]);
    if (const Json& gold = before.details["gold"_sym]; !gold.IsNothing()) {
        results.Set("gold_start"_sym, gold);
        results.Set("gold_at_reset"_sym, gold); // at least; what resets took isn't reported
    }
    if (after.Has("gold"_sym))
        results.Set("gold_end"_sym, after["gold"_sym]);
    results.Set("offline_time"_sym, report["offline_time_simulated"_sym]);
    results.Set("idled_seconds"_sym, report["idled_seconds"_sym]);
    results.Set("start_area"_sym, start);
    results.Set("end_area"_sym, end);
    results.Set("areas_completed"_sym, std::max<std::int64_t>(0, end - start));
    results.Set("last_stop_reason"_sym, reason == "cancel" ? "canceled" : reason);
    return results;
}

// An automation core makes several runs of one absence. The player learns of all of them together.
Json Together(const Json& earlier, Json results)
{
    if (!earlier.AsDictionary())
        return results;
    results.Set("gold"_sym, SumOfGold(earlier["gold"_sym], results["gold"_sym]));
    for (const base::Symbol sum : {"offline_time"_sym, "idled_seconds"_sym, "resets"_sym, "areas_completed"_sym})
        Gain(At(results, sum), earlier.Read(sum, std::int64_t(0)));
    for (const base::Symbol first : {"start_area"_sym, "gold_start"_sym, "gold_at_reset"_sym, "tikkor_reset_area"_sym})
        if (earlier.Has(first))
            results.Set(first, earlier[first]);
    const Json& before = earlier["reset_rewards"_sym];
    if (!before.AsDictionary())
        return results;
    Json& rewards = At(results, "reset_rewards"_sym);
    const Json now = rewards;
    rewards = before;
    if (!now.AsDictionary())
        return results;
    rewards.Set("reset_currency"_sym, before.Read("reset_currency"_sym, 0.0) + now.Read("reset_currency"_sym, 0.0));
    const auto gain = [](const Json& change, base::Symbol from, base::Symbol to) {
        return NumberOf(change, to) - NumberOf(change, from); // what came between the restarts isn't theirs
    };
    Gain(At(rewards, "total_red_rubies"_sym), gain(now, "red_rubies_before"_sym, "total_red_rubies"_sym));
    for (const auto& [chest, change] : Entries(now["chest_changes"_sym])) {
        Json& all = At(At(rewards, "chest_changes"_sym), chest.Text());
        if (all.AsDictionary())
            Gain(At(all, "after"_sym), gain(change, "before"_sym, "after"_sym));
        else
            all = change;
    }
    return results;
}

// The core has played the adventure to its end, perhaps several times: the party begins it again, and goes on with what
// is left of the time away. Returns that time.
std::int64_t BeginAgain(
    const World& world, const Json& report, Account& account, Party& party, std::int64_t away, Json::List& actions)
{
    constexpr std::int64_t shortestRun = 40;
    const std::int64_t most = 1 + away / shortestRun;
    const std::int64_t areas = AreaOf(party.details, "highest_area"_sym) - 1;
    const Restarts restarts = RestartAdventure(world, account, party,
        std::clamp<std::int64_t>(report.Read("did_resets"_sym, std::int64_t(1)), 1, most), actions);
    if (restarts.count == 0) { // or the client would try for ever
        Json& failed = actions.emplace_back();
        failed.Set("action"_sym, "instance_offline_reset_failed");
        failed.Set("instance_id"_sym, party.id);
        return 0;
    }
    Json& results = party.unseen;
    results.Set("resets"_sym, restarts.count);
    results.Set("tikkor_reset_area"_sym, report["tikkor_reset_area"_sym]);
    results.Set("end_area"_sym, 1);
    Gain(At(results, "areas_completed"_sym), (restarts.count - 1) * areas);
    Json rewards = restarts.gains;
    rewards.Set("reset_currency"_sym, restarts.favor);
    results.Set("reset_rewards"_sym, std::move(rewards));
    const std::int64_t played = std::max(shortestRun, report.Read("offline_time_simulated"_sym, std::int64_t(0)));
    return std::max<std::int64_t>(0, away - played);
}

constexpr std::int64_t gemsAtFirst = 10, gemsLater = 2, silver = 1; // of a boss

// Gems, and a chest from each boss whom the adventure hasn't had beaten yet. The gold lies on the battlefield.
Json::List BossLoot(const World& world, Account& account, const Party& party, std::int64_t area)
{
    Json& last = LastBossWithChest(account, party.Adventure());
    const bool isNew = area > last.To(std::int64_t(0));
    if (isNew)
        last = area;
    Json gems;
    gems.Set("add_soft_currency"_sym, isNew ? gemsAtFirst : gemsLater);
    Json::List loot = Award(world, account, Json::List{gems});
    if (isNew) {
        Json chest;
        chest.Set("chest_type_id"_sym, silver);
        chest.Set("count"_sym, 1);
        std::ranges::move(Award(world, account, Json::List{std::move(chest)}), std::back_inserter(loot));
    }
    gems.Set("after"_sym, account.details["red_rubies"_sym]);
    Json::List noted{std::move(gems)};
    if (isNew)
        noted.push_back(Json::Dictionary{{"add_chest"_sym, Json(silver)}, {"count"_sym, Json(1)}});
    Json info;
    info.Set("area_id"_sym, area);
    info.Set("loot"_sym, std::move(noted));
    Note(world, account, Entry::BossLoot, std::move(info), party.id);
    return loot;
}

// The last area of the adventure whose boss has something.
std::int64_t LastAreaWithLoot(const World& world, const Party& party)
{
    std::int64_t last = std::numeric_limits<std::int32_t>::max();
    for (const Json& change : Items(world.definitions.Find("adventure", party.Adventure())["game_changes"_sym]))
        if (change["type"_sym] == Json("skip_boss_loot") && change.Read("skip"_sym, false))
            last = std::min(last, change.Read("min_area"_sym, std::int64_t(1)) - 1);
    return last;
}

// The same from all bosses whom a party has beaten without the player, on its way from one area to another, perhaps
// several times.
Json::List LootFromAway(const World& world, Account& account, const Party& party, std::int64_t from, std::int64_t to,
    std::int64_t times = 1)
{
    const auto bossesBefore = [](std::int64_t area) { return (area - 1) / 5; };
    const std::int64_t end = std::min(to, LastAreaWithLoot(world, party) + 1);
    const std::int64_t beaten = times * (bossesBefore(end) - bossesBefore(from));
    if (beaten <= 0)
        return {};
    Json& last = LastBossWithChest(account, party.Adventure());
    const std::int64_t firstNew = std::max(from, last.To(std::int64_t(0)) + 1);
    const std::int64_t isNew = std::max<std::int64_t>(0, bossesBefore(end) - bossesBefore(firstNew));
    Json::List loot{
        Json::Dictionary{{"add_soft_currency"_sym, Json(isNew * gemsAtFirst + (beaten - isNew) * gemsLater)}}};
    if (isNew > 0) {
        last = bossesBefore(end) * 5;
        loot.push_back(Json::Dictionary{{"chest_type_id"_sym, Json(silver)}, {"count"_sym, Json(isNew)}});
    }
    return Award(world, account, loot);
}

// The client adds them to the gems that it is told of.
std::int64_t GemsIn(const Json::List& loot)
{
    std::int64_t gems = 0;
    for (const Json& one : loot)
        gems += NumberOf(one, "add_soft_currency"_sym);
    return gems;
}

std::int64_t ChestsIn(const Json::List& loot)
{
    std::int64_t chests = 0;
    for (const Json& one : loot)
        chests += NumberOf(one, "count"_sym);
    return chests;
}

// The loot of several absences, as the welcome reads it.
Json::List ShownTogether(const Json::List& earlier, const Json::List& loot)
{
    return {Json::Dictionary{{"add_soft_currency"_sym, Json(GemsIn(earlier) + GemsIn(loot))}},
        Json::Dictionary{{"add_chest"_sym, Json(silver)}, {"count"_sym, Json(ChestsIn(earlier) + ChestsIn(loot))}}};
}

// For the end of the adventure. The client counts it only for parties that it still plays when the answer comes.
void CountFound(const Json::List& loot, Party& party)
{
    Json& stats = At(party.details, "stats"_sym);
    Gain(At(stats, "this_reset_gems_earned"_sym), GemsIn(loot));
    Gain(At(stats, "this_reset_silver_chests_found"_sym), ChestsIn(loot));
}

constexpr std::size_t mostFights = 50; // that a save may name, and that are known: what is left is named again

// The loot of boss fights, each booked once: a client names a fight again until it has its chest, and gets the same.
Json::List LootOfFights(
    const World& world, const Json::List& fights, Account& account, const Party& party, Json::List& actions)
{
    Json::List known = RecordsAt(account.details, "boss_chests"_sym), loot;
    bool isAgain = false;
    for (const Json& fight : fights) {
        const Json& number = fight["number"_sym];
        auto chest = std::ranges::find(known, number, [](const Json& one) { return one["fight"_sym]; });
        if (chest == known.end())
            chest = known.insert(chest,
                Json::Dictionary{{"fight"_sym, number},
                    {"loot"_sym, Json(BossLoot(world, account, party, AreaOf(fight, "area"_sym)))}});
        else
            isAgain = true;
        std::ranges::copy(Items((*chest)["loot"_sym]), std::back_inserter(loot));
    }
    if (known.size() > mostFights)
        known.erase(known.begin(), known.end() - mostFights);
    account.details.Set("boss_chests"_sym, std::move(known));
    if (isAgain) { // the client may have read the gems with its account
        const std::int64_t gems = NumberOf(account.details, "red_rubies"_sym) - GemsIn(loot);
        actions.push_back(Json::Dictionary{{"action"_sym, "set_gems"}, {"gems"_sym, Json(gems)}});
    }
    return loot;
}

void AwardBossLoot(const World& world, const Json& sent, Account& account, const Party& party, Json::List& actions)
{
    Json::List fights = Items(sent["boss_fights"_sym]), loot;
    fights.resize(std::min(fights.size(), mostFights));
    if (!fights.empty())
        loot = LootOfFights(world, fights, account, party, actions);
    else if (!sent.Has("boss_fights"_sym) && sent.Read("expect_boss_loot"_sym, false)) // an older game counts no fights
        loot = BossLoot(world, account, party, AreaOf(party.details, "current_area"_sym));
    if (loot.empty())
        return;
    std::ranges::move(AmountsAfter(account, loot, Added::AllButChests), std::back_inserter(actions));
    Json award;
    award.Set("action"_sym, "award_boss_loot");
    award.Set("instance_id"_sym, party.id);
    award.Set("boss_fights"_sym, std::move(fights));
    award.Set("loot"_sym, std::move(loot));
    actions.push_back(std::move(award));
}

void TellTimeAway(const World& world, const Party& party, Json& action)
{
    const std::int64_t left = std::max<std::int64_t>(0, world.clock.Now() - party.saved);
    action.Set("action"_sym, "update_offline_properties");
    action.Set("instance_id"_sym, party.id);
    action.Set("time_since_last_save"_sym, left);
    action.Set("offline_progress_required"_sym, left >= world.settings.offlineAfter);
}

// Until when the party was played: a game whose machine has slept since tells it. It can't be before the last save.
std::int64_t PlayedUntil(const World& world, const Json& save, std::int64_t lastSave)
{
    const std::int64_t now = world.clock.Now();
    return std::min(now, std::max(lastSave, save.Read("played_until"_sym, now)));
}

// A party that has caught up in the background was played for the time that it was told of when it began. The time that
// has passed since is still to come.
std::int64_t PlayedUntil(const World& world, const Json& save, const Json& sent, const Party& party)
{
    const std::int64_t until = PlayedUntil(world, save, party.saved), most = until - party.saved;
    if (party.saved <= 0 || most <= 0)
        return until;
    const std::int64_t behind = NumberOf(party.details, "seconds_behind"_sym), told = most + behind;
    const std::int64_t caughtUp = std::clamp<std::int64_t>(sent.Read("seconds_caught_up"_sym, told), 0, told);
    return party.saved + std::max<std::int64_t>(0, caughtUp - behind);
}

// `now` is when the party was as it is sent.
void TakeParty(
    const World& world, const Json& sent, std::int64_t now, Account& account, Party& party, Json::List& actions)
{
    const std::int64_t highestBefore = AreaOf(party.details, "highest_area"_sym);
    const Json& report = sent["offline_progress_details"_sym];
    const Json earlier = party.unseen;
    if (report.AsDictionary())
        party.unseen = Away(report, party, sent);
    Take(sent, party.details,
        {"current_area"_sym, "highest_area"_sym, "gold"_sym, "click_level"_sym, "custom_name"_sym, "formation"_sym,
            "hero_in_seats"_sym, "adventure_specific_data"_sym, "buffs"_sym});
    for (const base::Symbol area : {"current_area"_sym, "highest_area"_sym})
        party.details.Set(area, AreaOf(party.details, area));
    TakeStats(sent, party.details);
    party.details.Set("first_load_on_adventure"_sym, false);
    AddTimePlayed(At(party.details, "seconds_since_reset"_sym), account, party.saved, now);
    const std::int64_t away = SecondsAway(party, now);
    // A time away that was too short for a catch-up is added to the next one.
    party.details.Set("seconds_behind"_sym,
        std::clamp<std::int64_t>(NumberOf(sent, "seconds_behind"_sym), 0, world.settings.offlineAfter - 1));
    const std::int64_t highest = AreaOf(party.details, "highest_area"_sym);
    std::int64_t areas = highest - highestBefore, left = 0;
    Json::List loot;
    const auto award = [&](Json::List found) {
        if (found.empty())
            return;
        actions.push_back(Json::Dictionary{
            {"action"_sym, "award_boss_loot_offline"}, {"instance_id"_sym, Json(party.id)}, {"loot"_sym, Json(found)}});
        std::ranges::move(AmountsAfter(account, found, Added::AllButChests), std::back_inserter(actions));
        std::ranges::move(found, std::back_inserter(loot));
    };
    if (report.AsDictionary()) { // told before a restart's amounts, which include it: the client adds the gems
        award(LootFromAway(world, account, party, highestBefore, highest));
        CountFound(loot, party);
    }
    if (report["stop_reason"_sym].To<std::string>({}) == "tikkor_reset") {
        left = BeginAgain(world, report, account, party, away, actions);
        areas = party.unseen.Read("areas_completed"_sym, areas);
        if (const std::int64_t runs = NumberOf(party.unseen, "resets"_sym); runs > 1) // the others began at area 1
            award(LootFromAway(world, account, party, 1, highest, runs - 1));
    }
    party.saved = now - left;
    if (report.AsDictionary()) {
        party.unseen = Together(earlier, std::move(party.unseen));
        party.unseen.Set("boss_loot"_sym, ShownTogether(Items(earlier["boss_loot"_sym]), loot));
    }
    std::int64_t learned = TeachCore(world, account, party.id, areas, actions);
    constexpr std::int64_t afterLogin = 0, inBackground = 1;
    if (report.Read("offline_type"_sym, inBackground) == afterLogin)
        --learned; // the client has counted the last area itself
    if (learned > 0 && report.AsDictionary()) {
        Json taught;
        taught.Set("action"_sym, "tikkor_exp_gained");
        taught.Set("instance_id"_sym, party.id);
        taught.Set("exp_gained"_sym, learned);
        actions.push_back(std::move(taught));
    }

    TellTimeAway(world, party, actions.emplace_back()); // nothing else tells a client that it begins anew

    AwardBossLoot(world, sent, account, party, actions);
}

void AddToStat(std::string_view stat, const Json& more, Account& account)
{
    if (IsCountedHere(stat))
        return;
    Json& value = At(At(account.details, "stats"_sym), stat);
    if (more.GetType() == Json::Type::Text || value.GetType() == Json::Type::Text) { // perhaps too large for a number
        const std::string sum = SumOfGold(value, more);
        value = sum.starts_with('-') ? "0" : sum;
    } else if (more.GetType() == Json::Type::Real || value.GetType() == Json::Type::Real)
        value = std::max(0.0, value.To(0.0) + more.To(0.0));
    else
        value = std::max<std::int64_t>(0, value.To<std::int64_t>(0) + more.To<std::int64_t>(0));
}

// Books what a party without the player took from the account, and what it brought.
void TakeAccountPart(const World& world, const Json& part, Account& account, Json::List& actions)
{
    TakePotionsOfParty(world, part["potions"_sym], account);
    for (const auto& [stat, more] : Entries(part["stats"_sym]))
        AddToStat(stat.Text(), more, account);
    AddToChallenges(world, part["challenges"_sym], account, actions);
}

// A client that waits for the answer to a report doesn't count yet what the report brought: its totals lack it.
void AddOpenReports(const World& world, const Json& save, Account& account, Json::List& actions)
{
    for (const Party& party : account.parties) {
        const Json& number = party.lastReport["number"_sym];
        const Json::List& open = Items(save["open_reports"_sym]);
        if (number.IsNothing() || std::ranges::find(open, number) == open.end())
            continue;
        const Json part = party.lastReport["account_part"_sym];
        for (const auto& [stat, more] : Entries(part["stats"_sym]))
            if (save["stats"_sym].Has(stat.AsSymbol()))
                AddToStat(stat.Text(), more, account);
        AddToChallenges(world, part["challenges"_sym], account, actions, &save["challenge_sets"_sym]);
        TellChallengeRewards(world, part["challenges"_sym], account, actions);
    }
}

// Adds the actions that followed the report again, with the present amounts.
void TellAgain(const World& world, Account& account, const Party& party, Json::List& actions)
{
    const Json::List& told = Items(party.lastReport["actions"_sym]);
    std::int64_t gems = NumberOf(account.details, "red_rubies"_sym);
    for (const Json& action : told)
        gems -= GemsIn(Items(action["loot"_sym]));
    actions.push_back(Json::Dictionary{{"action"_sym, "set_gems"}, {"gems"_sym, Json(gems)}});
    for (Json action : told) {
        const std::string name = action.Read("action"_sym, std::string());
        gems += GemsIn(Items(action["loot"_sym]));
        if (name == "set_gems")
            action.Set("gems"_sym, gems);
        else if (name == "update_chest_count")
            action.Set("count"_sym, ChestCount(account, NumberOf(action, "chest_type_id"_sym)));
        else if (name == "update_offline_properties")
            TellTimeAway(world, party, action);
        actions.push_back(std::move(action));
    }
}

// Takes the records of cores. A client that hasn't asked for them yet may send lower ones.
void TakeCoreRecords(const Json& save, Account& account)
{
    Json& records = At(account.details, "core_records"_sym);
    for (const auto& [core, sent] : Entries(save["completion"_sym]["tikkor"_sym])) {
        Json& record = At(records, core.Text());
        for (const base::Symbol key : {"m"_sym, "s"_sym, "t"_sym})
            if (sent.Read(key, 0.0) > record.Read(key, 0.0))
                record.Set(key, sent[key]);
    }
}

// Sells the perks that can be bought. Returns false, and sells none, if they cost more than the client has shown: it
// then asks for them by a call, which can be denied.
bool SellPerks(const World& world, const Json& save, Account& account)
{
    const Json before = account.details;
    double price = 0;
    EachNewPurchase(account, perkPurchases, save["purchase_patron_perk_ids"_sym],
        save["purchase_patron_perk_numbers"_sym], [&](std::int64_t perk) {
            price += PerkPrice(world, account, perk);
            BuyPerk(world, account, perk);
        });
    if (!CostsMore(price, save.Read("purchase_patron_perk_price"_sym, std::numeric_limits<double>::infinity())))
        return true;
    account.details = before;
    return false;
}

}

Json SaveUserDetails(Visit& visit)
{
    if (const std::int64_t number = visit.request.Number("request_id", -1);
        number != -1 && visit.GetAccount().HasLater(number, "saveuserdetails"))
        throw Refusal("A newer save was here before this one");
    const Json save = Unpack(visit);
    Account& account = visit.Change();
    Json::List actions;
    Take(save, account.details,
        {"options"_sym, "complete_tutorial_states"_sym, "music_player"_sym, "attack_cooldowns"_sym, "achievement"_sym});
    if (account.FindParty(save.Read("active_game_instance_id"_sym, std::int64_t(-1))))
        Take(save, account.details, {"active_game_instance_id"_sym});
    TakeHeroes(visit, save, account);
    TakeStats(save, account.details);
    TakePotionUses(visit.world, save, account);
    TakeFamiliars(save, account);
    TakeGoals(save, account);
    TakeSeasons(visit.world, save, account);
    TakeEvents(visit.world, save, account, actions);
    TakeChallenges(visit.world, save, account, actions);
    AddOpenReports(visit.world, save, account, actions);
    TakeCoreRecords(save, account);
    const bool hasSoldPerks = SellPerks(visit.world, save, account);
    const std::int64_t until = PlayedUntil(visit.world, save, account.saved);
    AddTimePlayed(At(account.details, "seconds_played"_sym), account, account.saved, until);
    account.saved = until; // what recharges goes on from there, too

    for (const Json& sent : Items(save["game_instances"_sym])) {
        Party* party = account.FindParty(sent.Read("game_instance_id"_sym, std::int64_t(-1)));
        if (!IsOpenTo(party, visit))
            continue;
        if (IsReportedAgain(sent, *party)) {
            TellAgain(visit.world, account, *party, actions);
            continue;
        }
        Json::List told;
        TakeParty(visit.world, sent, PlayedUntil(visit.world, save, sent, *party), account, *party, told);
        if (const Json& report = sent["offline_progress_details"_sym]; report.Has("run_number"_sym))
            party->lastReport = Json::Dictionary{{"number"_sym, report["run_number"_sym]}, {"actions"_sym, Json(told)},
                {"account_part"_sym, sent["account_part"_sym]}};
        std::ranges::move(told, std::back_inserter(actions));
        TakeAccountPart(visit.world, sent["account_part"_sym], account, actions);
        ReportTrialsDamage(visit.world, account, *party, Run::GoesOn);
    }
    if (NoteCompletedQuests(visit.world, account)) {
        Json& news = actions.emplace_back();
        news.Set("action"_sym, "update_user_guide_quest");
        news.Set("guidequest"_sym, CollectionQuests(visit.world, account));
    }
    if (const std::size_t gifts = OpenCoupons(visit.world, account, "newsletter").size()) // the client offers them
        actions.push_back(
            Json::Dictionary{{"action"_sym, "auto_credit_coupon_available"}, {"num_coupons"_sym, Json(gifts)}});
    Json answer = Accept();
    for (const Party& party : account.parties)
        if (IsMetByEarlierGoal(visit.world, party))
            At(answer, "instance_objective_completed"_sym).Set(base::Symbol(std::to_string(party.id)), true);
    answer.Set("actions"_sym, std::move(actions));
    answer.Set("new_resets_number"_sym, account.Resets());
    if (!hasSoldPerks)
        answer.Set("patron_perks_cost_more"_sym, true);
    return answer;
}

Json GetUnseenOfflineProgress(Visit& visit)
{
    Json answer = Accept();
    const Party* party = visit.GetAccount().FindParty(visit.request.Number("game_instance_id", -1));
    if (party && !party->unseen.IsNothing()) {
        Json results = party->unseen;
        results.Set("event_tokens"_sym, TokensFromAway(visit.world, visit.GetAccount()));
        answer.Set("results"_sym, std::move(results));
    }
    return answer;
}

Json SetSeenOfflineProgress(Visit& visit)
{
    const std::int64_t id = visit.request.Number("game_instance_id", -1);
    if (Party* const party = visit.GetAccount().FindParty(id) ? visit.Change().FindParty(id) : nullptr;
        party && !party->unseen.IsNothing()) {
        Note(visit.world, visit.Change(), Entry::ComeBack, std::exchange(party->unseen, Json()), id);
        ForgetTokensFromAway(visit.Change());
    }
    return Accept();
}

}
