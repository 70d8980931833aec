/*
 * Keeps a journal in the account, oldest entry first, and hands it out in pages from the newest.
 * Note is where entries are made; the other writers build an info for it by comparing two states
 * of the account or by sorting gifts into rewards. Those that compare need the state from before
 * the change, so the caller must copy it in time and call them afterwards.
 */
#include "playserver/history.h"

#include "base/date.h"
#include "playserver/visit.h"

namespace playserver
{

namespace
{

constexpr std::size_t mostEntries = 300;
constexpr std::size_t pageLength = 25;

std::string DateOf(std::int64_t time)
{
    return base::Date::FromSeconds(time).Format("yyyy-MM-dd HH:mm:ss");
}

}

void Note(const World& world, Account& account, Entry kind, Json info, std::int64_t party)
{
    // An account without a journal has no list here, and the next step needs one.
    if (!account.history.AsList())
        account.history = Json::List();
    Json::List& entries = *account.history.AsList();
    Json entry;
    // Counts on from the newest entry and not from the length, which stops growing: when entry 301
    // pushes out entry 1, the next is 302.
    entry.Set(
        "play_history_id"_sym, entries.empty() ? 1 : entries.back().Read("play_history_id"_sym, std::int64_t(0)) + 1);
    entry.Set("type"_sym, static_cast<std::int32_t>(kind));
    entry.Set("history_date"_sym, DateOf(world.clock.Now()));
    entry.Set("instance_id"_sym, party);
    entry.Set("info"_sym, std::move(info));
    entries.push_back(std::move(entry));
    if (entries.size() > mostEntries)
        entries.erase(entries.begin());
}

// `before` is the number of gems alone, not the account's details. From 50 to 20 the count is 30,
// positive for gems that went.
void NoteGems(const World& world, Account& account, const Json& before)
{
    const Json& after = account.details["red_rubies"_sym];
    Json info = FromTo(before, after);
    info.Set("type"_sym, "gems");
    info.Set("count"_sym, before.To<std::int64_t>(0) - after.To<std::int64_t>(0));
    Note(world, account, Entry::SpendGems, std::move(info));
}

Json GainsSince(const Json& before, const Json& after)
{
    Json rewards;
    rewards.Set("red_rubies_before"_sym, before["red_rubies"_sym]);
    rewards.Set("total_red_rubies"_sym, after["red_rubies"_sym]);
    // Only types whose number differs are listed. One that wasn't there before counts as 0.
    for (const auto& [type, count] : Entries(after["chests"_sym]))
        if (const Json& old = before["chests"_sym][type.Text()]; old != count)
            At(At(rewards, "chest_changes"_sym), type.Text()) = FromTo(old.IsNothing() ? Json(0) : old, count);
    return rewards;
}

void NoteReset(const World& world, Account& account, const Json& before, std::int64_t party)
{
    const Json& after = account.details;
    Json info;
    info.Set("adventure_rewards"_sym, GainsSince(before, after));
    for (const Json& purse : Items(after["reset_currencies"_sym])) {
        const std::int64_t id = purse.Read("currency_id"_sym, std::int64_t(0));
        const Json* const old = FindRecord(before["reset_currencies"_sym], "currency_id"_sym, id);
        // A currency that is new since then started at 0: from nothing to 25, 25 are gained.
        const double had = old ? old->Read("current_amount"_sym, 0.0) : 0;
        const double has = purse.Read("current_amount"_sym, 0.0);
        if (has == had)
            continue;
        Json& currency = At(info, "reset_currency"_sym);
        currency.Set("current"_sym, had);
        currency.Set("after"_sym, has);
        currency.Set("gained"_sym, has - had);
        currency.Set("graphic_id"_sym, world.definitions.Find("reset_currency", id)["graphic_id"_sym]);
    }
    Note(world, account, Entry::Reset, std::move(info), party);
}

void NoteGifts(const World& world, Account& account, std::string_view textKey, const Json::List& gifts)
{
    // A dictionary from the start, so that AsDictionary has one to give even when no gift can be
    // shown.
    Json rewards = Json::Dictionary();
    for (const Json& gift : gifts) {
        // For pieces, chests and potions; gems and legendary currency have their amount under
        // their own key.
        const std::int64_t count = gift.Read("count"_sym, std::int64_t(1));
        for (const auto& [key, kind] : {std::pair("award_gems"_sym, "gems"_sym), {"add_soft_currency"_sym, "gems"_sym},
                 {"add_legendary_currency"_sym, "trials_legendary_currency"_sym}})
            if (gift.Has(key))
                Gain(At(rewards, kind), NumberOf(gift, key));
        if (gift.Has("add_time_gate_key_piece"_sym))
            Gain(At(rewards, "time_gate_fragment"_sym), count);
        // Sorted by id below the kind: three chests of type 1 become {"award_chests": {"1": 3}}.
        for (const auto& [key, kind] :
            {std::pair("chest_type_id"_sym, "award_chests"_sym), {"add_inventory_buff_id"_sym, "award_buff"_sym}})
            if (gift.Has(key))
                Gain(At(At(rewards, kind), gift.Read(key, std::string())), count);
        for (const auto& [key, kind] :
            {std::pair("unlock_hero_skin"_sym, "skin"_sym), {"unlock_click_skin"_sym, "click_skin"_sym},
                {"unlock_hero_feat"_sym, "valdrun_feat"_sym}, {"add_familiar_id"_sym, "familiar"_sym}})
            if (gift.Has(key))
                ListAt(rewards, kind).push_back(gift[key]);
        for (const base::Symbol key : {"add_item_id"_sym, "disenchant_item_id"_sym})
            if (gift.Has(key))
                ListAt(rewards, "loot"_sym).push_back(Json::Dictionary{{"loot_id"_sym, gift[key]}});
    }
    if (rewards.AsDictionary()->IsEmpty())
        return;
    Json info;
    info.Set("action"_sym, textKey);
    info.Set("compressed"_sym, true);
    info.Set("rewards"_sym, std::move(rewards));
    Note(world, account, Entry::Receive, std::move(info));
}

Json FromTo(const Json& before, const Json& after)
{
    Json change;
    change.Set("before"_sym, before);
    change.Set("after"_sym, after);
    return change;
}

Json HistoryPage(const World& world, const Account& account, const Json& kinds, std::int64_t page)
{
    const Json::List& wanted = Items(kinds);
    const Json::List& entries = Items(account.history);
    Json::List shown;
    std::int64_t skipped = 0;
    for (auto entry = entries.rbegin(); entry != entries.rend() && shown.size() < pageLength; ++entry) {
        const bool isWanted = wanted.empty() || std::ranges::find(wanted, (*entry)["type"_sym]) != wanted.end();
        // Only wanted entries are counted. For page 2 the first 25 give 0 / 25 + 1 up to 24 / 25 +
        // 1, which is 1, and are passed over; the next gives 2 and is shown. With >= the page goes
        // on until it is full, and a page below 1 is the first.
        if (isWanted && skipped++ / static_cast<std::int64_t>(pageLength) + 1 >= page)
            shown.push_back(*entry);
    }
    Json answer = Accept();
    answer.Set("date"_sym, DateOf(world.clock.Now()));
    answer.Set("entries"_sym, std::move(shown));
    return answer;
}

}
