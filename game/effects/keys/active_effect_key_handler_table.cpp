/*
 * Maps the names of effect keys to the makers of their active handlers. Two constant tables hold
 * rows of a symbol, a maker and, for some, a keeper and a condition that inspects the effect key.
 * Rows is the main table: Find looks a row up by symbol through an index built once, and KeyOf
 * goes the other way, from maker to symbol. RowsForData is a second table that neither search
 * reads. The conditions are plain functions, some local to the file and some members of the class,
 * which take the key as const.
 */
#include "game/effects/keys/active_effect_key_handler_table.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/active_condition_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/a_lesson_in_classes_handler.h"
#include "game/effects/generic/animation_synced_overlay_handler.h"
#include "game/effects/generic/appear_dead_handler.h"
#include "game/effects/generic/apply_effect_if_not_healed_shielded_for_time_handler.h"
#include "game/effects/generic/apply_effect_to_random_monsters.h"
#include "game/effects/generic/apply_effects_at_stacks_handler.h"
#include "game/effects/generic/attack_dot_handler.h"
#include "game/effects/generic/attack_hits_again_handler.h"
#include "game/effects/generic/attack_ricochet_handler.h"
#include "game/effects/generic/attack_speed_increase_while_monster_active_handler.h"
#include "game/effects/generic/attack_stun_handler.h"
#include "game/effects/generic/attacking_companion_handler.h"
#include "game/effects/generic/attacks_remaining_indicator.h"
#include "game/effects/generic/attacks_speed_diff_indicator.h"
#include "game/effects/generic/base_attack_deal_bonus_damage_handler.h"
#include "game/effects/generic/block_hero_handler.h"
#include "game/effects/generic/blood_drain_handler.h"
#include "game/effects/generic/body_snatcher_handler.h"
#include "game/effects/generic/broadcast_and_trigger_handlers.h"
#include "game/effects/generic/broadcast_on_trigger_handler.h"
#include "game/effects/generic/broadcast_stacks_trigger_handler.h"
#include "game/effects/generic/bud_dot_handler.h"
#include "game/effects/generic/buff_effect_on_target_by_upgrade_id_handler.h"
#include "game/effects/generic/chained_effects_handler.h"
#include "game/effects/generic/chance_pity_timer_handler.h"
#include "game/effects/generic/change_upgrade_data_handler.h"
#include "game/effects/generic/companion_override_handler.h"
#include "game/effects/generic/cooldown_source_hero_handler.h"
#include "game/effects/generic/cosigners_handler.h"
#include "game/effects/generic/damage_hero_on_attack_handler.h"
#include "game/effects/generic/damage_ticker_handler.h"
#include "game/effects/generic/damage_type_killed_monster_damage_mod_handler.h"
#include "game/effects/generic/demon_zapper_companion_handler.h"
#include "game/effects/generic/dfa1.h"
#include "game/effects/generic/dfa2.h"
#include "game/effects/generic/dfa3.h"
#include "game/effects/generic/discordant_melodies_handler.h"
#include "game/effects/generic/ds1.h"
#include "game/effects/generic/effect_key_buff_box_handler.h"
#include "game/effects/generic/every_attack_handler.h"
#include "game/effects/generic/fake_buff_display_handler.h"
#include "game/effects/generic/force_allow_valdrun_handler.h"
#include "game/effects/generic/hero_mishap_handlers.h"
#include "game/effects/generic/hero_under_attack_effect_toggle_handler.h"
#include "game/effects/generic/hit_monsters_effect_handler.h"
#include "game/effects/generic/jewel_thief_handler.h"
#include "game/effects/generic/long_rest_handler.h"
#include "game/effects/generic/luck_of_hobvessa_handler.h"
#include "game/effects/generic/mirror_image_handler.h"
#include "game/effects/generic/monsters/belurzog_drop.h"
#include "game/effects/generic/monsters/freak_weather_conditions_thunderstorm_handler.h"
#include "game/effects/generic/monsters/giant_crane_handler.h"
#include "game/effects/generic/monsters/gt6_b_chest_riddle_handler.h"
#include "game/effects/generic/monsters/monster_additional_bud_damage_handler.h"
#include "game/effects/generic/monsters/monster_invulnerable_until_condition_met.h"
#include "game/effects/generic/monsters/skivvern_stun_handler.h"
#include "game/effects/generic/monsters/spawn_additional_monsters_handler.h"
#include "game/effects/generic/monsters/spawn_special_monster_handler.h"
#include "game/effects/generic/monsters/weather_based_handler.h"
#include "game/effects/generic/monsters/zhavarr_handler.h"
#include "game/effects/generic/multiplier_over_time_handler.h"
#include "game/effects/generic/one_hero_is_many_heroes_handler.h"
#include "game/effects/generic/orders_demand_handler.h"
#include "game/effects/generic/paid_up_front_handler.h"
#include "game/effects/generic/per_hero_fa_buff_handler.h"
#include "game/effects/generic/replace_upgrade_handler.h"
#include "game/effects/generic/replaceable_effect_handler.h"
#include "game/effects/generic/revive_with_effect_handler.h"
#include "game/effects/generic/revive_with_health_transfer_handler.h"
#include "game/effects/generic/ruby_invigoration_handler.h"
#include "game/effects/generic/spread_effect_handler.h"
#include "game/effects/generic/stack_to_apply_other_effect_handler.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/generic/stacks_max_stack_expr_handler.h"
#include "game/effects/generic/stun_does_cooldown_and_buff_handler.h"
#include "game/effects/generic/taunt_handler.h"
#include "game/effects/generic/temporary_hp_with_cooldown_handler.h"
#include "game/effects/generic/time_scale_when_not_attacked_handler.h"
#include "game/effects/generic/timed_temporary_hp_effect_handler.h"
#include "game/effects/generic/torvika_explosive_arrow_handler.h"
#include "game/effects/generic/transform_while_attacked_handler.h"
#include "game/effects/generic/war_machine_handler.h"
#include "game/effects/generic/zapper_overload_handler.h"
#include "game/effects/heroes/basimel/basimel_elemental_fire_handler.h"
#include "game/effects/heroes/basimel/basimel_healing_flame_handler.h"
#include "game/effects/heroes/basimel/basimel_self_sacrifice_handler.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/effects/heroes/bazzoon/bazzoon_hat_of_many_spells_handler.h"
#include "game/effects/heroes/belvan/belvan_evasion_handler.h"
#include "game/effects/heroes/belvan/belvan_return_to_korvenholt_handler.h"
#include "game/effects/heroes/belvan/belvan_smokepowder_bomb_handler.h"
#include "game/effects/heroes/belvan/belvan_smokepowder_bomb_v2_handler.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/effects/heroes/brathe/brathe_cloak_of_flies_handler.h"
#include "game/effects/heroes/brathe/brathe_hex_handler.h"
#include "game/effects/heroes/brathe/brathe_master_of_hexes_handler.h"
#include "game/effects/heroes/brathe/brathe_specter_rush_handler.h"
#include "game/effects/heroes/bravannick/bravannick_honorary_member_handler.h"
#include "game/effects/heroes/bravannick/bravannick_righteous_might_handler.h"
#include "game/effects/heroes/dakkel/dakkel_daggers_handler.h"
#include "game/effects/heroes/dasku/dasku_ultimate_scale_handler.h"
#include "game/effects/heroes/davrienne/davrienne_gharmundel_stack_handler.h"
#include "game/effects/heroes/davrienne/davrienne_grievous_wounds_handler.h"
#include "game/effects/heroes/davrienne/davrienne_mark_for_death_handler.h"
#include "game/effects/heroes/devrinna/devrinna_meat_grinder_handler.h"
#include "game/effects/heroes/devrinna/devrinna_punishing_puns_handler.h"
#include "game/effects/heroes/devrinna/devrinna_wild_shape_handler.h"
#include "game/effects/heroes/dorithe/dorithe_channel_divinity_controller_hander.h"
#include "game/effects/heroes/dorithe/dorithe_steadfast_might_stacker_hander.h"
#include "game/effects/heroes/drusemara/drusemara_assist_the_puppet_handler.h"
#include "game/effects/heroes/drusemara/drusemara_dispose_of_the_fool_handler.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/effects/heroes/drusemara/drusemara_search_for_the_crown_handler.h"
#include "game/effects/heroes/drusemara/drusemara_wed_then_undead_handler.h"
#include "game/effects/heroes/dulver/dulver_potent_poison_handler.h"
#include "game/effects/heroes/dulver/dulver_tokens_of_the_departed_handler.h"
#include "game/effects/heroes/dulver/dulver_ult_spirit_handler.h"
#include "game/effects/heroes/feluvin/feluvins_resolve_handler.h"
#include "game/effects/heroes/feswick/feswick_extra_attacks_handler.h"
#include "game/effects/heroes/feswick/feswick_multi_attack_handler.h"
#include "game/effects/heroes/fezzork/fezzork_power_armor_handler.h"
#include "game/effects/heroes/fizzet/fizzet_base_attack_cooldown_override_handler.h"
#include "game/effects/heroes/gaskol/gaskol_blood_fury_tattoo_handler.h"
#include "game/effects/heroes/gaskol/gaskol_danger_sense_handler.h"
#include "game/effects/heroes/gaskol/gaskol_infectious_fury_handler.h"
#include "game/effects/heroes/gaskol/gaskol_shadow_mastiff_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_blessed_hammer_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_even_temper_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_hammer_time_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_healing_word_handler.h"
#include "game/effects/heroes/gharvo/gharvo_fighting_spirit_handler.h"
#include "game/effects/heroes/gharvo/gharvo_group_tactics_handler.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler_v2.h"
#include "game/effects/heroes/gharvo/gharvo_resurrection_handler.h"
#include "game/effects/heroes/gharvo/gharvo_strength_before_death_handler.h"
#include "game/effects/heroes/gorrick/gorrick_a_marrowpint_puzzle_handler.h"
#include "game/effects/heroes/gorrick/gorrick_battlerager_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_spec_handler.h"
#include "game/effects/heroes/gorrick/gorrick_bleed_dot_handler.h"
#include "game/effects/heroes/gorrick/gorrick_gharmundel_stack_handler.h"
#include "game/effects/heroes/gruvik/gruvik_boastful_handler.h"
#include "game/effects/heroes/gruvlow/gruvlow_handler.h"
#include "game/effects/heroes/haldrok/haldrok_gharmundel_stack_handler.h"
#include "game/effects/heroes/hazzleby/hazzleby_jobs_done_handler.h"
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_handler.h"
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_overlay.h"
#include "game/effects/heroes/hoskarvel/hoskarvel_cooldown_handler.h"
#include "game/effects/heroes/kelvareth/kelvareth_the_ultimate_outflank_handler.h"
#include "game/effects/heroes/kelvareth/kelvareth_thulvarance_stack_handler.h"
#include "game/effects/heroes/kesperah/kesperah_ultimate_handler.h"
#include "game/effects/heroes/kitty/kitty_zerg_rush_handler.h"
#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"
#include "game/effects/heroes/kivessa/kivessa_last_resort_handler.h"
#include "game/effects/heroes/kivessa/kivessa_mithral_skin_handler.h"
#include "game/effects/heroes/kivessa/kivessa_reflective_shield_handler.h"
#include "game/effects/heroes/kivessa/kivessa_relentless_avenger_handler.h"
#include "game/effects/heroes/kivessa/kivessa_shield_of_psychomancy_handler.h"
#include "game/effects/heroes/kivessa/kivessa_shield_of_psychomancy_handler_v2.h"
#include "game/effects/heroes/kivessa/kivessa_thunderous_smite_handler.h"
#include "game/effects/heroes/kivessa/kivessa_vow_of_vengeance_handler.h"
#include "game/effects/heroes/kivessa/kivessa_wall_stance_handler.h"
#include "game/effects/heroes/kruv/kruv_imprisonment_handler.h"
#include "game/effects/heroes/lioma/lioma_echoes_of_morivex_handler.h"
#include "game/effects/heroes/malvisse/malvisse_animate_dead_handler.h"
#include "game/effects/heroes/malvisse/malvisse_yesterdays_undead_debuff_handler.h"
#include "game/effects/heroes/malvisse/malvisse_yesterdays_undead_handler.h"
#include "game/effects/heroes/marveth/marveth_spell_bombardment_handler.h"
#include "game/effects/heroes/marveth/marveth_ultimate_handler.h"
#include "game/effects/heroes/mavrel/mavrel_gharmundel_stack_handler.h"
#include "game/effects/heroes/mendoral/mendoral_grease_handler.h"
#include "game/effects/heroes/merovin/merovin_rapid_fire_description_handler.h"
#include "game/effects/heroes/merovin/merovin_storm_sorcerer_handler.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/effects/heroes/merovin/merovin_weather_stacks_handler.h"
#include "game/effects/heroes/mhurradin/mhurradins_will_handler.h"
#include "game/effects/heroes/murrabu/murrabu_a_grave_situation_handler.h"
#include "game/effects/heroes/murrabu/murrabu_a_life_well_lived_handler.h"
#include "game/effects/heroes/murrabu/murrabu_dont_croak_handler.h"
#include "game/effects/heroes/murrabu/murrabu_resilient_spirit_handler.h"
#include "game/effects/heroes/murrabu/murrabu_soul_gatherer_handler.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/heroes/murrabu/murrabu_version_number_handler.h"
#include "game/effects/heroes/nuvrel/nuvrel_wild_shape_re_spec_watcher.h"
#include "game/effects/heroes/obrix/obrix_echo_handler.h"
#include "game/effects/heroes/obrix/obrix_quessan_synergy_handler.h"
#include "game/effects/heroes/obuna/obuna_celestial_puzzle_handler.h"
#include "game/effects/heroes/olvard/olvard_olvantine_orb_handler.h"
#include "game/effects/heroes/olvard/olvard_thulvarance_stack_handler.h"
#include "game/effects/heroes/ombrel/ombrel_death_ward_handler.h"
#include "game/effects/heroes/ombrel/ombrel_ultimate_handler.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/effects/heroes/ophri/ophri_coin_cascade_handler.h"
#include "game/effects/heroes/ophri/ophri_eldritch_entourage_handler.h"
#include "game/effects/heroes/ophri/ophri_engulfing_flames_handler.h"
#include "game/effects/heroes/ophri/ophri_feeling_blue_handler.h"
#include "game/effects/heroes/ophri/ophri_friendly_fire_handler.h"
#include "game/effects/heroes/ophri/ophri_potted_punch_handler.h"
#include "game/effects/heroes/ophri/ophri_shockwave_handler.h"
#include "game/effects/heroes/ophri/ophri_wild_magic_surge_handler.h"
#include "game/effects/heroes/orzenna/orzenna_take_flight_handler.h"
#include "game/effects/heroes/orzevane/orzevane_multi_attack_handler.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/effects/heroes/oskava/oskava_spiritual_weapon_handler.h"
#include "game/effects/heroes/oskava/oskava_war_healing_handler.h"
#include "game/effects/heroes/ossel/ossel_adaptive_support_handler.h"
#include "game/effects/heroes/ossel/ossel_meteor_handler_v2.h"
#include "game/effects/heroes/ossel/ossel_righteous_determination_handler.h"
#include "game/effects/heroes/ossel/ossel_speedy_suppliment_handler.h"
#include "game/effects/heroes/pazzu/ki_points_handler.h"
#include "game/effects/heroes/pazzu/pazzu_perfect_self_handler.h"
#include "game/effects/heroes/pazzu/pazzu_stunning_strike_handler.h"
#include "game/effects/heroes/pazzu/pazzu_ultimate_attack_handler.h"
#include "game/effects/heroes/pesk/pesk_selvhara_handler.h"
#include "game/effects/heroes/pesk/pesk_thulvarance_stack_handler.h"
#include "game/effects/heroes/pobbin/pobbin_magical_mystery_tour_handler.h"
#include "game/effects/heroes/pobbin/pobbin_ultimate_handler.h"
#include "game/effects/heroes/pobbin/pobbin_wand_of_wonder_handler.h"
#include "game/effects/heroes/quenira/quenira_graphic_state_hander.h"
#include "game/effects/heroes/quenira/quenira_never_completely_armless_hander.h"
#include "game/effects/heroes/quenira/quenira_ult_state_hander.h"
#include "game/effects/heroes/quinnavel/quinnavel_plateaus_of_pellowbrim_handler.h"
#include "game/effects/heroes/quinnavel/quinnavel_ult_effects_handler.h"
#include "game/effects/heroes/quisselmar/quisselmar_tarsel_state_handler.h"
#include "game/effects/heroes/quivan/quivan_in_the_grip_of_morvek_rex_handler.h"
#include "game/effects/heroes/quomp/quomp_wagon_handler.h"
#include "game/effects/heroes/quorance/quorance_reboot_expert_handler.h"
#include "game/effects/heroes/rexa/rexa_im_to_old_for_this_handler.h"
#include "game/effects/heroes/rexa/rexa_im_too_old_for_this_handler_v2.h"
#include "game/effects/heroes/rosmerina/rosmerina_quabrek_handler.h"
#include "game/effects/heroes/rosmerina/rosmerina_socialite_handler.h"
#include "game/effects/heroes/ruskel/ruskel_adventuring_capital_handler.h"
#include "game/effects/heroes/ruskel/ruskel_contractual_obligations_handler.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler_v2.h"
#include "game/effects/heroes/ruvvo/ruvvo_warlock_pact_handler.h"
#include "game/effects/heroes/sabrael/sabrael_march_of_the_rakshasa_debuff_handler.h"
#include "game/effects/heroes/sabrael/sabrael_march_of_the_rakshasa_handler.h"
#include "game/effects/heroes/sabrael/sabrael_orders_demand_handler_v2.h"
#include "game/effects/heroes/sabrael/sabrael_unflinching_hatred_handler.h"
#include "game/effects/heroes/sevrith/sevrith_extra_attack_handler.h"
#include "game/effects/heroes/sevrith/sevrith_jeweled_power_handler.h"
#include "game/effects/heroes/sevrith/sevrith_ult_handler_v2.h"
#include "game/effects/heroes/shirvain/shirvain_double_tap_handler.h"
#include "game/effects/heroes/shorvick/shorvick_armor_ablation_handler.h"
#include "game/effects/heroes/shorvick/shorvick_stun_helper_handler.h"
#include "game/effects/heroes/skelv/skelv_attack_handler.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/effects/heroes/skovval/skovval_did_we_say_humans_spec_post_apply_info_handler.h"
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"
#include "game/effects/heroes/sodrek/sodrek_gruff_handler.h"
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"
#include "game/effects/heroes/sodrek/sodrek_velkhassian_handler.h"
#include "game/effects/heroes/solvessa/solvessa_defensive_position_gruvik_handler.h"
#include "game/effects/heroes/solvessa/solvessa_loyal_bodyguard_handler.h"
#include "game/effects/heroes/solvessa/solvessa_ultimate_handler.h"
#include "game/effects/heroes/sylvath/sylvath_battle_focus_handler.h"
#include "game/effects/heroes/sylvath/sylvath_battle_rage_handler.h"
#include "game/effects/heroes/sylvath/sylvath_fierce_protector_handler.h"
#include "game/effects/heroes/sylvath/sylvath_lingering_anger_handler.h"
#include "game/effects/heroes/sylvath/sylvath_persistent_focus_handler.h"
#include "game/effects/heroes/sylvath/sylvath_tangling_scimitar.h"
#include "game/effects/heroes/tamsivale/tamsivale_bimmeli_mask_handler.h"
#include "game/effects/heroes/tarvu/tarvu_healing_nuvv_handler.h"
#include "game/effects/heroes/tarvu/tarvu_steelbones_handler.h"
#include "game/effects/heroes/tarvu/tarvu_unnatural_haste_handler.h"
#include "game/effects/heroes/tavimelle/tavimelle_impressive_bladework_handler.h"
#include "game/effects/heroes/tazrani/tazrani_battle_master_handler.h"
#include "game/effects/heroes/tazrani/tazrani_demon_sickness_handler.h"
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"
#include "game/effects/heroes/tazrani/tazrani_leadership_summit_handler.h"
#include "game/effects/heroes/tekvar/tekvar_piercing_bolts_handler.h"
#include "game/effects/heroes/tekvar/tekvar_tikkor_core_toolbox_handler.h"
#include "game/effects/heroes/teodrin/teodrin_arcane_chromat_acid_handler.h"
#include "game/effects/heroes/teodrin/teodrin_arcane_chromat_cold_handler.h"
#include "game/effects/heroes/teodrin/teodrin_chromat_handler.h"
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"
#include "game/effects/heroes/teodrin/teodrin_lingering_chill_handler.h"
#include "game/effects/heroes/teodrin/teodrin_quessan_synergy_handler.h"
#include "game/effects/heroes/teshka/teshka_clone_handler.h"
#include "game/effects/heroes/teshka/teshka_zombie_bodyguards_handler.h"
#include "game/effects/heroes/thosk/thosk_hype_handler.h"
#include "game/effects/heroes/thyvarn/thyvarn_cause_for_celebration_handler.h"
#include "game/effects/heroes/tobrand/tobrand_attack_controller_handler.h"
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"
#include "game/effects/heroes/torskald/torskald_gharmundel_stack_handler.h"
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"
#include "game/effects/heroes/tovra/tovra_blotch_of_blue.h"
#include "game/effects/heroes/tovra/tovra_paint_them_red_handler.h"
#include "game/effects/heroes/tovra/tovra_paint_them_red_handler_v2.h"
#include "game/effects/heroes/tovra/tovra_splash_of_yellow.h"
#include "game/effects/heroes/tovra/tovra_stroke_of_green.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler_v2.h"
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"
#include "game/effects/heroes/tressal/tressal_attack_controller_handler.h"
#include "game/effects/heroes/tressal/tressal_polymorph_handler.h"
#include "game/effects/heroes/tressal/tressal_stoneskin_handler.h"
#include "game/effects/heroes/trevask/trevask_drakewarden_handler.h"
#include "game/effects/heroes/trevask/trevask_emboldened_debuff_handler.h"
#include "game/effects/heroes/tselvanyth/tselvanyth_pre_attack_handler.h"
#include "game/effects/heroes/tselvanyth/tselvanyth_stalking_handler.h"
#include "game/effects/heroes/tulvo/tulvo_gharmundel_stack_handler.h"
#include "game/effects/heroes/tulvo/tulvo_healing_handler.h"
#include "game/effects/heroes/tumbek/tumbek_lifelong_enemies_handler.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/heroes/tuppard/tuppard_attack_controller_handler.h"
#include "game/effects/heroes/tuppard/tuppard_butter_finger_bombs_handler.h"
#include "game/effects/heroes/tuppard/tuppard_friendly_protection_handler.h"
#include "game/effects/heroes/tuppard/tuppard_lay_on_hands_handler.h"
#include "game/effects/heroes/tuppard/tuppard_smoky_bombs_handler.h"
#include "game/effects/heroes/varrathon/varrathon_adaptable_handler.h"
#include "game/effects/heroes/varrathon/varrathon_minion_meets_master_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_target_alive_buff_handler.h"
#include "game/effects/heroes/varrathon/varrathon_repeated_imitation_handler.h"
#include "game/effects/heroes/varrathon/varrathon_weak_spot_handler.h"
#include "game/effects/heroes/vashkul/vashkul_zealot_handler.h"
#include "game/effects/heroes/vassilora/vassilora_threat_tracking_handler.h"
#include "game/effects/heroes/vassilora/vassilora_training_montage_handler.h"
#include "game/effects/heroes/velmira/velmira_portent_handler.h"
#include "game/effects/heroes/velmira/velmira_ye_be_judged_handler.h"
#include "game/effects/heroes/velthorna/velthorna_immunity_handler.h"
#include "game/effects/heroes/velthorna/velthorna_invoke_duplicity_handler.h"
#include "game/effects/heroes/velthorna/velthorna_thulvarance_stack_handler.h"
#include "game/effects/heroes/vespith/vespith_handler.h"
#include "game/effects/heroes/vessik/vessik_weakness_handler.h"
#include "game/effects/heroes/voddek/voddek_plague_handler.h"
#include "game/effects/heroes/volsarin/volsarin_practice_makes_perfect_handler_v2.h"
#include "game/effects/heroes/vorrissa/vorrissa_infernal_engine_handler.h"
#include "game/effects/heroes/vorrissa/vorrissa_rage_handler.h"
#include "game/effects/heroes/vorrissa/vorrissa_soul_coin_handler.h"
#include "game/effects/heroes/vorrissa/vorrissa_thulvarance_stack_handler.h"
#include "game/effects/heroes/vorthane/vorthane_grevaunt_resurrection_handler.h"
#include "game/effects/heroes/vorthane/vorthane_slayer_form_handler.h"
#include "game/effects/heroes/vorthane/vorthane_thulvarance_stack_handler.h"
#include "game/effects/heroes/vorzak/vorzak_railroad_handler.h"
#include "game/effects/heroes/vorzak/vorzak_rise_my_minions_handler.h"
#include "game/effects/heroes/voshkai/voshkai_moon_collector_handler.h"
#include "game/effects/heroes/voshkai/voshkai_star_collector_handler.h"
#include "game/effects/heroes/voshkai/voshkai_starry_form_handler.h"
#include "game/effects/heroes/voshkai/voshkai_stellar_nursery_handler.h"
#include "game/effects/heroes/vosmari/vosmari_hordes_person_handler.h"
#include "game/effects/heroes/vostrag/vostrag_aura_of_vitality_handler.h"
#include "game/effects/heroes/vyndra/vyndra_flaming_wings_handler.h"
#include "game/effects/heroes/wexo/wexo_starfarers_spyglass_handler.h"
#include "game/effects/heroes/wezzo/wezzo_offshore_accounting_handler.h"
#include "game/effects/heroes/wizzik/wizzik_spirit_handler.h"
#include "game/effects/heroes/wizzik/wizzik_spirit_handler_v2.h"
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler.h"
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler_v2.h"
#include "game/effects/heroes/yembra/yembra_ultimate_handler.h"
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/heroes/ysvel/ysvel_quessan_synergy_handler.h"
#include "game/effects/heroes/ysvel/ysvel_raging_storm_handler.h"
#include "game/effects/heroes/ysvel/ysvel_shielding_storm_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_aura_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_aura_v2_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_soul_handler.h"
#include "game/effects/heroes/zelka/zelka_crew_handler.h"
#include "game/effects/heroes/zelka/zelka_curiosity_handler.h"
#include "game/effects/heroes/zelka/zelka_curiosity_v2_handler.h"
#include "game/effects/heroes/zelka/zelka_discovery_handler.h"
#include "game/effects/heroes/zelka/zelka_failsafe_handler.h"
#include "game/effects/heroes/zelka/zelka_failsafe_v2_handler.h"
#include "game/effects/heroes/zelka/zelka_quessan_synergy_handler.h"
#include "game/effects/heroes/zerevos/zerevos_attack_debuff_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_faithful_friends_underlay_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_find_a_feast_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_rage_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_rising_fury_handler.h"
#include "game/effects/heroes/zhessil/zhessil_aberration_hunter_spawn_handler.h"
#include "game/effects/heroes/zhessil/zhessil_battle_master_handler.h"
#include "game/effects/heroes/zhessil/zhessil_straight_to_the_point_handler.h"
#include "game/effects/heroes/zhessil/zhessil_thulvarance_stack_handler.h"
#include "game/effects/heroes/zolgrath/zolgrath_drawn_to_power_handler.h"
#include "game/effects/heroes/zolgrath/zolgrath_flame_tongue_sword_handler.h"
#include "game/effects/heroes/zulemi/zulemi_attack_controller_handler.h"
#include "game/effects/heroes/zulemi/zulemi_to_amuse_or_avenge_handler.h"
#include "game/effects/heroes/zwikka/zwikka_quessan_synergy_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/active/gradient_darkness_overlay_effect.h"

namespace game
{

using Row = ActiveEffectKeyHandlerTable::Row;

namespace
{

// Guards the weather_percent_damage_per_second row. The target must be a formation slot and the
// data must have a weather entry. Only the presence of that entry counts; which weather it names
// is not looked at here, so an entry with an unexpected value still passes.
bool IsSlotInWeather(const EffectKey& key)
{
    // The class name is spelled out because this is a free function. Inside Rows, a member of the
    // class, the same check is written as plain OnSlot. For the same reason OnSlot must stay
    // accessible from outside the class.
    return ActiveEffectKeyHandlerTable::OnSlot(key) && key.Data().Has("weather"_sym);
}

// Guards the grant_max_hp_per_hit_temporary_hp row. Among other things, the data must hold all of
// time_limit, per_hit and per_kill, and the source of the key must be a HeroAttackInstance. If one
// of the three entries is missing, say per_kill, the result is false even with the other two set.
// An entry that is there with a value of zero still counts, since values are not read.
bool IsOfAttackOnSlot(const EffectKey& key)
{
    // The tests run from left to right and stop at the first failure, so the source is examined
    // only once everything before it has passed.
    return ActiveEffectKeyHandlerTable::OnSlot(key) && ActiveEffectKeyHandlerTable::OnHero(key)
        && key.Data().Has("time_limit"_sym) && key.Data().Has("per_hit"_sym) && key.Data().Has("per_kill"_sym)
        && OstvarsObjects::IsThis<HeroAttackInstance>(key.Source());
}

// Guards the attacking_companion row. A slot as target is not enough: the attack_id in the data
// must also lead to an attack definition in the game data set, so a key whose id has no definition
// fails here. This is stricter than the Has checks of the neighbouring conditions, which would let
// a wrong id through.
bool KnowsAttackOnSlot(const EffectKey& key)
{
    // The lookup runs only for slots, since && stops at a false OnSlot. Its result serves as a
    // truth value and is then dropped: the definition is not handed on, so a handler that needs it
    // has to look it up for itself.
    return ActiveEffectKeyHandlerTable::OnSlot(key)
        && OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(key.Data(), "attack_id"_sym));
}

// Looks at the source of the key, where OnHero looks at its target. The rows
// revive_with_health_effect and revive_with_health_transfer use it, so what counts for them is
// that the source is a hero. The target may be of any kind as far as this condition goes, and a
// handler that needs a certain target must test that itself.
bool IsFromHero(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Hero>(key.Source());
}

// Ties the luck_of_hobvessa row to a single hero definition, where OnHero would accept any hero.
// The decision rests on the target of the key; who the source is plays no part.
bool IsOnLindrow(const EffectKey& key)
{
    // Compared with the ID of the hero's definition, not with a slot or a place in a list: a
    // target whose definition has ID 63 passes, one with 64 fails. If that ID changed in the game
    // data, this number would have to follow, or the row would stop matching its hero.
    constexpr std::int32_t lindrow = 63;
    // A cast in place of the IsThis test used by the other target checks, because the hero itself
    // is needed for its definition on the next line.
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
    // The pointer is tested first, so Def() is never called through null. A target that is not a
    // hero simply gives false.
    return hero && hero->Def().ID == lindrow;
}

// Guards the buff_effects_from_upgrade_fa row, for keys that target a hero and have an upgrade_id
// in their data. The id is not checked against any definition, unlike the attack_id in
// KnowsAttackOnSlot, so a key with an unknown upgrade still passes and its handler has to cope
// with that.
bool IsOfUpgradeOnHero(const EffectKey& key)
{
    return ActiveEffectKeyHandlerTable::OnHero(key) && key.Data().Has("upgrade_id"_sym);
}

// Shared by the two indicator conditions below, so that the speed indicator and the attacks
// remaining indicator accept the same kinds of target. Widening or narrowing it changes both of
// them at once, and with them three rows in two tables.
bool IsOnHeroOrSlot(const EffectKey& key)
{
    // Either kind of target is enough, in contrast to the conditions that join their tests with
    // &&. For a hero the slot test is not run at all.
    return ActiveEffectKeyHandlerTable::OnHero(key) || ActiveEffectKeyHandlerTable::OnSlot(key);
}

// Shared by both hero_dps_increase rows, the base_plus and the mult one. A key of either name
// passes only if its data has active_graphic_id, so that entry works as the switch for the
// indicator. Its value is not read here, and a key without it fails whatever its target is.
bool ShowsSpeedDifference(const EffectKey& key)
{
    // The data is asked before the target, so the type tests run only for keys that carry a
    // graphic. Both calls just inspect the key, so the order affects the work done and not the
    // answer.
    return key.Data().Has("active_graphic_id"_sym) && IsOnHeroOrSlot(key);
}

// Guards the attacks_remaining_graphic_id row in RowsForData, yet asks for a different entry from
// the one the row is named after. A key with attacks_remaining_graphic_id but no attacks_remaining
// fails here. With attacks_remaining present, the target must still be a hero or a slot.
bool ShowsAttacksLeft(const EffectKey& key)
{
    // Has is about presence, so an attacks_remaining of 0 still passes; whether anything is left
    // to count does not matter at this point.
    return key.Data().Has("attacks_remaining"_sym) && IsOnHeroOrSlot(key);
}

// Guards the multiplier_over_time row. Unlike the Has checks above, it reads the value of the
// entry, so a multiplier_over_time that is present but false fails. The handler of the parent
// effect key must also be without stacks: a key that has them is turned down even when the flag is
// true.
bool GrowsOverTime(const EffectKey& key)
{
    // The parent handler is asked for only after the flag has read true, so other keys never get
    // that far. Stacks() is used as a truth value for whether a stacks object exists, not for how
    // many stacks it holds: an object with a count of 0 still makes the result false.
    return SafeRead::Bool(key.Data(), "multiplier_over_time"_sym) && !key.ParentEffectKeyHandler().Stacks();
}

}

// Gives the main table, the one that Find and KeyOf search. The span points into a vector that
// lives until the program ends, so callers may keep it, and pointers to its rows, for as long as
// they run. The elements are const, so a row cannot be changed through it. To add a handler,
// include its header above and add a row here; Find builds its index from this table and needs no
// change of its own.
std::span<const Row> ActiveEffectKeyHandlerTable::Rows()
{
    // Rows are filled by position: symbol, maker, keeper, condition. A row with a condition must
    // therefore also state its keeper, as in Keeper::Key, HasOwner; one that stops earlier takes
    // the defaults of Row. A symbol need not resemble its class: create_echo makes
    // ObrixEchoHandler and draconic_plague makes VoddekPlagueHandler, so renaming a symbol to fit
    // a class would change which keys are found. Symbols must be unique, since the index in Find
    // holds one row for each. Makers may repeat, as for jolly_ship and war_machine. A v2 symbol is
    // a row of its own, and its keeper may differ from the older one's.
    static const std::vector<Row> rows{
        {"a_lesson_in_classes"_sym, Make<ALessonInClassesHandler>},
        {"adaptive_support"_sym, Make<OsselAdaptiveSupportHandler>},
        {"add_damage_over_time"_sym, Make<AttackDOTHandler>, Keeper::Key, HasOwner},
        {"animation_synced_overlay"_sym, Make<AnimationSyncedOverlayHandler>},
        {"appear_dead"_sym, Make<AppearDeadHandler>},
        {"apply_effect_if_not_healed_shielded_for_time"_sym, Make<ApplyEffectIfNotHealedShieldedForTimeHandler>},
        {"apply_effects_at_stacks"_sym, Make<ApplyEffectsAtStacksHandler>},
        {"attack_hits_again"_sym, Make<AttackHitsAgainHandler>, Keeper::Key, OnHero},
        {"attack_landed_frightens_enemy"_sym, Make<AttackStunHandler>, Keeper::Key, HasOwner},
        {"attack_speed_increase_while_monster_active"_sym, Make<AttackSpeedIncreaseWhileMonsterActiveHandler>},
        {"attacking_companion"_sym, Make<AttackingCompanionHandler>, Keeper::Key, KnowsAttackOnSlot},
        {"attacks_ricochet"_sym, Make<AttackRicochetHandler>, Keeper::Key, HasOwner},
        {"base_attack_deal_bonus_damage"_sym, Make<BaseAttackDealBonusDamageHandler>},
        {"basimel_elemental_fire"_sym, Make<BasimelElementalFireHandler>, Keeper::Handler, OnHero},
        {"basimel_healing_flame"_sym, Make<BasimelHealingFlameHandler>, Keeper::Handler, OnHero},
        {"basimel_self_sacrifice"_sym, Make<BasimelSelfSacrificeHandler>, Keeper::Handler, OnHero},
        {"bazzoon_component_scavenger"_sym, Make<BazzoonComponentScavengerHandler>},
        {"bazzoon_hat_of_many_spells"_sym, Make<BazzoonHatOfManySpellsHandler>},
        {"belurzog_drop"_sym, Make<BelurzogDrop>, Keeper::Key, OnHero},
        {"belvan_evasion"_sym, Make<BelvanEvasionHandler>},
        {"belvan_return_to_korvenholt"_sym, Make<BelvanReturnToKorvenholtHandler>},
        {"belvan_smokepowder_bomb"_sym, Make<BelvanSmokepowderBombHandler>},
        {"belvan_smokepowder_bomb_v2"_sym, Make<BelvanSmokepowderBombV2Handler>},
        {"bimmeli_mask"_sym, Make<TamsivaleBimmeliMaskHandler>, Keeper::Handler, OnHero},
        {"block_hero"_sym, Make<BlockHeroHandler>},
        {"blood_drain"_sym, Make<BloodDrainHandler>, Keeper::Handler, OnMonster},
        {"body_snatcher"_sym, Make<BodySnatcherHandler>, Keeper::Key, OnMonster},
        {"brathe_accursed_specter"_sym, Make<BratheAccursedSpecterHandler>},
        {"brathe_cloak_of_flies"_sym, Make<BratheCloakOfFliesHandler>},
        {"brathe_hex_handler"_sym, Make<BratheHexHandler>},
        {"brathe_master_of_hexes"_sym, Make<BratheMasterOfHexesHandler>},
        {"brathe_specter_rush"_sym, Make<BratheSpecterRushHandler>},
        {"bravannick_gain_affiliation"_sym, Make<BravannickHonoraryMemberHandler>},
        {"bravannick_righteous_might"_sym, Make<BravannickRighteousMightHandler>},
        {"broadcast_on_trigger"_sym, Make<BroadcastOnTriggerHandler>},
        {"broadcast_stacks_trigger"_sym, Make<BroadcastStacksTriggerHandler>},
        {"bud_dot"_sym, Make<BUDDotHandler>},
        {"buff_effect_on_target_by_upgrade_id"_sym, Make<BuffEffectOnTargetByUpgradeIdHandler>},
        {"buff_effects_from_upgrade_fa"_sym, Make<PerHeroFABuffHandler>, Keeper::Key, IsOfUpgradeOnHero},
        {"chained_effects"_sym, Make<ChainedEffectsHandler>},
        {"change_upgrade_data"_sym, Make<ChangeUpgradeDataHandler>},
        {"companion_override"_sym, Make<CompanionOverrideHandler>},
        {"contractual_obligations"_sym, Make<RuskelContractualObligationsHandler>, Keeper::Handler, OnHero},
        {"create_echo"_sym, Make<ObrixEchoHandler>},
        {"d_fa1"_sym, Make<DFA1>},
        {"d_fa2"_sym, Make<DFA2>},
        {"d_fa3"_sym, Make<DFA3>},
        {"d_s1"_sym, Make<DS1>},
        {"dakkel_daggers"_sym, Make<DakkelDaggersHandler>},
        {"damage_hero_on_attack"_sym, Make<DamageHeroOnAttackHandler>},
        {"damage_ticker"_sym, Make<DamageTickerHandler>, Keeper::Key},
        {"damage_type_killed_monster_damage_mod"_sym, Make<DamageTypeKilledMonsterDamageModHandler>},
        {"dasku_ultimate"_sym, Make<DaskuUltimateScaleHandler>, Keeper::Handler, OnHero},
        {"davrienne_gharmundel_stacks"_sym, Make<DavrienneGharmundelStackHandler>},
        {"davrienne_grievous_wounds_v2"_sym, Make<DavrienneGrievousWoundsHandler>},
        {"davrienne_mark_for_death_v2"_sym, Make<DavrienneMarkForDeathHandler>},
        {"demon_zapper_companion"_sym, Make<DemonZapperCompanionHandler>},
        {"devrinna_meat_grinder"_sym, Make<DevrinnaMeatGrinderHandler>},
        {"devrinna_punishing_puns"_sym, Make<DevrinnaPunishingPunsHandler>},
        {"devrinna_wild_shape"_sym, Make<DevrinnaWildShapeHandler>},
        {"discordant_melodies"_sym, Make<DiscordantMelodiesHandler>},
        {"dorithe_channel_divinity_controller"_sym, Make<DoritheChannelDivinityControllerHander>},
        {"dorithe_steadfast_might_stacker"_sym, Make<DoritheSteadfastMightStackerHander>},
        {"draconic_plague"_sym, Make<VoddekPlagueHandler>},
        {"drevaskel_jewel_thief"_sym, Make<JewelThiefHandler>, Keeper::Handler, OnHero},
        {"drusemara_assist_the_puppet"_sym, Make<DrusemaraAssistThePuppetHandler>},
        {"drusemara_dispose_of_the_fool"_sym, Make<DrusemaraDisposeOfTheFoolHandler>},
        {"drusemara_inner_circle"_sym, Make<DrusemaraInnerCircleHandler>},
        {"drusemara_search_for_the_crown"_sym, Make<DrusemaraSearchForTheCrownHandler>},
        {"drusemara_wed_then_undead"_sym, Make<DrusemaraWedThenUndeadHandler>},
        {"dulver_potent_poison"_sym, Make<DulverPotentPoisonHandler>},
        {"dulver_tokens_of_the_departed"_sym, Make<DulverTokensOfTheDepartedHandler>},
        {"dulver_ult_spirit_handler"_sym, Make<DulverUltSpiritHandler>},
        {"effect_to_random_monsters"_sym, Make<ApplyEffectToRandomMonsters>, Keeper::Key},
        {"expression_on_trigger"_sym, Make<ExpressionOnTrigger>},
        {"fake_buff_display"_sym, Make<FakeBuffDisplayHandler>},
        {"feluvins_resolve"_sym, Make<FeluvinsResolveHandler>},
        {"feswick_extra_attacks_rebalanced"_sym, Make<FeswickExtraAttacksHandler>},
        {"feswick_multi_attack"_sym, Make<FeswickMultiAttackHandler>, Keeper::Key, OnHero},
        {"fezzork_power_armor"_sym, Make<FezzorkPowerArmorHandler>, Keeper::Handler, OnHero},
        {"fizzet_base_attack_cooldown_override"_sym, Make<FizzetBaseAttackCooldownOverrideHandler>},
        {"force_allow_hero"_sym, Make<ForceAllowValdrunHandler>},
        {"force_allow_hero_by_tag"_sym, Make<ForceAllowValdrunByTagHandler>},
        {"freak_weather_conditions_thunderstorm"_sym, Make<FreakWeatherConditionsThunderstormHandler>},
        {"gaskol_blood_fury_tattoo"_sym, Make<GaskolBloodFuryTattooHandler>},
        {"gaskol_danger_sense"_sym, Make<GaskolDangerSenseHandler>},
        {"gaskol_infectious_fury"_sym, Make<GaskolInfectiousFuryHandler>},
        {"gaskol_shadow_mastiff"_sym, Make<GaskolShadowMastiffHandler>},
        {"gelvanna_blessed_hammer"_sym, Make<GelvannaBlessedHammerHandler>},
        {"gelvanna_even_temper"_sym, Make<GelvannaEvenTemperHandler>},
        {"gelvanna_hammer_time"_sym, Make<GelvannaHammerTimeHandler>},
        {"gelvanna_healing_word"_sym, Make<GelvannaHealingWordHandler>},
        {"gharvo_fighting_spirit_v2"_sym, Make<GharvoFightingSpiritHandler>},
        {"gharvo_group_tactics"_sym, Make<GharvoGroupTacticsHandler>},
        {"gharvo_lizardfolk_tactics"_sym, Make<GharvoLizardfolkTacticsHandler>, Keeper::Key},
        {"gharvo_lizardfolk_tactics_v2"_sym, Make<GharvoLizardfolkTacticsHandlerV2>},
        {"gharvo_resurrection"_sym, Make<GharvoResurrectionHandler>, Keeper::Key},
        {"gharvo_strength_before_death"_sym, Make<GharvoStrengthBeforeDeathHandler>},
        {"giant_crane"_sym, Make<GiantCraneHandler>},
        {"gorrick_a_marrowpint_puzzle"_sym, Make<GorrickAMarrowpintPuzzleHandler>},
        {"gorrick_a_vizerered_puzzle"_sym, Make<GorrickAMarrowpintPuzzleHandler>},
        {"gorrick_battlerager"_sym, Make<GorrickBattleragerHandler>},
        {"gorrick_bleed_crit"_sym, Make<GorrickBleedCritHandler>},
        {"gorrick_bleed_crit_spec"_sym, Make<GorrickBleedCritSpecHandler>},
        {"gorrick_bleed_dot"_sym, Make<GorrickBleedDotHandler>},
        {"gorrick_gharmundel_stacks"_sym, Make<GorrickGharmundelStackHandler>},
        {"gradient_darkness_overlay"_sym, Make<GradientDarknessOverlayEffect>},
        {"grant_max_hp_per_hit_temporary_hp"_sym, Make<TimedTemporaryHPEffectHandler>, Keeper::Key, IsOfAttackOnSlot},
        {"grant_temporary_hp_with_cooldown"_sym, Make<TemporaryHPWithCooldownHandler>, Keeper::Key, HasOwner},
        {"gruvik_boastful"_sym, Make<GruvikBoastfulHandler>},
        {"gruvlow"_sym, Make<GruvlowHandler>, Keeper::Key},
        {"gt_6b_chest_riddle_handler"_sym, Make<GT6BChestRiddleHandler>},
        {"haldrok_gharmundel_stacks"_sym, Make<HaldrokGharmundelStackHandler>},
        {"hazzleby_cosigners"_sym, Make<CosignersHandler>, Keeper::Key},
        {"hazzleby_jobs_done"_sym, Make<HazzlebyJobsDoneHandler>, Keeper::Key},
        {"hero_dps_increase_base_plus_attack_speed_diff"_sym, Make<AttacksSpeedDiffIndicator>, Keeper::Key,
            ShowsSpeedDifference},
        {"hero_dps_increase_mult_attack_speed_diff"_sym, Make<AttacksSpeedDiffIndicator>, Keeper::Key,
            ShowsSpeedDifference},
        {"hero_under_attack_effect_toggle_handler"_sym, Make<HeroUnderAttackEffectToggleHandler>},
        {"immolation"_sym, Make<ImmolationHandler>},
        {"in_the_grip_of_morvek_rex"_sym, Make<QuivanInTheGripOfMorvekRexHandler>},
        {"jeweled_power"_sym, Make<SevrithJeweledPowerHandler>},
        {"jolly_ship"_sym, Make<WarMachineHandler>},
        {"kelvareth_the_ultimate_outflake"_sym, Make<KelvarethTheUltimateOutflankHandler>},
        {"kelvareth_thulvarance_stacks"_sym, Make<KelvarethThulvaranceStackHandler>},
        {"kesperah_ultimate"_sym, Make<KesperahUltimateHandler>, Keeper::Handler, OnHero},
        {"ki_points"_sym, Make<KiPointsHandler>},
        {"kill_target_hero"_sym, Make<KillTargetHeroHandler>},
        {"kitty_zerg_rush"_sym, Make<KittyZergRushHandler>},
        {"kivessa_divine_sense"_sym, Make<KivessaDivineSenseHandler>},
        {"kivessa_last_resort"_sym, Make<KivessaLastResortHandler>},
        {"kivessa_mithral_skin"_sym, Make<KivessaMithralSkinHandler>, Keeper::Handler, OnHero},
        {"kivessa_reflective_shield"_sym, Make<KivessaReflectiveShieldHandler>, Keeper::Handler, OnHero},
        {"kivessa_relentless_avenger"_sym, Make<KivessaRelentlessAvengerHandler>, Keeper::Handler, OnHero},
        {"kivessa_shield_of_psychomancy"_sym, Make<KivessaShieldOfPsychomancyHandler>, Keeper::Handler, OnHero},
        {"kivessa_shield_of_psychomancy_v2"_sym, Make<KivessaShieldOfPsychomancyHandlerV2>},
        {"kivessa_thunderous_smite"_sym, Make<KivessaThunderousSmiteHandler>, Keeper::Handler, OnHero},
        {"kivessa_vow_of_vengeance"_sym, Make<KivessaVowOfVengeanceHandler>, Keeper::Handler, OnHero},
        {"kivessa_wall_stance"_sym, Make<KivessaWallStanceHandler>},
        {"kruv_imprisonment"_sym, Make<KruvImprisonmentHandler>},
        {"lioma_echoes_of_morivex"_sym, Make<LiomaEchoesOfMorivexHandler>, Keeper::Handler, OnHero},
        {"long_rest"_sym, Make<LongRestHandler>},
        {"luck_of_hobvessa"_sym, Make<LuckOfHobvessaHandler>, Keeper::Handler, IsOnLindrow},
        {"malvisse_animate_dead"_sym, Make<MalvisseAnimateDeadHandler>},
        {"malvisse_yesterdays_undead"_sym, Make<MalvisseYesterdaysUndeadHandler>},
        {"malvisse_yesterdays_undead_debuff"_sym, Make<MalvisseYesterdaysUndeadDebuffHandler>},
        {"marveth_spell_bombardment"_sym, Make<MarvethSpellBombardmentHandler>},
        {"marveth_ultimate_effect"_sym, Make<MarvethUltimateHandler>, Keeper::Handler, OnHero},
        {"mavrel_gharmundel_stacks"_sym, Make<MavrelGharmundelStackHandler>},
        {"mavrel_hoskarvel_cooldown"_sym, Make<HoskarvelCooldownHandler>, Keeper::Key},
        {"mendoral_grease"_sym, Make<MendoralGreaseHandler>},
        {"merovin_rapid_fire_desc_handler"_sym, Make<MerovinRapidFireDescriptionHandler>},
        {"merovin_storm_sorcerer_underlay"_sym, Make<MerovinStormSorcererHandler>},
        {"merovin_surprise_mood_angry"_sym, Make<MerovinSurpriseMoodAngryHandler>},
        {"merovin_weather_stacks_handler"_sym, Make<MerovinWeatherStacksHandler>},
        {"mhurradins_will"_sym, Make<MhurradinsWillHandler>},
        {"mirror_image"_sym, Make<MirrorImageHandler>},
        {"monster_bud_damage"_sym, Make<MonsterAdditionalBUDDamageHandler>},
        {"monster_invulnerable_until_condition_met"_sym, Make<MonsterInvulnerableUntilConditionMet>},
        {"murrabu_a_grave_situation"_sym, Make<MurrabuAGraveSituationHandler>},
        {"murrabu_a_life_well_lived"_sym, Make<MurrabuALifeWellLivedHandler>},
        {"murrabu_dont_croak"_sym, Make<MurrabuDontCroakHandler>},
        {"murrabu_resilient_spirit"_sym, Make<MurrabuResilientSpiritHandler>},
        {"murrabu_soul_gatherer"_sym, Make<MurrabuSoulGathererHandler>},
        {"murrabu_spirit_carries_on"_sym, Make<MurrabuSpiritCarriesOnHandler>},
        {"murrabu_version_number"_sym, Make<MurrabuVersionNumberHandler>},
        {"nuvrel_wild_shape_respec_watcher"_sym, Make<NuvrelWildShapeReSpecWatcher>},
        {"obrix_quessan_synergy"_sym, Make<ObrixQuessanSynergyHandler>},
        {"obuna_celestial_puzzle"_sym, Make<ObunaCelestialPuzzleHandler>},
        {"olvard_olvantine_orb"_sym, Make<OlvardOlvantineOrbHandler>},
        {"olvard_thulvarance_stacks"_sym, Make<OlvardThulvaranceStackHandler>},
        {"ombrel_death_ward"_sym, Make<OmbrelDeathWardHandler>},
        {"ombrel_ultimate"_sym, Make<OmbrelUltimateHandler>, Keeper::Handler, OnHero},
        {"ombrisca_spore"_sym, Make<OmbriscaSporeHandler>},
        {"one_hero_is_many_heroes"_sym, Make<OneHeroIsManyHeroesHandler>},
        {"ophri_coin_cascade"_sym, Make<OphriCoinCascadeHandler>},
        {"ophri_eldritch_entourage"_sym, Make<OphriEldritchEntourageHandler>},
        {"ophri_engulfing_flames"_sym, Make<OphriEngulfingFlamesHandler>},
        {"ophri_feeling_blue"_sym, Make<OphriFeelingBlueHandler>},
        {"ophri_friendly_fire"_sym, Make<OphriFriendlyFireHandler>},
        {"ophri_potted_punch"_sym, Make<OphriPottedPunchHandler>},
        {"ophri_shockwave"_sym, Make<OphriShockwaveHandler>},
        {"ophri_wild_magic_surge"_sym, Make<OphriWildMagicSurgeHandler>},
        {"orders_demand"_sym, Make<OrdersDemandHandler>},
        {"orders_demand_v2"_sym, Make<SabraelOrdersDemandHandlerV2>},
        {"orzenna_take_flight"_sym, Make<OrzennaTakeFlightHandler>, Keeper::Key},
        {"orzevane_multi_attack"_sym, Make<OrzevaneMultiAttackHandler>, Keeper::Key, OnHero},
        {"oshvel_fa1"_sym, Make<OshvelFA1Handler>},
        {"oskava_spiritual_weapon"_sym, Make<OskavaSpiritualWeaponHandler>, Keeper::Key, OnSlot},
        {"oskava_war_healing"_sym, Make<OskavaWarHealingHandler>},
        {"ossel_meteors"_sym, Make<OsselMeteorHandlerV2>},
        {"ossel_righteous_determination"_sym, Make<OsselRighteousDeterminationHandler>},
        {"paid_up_front_gold_reduce"_sym, Make<PaidUpFrontHandler>},
        {"pazzu_perfect_self"_sym, Make<PazzuPerfectSelfHandler>},
        {"pazzu_stunning_strike"_sym, Make<PazzuStunningStrikeHandler>},
        {"pazzu_ultimate_handler"_sym, Make<PazzuUltimateAttackHandler>},
        {"pesk_selvhara"_sym, Make<PeskSelvharaHandler>},
        {"pesk_thulvarance_stacks"_sym, Make<PeskThulvaranceStackHandler>},
        {"pobbin_magical_mystery_tour"_sym, Make<PobbinMagicalMysteryTourHandler>},
        {"pobbin_ult_handler"_sym, Make<PobbinUltimateHandler>},
        {"pobbin_wand_of_wonder"_sym, Make<PobbinWandOfWonderHandler>},
        {"quenira_graphic_state"_sym, Make<QueniraGraphicStateHander>},
        {"quenira_never_completely_armless"_sym, Make<QueniraNeverCompletelyArmlessHander>},
        {"quenira_ult_state"_sym, Make<QueniraUltStateHander>},
        {"quinnavel_plateaus_of_pellowbrim"_sym, Make<QuinnavelPlateausOfPellowbrimHandler>},
        {"quinnavel_ult_effects"_sym, Make<QuinnavelUltEffectsHandler>},
        {"quomp_wagon"_sym, Make<QuompWagonHandler>},
        {"quorance_reboot_expert"_sym, Make<QuoranceRebootExpertHandler>},
        {"raro_state"_sym, Make<QuisselmarTarselStateHandler>},
        {"replace_upgrade"_sym, Make<ReplaceUpgradeHandler>},
        {"replaceable_effect"_sym, Make<ReplaceableEffectHandler>},
        {"revive_with_health_effect"_sym, Make<ReviveWithEffectHandler>, Keeper::Handler, IsFromHero},
        {"revive_with_health_transfer"_sym, Make<ReviveWithHealthTransferHandler>, Keeper::Handler, IsFromHero},
        {"rexa_im_to_old_for_this"_sym, Make<RexaImToOldForThisHandler>},
        {"rexa_im_too_old_for_this_v2"_sym, Make<RexaImTooOldForThisHandlerV2>},
        {"rosmerina_quabrek"_sym, Make<RosmerinaQuabrekHandler>},
        {"rosmerina_socialite"_sym, Make<RosmerinaSocialiteHandler>},
        {"ruby_invigoration"_sym, Make<RubyInvigorationHandler>},
        {"ruskel_adventuring_capital"_sym, Make<RuskelAdventuringCapitalHandler>},
        {"ruvvo_warlock_pack"_sym, Make<RuvvoWarlockPactHandler>},
        {"sabrael_march_of_the_rakshasa"_sym, Make<SabraelMarchOfTheRakshasaHandler>},
        {"sabrael_march_of_the_rakshasa_debuff"_sym, Make<SabraelMarchOfTheRakshasaDebuffHandler>},
        {"sevrith_extra_attack"_sym, Make<SevrithExtraAttackHandler>},
        {"sevrith_ult_handler_v2"_sym, Make<SevrithUltHandlerV2>},
        {"shirvain_double_tap"_sym, Make<ShirvainDoubleTapHandler>},
        {"shorvick_armor_ablation"_sym, Make<ShorvickArmorAblationHandler>},
        {"shorvick_stun_helper"_sym, Make<ShorvickStunHelperHandler>},
        {"single_hit_attacks_again"_sym, Make<AttackHitsAgainHandler>, Keeper::Key, OnHero},
        {"skelv_attack"_sym, Make<SkelvAttackHandler>},
        {"skelv_one_gold_piece"_sym, Make<SkelvOneGoldPieceHandler>},
        {"skivvern_stun"_sym, Make<SkivvernStunHandler>},
        {"skovval_did_we_say_humans_spec_post_apply_info"_sym, Make<SkovvalDidWeSayHumansSpecPostApplyInfoHandler>},
        {"skovval_teamwork"_sym, Make<SkovvalTeamworkHandler>, Keeper::Handler, OnHero},
        {"sodrek_gruff"_sym, Make<SodrekGruffHandler>, Keeper::Handler, OnHero},
        {"sodrek_grumpy"_sym, Make<SodrekGrumpyHandler>, Keeper::Handler, OnHero},
        {"sodrek_velkhassian"_sym, Make<SodrekVelkhassianHandler>, Keeper::Handler, OnHero},
        {"solvessa_defensive_position_gruvik"_sym, Make<SolvessaDefensivePositionGruvikHandler>},
        {"solvessa_loyal_bodyguard"_sym, Make<SolvessaLoyalBodyguardHandler>},
        {"solvessa_ultimate_handler"_sym, Make<SolvessaUltimateHandler>},
        {"spawn_additional_monsters"_sym, Make<SpawnAdditionalMonstersHandler>},
        {"spawn_special_monster"_sym, Make<SpawnSpecialMonsterHandler>},
        {"speedy_supplement"_sym, Make<OsselSpeedySupplimentHandler>},
        {"spikey_effect"_sym, Make<HobbelgrundsSpikeyHandler>},
        {"spikey_overlay"_sym, Make<HobbelgrundsSpikeyOverlay>},
        {"spread_effect"_sym, Make<SpreadEffectHandler>},
        {"stacks_data_binder"_sym, Make<StacksDataBinderHandler>},
        {"stacks_data_binder_safe"_sym, Make<StacksDataBinderHandlerSafe>},
        {"stacks_max_stack_expr"_sym, Make<StacksMaxStackExprHandler>},
        {"stun_does_cooldown_and_damage_mult"_sym, Make<StunDoesCooldownAndBuffHandler>, Keeper::Key, OnHero},
        {"stun_random_valdrun"_sym, Make<StunRandomValdrunHandler>},
        {"sylvath_battle_focus"_sym, Make<SylvathBattleFocusHandler>},
        {"sylvath_battle_rage"_sym, Make<SylvathBattleRageHandler>},
        {"sylvath_fierce_protector"_sym, Make<SylvathFierceProtectorHandler>},
        {"sylvath_lingering_anger"_sym, Make<SylvathLingeringAngerHandler>},
        {"sylvath_persistent_focus"_sym, Make<SylvathPersistentFocusHandler>},
        {"sylvath_tangling_scimitar"_sym, Make<SylvathTanglingScimitar>},
        {"tanks_a_lot_dot"_sym, Make<TanksALotHandler>},
        {"tarsel_state"_sym, Make<QuisselmarTarselStateHandler>},
        {"tarvu_healing_nuvv"_sym, Make<TarvuHealingNuvvHandler>},
        {"tarvu_steelbones"_sym, Make<TarvuSteelbonesHandler>},
        {"tarvu_unnatural_haste"_sym, Make<TarvuUnnaturalHasteHandler>},
        {"taunt"_sym, Make<TauntHandler>},
        {"tavimelle_impressive_bladework"_sym, Make<TavimelleImpressiveBladeworkHandler>},
        {"tazrani_battlemaster"_sym, Make<TazraniBattleMasterHandler>},
        {"tazrani_demon_sickness"_sym, Make<TazraniDemonSicknessHandler>},
        {"tazrani_imps"_sym, Make<TazraniImpHandler>},
        {"tazrani_leadership_summit"_sym, Make<TazraniLeadershipSummitHandler>},
        {"tekvar_piercing_bolts"_sym, Make<TekvarPiercingBoltsHandler>},
        {"tekvar_tikkor_xp_buff"_sym, Make<TekvarTikkorCoreToolboxHandler>},
        {"teodrin_arcane_chromat_acid"_sym, Make<TeodrinArcaneChromatAcidHandler>},
        {"teodrin_arcane_chromat_cold"_sym, Make<TeodrinArcaneChromatColdHandler>},
        {"teodrin_chromat"_sym, Make<TeodrinChromatHandler>, Keeper::Handler, OnHero},
        {"teodrin_elemental_adept"_sym, Make<TeodrinElementalAdeptHandler>},
        {"teodrin_lingering_chill"_sym, Make<TeodrinLingeringChillHandler>},
        {"teodrin_quessan_synergy_stacks"_sym, Make<TeodrinQuessanSynergyHandler>},
        {"teshka_clone"_sym, Make<TeshkaCloneHandler>},
        {"teshka_zombie_bodyguards"_sym, Make<TeshkaZombieBodyguardsHandler>},
        {"thosk_hype_handler"_sym, Make<ThoskHypeHandler>},
        {"thyvarn_celebration"_sym, Make<ThyvarnCauseForCelebrationHandler>, Keeper::Handler, OnHero},
        {"time_scale_when_not_attacked"_sym, Make<TimeScaleWhenNotAttackedHandler>},
        {"tobrand_attack_controller"_sym, Make<TobrandAttackControllerHandler>},
        {"tobrand_howl_at_the_moon"_sym, Make<TobrandHowlAtTheMoonHandler>},
        {"torskald_gharmundel_stacks"_sym, Make<TorskaldGharmundelStackHandler>},
        {"torvika_arrows"_sym, Make<TorvikaExplosiveArrowHandler>},
        {"torvika_explosive_arrow_v2"_sym, Make<TorvikaExplosiveArrowHandlerV2>},
        {"tovra_blotch_of_blue"_sym, Make<TovraBlotchOfBlue>},
        {"tovra_paint_them_red"_sym, Make<TovraPaintThemRedHandler>},
        {"tovra_paint_them_red_v2"_sym, Make<TovraPaintThemRedHandlerV2>},
        {"tovra_splash_of_yellow"_sym, Make<TovraSplashOfYellow>},
        {"tovra_stroke_of_green"_sym, Make<TovraStrokeOfGreen>},
        {"tovra_way_of_the_brush"_sym, Make<TovraWayOfTheBrushHandler>},
        {"tovra_way_of_the_brush_v2"_sym, Make<TovraWayOfTheBrushHandlerV2>},
        {"trabaskin_bounty_hunter"_sym, Make<TrabaskinBountyHunterHandler>},
        {"transform_while_attacked"_sym, Make<TransformWhileAttackedHandler>},
        {"tressal_attack_controller"_sym, Make<TressalAttackControllerHandler>},
        {"tressal_polymorph"_sym, Make<TressalPolymorphHandler>},
        {"tressal_stoneskin"_sym, Make<TressalStoneskinHandler>},
        {"trevask_drakewarden"_sym, Make<TrevaskDrakewardenHandler>},
        {"trevask_emboldened_debuff"_sym, Make<TrevaskEmboldenedDebuffHandler>},
        {"tselvanyth_pre_attack"_sym, Make<TselvanythPreAttackHandler>, Keeper::Key},
        {"tselvanyth_stalking"_sym, Make<TselvanythStalkingHandler>, Keeper::Key, HasOwner},
        {"tulvo_gharmundel_stacks"_sym, Make<TulvoGharmundelStackHandler>},
        {"tulvo_healing"_sym, Make<TulvoHealingHandler>},
        {"tumbek_lifelong_enemies"_sym, Make<TumbekLifelongEnemiesHandler>},
        {"tuppard_atonement_for_the_past"_sym, Make<TuppardAtonementForThePastHandler>},
        {"tuppard_attack_controller"_sym, Make<TuppardAttackControllerHandler>},
        {"tuppard_butter_finger_bombs"_sym, Make<TuppardButterFingerBombsHandler>},
        {"tuppard_friendly_protection"_sym, Make<TuppardFriendlyProtectionHandler>},
        {"tuppard_lay_on_hands"_sym, Make<TuppardLayOnHandsHandler>},
        {"tuppard_smoky_bombs"_sym, Make<TuppardSmokyBombsHandler>},
        {"unflinching_hatred_v2"_sym, Make<SabraelUnflinchingHatredHandler>},
        {"update_stat_from_broadcast"_sym, Make<UpdateStatFromBroadcastHandler>},
        {"valdrun_of_fessali_owner"_sym, Make<RuskelValdrunOfFessaliHandler>, Keeper::Handler, OnHero},
        {"valdrun_of_fessali_v2"_sym, Make<RuskelValdrunOfFessaliHandlerV2>},
        {"varrathon_adaptable"_sym, Make<VarrathonAdaptableHandler>},
        {"varrathon_minion_meets_master"_sym, Make<VarrathonMinionMeetsMasterHandler>},
        {"varrathon_perfect_imitation"_sym, Make<VarrathonPerfectImitationHandler>},
        {"varrathon_perfect_imitation_target_alive"_sym, Make<VarrathonPerfectImitationTargetAliveBuffHandler>},
        {"varrathon_repeated_imitation"_sym, Make<VarrathonRepeatedImitationHandler>},
        {"varrathon_weak_spot"_sym, Make<VarrathonWeakSpotHandler>},
        {"vashkul_zealot"_sym, Make<VashkulZealotHandler>, Keeper::Handler, OnHero},
        {"vassilora_threat_tracking"_sym, Make<VassiloraThreatTrackingHandler>},
        {"vassilora_training_montage"_sym, Make<VassiloraTrainingMontageHandler>},
        {"velmira_portent"_sym, Make<VelmiraPortentHandler>},
        {"velmira_ye_be_judged"_sym, Make<VelmiraYeBeJudgedHandler>},
        {"velthorna_immunity"_sym, Make<VelthornaImmunityHandler>},
        {"velthorna_invoke_duplicity"_sym, Make<VelthornaInvokeDuplicityHandler>},
        {"velthorna_thulvarance_stacks"_sym, Make<VelthornaThulvaranceStackHandler>},
        {"vespith"_sym, Make<VespithHandler>},
        {"vessik_weakness"_sym, Make<VessikWeaknessHandler>, Keeper::Handler, OnHero},
        {"vicious_damage"_sym, Make<ViciousDamageHandler>},
        {"volsarin_practice_makes_perfect_v2"_sym, Make<VolsarinPracticeMakesPerfectHandlerV2>},
        {"vorrissa_infernal_engine"_sym, Make<VorrissaInfernalEngineHandler>},
        {"vorrissa_rage"_sym, Make<VorrissaRageHandler>},
        {"vorrissa_soul_coin"_sym, Make<VorrissaSoulCoinHandler>},
        {"vorrissa_thulvarance_stacks"_sym, Make<VorrissaThulvaranceStackHandler>},
        {"vorthane_grevaunt_resurrection"_sym, Make<VorthaneGrevauntResurrectionHandler>},
        {"vorthane_slayer_form"_sym, Make<VorthaneSlayerFormHandler>},
        {"vorthane_thulvarance_stacks"_sym, Make<VorthaneThulvaranceStackHandler>},
        {"vorzak_railroad"_sym, Make<VorzakRailroadHandler>},
        {"vorzak_rise_my_minions"_sym, Make<VorzakRiseMyMinionsHandler>},
        {"voshkai_moon_collector"_sym, Make<VoshkaiMoonCollectorHandler>},
        {"voshkai_star_collector"_sym, Make<VoshkaiStarCollectorHandler>},
        {"voshkai_starry_form"_sym, Make<VoshkaiStarryFormHandler>},
        {"voshkai_stellar_nursery"_sym, Make<VoshkaiStellarNurseryHandler>},
        {"vosmari_hordesperson"_sym, Make<VosmariHordesPersonHandler>, Keeper::Handler, OnHero},
        {"vostrag_aura_of_vitality"_sym, Make<VostragAuraOfVitalityHandler>},
        {"vyndra_flaming_wings"_sym, Make<VyndraFlamingWingsHandler>, Keeper::Handler, OnHero},
        {"war_machine"_sym, Make<WarMachineHandler>},
        {"weather_percent_damage_per_second"_sym, Make<WeatherBasedHandler>, Keeper::Key, IsSlotInWeather},
        {"wexo_starfarers_spyglass"_sym, Make<WexoStarfarersSpyglassHandler>},
        {"wezzo_offshore_accounting"_sym, Make<WezzoOffshoreAccountingHandler>},
        {"wizzik_spirit"_sym, Make<WizzikSpiritHandler>, Keeper::Key},
        {"wizzik_spirit_v2"_sym, Make<WizzikSpiritHandlerV2>},
        {"wizzik_waspiration"_sym, Make<WizzikWaspirationHandler>, Keeper::Key},
        {"wizzik_waspiration_v2"_sym, Make<WizzikWaspirationHandlerV2>},
        {"yembra_ultimate"_sym, Make<YembraUltimateHandler>, Keeper::Handler, OnHero},
        {"yembra_weretiger"_sym, Make<YembraWeretigerHandler>, Keeper::Handler, OnHero},
        {"ysvel_prime_tracker"_sym, Make<YsvelPrimeTrackerHandler>},
        {"ysvel_quessan_synergy"_sym, Make<YsvelQuessanSynergyHandler>},
        {"ysvel_raging_storm"_sym, Make<YsvelRagingStormHandler>},
        {"ysvel_shielding_storm"_sym, Make<YsvelShieldingStormHandler>},
        {"ysvel_storm_aura"_sym, Make<YsvelStormAuraHandler>, Keeper::Handler, OnHero},
        {"ysvel_storm_aura_v2"_sym, Make<YsvelStormAuraV2Handler>},
        {"ysvel_storm_soul"_sym, Make<YsvelStormSoulHandler>},
        {"zapper_overload"_sym, Make<ZapperOverloadHandler>},
        {"zelka_crew"_sym, Make<ZelkaCrewHandler>},
        {"zelka_curiosity"_sym, Make<ZelkaCuriosityHandler>},
        {"zelka_curiosity_v2"_sym, Make<ZelkaCuriosityV2Handler>},
        {"zelka_discovery"_sym, Make<ZelkaDiscoveryHandler>},
        {"zelka_failsafe"_sym, Make<ZelkaFailsafeHandler>},
        {"zelka_failsafe_v2"_sym, Make<ZelkaFailsafeV2Handler>},
        {"zelka_quessan_synergy"_sym, Make<ZelkaQuessanSynergyHandler>},
        {"zerevos_attack_debuff"_sym, Make<ZerevosAttackDebuffHandler>},
        {"zhavarr"_sym, Make<ZhavarrHandler>},
        {"zhelvanna_faithful_friends_underlay"_sym, Make<ZhelvannaFaithfulFriendsUnderlayHandler>},
        {"zhelvanna_find_a_feast"_sym, Make<ZhelvannaFindAFeastHandler>},
        {"zhelvanna_rage"_sym, Make<ZhelvannaRageHandler>},
        {"zhelvanna_rising_fury"_sym, Make<ZhelvannaRisingFuryHandler>},
        {"zhessil_aberration_hunter_spawn"_sym, Make<ZhessilAberrationHunterSpawnHandler>},
        {"zhessil_battle_master"_sym, Make<ZhessilBattleMasterHandler>},
        {"zhessil_straight_to_the_point_stacks"_sym, Make<ZhessilStraightToThePointHandler>},
        {"zhessil_thulvarance_stacks"_sym, Make<ZhessilThulvaranceStackHandler>},
        {"zolgrath_drawn_to_power"_sym, Make<ZolgrathDrawnToPowerHandler>},
        {"zolgrath_flame_tongue_sword_controller"_sym, Make<ZolgrathFlameTongueSwordHandler>},
        {"zulemi_attack_controller"_sym, Make<ZulemiAttackControllerHandler>},
        {"zulemi_to_amuse_or_avenge"_sym, Make<ZulemiToAmuseOrAvengeHandler>},
        {"zwikka_quessan_synergy_stacks"_sym, Make<ZwikkaQuessanSynergyHandler>},
    };
    // Turning the vector into a span copies no rows. Because the vector is static the span stays
    // valid after the return; with an ordinary local it would point at freed memory. The vector is
    // built on the first call only, and the language guards that step if several threads arrive
    // together. The rows stand in alphabetical order of their symbols. Find does not depend on
    // that order, but KeyOf takes the first row that matches, so moving rows that share a maker
    // can change its answer.
    return rows;
}

// Gives the second table, kept apart from Rows. Find does not index it and KeyOf does not search
// it, so a caller has to walk this span itself and apply the conditions it finds there. The name
// of a row can also be an entry in the data of a key: GrowsOverTime reads multiplier_over_time
// from there. No row here asks for Keeper::Handler; they state Keeper::Key or leave the keeper to
// the default of Row.
std::span<const Row> ActiveEffectKeyHandlerTable::RowsForData()
{
    // Laid out by position like the table in Rows. Only two rows have a condition,
    // ShowsAttacksLeft and GrowsOverTime, and the others put no demand on the key here. A maker
    // may stand in both tables: FakeBuffDisplayHandler is show_description_under_buff_key here and
    // fake_buff_display in Rows, and KeyOf knows it only by the latter name.
    static const std::vector<Row> rows{
        {"active_condition"_sym, Make<ActiveConditionHandler>, Keeper::Key},
        {"attacks_remaining_graphic_id"_sym, Make<AttacksRemainingIndicator>, Keeper::Key, ShowsAttacksLeft},
        {"buff_box"_sym, Make<EffectKeyBuffBoxHandler>},
        {"chance_pity_timer"_sym, Make<ChancePityTimerHandler>, Keeper::Key},
        {"every_num_attacks"_sym, Make<EveryAttackHandler>},
        {"manual_stack_multipliers"_sym, Make<StackWithManualCountHandler>, Keeper::Key},
        {"multiplier_over_time"_sym, Make<MultiplierOverTimeHandler>, Keeper::Key, GrowsOverTime},
        {"show_description_under_buff_key"_sym, Make<FakeBuffDisplayHandler>},
        {"source_hero_cooldown"_sym, Make<CooldownSourceHeroHandler>},
        {"trigger_effect_on_stacks"_sym, Make<StackToApplyOtherEffectHandler>, Keeper::Key},
    };
    // Valid for the same reason as the span from Rows: the vector is static and const, so its rows
    // keep their addresses once it has been built.
    return rows;
}

// Finds the row of a symbol without walking the table, which has hundreds of rows: once the index
// exists, a call is a single dictionary access. The row belongs to the table, so a caller must not
// delete it and may keep the pointer. The condition of the row is not applied here, as only a
// symbol is passed and not a key. A row that is found therefore does not yet mean that the key's
// target, source or data suit it; the caller has to ask the condition.
const Row* ActiveEffectKeyHandlerTable::Find(Symbol key)
{
    // The lambda is called on the spot, so the index is filled once, during the first call of
    // Find, and can be const from then on. That first call bears the cost of walking the whole
    // table. Since Rows() is called inside the lambda, its vector is complete before the index is.
    // Statics are destroyed in reverse order of completion, so the vector also outlives the index
    // that points into it.
    static const Dictionary<Symbol, const Row*> rowsByKey = [] {
        // The values are addresses of rows in the static vector, not copies. They stay good
        // because that vector is const and so cannot grow and move its elements. If Rows() ever
        // handed out a vector rebuilt at run time, this index would have to be rebuilt with it.
        Dictionary<Symbol, const Row*> found;
        // The loop variable has to be a reference. With a copy, &row would be the address of a
        // local that is gone after each turn, and the whole index would dangle. Only Rows() is
        // walked, so active_condition, buff_box and the other symbols of RowsForData do not get
        // into the index.
        for (const Row& row : Rows())
            found.Add(row.Key, &row);
        // Leaving the lambda does not disturb the stored pointers: the dictionary may be moved,
        // but the rows it points to stay where they are.
        return found;
    }();
    // Whatever Get gives for a symbol outside the index is passed on as it is. There is no second
    // search in RowsForData and no message about an unknown name.
    return rowsByKey.Get(key);
}

// The reverse of Find, from a maker to the symbol of its row. The answer is clear only for a maker
// used once in the table. Where rows share one, the first wins: the maker of WarMachineHandler
// gives jolly_ship and not war_machine, that of AttackHitsAgainHandler gives attack_hits_again and
// not single_hit_attacks_again. So the result can differ from the symbol a handler was in fact
// found by, and should not be taken as proof of it.
Symbol ActiveEffectKeyHandlerTable::KeyOf(ActiveEffectKeyHandlerMaker make)
{
    // Held in a variable so that the search and the comparison with end() below work on one and
    // the same span.
    const std::span<const Row> rows = Rows();
    // The last argument is a projection: find compares make with the Make member of each row and
    // not with the row itself. This needs makers that can be compared with ==, as plain function
    // pointers can; two std::function objects could not be compared so. The search is linear,
    // without an index like the one in Find, so a maker near the end of the table, such as that of
    // ZwikkaQuessanSynergyHandler, is reached only after nearly all other rows.
    const auto row = std::ranges::find(rows, make, &Row::Make);
    // The test for the end must come before row->Key, because end() refers to no row. A maker that
    // is not in Rows gives a default Symbol. That is also the case for the maker of
    // ChancePityTimerHandler, which stands only in RowsForData, so callers have to be ready for
    // that result.
    return row == rows.end() ? Symbol() : row->Key;
}

// Serves both directly, as the condition of many rows, and as a part of the local conditions, so a
// change here reaches from attack_hits_again to ShowsAttacksLeft. It concerns the target of the
// key; whether a hero is the source is the question IsFromHero answers. It must remain static and
// take just the key, since Rows stores it in the same place as the free functions above.
bool ActiveEffectKeyHandlerTable::OnHero(const EffectKey& key)
{
    // No particular hero is asked for. Where one is, as in IsOnLindrow, the ID of the definition
    // has to be compared as well.
    return OstvarsObjects::IsThis<Hero>(key.Target());
}

// Used by the blood_drain and body_snatcher rows. The first has Keeper::Handler and the second
// Keeper::Key, so the choice of condition does not settle the keeper; both have to be chosen for
// each row.
bool ActiveEffectKeyHandlerTable::OnMonster(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Monster>(key.Target());
}

// Stands alone as the condition of the oskava_spiritual_weapon row. Elsewhere it is one part of a
// longer test: IsSlotInWeather and KnowsAttackOnSlot add a demand on the data to it, while
// IsOnHeroOrSlot offers it as an alternative to OnHero. Changing what counts as a slot here
// therefore changes those conditions too.
bool ActiveEffectKeyHandlerTable::OnSlot(const EffectKey& key)
{
    return OstvarsObjects::IsThis<FormationSlot>(key.Target());
}

// Leaves the key's own target, source and data alone and asks the parent effect instead. The rows
// add_damage_over_time, attack_landed_frightens_enemy, attacks_ricochet,
// grant_temporary_hp_with_cooldown and tselvanyth_stalking depend on it. A true result says only
// that there is an owner at the moment of asking. It does not say of what kind the owner is, nor
// that it will still be there later.
bool ActiveEffectKeyHandlerTable::HasOwner(const EffectKey& key)
{
    // The return type turns the owner into a bool: true if there is one, false if there is none.
    // This relies on an implicit conversion, as a pointer has; a type whose conversion to bool is
    // explicit would not compile here without a test written out.
    return key.ParentEffect().Owner();
}

}
