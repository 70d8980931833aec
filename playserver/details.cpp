/*
 * Keeps the account's stored details complete and builds from them what a client reads. NewAccount
 * starts from the templates below, and Complete brings an account up to the present tables, adding
 * missing heroes and currencies. UserDetails and PartyDetails then work on copies: they replace or
 * add keys that depend on the time, the tables or the settings, so that none of this gets into the
 * saved account. A note about a clock that went back is kept in the account by CheckClock and read
 * by TimeBeforeClockWentBack.
 */
#include "playserver/details.h"

#include "playserver/adventures.h"
#include "playserver/challenges.h"
#include "playserver/collections.h"
#include "playserver/events.h"
#include "playserver/favors.h"
#include "playserver/forge.h"
#include "playserver/gates.h"
#include "playserver/patrons.h"
#include "playserver/potions.h"
#include "playserver/purchases.h"
#include "playserver/redistribution.h"
#include "playserver/rounds.h"
#include "playserver/seasons.h"
#include "playserver/shop.h"
#include "playserver/trials.h"
#include "playserver/votes.h"

namespace playserver
{

namespace
{

// The details of a new account. For missing keys the client has defaults.
constexpr std::string_view newAccount = R"({
    "options": {"auto_progress": 1, "auto_progress_2": 1, "auto_progress_3": 1, "auto_progress_4": 1,
        "cinematic_speed": 4, "shop3_dark_mode": 0,
        "enable_damage_text_distance_merging": 1},
    "complete_tutorial_states": [],
    "red_rubies": 0, "red_rubies_spent": 0, "seconds_played": 0,
    "heroes": [], "attack_cooldowns": [], "unlocked_hero_skins": [],
    "loot": [], "chests": {}, "chest_packs": [],
    "buffs": [], "last_buff_saved": 0, "potions_for_all": {},
    "stats": {"resets": 0, "forced_tutorial_done": 1},
    "achievement": [], "external_achievements": [], "tracked_challenge_details": {}, "event_details": [],
    "reset_currencies": [], "reset_upgrade_levels": {}, "reset_upgrade_purchases": [],
    "familiars": [], "unlocked_familiar_skins": [], "assigned_familiar_skins": [], "clickskins": [],
    "patrons": [], "patron_perks": [], "patron_perk_purchases": [], "challenge_sets": [], "guidequest": [],
    "season_details": [], "time_gates": {}, "trials_data": {}, "ab_tests": [], "custom_notifications": [],
    "tiles": [], "tikkor_saves": {}, "tikkor_components": 0,
    "packs": {}, "deals_taken": {}, "redeemed_coupons": [], "free_items_claimed": 0, "next_free_item": 0, "bosses_with_chest": {},
    "boss_chests": [],
    "tikkor_layouts": [], "votes": {}, "signed_up_for_newsletter": false, "shown_newsletter_dialog": 0,
    "music_player": {"volume": 0.5, "playlist": [], "shuffle": false},
    "active_game_instance_id": 1, "clock_went_back": {}
})";

// The adventure -1 stands for none: PartyDetails then reports neither offline progress nor a met
// objective.
constexpr std::string_view newParty = R"({
    "custom_name": "", "current_adventure_id": -1, "first_load_on_adventure": true,
    "current_area": 1, "highest_area": 1, "goal_area": 0, "gold": "0", "click_level": 0, "seconds_since_reset": 0,
    "formation": [], "hero_in_seats": {}, "adventure_specific_data": {}, "stats": {}, "buffs": [],
    "current_patron_id": 0, "auto_reset_stats": {"resets_since_last_manual": 0}
})";

// Complete adds "hero_id" and "owned", which differ from hero to hero.
constexpr std::string_view newHero = R"({
    "level": 0, "game_instance_id": 0, "upgrades": [], "specialization_choices": [], "disenchant": 0,
    "feat_slots": 0, "active_feats": [], "unlocked_feats": [], "feat_slot_unlocks": [50, 100]
})";

// Takes off the feats and skins that heroes wear and no longer have: support may have taken them back, or a save from
// before a redistribution has arrived after it.
void TakeOffWhatIsGone(Account& account)
{
    for (Json& hero : RecordsAt(account.details, "heroes"_sym)) {
        // Nothing is worn at -1 or without the key, which reads as 0, so there is nothing to look
        // up then.
        if (NumberOf(hero, "skin_id"_sym) > 0
            && !Holds(Items(account.details["unlocked_hero_skins"_sym]), hero["skin_id"_sym]))
            hero.Set("skin_id"_sym, -1);
        // A copy, because the next line changes the same hero and a reference into it might not
        // survive that. Of the active feats 3 and 9, with 3 alone unlocked, 3 stays.
        const Json had = hero["unlocked_feats"_sym];
        std::erase_if(ListAt(hero, "active_feats"_sym), [&](const Json& feat) { return !Holds(Items(had), feat); });
    }
}

// Whether a hero comes by itself: not before it is finished, nor when an adventure promises it.
bool ComesByItself(const Definitions& definitions, const Json& hero)
{
    // A hero found among the rewards of an adventure doesn't come by itself, even if it is marked
    // as available. A hero without that mark counts as not available.
    for (const Json& adventure : Items(definitions.Records("adventure")))
        for (const Json& reward : Items(adventure["rewards"_sym]))
            if (reward["ostvar_id"_sym] == hero["id"_sym])
                return false;
    return hero.Read("is_available"_sym, false);
}

// Saves that were made while the clock was behind count as made at `time`, the last one before, or the player would
// have been away for years. A later year is left as it is: the clock may as well have been ahead until then.
void CorrectSaveTimes(Account& account, std::int64_t time)
{
    constexpr std::int64_t year2025 = 1'735'689'600; // nobody has played before
    const auto correct = [time](std::int64_t& saved) {
        // A time of 0 means never saved and has to stay so: SecondsAway and UserDetails test for
        // it. A save at 1000 becomes `time`.
        if (saved > 0 && saved < year2025)
            saved = time;
    };
    correct(account.saved);
    for (Party& party : account.parties)
        correct(party.saved);
}

// Notes when the clock shows a time before the last save. Later saves hide that.
void CheckClock(const World& world, Account& account)
{
    const std::int64_t now = world.clock.Now();
    Json& note = At(account.details, "clock_went_back"_sym);
    // While there is a note, it is kept as it is, even if the clock goes back further. It ends
    // when the clock reaches "from" again, or a day after "to", when the present time is taken as
    // right. With a last save at 1,000,000 and a clock that shows 500,000, it ends at 586,400.
    if (note.Has("from"_sym)) {
        // Must run before the note is emptied, because the time comes from it. Saves are corrected
        // only if the clock has caught up; when the note ends after a day, they stay as they are.
        if (now >= NumberOf(note, "from"_sym))
            CorrectSaveTimes(account, NumberOf(note, "from"_sym));
        if (now >= NumberOf(note, "from"_sym) || now - NumberOf(note, "to"_sym) >= secondsInDay)
            note = Json::Dictionary();
    } else if (now < account.saved)
        note = Json::Dictionary{{"from"_sym, Json(account.saved)}, {"to"_sym, Json(now)}};
}

// What a notice with a time tells happened at its start: later accounts don't know what it is about.
bool IsTimely(const World& world, const Account& account, const Json& notice)
{
    // Without a time there is no start to compare, so the notice is always timely.
    if (!notice.Has("when"_sym))
        return true;
    const Round round = FindRound(notice["when"_sym], world.clock.Now());
    // With "notices_from" at 10,000, a notice that began at 9,000 stays hidden even while it is
    // on. Accounts without this key read 0 and see whatever is on.
    return round.IsOn(world.clock.Now()) && NumberOf(account.details, "notices_from"_sym) <= round.start;
}

void TellNotices(const World& world, const Account& account, Json& details)
{
    if (Json votes = VoteData(world, account); !votes.IsNothing())
        details.Set("stream_vote_dialog_data"_sym, std::move(votes));
    // The notices are added to the copy made by UserDetails, so they don't pile up in the account.
    // One with a coupon goes away once that is redeemed.
    for (const Json& dialog : Items(world.hidden.Records("dialog")))
        if (dialog.Has("notification"_sym) && !IsRedeemed(account, dialog["coupon_id"_sym])
            && IsTimely(world, account, dialog))
            ListAt(details, "custom_notifications"_sym).push_back(dialog["notification"_sym]);
}

// Clients learn only from these details what has begun or ended, and ask for them again then.
void TellNextChange(const World& world, Json& details)
{
    const std::int64_t now = world.clock.Now();
    std::optional<std::int64_t> next;
    // Something that is on changes at its end, anything else at its next start, and the earliest
    // of these is kept. At 1000, with a sale until 1600 and an event from 1300, the client is told
    // 300 seconds.
    const auto add = [&](const Json& when) {
        const Round round = FindRound(when, now);
        const std::int64_t change = round.IsOn(now) ? round.end : round.next;
        next = std::min(next.value_or(change), change);
    };
    for (const std::string_view table : {"special_event", "sale", "promotion", "daily_deal", "dialog"})
        for (const Json& record : Items(world.hidden.Records(table)))
            if (record.Has("when"_sym))
                add(record["when"_sym]);
    for (const Json& season : Items(world.definitions.Records("season")))
        add(season["when"_sym]);
    for (const Json& pack : Items(world.definitions.Records("premium_item")))
        if (const Json& comes = pack["properties"_sym]["comes"_sym]; !comes.IsNothing())
            add(comes);
    // Where nothing has a schedule, the key is left out.
    if (next)
        details.Set("seconds_to_next_change"_sym, *next - now);
}

}

void Complete(const World& world, Account& account)
{
    // Goes first, so that the steps after it find the note about the clock up to date.
    CheckClock(world, account);
    CorrectGateTime(world, account);
    KeepEarlierLevels(world, account);
    KeepEarlierGoals(world, account);
    SettleFlasks(world, account);
    LeaveLostAdventures(world, account);
    TakeOffWhatIsGone(account);
    // Gets the list before the loop, which appends to it while going through the tables. Appending
    // can move the records, so the pointer to a hero is looked up anew for each definition and not
    // kept.
    Json::List& heroes = ListAt(account.details, "heroes"_sym);
    for (const Json& definition : Items(world.definitions.Records("hero"))) {
        const Json& id = definition["id"_sym];
        Json* hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id.To<std::int64_t>(0));
        if (!hero) {
            hero = &heroes.emplace_back(*Json::Parse(newHero));
            hero->Set("hero_id"_sym, id);
            hero->Set("owned"_sym, 0);
        }
        // Done for known heroes as well, so one that has become available since the last time is
        // now owned. Nothing here takes a hero away again: "owned" is set to 0 for new records
        // only.
        if (ComesByItself(world.definitions, definition))
            hero->Set("owned"_sym, 1);
    }
    Json::List& currencies = ListAt(account.details, "reset_currencies"_sym);
    for (const Json& definition : Items(world.definitions.Records("reset_currency"))) {
        const Json& id = definition["id"_sym];
        // A purse that exists keeps its amounts, so completing an account again adds no second
        // one.
        if (FindRecord(account.details["reset_currencies"_sym], "currency_id"_sym, id.To<std::int64_t>(0)))
            continue;
        Json purse;
        purse.Set("currency_id"_sym, id);
        for (const base::Symbol key : {"current_amount"_sym, "total_spent"_sym, "total_earned"_sym})
            purse.Set(key, 0);
        currencies.push_back(std::move(purse));
    }
}

std::int64_t TimeBeforeClockWentBack(const World& world, const Account& account)
{
    // Without a note this is 0, which no present time is below, so the answer is 0 too. With
    // "from" at 1,000,000 the method returns that until the clock gets there.
    const std::int64_t time = NumberOf(account.details["clock_went_back"_sym], "from"_sym);
    return world.clock.Now() < time ? time : 0; // the note stays until the account is read again
}

Party& AddParty(Account& account)
{
    // Taken before the new party is appended, as back() would be that party afterwards. Counting
    // on from the last party gives a new highest id as long as the list is in ascending order.
    const std::int64_t id = account.parties.empty() ? 1 : account.parties.back().id + 1;
    Party& party = account.parties.emplace_back();
    party.id = id;
    party.details = *Json::Parse(newParty);
    return party;
}

Account NewAccount(World& world, std::string_view deviceId)
{
    Account account = world.accounts.Make(deviceId);
    account.details = *Json::Parse(newAccount);
    // The template is made for an account without the tutorial, with "forced_tutorial_done" at 1
    // and a free item at once. With the tutorial, the item waits 240 seconds and notices wait
    // 14,400; without it, the state "skipped" is entered.
    if (world.settings.tutorial) {
        constexpr std::int64_t firstBasket = 4 * 60; // the first minutes are for the road, not for the shop
        constexpr std::int64_t firstEvening = 4 * 3600; // has enough that is new without notices and votes
        At(account.details, "stats"_sym).Set("forced_tutorial_done"_sym, 0);
        account.details.Set("next_free_item"_sym, world.clock.Now() + firstBasket);
        account.details.Set("notices_from"_sym, world.clock.Now() + firstEvening);
    } else
        At(account.details, "complete_tutorial_states"_sym) = Json::List{"skipped"};
    // Comes before the search for an adventure, so that IsAvailable and BeginAdventure find an
    // account that already has its heroes and currencies.
    Complete(world, account);
    if (world.settings.gems > 0) {
        account.details.Set("red_rubies"_sym, world.settings.gems);
        // The gems are entered as earned too, so that the balance and this count start out equal.
        At(account.details, "stats"_sym).Set("corrupted_gems_earned"_sym, world.settings.gems);
    }
    Party& party = AddParty(account);
    const Json::List& adventures = Items(world.definitions.Records("adventure"));
    // Takes the first one in the order of the table. If none is available, the party keeps its -1
    // and waits on the map.
    const auto first = std::find_if(
        adventures.begin(), adventures.end(), [&](const Json& a) { return IsAvailable(world, account, a); });
    if (first != adventures.end())
        BeginAdventure(world, account, party, *first);
    return account;
}

std::int64_t SecondsAway(const Party& party, std::int64_t now)
{
    // A party that was never saved hasn't been away. Saved at 1000 with 200 seconds behind, it is
    // away for 500 at 1300; if the clock shows 900, the difference counts as 0 and the 200 remain.
    return party.saved ? std::max<std::int64_t>(0, now - party.saved) + NumberOf(party.details, "seconds_behind"_sym)
                       : 0;
}

Json PartyDetails(const World& world, const Account& account, const Party& party)
{
    const std::int64_t away = SecondsAway(party, world.clock.Now());
    const std::int64_t id = party.Adventure();
    // A copy, which the lines below overwrite: "buffs", for one, is replaced by what PotionsIn
    // finds for this party.
    Json details = party.details;
    details.Set("buffs"_sym, PotionsIn(world, account, party));
    details.Set("game_instance_id"_sym, party.id);
    details.Set("seconds_since_last_save"_sym, away);
    // A party without an adventure has nothing to catch up on. The limit itself counts: with
    // offlineAfter at 60, being away for 60 seconds is enough and 59 are not.
    details.Set("offline_progress_required"_sym, id != -1 && away >= world.settings.offlineAfter);
    details.Set("has_unseen_offline_progress"_sym, !party.unseen.IsNothing());
    if (party.lastReport.Has("number"_sym)) // the client may not know that it has arrived
        details.Set("last_run_number"_sym, party.lastReport["number"_sym]);

    // The adventure as this party plays it can differ from the one in the tables. The objective
    // and the campaign below are taken from this form, so it has to be made first.
    const Json adventure = AsPlayed(world, world.definitions.Find("adventure", id), party);
    // With a time gate objective, the party brings its own definition of the adventure along, so
    // that the client reads the same one as the server.
    if (details.Read("time_gate_objective"_sym, std::int64_t(0)) > 0)
        At(details, "defines"_sym).Set("adventure_defines"_sym, Json::List{adventure});
    const std::int64_t campaign = FormationCampaign(adventure);
    Json::List formations;
    // The client gets the line-ups of the campaign being played, while the account holds those of
    // other campaigns too.
    for (const Json& formation : Items(account.formations))
        if (formation.Read("campaign_id"_sym, std::int64_t(0)) == campaign)
            formations.push_back(formation);
    details.Set("formation_saves_v2"_sym, std::move(formations));
    details.Set("formation_saves_v2_max"_sym, mostFormations);
    details.Set("formation_saves_v2_campaign_id"_sym, campaign);

    const ResetRates rates;
    Json& data = At(details, "adventure_data"_sym);
    data.Set("gold_growth_rate"_sym, rates.goldGrowth);
    data.Set("currency_growth_rate"_sym, rates.currencyGrowth);
    data.Set("first_currency"_sym, rates.first);
    // This is about the present run, whereas "previously_completed" looks into the account's list
    // and can be true from the very start of a run.
    data.Set("completed"_sym, id != -1 && IsObjectiveMet(world, adventure, party));
    data.Set("previously_completed"_sym,
        std::find(account.completed.begin(), account.completed.end(), id) != account.completed.end());
    return details;
}

Json UserDetails(const World& world, const Account& account, std::int64_t instance)
{
    // A copy of what is stored. Some keys, such as "reset_currencies", "trials_data" and
    // "guidequest", are replaced further down by a form worked out for the client, so this result
    // must not be stored back as the account.
    Json details = account.details;
    details.Set("is_admin"_sym, world.settings.IsAdmin(account.id));
    details.Set("multi_instance_backend"_sym, true);
    details.Set("multi_instance"_sym, true);
    details.Set("new_code_redemption"_sym, true);
    details.Set("march_13_qol"_sym, 1); // several chests, or pieces of equipment, at once
    details.Set("unlock_instance_campaign"_sym, CampaignForAnotherParty(world, account));
    details.Set("use_new_save_handler"_sym, true);
    details.Set("show_tos"_sym, false);
    details.Set("shop_3_enabled"_sym, true);
    TellOffers(world, account, details);
    // Votes and notices both wait until "notices_from", which NewAccount sets for accounts with
    // the tutorial; for others it reads as 0.
    if (world.clock.Now() >= NumberOf(account.details, "notices_from"_sym))
        TellNotices(world, account, details);
    details.Set("redistribute_hero"_sym, Redistributions(world, account));
    details.Set("is_new_game"_sym, account.saved == 0 ? 1 : 0);
    details.Set("instance_id"_sym, instance);
    // Never below 0, even if the clock is behind the last save, and 0 for an account that hasn't
    // been saved yet.
    details.Set("seconds_since_last_save"_sym,
        account.saved ? std::max<std::int64_t>(0, world.clock.Now() - account.saved) : 0);
    details.Set("patron_system_enabled"_sym, 1);
    TellPatrons(world, account, details);
    details.Set("trials_system_available"_sym, 1);
    details.Set("trials_system_unlocked"_sym, HasOpenedTrials(account) ? 1 : 0);
    details.Set("trials_changes_enabled"_sym, true);
    details.Set("legendary_system_available"_sym, 1);
    details.Set("legendary_details"_sym, ForgeDetails(world, account));
    details.Set("trials_data"_sym, TrialsData(world, account));
    details.Set("tikkor_purchases_enabled"_sym, true);
    TellGates(world, account, details);
    details.Set("seasons_enabled"_sym, true);
    details.Set("season_details"_sym, SeasonDetails(world, account));
    TellEvents(world, account, details);
    // Counts from the present time, so the number is right only for an answer that is sent at
    // once.
    TellNextChange(world, details);
    details.Set("reset_currencies"_sym, Favors(world, account));
    details.Set("last_reset_upgrade_purchase"_sym, LastPurchase(account, blessingPurchases));
    details.Set("collections_enabled"_sym, true);
    for (const char* const kind : {"hero", "skin", "feat", "tikkor_core", "instance_id"}) // -1: all of them
        At(details, "high_value_reward_types"_sym).Set(base::Symbol(kind), Json::List{-1});
    details.Set("show_jukebox"_sym, true);
    details.Set("challenge_tracking_enabled"_sym, true);
    details.Set("guidequest"_sym, CollectionQuests(world, account));
    details.Set("challenge_sets"_sym, ChallengeSets(world, account));
    Json::List parties;
    // Parties are built from the account and not from `details`, so the changes above don't reach
    // them.
    for (const Party& party : account.parties)
        parties.push_back(PartyDetails(world, account, party));
    details.Set("game_instances"_sym, std::move(parties));
    return details;
}

}
