/*
 * Runs a group campaign of seven days, whose state is kept in the account of its host, while every
 * player's own record holds just the ids of host and campaign. Reading goes through CampaignOf,
 * which brings a copy up to the present; changes go through ChangeCampaign, which brings the
 * record itself up to the present first. Time passes when somebody looks: Advance credits the
 * players' rates since the last look and allows for a clock that jumped. ReportTrialsDamage sets
 * those rates from the damage of parties. Payments of guests wait in the campaign as numbered
 * entries until SettleFlasks books them.
 */
#include "playserver/trials.h"

#include "base/codec.h"
#include "base/number.h"
#include "base/random.h"
#include "base/text.h"
#include "playserver/item_levels.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

constexpr std::size_t seats = 5, mostStones = 50;
// The length of a day comes from the campaign, while the last two values are plain seconds. The
// table of errands has a row for each of the days, so a larger number of days needs new rows
// there, or they would be zero.
constexpr std::int64_t days = 7, firstTokens = 3, refreshEvery = 30, restAfterCampaign = 600;

const Json& RecordOf(const Account& account)
{
    return account.details["trials_data"_sym];
}

const Json& DifficultyOf(const World& world, const Json& campaign)
{
    return world.definitions.Find("trials_difficulty", NumberOf(campaign, "difficulty_id"_sym));
}

std::int64_t DayLengthOf(const Json& record)
{
    // Without a value a day lasts an hour. The lower bound keeps the division in HealthOf away
    // from zero.
    return std::max<std::int64_t>(60, record.Read("day_seconds"_sym, std::int64_t(3600)));
}

// A campaign keeps the days with which it was opened, and its health is made for them.
double HealthOf(const World& world, const Json& campaign)
{
    // If a campaign was opened with days of 1800 seconds and the difficulty now says 3600, it has
    // half the health, as there is half the time to deal damage.
    const Json& difficulty = DifficultyOf(world, campaign);
    return difficulty.Read("zhavarr_health"_sym, 1.0) * static_cast<double>(DayLengthOf(campaign))
        / static_cast<double>(DayLengthOf(difficulty));
}

double TotalDamage(const Json& campaign)
{
    double total = 0;
    for (const Json& player : Items(campaign["players"_sym]))
        total += player.Read("total_damage"_sym, 0.0);
    return total;
}

void StartDay(Json& player)
{
    // With the rate at 0 a player adds nothing on the new day until one of his parties reports
    // damage again. Advance resets "dmg_today" itself.
    for (const base::Symbol key : {"dps"_sym, "trials_adventure_damage_done"_sym})
        player.Set(key, 0);
    player.Set("ended_runs"_sym, Json::Dictionary());
}

void Copy(const Json& from, Json& to, std::initializer_list<base::Symbol> keys)
{
    // A key that is missing in the source becomes 0 in the target instead of keeping its value, so
    // UndoLeap also takes back fields that didn't exist when the leap was noted.
    for (const base::Symbol key : keys)
        to.Set(key, from.Has(key) ? from[key] : Json(0));
}

void CopyProgress(const Json& from, Json& to)
{
    Copy(from, to, {"updated"_sym, "day"_sym, "zhavarr_defeated"_sym});
}

void CopyPlayerProgress(const Json& from, Json& to)
{
    Copy(from, to,
        {"dps"_sym, "dmg_today"_sym, "total_damage"_sym, "trials_adventure_damage_done"_sym, "ended_runs"_sym});
}

std::int64_t LengthOf(const Json& leap)
{
    return NumberOf(leap, "to"_sym) - NumberOf(leap, "updated"_sym);
}

// The clock may be ahead for a while, and a campaign would be over. So before a long time passes at once, "leaps" keeps
// how far it was.
void NoteLeap(Json& campaign, std::int64_t now)
{
    constexpr std::int64_t longest = 600; // between two looks while somebody plays
    constexpr std::size_t mostLeaps = 20;
    if (!IsRunning(campaign) || now - NumberOf(campaign, "updated"_sym) <= longest)
        return;
    // Must be written before Advance counts the time. "updated" is where the campaign stood, "to"
    // is where the clock stands now. Players are kept by their places, without their ids.
    Json leap;
    leap.Set("to"_sym, now);
    CopyProgress(campaign, leap);
    for (const Json& player : Items(campaign["players"_sym]))
        CopyPlayerProgress(player, ListAt(leap, "players"_sym).emplace_back());
    Json::List& leaps = RecordsAt(campaign, "leaps"_sym); // oldest first
    leaps.push_back(std::move(leap));
    if (leaps.size() > mostLeaps) // short ones are pauses
        leaps.erase(std::ranges::min_element(leaps, {}, LengthOf));
}

// The clock shows a time within a leap: it was ahead, and the campaign goes on from before. Whatever came later was
// played by the wrong clock, too.
void UndoLeap(Json& campaign, std::int64_t now)
{
    Json::List& leaps = RecordsAt(campaign, "leaps"_sym);
    // The start belongs to a leap, its end doesn't. After a leap from 1000 to 9000, a clock at
    // 9000 is normal, while one at 5000 sets the campaign back to 1000, and Advance counts from
    // there to 5000 again.
    const auto found = std::ranges::find_if(
        leaps, [=](const Json& one) { return now >= NumberOf(one, "updated"_sym) && now < NumberOf(one, "to"_sym); });
    if (found == leaps.end())
        return;
    // Copied, since the next line erases it along with all later leaps.
    const Json leap = *found;
    leaps.erase(found, leaps.end());
    CopyProgress(leap, campaign);
    Json::List& players = ListAt(campaign, "players"_sym);
    const std::span<const Json> before = leap["players"_sym].Items();
    for (std::size_t i = 0; i < std::min(players.size(), before.size()); ++i)
        CopyPlayerProgress(before[i], players[i]);
}

void Shift(Json& campaign, std::int64_t seconds)
{
    // Both move together, so the campaign stays at the same point of the same day.
    for (const base::Symbol key : {"started_at"_sym, "updated"_sym})
        Gain(At(campaign, key), seconds);
}

// If the clock was behind when the campaign was set back, the time that it now leaps ahead hasn't passed.
void ReturnToLaterTime(Json& campaign, std::int64_t now)
{
    // Say the campaign was set back by 500 seconds, and the clock is now 510 past the last look.
    // Then the campaign moves forward by 500, and just 10 seconds are left to count.
    const std::int64_t back = NumberOf(campaign, "set_back"_sym);
    if (back == 0 || !IsRunning(campaign) || now - NumberOf(campaign, "updated"_sym) < back)
        return;
    Shift(campaign, back);
    campaign.Set("set_back"_sym, 0);
}

// Lets time pass in a campaign, day by day.
void Advance(const World& world, Json& campaign)
{
    RecordsAt(campaign, "players"_sym);
    const std::int64_t now = world.clock.Now(), length = DayLengthOf(campaign);
    const double health = HealthOf(world, campaign);
    // The order matters. UndoLeap may restore an earlier "updated", from which the next two
    // measure. ReturnToLaterTime has to move the campaign before NoteLeap, which would otherwise
    // note the clock's correction as a leap.
    UndoLeap(campaign, now);
    ReturnToLaterTime(campaign, now);
    NoteLeap(campaign, now);
    // When the campaign has begun while the clock was ahead, the day goes on from where it was.
    if (const std::int64_t ahead = NumberOf(campaign, "updated"_sym) - now; ahead > 0 && IsRunning(campaign)) {
        // With "updated" at 5000 and the clock at 4400, the campaign moves back by 600. "set_back"
        // sums up such steps for ReturnToLaterTime.
        Shift(campaign, -ahead);
        Gain(At(campaign, "set_back"_sym), ahead);
    }
    // A round goes up to the present or to the end of the day, whichever comes first, so a long
    // absence is counted through several days.
    while (IsRunning(campaign)) {
        const std::int64_t from = NumberOf(campaign, "updated"_sym), day = NumberOf(campaign, "day"_sym);
        const std::int64_t dayEnd = NumberOf(campaign, "started_at"_sym) + (day + 1) * length;
        const std::int64_t until = std::min(now, dayEnd);
        const auto passed = static_cast<double>(std::max<std::int64_t>(0, until - from));
        for (Json& player : ListAt(campaign, "players"_sym)) {
            // At the end of a day the last rate counts as if it had held since morning. If a day
            // has 3600 seconds and 1000 of them were counted at rate 1, a rate of 2 at its end
            // adds 7200 - 1000 = 6200. After a fall of the rate the difference can be negative,
            // and then the total stays as it is.
            const double rate = player.Read("dps"_sym, 0.0), today = player.Read("dmg_today"_sym, 0.0);
            const double more = until == dayEnd ? rate * static_cast<double>(length) - today : rate * passed;
            player.Set("dmg_today"_sym, until == dayEnd ? 0.0 : today + more);
            player.Set("total_damage"_sym, player.Read("total_damage"_sym, 0.0) + std::max(0.0, more));
            if (until == dayEnd)
                StartDay(player);
        }
        campaign.Set("updated"_sym, until);
        // Decided in every round, so the campaign can end in the middle of a day. IsRunning then
        // ends the counting.
        campaign.Set("zhavarr_defeated"_sym, TotalDamage(campaign) >= health);
        if (until < dayEnd)
            return;
        campaign.Set("day"_sym, day + 1);
    }
}

// The percentage of an effect that makes the whole party hit harder: "assault_party_dps_mult,10". 0 for all others.
double HitsHarder(const std::string& effect)
{
    // Without a comma, npos + 1 wraps around to 0 and the whole text goes to the parser. A bare
    // name isn't a number, so it counts as 0.
    const std::size_t comma = effect.find(',');
    return effect.substr(0, comma) == "assault_party_dps_mult" ? base::ParseReal(effect.substr(comma + 1)).value_or(0)
                                                               : 0;
}

double FactorOf(const Json& potion, double count)
{
    // Potions multiply: two of 10 percent give 1.1 * 1.1 = 1.21.
    return std::pow(1 + HitsHarder(potion.Read("effect"_sym, std::string())) / 100, count);
}

// The factor by which heroes and potions change everybody's rate.
double PartyFactor(const World& world, const Json& campaign)
{
    double factor = 1;
    for (const Json& player : Items(campaign["players"_sym])) {
        const Json& hero = world.definitions.Find("hero", NumberOf(player, "hero_id"_sym));
        const Json& effect = world.definitions.Find("effect", NumberOf(hero["properties"_sym], "trials_effect_id"_sym));
        // Item levels strengthen the hero's effect: 10 percent with an average of 250 become 10 /
        // 100 * (1 + 0.004 * 250) = 0.2, a factor of 1.2. It counts for the whole party, whoever
        // brings the hero.
        for (const Json& key : Items(effect["effect_keys"_sym]))
            factor *= 1
                + HitsHarder(key.Read("effect_string"_sym, std::string())) / 100
                    * (1 + 0.004 * player.Read("ilvls"_sym, 0.0));
    }
    // The ids of potions are the keys of a dictionary and so are texts, which have to become
    // numbers for the lookup.
    for (const auto& [id, count] : Entries(campaign["active_potions"_sym]))
        factor *= FactorOf(world.definitions.Find("buff", Json(id.Text()).To<std::int64_t>(0)), count.To(0.0));
    return factor;
}

// --- Each day has an errand. Players who have completed its area hit harder until the campaign ends.

struct Errand {
    std::int64_t area;
    std::int64_t bonus;
};
// The index is the day, counted from 0. On the first day a player has to get beyond area 15, which
// adds 2 to his rate before the party's factor. All seven together add 23.
constexpr Errand errands[days] = {{15, 2}, {20, 2}, {25, 3}, {30, 3}, {35, 4}, {40, 4}, {50, 5}};

bool HasDone(const Json& player, std::int64_t day)
{
    return Holds(Items(player["errands"_sym]), day);
}

std::int64_t BonusOf(const Json& player)
{
    std::int64_t bonus = 0;
    for (std::int64_t day = 0; day < days; ++day)
        bonus += HasDone(player, day) ? errands[day].bonus : 0;
    return bonus;
}

void TellErrands(Json& told, const Json& player, std::int64_t day)
{
    Json::List bonuses, done;
    for (std::int64_t i = 0; i < days; ++i) {
        bonuses.emplace_back(errands[i].bonus);
        done.emplace_back(HasDone(player, i));
    }
    told.Set("dps_bonus_by_day"_sym, std::move(bonuses));
    told.Set("dps_bonuses_earned"_sym, std::move(done));
    // The day is 7 when all days have passed. The last errand is told then, since an index of 7
    // would be outside the table.
    const Errand& today = errands[std::min(day, days - 1)];
    told.Set("reset_goal_requirement"_sym, today.area);
    told.Set("reset_goal_bonus"_sym, today.bonus);
    told.Set("reset_goal_active"_sym, !HasDone(player, day));
}

// --- Parties on the mountain

bool IsOnMountain(const World& world, const Party& party)
{
    // The definitions decide: the party's adventure leads to its campaign, and that one carries
    // the mark.
    const Json& adventure = world.definitions.Find("adventure", party.Adventure());
    const Json& campaign = world.definitions.Find("campaign", NumberOf(adventure, "campaign_id"_sym));
    return campaign["properties"_sym].Read("is_trials"_sym, false);
}

// A party's damage counts only on the day on which it has set out.
bool HasSetOutToday(const Json& campaign, const Party& party)
{
    // For a start at 10000 and days of 3600 seconds, the morning of day 2 is 10000 + 2 * 3600 =
    // 17200. A party that set out before it has to set out anew to count.
    const std::int64_t morning
        = NumberOf(campaign, "started_at"_sym) + NumberOf(campaign, "day"_sym) * DayLengthOf(campaign);
    return NumberOf(party.details["stats"_sym], "last_choose_objective_time"_sym) >= morning;
}

// The damage of the party's run and of those that have ended today. A run may end twice, if the server dies before it
// has written the guest's account.
double DamageToday(Json& player, const Party& party, Run run)
{
    const Json& stats = party.details["stats"_sym];
    const double ofRun = stats.Read("this_reset_damage_dealt"_sym, 0.0);
    // The party and the time of setting out name a run, so a second report of its end replaces the
    // first. If "3-100" ended with 50 and "3-900" now ends with 20, the sum is 70, and it is 70
    // again when that end is repeated, because the sum skips the run's own entry.
    const std::string name = base::Concat(party.id, "-", NumberOf(stats, "last_choose_objective_time"_sym));
    Json& ended = At(player, "ended_runs"_sym);
    if (!ended.AsDictionary()) { // accounts of earlier versions have only the sum
        ended = Json::Dictionary();
        ended.Set("earlier"_sym, player.Read("trials_adventure_damage_done"_sym, 0.0));
    }
    double damage = ofRun;
    for (const auto& [other, done] : Entries(ended))
        damage += other.Text() == name ? 0 : done.To(0.0);
    // A run that goes on isn't stored, as its damage will be reported again with a higher value.
    if (run == Run::Ends) {
        At(ended, name) = ofRun;
        player.Set("trials_adventure_damage_done"_sym, damage);
    }
    return damage;
}

// --- Answers to the client

Json Card(const std::string& name, std::int64_t graphic)
{
    Json card;
    card.Set("reward"_sym, "generic");
    card.Set("name"_sym, name);
    card.Set("graphic_id"_sym, graphic);
    return card;
}

Json SkinCard(const World& world, std::int64_t clickSkin)
{
    const Json& skin = world.definitions.Find("click_skin", clickSkin);
    return Card(skin.Read("name"_sym, std::string()), NumberOf(skin, "graphic_id"_sym));
}

Json::List Rewards(const World& world, const Account& account, const Json& campaign)
{
    constexpr std::int64_t pointsGraphic = 11040;
    // After a lost campaign there are just the points for the damage done. Until the end, and
    // after a victory, the rewards of victory are told.
    if (IsOver(campaign) && !campaign.Read("zhavarr_defeated"_sym, false))
        return {Card(base::Concat(PointsOf(world, campaign), " Scales of Zhavarr"), pointsGraphic)};
    Json::List rewards = Items(DifficultyOf(world, campaign)["rewards"_sym]);
    if (const std::int64_t skin = KeepsakeOf(world, account, campaign); skin > 0)
        rewards.push_back(SkinCard(world, skin));
    return rewards;
}

Json Told(const World& world, const Account& account, const Json& campaign)
{
    // The campaign must have been brought up to the present if it runs, since the remaining times
    // are reckoned from its day. All changes go into a copy, from which the leaps are blanked.
    const Json& difficulty = DifficultyOf(world, campaign);
    const std::int64_t now = world.clock.Now(), length = DayLengthOf(campaign);
    const std::int64_t start = NumberOf(campaign, "started_at"_sym), day = NumberOf(campaign, "day"_sym);
    Json told = campaign;
    told.Set("leaps"_sym, Json());
    RecordsAt(told, "players"_sym);
    const bool runs = IsRunning(campaign);
    told.Set("day_seconds"_sym, length);
    told.Set("started"_sym, start > 0);
    told.Set("current_day"_sym, std::min(day + 1, days));
    // With a start at 10000, day 0 and 3600 seconds a day, a clock at 11000 leaves 2600 seconds.
    told.Set("day_ends_in"_sym, runs ? start + (day + 1) * length - now : 0);
    told.Set("ends_in"_sym, SecondsLeftInTrials(world, campaign));
    told.Set("total_damage_done"_sym, TotalDamage(campaign));
    told.Set("base_points"_sym, difficulty["points"_sym]);
    told.Set("max_points"_sym, difficulty["points"_sym]);
    told.Set("victory_bonus"_sym, 1);
    told.Set("hero_bonus"_sym, 1);
    told.Set("rewards"_sym, Rewards(world, account, campaign));
    told.Set("rewards_locked"_sym, IsOver(campaign)); // nothing changes them any more
    told.Set("active_game_rules"_sym, difficulty["rules"_sym]);
    const std::int64_t seat = SeatOf(told, account.id);
    told.Set("active_player_index"_sym, seat);
    // The player is copied, because TellErrands writes into the same record that holds him. An
    // onlooker has seat -1 and gets no errands.
    if (seat >= 0)
        TellErrands(told, Json(Items(told["players"_sym])[static_cast<std::size_t>(seat)]), day);
    told.Set("host_index"_sym, 0);
    Json::List& players = ListAt(told, "players"_sym);
    for (Json& player : players) {
        player.Set("dps"_sym, NumberOf(player, "dps"_sym)); // a whole number for clients
        player.Set("last_update"_sym, 0);
        player.Set("bonus_dps"_sym, BonusOf(player));
    }
    // Clients get five places, the free ones as empty dictionaries. This comes last, so that the
    // loop above sees real players.
    players.resize(seats, Json::Dictionary());
    for (Json& stone : RecordsAt(told, "sending_stone_messages"_sym))
        stone.Set("seconds_ago"_sym, now - NumberOf(stone, "time"_sym));
    return told;
}

Json Player(const Account& account)
{
    Json player;
    player.Set("account"_sym, account.id);
    player.Set("name"_sym, RecordOf(account).Read("player_name"_sym, SuggestedName(account)));
    player.Set("checked_in"_sym, true);
    return player;
}

// The campaign that an account has opened and that waits for players, or nothing. A closed one has no players.
const Json& OpenCampaignOf(const Account& host)
{
    // The result is a reference, so "nothing" needs an object that outlives the call.
    static const Json none;
    const Json::List& all = Items(RecordOf(host)["campaigns"_sym]);
    // The last record is enough, since OpenCampaign appends a new campaign at the end.
    if (all.empty() || NumberOf(all.back(), "started_at"_sym) != 0)
        return none;
    const std::size_t players = Items(all.back()["players"_sym]).size();
    return players > 0 && players < seats ? all.back() : none;
}

const Account* HostBehind(const World& world, std::string_view key)
{
    const std::vector<Account>& all = world.accounts.All();
    // Goes through all accounts. The pointer leads into their list, so it must not be held while
    // that list changes.
    const auto host = std::ranges::find_if(
        all, [=](const Account& one) { return OpenCampaignOf(one)["join_key"_sym].AsText() == key; });
    return host == all.end() ? nullptr : &*host;
}

// Short, since players tell it each other, and without letters that look alike.
std::string NewJoinKey(const World& world)
{
    // 32 signs at 4 places make 1048576 keys. A key is drawn again as long as an open campaign has
    // it; those of started campaigns may return. There are no small letters, so JoinCampaign turns
    // the typed key into capitals.
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
    std::string key;
    do {
        key.clear();
        for (int i = 0; i < 4; ++i)
            key += letters[static_cast<std::size_t>(base::SharedRandom().Next(0, std::int32_t(letters.size())))];
    } while (HostBehind(world, key));
    return key;
}

// --- A guest's flasks and potions. His payments and refunds are written down in the campaign, which is kept with its
// host, and are settled in his own account afterwards, each number once: whenever the server ends, none is lost or
// counted twice.

bool IsSettled(const Account& guest, const Json& entry)
{
    const Json::List& settled = Items(RecordOf(guest)["flasks_settled"_sym]);
    return std::ranges::find(settled, entry["number"_sym]) != settled.end();
}

bool IsSettled(const World& world, const Json& entry)
{
    const Account* const guest = world.accounts.Find(NumberOf(entry, "account"_sym));
    // An entry whose guest no longer exists counts as settled, or it would keep its campaign from
    // ever being removed.
    return !guest || IsSettled(*guest, entry);
}

std::vector<Json> FlasksOf(const World& world, const Account& guest)
{
    std::vector<Json> entries;
    // A guest's entries may lie with several hosts, in campaigns that he has left long ago, so all
    // of them are searched.
    for (const Account& host : world.accounts.All())
        for (const Json& campaign : Items(RecordOf(host)["campaigns"_sym]))
            for (const Json& entry : Items(campaign["flasks"_sym]))
                if (NumberOf(entry, "account"_sym) == guest.id)
                    entries.push_back(entry);
    return entries;
}

// Whether nobody needs the campaign any more.
bool IsDone(const World& world, const Account& host, const Json& campaign)
{
    // A campaign is still needed while a payment is open or while the record of one of its players
    // points to it. The host is taken as he was passed, since his latest changes may not be among
    // the stored accounts yet.
    return std::ranges::all_of(Items(campaign["flasks"_sym]), [&](const Json& one) { return IsSettled(world, one); })
        && std::ranges::none_of(Items(campaign["players"_sym]), [&](const Json& player) {
               const std::int64_t id = NumberOf(player, "account"_sym);
               const Account* const one = id == host.id ? &host : world.accounts.Find(id);
               return one && NumberOf(RecordOf(*one), "host"_sym) == host.id
                   && RecordOf(*one)["campaign_id"_sym] == campaign["campaign_id"_sym];
           });
}

// The host's record of the campaign in which the account plays.
template <class Record>
auto FindCampaign(Record& ofHost, const Account& player)
{
    // The default of -1 stands for an account without a campaign. Being a template, this serves
    // both for reading and for changing.
    return FindRecord(ofHost, "campaign_id"_sym, RecordOf(player).Read("campaign_id"_sym, std::int64_t(-1)));
}

}

bool HasOpenedTrials(const Account& account)
{
    constexpr std::int64_t unlockAdventure = 912;
    return std::ranges::find(account.completed, unlockAdventure) != account.completed.end();
}

bool IsRunning(const Json& campaign)
{
    // A start of 0 means that the campaign still waits for players, so it is neither running nor
    // over.
    return NumberOf(campaign, "started_at"_sym) > 0 && !IsOver(campaign);
}

std::int64_t SecondsLeftInTrials(const World& world, const Json& campaign)
{
    // Seven days of 3600 seconds are 25200, so a campaign started at 10000 ends at 35200. Before
    // the start and after the end the result is 0.
    const std::int64_t end = NumberOf(campaign, "started_at"_sym) + days * DayLengthOf(campaign);
    return IsRunning(campaign) ? end - world.clock.Now() : 0;
}

bool IsOver(const Json& campaign)
{
    return NumberOf(campaign, "day"_sym) >= days || campaign.Read("zhavarr_defeated"_sym, false);
}

std::int64_t SeatOf(const Json& campaign, std::int64_t account)
{
    const Json::List& players = Items(campaign["players"_sym]);
    // The seat is the place in the list of players, counted from 0. Messages refer to it as their
    // sender.
    const auto found = std::ranges::find(players, Json(account), [](const Json& one) { return one["account"_sym]; });
    return found == players.end() ? -1 : found - players.begin();
}

std::int64_t HeroOnTheMountain(const World& world, const Account& account)
{
    const Json campaign = CampaignOf(world, account);
    const std::int64_t seat = SeatOf(campaign, account.id);
    // Without a campaign there is no seat, and the result is 0. A hero counts as taken even before
    // the campaign has started.
    return seat < 0 || IsOver(campaign)
        ? 0
        : NumberOf(Items(campaign["players"_sym])[static_cast<std::size_t>(seat)], "hero_id"_sym);
}

double PointsOf(const World& world, const Json& campaign)
{
    const Json& difficulty = DifficultyOf(world, campaign);
    // Victory gives full points even if the sum of damage is higher than the health. Otherwise the
    // share counts, rounded down: a quarter of the health at 500 points gives 125.
    const double part
        = campaign.Read("zhavarr_defeated"_sym, false) ? 1 : TotalDamage(campaign) / HealthOf(world, campaign);
    return std::floor(difficulty.Read("points"_sym, 0.0) * part);
}

std::int64_t KeepsakeOf(const World& world, const Account& account, const Json& campaign)
{
    const std::int64_t seat = SeatOf(campaign, account.id);
    if (seat < 0)
        return 0;
    const Json& player = Items(campaign["players"_sym])[static_cast<std::size_t>(seat)];
    const Json& role = world.definitions.Find("trials_role", NumberOf(player, "role_id"_sym));
    const std::int64_t skin = NumberOf(role, "click_skin_id"_sym);
    // 0 stands for no keepsake: the account has no seat, its role has no skin, or the skin is
    // owned already.
    return FindRecord(account.details["clickskins"_sym], "click_skin_id"_sym, skin) ? 0 : skin;
}

// At most 12 letters: the client cuts longer names.
std::string SuggestedName(const Account& account)
{
    constexpr std::string_view moods[] = {"Sleepy", "Damp", "Polite", "Warm", "Early", "Spare", "Quiet", "Second"};
    constexpr std::string_view things[] = {"Spoon", "Glove", "Goose", "Stair", "Bell", "Bun", "Lamp"};
    // A refused name moves both words on by one. Account 3 gives 15, which is 7 modulo 8 and 1
    // modulo 7: "Second Glove". After one refusal 16 gives "Sleepy Goose". As 8 and 7 share no
    // factor, a name returns after 56 steps.
    const std::int64_t number = account.id * 5 + NumberOf(RecordOf(account), "names_refused"_sym);
    return base::Concat(moods[static_cast<std::size_t>(number) % std::size(moods)], " ",
        things[static_cast<std::size_t>(number) % std::size(things)]);
}

Json& TrialsRecord(Account& account)
{
    Json& record = At(account.details, "trials_data"_sym);
    // The first tokens are given once, when the inventory doesn't exist yet. An inventory that has
    // been used up still exists and isn't filled again.
    if (!record.Has("difficulty_token_inventory"_sym)) {
        Json& tokens = At(record, "difficulty_token_inventory"_sym);
        tokens.Set("normal"_sym, firstTokens);
        tokens.Set("any"_sym, 0);
    }
    return record;
}

Json CampaignOf(const World& world, const Account& account)
{
    const Account* const host = world.accounts.Find(NumberOf(RecordOf(account), "host"_sym));
    if (!host)
        return {};
    // A host's own campaign is read from the account as it was passed, which may be newer than the
    // stored one.
    const Json* const found
        = FindCampaign(RecordOf(host->id == account.id ? account : *host)["campaigns"_sym], account);
    if (!found || SeatOf(*found, account.id) < 0)
        return {};
    Json campaign = *found;
    // Just the copy moves on. The stored campaign stays at its last look until ChangeCampaign
    // advances it.
    Advance(world, campaign);
    return campaign;
}

// Hands the account's campaign to the callback in its present state, with the time up to now
// already counted at the old rates. A host's campaign is changed within the passed account, which
// isn't kept here. For a guest the host's account is copied, changed and kept, so a callback that
// throws leaves the stored one as it was.
void ChangeCampaign(World& world, Account& account, const std::function<void(Json& campaign)>& change)
{
    const std::int64_t host = NumberOf(RecordOf(account), "host"_sym);
    const auto apply = [&](Account& owner) {
        Json* const campaign = FindCampaign(At(TrialsRecord(owner), "campaigns"_sym), account);
        if (!campaign || SeatOf(*campaign, account.id) < 0)
            throw Refusal("This campaign is over");
        Advance(world, *campaign);
        // An entry may leave as soon as the stored account of its guest lists its number. Earlier,
        // a payment could be lost.
        std::erase_if(RecordsAt(*campaign, "flasks"_sym), [&](const Json& entry) { return IsSettled(world, entry); });
        change(*campaign);
    };
    if (host == account.id) {
        apply(account);
        return;
    }
    const Account* const found = world.accounts.Find(host);
    if (!found)
        throw Refusal("This campaign is over");
    Account other = *found;
    apply(other);
    if (!world.accounts.Keep(std::move(other)))
        throw Refusal("The campaign couldn't be kept");
}

void DrinkInTrials(Json& campaign, const Json& potion, std::int64_t count)
{
    Gain(At(At(campaign, "active_potions"_sym), potion.Read("id"_sym, std::string())), count);
    // Current rates rise at once, without waiting for the next report, which builds the factor
    // anew from the counted potions. Two potions of 10 percent turn a rate of 10 into 12.1.
    for (Json& player : ListAt(campaign, "players"_sym))
        player.Set("dps"_sym, player.Read("dps"_sym, 0.0) * FactorOf(potion, static_cast<double>(count)));
}

void SayInTrials(const World& world, Json& campaign, std::int64_t seat, std::string message)
{
    Json stone;
    stone.Set("time"_sym, world.clock.Now());
    stone.Set("from_player"_sym, seat);
    stone.Set("message"_sym, message);
    // A client knows them by their places, so none may leave.
    if (Json::List& stones = ListAt(campaign, "sending_stone_messages"_sym); stones.size() < mostStones)
        stones.push_back(std::move(stone));
}

void OpenCampaign(const World& world, Account& account, const Json& difficulty, bool isPrivate, bool startsItself)
{
    Json& record = TrialsRecord(account);
    // Old campaigns are cleared before the record points to the new one, so the campaign to which
    // the account still belongs stays.
    std::erase_if(ListAt(record, "campaigns"_sym), [&](const Json& one) { return IsDone(world, account, one); });
    const std::int64_t number = NumberOf(record, "campaigns_opened"_sym) + 1;
    record.Set("campaigns_opened"_sym, number);
    Json campaign;
    // The first campaign of account 7 is 7001, its second 7002. The last three digits start over
    // after a thousand campaigns.
    record.Set("campaign_id"_sym, account.id * 1000 + number % 1000);
    campaign.Set("campaign_id"_sym, record["campaign_id"_sym]);
    campaign.Set("difficulty_id"_sym, difficulty["id"_sym]);
    campaign.Set("day_seconds"_sym, DayLengthOf(difficulty));
    campaign.Set("private"_sym, isPrivate);
    campaign.Set("auto_start"_sym, startsItself);
    campaign.Set("join_key"_sym, NewJoinKey(world));
    campaign.Set("started_at"_sym, 0);
    campaign.Set("day"_sym, 0);
    campaign.Set("players"_sym, Json::List{Player(account)});
    SayInTrials(world, campaign, 0, "The kettle is on. Who has a rope?");
    record.Set("host"_sym, account.id);
    ListAt(record, "campaigns"_sym).push_back(std::move(campaign));
}

void JoinCampaign(World& world, Account& account, std::string_view key)
{
    // The account's own campaign is refused as well, since the host already has his seat in it.
    const Account* const host = HostBehind(world, base::ToUpper(key));
    if (!host || host->id == account.id)
        throw Denial("There is no such campaign, or it is full");
    Account other = *host;
    Json& campaign = ListAt(TrialsRecord(other), "campaigns"_sym).back();
    if (SeatOf(campaign, account.id) < 0) { // else the server ended before it had written the guest's account
        ListAt(campaign, "players"_sym).push_back(Player(account));
        SayInTrials(world, campaign, SeatOf(campaign, account.id), "I have brought a rope.");
    }
    // This has to happen before the host's copy is moved away below, because "campaign" refers
    // into that copy.
    Json& record = TrialsRecord(account);
    record.Set("host"_sym, other.id);
    record.Set("campaign_id"_sym, campaign["campaign_id"_sym]);
    if (!world.accounts.Keep(std::move(other)))
        throw Refusal("The campaign couldn't be kept");
}

namespace
{

Json& AddEntry(Json& campaign, std::int64_t guest)
{
    Json& entry = RecordsAt(campaign, "flasks"_sym).emplace_back();
    // The number is what the guest's account remembers after settling, so it must be given once
    // and never changed.
    entry.Set("number"_sym, base::RandomNumber());
    entry.Set("account"_sym, guest);
    return entry;
}

void Settle(Account& guest, const Json& entry)
{
    // The counts carry their sign: payments are negative and refunds positive, so adding is right
    // for both.
    for (const auto& [token, count] : Entries(entry["tokens"_sym]))
        Gain(At(At(TrialsRecord(guest), "difficulty_token_inventory"_sym), token.Text()), count.To<std::int64_t>(0));
    if (Json* const held
        = FindRecord(At(guest.details, "buffs"_sym), "buff_id"_sym, entry.Read("potion"_sym, std::int64_t(-1)))) {
        // The stock doesn't fall below 0: with 3 potions left, an entry of 5 leaves none. A kind
        // that the guest doesn't hold is passed over.
        Json& amount = At(*held, "inventory_amount"_sym);
        amount = std::max<std::int64_t>(0, amount.To<std::int64_t>(0) - NumberOf(entry, "count"_sym));
    }
}

}

void WriteFlasks(Json& campaign, std::int64_t guest, const Json& tokens, Flasks way)
{
    if (Entries(tokens).IsEmpty())
        return;
    Json& entry = AddEntry(campaign, guest);
    // A payment of {"normal": 2} is written as -2, and the same tokens given back as 2.
    for (const auto& [token, count] : Entries(tokens))
        At(At(entry, "tokens"_sym), token.Text()) = count.To<std::int64_t>(0) * (way == Flasks::Back ? 1 : -1);
}

bool WritePotions(Json& campaign, std::int64_t guest, std::int64_t potion, std::int64_t count, std::int64_t request)
{
    const Json::List& entries = RecordsAt(campaign, "flasks"_sym);
    // A client may repeat a request whose answer got lost. If the guest's entry with this request
    // is still there, nothing is added, and false tells the caller not to count the potions again.
    if (std::ranges::any_of(entries,
            [=](const Json& one) { return one["account"_sym] == Json(guest) && one["request"_sym] == Json(request); }))
        return false;
    Json& entry = AddEntry(campaign, guest);
    entry.Set("potion"_sym, potion);
    entry.Set("count"_sym, count);
    entry.Set("request"_sym, request);
    return true;
}

bool HasOpenFlasks(const World& world, const Account& guest)
{
    return !std::ranges::all_of(FlasksOf(world, guest), [&](const Json& entry) { return IsSettled(guest, entry); });
}

void SettleFlasks(const World& world, Account& guest)
{
    if (!HasOpenFlasks(world, guest))
        return;
    const std::vector<Json> entries = FlasksOf(world, guest);
    // Built anew from the entries that exist, so the list can't grow without end. Known numbers
    // are carried over without being booked again.
    Json::List settled; // without those that no campaign holds any more
    for (const Json& entry : entries) {
        if (!IsSettled(guest, entry))
            Settle(guest, entry);
        settled.push_back(entry["number"_sym]);
    }
    TrialsRecord(guest).Set("flasks_settled"_sym, std::move(settled));
}

void RestFromTrials(const World& world, Account& account)
{
    TrialsRecord(account).Set("rests_until"_sym, world.clock.Now() + restAfterCampaign);
}

std::int64_t RestLeft(const World& world, const Account& account)
{
    // With "rests_until" at 2000, a clock at 1500 leaves 500 seconds. At 1000 the rest would be
    // longer than any rest can be, so it is dropped.
    const std::int64_t left = NumberOf(RecordOf(account), "rests_until"_sym) - world.clock.Now();
    return left > restAfterCampaign ? 0 : std::max<std::int64_t>(0, left); // the clock may have been wrong
}

bool IsOfTrialsRole(const World& world, const Account& account, std::int64_t adventure)
{
    const Json campaign = CampaignOf(world, account);
    if (!IsRunning(campaign))
        return false;
    // CampaignOf gives a campaign only to an account with a seat in it, so a running one has a
    // valid index here.
    const Json& player = Items(campaign["players"_sym])[static_cast<std::size_t>(SeatOf(campaign, account.id))];
    const Json& role = world.definitions.Find("trials_role", NumberOf(player, "role_id"_sym));
    return NumberOf(role, "adventure_id"_sym) == adventure;
}

void ReportTrialsDamage(World& world, Account& account, const Party& party, Run run)
{
    if (!IsOnMountain(world, party))
        return;
    // Checked on a copy first, so a party that doesn't count today causes no change of the host's
    // account.
    if (const Json campaign = CampaignOf(world, account); !IsRunning(campaign) || !HasSetOutToday(campaign, party))
        return;
    ChangeCampaign(world, account, [&](Json& own) {
        Json& player = ListAt(own, "players"_sym)[static_cast<std::size_t>(SeatOf(own, account.id))];
        // The old rate has been credited up to now by ChangeCampaign, so the new one counts from
        // here on, and for the whole day if it holds until its end.
        const double damage = DamageToday(player, party, run);
        player.Set("ilvls"_sym, AverageItemLevel(account, NumberOf(player, "hero_id"_sym)));
        // The day is checked again because the campaign may have ended since the first look, and
        // the table has no row 7. Area 15 itself isn't enough for the first errand, 16 is.
        if (const std::int64_t day = NumberOf(own, "day"_sym);
            day < days && !HasDone(player, day) && NumberOf(party.details, "highest_area"_sym) > errands[day].area)
            ListAt(player, "errands"_sym).emplace_back(day);
        // The rate grows with the digits of the damage: 2500000 gives 6, and with a bonus of 4 it
        // is 10, before the party's factor. The lower bound of 1 keeps the logarithm at 0 or
        // above. An errand completed just now already counts.
        const double rate = std::floor(std::log10(std::max(1.0, damage))) + static_cast<double>(BonusOf(player));
        player.Set("dps"_sym, rate * PartyFactor(world, own));
    });
}

// Tells a player of a campaign about that one alone, and everybody else about the open ones that
// aren't private. The account is const: reading creates no record and stores no progress.
Json TrialsData(const World& world, const Account& account)
{
    const Json& record = RecordOf(account);
    const Json own = CampaignOf(world, account);
    Json told;
    told.Set("faq_key"_sym, "trials_faq");
    told.Set("player_name"_sym, record["player_name"_sym].To<std::string>({}));
    told.Set("suggested_username"_sym, SuggestedName(account));
    told.Set("last_sending_stone_read"_sym, record.Read("last_sending_stone_read"_sym, -1));
    told.Set("highest_available_difficulty"_sym, record.Read("highest_available_difficulty"_sym, 1));
    Json tokens = record["difficulty_token_inventory"_sym];
    // An account without a record is shown the tokens that TrialsRecord will give it on first use.
    if (!tokens.AsDictionary())
        tokens.Set("normal"_sym, firstTokens);
    told.Set("difficulty_token_inventory"_sym, std::move(tokens));
    told.Set("normal_difficulty_token_name"_sym, "Flask of Resin");
    told.Set("normal_difficulty_token_graphic_id"_sym, 21565);
    told.Set("any_difficulty_token_name"_sym, "Flask of Old Resin");
    told.Set("any_difficulty_token_graphic_id"_sym, 21570);
    told.Set("refresh_on_dialog_open"_sym, true);
    told.Set("refresh_seconds"_sym, refreshEvery);
    told.Set("seconds_until_can_join_campaign"_sym, RestLeft(world, account));

    Json::List campaigns;
    if (own.AsDictionary()) {
        campaigns.push_back(Told(world, account, own));
        const Json& last = campaigns.back();
        // The key depends on the state: a finished campaign is told as waiting for its rewards,
        // any other as the active one.
        told.Set(IsOver(own) ? "pending_unclaimed_campaign"_sym : "active_campaign_id"_sym, own["campaign_id"_sym]);
        told.Set("auto_start"_sym, own["auto_start"_sym]);
        // One party on the mountain that set out before this morning is enough to tell the player
        // that his day has ended, as its damage doesn't count any more.
        const bool isLate = std::ranges::any_of(account.parties,
            [&](const Party& party) { return IsOnMountain(world, party) && !HasSetOutToday(own, party); });
        told.Set("user_day_ends_in"_sym, isLate ? Json(0) : last["day_ends_in"_sym]);
        const Json& player = Items(own["players"_sym])[static_cast<std::size_t>(SeatOf(own, account.id))];
        // StartDay sets the rate to 0, so a positive one comes from a report of the present day.
        told.Set("previously_played_today"_sym, player.Read("dps"_sym, 0.0) > 0);
    } else {
        // Open campaigns haven't started, so no time has to pass in them and they are told as they
        // are stored.
        for (const Account& other : world.accounts.All())
            if (const Json& open = OpenCampaignOf(other);
                open.AsDictionary() && other.id != account.id && !open.Read("private"_sym, false))
                campaigns.push_back(Told(world, account, open));
    }
    told.Set("campaigns"_sym, std::move(campaigns));

    // Rewards are told by the ids of difficulties, and below by those of roles, so that a client
    // can show them before a campaign is chosen.
    Json byDifficulty = Json::Dictionary();
    for (const Json& difficulty : Items(world.definitions.Records("trials_difficulty")))
        At(byDifficulty, difficulty.Read("id"_sym, std::string())) = difficulty["rewards"_sym];
    told.Set("difficulty_reward_lookup"_sym, std::move(byDifficulty));
    Json byRole = Json::Dictionary();
    for (const Json& role : Items(world.definitions.Records("trials_role")))
        At(byRole, role.Read("id"_sym, std::string()))
            = Json::List{SkinCard(world, NumberOf(role, "click_skin_id"_sym))};
    told.Set("role_reward_lookup"_sym, std::move(byRole));
    return told;
}

}
