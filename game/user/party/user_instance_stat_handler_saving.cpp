/*
 * Reads a party's statistics from the server's details and writes them into its saves. ReadData
 * fills the fields that PartyStatField lists and hands every key to ReadKeyedStat, which picks out
 * those with an ID or tag inside. GetAllStats builds the same dictionary again, and AddSaveData
 * sends only what differs from lastSavedStats. ThisResetLoaded separates the first read from later
 * ones, after which the party's own counts may be newer than the server's.
 */
#include "game/app/game_settings.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/stat_def.h"
#include "game/user/account/user_data.h"
#include "game/user/party/party_stat_field.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

// The statistics in the party's details and saves: "stats", one flat dictionary.
namespace game
{

namespace
{

// Reading and writing share these pieces, so a key is taken apart just as it was put together:
// valdrun_7_base_damage_this_reset is prefix, hero ID and suffix.
constexpr std::string_view valdrun = "valdrun_", baseAttacks = "_base_damage_this_reset",
                           ultimate = "_ultimate_damage_this_reset", killsOfTag = "this_reset_monster_kills_tag_",
                           weather = "merovin_weather_stacks_", measured = "instrument_c", damageMultiplier = "_d_mult",
                           hits = "_hit_mult", dps = "_dps";

Quad KnownOr(Quad value, Quad otherwise) // 0: nothing was measured since the reset
{
    return value.IsFinite() && value != 0 ? value : otherwise;
}

}

void UserInstanceStatHandler::ReadData(const Json& details)
{
    if (!ThisResetLoaded) {
        // The values may be those of another party.
        static_cast<PartyStats&>(*this) = PartyStats();
        baseDamage.Clear();
        ultimateDamage.Clear();
    }
    const Json& stats = details["stats"_sym];
    // Without a dictionary the rest is skipped and ThisResetLoaded is not set, so a first read
    // remains a first read.
    const Json::Dictionary* const all = stats.AsDictionary();
    if (!all)
        return;
    // Forgets what was sent, so the next save holds all statistics again.
    lastSavedStats = {};
    for (const Ref<StatDef>& def : OstvarsGameDataSet::Instance().StatDefines())
        if (def->IsInstancedStat)
            serverStats[def->Name] = SafeRead::Quad(stats, def->Name);
    // While the party plays, its own count since the last reset is newer.
    for (const PartyStatField& field : PartyStatField::All())
        if (!field.Key.IsEmpty() && !(ThisResetLoaded && field.Key.Text().starts_with("this_reset_")))
            field.Read(*this, stats);
    for (const auto& [key, value] : *all)
        ReadKeyedStat(key.Text(), value);
    // Set only after the fields and keys are read, because both steps ask whether this is the
    // first read.
    ThisResetLoaded = true;
    SecondsSinceReset = SafeRead::DoubleRounded(details, "seconds_since_reset"_sym, SecondsSinceReset);
    // The sum and its list must be emptied together, or later removals would subtract gold that
    // the sum no longer holds.
    GoldGainedInLastMinute = 0;
    goldGains.clear();
    // A count of 0 does not overwrite the account's.
    if (BazzoonTikkorComponentsCollected > 0)
        Account().BazzoonTikkorComponentsCollected = BazzoonTikkorComponentsCollected;

    // A missing key keeps the present value; 0 or a value that is not finite becomes 1, which
    // multiplies without effect.
    InstrumentedGoldMultiplier = KnownOr(SafeRead::Quad(stats, "instrument_g_mult"_sym, InstrumentedGoldMultiplier), 1);
    InstrumentedL120SecondsGold
        = KnownOr(SafeRead::Quad(stats, "instrument_l120_g"_sym, InstrumentedL120SecondsGold), 0);
    // Needs the kill count read above. The copy below then takes over the -1 too.
    if (ThisResetMonsterKills == 0) // it was measured before the reset
        InstrumentedL120SecondsGold = -1;
    initialL120Gold = InstrumentedL120SecondsGold;
}

void UserInstanceStatHandler::ReadKeyedStat(std::string_view key, const Json& value)
{
    // Something that is no number becomes 0, which KnownOr below replaces with the default of its
    // statistic.
    const auto number = [&value] { return Quad::ConvertTo(value).value_or(0); };
    if (const auto id = StatKeys::NumberInside(key, valdrun, baseAttacks))
        EnsureDamage(baseDamage, *id).Amount = number();
    else if (const auto ultimateID = StatKeys::NumberInside(key, valdrun, ultimate))
        EnsureDamage(ultimateDamage, *ultimateID).Amount = number();
    else if (const auto tag = StatKeys::Inside(key, killsOfTag); !tag.empty()) {
        // As with the this_reset_ fields, a party that is already loaded keeps its own kills.
        if (!ThisResetLoaded)
            ThisResetMonsterKillsTag[Symbol(tag)] = static_cast<std::int32_t>(number());
    } else if (const auto type = StatKeys::NumberInside(key, weather))
        MerovinWeatherStacks[WeatherType(*type)] = static_cast<std::int32_t>(number());
    else if (const auto multiplied = StatKeys::NumberInside(key, measured, damageMultiplier))
        InstrumentedHeroDamageMultipliers[*multiplied] = KnownOr(number(), 1);
    else if (const auto hitting = StatKeys::NumberInside(key, measured, hits))
        InstrumentedHeroNumHits[*hitting] = static_cast<double>(KnownOr(number(), 1));
    else if (const auto dealing = StatKeys::NumberInside(key, measured, dps))
        InstrumentedHeroDPSMult[*dealing] = KnownOr(number(), 0.01);
}

Json UserInstanceStatHandler::GetAllStats() const
{
    Json all = GetInstrumentationStats();
    // Set before the party's own fields, so where both have a name the party's value is the one
    // that remains.
    for (const auto& [name, value] : serverStats)
        all.Set(name, value.ToString());
    for (const PartyStatField& field : PartyStatField::All())
        if (field.How != PartyStatField::Saving::No)
            if (Json value = field.Save(*this); !value.IsNothing())
                all.Set(field.Key, std::move(value));
    const auto set = [&all](std::string_view prefix, const auto& what, std::string_view suffix, Json value) {
        all.Set(base::Concat(prefix, what, suffix), std::move(value));
    };
    for (const auto& [tag, kills] : ThisResetMonsterKillsTag)
        set(killsOfTag, tag, "", kills);
    for (const auto& [type, stacks] : MerovinWeatherStacks)
        set(weather, std::int32_t(type), "", stacks);
    for (const auto& [id, damage] : baseDamage)
        set(valdrun, id, baseAttacks, damage.Amount.ToString());
    for (const auto& [id, damage] : ultimateDamage)
        set(valdrun, id, ultimate, damage.Amount.ToString());
    return all;
}

Json UserInstanceStatHandler::GetInstrumentationStats() const
{
    Json all{Json::Dictionary()};
    // Returns an empty dictionary rather than nothing, so GetAllStats can go on adding to it.
    if (!GameSettings::Instance().BetterOfflineGold)
        return all;
    all.Set("instrument_g_mult"_sym, InstrumentedGoldMultiplier.ToString());
    for (const auto& [id, multiplier] : InstrumentedHeroDamageMultipliers)
        all.Set(base::Concat(measured, id, damageMultiplier), multiplier.ToString());
    for (const auto& [id, count] : InstrumentedHeroNumHits)
        all.Set(base::Concat(measured, id, hits), count);
    for (const auto& [id, multiplier] : InstrumentedHeroDPSMult)
        all.Set(base::Concat(measured, id, dps), multiplier.ToString());
    // Measured at the moment of saving, not taken from the member that ReadData filled.
    all.Set("instrument_l120_g"_sym, MeasureL120Gold().ToString());
    return all;
}

void UserInstanceStatHandler::AddSaveData(Json& save, bool)
{
    save.Set("stats"_sym, StatKeys::TakeChanges(lastSavedStats, GetAllStats()));
}

// Sends everything again, since later saves may have left out what was lost.
void UserInstanceStatHandler::SaveFailed()
{
    lastSavedStats = {};
}

}
