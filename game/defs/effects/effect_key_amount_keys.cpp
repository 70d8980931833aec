/*
 * Keeps one table for the whole process, from an effect key to the names of its values that count
 * as amounts. Effect descriptions look names up in it to mark the values that take bonuses, and
 * AddEffectUsesAmountKey() extends it at run time.
 */
#include "game/defs/effects/effect_key_def.h"

namespace game
{

namespace
{

// The values of a key that are amounts, besides "amount".
Dictionary<Symbol, std::vector<Symbol>>& AmountKeys()
{
    static Dictionary<Symbol, std::vector<Symbol>> keys{
        {"absorb_and_buff_dps_percent"_sym, {"buff"_sym, "absorb"_sym}},
        {"add_chance_revive"_sym, {"chance"_sym}},
        {"chance_multiply_monster_quest_rewards"_sym, {"chance"_sym}},
        {"hero_dps_mult_reduced_by_tag"_sym, {"reduction"_sym}},
        {"store_dps_for_clk_dmg"_sym, {"stored"_sym, "released"_sym}},
        {"global_dps_multiplier_mult_minus_targets"_sym, {"reduce"_sym}},
        {"hero_dps_multiplier_reduced_by_age"_sym, {"reduce"_sym, "min"_sym}},
        {"bonus_damage_range"_sym, {"min_amount"_sym}},
        {"stun_does_cooldown_and_damage_mult"_sym, {"limit"_sym}},
        {"feswick_multi_attack"_sym, {"base_odds"_sym}},
        {"gharvo_rapid_strike"_sym, {"chance"_sym}},
        {"rapid_strike_chance_buff"_sym, {"chance"_sym}},
        {"hero_dps_increase_base_plus_attack_speed_diff"_sym, {"increase"_sym}},
        {"non_boss_wave_chances_extra_enemies"_sym, {"chances"_sym}},
        {"time_scale"_sym, {"mult"_sym}},
    };
    return keys;
}

}

// Empty for a key that is not in the table. The span points into the table's own vector, so use it
// before more names are added.
std::span<const Symbol> EffectKeyDef::GetAmountKeysForEffect(Symbol key)
{
    const std::vector<Symbol>* const found = AmountKeys().Find(key);
    return found ? std::span<const Symbol>(*found) : std::span<const Symbol>();
}

void EffectKeyDef::AddEffectUsesAmountKey(Symbol key, Symbol amountKey)
{
    // An unknown key gets a new entry here; the search below keeps a name from being listed twice.
    std::vector<Symbol>& keys = AmountKeys()[key];
    if (std::ranges::find(keys, amountKey) == keys.end())
        keys.push_back(amountKey);
}

}
