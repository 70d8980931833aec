/*
 * Reads up to three game rules into typed options, so that a catch-up needn't look into their
 * JSON. Read() may run again on the same object: the boss skip options are first set back, while
 * those of ReadProgress() keep their last values if the rule is gone or not in use. BossSkipsFor()
 * then answers from the sorted levels.
 */
#include "game/battle/offline/offline_progress_rules.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "game/battle/offline/offline_types.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

void OfflineProgressRules::Read()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Set even if the rule's "use" is false, so a pointer here doesn't tell that the options were
    // read.
    Rule = definitions.GetGameRuleDefByRuleName("offline_progress"_sym);
    if (Rule && SafeRead::Bool(Rule->Rule, "use"_sym))
        ReadProgress(Rule->Rule);
    // Has to follow ReadProgress(), which sets both. An optional without a value counts as false.
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RunGamepadInHeadlessMode = AllowSkipAfterSeconds && SkipEnabledGamepad;

    DefaultBossMultiskip = 3;
    // ReadBossMultiskip() appends, so a second Read() would double the levels.
    BossMultiskipLevels.clear();
    BossMultiskipEnabled = BossMultiskipRampupEnabled = false;
    if (const GameRuleDef* const rule = definitions.GetGameRuleDefByRuleName("offline_boss_multiskip"_sym))
        ReadBossMultiskip(rule->Rule);

    const GameRuleDef* const events = definitions.GetGameRuleDefByRuleName("offline_simulated_event_info"_sym);
    StatsOfOneRun = events ? SafeRead::SymbolSet(events->Rule["stat_recording"_sym], "blacklist"_sym) : Set<Symbol>();
}

void OfflineProgressRules::ReadProgress(const Json& rule)
{
    AllowBuffs = SafeRead::Bool(rule, "allow_buffs"_sym);
    MillisecondsPerArea = SafeRead::Int(rule, "max_ticks_per_step"_sym, 5000);
    SecondsPerArea = std::max(1, SafeRead::Int(rule, "seconds_per_area"_sym, 60));
    RunFirstAreaEvenIfNoAutoProgress = SafeRead::Bool(rule, "run_when_no_auto_progress"_sym, true);

    AllowSkipAfterSeconds.reset();
    // Without the key there is no time for skipping. With it, 10 seconds is the least: 3 becomes
    // 10.
    if (rule.Has("allow_skip_after"_sym))
        AllowSkipAfterSeconds = std::max(10, SafeRead::Int(rule, "allow_skip_after"_sym, 150));
    SkipMode
        = SafeRead::GetSymbol(rule, "pc_skip_mode"_sym) == "button"_sym ? PCSkipMode::Button : PCSkipMode::Keypress;
    ConsoleSkipButton = SafeRead::GetString(rule, "console_skip_button"_sym, "A");
    if (!engine::GamepadUtils::FindButtonByCode(ConsoleSkipButton))
        ConsoleSkipButton = "A";
    SkipEnabledPC = SafeRead::Bool(rule, "skip_pc"_sym, true);
    SkipEnabledGamepad = SafeRead::Bool(rule, "skip_gamepad"_sym, true);
    SkipEnabledMobile = SafeRead::Bool(rule, "skip_mobile"_sym, true);
}

void OfflineProgressRules::ReadBossMultiskip(const Json& rule)
{
    BossMultiskipEnabled = SafeRead::Bool(rule, "enabled"_sym);
    // The switch decides which key holds the number.
    DefaultBossMultiskip
        = std::max(1, SafeRead::Int(rule, BossMultiskipEnabled ? "default"_sym : "skips_when_disabled"_sym, 3));
    if (!BossMultiskipEnabled)
        return;
    if (rule.Has("skips_by_time"_sym))
        for (const auto& [seconds, skips] : SafeRead::DictIntInt(rule, "skips_by_time"_sym))
            if (seconds >= 1 && skips > DefaultBossMultiskip)
                BossMultiskipLevels.emplace_back(seconds, skips);
    // By seconds first, as BossSkipsFor() takes the last level that fits.
    std::ranges::sort(BossMultiskipLevels);
    BossMultiskipRampupEnabled = SafeRead::Bool(rule, "rampup_enabled"_sym, true);
}

std::int32_t OfflineProgressRules::BossSkipsFor(std::int32_t seconds) const
{
    std::int32_t skips = DefaultBossMultiskip;
    // A threshold must be exceeded. With default 3 and levels (3600, 5) and (7200, 8), 3600
    // seconds give 3, 5000 give 5 and 9000 give 8.
    for (const auto& [threshold, more] : BossMultiskipLevels)
        if (threshold < seconds)
            skips = more;
    return skips;
}

}
