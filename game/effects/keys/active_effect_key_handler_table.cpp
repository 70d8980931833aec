#include "game/effects/keys/active_effect_key_handler_table.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/effects/core/active_condition_handler.h"
#include "game/effects/core/effect.h"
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
#include "game/effects/generic/stack_to_apply_other_effect_handler.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/generic/stacks_max_stack_expr_handler.h"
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
        {"freak_weather_conditions_thunderstorm"_sym, Make<FreakWeatherConditionsThunderstormHandler>},
        {"giant_crane"_sym, Make<GiantCraneHandler>},
        {"gradient_darkness_overlay"_sym, Make<GradientDarknessOverlayEffect>},
        {"gt_6b_chest_riddle_handler"_sym, Make<GT6BChestRiddleHandler>},
        {"hero_under_attack_effect_toggle_handler"_sym, Make<HeroUnderAttackEffectToggleHandler>},
        {"immolation"_sym, Make<ImmolationHandler>},
        {"monster_bud_damage"_sym, Make<MonsterAdditionalBUDDamageHandler>},
        {"monster_invulnerable_until_condition_met"_sym, Make<MonsterInvulnerableUntilConditionMet>},
        {"skivvern_stun"_sym, Make<SkivvernStunHandler>},
        {"spawn_additional_monsters"_sym, Make<SpawnAdditionalMonstersHandler>},
        {"spawn_special_monster"_sym, Make<SpawnSpecialMonsterHandler>},
        {"stacks_data_binder"_sym, Make<StacksDataBinderHandler>},
        {"stacks_data_binder_safe"_sym, Make<StacksDataBinderHandlerSafe>},
        {"stacks_max_stack_expr"_sym, Make<StacksMaxStackExprHandler>},
        {"transform_while_attacked"_sym, Make<TransformWhileAttackedHandler>},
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
