/*
 * Turns an effect string such as "damage_and_stun,150,3" into an action that can run later. The
 * constructor splits off the key, Find looks it up in a fixed table of functions, and GetAction
 * wraps the function found in a SimpleCallbackAction. When that action runs, it builds an
 * ActionCall from the controller it is given and from the handler, key and parameters stored at
 * parsing time. A key without a row is no action, apart from the seconds_worth_of_ family, which
 * is known by its prefix.
 */
#include "game/effects/actions/effect_action_parser.h"

#include "base/text.h"
#include "game/battle/active_campaign_data.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/simple_callback_action.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

// Nothing marks the rows that may run with a null handler.
enum class Wants { Handler, Nothing };

struct Row {
    void (*Run)(const ActionCall&);
    // Handler is the default, so a row must say expressly that its function can do without one.
    // GrantTemporaryHealth, for instance, uses the handler unchecked and relies on this.
    Wants Needs = Wants::Handler;
};

// For keys that count as actions but change nothing here: IsAction holds for them, and GetAction
// returns an action that runs empty.
void DoNothing(const ActionCall&) { }

// Returns null for an unknown key. The rows are static and const, so a pointer to one stays good
// while the program runs, and the callbacks made by GetAction depend on that.
const Row* Find(Symbol key)
{
    using namespace InstantActions;
    // Keys may share a function, which can tell them apart by the key in the call, as
    // GrantTemporaryHealth does for its bonus.
    static const Dictionary<Symbol, Row> rows{
        {"gain_gold"_sym, {DoNothing, Wants::Nothing}},
        {"reset_world"_sym, {DoNothing, Wants::Nothing}},
        {"spend_gold"_sym, {SpendGold, Wants::Nothing}},
        {"damage_and_stun"_sym, {DamageAndStun}},
        {"stun"_sym, {Stun}},
        {"enemies_pushback"_sym, {PushbackEnemies, Wants::Nothing}},
        {"activate_ultimate"_sym, {ActivateUltimate}},
        {"heal_all_to_percent"_sym, {HealAllToPercent}},
        {"grant_instant_temporary_hp"_sym, {GrantTemporaryHealth}},
        {"grant_all_instant_temporary_hp"_sym, {GrantTemporaryHealth}},
        {"grant_all_instant_temporary_hp_with_bonus"_sym, {GrantTemporaryHealth}},
        {"nibbo_ultimate"_sym, {NibboUltimate}},
        {"nibbo_ultimate_rebalanced"_sym, {NibboUltimateRebalanced}},
        {"steal_gold_percent"_sym, {StealGold}},
        {"level_up_loot"_sym, {ImproveChosenLoot}},
        {"shiny_loot"_sym, {ImproveChosenLoot}},
        {"golden_loot"_sym, {ImproveChosenLoot}},
        {"legend_loot_set_level"_sym, {ImproveChosenLoot}},
        {"legendary_apply_pigment"_sym, {ImproveChosenLoot}},
        {"random_shiny"_sym, {MakeRandomLootShiny}},
        {"reset_specializations"_sym, {ResetSpecializations}},
        {"swap_slot_ostvars"_sym, {SwapHeroes, Wants::Nothing}},
        {"add_monster_health"_sym, {AddMonsterHealth}},
        {"add_monster_health_percent"_sym, {AddMonsterHealthPercent}},
        {"add_monster_health_missing_percent"_sym, {AddMissingMonsterHealth}},
        {"damage_hero_percent"_sym, {DamageHero}},
        {"damage_hero_by_monster_damage_percent"_sym, {DamageHeroByMonster}},
        {"damage_all_heroes_percent"_sym, {DamageAllHeroes}},
        {"damage_target_percent"_sym, {DamageTargets}},
        {"davrienne_mark_for_death"_sym, {InstantActions::MarkForDeath}},
        {"add_monster_crit_chance_from_source"_sym, {RaiseCritChance}},
        {"add_monster_crit_chance_and_damage_debuff_from_source"_sym, {RaiseCritChanceAndDamage}},
        {"reduce_effect_timeout"_sym, {ReduceTrackedEffects}},
        {"max_upgrade_stacks_for_seconds"_sym, {MaxUpgradeStacks}},
        {"gelvanna_ultimate_action"_sym, {GelvannaUltimate}},
        {"gelvanna_ultimate_action_v2"_sym, {GelvannaUltimateV2}},
        {"heal_most_damaged"_sym, {HealMostDamaged}},
        {"fire_trigger_by_upgrade_id"_sym, {FireUpgradeTrigger}},
        {"cooldown_ultimate_by"_sym, {CooldownUltimate}},
        {"reduce_ultimate_attack_cooldown_by"_sym, {ReduceUltimateCooldown}},
        {"temp_hp_from_monster_percent_damage"_sym, {GrantTemporaryHealthByMonster}},
        {"monster_stun"_sym, {StunMonster}},
        {"ki_explosion"_sym, {KiExplosion}},
        {"transform_monster"_sym, {TransformMonster}},
        {"transform_monster_sequence"_sym, {TransformSequence}},
        {"clear_all_ailments"_sym, {ClearAilments}},
        {"heal_targets_by_amount"_sym, {HealByAmount}},
        {"heal_targets_by_percent_of_health"_sym, {HealByPercent}},
        {"stack_upgrade_for_time"_sym, {StackUpgrade}},
        {"spawn_monster"_sym, {SpawnMonsters}},
        {"spawn_doodad"_sym, {SpawnDoodad}},
        {"push_back_monster"_sym, {PushBackMonsters}},
        {"reduce_base_attack_cooldown_by_percent_action"_sym, {ReduceBaseCooldown}},
        {"kill_target"_sym, {KillTargets}},
        {"bench_target"_sym, {BenchTargets}},
        {"reduce_monster_max_health"_sym, {ReduceMaxHealth}},
        {"earth_eruption"_sym, {EruptEarth}},
        {"add_health_range"_sym, {AddHealthRange}},
        {"screen_shake"_sym, {ShakeScreen}},
        {"ground_effect_area"_sym, {CreateGroundArea}},
        {"damage_hit_based_target_by_percent"_sym, {DamageHitBased}},
        {"damage_monster_target_by_percent"_sym, {DamageByPercent}},
        {"damage_monster_target_by_bud"_sym, {DamageByUltimate}},
        {"drop_quomp_trap"_sym, {DropQuompTrap}},
        {"instant_attack"_sym, {AttackInstantly}},
        {"create_visual"_sym, {CreateVisual}},
        {"monster_replace_attack_target_chance"_sym, {ReplaceAttackTarget}},
        {"temporary_weather"_sym, {SetTemporaryWeather}},
        {"change_weather"_sym, {InstantActions::ChangeWeather}},
        {"fire_things_transformed"_sym, {TellOfTransformed}},
    };
    static const Row secondsWorth{SecondsWorthOfPlay, Wants::Nothing};
    // The prefix is tested before the table, so a row added under a key that starts with it would
    // not be reached.
    return key.Text().starts_with("seconds_worth_of_") ? &secondsWorth : rows.Find(key);
}

}

EffectActionParser::EffectActionParser(std::string_view effectString, EffectKeyHandler* handler) : handler(handler)
{
    // "stun,4" gives the key stun and the single parameter "4"; without a comma the parameters are
    // empty. The key stays out of the list, yet actions count their parameters from 1, so Real(1)
    // reads the 4.
    const auto parts = base::Split(effectString, ",");
    key = Symbol(parts.front());
    parameters.assign(parts.begin() + 1, parts.end());
}

// Looks at the key alone, so a true answer does not promise an action: GetAction still returns
// none if the row wants a handler and the parser has none.
bool EffectActionParser::IsAction(Symbol key)
{
    return Find(key);
}

Ref<GameAction> EffectActionParser::GetAction(ActiveCampaignData* campaign) const
{
    const Row* const row = Find(key);
    if (!row || (row->Needs == Wants::Handler && !handler))
        return nullptr;
    // Key and parameters are copied because the parser may be gone when the action runs, and the
    // Ref holds the handler for as long as the callback exists.
    return New<SimpleCallbackAction>(Bind(campaign,
        [row, key = key, parameters = parameters, handler = Ref<EffectKeyHandler>(handler)](
            OstvarsGameController& controller, bool isUserAction) {
            row->Run({controller, handler, key, parameters, isUserAction});
        }));
}

}
