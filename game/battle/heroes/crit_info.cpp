/*
 * Reads the default crit numbers from a game rule and picks the one that fits an owner and a
 * chain. Without the rule, crits stay disabled and the numbers 0.
 */
#include "game/battle/heroes/crit_info.h"

#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

CritInfo::CritInfo()
{
    const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("default_crit_info"_sym);
    if (!rule)
        return;
    // Two switches, so crits can be on for one kind of build and off for the other.
    isCritEnabled
        = SafeRead::Bool(rule->Rule, GameSettings::Instance().ADMIN() ? "enable_on_dev"_sym : "enable_on_live"_sym);
    heroChance = SafeRead::Float(rule->Rule, "default_hero_crit_chance"_sym);
    heroDamage = SafeRead::Float(rule->Rule, "default_hero_crit_damage"_sym);
    monsterChance = SafeRead::Float(rule->Rule, "default_monster_crit_chance"_sym);
    monsterDamage = SafeRead::Float(rule->Rule, "default_monster_crit_damage"_sym);
}

Quad CritInfo::GetDefaultChainPercent(IEffectOwner& owner, Symbol chain) const
{
    if (!isCritEnabled)
        return 0;
    // Any owner that isn't a monster gets the hero's numbers.
    const bool isMonster = owner.AsMonster() != nullptr;
    if (chain == "base_crit_chance_mod"_sym)
        return isMonster ? monsterChance : heroChance;
    if (chain == "base_crit_damage_mod"_sym)
        return isMonster ? monsterDamage : heroDamage;
    // Other chains have no default.
    return 0;
}

}
