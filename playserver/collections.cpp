/*
 * Builds the answer that shows what an account has collected, and completes and pays the quests of
 * that collection. Collections puts the answer together from the world's definitions and the
 * account, and changes neither. The state of the quests lies under "guidequest" in the account's
 * details: NoteCompletedQuests dates those whose count is high enough, and ClaimQuests does this
 * first, then marks and awards them. A quest without a record there is neither dated nor claimed,
 * so a record is made just when there is something to write.
 */
#include "playserver/collections.h"

#include "base/log.h"
#include "base/text.h"
#include "playserver/adventures.h"
#include "playserver/gates.h"
#include "playserver/patrons.h"
#include "playserver/rewards.h"

#include <map>

namespace playserver
{

namespace
{

const Json::List& Quests(const World& world)
{
    return Items(world.definitions.Records("collection_quest"));
}

// For reading: a quest without a record yields a shared empty value, so callers can ask it for
// fields without a check, and the account stays as it is.
const Json& RecordOf(const Account& account, const Json& quest)
{
    static const Json none;
    const Json* const record
        = FindRecord(account.details["guidequest"_sym], "id"_sym, NumberOf(quest, "collection_quest_id"_sym));
    return record ? *record : none;
}

// For writing: appends a record with just the id if the quest has none yet.
Json& Record(Account& account, const Json& quest)
{
    const std::int64_t id = NumberOf(quest, "collection_quest_id"_sym);
    Json* found = FindRecord(At(account.details, "guidequest"_sym), "id"_sym, id);
    if (!found) {
        found = &ListAt(account.details, "guidequest"_sym).emplace_back();
        found->Set("id"_sym, id);
    }
    return *found;
}

// The highest area that any party has ever reached.
std::int64_t HighestArea(const Account& account)
{
    // Area 1 is the least, so an account without parties or statistics has completed 0 areas in
    // Count.
    std::int64_t highest = 1;
    for (const Party& party : account.parties)
        highest = std::max(highest, party.details.Read("highest_area"_sym, std::int64_t(1)));
    // These statistics name the last area completed, so the one reached is the next: 49 gives 50.
    // The limit applies before the 1 is added, so that a huge value can't overflow. The prefix
    // also takes in the statistics of single adventures that HighestAreas reads.
    for (const auto& [stat, value] : Entries(account.details["stats"_sym]))
        if (stat.Text().starts_with("highest_area_completed_ever"))
            highest = std::max(highest, std::min<std::int64_t>(value.To<std::int64_t>(0), 1'000'000'000) + 1);
    return highest;
}

std::int64_t OwnedHeroes(const Account& account)
{
    return std::ranges::count_if(
        Items(account.details["heroes"_sym]), [](const Json& hero) { return hero.Read("owned"_sym, false); });
}

// The count that a quest asks for. It names one of these words, or a statistic.
std::int64_t Count(const Account& account, const Json& quest)
{
    const std::string what = quest.Read("counts"_sym, std::string());
    if (what == "heroes")
        return OwnedHeroes(account);
    if (what == "items")
        return std::ssize(Items(account.details["loot"_sym]));
    if (what == "adventures")
        return std::ssize(account.completed);
    // The highest area has been reached but not completed: 50 reached counts as 49.
    if (what == "areas")
        return HighestArea(account) - 1;
    // Limited before the cast, since a double too large for the integer type has no defined
    // conversion.
    const double value = account.details["stats"_sym][std::string_view(what)].To(0.0);
    return static_cast<std::int64_t>(std::min(value, 1e9));
}

// The date decides first, so a quest that was once noted stays complete even if its count falls
// later, as that of items can.
bool IsComplete(const Account& account, const Json& quest)
{
    return RecordOf(account, quest).Has("complete_date"_sym)
        || Count(account, quest) >= NumberOf(quest, "required_amount"_sym);
}

// The highest area that any party has reached, for each set of areas that one has been in.
std::map<std::int64_t, std::int64_t> HighestAreas(const World& world, const Account& account)
{
    constexpr std::string_view completedIn = "highest_area_completed_ever_c"; // and the adventure's id
    // Gathered by adventure first, since parties and statistics name adventures; several of these
    // can share a set of areas, which then gets the highest of them.
    std::map<std::int64_t, std::int64_t> byAdventure;
    // A new entry of the map starts at 0, so the first area told replaces it.
    const auto reached = [](std::int64_t& highest, std::int64_t area) { highest = std::max(highest, area); };
    for (const Party& party : account.parties)
        reached(byAdventure[party.Adventure()], party.details.Read("highest_area"_sym, std::int64_t(1)));
    // A statistic of 0 is passed over: with the 1 added below it would count as having reached the
    // first area.
    for (const auto& [stat, value] : Entries(account.details["stats"_sym]))
        if (const std::int64_t area = value.To<std::int64_t>(0); area > 0 && stat.Text().starts_with(completedIn)) {
            const std::int64_t adventure = Json(stat.Text().substr(completedIn.size())).To<std::int64_t>(0);
            reached(byAdventure[adventure], std::min<std::int64_t>(area, 1'000'000'000) + 1);
        }
    std::map<std::int64_t, std::int64_t> bySet;
    for (const Json& adventure : Items(world.definitions.Records("adventure")))
        if (const auto found = byAdventure.find(NumberOf(adventure, "id"_sym)); found != byAdventure.end())
            reached(bySet[NumberOf(adventure, "area_set_id"_sym)], found->second);
    return bySet;
}

// A bit for each monster that stands in an area that somebody has reached.
Json::List SeenMonsters(const World& world, const Account& account)
{
    const std::map<std::int64_t, std::int64_t> highest = HighestAreas(world, account);
    std::vector<std::uint64_t> words;
    // Calls itself through its own parameter, because lists of monsters can be nested, as in
    // waves.
    const auto see = [&](const auto& see, const Json& monsters) -> void {
        for (const Json& monster : Items(monsters)) {
            see(see, monster);
            // The limit keeps one odd id in the definitions from growing the list without bound: 1
            // << 20 needs 16385 words at most.
            const auto id = static_cast<std::size_t>(std::clamp<std::int64_t>(monster.To<std::int64_t>(0), 0, 1 << 20));
            // Id 130 needs three words and sets bit 2 of the last, as 130 / 64 is 2 and 130 % 64
            // is 2. Id 0 sets no bit.
            words.resize(std::max(words.size(), id / 64 + 1));
            words[id / 64] |= std::uint64_t(id > 0) << id % 64;
        }
    };
    // Areas of a set that nobody has been in are left out. The highest area itself counts, though
    // it may not be completed yet.
    for (const Json& area : Items(world.definitions.Records("adventure_area")))
        if (const auto most = highest.find(NumberOf(area, "area_set_id"_sym));
            most != highest.end() && NumberOf(area, "area_id"_sym) <= most->second) {
            see(see, area["monsters"_sym]);
            see(see, area["waves"_sym]);
        }
    Json::List bits;
    // Keeps the 64 bits as they are, so a word with its top bit set, as by id 63, is told as a
    // negative number.
    for (const std::uint64_t word : words)
        bits.push_back(static_cast<std::int64_t>(word));
    return bits;
}

// {"9001": [1, 2]} instead of {"9001": {"1": [1], "2": [1]}}: there is but one tier.
Json WithoutTiers(const Json& byAdventure)
{
    Json patrons = Json::Dictionary();
    for (const auto& [adventure, tiers] : Entries(byAdventure)) {
        Json::List ids;
        // Just the keys matter here; they are text and become numbers, while the lists of tiers
        // are dropped.
        for (const auto& [patron, tier] : Entries(tiers))
            ids.push_back(Json(patron.Text()).To<std::int64_t>(0));
        At(patrons, adventure.Text()) = std::move(ids);
    }
    return patrons;
}

// The adventures that are to be completed. Free play has no end, and the collections don't list it.
Json::List WithoutFreePlay(const World& world, const Json& adventures)
{
    Json::List counted;
    // An id without a definition is left out as well.
    for (const Json& id : Items(adventures))
        if (const Json* const adventure
            = FindRecord(world.definitions.Records("adventure"), "id"_sym, id.To<std::int64_t>(0));
            adventure && NumberOf(*adventure, "repeatable"_sym) == 0)
            counted.push_back(id);
    return counted;
}

Json Campaigns(const World& world, const Account& account)
{
    Json campaigns = Json::Dictionary();
    for (const Json& campaign : Items(world.definitions.Records("campaign"))) {
        const Json progress = CampaignProgress(world, account, campaign);
        Json::List all = WithoutFreePlay(world, progress["available_adventure_ids"_sym]);
        // The locked ones join the open ones, so "a" also holds what the account can't start yet.
        std::ranges::copy(Items(progress["locked_adventure_ids"_sym]), std::back_inserter(all));
        Json& told = At(campaigns, campaign.Read("id"_sym, std::string()));
        told.Set("a"_sym, std::move(all));
        told.Set("c"_sym, WithoutFreePlay(world, progress["completed_adventure_ids"_sym]));
        told.Set("pa"_sym, WithoutTiers(progress["available_patron_adventure_ids"_sym]));
        told.Set("pc"_sym, WithoutTiers(progress["completed_patron_adventure_ids"_sym]));
        told.Set("l"_sym, progress.Read("locked"_sym, false) ? 1 : 0);
    }
    return campaigns;
}

Json Events(const World& world, const Account& account)
{
    Json events = Json::Dictionary();
    for (const Json& event : Items(world.hidden.Records("special_event"))) {
        const Json& details = event["details"_sym];
        // Mini events show heroes of the others.
        if (Items(details["years"_sym]).empty() || details.Read("is_mini_event"_sym, false))
            continue;
        Json& told = At(events, event.Read("id"_sym, std::string()));
        told.Set("n"_sym, event["name"_sym]);
        told.Set("g"_sym, details["title_graphic"_sym]);
        for (const Json& year : Items(details["years"_sym])) {
            Json& one = ListAt(told, "y"_sym).emplace_back();
            const Json::List& heroes = Items(year["hero_ids"_sym]);
            one.Set("h"_sym, heroes.empty() ? Json(0) : heroes.front());
            one.Set("v"_sym, year["adventure_ids"_sym]);
            one.Set("a"_sym, year["achievement_ids"_sym]);
            const Json::List& pictures = Items(year["tab_graphics"_sym]);
            // A year without a picture of its own shows that of the event.
            one.Set("g"_sym, pictures.empty() ? details["title_graphic"_sym] : pictures.front());
            Json::List& completed = ListAt(one, "c"_sym);
            // Goes through the year's own list, so "c" holds a part of "v" in the same order.
            for (const Json& adventure : Items(year["adventure_ids"_sym]))
                if (std::ranges::find(account.completed, adventure.To<std::int64_t>(0)) != account.completed.end())
                    completed.push_back(adventure);
        }
    }
    return events;
}

// The adventures that bring another party.
Json::List PartyAdventures(const World& world)
{
    Json::List ids;
    for (const Json& adventure : Items(world.definitions.Records("adventure")))
        for (const Json& reward : Items(adventure["rewards"_sym]))
            if (reward["reward"_sym] == Json("instance_unlock"))
                ids.push_back(adventure["id"_sym]);
    return ids;
}

}

Json::List CollectionQuests(const World& world, const Account& account)
{
    Json::List told;
    for (const Json& quest : Quests(world)) {
        // Starts from a copy of the record, so its dates and the mark of a claim are told too. The
        // id is set in any case, as a quest may have no record.
        Json& one = told.emplace_back(RecordOf(account, quest));
        one.Set("id"_sym, quest["collection_quest_id"_sym]);
        one.Set("complete"_sym, IsComplete(account, quest) ? 1 : 0);
        // Progress stops at the goal: 12 of 10 is told as 10. A dated quest whose count has fallen
        // can be complete with less.
        one.Set("progress"_sym, std::min(Count(account, quest), NumberOf(quest, "required_amount"_sym)));
    }
    return told;
}

// Returns whether a date was added, which means that the account has changed.
bool NoteCompletedQuests(const World& world, Account& account)
{
    bool any = false;
    for (const Json& quest : Quests(world)) {
        // IsComplete is also true for dated quests, so without the first test each call would
        // replace the old date and report a change.
        if (RecordOf(account, quest).Has("complete_date"_sym) || !IsComplete(account, quest))
            continue;
        Record(account, quest).Set("complete_date"_sym, world.clock.Now());
        any = true;
    }
    return any;
}

// Claims the quest with the id `only`, or with 0 or less every complete one that is unclaimed.
Json::List ClaimQuests(const World& world, Account& account, std::int64_t only)
{
    // Dates come first, so that a quest claimed here stays complete whatever happens to its count
    // afterwards.
    NoteCompletedQuests(world, account);
    Json::List rewards;
    for (const Json& quest : Quests(world)) {
        if ((only > 0 && NumberOf(quest, "collection_quest_id"_sym) != only) || !IsComplete(account, quest)
            || RecordOf(account, quest).Has("rewards_claimed"_sym))
            continue;
        // The mark of the claim keeps a second call from paying again. It is written before Award
        // gets the whole account, and `record` isn't used after that, since it refers into the
        // account.
        Json& record = Record(account, quest);
        record.Set("rewards_claimed"_sym, 1);
        record.Set("rewards_claimed_date"_sym, world.clock.Now());
        std::ranges::move(Award(world, account, quest["rewards"_sym]), std::back_inserter(rewards));
    }
    return rewards;
}

Json Collections(const World& world, const Account& account)
{
    Json data;
    data.Set("tutorial"_sym, account.Resets() > 0);
    data.Set("guidequest"_sym, CollectionQuests(world, account));
    data.Set("campaign"_sym, Campaigns(world, account));
    data.Set("monster"_sym, SeenMonsters(world, account));
    data.Set("event"_sym, Events(world, account));
    TellPatrons(world, account, At(data, "patron"_sym));
    // What isn't a dictionary, such as a missing entry, is told as an empty one, so both tables
    // below have the same form for a new account.
    const auto listed = [](const Json& known) { return known.AsDictionary() ? known : Json(Json::Dictionary()); };
    data.Set("timegate"_sym, listed(GateHistory(account)));
    data.Set("tikkor"_sym, listed(account.details["core_records"_sym]));
    At(data, "misc"_sym).Set("stp"_sym, PartyAdventures(world));
    return data;
}

}
