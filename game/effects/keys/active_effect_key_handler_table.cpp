#include "game/effects/keys/active_effect_key_handler_table.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/effects/core/active_condition_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/broadcast_and_trigger_handlers.h"
#include "game/effects/generic/effect_key_buff_box_handler.h"
#include "game/effects/generic/every_attack_handler.h"
#include "game/effects/generic/force_allow_valdrun_handler.h"
#include "game/effects/generic/hero_mishap_handlers.h"
#include "game/effects/generic/hero_under_attack_effect_toggle_handler.h"
#include "game/effects/generic/hit_monsters_effect_handler.h"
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
#include "game/effects/generic/per_hero_fa_buff_handler.h"
#include "game/effects/generic/revive_with_effect_handler.h"
#include "game/effects/generic/revive_with_health_transfer_handler.h"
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
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/active/gradient_darkness_overlay_effect.h"

namespace game
{

using Row = ActiveEffectKeyHandlerTable::Row;

namespace
{

bool IsSlotInWeather(const EffectKey& key)
{
    return ActiveEffectKeyHandlerTable::OnSlot(key) && key.Data().Has("weather"_sym);
}

bool IsOfAttackOnSlot(const EffectKey& key)
{
    return ActiveEffectKeyHandlerTable::OnSlot(key) && ActiveEffectKeyHandlerTable::OnHero(key)
        && key.Data().Has("time_limit"_sym) && key.Data().Has("per_hit"_sym) && key.Data().Has("per_kill"_sym)
        && OstvarsObjects::IsThis<HeroAttackInstance>(key.Source());
}

bool IsFromHero(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Hero>(key.Source());
}

bool IsOfUpgradeOnHero(const EffectKey& key)
{
    return ActiveEffectKeyHandlerTable::OnHero(key) && key.Data().Has("upgrade_id"_sym);
}

bool GrowsOverTime(const EffectKey& key)
{
    return SafeRead::Bool(key.Data(), "multiplier_over_time"_sym) && !key.ParentEffectKeyHandler().Stacks();
}

}

std::span<const Row> ActiveEffectKeyHandlerTable::Rows()
{
    static const std::vector<Row> rows{
        {"bazzoon_component_scavenger"_sym, Make<BazzoonComponentScavengerHandler>},
        {"belurzog_drop"_sym, Make<BelurzogDrop>, Keeper::Key, OnHero},
        {"buff_effects_from_upgrade_fa"_sym, Make<PerHeroFABuffHandler>, Keeper::Key, IsOfUpgradeOnHero},
        {"expression_on_trigger"_sym, Make<ExpressionOnTrigger>},
        {"force_allow_hero"_sym, Make<ForceAllowValdrunHandler>},
        {"force_allow_hero_by_tag"_sym, Make<ForceAllowValdrunByTagHandler>},
        {"freak_weather_conditions_thunderstorm"_sym, Make<FreakWeatherConditionsThunderstormHandler>},
        {"giant_crane"_sym, Make<GiantCraneHandler>},
        {"gradient_darkness_overlay"_sym, Make<GradientDarknessOverlayEffect>},
        {"grant_max_hp_per_hit_temporary_hp"_sym, Make<TimedTemporaryHPEffectHandler>, Keeper::Key, IsOfAttackOnSlot},
        {"grant_temporary_hp_with_cooldown"_sym, Make<TemporaryHPWithCooldownHandler>, Keeper::Key, HasOwner},
        {"gt_6b_chest_riddle_handler"_sym, Make<GT6BChestRiddleHandler>},
        {"hero_under_attack_effect_toggle_handler"_sym, Make<HeroUnderAttackEffectToggleHandler>},
        {"immolation"_sym, Make<ImmolationHandler>},
        {"kill_target_hero"_sym, Make<KillTargetHeroHandler>},
        {"monster_bud_damage"_sym, Make<MonsterAdditionalBUDDamageHandler>},
        {"monster_invulnerable_until_condition_met"_sym, Make<MonsterInvulnerableUntilConditionMet>},
        {"revive_with_health_effect"_sym, Make<ReviveWithEffectHandler>, Keeper::Handler, IsFromHero},
        {"revive_with_health_transfer"_sym, Make<ReviveWithHealthTransferHandler>, Keeper::Handler, IsFromHero},
        {"skivvern_stun"_sym, Make<SkivvernStunHandler>},
        {"spawn_additional_monsters"_sym, Make<SpawnAdditionalMonstersHandler>},
        {"spawn_special_monster"_sym, Make<SpawnSpecialMonsterHandler>},
        {"spread_effect"_sym, Make<SpreadEffectHandler>},
        {"stacks_data_binder"_sym, Make<StacksDataBinderHandler>},
        {"stacks_data_binder_safe"_sym, Make<StacksDataBinderHandlerSafe>},
        {"stacks_max_stack_expr"_sym, Make<StacksMaxStackExprHandler>},
        {"stun_does_cooldown_and_damage_mult"_sym, Make<StunDoesCooldownAndBuffHandler>, Keeper::Key, OnHero},
        {"stun_random_valdrun"_sym, Make<StunRandomValdrunHandler>},
        {"tanks_a_lot_dot"_sym, Make<TanksALotHandler>},
        {"taunt"_sym, Make<TauntHandler>},
        {"time_scale_when_not_attacked"_sym, Make<TimeScaleWhenNotAttackedHandler>},
        {"torvika_arrows"_sym, Make<TorvikaExplosiveArrowHandler>},
        {"transform_while_attacked"_sym, Make<TransformWhileAttackedHandler>},
        {"update_stat_from_broadcast"_sym, Make<UpdateStatFromBroadcastHandler>},
        {"vicious_damage"_sym, Make<ViciousDamageHandler>},
        {"weather_percent_damage_per_second"_sym, Make<WeatherBasedHandler>, Keeper::Key, IsSlotInWeather},
        {"zhavarr"_sym, Make<ZhavarrHandler>},
    };
    return rows;
}

std::span<const Row> ActiveEffectKeyHandlerTable::RowsForData()
{
    static const std::vector<Row> rows{
        {"active_condition"_sym, Make<ActiveConditionHandler>, Keeper::Key},
        {"buff_box"_sym, Make<EffectKeyBuffBoxHandler>},
        {"every_num_attacks"_sym, Make<EveryAttackHandler>},
        {"manual_stack_multipliers"_sym, Make<StackWithManualCountHandler>, Keeper::Key},
        {"multiplier_over_time"_sym, Make<MultiplierOverTimeHandler>, Keeper::Key, GrowsOverTime},
        {"trigger_effect_on_stacks"_sym, Make<StackToApplyOtherEffectHandler>, Keeper::Key},
    };
    return rows;
}

const Row* ActiveEffectKeyHandlerTable::Find(Symbol key)
{
    static const Dictionary<Symbol, const Row*> rowsByKey = [] {
        Dictionary<Symbol, const Row*> found;
        for (const Row& row : Rows())
            found.Add(row.Key, &row);
        return found;
    }();
    return rowsByKey.Get(key);
}

Symbol ActiveEffectKeyHandlerTable::KeyOf(ActiveEffectKeyHandlerMaker make)
{
    const std::span<const Row> rows = Rows();
    const auto row = std::ranges::find(rows, make, &Row::Make);
    return row == rows.end() ? Symbol() : row->Key;
}

bool ActiveEffectKeyHandlerTable::OnHero(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Hero>(key.Target());
}

bool ActiveEffectKeyHandlerTable::OnMonster(const EffectKey& key)
{
    return OstvarsObjects::IsThis<Monster>(key.Target());
}

bool ActiveEffectKeyHandlerTable::OnSlot(const EffectKey& key)
{
    return OstvarsObjects::IsThis<FormationSlot>(key.Target());
}

bool ActiveEffectKeyHandlerTable::HasOwner(const EffectKey& key)
{
    return key.ParentEffect().Owner();
}

}
