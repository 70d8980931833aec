/*
 * Fills the results of a catch-up from JSON, key by key, in the constructor alone.
 */
#include "game/battle/offline/offline_results.h"

#include "game/defs/field_reader.h"

namespace game
{

OfflineResults::OfflineResults(const Json& results)
{
    const FieldReader read(results);
    // The same call serves integers, Quads, text and JSON, so a member's type has to suit what its
    // key holds.
    read("first_offline_progress_id"_sym, FirstOfflineProgressId);
    read("first_offline_event_id"_sym, FirstOfflineEventTokensId);
    read("offline_progress_id"_sym, OfflineProgressId);
    read("offline_event_tokens_id"_sym, OfflineEventTokensId);
    read("start_area"_sym, StartArea);
    read("end_area"_sym, EndArea);
    read("tikkor_reset_area"_sym, TikkorResetArea);
    read("resets"_sym, Resets);
    read("areas_completed"_sym, AreasCompleted);
    read("idled_seconds"_sym, IdledSeconds);
    read("gold"_sym, Gold);
    read("gold_start"_sym, GoldStart);
    read("gold_end"_sym, GoldEnd);
    read("gold_at_reset"_sym, GoldAtReset);
    read("boss_loot"_sym, BossLoot);
    read("reset_rewards"_sym, ResetRewards);
    read("reset_costs"_sym, ResetCosts);
    read("last_stop_reason"_sym, LastStopReason);
    // The one 64-bit count, read as a long.
    OfflineTime = SafeRead::Long(results, "offline_time"_sym);
    // Without the key the dictionary stays empty, which looks the same as a catch-up without
    // tokens.
    if (results.Has("event_tokens"_sym))
        EventTokens = SafeRead::DictIntInt(results, "event_tokens"_sym);
}

}
