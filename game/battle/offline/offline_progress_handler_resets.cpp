/*
 * Decides whether an automation core may reset the adventure during a catch-up, and credits the
 * further runs that fit into the time. After a run that ended with a reset, Stop calls
 * HandleReset, which announces that reset and then charges time, buffs and tokens for one more run
 * on each pass. The stats to repeat were collected in run.Stats by AppendOfflineStat, and Stop
 * clears them afterwards, so HandleReset has to come before that.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

// An automation core plays the adventure again and again. One run is played, the others are estimated after it.
namespace game
{

namespace
{

// 7 * 86400 - 1, a second short of seven days. CanReset and HandleReset both still allow exactly
// this value.
constexpr std::int32_t longestSeconds = 604799; // a core works for a week without the player

std::int32_t CountTokens(const AdventureDef& adventure)
{
    // An adventure outside events, an event that isn't found and one without a token all count as
    // 0 tokens.
    const SpecialEventHandler* const event
        = adventure.IsEvent() ? UserData::Instance().SpecialEvents().GetEvent(adventure.EventID) : nullptr;
    return event && event->EventToken ? event->EventToken->UserCount : 0;
}

}

TikkorCoreData* OfflineProgressHandlerV2::FindCore() const
{
    return UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(party.GameInstanceId());
}

bool OfflineProgressHandlerV2::CanReset() const
{
    // Core and adventure are tested before the conditions that read them. A missing record doesn't
    // prevent a reset, one with a failed reset does. The week covers this run's simulated time
    // together with the time the party had been offline before it.
    const TikkorCoreData* const core = FindCore();
    const AdventureDef* const adventure = Campaign().CurrentObjective();
    const UserInstanceData* const record = party.InstanceUserData();
    return core && adventure && adventure->IsRepeatable() && !(record && record->HasOfflineResetFailed)
        && core->TargetArea() > 0 && core->CanAutoReset()
        && run.Simulated + party.StatHandler().ConsecutiveOfflineSeconds <= longestSeconds
        && adventure->UserSatisfiesCostForAutoRestart(core->TargetArea());
}

// Writes the values behind CanReset one by one, so that a log shows which of them said no. A
// condition added there belongs here too.
void OfflineProgressHandlerV2::LogCanReset()
{
    const TikkorCoreData* const core = FindCore();
    const AdventureDef* const adventure = Campaign().CurrentObjective();
    const UserInstanceData* const record = party.InstanceUserData();
    // The values come as functions and are called after the test for null, so a missing core gives
    // N/A instead of being read.
    const auto ofCore = [core](const auto& value) { return core ? base::Concat(value()) : "N/A"; };
    Log(base::Concat("CanDoTikkorReset\n  HasOfflineResetFailed=", record && record->HasOfflineResetFailed,
        "\n  AdventureDef(IsRepeatable)=", adventure ? adventure->ID : 0, "(", adventure && adventure->IsRepeatable(),
        ")\n  CurrentTikkorCore=", core ? "yes" : "null", "\n  TargetArea=", ofCore([&] { return core->TargetArea(); }),
        "\n  CanAutoReset=", ofCore([&] { return core->CanAutoReset(); }), "\n  OfflineTimeSimulated=", run.Simulated,
        "\n  ConsecutiveOfflineSeconds=", party.StatHandler().ConsecutiveOfflineSeconds, "\n  SatisfiesCost=",
        ofCore([&] { return adventure && adventure->UserSatisfiesCostForAutoRestart(core->TargetArea()); })));
}

// The game's speed with these buffs, as far as the account has them; at most ten times the usual one.
float OfflineProgressHandlerV2::BuffedSpeed(const std::vector<std::int32_t>& buffs) const
{
    // The factors multiply: 2 and 4 give 8, and another 1.5 would make 12, which is held at 10.
    // The amounts are read at each call, so a buff that UseBuffs has used up no longer speeds up
    // the next run.
    float speed = 1;
    for (const std::int32_t id : buffs)
        if (const BuffDef* const buff = UserData::Instance().BuffHandler().GetInventoryBuff(id);
            buff && UserData::Instance().BuffHandler().GetUnreservedAmount(id) > 0)
            speed *= buff->SpeedBuffTimeScale;
    return std::min(speed, 10.0f);
}

void OfflineProgressHandlerV2::UseBuffs(const std::vector<std::int32_t>& buffs)
{
    // count_if does the work here and not just the counting: its test uses each buff once, and the
    // stat grows by the number of uses that succeeded.
    UserBuffHandler& inventory = UserData::Instance().BuffHandler();
    const auto used
        = std::ranges::count_if(buffs, [&](std::int32_t id) { return inventory.UseBuffWithoutActivating(id, &party); });
    StacksDataBinderHandler::AddToAccountStat(party, "TikkorBuffUses"_sym, used);
}

void OfflineProgressHandlerV2::RaiseReset()
{
    // The info is made before the events, whose listeners may change what it describes. The party
    // hears of the reset before the account does.
    const Ref<ResetInfo> info = party.ResetHandler().GenerateInfoOfStartingReset();
    party.Events().FireAdventureReset(*info);
    UserData::Instance().EventDispatcher().FireInstanceResetting(party.GameInstanceId());
}

void OfflineProgressHandlerV2::HandleReset()
{
    // The played run is the first; the loop below adds one for each estimated run.
    run.Resets = 1;
    const std::int32_t area = Campaign().HighestAvailableAreaLevel();
    const TikkorCoreData* const core = FindCore();
    const AdventureDef* const adventure = Campaign().CurrentObjective();
    Log(base::Concat("HandleReset()\n  FirstLoadOnAdventure: ", party.FirstLoadOnAdventure, "\n  highArea: ", area,
        "\n  TargetArea: ", core ? core->TargetArea() : 0));
    RaiseReset();
    // Only a run that was played from its start tells how long one takes.
    if (!core || !adventure || !party.FirstLoadOnAdventure || area < core->TargetArea())
        return;

    UserData& account = UserData::Instance();
    const std::vector<std::int32_t> buffs
        = account.TikkorHandler().GetAutoBuffsForAreaRange(party.GameInstanceId(), 1, area);
    // Counted once before the loop, which compares it with the total in `spent` and not with the
    // price of a single run.
    const std::int32_t tokens = CountTokens(*adventure);
    std::int32_t cost = adventure->EventTokenCost, spent = 0;
    for (;;) {
        // If the played run took 6000 seconds without buffs and the speed is 4, another one takes
        // 1500. The minimum of 1 makes run.Simulated grow on each pass, so the loop reaches the
        // limit of a week at the latest.
        const auto seconds
            = std::max(1, static_cast<std::int32_t>(float(run.SimulatedWithoutBuffs) / BuffedSpeed(buffs)));
        // The checks for time, week and tokens come before anything is credited, so a run that
        // doesn't fit leaves just a line in the log.
        if (TimeLeft() < seconds)
            return Log(base::Concat("  At ", run.Resets, ", we ran out of time"));
        if (run.Simulated + party.StatHandler().ConsecutiveOfflineSeconds > longestSeconds)
            return Log(base::Concat("  At ", run.Resets, ", we simulated ", run.Simulated, " seconds, + ",
                party.StatHandler().ConsecutiveOfflineSeconds,
                " seconds already offline, we passed one week of tikkor juice"));
        if (cost > 0) {
            // From area 50 on, each run costs 500 more until the price is above 2499. A cost of
            // 1000 gives 1500, 2000, 2500 and then stays there. With 5000 tokens two runs are
            // paid, 3500 in all, and the third would need 6000.
            if (area >= 50 && cost <= 2499)
                cost += 500;
            spent += cost;
            if (tokens < spent)
                return Log(base::Concat(
                    "  At ", run.Resets, ", we would spend ", spent, " tokens to restart, but only have ", tokens));
        }
        TellCompletedAreas(1, area);
        // Comes after the speed was worked out, as that depends on the buffs still in the
        // inventory.
        UseBuffs(buffs);
        party.StatHandler().DoOfflineStatCatchup(1, area - 1);
        account.ChallengeHandler().DoOfflineStatCatchup(party, 1, area - 1);
        // Each estimated run adds the collected stats once more in full.
        for (const auto& [stat, gained] : run.Stats)
            StacksDataBinderHandler::AddToAccountStat(party, stat, gained);
        RaiseReset();
        run.Simulated += seconds;
        ++run.Resets;
    }
}

void OfflineProgressHandlerV2::AppendOfflineStat(Symbol stat, Quad increase)
{
    // Stats listed in StatsOfOneRun are left out, so the estimated runs don't repeat them.
    if (!rules.StatsOfOneRun.Contains(stat))
        run.Stats[stat] += increase;
}

}
