/*
 * Adds up a catch-up over several runs and reports the whole as well as the last run alone.
 * Continue() has to come before the new run's results are added, because it keeps the totals so
 * far, which GetDataForSave() later subtracts.
 */
#include "game/battle/offline/offline_progression_details.h"

#include "base/random.h"

namespace game
{

OfflineProgressionDetails::OfflineProgressionDetails()
    : ID(base::SeededRandom::FromEntropy().Next(1, std::numeric_limits<std::int32_t>::max()))
{
}

void OfflineProgressionDetails::Continue(Quad gold, std::int32_t startArea, std::int64_t seconds)
{
    ++InternalID;
    // The first three are totals before the run, but area and seconds belong to the new run
    // itself.
    beforeLastRun = {GoldEarnedOffline, AreasCompleted, ResetsDoneOffline, startArea, seconds};
    GoldBeforeProgress = gold;
    OfflineSeconds += seconds;
}

Json OfflineProgressionDetails::GetDataForSave() const
{
    Json save;
    save.Set("id"_sym, ID);
    save.Set("prev_id"_sym, PrevID);
    save.Set("internal_id"_sym, InternalID);
    save.Set("gold_before"_sym, GoldBeforeProgress.ToString());
    save.Set("gold_earned_offline"_sym, GoldEarnedOffline.ToString());
    save.Set("gold_rate"_sym, GoldRate.ToString());
    save.Set("offline_time"_sym, OfflineSeconds);
    save.Set("start_area"_sym, StartArea);
    save.Set("end_area"_sym, EndArea);
    save.Set("areas_completed"_sym, AreasCompleted);
    save.Set("tikkor_reset_area"_sym, TikkorResetArea);
    save.Set("idled_seconds"_sym, IdledSeconds);
    save.Set("resets_done_offline"_sym, ResetsDoneOffline);
    save.Set("debug_notes"_sym, Json::List(DebugNotes.begin(), DebugNotes.end()));
    if (!LastOfflineHistory.IsNothing())
        save.Set("last_offline_history"_sym, LastOfflineHistory);
    if (beforeLastRun) {
        // A copy, so the totals stay as they are. Dropping its beforeLastRun ends the recursion
        // after one level. With 40 areas before the run and 100 now, the part tells 60.
        OfflineProgressionDetails last = *this;
        last.beforeLastRun.reset();
        last.GoldEarnedOffline -= beforeLastRun->Gold;
        last.AreasCompleted -= beforeLastRun->Areas;
        last.ResetsDoneOffline -= beforeLastRun->Resets;
        last.StartArea = beforeLastRun->StartArea;
        last.OfflineSeconds = beforeLastRun->Seconds;
        save.Set("incremental"_sym, last.GetDataForSave());
    }
    return save;
}

}
