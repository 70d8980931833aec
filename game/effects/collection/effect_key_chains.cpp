/*
 * Holds the tables that say which effect keys combine into which total. A group joins keys that
 * combine in one way, and a chain is a named, ordered list of groups. The constructor builds the
 * groups, registers the chains through SetUp, which also fills the lookups from a key to its
 * chains and groups, and then derives the sets of multipliers, bonuses and strengthening keys from
 * the finished chains. After that, KeysChanged counts changes on a key's groups, while ChainsOf,
 * AddWithChains and Contains answer questions about membership.
 */
#include "game/effects/collection/effect_key_chains.h"

#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"

namespace game
{

namespace
{

// Short names for the tables below. In each group the first letter says how its keys combine with
// one another, the second how the group's result joins the chain. With A then M, two keys of 50
// first add up to 100, and only that sum is multiplied in.
constexpr auto A = EffectKeyCombineMode::Additive;
constexpr auto M = EffectKeyCombineMode::Multiplicative;
constexpr auto P = EffectKeyCombineMode::MultiplicativeAddPools;
// As an output mode this also makes SetUp clear HasValue for the whole chain. Such chains serve to
// find keys by name, not to yield a total.
constexpr auto N = EffectKeyCombineMode::NotUsed;

// Half of the time remains at least.
Quad LimitCooldownReduction(ActiveCampaignData*, Quad percent)
{
    // Reductions are negative, so the larger number is the weaker reduction: -70 becomes -50,
    // while -30 and anything positive pass unchanged.
    return Quad::Max(percent, -50);
}

}

// The groups built in the initializer list are members because more than one place needs them by
// name. The order in the body matters: first the chains, then the sets derived from them, which
// look the chains up.
EffectKeyChains::EffectKeyChains()
    : GlobalDpsMult(M, M, {},
          {"global_dps_multiplier_mult", "global_dps_multiplier_reduce", "surplus_cooldown_inc_dps",
              "crit_chance_inc_dps", "attacking_monsters_global_dps_mult", "attacking_monsters_col_global_dps_mult",
              "stack_dps_mult_per_clk", "global_dps_reduce_per_interval", "health_for_global_dps_multiplier_mult",
              "global_dps_multiplier_mult_minus_targets", "global_dps_multiplier_times_desc",
              "global_dps_multiplier_per_target_tag", "global_dps_multiplier_mult_per_target_tag",
              "global_dps_multiplier_per_dead_valdrun_additive", "global_dps_mult_by_tag_mult",
              "global_dps_mult_per_unique_race_character_mult", "global_dps_mult_per_unique_class_mult",
              "global_dps_mult_per_unique_alignment_mult", "global_dps_mult_per_tagged_ostvar_mult",
              "global_dps_mult_per_loot_rarity_mult", "global_dps_multiplier_mult_area_tags",
              "global_dps_mult_per_completed_draskhal", "static_global_dps_mult", "gharvo_calculated",
              "mirror_image_damage_increase", "global_dps_reduce_by_tag",
              "global_dps_multiplier_per_dead_valdrun_this_run_additive", "global_dps_multiplier_ombrel_haunted",
              "global_dps_multiplier_mult_per_sylvath_lingering_anger", "global_dps_multiplier_mult_per_ge_pair",
              "global_dps_multiplier_mult_per_gold_valdrun", "merovin_weather_control", "torvika_arrows_v2"}),
      HeroDpsMult(M, M, {},
          {"hero_dps_multiplier_mult", "hero_dps_multiplier_reduce", "hero_level_dps_mult(mult)",
              "absorb_and_buff_dps_percent(buff)", "draw_power_to", "draw_power_from",
              "target_hero_dps_multiplier_mult", "targets_with_tag_hero_dps_mult", "targets_with_tag_hero_dps_reduce",
              "monsters_on_screen_hero_dps_mult", "monsters_on_screen_hero_dps_reduce", "full_equip_dps_mult",
              "buffed_from_formation_ability", "hero_dps_mult_reduced_by_tag", "attacking_monsters_hero_dps_mult",
              "dist_from_center_hero_dps_mult_reduce", "hero_epics_dps_mult", "seat_hero_epics_dps_mult",
              "hero_dps_mult_increase_by_tag_reduced_by_tag", "hero_dps_mult_per_target_ostvar",
              "transfer_dps(transfer)", "health_for_hero_dps_multiplier_mult",
              "hero_dps_multiplier_mult_plus_upgrade_bonus", "other_targets_with_tag_hero_dps_mult",
              "hero_dps_multiplier_if_attack_cooldown", "hero_dps_multiplier_reduced_by_age",
              "hero_dps_multiplier_if_attack", "hero_dps_multiplier_inc_per_stat_modifier",
              "hero_dps_multiplier_dec_per_stat_modifier", "hero_dps_mult_per_ostvar_mult",
              "hero_dps_mult_per_tagged_ostvar", "hero_dps_mult_per_tagged_ostvar_mult",
              "hero_dps_mult_per_tagged_ostvar_where_mult", "hero_dps_mult_per_tagged_ostvar_mult_amount_before",
              "hero_dps_mult_per_target_ostvar_mult", "target_attacking_monsters_hero_dps_mult",
              "hero_dps_multiplier_if_stat", "hero_dps_reduce_if_stat", "hero_dps_multiplier_by_stat_diff",
              "hero_dps_reduce_by_stat_diff", "hero_dps_mult_per_ostvar_where_mult",
              "hero_dps_mult_per_target_tag_ostvar_mult_amount_before", "hero_dps_mult_per_target_loot_rarity",
              "hero_dps_mult_per_target_ostvar_prebonus_mult", "hero_dps_multiplier_from_temp_hp",
              "hero_dps_mult_per_target_unique_attacker", "hero_dps_reduce_per_tagged_ostvar_mult",
              "hero_dps_reduce_if_health_below", "static_hero_dps_mult",
              "hero_dps_mult_davrienne_marked_or_stunned_mult", "hero_dps_mult_percent_lifelong_enemies",
              "hero_dps_mult_per_mark_of_ki", "torvika_arrows", "hero_dps_mult_per_col_behind",
              "hero_dps_mult_per_col_ahead", "spikey_effect", "hero_dps_mult_by_upgrade_val",
              "hero_dps_mult_reduced_by_source_distance_mult", "paid_up_front_increase_dps",
              "hero_dps_mult_per_ombrisca_reserve_spore", "hero_dps_mult_per_ombrisca_spore_used", "adaptive_support",
              "hero_dps_mult_per_tarvu_steelbones", "hero_dps_increase_base_plus_attack_speed_diff",
              "hero_dps_multiplier_if_target_tagged_mult", "hero_dps_multiplier_if_no_temp_hp_mult",
              "hero_dps_increase_mult_attack_speed_diff", "hero_dps_mult_if_on_campaign",
              "hero_dps_mult_per_zealot_stack", "hero_dps_mult_per_ostvar_where_all_mult",
              "zhelvanna_faithful_friends_underlay"}),
      HeroDpsMultAdd(A, M, {},
          {"hero_dps_multiplier_add", "hero_dps_multiplier_add_reduce", "hero_dps_mult_by_tag_additive",
              "hero_dps_mult_increased_by_tag_additive", "revive_with_dps_reduction"}),
      GlobalDpsMultAdd(P, M, {},
          {"global_dps_multiplier_add", "global_dps_mult_by_tag_additive", "global_dps_mult_per_hero_xp_additive",
              "global_dps_reduce_per_area_kill", "global_dps_multiplier_add_per_familiar"}),
      HeroDpsAdd(A, A, {}, {"add_hero_percent_dps", "receive_transfered_dps(buff)"}),
      GoldMultAdd(P, M, {}, {"gold_multiplier_add", "gold_multiplier_add_reduce"}),
      GoldMultMult(M, M, {},
          {"gold_multiplier_mult", "gold_multiplier_reduce", "targets_with_tag_gold_multiplier_mult",
              "attacking_monsters_gold_multiplier_mult", "gold_mult_per_tagged_ostvar",
              "gold_mult_per_tagged_ostvar_mult", "gold_mult_if_monsters_on_screen", "gold_mult_per_target_ostvar",
              "gold_mult_from_companions_bounty", "paid_up_front_gold_reduce"})
{
    // The chain stores the addresses of this object's own members. A memberwise copy or move of
    // the object would leave the new chains pointing at the old object's groups.
    SetUp("hero_dps_mod"_sym, {&GlobalDpsMult, &HeroDpsMult, &HeroDpsMultAdd, &GlobalDpsMultAdd, &HeroDpsAdd});
    // Shares two groups with hero_dps_mod instead of repeating their keys, so a key added to
    // GlobalDpsMult or GlobalDpsMultAdd takes part in both chains.
    SetUp("stat_global_dps_multiplier"_sym, {&GlobalDpsMult, &GlobalDpsMultAdd});
    SetUp("additional_attack_damage_mod"_sym,
        {Group(M, M, {"next_attack_damage_multiplier", "next_attack_damage_multiplier_from_stat"})});
    // The word in parentheses after a key is its amount tag, naming which of the key's amounts
    // belongs to this chain. SetUp passes such tags on to EffectKeyDef.
    SetUp("hero_click_damage_mod"_sym,
        {Group(A, A, {"hero_base_click_damage"}),
            Group(M, M, {"hero_click_damage_percent", "hero_level_click_damage_mult(mult)"})});
    SetUp("global_click_damage_mod"_sym,
        {Group(A, A, {"base_click_damage"}), Group(P, M, {"global_click_damage_multiplier_add"}),
            Group(M, M, {"global_click_damage_decrease"})});
    SetUp("stat_global_click_damage_from_dps_mod"_sym, {Group(A, A, {"global_click_damage_dps_percent"})});
    // The keys of GoldMultAdd are combined among themselves first, and their one result then
    // multiplies with that of GoldMultMult. Moving a key from one group to the other changes the
    // total, not just the layout.
    SetUp("gold_mod"_sym, {&GoldMultAdd, &GoldMultMult});
    // This key carries two amounts: the one tagged chance counts here, and the one tagged damage
    // counts in crit_multiplier_mod just below.
    SetUp("crit_chance_mod"_sym, {Group(A, A, {"critical_click_chance", "critical_click_chance_damage_mult(chance)"})});
    SetUp("crit_multiplier_mod"_sym,
        {Group(A, A, {"critical_click_damage_multiplier", "critical_click_chance_damage_mult(damage)"})});
    SetUp("ultimate_attack_damage_mod"_sym,
        {Group(M, M, {"buff_ultimate", "debuff_ultimate", "buff_ultimate_per_target_tagged_mult"})});
    SetUp("base_attack_damage_mod"_sym, {Group(M, M, {"buff_base_attack", "debuff_base_attack"})});
    SetUp("hero_scale_mod"_sym, {Group(A, A, {"reduce_hero_scale", "increase_hero_scale"})});
    // Three kinds of bonus in a fixed order: flat additions, then one factor made from a sum, then
    // factors of their own. Order matters once additions and factors mix: 10 plus 5, then doubled,
    // is 30, but 10 doubled, plus 5, is 25.
    SetUp("base_crit_chance_mod"_sym,
        {Group(A, A, {"buff_base_crit_chance_add", "global_buff_base_crit_chance_add"}),
            Group(A, M, {"buff_base_crit_chance_add_mult", "global_buff_base_crit_chance_add_mult"}),
            Group(M, M,
                {"buff_base_crit_chance", "global_buff_base_crit_chance", "buff_base_crit_chance_mult",
                    "global_buff_base_crit_chance_mult"})});
    SetUp("per_attack_crit_chance_mod"_sym,
        {Group(A, A, {"buff_per_attack_crit_chance_add"}), Group(A, M, {"buff_per_attack_crit_chance_add_mult"}),
            Group(M, M, {"buff_per_attack_crit_chance", "buff_per_attack_crit_chance_mult"})});
    // buff_incoming_crit_chance_and_damage stands untagged both here and in
    // incoming_crit_damage_mod, so no separate amount key is registered for either use.
    SetUp("incoming_crit_chance_mod"_sym,
        {Group(A, A, {"buff_incoming_crit_chance_add"}),
            Group(M, M, {"buff_incoming_crit_chance", "buff_incoming_crit_chance_and_damage"})});
    SetUp("base_crit_damage_mod"_sym,
        {Group(A, A, {"buff_base_crit_damage_add", "global_buff_base_crit_damage_add"}),
            Group(A, M, {"buff_base_crit_damage_add_mult", "global_buff_base_crit_damage_add_mult"}),
            Group(M, M,
                {"buff_base_crit_damage", "global_buff_base_crit_damage", "buff_base_crit_damage_mult",
                    "global_buff_base_crit_damage_mult", "buff_base_crit_damage_mult_global"})});
    SetUp("per_attack_crit_damage_mod"_sym,
        {Group(A, A, {"buff_per_attack_crit_damage_add"}), Group(A, M, {"buff_per_attack_crit_damage_add_mult"}),
            Group(M, M, {"buff_per_attack_crit_damage", "buff_per_attack_crit_damage_mult"})});
    SetUp("incoming_crit_damage_mod"_sym,
        {Group(A, A, {"buff_incoming_crit_damage_add"}),
            Group(M, M, {"buff_incoming_crit_damage", "buff_incoming_crit_chance_and_damage"})});
    SetUp("attack_timer_reset_mod"_sym, {Group(A, A, {"chance_on_attack_to_reset_attack_cooldown"})});
    // attack_speed_mult is listed again in ult_attack_speed_mod, so it reaches both normal and
    // ultimate attacks. A key meant for one of them must stand in that chain only.
    SetUp("base_attack_speed_mod"_sym,
        {Group(M, M,
            {"attack_speed_mult", "base_attack_speed_mult", "base_attack_speed_decrease",
                "base_attack_speed_decrease_if_tagged_monster", "base_attack_speed_decrease_next_attack",
                "next_attack_speed_mult_as_reduction", "trials_attack_speed_mult"})});
    SetUp("base_cooldown_reduce_mod"_sym,
        {Group(A, A,
            {"reduce_attack_cooldown", "reduce_attack_cooldown_per_any_tagged_ostvar", "reduce_attack_cooldown_if",
                "increase_attack_cooldown_if", "reduce_attack_cooldown_if_formation_under_attack",
                "increase_attack_cooldown", "increase_attack_cooldown_per_tagged_ostvar",
                "increase_attack_cooldown_distributed", "next_attack_reduce_cooldown",
                "base_attack_cooldown_decrease_seconds_next_attack"})});
    SetUp("ult_attack_speed_mod"_sym,
        {Group(M, M,
            {"attack_speed_mult", "ult_attack_speed_mult", "ult_attack_speed_decrease",
                "trials_ult_attack_speed_mult"})});
    SetUp("ultimate_cooldown_reduce_mod"_sym,
        {Group(
            A, A, {"reduce_ultimate_cooldown", "increase_ultimate_cooldown", "next_attack_reduce_ultimate_cooldown"})});
    // Overrides replace a cooldown rather than add up, so there is no combined value here, only
    // the names by which to find the keys.
    SetUp("ultimate_cooldown_overrides"_sym,
        {Group(N, N, {"ultimate_cooldown_override", "max_ultimate_cooldown_override"})});
    // Kept in a local because two chains use this group. A second call to Group with the same list
    // would create a separate group with its own change counter.
    const auto* const effectBonusesMult = Group(M, M,
        {"buff_upgrade", "buff_upgrades", "buff_upgrade_per_target_ostvar", "buff_upgrade_per_target_ostvar_mult",
            "buff_upgrade_per_any_tagged_ostvar", "buff_upgrade_per_any_tagged_ostvar_mult",
            "buff_upgrade_per_any_tagged_ostvar_where", "buff_upgrade_per_any_ostvar_where_mult",
            "buff_upgrade_per_attacking_monster", "buff_upgrade_by_tag_mult", "debuff_upgrade",
            "buff_upgrade_per_stunned_enemy", "buff_loot", "buff_upgrades_per_active_upgrade_tag_mult",
            "buff_upgrade_by_target_tag_mult", "upgrade_buff_from_quessan_synergy_pool",
            "buff_upgrade_per_unique_attacking_monster", "buff_upgrade_if_power_boost_stacks",
            "buff_upgrade_per_tagged_monster", "buff_upgrade_if_tagged_monster",
            "buff_upgrade_if_ombrisca_reserve_at_max_spores", "buff_upgrade_per_unique_race",
            "buff_upgrades_per_upgrades_targetting", "buff_upgrade_per_fessali_valdrun", "buff_upgrade_per_ostvar",
            "buff_upgrade_amt_from_upgrade", "buff_contract_obligation_post_stack", "buff_buff", "buff_buffs"});
    // FindMultipliers and FindStrengthening both read this chain, so a key added to any of its
    // groups also lands in the bonuses and strengthening sets.
    SetUp("effect_bonuses_mult"_sym,
        {effectBonusesMult, Group(A, M, {"buff_upgrade_add_then_mult"}), Group(A, A, {"buff_upgrade_add"})});
    // Although it has no value, this chain feeds the multipliers set: a change to any of its keys
    // makes KeysChanged call AllChanged.
    SetUp("generic_hero_specific_upgrade_buffs"_sym,
        {Group(N, N,
            {"buff_incoming_upgrade", "buff_incoming_upgrades", "buff_upgrade_by_distance_from_source",
                "buff_upgrade_mult_by_distance_from_source", "buff_upgrade_mult_by_distance_from_source_mult",
                "buff_upgrade_per_column_behind_source_mult"})});
    SetUp("generic_hero_specific_effect_buffs"_sym, {Group(N, N, {"buff_incoming_effect"})});
    // Shared like effectBonusesMult, here between the normal and the static additive chain.
    const auto* const effectBonusesAdd = Group(A, A, {"buff_upgrade_by_tag_additive", "buff_upgrade_add_flat_amount"});
    SetUp("effect_bonuses_add"_sym, {effectBonusesAdd});
    // The static variant takes the shared group but leaves out buff_upgrade_add_then_mult and
    // buff_upgrade_add. None of the derived sets is built from this chain, so FindStrengthening
    // has to name buff_upgrade_base_stack itself.
    SetUp("effect_bonuses_mult_static_dps"_sym,
        {effectBonusesMult, Group(M, M, {"buff_crit_chance", "buff_upgrade_base_stack"})});
    SetUp("effect_bonuses_add_static_dps"_sym, {effectBonusesAdd, Group(A, A, {})});
    // Unlike the other sources of the multipliers set further up, this chain and
    // positional_effect_bonuses_mod do yield a value; their keys play both parts.
    SetUp("outgoing_effect_bonuses_mod"_sym,
        {Group(M, M, {"buff_outgoing_formation_abilities", "buff_outgoing_formation_abilities_per_ostvar"})});
    SetUp("positional_effect_bonuses_mod"_sym,
        {Group(M, M, {"buff_positional_formation_abilities", "buff_positional_formation_abilities_per_ostvar"})});
    SetUp("gold_click_percent"_sym, {Group(A, A, {"gold_clicks_percent"})});
    SetUp("area_transition_health_restore_mod"_sym, {Group(M, M, {"reduce_area_transition_health_restore"})});
    SetUp("area_transition_health_mod"_sym, {Group(M, M, {"area_transition_health_mult"})});
    // Flat health stands before the factors, so the percentages also raise the health that was
    // added. With 100 base health, 20 added and a factor of 1.5 this order makes 180; the reverse
    // would make 170.
    SetUp("max_health_mod"_sym,
        {Group(A, A, {"health_add", "add_percent_targets_max_health", "add_health_plus_tag_targets_percent_health"}),
            Group(M, M, {"health_mult", "health_reduce", "global_health_reduce", "global_health_mult"})});
    // Health gained from other sources has a chain of its own, so a change to these keys raises no
    // counter on the groups of max_health_mod.
    SetUp("max_health_mod_share"_sym,
        {Group(A, A, {"increase_health_by_source_percent", "murrabu_dont_croak", "tuppard_friendly_protection"})});
    SetUp("healing_mod"_sym,
        {Group(A, M, {"healing_add_mult"}),
            Group(M, M, {"healing_mult", "healing_reduce_mult", "global_healing_mult"})});
    SetUp("monster_reverse_taunt_mod"_sym, {Group(N, N, {"reverse_taunt", "orders_demand", "orders_demand_v2"})});
    SetUp("target_priority_mod"_sym,
        {Group(A, A, {"increase_monster_attack_priority", "decrease_monster_attack_priority"})});
    SetUp("all_damage_mod"_sym,
        {Group(M, M,
            {"damage_reduction", "damage_increase", "damage_increase_per_monster",
                "damage_reduction_if_attacking_monsters", "damage_increase_next_attack",
                "trials_damage_reduction_mult"})});
    SetUp("melee_damage_mod"_sym, {Group(M, M, {"damage_reduction_melee"})});
    SetUp("ranged_damage_mod"_sym, {Group(M, M, {"damage_reduction_ranged"})});
    SetUp("fixed_hero_incoming_damage_mod"_sym, {Group(A, A, {"fixed_damage_reduction_all_enemy_attacks"})});
    SetUp("damage_to_all_monsters_mod"_sym,
        {Group(A, A, {"dps_to_all_monsters", "monsters_on_screen_dps_to_all_monsters"})});
    // The limit is passed to the first group only. The two groups after it get no processing, so
    // their reductions are not held to -50.
    SetUp("ability_cooldown_mod"_sym,
        {Group(A, M, {"cooldown_reduction"}, &LimitCooldownReduction), Group(A, M, {"ability_cooldown_reduction_mult"}),
            Group(A, A, {"ability_cooldown_reduction"})});
    // The same key as in ability_cooldown_mod but in a group without the limit, so a sum of -70
    // stays -70 here. The two must remain separate groups.
    SetUp("global_ability_cooldown_mod"_sym, {Group(A, M, {"cooldown_reduction"})});
    SetUp("spawn_speed_mod"_sym,
        {Group(A, M,
            {"increase_monster_spawn_time_mult", "decrease_monster_spawn_time_mult",
                "trials_decrease_monster_spawn_time_mult", "increase_monster_spawn_speed_mult",
                "decrease_monster_spawn_speed_mult"})});
    SetUp("spawn_delay_mod"_sym, {Group(A, M, {"decrease_monster_spawn_delay_mult"})});
    SetUp("idols_multiplier"_sym,
        {Group(M, M,
            {"bonus_favor_earned_from_reset", "idols_earned_bonus_per_100_areas",
                "bonus_event_favor_earned_from_reset"})});
    // The first and last groups use the same modes but stay apart, each with its own change
    // counter. The two in between first combine their keys into one number and then multiply that
    // in.
    SetUp("monster_take_damage_mod"_sym,
        {Group(M, M,
             {"increase_monster_damage", "reduce_monster_damage", "increase_monster_damage_if_has_fa",
                 "monster_with_tag_more_damage", "increase_monster_damage_percent_to_party",
                 "increase_monster_damage_percent_from_party_range", "monster_reduce_damage_until_percent_to_party",
                 "monster_reduce_damage_ysvel_remove", "monster_reduce_damage_lindrow_remove",
                 "monster_reduce_damage_gharvo_remove", "monster_reduce_damage_until_attack",
                 "increase_monster_damage_from_quessan_synergy_pool", "monster_reduce_damage_if_not_id",
                 "increase_monster_damage_amt_from_upgrade", "increase_monster_damage_per_debuff_mult",
                 "monster_reduce_damage_unless_stunned", "increase_monster_damage_if_favored_foe",
                 "increase_monster_damage_if_favored_foe_from_hero_id"}),
            Group(A, M, {"increase_monster_damage_additive"}), Group(P, M, {"increase_monster_damage_additive_pools"}),
            Group(M, M, {"increase_monster_damage_multiplicative_pools"})});
    // The same symbol names a chain and a key. That works because chainNumbers is looked up by
    // chain name and chainsByKey by key, so the two meanings never share a table there.
    SetUp("monster_stun"_sym, {Group(N, N, {"monster_stun", "stun", "damage_and_stun"})});
    SetUp("monster_stun_duration_mod"_sym, {Group(M, M, {"increase_monster_stun_duration"})});
    SetUp("monster_armor_threshold_mod"_sym,
        {Group(M, M, {"reduce_armor_section_health", "increase_armor_section_health"})});
    // monster_scale_increase appears here under its damage_amount tag and untagged in
    // monster_scale_mod, so one key can change size and damage by different amounts.
    SetUp("monster_attack_damage_mod"_sym,
        {Group(M, M,
             {"monster_scale_increase(damage_amount)", "monster_damage_increase", "monster_damage_decrease",
                 "monster_increase_attack_damage_ombrisca_spore_remove", "monster_increase_attack_damage_tekvar",
                 "monster_speed_and_damage_increase"}),
            Group(A, M, {"monster_damage_increase_add_mult"}),
            Group(A, A,
                {"monster_damage_add", "monster_increase_attack_damage_per_enemy_with_effect",
                    "monster_increase_attack_damage_per_enemy_with_effect_voddek_remove"})});
    SetUp("monster_dynamic_health_mod"_sym, {Group(M, M, {"monster_health_increase_dynamic"})});
    SetUp("monster_health_mod"_sym, {Group(M, M, {"monster_health_increase", "monster_health_reduce"})});
    // monster_speed_and_damage_increase is listed untagged here and in monster_attack_damage_mod.
    // The flat group comes last, so flat speed isn't scaled by the factors before it, unlike flat
    // health in max_health_mod.
    SetUp("monster_speed_mod"_sym,
        {Group(M, M,
             {"monster_speed_increase", "monster_speed_reduce", "increase_monster_speed_until_percent_to_party",
                 "monster_increase_speed_ombrisca_spore_remove", "increase_monster_speed_tekvar",
                 "monster_speed_and_damage_increase"}),
            Group(A, M, {"monster_speed_increase_add_mult"}),
            Group(A, A,
                {"monster_speed_add", "monster_increase_speed_per_enemy_with_effect",
                    "monster_increase_speed_per_enemy_with_effect_voddek_remove"})});
    SetUp("monster_attack_speed_mod"_sym,
        {Group(M, M, {"monster_attack_speed_increase", "monster_attack_speed_reduce"})});
    SetUp("monster_attack_timer_mod"_sym, {Group(A, A, {"monster_attack_timer_increase"})}); // seconds, from 0
    SetUp("monster_power_boost_timer_speed_mod"_sym,
        {Group(M, M, {"monster_power_boost_timer_speed_increase", "monster_power_boost_timer_speed_reduce"})});
    SetUp("monster_enrage_timer_mod"_sym,
        {Group(M, M, {"monster_enrage_timer_increase", "monster_enrage_timer_reduce"})});
    SetUp("monster_explodes_chance_mod"_sym, {Group(A, A, {"monster_explodes_chance_increase_per_enemy"})});
    SetUp("monster_explodes_damage_mod"_sym, {Group(A, A, {"monster_explodes_damage_increase"})});
    SetUp("monster_gold_mod"_sym,
        {Group(M, M, {"increase_monster_gold", "increase_monster_gold_if_favored_foe_from_hero_id"})});
    SetUp("quest_requirement_mod_free_play"_sym, {Group(A, A, {"reduce_quest_requirements_free_play"})});
    SetUp("monster_scale_mod"_sym,
        {Group(M, M, {"monster_scale_increase"}), Group(A, M, {"monster_scale_increase_add_mult"})});
    // FindStrengthening takes in all names of this chain, so a new duration key counts as
    // strengthening without further work.
    SetUp("effect_duration_mod"_sym, {Group(M, M, {"buff_upgrade_effect_times", "increase_upgrade_effect_duration"})});
    SetUp("additional_monster_hit_effects"_sym, {Group(N, N, {"add_upgrade_monster_hit_effects"})});
    // No value comes from these keys, yet FindStrengthening includes them: changing an upgrade's
    // targets counts as strengthening it.
    SetUp("upgrade_targets_mod"_sym,
        {Group(N, N,
            {"add_target_to_upgrade", "add_target_to_upgrades", "force_add_target_to_upgrade",
                "change_upgrade_targets"})});
    // Another chain without a value whose keys belong to the multipliers, so a change to a filter
    // makes KeysChanged call AllChanged.
    SetUp("filter_sources_mod"_sym, {Group(N, N, {"upgrade_add_filters"})});
    SetUp("add_aoe_targets_mod"_sym, {Group(N, N, {"add_attack_aoe_targets", "add_attack_aoe_targets_every"})});
    // chance_any_attack_miss is listed here and in normal_attack_miss_mod, while the other key in
    // each chain belongs to one kind of attack.
    SetUp("ultimate_attack_miss_mod"_sym, {Group(N, N, {"chance_ultimate_attack_miss", "chance_any_attack_miss"})});
    SetUp("normal_attack_miss_mod"_sym, {Group(N, N, {"chance_normal_attack_miss", "chance_any_attack_miss"})});
    SetUp("return_hero_damage"_sym,
        {Group(N, N,
            {"deal_bud_damage_when_hit", "return_bud_damage_when_hit", "return_damage_when_hit",
                "return_source_dps_when_hit", "return_source_damage_when_hit"})});
    SetUp("per_attack_damage_mod"_sym, {Group(N, N, {"buff_attack_damage", "buff_attacks_damage"})});
    SetUp("attack_monster_effects_mod"_sym,
        {Group(M, M, {"buff_attack_monster_effects", "buff_attack_monster_effects_index"}),
            Group(A, A, {"buff_attack_monster_effects_additive", "buff_attack_monster_effects_index_additive"})});
    SetUp("monster_attack_miss"_sym, {Group(N, N, {"next_attack_miss_chance", "attack_miss_chance"})});
    SetUp("overwhelm_mod"_sym,
        {Group(A, A,
            {"overwhelm_start_reduction", "overwhelm_start_increase", "overwhelm_start_inc_if_monsters_attacking"})});
    SetUp("overwhelm_other"_sym, {Group(N, N, {"fixed_overwhlem"})});
    SetUp("change_base_attack_mod"_sym, {Group(N, N, {"change_base_attack", "change_base_attack_per_num_attacking"})});
    SetUp("sneak_attack_hits_mod"_sym, {Group(N, N, {"sneak_attack_hit", "add_sneak_attack_hit"})});
    SetUp("add_targets_base_mod"_sym, {Group(N, N, {"add_attack_targets", "chance_add_attack_targets"})});
    SetUp("add_targets_ultimate_mod"_sym, {Group(N, N, {"add_ultimate_targets"})});
    // Each contributor has a key of its own and the contributions are summed. A new contributor
    // has to be added to this list, or its key stays outside the pool.
    SetUp("quessan_synergy_pool"_sym,
        {Group(A, A,
            {"zwikka_quessan_synergy_contribution", "ysvel_quessan_synergy_contribution",
                "obrix_quessan_synergy_contribution", "teodrin_quessan_synergy_contribution",
                "zelka_quessan_synergy_contribution"})});
    // Built like the quessan pool, but the contributions multiply instead of adding up.
    SetUp("bounty_of_the_hall_pool"_sym,
        {Group(M, M,
            {"mavrel_bounty_contribution", "davrienne_bounty_contribution", "tulvo_bounty_contribution",
                "torskald_bounty_contribution", "haldrok_bounty_contribution"})});
    SetUp("quessan_synergy_stacks"_sym,
        {Group(A, A,
            {"zwikka_quessan_synergy_stacks", "ysvel_quessan_synergy_stacks", "obrix_quessan_synergy_stacks",
                "teodrin_quessan_synergy_stacks", "zelka_quessan_synergy_stacks"})});
    SetUp("gharmundel_stacks"_sym,
        {Group(A, A,
            {"mavrel_gharmundel_stacks", "davrienne_gharmundel_stacks", "tulvo_gharmundel_stacks",
                "torskald_gharmundel_stacks", "haldrok_gharmundel_stacks", "gorrick_gharmundel_stacks",
                "add_global_gharmundel_stacks"})});
    SetUp("thulvarance_stacks"_sym,
        {Group(A, A,
            {"zhessil_thulvarance_stacks", "kelvareth_thulvarance_stacks", "velthorna_thulvarance_stacks",
                "pesk_thulvarance_stacks", "vorrissa_thulvarance_stacks", "vorthane_thulvarance_stacks",
                "add_global_thulvarance_stacks"})});
    SetUp("basic_damage_increases"_sym,
        {Group(M, M, {"increase_damage_from_attacks", "increase_damage_per_target_tagged_mult"})});
    SetUp("chance_attack_stun_mod"_sym,
        {Group(A, A, {"buff_attack_stun_chance_per_target_tagged", "buff_attack_stun_chance"})});
    SetUp("base_ability_score_mod"_sym, {Group(N, N, {"increase_base_ability_score"})});
    SetUp("ability_score_mod"_sym, {Group(N, N, {"increase_ability_score", "increase_ability_score_not_always_on"})});
    // The maximum is multiplied first and then raised by flat amounts: 10 stacks doubled, plus 3,
    // make 23 and not 26. FindStrengthening reads all three groups.
    SetUp("effect_stacks_mod"_sym,
        {Group(M, M, {"buff_upgrade_effect_stacks_max_mult"}), Group(A, A, {"buff_upgrade_effect_stacks_max_add"}),
            Group(A, A, {"buff_fa_max_stacks_per_target_hero"})});
    SetUp("effect_stacks_trigger_mod"_sym, {Group(M, M, {"buff_upgrade_effect_stacks_trigger_mult"})});
    SetUp("simultaneous_monster_spawn_chance"_sym,
        {Group(M, M, {"simultaneous_monster_spawn_chance_mult"}),
            Group(A, A, {"simultaneous_monster_spawn_chance_add"})});
    // Both calls look chains up by name and use the result unchecked, so the chains they name must
    // have been registered by then. Put new SetUp calls above this point.
    FindMultipliers();
    FindStrengthening();
    // Group sets this flag on the groups it makes. These seven are constructed directly as members
    // and have to be marked here.
    for (EffectKeyApplicationGroup* const group :
        {&GlobalDpsMult, &HeroDpsMult, &HeroDpsMultAdd, &GlobalDpsMultAdd, &HeroDpsAdd, &GoldMultAdd, &GoldMultMult})
        group->IsKept = true;
}

// Creates a group owned by this object and returns its address for use in a chain. Calls inside
// one braced list run from left to right, so groups are created in the order in which they are
// written.
const EffectKeyApplicationGroup* EffectKeyChains::Group(EffectKeyCombineMode internal, EffectKeyCombineMode output,
    std::initializer_list<std::string> keys, Callback<Quad(ActiveCampaignData*, Quad)> processing)
{
    // Chains and groupsByKey keep this address for the life of the object, so the container must
    // not move its elements when it grows.
    EffectKeyApplicationGroup& group = groups.emplace_back(internal, output, std::move(processing), keys);
    group.IsKept = true;
    return &group;
}

// Registers a chain under its name and links each member key back to the chain and its group. A
// name should be set up once: a second call would point the name's number at the new chain but
// leave the first chain's entries in the key lookups. The parameter groups hides the member of the
// same name.
void EffectKeyChains::SetUp(Symbol name, std::initializer_list<const EffectKeyApplicationGroup*> groups)
{
    // The table is indexed directly by symbol, and symbols come in no particular order, so it
    // grows to the highest index seen: index 40 needs 41 places.
    if (name.Index() >= chainNumbers.size())
        chainNumbers.resize(name.Index() + 1);
    // The reference is used to the end of the function, so nothing below may add another chain.
    EffectKeyChain& chain = chains.emplace_back();
    // Numbers count from 1 because the size is taken after adding. That leaves 0, the value the
    // table is filled with on growing, for symbols without a chain. The cast holds numbers up to
    // 255, the limit on how many chains there can be.
    chainNumbers[name.Index()] = static_cast<std::uint8_t>(chains.size());
    // The pointers must be copied here, since the array behind the initializer list lasts only
    // until the call ends.
    chain.Groups = groups;
    for (const EffectKeyApplicationGroup* group : groups) {
        // One group with the output mode N is enough to deny the whole chain a value, whatever the
        // other groups do.
        chain.HasValue = chain.HasValue && group->OutputCombineMode != N;
        for (const auto& member : group->EffectKeysWithAmountTags) {
            // MakeNumber rather than NumberOf, because this may be the first time the key is seen
            // and it needs a number before it can go into a set.
            chain.Names.Add(EffectKeyNames::MakeNumber(member.Key));
            chainsByKey[member.Key].push_back(name);
            // A group shared by two chains is entered once for each. buff_upgrade, for example,
            // lists its group twice, through effect_bonuses_mult and its static variant.
            groupsByKey[member.Key].push_back(group);
            // The plain "amount" needs no registration. Any other tag is reported, so that
            // EffectKeyDef knows the key also uses that amount.
            if (!member.AmountTag.IsEmpty() && member.AmountTag != "amount"_sym)
                EffectKeyDef::AddEffectUsesAmountKey(member.Key, member.AmountTag);
        }
    }
    // Taken after the loop because it depends on the complete set. If names were ever added later,
    // it would have to be taken again.
    chain.NamesPart = chain.Names.UsedPart();
    // HasValue is passed on here, so the loop over the groups must have settled it first.
    chain.Number = EffectKeyNames::AddChain(name, chain.HasValue);
}

// Fills two sets. A change to a key in multipliers makes KeysChanged call AllChanged, and bonuses
// holds the keys of the ordinary effect bonus chains.
void EffectKeyChains::FindMultipliers()
{
    for (const Symbol chain : {"generic_hero_specific_upgrade_buffs"_sym, "generic_hero_specific_effect_buffs"_sym,
             "filter_sources_mod"_sym, "outgoing_effect_bonuses_mod"_sym, "positional_effect_bonuses_mod"_sym})
        for (const EffectKeyApplicationGroup* const group : Find(chain)->Groups)
            for (const auto& member : group->EffectKeysWithAmountTags)
                multipliers.Add(member.Number);
    // These keys belong to no chain in the constructor, so they can't be collected from one and
    // are named by hand. A new key with the same far-reaching effect must go either here or into
    // one of the chains above.
    for (const Symbol key : {"increase_buff_effects_from_ostvar"_sym, "buff_incoming_formation_abilities"_sym,
             "buff_upgrade_targets_if_base_attack_damage"_sym})
        multipliers.Add(EffectKeyNames::MakeNumber(key));
    // Must follow both loops, or the keys named by hand could fall outside the stored part.
    multipliersPart = multipliers.UsedPart();
    // These keys are kept out of multipliers: when buff_upgrade changes, its groups' counters rise
    // but AllChanged isn't called.
    for (const Symbol chain : {"effect_bonuses_mult"_sym, "effect_bonuses_add"_sym})
        for (const EffectKeyApplicationGroup* const group : Find(chain)->Groups)
            for (const auto& member : group->EffectKeysWithAmountTags)
                bonuses.Add(member.Number);
    bonusesPart = bonuses.UsedPart();
}

// Collects the keys that strengthen an upgrade in some way: its amount, duration, stacks or
// targets, together with the keys for which EffectDef adds an effect.
void EffectKeyChains::FindStrengthening()
{
    // Whole name sets are merged here, so this relies on SetUp having filled Names for each of
    // these chains.
    for (const Symbol chain : {"effect_bonuses_mult"_sym, "effect_bonuses_add"_sym, "effect_duration_mod"_sym,
             "effect_stacks_mod"_sym, "upgrade_targets_mod"_sym})
        strengthening.AddAll(Find(chain)->Names);
    // None of the chains merged above holds these keys. buff_upgrade_base_stack is in a chain, but
    // only in the static one.
    for (const Symbol key : {"upgrade_min_effect_duration"_sym, "buff_upgrade_base_stack"_sym, "cap_upgrade"_sym})
        strengthening.Add(EffectKeyNames::MakeNumber(key));
    // Only the keys of the two maps matter here, not the effects. They are read once, during
    // construction, so entries added to the maps later won't appear in strengthening.
    for (const auto* const added :
        {&EffectDef::AddedEffectFromBuffEffect(), &EffectDef::AddedGlobalEffectFromBuffEffect()})
        for (const auto& [key, effect] : *added)
            strengthening.Add(EffectKeyNames::MakeNumber(key));
}

// To be called when keys of this name change. It raises a counter on every group that contains the
// key, and for multipliers it goes on to AllChanged.
void EffectKeyChains::KeysChanged(Symbol key)
{
    // A group listed twice is raised twice: one change to buff_upgrade adds 2. The counter
    // therefore shows that something changed, not how often. It can be raised through a const
    // pointer, so the chains may keep their groups const.
    if (const auto* const changed = groupsByKey.Find(key))
        for (const EffectKeyApplicationGroup* const group : *changed)
            ++group->Changes;
    // Kept outside the check above because some multipliers, such as
    // buff_incoming_formation_abilities, are in no group and would otherwise be passed over.
    if (multipliers.Contains(EffectKeyNames::NumberOf(key)))
        AllChanged();
}

std::span<const Symbol> EffectKeyChains::ChainsOf(Symbol key) const
{
    // Find doesn't insert, so asking about an unknown key leaves the map as it was and gives an
    // empty span. The span points into the map and holds only while chainsByKey is unchanged,
    // which is the case once construction is over.
    const std::vector<Symbol>* found = chainsByKey.Find(key);
    return found ? std::span<const Symbol>(*found) : std::span<const Symbol>();
}

// Adds the key and the chains it feeds to one set of numbers. For attack_speed_mult that makes
// three: its own, base_attack_speed_mod and ult_attack_speed_mod.
void EffectKeyChains::AddWithChains(Symbol key, EffectKeyNames& to) const
{
    to.Add(EffectKeyNames::NumberOf(key));
    // The lookup needs no check, because SetUp enters a name in chainsByKey only after giving it a
    // chain.
    for (const Symbol chain : ChainsOf(key))
        to.Add(Find(chain)->Number);
}

bool EffectKeyChains::Contains(const EffectKeyChain& chain, Symbol key) const
{
    const std::uint32_t number = EffectKeyNames::NumberOf(key);
    // Number 0 stands for a name that was never numbered. SetUp numbers every member, so such a
    // key can't be in a chain, and the set isn't asked about 0.
    return number != 0 && chain.Names.Contains(number);
}

}
