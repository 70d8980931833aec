/*
 * Pays the party for offline time that wasn't played out: gold, kills, stats, familiar clicks and
 * abilities that go by areas or seconds. CreditAreas settles completed areas during a run. CatchUp
 * closes a run: it settles areas that are still unpaid, then the idle time on the area that was
 * reached. The order in CatchUp matters, because IdleGold can set run.Idle, and the kills, stats,
 * timers and abilities after it read that value. Several steps run guarded, so that an error in
 * one leaves the others intact.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/rules/active/perma_unavailable.h"
#include "game/rules/active/remove_hero_on_timer.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

// CreditKills uses this number for boss areas too, whereas GoldOfUnfinishedArea counts 10 monsters
// there.
constexpr std::int32_t monstersPerArea = 25;

}

// --- Completed areas. Most of them were skipped.

void OfflineProgressHandlerV2::CreditAreas(
    std::int32_t completedBefore, std::int32_t completed, std::int32_t secondsPerArea)
{
    Log(base::Concat("CreditAreaProgress(", completedBefore, ", ", completed, ", ", secondsPerArea, ")"));
    ActiveCampaignData& campaign = Campaign();
    const AdventureDef* const adventure = campaign.CurrentObjective();
    if (!adventure)
        return;
    // Both callers make sure that completed is the larger one: 20 and 25 stand for areas 21 to 25,
    // five in all.
    const std::int32_t areas = completed - completedBefore;
    const std::int32_t seconds = areas * secondsPerArea;
    const Ref<AreaLevel> last = adventure->GetAreaByLevel(campaign, completed);
    // The whole time is paid at the rate of the last area, not area by area.
    campaign.AddGold(campaign.CalculateIdleGoldRateModified(false, last) * seconds, true);
    CreditKills(areas);

    UserData& account = UserData::Instance();
    if (IOfflineCatchUp* const luck = party.HeroHandler().GetUpgradeHandler<IOfflineCatchUp>(4038))
        luck->CatchUpAreas(campaign, areas);
    if (Hero* const dasher = party.HeroHandler().GetHeroInSeat(6); dasher && dasher->Def().ID == 47 && dasher->Slot())
        if (auto* const dash
            = ActiveEffectKeyHandler::GetHandler<IOfflineCatchUp>(dasher, "time_scale_when_not_attacked"_sym))
            dash->CatchUpAreas(campaign, areas);
    party.StatHandler().DoOfflineStatCatchup(completedBefore + 1, completed);
    account.ChallengeHandler().DoOfflineStatCatchup(party, completedBefore + 1, completed);

    if (const GameRules* const adventureRules = campaign.CurrentRules()) {
        // This rule goes by time and the next one by areas, so one gets the seconds and the other
        // the range of areas.
        for (RemoveHeroOnTimer* change : adventureRules->GetActiveGameChanges<RemoveHeroOnTimer>())
            change->CatchUpOfflineProgress(campaign, seconds);
        for (PermaUnavailable* change : adventureRules->GetActiveGameChanges<PermaUnavailable>())
            change->CatchUpOfflineProgress(campaign, completedBefore + 1, completed);
    }
    account.HeroHandler().CatchUpOfflineUltimates(static_cast<float>(seconds), party.GameInstanceId());
    // One area's time is left out, as in CreditKills, so a single completed area gives no clicks.
    CreditSeatFamiliars(secondsPerArea * (areas - 1));
    lastPassMS = engine::Utils::GetTimer(); // the next area doesn't pay for this time
}

// Leaves out the last area: its kills were counted when it was played.
void OfflineProgressHandlerV2::CreditKills(std::int32_t areas)
{
    const std::vector<Hero*> heroes = Controller().GetFormation().GetNonEscortHeroes();
    if (heroes.empty())
        return;
    // Five areas and six heroes make 25 * 4 / 6, so 16 kills each, and the remainder is dropped. A
    // single area gives 0 kills and no event, yet the field for the favor bonus still rises by the
    // full number of areas.
    const std::int32_t kills = monstersPerArea * std::max(0, areas - 1) / static_cast<std::int32_t>(heroes.size());
    for (const Hero* hero : heroes) {
        const std::int32_t id = hero->Def().ID;
        if (const_cast<Hero*>(hero)->EffectKeys().HasEffect(
                "valdrun_areas_complete_favor_bonus"_sym, ParentMode::DontIncludeParents))
            party.ObjectiveHandler().AddOrIncrementAdventureSpecificDataField(
                base::Concat("area_complete_with_", id), areas);
        if (kills > 0)
            party.Events().FireOfflineSimulatedMonstersKilled(id, kills);
    }
}

// Familiars on seats level the heroes of these seats.
void OfflineProgressHandlerV2::CreditSeatFamiliars(std::int32_t seconds)
{
    if (seconds <= 0)
        return;
    // At a click time of 5 seconds, 62 seconds are rounded to 12 clicks. A time that rounds to 0
    // ends the method.
    const auto clicks = base::ToInt32(
        base::RoundEven(seconds / double(FamiliarSlot::DefaultFamiliarClickTime(AssignmentType::Seat))));
    if (clicks <= 0)
        return;
    Dictionary<std::int32_t, std::int32_t> leveled;
    Controller().GetFamiliarDisplay().FireAllSeatFamiliars(clicks, leveled);
    std::vector<std::string> levels;
    for (const auto& [slot, count] : leveled)
        levels.push_back(base::Concat(slot, ":", count));
    Log(base::Concat("  Attempting ", clicks, " seat clicks: ", base::Join(levels, ",")));
}

// --- The end of a run: the time that is left passes on the area that was reached

void OfflineProgressHandlerV2::CatchUp(StopReason reason, std::int32_t finalArea)
{
    Log(base::Concat("DoOfflineCatchup(", TextOf(reason), ") From ", highestCompletedArea, " (started at ",
        run.InitialCompletedArea, ") -> ", finalArea));
    ActiveCampaignData& campaign = Campaign();
    campaign.ForceDisplayValuesUpdate(); // after a defeat the heroes stand again, but their damage is still 0
    ActiveCampaignEventDispatcher& events = party.Events();
    engine::EnterFrameManager& callbacks = engine::EnterFrameManager::Instance(); // what fails costs only its own part
    // The party can end on areas that it reached by a skip and hasn't been paid for: 20 completed
    // and finalArea 25 leave five.
    if (const std::int32_t unpaid = finalArea - highestCompletedArea; unpaid > 0) {
        // The pay leaves out the slowdown: at Slowdown 2, AreaTime is three times the plain time,
        // and the division gives that back exactly. The time charged to Simulated keeps the
        // slowdown, but is capped at what is left.
        callbacks.Guarded([&] { CreditAreas(highestCompletedArea, finalArea, AreaTime() / (run.Slowdown + 1)); });
        run.Simulated += std::min(TimeLeft(), unpaid * AreaTime());
        run.SimulatedWithoutBuffs += unpaid * AreaTimeWithoutBuffs();
    }
    // Fired once for the run, not for each area. It reads the current area, so it must come before
    // SetCurrentAreaID below.
    const AdventureDef* const adventure = campaign.CurrentObjective();
    if (adventure && finalArea > run.InitialCompletedArea)
        callbacks.Guarded(
            [&] { events.FireAreaCompleted(*adventure->GetAreaByLevel(campaign, campaign.CurrentAreaID() - 1)); });
    const std::int32_t area = finalArea + 1;
    // The party may be on an earlier area than it had reached. A skip past the core's target area doesn't count.
    const std::int32_t reached
        = reason == StopReason::Reset ? run.InitialCompletedArea + 1 : campaign.HighestAvailableAreaLevel();
    // With finalArea 30 and area 34 already available, the party stands on 31 and 34 stays open.
    campaign.SetHighestAvailableAreaLevel(std::max(area, reached));
    campaign.SetCurrentAreaID(area);

    // Must come before Simulated is set to the full time, because IdleGold asks TimeLeft for the
    // seconds that remain and may store them in run.Idle for the steps below.
    campaign.AddGold(IdleGold(reason), true);
    if (reason != StopReason::Reset)
        run.Simulated = timeRequested;
    Log(base::Concat("  idleSeconds: ", run.Idle, "\n  OfflineTimeSimulated: ", run.Simulated,
        "\n  OfflineTimeRequested: ", timeRequested));
    callbacks.Guarded([&] {
        CreditIdleKills();
        events.FireOfflineAreaSeconds(area, run.Idle);
    });
    // If 25 was the failed area and 24 is the last completed one, the party idles on 25 and its
    // boss fights count as lost. Below the failed area, or without one, they count as won.
    const bool wasDefeatedHere = run.LastFailedArea && area >= *run.LastFailedArea;
    const BossFights fights = wasDefeatedHere ? BossFights::Lost : BossFights::Won;
    party.StatHandler().DoOfflineStatCatchupBySeconds(area, run.Idle, fights);
    UserData::Instance().ChallengeHandler().DoOfflineStatCatchupBySeconds(party, area, run.Idle, fights);
    // The seconds of completed areas went to these timers in CreditAreas. Here they get the idle
    // time.
    if (const GameRules* const adventureRules = campaign.CurrentRules())
        for (RemoveHeroOnTimer* change : adventureRules->GetActiveGameChanges<RemoveHeroOnTimer>())
            change->CatchUpOfflineProgress(campaign, run.Idle);

    // start is the first area of the run and area the one after the last completed: 20 completed
    // before and 25 now give 21 and 26, and the difference is the five areas done.
    const std::int32_t start = run.InitialCompletedArea + 1;
    TellCompletedAreas(start, area);
    CatchUpAbilities({campaign, start, area, run.Idle, visit.Seconds});
    // Simulated is final by now: the full requested time, or after a reset just the part that was
    // used.
    if (GameSettings::Instance().UseNewOfflineBuffRunoff)
        party.BuffHandler().RunOffOfflineBuffSeconds(run.Simulated);
    campaign.DoGoldUpdates();

    const std::int64_t now = engine::Utils::GetTimer();
    run.Details.Set("real_time_used"_sym, double(now - run.StartMS) / 1000);
    run.Details.Set("local_stop_time"_sym, now);
}

// What the event counts isn't recorded: further runs of a core raise it again.
void OfflineProgressHandlerV2::TellCompletedAreas(std::int32_t start, std::int32_t end)
{
    // This has to be a copy, since the event changes run.Stats itself. It is put back after the
    // guarded call, so a failing listener doesn't leave the raised values behind.
    const Dictionary<Symbol, Quad> recorded = run.Stats;
    engine::EnterFrameManager::Instance().Guarded(
        [&] { party.Events().FireOfflineAreasCompleted(start, end, std::max(0, end - start)); });
    run.Stats = recorded;
}

Quad OfflineProgressHandlerV2::IdleGold(StopReason reason)
{
    // A reset pays the rest of the target area, a full run one second at the current rate, and
    // other reasons the time that is left. The first two cases leave run.Idle as it was.
    switch (reason) {
    case StopReason::Reset:
        return GoldOfUnfinishedArea();
    case StopReason::RanFullTime:
        return Campaign().CalculateIdleGoldRateModified(false);
    default:
        run.Idle = std::max(0, TimeLeft());
        return Campaign().CalculateIdleGoldRateModified(false) * run.Idle;
    }
}

// The gold of the monsters that are still to be killed in the core's target area.
Quad OfflineProgressHandlerV2::GoldOfUnfinishedArea() const
{
    AreaLevel* const area = Controller().GetArea().GetAreaLevel();
    if (!area)
        return 0;
    // After 18 kills on an ordinary area, 7 monsters are paid. On a boss area 10 kills leave
    // nothing, and the maximum below keeps further kills from making the gold negative.
    const std::int32_t monsters = AreaLevel::IsBossLevel(area->Level()) ? 10 : monstersPerArea;
    return std::max(0, monsters - run.KilledOnTargetArea) * area->MonsterGold()
        * Quad::Max(0, Campaign().CalculateOfflineGoldMultiplier(false))
        * Campaign().GetInstrumentationHandler().LatestAverageGoldMultiplier();
}

// Each hero, and the clicks, take the part of the kills that their damage has.
void OfflineProgressHandlerV2::CreditIdleKills()
{
    struct Fighter {
        std::int32_t HeroID;
        Quad Damage;
        float Cooldown;
        float Share = 0;
    };
    // The formulas for the kills come from this rule, so without it no idle kills are credited.
    const GameRuleDef* const rule
        = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("offline_simulated_event_info"_sym);
    const AreaLevel* const area = Controller().GetArea().GetAreaLevel();
    if (!rule || !area)
        return;
    const Json& info = rule->Rule["idle_info"_sym];

    std::vector<Fighter> fighters;
    for (const Hero* hero : Controller().GetFormation().GetNonEscortHeroes())
        if (AttackDef* const attack = hero->BaseAttack())
            fighters.push_back({hero->Def().ID,
                hero->AttackDamage(*attack, DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget,
                    ChainedAttacksMode::HighestDamageAttackOnly),
                attack->CooldownTime()});
    // Clicks take part as a fighter of their own with ID -1, so the list has an entry even when no
    // hero has an attack.
    fighters.push_back({-1, Campaign().ClickDamage(), 2.5f});

    Quad sum = 0;
    for (const Fighter& fighter : fighters)
        sum += fighter.Damage;
    const float least = SafeRead::Float(info, "kill_threshold"_sym);
    std::int32_t attackers = 0;
    // Also the slowest pace possible: attackers can lower it, but not raise it.
    float cooldown = 10;
    // Damage 300 of 1000 is a share of 0.3. A sum of 0 gives everyone 0 instead of dividing by it.
    // Fighters under the threshold neither count as attackers nor set the pace, but they still get
    // their share of the kills.
    for (Fighter& fighter : fighters) {
        fighter.Share = sum > 0 ? std::clamp(static_cast<float>(fighter.Damage / sum), 0.0f, 1.0f) : 0;
        if (fighter.Share >= least) {
            ++attackers;
            cooldown = std::min(cooldown, fighter.Cooldown);
        }
    }

    engine::MiniContext context;
    const auto evaluate = [&](Symbol expression) {
        return engine::MiniEval::Eval<std::int32_t>(SafeRead::GetString(info, expression), context);
    };
    context.Write("idle_seconds"_sym, double(run.Idle));
    context.Write("seconds_per_area"_sym, double(rules.SecondsPerArea));
    // This value is itself a formula. It is evaluated after the two times are in the context, and
    // its result is written there for sim_monsters_real.
    context.Write("sim_monsters_max"_sym, double(evaluate("sim_monsters_max"_sym)));
    // Three attackers at 2.5 seconds make 1.2 attacks per second. A cooldown under one second
    // counts as one.
    context.Write("attacks_per_second"_sym, double(attackers / std::max(cooldown, 1.0f)));
    const std::int32_t kills = evaluate("sim_monsters_real"_sym);

    std::vector<std::string> damages, shares, killed;
    Quad most = 0;
    for (const Fighter& fighter : fighters) {
        // Fractions are dropped: a share of 0.25 in 50 kills gives 12, so the parts can add up to
        // less than kills. Unlike in CreditKills, the event is fired for 0 as well.
        const auto its = static_cast<std::int32_t>(fighter.Share * static_cast<float>(kills));
        party.Events().FireOfflineSimulatedMonstersKilled(fighter.HeroID, its);
        most = Quad::Max(most, fighter.Damage);
        damages.push_back(base::Concat(fighter.HeroID, ":", engine::Utils::FormatBigNumber(fighter.Damage)));
        shares.push_back(base::Concat(fighter.HeroID, ":", engine::Utils::FormatNumber(fighter.Share, "0.00")));
        killed.push_back(base::Concat(fighter.HeroID, ":", its));
    }
    const double pace = std::max(cooldown, 1.0f);
    Log(base::Concat("RDMG(", engine::Utils::FormatBigNumber(Quad::Min(most, area->Health())), ")\nHERO_DMG(",
        base::Join(damages, ","), ")\nHERO_KILL%(", base::Join(shares, ","),
        ")\nATK(FACD:", engine::Utils::FormatNumber(pace, "0.00"), ",NA:", attackers,
        ",APS:", engine::Utils::FormatNumber(attackers / pace, "0.00"), ")\nSIM_MONSTERS(", kills, ")\nHERO_KILLS(",
        base::Join(killed, ","), ")"));
}

void OfflineProgressHandlerV2::CatchUpAbilities(const OfflineSpan& span)
{
    const bool hasAreas = span.StartArea < span.EndArea, hasTime = span.IdleSeconds >= 1;
    // Tells whether the party has the ability, not whether its catch-up succeeded, so an error in
    // the newer form doesn't bring in the older one.
    const auto catchUp = [&](std::int32_t upgradeID) {
        IOfflineCatchUp* const ability = party.HeroHandler().GetUpgradeHandler<IOfflineCatchUp>(upgradeID);
        if (ability)
            engine::EnterFrameManager::Instance().Guarded([&] { ability->CatchUp(span); });
        return ability != nullptr;
    };
    if (!catchUp(12989))
        catchUp(857); // the older form of the same ability
    // Each ID comes with the condition for its call: those with hasAreas are left out if the run
    // completed no area, those with hasTime if less than a second was idle. Upgrades that the
    // party lacks are passed over.
    for (const auto& [upgradeID, hasWork] : std::initializer_list<std::pair<std::int32_t, bool>>{{3992, true},
             {5574, true}, {5990, hasAreas}, {6218, true}, {13712, true}, {7179, true}, {7518, hasTime},
             {8741, hasAreas}, {8640, hasTime}, {9604, hasAreas}, {11656, true}, {12506, hasAreas}})
        if (hasWork)
            catchUp(upgradeID);
}

}
