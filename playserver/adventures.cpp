#include "playserver/adventures.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"

namespace playserver
{

namespace
{

bool IsMet(const Json& condition, const Party& party)
{
    const auto stat = [&](base::Symbol name) { return party.details["stats"_sym].Read(name, std::int64_t(0)); };
    const std::string kind = condition.Read("condition"_sym, std::string());
    const std::int64_t highest = party.details.Read("highest_area"_sym, std::int64_t(1));
    if (kind == "complete_area")
        return highest > condition.Read("area"_sym, std::int64_t(0));
    if (kind == "reach_area")
        return highest >= condition.Read("area"_sym, std::int64_t(0));
    if (kind == "no_wipe")
        return stat("wipes_this_reset"_sym) == 0;
    if (kind == "no_escort_deaths")
        return stat("escort_deaths_this_reset"_sym) == 0;
    if (kind == "distractions_clicked")
        return stat("this_reset_distractions_clicked"_sym) >= condition.Read("distractions"_sym, std::int64_t(0));
    base::Log::Warning(base::Concat("no adventure can be completed on this server by \"", kind, "\""));
    return false;
}

// What counts for one run only. Zeros, since a client keeps the old value of what doesn't come.
void ClearRun(Json& stats)
{
    static const std::vector<std::string_view> ofRun
        = {"gold", "gold_gained", "highest_gold_hoarded", "dps", "click_damage"};
    for (auto& [key, value] : *stats.AsDictionary())
        if (key.Text().find("this_reset") != std::string_view::npos
            || std::find(ofRun.begin(), ofRun.end(), key.Text()) != ofRun.end())
            value = 0;
}

void Give(const Json& reward, Account& account, Json& given)
{
    const std::string kind = reward.Read("reward"_sym, std::string());
    const std::int64_t amount = reward.Read("amount"_sym, std::int64_t(1));
    if (kind == "red_rubies") {
        Json& gems = At(account.details, "red_rubies"_sym);
        gems = gems.To<std::int64_t>(0) + amount;
        Json& all = At(given, "red_rubies"_sym);
        all = all.To<std::int64_t>(0) + amount;
    } else if (kind == "claim_ostvar") {
        const std::int64_t id = reward.Read("ostvar_id"_sym, std::int64_t(0));
        if (Json* hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, id)) {
            hero->Set("owned"_sym, 1);
            given.Set("ostvar_id"_sym, id);
        }
    } else if (kind != "reset_currency") { // counted with what the gold earned
        base::Log::Warning(base::Concat("this server can't give the reward \"", kind, "\""));
    }
}

}

double ResetCurrency(const Json& gold, const ResetRates& rates)
{
    const std::string text = base::ToLower(gold.To<std::string>("0"));
    const std::size_t e = text.find('e');
    const double digits = base::ParseReal(text.substr(0, e)).value_or(0);
    const double tens = e == std::string::npos ? 0 : base::ParseReal(text.substr(e + 1)).value_or(0);
    if (!(digits > 0))
        return 0;
    const double logarithm = std::log(digits) + tens * std::log(10.0);
    const double doublings = (logarithm - std::log(rates.first)) / std::log(rates.goldGrowth);
    // A hair above, so that exactly the first gold earns the first unit.
    return std::floor(std::pow(rates.currencyGrowth, doublings) * (1 + 1e-12));
}

std::int64_t FirstHero(const Definitions& definitions)
{
    const Json* first = nullptr;
    const auto seat = [](const Json& hero) { return hero.Read("seat_id"_sym, std::int64_t(100)); };
    for (const Json& hero : Items(definitions.Records("hero")))
        if (!first || seat(hero) < seat(*first))
            first = &hero;
    return first ? first->Read("id"_sym, std::int64_t(0)) : 0;
}

bool IsAvailable(const Json& adventure, const Account& account)
{
    if (!adventure.AsDictionary())
        return false;
    const Json::List& needs = Items(adventure["requirements"_sym]);
    return std::all_of(needs.begin(), needs.end(), [&](const Json& need) {
        const std::int64_t id = need.Read("adventure_id"_sym, std::int64_t(0));
        return need["condition"_sym].To<std::string>({}) == "adventure_complete"
            && std::find(account.completed.begin(), account.completed.end(), id) != account.completed.end();
    });
}

bool IsObjectiveMet(const Json& adventure, const Party& party)
{
    const Json::List& objectives = Items(adventure["objectives"_sym]);
    return std::all_of(objectives.begin(), objectives.end(), [&](const Json& one) { return IsMet(one, party); });
}

std::int64_t FormationCampaign(const Json& adventure)
{
    std::int64_t campaign = adventure.Read("campaign_id"_sym, std::int64_t(0));
    for (const Json& change : Items(adventure["game_changes"_sym]))
        if (change["type"_sym].To<std::string>({}) == "formation_saves_campaign_id")
            campaign = change.Read("id"_sym, campaign);
    return campaign;
}

void Begin(const World& world, Account& account, Party& party, const Json& adventure)
{
    Json& run = party.details;
    run.Set("current_adventure_id"_sym, adventure["id"_sym]);
    run.Set("first_load_on_adventure"_sym, true);
    run.Set("current_area"_sym, 1);
    run.Set("highest_area"_sym, 1);
    run.Set("gold"_sym, "0");
    run.Set("click_level"_sym, 0);
    run.Set("adventure_specific_data"_sym, Json::Dictionary());
    At(run, "stats"_sym).Set("last_choose_objective_time"_sym, world.clock.Now());
    party.saved = world.clock.Now();

    const std::int64_t first = FirstHero(world.definitions);
    if (Json* hero = FindRecord(At(account.details, "heroes"_sym), "hero_id"_sym, first)) {
        hero->Set("level"_sym, 1);
        hero->Set("game_instance_id"_sym, party.id);
        run.Set("formation"_sym, Json::List{first});
        At(run, "hero_in_seats"_sym).Set("1", first);
    }
}

Json Reset(const World& world, Account& account, Party& party)
{
    const Json& adventure = world.definitions.Find("adventure", party.Adventure());
    const std::int64_t id = adventure.Read("id"_sym, std::int64_t(0));
    const bool met = IsObjectiveMet(adventure, party);
    const bool again = std::find(account.completed.begin(), account.completed.end(), id) != account.completed.end();

    const auto unlocked = [&] {
        std::vector<std::int64_t> ids;
        for (const Json& one : Items(world.definitions.Records("adventure")))
            if (IsAvailable(one, account))
                ids.push_back(one.Read("id"_sym, std::int64_t(0)));
        return ids;
    };
    const std::vector<std::int64_t> before = unlocked();

    // 1. What the run earned.
    double earned = ResetCurrency(party.details["stats"_sym]["gold_gained"_sym]);
    Json given = Json::Dictionary();
    if (met) {
        for (const Json& reward : Items(adventure[again ? "repeat_rewards"_sym : "rewards"_sym])) {
            Give(reward, account, given);
            if (reward["reward"_sym].To<std::string>({}) == "reset_currency")
                earned += reward.Read("amount"_sym, 1.0);
        }
        if (!again)
            account.completed.push_back(id);
    }
    const Json& campaign = world.definitions.Find("campaign", adventure.Read("campaign_id"_sym, std::int64_t(0)));
    const std::int64_t currency = campaign.Read("reset_currency_id"_sym, std::int64_t(0));
    if (Json* purse = FindRecord(At(account.details, "reset_currencies"_sym), "currency_id"_sym, currency))
        for (const base::Symbol key : {"current_amount"_sym, "total_earned"_sym})
            purse->Set(key, purse->Read(key, 0.0) + earned);

    // 2. What the player is told.
    Json details;
    details.Set("adventure_id"_sym, id);
    details.Set("objective_completed"_sym, met);
    details.Set("highest_area_unlocked"_sym, party.details["highest_area"_sym]);
    Json& rewards = At(details, "rewards"_sym);
    rewards.Set("reset_currency"_sym, earned);
    rewards.Set("adventure_rewards"_sym, std::move(given));
    Json::List opened;
    for (const std::int64_t one : unlocked())
        if (std::find(before.begin(), before.end(), one) == before.end())
            opened.push_back(one);
    At(details, "unlocks"_sym).Set("adventures_unlocked"_sym, std::move(opened));

    // 3. Everybody goes home.
    At(At(account.details, "stats"_sym), "resets"_sym) = account.Resets() + 1;
    for (Json& hero : ListAt(account.details, "heroes"_sym)) {
        if (hero.Read("game_instance_id"_sym, std::int64_t(0)) != party.id)
            continue;
        hero.Set("level"_sym, 0);
        hero.Set("game_instance_id"_sym, 0);
        hero.Set("upgrades"_sym, Json::List());
        hero.Set("specialization_choices"_sym, Json::List());
    }
    for (Json& familiar : ListAt(account.details, "familiars"_sym))
        if (familiar["assignment"_sym].Read("game_instance_id"_sym, std::int64_t(0)) == party.id)
            familiar.Set("assignment"_sym, Json::Dictionary());
    Json& run = party.details;
    run.Set("current_adventure_id"_sym, -1);
    run.Set("current_area"_sym, 1);
    run.Set("highest_area"_sym, 1);
    run.Set("gold"_sym, "0");
    run.Set("click_level"_sym, 0);
    run.Set("formation"_sym, Json::List());
    run.Set("adventure_specific_data"_sym, Json::Dictionary());
    if (run["stats"_sym].AsDictionary())
        ClearRun(At(run, "stats"_sym));
    return details;
}

Json Progress(const World& world, const Account& account, const Json& campaign)
{
    const std::int64_t id = campaign.Read("id"_sym, std::int64_t(0));
    Json::List available, locked, completed, locations;
    Json conditions = Json::Dictionary();
    for (const Json& adventure : Items(world.definitions.Records("adventure"))) {
        if (adventure.Read("campaign_id"_sym, std::int64_t(0)) != id)
            continue;
        const Json& adventureId = adventure["id"_sym];
        const bool open = IsAvailable(adventure, account);
        (open ? available : locked).push_back(adventureId);
        if (std::find(account.completed.begin(), account.completed.end(), adventureId.To<std::int64_t>(0))
            != account.completed.end())
            completed.push_back(adventureId);
        const Json& location = adventure["location_id"_sym];
        if (std::find(locations.begin(), locations.end(), location) == locations.end())
            locations.push_back(location);
        Json::List met;
        for (const Json& need : Items(adventure["requirements"_sym])) {
            Json one;
            ListAt(one, "requirements"_sym).push_back(need);
            met.push_back(IsAvailable(one, account));
        }
        At(conditions, adventureId.To<std::string>({})) = std::move(met);
    }
    Json progress;
    progress.Set("campaign_id"_sym, id);
    progress.Set("visible_location_ids"_sym, std::move(locations));
    progress.Set("available_adventure_ids"_sym, std::move(available));
    progress.Set("locked_adventure_ids"_sym, std::move(locked));
    progress.Set("completed_adventure_ids"_sym, std::move(completed));
    progress.Set("adventure_conditions"_sym, std::move(conditions));
    return progress;
}

}
