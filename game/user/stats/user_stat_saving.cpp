/*
 * Reads the statistics from the account's details and writes them into saves, with matching keys
 * on both sides. Reading goes from the server's statistics to the table of plain fields and then
 * to keys that contain an id or a name; totals come last, as they need the values before them.
 * Saving gathers everything into one dictionary and passes on only what differs from
 * lastSavedStats. A failed save empties that record, so the next one is complete.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/stat_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/stats/user_stat_field.h"

// The statistics in the details of the account and in its saves: one flat dictionary.
namespace game
{

namespace
{

// Raise this when the verification changes and has to run again: saves with the old number then
// read as not verified.
constexpr std::int32_t lootVersion = 2; // of RunLootStatVerification

// Shared by ReadKeyedStat and GetAllStats, so that what is written can be found again. Changing
// one of these would leave values in existing saves unread.
constexpr std::string_view tumbek = "tumbek_lifelong_hits_", belvan = "belvan_return_to_korvenholt_",
                           wexo = "wexo_starfarers_safari_", contributor = "contributed_instance_id_for_challenge_",
                           contributorEnd = "_stat", seasonBonus = "buff_season_challenge_progress_",
                           forcedWins = "forced_win_counter";

// Statistics that the server counts, besides those that it defines.
constexpr std::string_view serverStatNames[] = {"multiplayer_points", "trials_difficulty_1_completed",
    "trials_difficulty_2_completed", "trials_difficulty_3_completed", "trials_difficulty_4_completed",
    "trials_difficulty_5_completed", "trials_difficulty_6_completed", "trials_difficulty_7_completed",
    "trials_difficulty_8_completed", "trials_difficulty_9_completed", "trials_difficulty_10_completed",
    "trials_role_1_completed", "trials_role_2_completed", "trials_role_3_completed", "trials_role_4_completed",
    "trials_role_5_completed", "trials_all_roles_completed", "trials_daily_goal_resets", "trials_all_week_goal_resets",
    "trials_end_most_damage", "trials_buffs_used", "trials_highest_difficulty_started", "trials_too_easy",
    "legendary_items_forged", "legendary_highest_item_level", "legendary_all_hero_items_forged",
    "legendary_items_reforged", "completed_variants_c22", "shop_visits", "hide_dismantle",
    "obrix_quessan_synergy_stacks", "zelka_quessan_synergy_stacks", "ysvel_quessan_synergy_stacks",
    "zwikka_quessan_synergy_stacks", "teodrin_quessan_synergy_stacks", "ZelkaCrewStacks", "BelvanCantTouchThis",
    "SylvathPersistentFocusStacks"};

}

std::span<const UserStatHandler::NumberedStat> UserStatHandler::NumberedStats()
{
    using H = UserStatHandler;
    // Static, so the span returned stays valid. ReadKeyedStat takes the first entry that fits, so
    // a new prefix mustn't also match keys of a later entry.
    static const NumberedStat all[] = {
        {"highest_area_completed_ever_c", "", &H::HighestAreasByAdventure, true},
        {"valdrun_", "_highest_level", &H::highestValdrunLevels, true},
        {"campaign_", "_free_play_highest_area", &H::HighestFreePlayAreaByCampaign, true},
        {"adventure_", "_variants_completed", &H::numVariantAdventuresCompletedByAdventure, true},
        {"dulver_soul_trinket_level_for_campaign_", "", &H::DulverSoulTrinketLevelByCampaignId, true},
        {"patron_", "_variants_completed", &H::numPatronVariantsCompletedByPatronId, false},
        {"chests_opened_type_", "", &H::chestsOpenedByType, false},
    };
    return all;
}

void UserStatHandler::ReadData(const Json& details)
{
    LocalDeviceInstallTime = engine::Utils::NowTime(); // unless it was saved before
    SecondsPlayed = SafeRead::Int(details, "seconds_played"_sym, SecondsPlayed);
    const Json& stats = details["stats"_sym];
    const Json::Dictionary* const all = stats.AsDictionary();
    if (!all)
        return;
    ReadServerStats(stats);
    // An empty key marks a field that isn't read from the details.
    for (const UserStatField& field : UserStatField::All())
        if (!field.Key.IsEmpty())
            field.Read(*this, stats);
    // Only the exact version counts as verified: 2 gives true, while 1, from an earlier
    // verification, gives false.
    if (stats.Has("verified_loot_stats"_sym))
        VerifiedLootStats = SafeRead::DoubleRounded(stats, "verified_loot_stats"_sym) == lootVersion;
    if (stats.Has("highest_area_completed_ever"_sym)) // from before there were campaigns
        HighestAreasByAdventure[1] = SafeRead::DoubleRounded(stats, "highest_area_completed_ever"_sym);
    // The other dictionaries aren't emptied, so their entries stay when the new details lack them.
    ForcedWinCounter.Clear();
    for (const auto& [key, value] : *all)
        ReadKeyedStat(key.Text(), value);

    // From here on values depend on others, so this has to follow both the table of fields and the
    // keyed statistics. WexoStarfarersSpyglassTypes, for one, is filled only by the loop above.
    RovethConsecutiveHits = std::max(RovethConsecutiveHits, KessimConsecutiveHits);
    TotalDefeats = NormalDefeats + BossDefeats;
    RecoveriesTotal = RecoveriesNormal + RecoveriesBoss;
    WexoNumStarfarersSpyglassTypes = static_cast<std::int32_t>(WexoStarfarersSpyglassTypes.Count());
    if (UserOptions::Instance().ShouldAutoProgress(ParentUser().ActiveUserGameInstance))
        EverSetAutoprogress = true;
    if (stats.Has("resets"_sym))
        ParentUser().SaveHandler().Log(base::Concat("UserStatHandler.ReadData() Resets=", Resets));
}

void UserStatHandler::ReadServerStats(const Json& stats)
{
    // Makes an entry for each name even if the details lack it, so that the name is known
    // afterwards and also goes into the next save.
    const auto read = [&](Symbol name) { serverStats[name] = SafeRead::Quad(stats, name); };
    for (const std::string_view name : serverStatNames)
        read(Symbol(name));
    for (const Ref<StatDef>& def : OstvarsGameDataSet::Instance().StatDefines())
        if (!def->IsInstancedStat)
            read(def->Name);
}

void UserStatHandler::ReadKeyedStat(std::string_view key, const Json& value)
{
    // Values that can't be read as a number count as 0.
    const std::int32_t number = value.To<std::int32_t>(0);
    for (const NumberedStat& stat : NumberedStats())
        if (const auto id = StatKeys::NumberInside(key, stat.Prefix, stat.Suffix)) {
            (this->*stat.Values)[*id] = number;
            return;
        }
    if (const auto id = StatKeys::NumberInside(key, "completed_adventures_variants_and_patron_variants_c")) {
        std::int32_t& most = CompletedAdventuresVariantsAndPatronVariantsByCampaignID[*id];
        // A new entry starts at 0, so the first value read is kept unless it is negative; after
        // that 7 followed by 5 stays 7.
        most = std::max(most, number);
    } else if (const auto packedID = StatKeys::NumberInside(key, seasonBonus)) {
        // Saved as text by GetAllStats and converted back here; what can't be converted becomes 0.
        const Quad bonus = Quad::ConvertTo(value).value_or(0);
        seasonChallengeBonuses.Add(*packedID, bonus.IsFinite() ? bonus : 0); // this run's is newer
    } else if (const auto tag = StatKeys::Inside(key, tumbek); !tag.empty())
        TumbekLifelongEnemies[Symbol(tag)] = value.To<std::uint32_t>(0);
    else if (const auto hero = StatKeys::Inside(key, belvan); !hero.empty())
        BelvanReturnToKorvenholtValdruns[Symbol(hero)] = number;
    else if (const auto type = StatKeys::Inside(key, wexo); !type.empty()) {
        if (number > 0)
            WexoStarfarersSpyglassTypes.Add(Symbol(type));
    } else if (const auto challenge = StatKeys::Inside(key, contributor, contributorEnd); !challenge.empty())
        ContributedInstanceIdForChallengeStatByChallengeStatKey[std::string(challenge)] = number;
    else if (key.starts_with(forcedWins))
        ForcedWinCounter[std::string(key)] = number;
}

Json UserStatHandler::GetAllStats() const
{
    Json all{Json::Dictionary()};
    // Goes in first, so if a field below has the same key, the field's value replaces this one.
    for (const auto& [name, value] : serverStats)
        all.Set(name, value.ToString());
    // Fields marked Saving::No are passed over, and so is a field whose Save gives nothing, which
    // leaves its key out entirely.
    for (const UserStatField& field : UserStatField::All())
        if (field.How != UserStatField::Saving::No)
            if (Json value = field.Save(*this); !value.IsNothing())
                all.Set(field.Key, std::move(value));
    // Set after the table of fields, so that the version number stands under this key whatever the
    // table put there.
    all.Set("verified_loot_stats"_sym, VerifiedLootStats ? lootVersion : 0);

    const auto set = [&](std::string_view prefix, const auto& key, std::string_view suffix, Json value) {
        // Puts the key together as ReadKeyedStat takes it apart: "valdrun_", 12 and
        // "_highest_level" give "valdrun_12_highest_level".
        all.Set(base::Concat(prefix, key, suffix), std::move(value));
    };
    for (const NumberedStat& stat : NumberedStats())
        if (stat.IsSaved)
            for (const auto& [id, value] : this->*stat.Values)
                set(stat.Prefix, id, stat.Suffix, value);
    for (const auto& [hero, value] : BelvanReturnToKorvenholtValdruns)
        set(belvan, hero, "", value);
    for (const auto& [tag, value] : TumbekLifelongEnemies)
        set(tumbek, tag, "", value);
    for (const Symbol type : WexoStarfarersSpyglassTypes)
        set(wexo, type, "", 1);
    for (const auto& [packedID, percent] : seasonChallengeBonuses)
        set(seasonBonus, packedID, "", percent.ToString());
    for (const auto& [challenge, party] : ContributedInstanceIdForChallengeStatByChallengeStatKey)
        set(contributor, challenge, contributorEnd, party);
    return all;
}

void UserStatHandler::AddSaveData(Json& save, bool)
{
    // Must come before GetAllStats, which reads the fields as they are and doesn't count heroes
    // itself.
    CountChangedHeroes();
    // The flag for including everything has no part in this: only lastSavedStats decides what is
    // sent.
    save.Set("stats"_sym, StatKeys::TakeChanges(lastSavedStats, GetAllStats()));
}

// Sends everything again, since later saves may have left out what was lost.
void UserStatHandler::SaveFailed()
{
    lastSavedStats = {};
}

}
