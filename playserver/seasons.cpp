/*
 * Works out which season runs now and keeps each account's progress in it: levels, currency,
 * tokens, quests and favor. Seasons are definitions with a repeating schedule; FindRound turns
 * that and the clock into a turn, and the account has one record per season and turn in
 * `season_details`. Completed quests and the boost change this record, LevelUp turns experience
 * into levels, and the telling functions then read the result for the client. When a later turn of
 * a season has begun, ConvertFavorOfPastTurns converts the favor left from the earlier one, and it
 * has to run before the account joins the new turn. Lookups through RecordOf leave the account as
 * it is, while SeasonRecord makes the record and denies the call between seasons.
 */
#include "playserver/seasons.h"

#include "base/date.h"
#include "base/random.h"
#include "playserver/challenges.h"
#include "playserver/details.h"
#include "playserver/favors.h"
#include "playserver/pages.h"
#include "playserver/season_rewards.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

// Levels don't stop at `lastLevel`: LevelUp goes on counting and gives tokens for those beyond it.
// It is the cap for the favor bonus only.
constexpr std::int64_t experienceForLevel = 100, lastLevel = 30, dailySlots = 3;
constexpr double firstFavor = 300; // comes with the first quest; each adds its percentage
constexpr std::int64_t lookAhead = secondsInDay; // how long before its start the next season is shown
constexpr std::int64_t experienceGraphic = 21617;

// Finding and making records must use the same names, or a record once made would not be found
// again.
const RoundKeys& Keys()
{
    static const RoundKeys keys{"id"_sym, "round"_sym};
    return keys;
}

Round RoundOf(const World& world, const Json& season)
{
    return FindRound(season["when"_sym], world.clock.Now());
}

// The record of the latest turn that has begun, or nothing.
const Json& RecordOf(const World& world, const Account& account, const Json& season)
{
    static const Json none;
    const Json* const record = FindRecordOf(
        RoundOf(world, season).number, account.details["season_details"_sym], Keys(), NumberOf(season, "id"_sym));
    return record ? *record : none;
}

// The record moves to the end of the list. A reference to another season's record that was taken
// earlier may mean a different one afterwards, so fetch it anew.
Json& EnsureRecord(const World& world, Account& account, const Json& season)
{
    Json& record = EnsureRecordOf(RoundOf(world, season).number, ListAt(account.details, "season_details"_sym), Keys(),
        NumberOf(season, "id"_sym));
    // A record just made holds only its id and round. An existing one keeps its level.
    if (!record.Has("level"_sym))
        record.Set("level"_sym, 1);
    return record;
}

// --- Quests

// The first quest of each group that isn't completed. Weekly ones wait for their week.
Json::List NextOfGroups(
    const World& world, const Account& account, const Json& set, const Round& round, base::Symbol kind)
{
    const Json::List completed = CompletedChallenges(world, account, set);
    // Weeks count from 1: ten days after the start, 10 / 7 + 1 gives week 2.
    const std::int64_t week = (world.clock.Now() - round.start) / (7 * secondsInDay) + 1;
    std::vector<std::int64_t> groups;
    Json::List next;
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym])) {
        // Ids that differ only in their last digit form a group: 123 and 124 both belong to group
        // 12.
        const std::int64_t id = NumberOf(challenge, "challenge_id"_sym), group = id / 10;
        // A quest that is skipped here doesn't take its group's place. If 123 is completed, 124 is
        // offered; if 123 is open, 124 waits.
        if (!challenge.Read(kind, false) || NumberOf(challenge, "week_id"_sym) > week || Holds(completed, id)
            || std::ranges::find(groups, group) != groups.end())
            continue;
        groups.push_back(group);
        next.push_back(id);
    }
    return next;
}

// Completed ones stay until their time is over.
Json::List BonusQuests(const World& world, const Json& set, const Round& round)
{
    Json::List ids;
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym]))
        if (challenge.Read("bonus"_sym, false) && FindBonusTime(challenge, round).IsOn(world.clock.Now()))
            ids.push_back(challenge["challenge_id"_sym]);
    return ids;
}

// The order of the definitions matters: Today picks by position in this list, so adding or moving
// a daily quest changes what the calendar names for a day.
Json::List DailyQuests(const Json& set)
{
    Json::List ids;
    for (const Json& challenge : Items(set["details"_sym]["challenges"_sym]))
        if (challenge.Read("daily"_sym, false))
            ids.push_back(challenge["challenge_id"_sym]);
    return ids;
}

// The quests of the day: those that the calendar names, or what they were replaced by.
Json::List Today(const World& world, const Account& account, const Json& set, const Round& round)
{
    const Json::List all = DailyQuests(set);
    const std::int64_t day = (world.clock.Now() - round.start) / secondsInDay;
    const Json& record = RecordOf(world, account, CurrentSeason(world));
    // The day is stored plus one, so the first day of the season is kept as 1 and not as 0. On the
    // next day the number no longer matches and the calendar decides again.
    if (NumberOf(record, "replaced_on"_sym) == day + 1)
        return Items(record["daily_quests"_sym]);
    Json::List today;
    // The calendar walks through the list three at a time and begins again at its end. With 7
    // quests, day 2 gives positions 6, 0 and 1. The smaller bound avoids naming a quest twice when
    // there are fewer than three, and an empty list never reaches the division.
    for (std::int64_t slot = 0; slot < std::min<std::int64_t>(dailySlots, std::ssize(all)); ++slot)
        today.push_back(all[static_cast<std::size_t>((day * dailySlots + slot) % std::ssize(all))]);
    return today;
}

Json::List Replaced(const World& world, const Account& account, const Round& round)
{
    const Json& record = RecordOf(world, account, CurrentSeason(world));
    const bool isOfToday = NumberOf(record, "replaced_on"_sym) == (world.clock.Now() - round.start) / secondsInDay + 1;
    Json::List replaced = isOfToday ? Items(record["daily_quests_replaced"_sym]) : Json::List();
    // One mark for each slot, padded with false, so that callers can index it with any slot of the
    // day. Marks of an earlier day are dropped above.
    replaced.resize(dailySlots, false);
    return replaced;
}

// Levels as far as the experience goes. Each after the last brings a token, with the pass two.
void LevelUp(Json& record)
{
    // From level 29 with 250 experience: level 30 with 150 left, then level 31 with 50 left. Only
    // the second step goes beyond the last level and brings a token, or two with the pass.
    while (NumberOf(record, "level_xp"_sym) >= experienceForLevel) {
        Gain(At(record, "level_xp"_sym), -experienceForLevel);
        Gain(At(record, "level"_sym), 1);
        if (NumberOf(record, "level"_sym) > lastLevel)
            Gain(At(record, "bonus_tokens"_sym), HasSeasonPass(record) ? 2 : 1);
    }
}

// Fill the returned entry before the next one is added, as a growing list may move its entries.
Json& Tell(Json::List& actions, const char* name)
{
    Json& action = actions.emplace_back();
    action.Set("action"_sym, name);
    return action;
}

}

// Nothing between seasons, so callers must be ready for that. If several run at once, the first in
// the definitions counts.
const Json& CurrentSeason(const World& world)
{
    static const Json none;
    for (const Json& season : Items(world.definitions.Records("season")))
        if (RoundOf(world, season).IsOn(world.clock.Now()))
            return season;
    return none;
}

// Unlike CurrentSeason this still returns a season whose turn has ended, as long as no other has
// begun since. It is nothing only if there are no seasons at all. Of two that began at the same
// moment the first in the definitions wins.
const Json& LatestSeason(const World& world)
{
    static const Json none;
    const Json* latest = &none;
    for (const Json& season : Items(world.definitions.Records("season")))
        if (latest->IsNothing() || RoundOf(world, season).start > RoundOf(world, *latest).start)
            latest = &season;
    return *latest;
}

std::int64_t SecondsLeftInSeason(const World& world)
{
    return RoundOf(world, CurrentSeason(world)).end - world.clock.Now();
}

Json& SeasonRecord(const World& world, Account& account)
{
    const Json& season = CurrentSeason(world);
    if (season.IsNothing())
        throw Denial("There is no season now");
    return EnsureRecord(world, account, season);
}

// Asks first, because SeasonRecord would deny the call between seasons, and having none to join is
// no error here.
void JoinSeason(const World& world, Account& account)
{
    if (!CurrentSeason(world).IsNothing())
        SeasonRecord(world, account);
}

// Looks without making a record first: an account that took no part in a season that is over must
// not get a record of it now. Such an account falls through to SeasonRecord, which denies the call
// if no season runs.
Json& ClaimableRecord(const World& world, Account& account)
{
    const Json& latest = LatestSeason(world);
    if (RecordOf(world, account, latest).IsNothing())
        return SeasonRecord(world, account);
    return EnsureRecord(world, account, latest);
}

// With turn 3 as the season's latest, a record of turn 2 is past, and one of turn 3 is past only
// once another season is the latest. A record of turn 4, made while the clock was ahead, is not.
bool IsPast(const World& world, const Json& season, const Json& record)
{
    const std::int64_t round = NumberOf(record, "round"_sym), latest = RoundOf(world, season).number;
    return round < latest || (round == latest && season["id"_sym] != LatestSeason(world)["id"_sym]);
}

bool HasSeasonPass(const Json& record)
{
    return NumberOf(record, "has_season_pass"_sym) == 1;
}

bool HasSeasonPass(const World& world, const Account& account)
{
    return HasSeasonPass(RecordOf(world, account, CurrentSeason(world)));
}

// Days are counted from the start of the round, which must not lie ahead. After 90,000 seconds,
// 3,600 of the second day are gone and 82,800 are left. Exactly at the change of day the result is
// a whole day, never 0.
std::int64_t SecondsToNextDay(const World& world, const Round& round)
{
    return secondsInDay - (world.clock.Now() - round.start) % secondsInDay;
}

// The result is a Round so that IsOn can be asked of it; number and next are simply those of the
// season. From 7 and days 3 mean the eighth to the tenth day. With 0 days start equals end and it
// is never on.
Round FindBonusTime(const Json& challenge, const Round& season)
{
    const std::int64_t start = season.start + NumberOf(challenge, "from"_sym) * secondsInDay;
    const std::int64_t end = start + NumberOf(challenge, "days"_sym) * secondsInDay;
    return {season.number, start, end, season.next};
}

// The set and the round must be those of the season that runs now, since Today looks for replaced
// quests in the current season's record.
void TellQuests(const World& world, const Account& account, const Json& set, const Round& round, Json& state)
{
    state.Set("available_bonus_challenges"_sym, BonusQuests(world, set, round));
    state.Set("random_challenges"_sym, Today(world, account, set, round));
    state.Set("available_seasonal_challenges"_sym, NextOfGroups(world, account, set, round, "seasonal"_sym));
    state.Set("available_milestone_challenges"_sym, NextOfGroups(world, account, set, round, "milestone"_sym));
}

// With what it will be converted into; nothing if the account has none.
Json FavorOfSeason(const World& world, const Account& account, const Json& season)
{
    // The entry is returned by value, so it doesn't depend on how long the list from Favors lives.
    for (const Json& favor : Favors(world, account))
        if (favor["currency_id"_sym] == season["reset_currency_id"_sym])
            return favor;
    return {};
}

void TellProgress(const World& world, Account& account, Json::List& actions)
{
    // Each entry carries totals, not gains, so this has to come after all changes to the record
    // and the purse. SeasonRecord denies the call between seasons; callers that may be there check
    // first.
    const Json& season = CurrentSeason(world);
    const Json& record = SeasonRecord(world, account);
    Json& experience = Tell(actions, "season_earn_xp");
    experience.Set("xp_after"_sym, record["level_xp"_sym]);
    experience.Set("level_after"_sym, record["level"_sym]);
    experience.Set("bonus_tokens_after"_sym, NumberOf(record, "bonus_tokens"_sym));
    // TellLocks also fills in the single rewards, but only the tiers are passed on here.
    Json locks;
    TellLocks(world, season, record, locks);
    experience.Set("reward_tiers_locked"_sym, locks["reward_tiers_locked"_sym]);
    Tell(actions, "season_earn_currency").Set("currency_after"_sym, NumberOf(record, "currency"_sym));
    if (const Json favor = FavorOfSeason(world, account, season); !favor.IsNothing()) {
        Json& earned = Tell(actions, "season_earn_favor");
        earned.Set("favor_after"_sym, favor["current_amount"_sym]);
        earned.Set("reset_currency_user_data"_sym, favor);
    }
}

// The favor of the season grows by a percentage, from at least this amount.
void GrowFavor(const World& world, Account& account, std::int64_t percent, double least = 0)
{
    // With 120 in the purse, 10 percent and a least of 300, the total becomes 330, so 210 are
    // earned. Without a least it becomes 132 and 12 are earned. An account without a purse for
    // this favor gets nothing.
    const std::int64_t favor = NumberOf(CurrentSeason(world), "reset_currency_id"_sym);
    if (const Json* const purse = FindPurse(account, favor)) {
        const double amount = purse->Read("current_amount"_sym, 0.0);
        const double grown = std::max(amount, least) * (1 + static_cast<double>(percent) / 100);
        EarnFavor(account, favor, std::round(grown) - amount);
    }
}

// Books one completed quest and then tells the client the new state. It doesn't ask whether the
// quest was booked before, so it must be called once for each completion. Between seasons it does
// nothing.
void CompleteQuest(const World& world, Account& account, const Json& set, const Json& challenge, Json::List& actions)
{
    const Json& season = CurrentSeason(world);
    if (season.IsNothing())
        return;
    const Json& details = set["details"_sym];
    const double points = challenge.Read("points"_sym, 0.0);
    // Halves go to the even neighbour in the usual rounding mode: 25 points at a ratio of 0.5 are
    // 12.5 and count as 12.
    const auto times = [&](base::Symbol ratio) {
        return static_cast<std::int64_t>(std::nearbyint(points * details.Read(ratio, 0.0)));
    };
    Json& record = SeasonRecord(world, account);
    Gain(At(record, "level_xp"_sym), times("season_xp_ratio"_sym));
    const bool isBonus = challenge.Read("bonus"_sym, false); // brings experience only
    Gain(At(record, "currency"_sym), isBonus ? 0 : times("season_currency_ratio"_sym));
    // Comes after the experience has been added and before anything is told, so the client hears
    // of the final level and tokens.
    LevelUp(record);
    // The kinds are separate flags, so a quest that has two of them counts for both.
    for (const auto& [kind, count] : {std::pair{"daily"_sym, "daily_quests_completed"_sym},
             std::pair{"seasonal"_sym, "seasonal_quests_completed"_sym},
             std::pair{"milestone"_sym, "milestone_quests_completed"_sym}})
        if (challenge.Read(kind, false))
            Gain(At(record, count), 1);
    Json done;
    done.Set("season_id"_sym, season["id"_sym]);
    done.Set("challenge_id"_sym, challenge["challenge_id"_sym]);
    done.Set("completed_date"_sym, base::Date::FromSeconds(world.clock.Now()).Format("yyyy-MM-dd HH:mm:ss"));
    Json::List& history = ListAt(record, "challenge_history"_sym);
    // The newest entry stands first.
    history.insert(history.begin(), std::move(done));
    // The least amount makes the first quest bring favor even to an empty purse, where a
    // percentage alone would give 0.
    if (!isBonus)
        GrowFavor(world, account, times("season_favor_ratio"_sym), firstFavor);

    TellQuestRewards(world, account, set, actions);
}

void TellQuestRewards(const World& world, Account& account, const Json& set, Json::List& actions)
{
    const Json& season = CurrentSeason(world);
    if (season.IsNothing())
        return;
    TellProgress(world, account, actions);
    // Completing a quest can bring up the next of its group, so both lists are worked out again
    // and sent whole. The daily and bonus quests that TellQuests adds are not sent here.
    Json offered;
    TellQuests(world, account, set, RoundOf(world, season), offered);
    for (const auto& [action, list] :
        {std::pair{"update_available_seasonal_challenges", "available_seasonal_challenges"_sym},
            std::pair{"update_available_milestone_challenges", "available_milestone_challenges"_sym}})
        Tell(actions, action).Set(list, offered[list]);
}

// The first pack with such a property counts. Nothing if no pack has one.
const Json& SeasonBoost(const World& world)
{
    static const Json none;
    const Json::List& packs = Items(world.definitions.Records("premium_item"));
    const auto found
        = std::ranges::find_if(packs, [](const Json& pack) { return pack["properties"_sym].Has("season_boost"_sym); });
    return found == packs.end() ? none : *found;
}

// The mark belongs to the record of one turn, so each new turn begins without it.
bool IsSeasonBoosted(const World& world, const Account& account)
{
    return RecordOf(world, account, CurrentSeason(world)).Read("is_boosted"_sym, false);
}

void BoostSeason(const World& world, Account& account)
{
    const Json& gain = SeasonBoost(world)["properties"_sym]["season_boost"_sym];
    // Between seasons this denies the call before anything has changed.
    Json& record = SeasonRecord(world, account);
    record.Set("is_boosted"_sym, true);
    Gain(At(record, "level_xp"_sym), NumberOf(gain, "experience"_sym));
    // The experience may be worth several levels at once; LevelUp takes them all.
    LevelUp(record);
    // No least amount here, unlike with quests: an empty purse stays empty.
    GrowFavor(world, account, NumberOf(gain, "favor_percent"_sym));
}

namespace
{

// Level 12 gives 0.12, and from level 30 on it stays at 0.3. Without a record the level counts as
// 1, which gives 0.01.
double FavorBonusOf(const Json& record)
{
    return static_cast<double>(std::min(record.Read("level"_sym, std::int64_t(1)), lastLevel)) / 100;
}

}

// A currency that is no season's favor gets no bonus. The record is that of the latest turn, even
// if this has ended.
double FavorBonusOfSeason(const World& world, const Account& account, std::int64_t currency)
{
    for (const Json& season : Items(world.definitions.Records("season")))
        if (NumberOf(season, "reset_currency_id"_sym) == currency)
            return FavorBonusOf(RecordOf(world, account, season));
    return 0;
}

// Must run before the account joins the turn that has begun. With a record of that turn in place,
// the newest record would no longer be older than the turn, and the favor of the earlier one would
// not be converted.
void ConvertFavorOfPastTurns(const World& world, Account& account)
{
    if (TimeBeforeClockWentBack(world, account)) // perhaps a turn that seems to lie ahead has begun
        return;
    for (const Json& season : Items(world.definitions.Records("season"))) {
        const std::int64_t favor = NumberOf(season, "reset_currency_id"_sym), turn = RoundOf(world, season).number;
        // Favor of a turn that isn't over was converted while the clock was ahead.
        if (const Json* const purse = FindPurse(account, favor))
            if (const Json::List& done = Items((*purse)["converted_currency"_sym]);
                !done.empty() && done.back().Read("of_turn"_sym, std::int64_t(-1)) >= turn)
                TakeBackConversion(account, favor);
        // A copy of the newest record that was joined in its time. Records lie in order of use,
        // not of turns, so all of them have to be compared.
        Json last;
        // Say the account has records 3 and 4, and 4 was joined early. While turn 3 is the latest,
        // 4 is marked. Once turn 4 begins, its mark is taken off and it is passed over this once,
        // so 3 is the newest and its favor is converted. On the next call 4 counts, and nothing
        // more is converted.
        for (Json& record : RecordsAt(account.details, "season_details"_sym)) {
            const std::int64_t round = NumberOf(record, "round"_sym);
            if (record["id"_sym] != season["id"_sym])
                continue;
            // The turn was joined while the clock was ahead. When it really begins, it is joined after this.
            if (round > turn)
                record.Set("joined_early"_sym, true);
            else if (record.Read("joined_early"_sym, false))
                record.Set("joined_early"_sym, false);
            else if (round >= NumberOf(last, "round"_sym))
                last = record;
        }
        // The bonus is that of the level reached in the turn that is over. The number of that turn
        // is noted with the conversion, because the check above needs it to tell whether the
        // conversion came too early.
        if (last.AsDictionary() && NumberOf(last, "round"_sym) < turn
            && ConvertFavor(world, account, favor, everyFavor, FavorBonusOf(last)))
            ListAt(*FindPurse(account, favor), "converted_currency"_sym).back().Set("of_turn"_sym, last["round"_sym]);
    }
}

// Of what the client sends, only these two marks for the current season are taken over; progress
// in the save is ignored.
void TakeSeasons(const World& world, const Json& save, Account& account)
{
    const Json& season = CurrentSeason(world);
    for (const Json& sent : Items(save["season_data"_sym]))
        if (!season.IsNothing() && sent["season_id"_sym] == season["id"_sym])
            for (const base::Symbol seen : {"seen_start_notif"_sym, "seen_near_end_notif"_sym})
                At(SeasonRecord(world, account), "user_data"_sym).Set(seen, sent[seen]);
}

bool ReplaceDaily(const World& world, Account& account, std::int64_t slot)
{
    const Json& season = CurrentSeason(world);
    const Json& set = world.definitions.Find("challenge_set", NumberOf(season, "challenge_set_id"_sym));
    const Round round = RoundOf(world, season);
    Json::List today = Today(world, account, set, round), replaced = Replaced(world, account, round);
    // The range is checked first because the later conditions index with the slot. A slot can be
    // replaced once a day, and not after its quest is completed.
    if (slot < 0 || slot >= std::ssize(today) || replaced[static_cast<std::size_t>(slot)] == Json(true)
        || Holds(CompletedChallenges(world, account, set), today[static_cast<std::size_t>(slot)]))
        return false;
    Json::List others = DailyQuests(set);
    // All quests of the day are taken out, also the one to be replaced, so the new one differs
    // from each of them. If the season has no other daily quests, nothing is left and the call
    // fails.
    std::erase_if(others, [&](const Json& id) { return Holds(today, id); });
    if (others.empty())
        return false;
    today[static_cast<std::size_t>(slot)]
        = others[static_cast<std::size_t>(base::SharedRandom().Next(0, static_cast<std::int32_t>(others.size())))];
    replaced[static_cast<std::size_t>(slot)] = true;
    // Fetched only now, so a refused replacement leaves the account as it was.
    Json& record = SeasonRecord(world, account);
    record.Set("replaced_on"_sym, (world.clock.Now() - round.start) / secondsInDay + 1);
    // The whole day's list is stored, not just the new quest, since Today returns it as it is for
    // the rest of the day.
    record.Set("daily_quests"_sym, std::move(today));
    record.Set("daily_quests_replaced"_sym, std::move(replaced));
    return true;
}

void TellSeasonDefines(const World& world, Json& defines)
{
    // A copy, as the dates below depend on the moment and must not get into the definitions.
    Json::List seasons = Items(world.definitions.Records("season"));
    for (Json& season : seasons) {
        const Round round = RoundOf(world, season);
        // Both dates are told in seconds from now: a season that began two days ago has -172,800.
        // The turn is the latest begun, so the end is negative too once it is over.
        season.Set("start_date"_sym, round.start - world.clock.Now());
        season.Set("end_date"_sym, round.end - world.clock.Now());
        CompleteLink(world, season, "blog_link"_sym);
    }
    defines.Set("season_defines"_sym, std::move(seasons));
}

namespace
{

// The season that a client shows: the one that runs or, after its end, the one that the account took part in, or the
// next one.
struct Shown {
    const Json& season;
    Round round;
    // The name under which SeasonDetails tells the season's id.
    base::Symbol phase;
};

// There must be at least one season; SeasonDetails makes sure of it before the call.
Shown FindShown(const World& world, const Account& account)
{
    const std::int64_t now = world.clock.Now();
    const Json& latest = LatestSeason(world);
    const Round last = RoundOf(world, latest);
    if (last.IsOn(now))
        return {latest, last, "current_season_id"_sym};
    // Looks for the season whose following turn begins soonest, which may be the latest season
    // itself.
    const Json* next = &latest;
    for (const Json& season : Items(world.definitions.Records("season")))
        if (RoundOf(world, season).next < RoundOf(world, *next).next)
            next = &season;
    const Round before = RoundOf(world, *next);
    // The look back is only for accounts with a record of the latest season, and it ends a day
    // before the next start. The others see the next season at once.
    if (before.next - now > lookAhead && !RecordOf(world, account, latest).IsNothing())
        return {latest, last, "postview_season_id"_sym};
    // The coming turn is derived from the one before it. If that is number 2, from day 100 to 114
    // with the next on day 128, this is number 3 from day 128 to 142. Its own `next` isn't filled
    // in and stays 0. A season that never ran has number -1 here, so its first turn gets 0.
    return {
        *next, {before.number + 1, before.next, before.next + (before.end - before.start)}, "preview_season_id"_sym};
}

void TellBoost(const World& world, const Account& account, Json& told)
{
    const Json& boost = SeasonBoost(world);
    // The pack is offered only as long as this turn isn't boosted.
    if (boost.IsNothing() || IsSeasonBoosted(world, account))
        return;
    const Json& gain = boost["properties"_sym]["season_boost"_sym];
    told.Set("season_rewards_tier_premium_item_id"_sym, boost["id"_sym]);
    told.Set("reward_tier_xp_increase"_sym, gain["experience"_sym]);
    told.Set("reward_tier_favor_percent_increase"_sym, gain["favor_percent"_sym]);
}

}

Json SeasonDetails(const World& world, const Account& account)
{
    const std::int64_t now = world.clock.Now();
    Json told;
    // All four are set to -1 first, so the phases that don't apply are still named. Besides the
    // latest season only the phase that FindShown chose gets an id.
    for (const base::Symbol phase :
        {"latest_season_id"_sym, "current_season_id"_sym, "preview_season_id"_sym, "postview_season_id"_sym})
        told.Set(phase, -1);
    told.Set("season_xp_graphic_id"_sym, experienceGraphic);
    told.Set("server_date"_sym, base::Date::FromSeconds(now).Format("yyyy-MM-dd HH:mm:ss"));
    if (LatestSeason(world).IsNothing())
        return told;

    const auto [season, round, phase] = FindShown(world, account);
    told.Set("latest_season_id"_sym, LatestSeason(world)["id"_sym]);
    told.Set(phase, season["id"_sym]);
    for (const Json& pack : Items(world.definitions.Records("premium_item")))
        if (pack["properties"_sym]["season_id"_sym] == season["id"_sym]) {
            told.Set("season_pass_premium_item_id"_sym, pack["id"_sym]);
            told.Set("season_pass_graphic_id"_sym, pack["properties"_sym]["shop_data"_sym]["graphic_id"_sym]);
        }
    told.Set("season_bonus_token_graphic_id"_sym, season["currency_graphic_id"_sym]);
    if (round.IsOn(now))
        TellBoost(world, account, told);

    // Searched by the number of the turn shown. RecordOf wouldn't do, as it takes the latest turn
    // that has begun, and a preview shows the one after it.
    const Json* const kept
        = FindRecordOf(round.number, account.details["season_details"_sym], Keys(), NumberOf(season, "id"_sym));
    // Works on a copy, so what is added below for the client never reaches the account. Without a
    // record the level is 1 in a season that has begun and 0 in a preview, where everything that
    // needs level 1 is then told as locked.
    Json record = kept ? *kept : Json(Json::Dictionary{{"level"_sym, Json(round.start <= now ? 1 : 0)}});
    record.Set("id"_sym, season["id"_sym]);
    record.Set("level_goal"_sym, experienceForLevel);
    // A fraction of the way to the next level: 50 experience of 100 give 0.5.
    record.Set("level_progress"_sym,
        static_cast<double>(NumberOf(record, "level_xp"_sym)) / static_cast<double>(experienceForLevel));
    record.Set("has_season_pass"_sym, std::int64_t(HasSeasonPass(record)));
    // Never negative: a season that runs has 0 seconds to its start, and one that is over has 0 to
    // both.
    record.Set("time_to_start"_sym, std::max<std::int64_t>(0, round.start - now));
    record.Set("time_to_end"_sym, std::max<std::int64_t>(0, round.end - now));
    record.Set("start_timestamp"_sym, round.start);
    record.Set("end_timestamp"_sym, round.end);
    record.Set("daily_quests_replaced"_sym, Replaced(world, account, round));
    if (const Json favor = FavorOfSeason(world, account, season); !favor.IsNothing())
        record.Set("reset_currency_user_data"_sym, favor);
    // Reads the level and the pass from the same object that it writes to, so the level has to be
    // in place by now.
    TellLocks(world, season, record, record);
    TellWarnings(world, account, season, record);
    told.Set("season_data"_sym, Json::List{std::move(record)});
    return told;
}

}
