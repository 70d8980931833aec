/*
 * Moves the party from area to area during an offline run and decides when the run has to end.
 * Monster and hero events, the stall check and the time limit leave a wish in requestedArea or a
 * reason to stop. ValidateAreaChange turns a wished change into a result: it charges simulated
 * time, raises highestCompletedArea and works out how far to skip ahead or fall back.
 * CompletedOfflineAreaChange has new areas credited, then stops the run or starts a fresh visit.
 * The visit state covers one stay, while the run state carries skips, slowdown and the last
 * failure along.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr std::int32_t killsToCompleteArea = 16;
constexpr std::int32_t mostFreePasses = 10;
constexpr std::int32_t areasPerBoss = 5;
constexpr std::int32_t mostBossSkips = 10;
constexpr std::int64_t longRunMS = 240'000;

}

// --- On an area

void OfflineProgressHandlerV2::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // CompletedOfflineAreaChange also passes in monsters that already stand on the area, so the
    // same one can be announced twice. Spawned rises just when Alive takes it as new.
    if (visit.Alive.Add(&monster.TargetReference()))
        ++visit.Spawned;
}

void OfflineProgressHandlerV2::MonsterKilled(ActiveCampaignData& campaign, Monster& monster)
{
    const std::int32_t area = campaign.CurrentAreaID();
    // A leftover from another area doesn't count, nor does a monster that is no longer in Alive,
    // so a kill reported twice raises Killed once.
    if (monster.ActivatedOnArea() != area || !visit.Alive.Remove(Ref<MonsterTarget>(&monster.TargetReference())))
        return;
    ++visit.Killed;
    const TikkorCoreData* const core = FindCore();
    // Keeps the best visit, since the party may return to the target area after a defeat.
    // GoldOfUnfinishedArea subtracts this number.
    if (core && core->TargetArea() == area)
        run.KilledOnTargetArea = std::max(run.KilledOnTargetArea, visit.Killed);
    if (AreaLevel::IsBossLevel(area)) {
        if (monster.Def().Boss) {
            Log("MonsterKilledEvent(): Killed a boss on boss area");
            CompleteArea("ManuallyCompletedAreaKilledBoss");
        }
    } else if (visit.Killed >= killsToCompleteArea) {
        Log(base::Concat("MonsterKilledEvent(): numMonstersKilledThisArea=", visit.Killed));
        CompleteArea("ManuallyCompletedAreaKilledMonsters");
    }
}

void OfflineProgressHandlerV2::HeroKilled(ActiveCampaignData& campaign, Hero& hero)
{
    if (hero.IsEscort())
        return;
    const std::vector<Hero*> heroes = Controller().GetFormation().GetNonEscortHeroes();
    const auto dead = std::ranges::count_if(heroes, [](const Hero* each) { return !each->Alive(); });
    Log(base::Concat("HeroKilledHandlerEvent(", hero.Def().Name(), "): dead=", dead, " inFormation=", heroes.size(),
        "\n  formation=[", GetFormationDebug(), "]\n  monsters =[", MonsterDebug(), "]"));
    // Three dead heroes are a defeat, or the whole formation if it is smaller: of two heroes both
    // must fall, of eight three are enough.
    if (dead >= std::min(std::ssize(heroes), std::ptrdiff_t(3)))
        RequestArea(campaign.CurrentAreaID() - 1, "HeroDeathCausedOfflineFail");
}

void OfflineProgressHandlerV2::RequestArea(std::int32_t area, std::string_view reason)
{
    Log(base::Concat("SetActiveAreaByID(", area, ", ", reason, ")"));
    // Just noted here. A later request replaces an earlier one, and ValidateAreaChange clears it.
    requestedArea = area;
}

void OfflineProgressHandlerV2::CompleteArea(std::string_view reason)
{
    // A party that fell behind goes straight past its best area: on 12 with 14 completed it asks
    // for 15, not 13.
    RequestArea(std::max(Campaign().CurrentAreaID(), highestCompletedArea) + 1, reason);
}

void OfflineProgressHandlerV2::CountRealTime()
{
    // The first pass has no earlier time to compare with and counts as 0, and so does a timer that
    // went back.
    const std::int64_t now = engine::Utils::GetTimer();
    // The game runs slowly while the player is asked whether to skip. Reading that must not cost the party an area.
    const std::int64_t passed = skipConfirm ? 0 : std::max<std::int64_t>(0, now - lastPassMS.value_or(now));
    lastPassMS = now;
    visit.RealMS += passed;
    visit.RealMSSinceCheck += passed;

    static bool reported = false; // once for each start of the program
    const UserInstanceData* const record = party.InstanceUserData();
    if (visit.RealMS <= longRunMS || reported || !party.IsActiveInstance() || !record || record->HasRunOfflineMode)
        return;
    reported = true;
    ServerRequests::Instance().ReportException("long_offline", GetCompressedLog(), {});
}

// Checked once a second. Ends the area when no more monsters come and the party is far too strong, and the run when no
// hero fights.
void OfflineProgressHandlerV2::CheckForStall()
{
    if (visit.RealMSSinceCheck <= 1000)
        return;
    visit.RealMSSinceCheck = 0;
    const std::int32_t before = std::exchange(visit.SpawnedAtCheck, visit.Spawned);
    if (visit.Killed == 0 && Controller().GetFormation().GetHeroes().empty())
        requestedStop = StopReason::TooSlow;
    // Equal counts mean that nothing spawned between two checks. From five spawned monsters on,
    // the area isn't ended here, however weak they are.
    if (before == visit.Spawned && before < areasPerBoss && IsTooEasy(Campaign().CurrentAreaID()))
        CompleteArea("ManuallyCompletedAreaStuckValdrunsStrong");
}

// An average health of 1000 is too easy above 10,000 ultimate damage per second or above 5,000
// click damage. Without an objective or a level the answer is no, which also ends the loop in
// SkipGoal.
bool OfflineProgressHandlerV2::IsTooEasy(std::int32_t area) const
{
    ActiveCampaignData& campaign = Campaign();
    const AdventureDef* const adventure = campaign.CurrentObjective();
    const Ref<AreaLevel> level = adventure ? adventure->GetAreaByLevel(campaign, area) : nullptr;
    if (!level)
        return false;
    const Quad health = level->GetAverageMonsterHealth();
    return health < campaign.UltimateDamageDPS() / 10 || health < campaign.ClickDamage() / 5;
}

// The area took too much real time: it may count as done all the same, get more time, or send the party back.
void OfflineProgressHandlerV2::AreaTimedOut()
{
    const std::int32_t area = Campaign().CurrentAreaID();
    Log(base::Concat("Update()\n  realMSElapsedOnArea=", visit.RealMS, "\n  gameSecondsElapsedOnArea=", visit.Seconds,
        "\n  maxMSPerStep=", run.MaxMSOnArea, "\n  CurrentAreaLevel=", area, "\n  numMonstersKilledThisArea=",
        visit.Killed, "\n  numMonstersSpawnedThisArea=", visit.Spawned, "\n  numFreePassesUsed=", run.FreePasses,
        "\n  numAreaTimeouts=", run.Timeouts, "\n  areaTimeoutSlowdown=", run.Slowdown,
        "\n  areaTimeoutCooldown=", run.SlowdownAreas, "\n  baseMaxMSPerStep=", MaxMSOnArea(), "\n  formation=[",
        GetFormationDebug(), "]\n  monsters=[", MonsterDebug(), "]"));
    // An ordinary area passes when at most five spawned monsters are left and at least one is
    // dead: 7 kills do for 12 spawned, 1 for 3. A boss area gets no such pass.
    if (!AreaLevel::IsBossLevel(area) && visit.Killed >= std::max(1, visit.Spawned - 5)) {
        // Passes are counted in run, so a new area doesn't renew them. The eleventh case stops the
        // run.
        if (run.FreePasses++ < mostFreePasses)
            CompleteArea("ManuallyCompletedAreaFreePass");
        else
            Stop(StopReason::TooSlow);
        return;
    }
    // The first timeout doubles the base limit and the second triples it. From the third on, the
    // party goes back one area.
    if (++run.Timeouts >= 3)
        return RequestArea(area - 1, "AreaTimedOut");
    // Slowdown stretches simulated time as well: AreaTime multiplies by Slowdown + 1, so an area
    // that is given more real time also costs more offline time. CoolDown takes this back step by
    // step.
    run.Slowdown = run.Timeouts;
    run.SlowdownAreas = 3;
    run.MaxMSOnArea = MaxMSOnArea() * (run.Timeouts + 1);
    LogSlowdown();
}

void OfflineProgressHandlerV2::LogSlowdown()
{
    Log(base::Concat("  maxMSPerStep=", run.MaxMSOnArea, "\n  areaTimeoutSlowdown=", run.Slowdown,
        "\n  areaTimeoutCooldown=", run.SlowdownAreas));
}

// --- From one to another. Boss areas are the fifth, tenth …, and skips lead to the end of such a block.

std::int32_t OfflineProgressHandlerV2::AreaTime(float timeScale) const
{
    // The plain time is used for a scale of 0, which can't divide. Rounding comes before the
    // slowdown: 30 seconds at scale 4 are 7.5, rounded to 8, and 16 at Slowdown 1. The result
    // stays a multiple of Slowdown + 1, and CatchUp relies on that to divide the slowdown out
    // again.
    const double seconds = timeScale > 0 ? rules.SecondsPerArea / timeScale : rules.SecondsPerArea;
    return base::ToInt32(base::RoundEven(seconds)) * (run.Slowdown + 1);
}

std::int32_t OfflineProgressHandlerV2::AreaTime() const
{
    return AreaTime(party.CurrentTimeScaleMultiplier());
}

std::int32_t OfflineProgressHandlerV2::AreaTimeWithoutBuffs() const
{
    // Takes the part of the buffs out of the multiplier: 6 in total with 2 from buffs leaves 3, so
    // the area takes longer.
    return AreaTime(party.CurrentTimeScaleMultiplier() / party.BuffOnlyTimeScaleMultiplier());
}

void OfflineProgressHandlerV2::UpdateAreaFloor()
{
    // The floor is the first area of the current block, but not below the start of the run. With
    // 12 completed it is 11, or 12 if the run began with 11 completed. After boss area 15 it is
    // 16.
    const std::int32_t afterBoss = highestCompletedArea / areasPerBoss * areasPerBoss + 1;
    run.AreaFloor = highestCompletedArea % areasPerBoss == 0 ? highestCompletedArea + 1
                                                             : std::max(run.InitialCompletedArea + 1, afterBoss);
}

// Halves the number of boss areas that are skipped at once. Returns the area that the party may go to instead, at most
// the attempted one.
std::int32_t OfflineProgressHandlerV2::ShrinkBossSkip(std::int32_t attemptedArea)
{
    // With floor 11 and 6 skips, 3 remain; end is 21 and is rounded up to boss area 25. An attempt
    // at 38 is cut to 25, one at 22 stays. The rounding matters when the floor lies inside a
    // block.
    run.BossSkips = std::max(1, run.BossSkips / 2);
    const std::int32_t end = run.AreaFloor + areasPerBoss * (run.BossSkips - 1);
    const std::int32_t boss = (end + areasPerBoss - 1) / areasPerBoss * areasPerBoss;
    return std::max(1, std::min(attemptedArea, boss));
}

OfflineAreaChangeResult OfflineProgressHandlerV2::ValidateAreaChange(std::int32_t oldArea, std::int32_t attemptedArea)
{
    requestedArea.reset();
    OfflineAreaChangeResult change{.NewArea = attemptedArea,
        .OldArea = oldArea,
        .AttemptedArea = attemptedArea,
        .OldHighestAreaComplete = highestCompletedArea,
        .NewHighestAreaComplete = highestCompletedArea};
    const auto stop = [&change](std::int32_t area, StopReason reason) {
        change.NewArea = area;
        change.StopReason = reason;
        return change;
    };
    if (state != State::Active) {
        change.NewArea = oldArea;
        return change;
    }
    const GameRules* const adventureRules = Controller().CurrentRules();
    if (adventureRules && adventureRules->MaxAreaAllowed < attemptedArea) {
        Log("  Stopping: Reached ban wall");
        return stop(adventureRules->MaxAreaAllowed, StopReason::WentBackwards);
    }
    Log(base::Concat("ValidateAreaChange(", oldArea, ", ", attemptedArea, ")\n  areaTime=", AreaTime(),
        "\n  highestCompletedArea=", highestCompletedArea, "\n  formation=[", GetFormationDebug(), "]"));
    if (!run.CouldAutoProgress) {
        Log("  Stopping: No AutoProgress Enabled");
        return stop(oldArea, StopReason::NoAutoProgress);
    }
    if (attemptedArea == oldArea) {
        if (oldArea != 1)
            return change;
        Log("  Stopping: Went from 1 => 1, so asssume failure on starting area");
        change.Status = AreaChangeStatus::FailedToAreaOne;
        return stop(oldArea, StopReason::WentBackwards);
    }

    // When GoForward returns false it has already checked for a reset, using the area where the
    // party stays instead of the attempted one.
    if (attemptedArea < oldArea)
        GoBackward(change);
    else if (!GoForward(change))
        return change;
    if (change.NewArea >= attemptedArea)
        ResetBeyondTarget(change, attemptedArea);
    return change;
}

// Returns false if the time doesn't suffice.
bool OfflineProgressHandlerV2::GoForward(OfflineAreaChangeResult& change)
{
    const std::int32_t from = change.OldArea, to = change.AttemptedArea;
    // These areas were completed before, so the way back to the front costs no time and credits
    // nothing.
    if (to <= highestCompletedArea) {
        change.Status = AreaChangeStatus::NotAtHighestArea;
        change.NewArea = highestCompletedArea + 1;
        Log(base::Concat("  Going forward, but not at our highest area: OverrideNewArea=", change.NewArea));
        return true;
    }
    // The time for a jump over several areas is taken when its last area is done. Areas behind the core's target don't
    // count, so they take no time either: a strong party jumps farther, and would restart less often than a weak one.
    std::int32_t completed = to - 1;
    if (const TikkorCoreData* const core = FindCore(); core && completed > core->TargetArea() && CanReset())
        completed = std::min(completed, std::max(core->TargetArea(), highestCompletedArea + 1));
    // After a skip the party stands past the areas that were paid, and those in between are
    // charged now: 20 completed and standing on 25 make 5 steps. Standing on 21 makes one. If a
    // core with target 30 can reset, a party on 35 pays for 10.
    const std::int32_t steps = from > highestCompletedArea + 1 ? std::min(from, completed) - highestCompletedArea : 1;
    const std::int32_t areaTime = AreaTime();
    Log(base::Concat("  Going forward:\n    stepsTaken=", steps, "\n    areaTime=", areaTime,
        "\n    timeTaken=", areaTime * steps, "\n    OfflineTimeLeft=", TimeLeft()));
    if (TimeLeft() < areaTime * steps) {
        Log("  We didn't actually have time to complete this forward motion");
        Campaign().SetHighestAvailableAreaLevel(highestCompletedArea + 1); // a boss beaten just now doesn't count
        change.NewArea = from;
        change.Status = AreaChangeStatus::NoOfflineTimeForInitialChange;
        change.StopReason = StopReason::RanFullTime;
        // The party may already stand beyond the core's target. The reset then replaces the stop
        // reason set above.
        ResetBeyondTarget(change, from);
        return false;
    }
    run.Simulated += areaTime * steps;
    run.SimulatedWithoutBuffs += AreaTimeWithoutBuffs() * steps;
    highestCompletedArea = change.NewHighestAreaComplete = completed;
    Campaign().SetHighestAvailableAreaLevel(to);
    UpdateAreaFloor();
    ShowProgress(PercentComplete(), "OFFLINEPROGRESSDIALOG_REACHED_AREA"_sym, "Reached Area $area");
    // The order counts: SkipAhead proposes an area from the floor just updated, AvoidFailedArea
    // cuts it back, and the limit of the round is applied last.
    SkipAhead(change, areaTime);
    AvoidFailedArea(change);
    CoolDown();

    const AdventureDef* const adventure = Campaign().CurrentObjective();
    // With rounds of 50 areas, a party on 47 that would skip to 55 stops at 50. From 50 it may go
    // up to 100.
    if (const std::int32_t round = adventure ? adventure->BaseNumAreas() : 0; round > 0)
        change.NewArea = std::min(change.NewArea, (from / round + 1) * round); // not into the next round of areas
    // Skips grow by one with each paid move until they reach the target. GoBackward drops the
    // target, so this growth ends with a defeat.
    if (run.TargetBossSkips && run.BossSkips < *run.TargetBossSkips)
        ++run.BossSkips;
    Log(base::Concat("  OverrideNewArea=", change.NewArea));
    return true;
}

// With floor 11 and one skip the goal is 15. If 15 and 20 are too easy but 25 isn't, BossSkips
// becomes 3 and the result is 25. The raised count stays in run for later moves.
std::int32_t OfflineProgressHandlerV2::SkipGoal()
{
    const auto goal = [this] { return run.AreaFloor + areasPerBoss * run.BossSkips - 1; };
    while (run.BossSkips <= mostBossSkips && IsTooEasy(goal()))
        ++run.BossSkips;
    return goal();
}

void OfflineProgressHandlerV2::SkipAhead(OfflineAreaChangeResult& change, std::int32_t areaTime)
{
    // Attempting 13 with goal 25 wants 12 more areas. If 100 seconds are left at 12 each, 8 are
    // possible and the party goes to 21. An area time of 0 allows no skip.
    const std::int32_t wanted = SkipGoal() - change.AttemptedArea;
    const std::int32_t possible = areaTime > 0 ? TimeLeft() / areaTime : 0;
    Log(base::Concat("    OfflineTimeSimulated=", run.Simulated, "\n    highestAreaCompleted=", highestCompletedArea,
        "\n    areaFloor=", run.AreaFloor, "\n    wantedSkipAreas=", wanted, "\n    furtherAreasCanGo=", possible));
    change.Status = wanted >= possible ? AreaChangeStatus::OfflineSkipAheadLimited : AreaChangeStatus::OfflineSkipAhead;
    change.NewArea = change.AttemptedArea + std::min(wanted, possible);
}

void OfflineProgressHandlerV2::AvoidFailedArea(OfflineAreaChangeResult& change)
{
    if (!run.LastFailedArea)
        return;
    const std::int32_t failed = *run.LastFailedArea;
    // With floor 11, 4 skips and a failure on 23, a skip to 30 shrinks to 20 and the run goes on.
    // If one skip still leads too far, the party takes just the attempted area.
    if (rules.BossMultiskipEnabled) {
        while (run.BossSkips >= 2 && change.NewArea >= failed)
            change.NewArea = ShrinkBossSkip(change.NewArea);
        if (change.NewArea >= failed)
            change.NewArea = change.AttemptedArea;
    }
    if (change.NewArea < failed)
        return;
    change.NewArea = failed;
    change.Status = AreaChangeStatus::ReachedAreaPreviouslyFailed;
    change.StopReason = StopReason::WentBackwards;
}

void OfflineProgressHandlerV2::CoolDown()
{
    if (run.SlowdownAreas < 1 || run.Slowdown < 1)
        return;
    // Slowdown falls by one after three paid moves: from 2 it is 1 after three and 0 after six,
    // when AreaTime is back to normal.
    if (--run.SlowdownAreas == 0 && --run.Slowdown > 0)
        run.SlowdownAreas = 3;
    LogSlowdown();
}

void OfflineProgressHandlerV2::GoBackward(OfflineAreaChangeResult& change)
{
    const std::int32_t to = change.AttemptedArea;
    // The failed area is the one after the retreat: going back to 24 marks 25. AvoidFailedArea
    // reads it on later moves forward.
    run.LastFailedArea = to + 1;
    run.TargetBossSkips.reset();
    Log(base::Concat("  Progress failure\n    attemptedAreaID=", to, "\n    bossSkipCount=", run.BossSkips,
        "\n    areaFloor=", run.AreaFloor));
    if (to < run.AreaFloor) {
        Log("  Hit floor, stopping");
        change.NewArea = run.AreaFloor;
        change.Status = AreaChangeStatus::HitOfflineFloor;
        change.StopReason = StopReason::WentBackwards;
        return;
    }
    if (run.BossSkips >= 2) {
        if (rules.BossMultiskipEnabled)
            change.NewArea = ShrinkBossSkip(to);
        else {
            // Goes back by whole blocks: 24 lies in block 5, and with 3 skips the party lands on
            // boss area 15. From then on it skips a single block.
            const std::int32_t block = (to + areasPerBoss - 1) / areasPerBoss;
            change.NewArea = std::max(1, std::min(to, areasPerBoss * (block - run.BossSkips + 1)));
            run.BossSkips = 1;
        }
    }
    Log(base::Concat("    newArea=", change.NewArea, "\n    newBossSkipCount=", run.BossSkips));
}

// The automation core resets the adventure as soon as its target is behind the party.
void OfflineProgressHandlerV2::ResetBeyondTarget(OfflineAreaChangeResult& change, std::int32_t reachedArea)
{
    const TikkorCoreData* const core = FindCore();
    if (!core || reachedArea <= core->TargetArea() || !CanReset())
        return;
    Log(base::Concat("  Can do tikkor reset, ", change.NewArea, "/", change.AttemptedArea, " > ", core->TargetArea()));
    // The reset is a regular end, so the status must no longer say that time was lacking.
    if (change.Status == AreaChangeStatus::NoOfflineTimeForInitialChange)
        change.Status = AreaChangeStatus::Normal;
    change.NewArea = core->TargetArea() + 1;
    change.StopReason = StopReason::Reset;
}

void OfflineProgressHandlerV2::CompletedOfflineAreaChange(
    const OfflineAreaChangeResult& change, std::int32_t previousArea, std::int32_t newArea)
{
    Log(base::Concat("CompletedOfflineAreaChange(", previousArea, ", ", newArea,
        ")\n  StopReason=", change.StopReason ? TextOf(*change.StopReason) : ""));
    // Compares the numbers in the result, because GoForward has already raised
    // highestCompletedArea. The credit comes before Stop, so these areas are paid before the run
    // is closed.
    if (change.OldHighestAreaComplete < change.NewHighestAreaComplete)
        CreditAreas(change.OldHighestAreaComplete, change.NewHighestAreaComplete, AreaTime());
    if (change.StopReason) {
        Stop(*change.StopReason);
        return;
    }
    // The counts start anew, so monsters that appeared before this call must be added again, or
    // MonsterKilled would ignore their deaths.
    visit = {};
    for (const Ref<Monster>& monster : Controller().GetArea().ActiveMonsters())
        if (monster->IsAlive() && !monster->Transitioning())
            MonsterSpawned(Campaign(), *monster);
}

}
