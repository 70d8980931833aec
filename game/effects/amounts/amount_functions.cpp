/*
 * Turns the function names found in effect data into callable functions, and works out how many
 * stacks a key has. Two constant tables hold the names: one pairs an amount function with an
 * optional stack function, the other holds stack functions alone and is asked first when stacks
 * are wanted. Both are indexed by Symbol on first use and don't change afterwards. GetStackAmount
 * ties this together: it picks a function, counts, adds bonuses from the parent effect, applies
 * the key's modifiers and then bounds the result. The remaining members offer single calculations
 * to callers that have plain arguments instead of an AmountQuestion.
 */
#include "game/effects/amounts/amount_functions.h"

#include "engine/foundation/safe_read.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

using namespace Amounts;

namespace
{

// Wraps a rule in the signature that collections call.
template <AmountRule* rule>
Quad Named(
    EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)
{
    // The braces fill an AmountQuestion by position, so this order must match its members. As the
    // rule is a template argument, each rule gets a plain function of its own that a table can
    // hold without any captured state.
    return rule({key, query, owner, amount, campaign});
}

// A row carries exactly one of these, and the lookups compare with ==, so the values can't be
// combined as bits.
enum Flag {
    None,
    UserAction, // changes only with what the player decides, not with the state of the battle
    Multiplies // stacks of such a key multiply
};

// Amount is filled in every row, but Stacks may be left empty. An empty one means that the name
// has no way of counting by itself, and GetStackAmount then turns to manual stacking.
struct AmountRow {
    std::string_view Name;
    AmountFunction Amount;
    StackFunction Stacks;
    Flag Is = None;
};

// For names that only count. They have no amount function, so GetAmountFunctionByName doesn't find
// them here and falls back to LeaveAmount unless the other table has the name too.
struct StackRow {
    std::string_view Name;
    StackFunction Stacks;
    Flag Is = None;
};

// The order of rows has no meaning, but a name should appear once, since the rows are indexed by
// name. Several names may share the same functions, as "per_debuff_mul" and "per_debuff_mult" do.
// The {} in the third place keeps Stacks empty where a flag follows. Only rows flagged Multiplies
// are reported as multiplicative: "mult" is, while "per_ostvar_mult" carries UserAction and isn't,
// whatever its name suggests.
const AmountRow amountRows[] = {
    {"target_hero_dps", Named<TargetHeroDPS>},
    {"step_levels", Named<StepLevels>},
    {"monsters_on_screen", Named<MonstersOnScreen>},
    {"monsters_on_screen_max", Named<MonstersOnScreenMax>},
    {"if_monsters_on_screen", Named<IfMonstersOnScreen>},
    {"draw_power_to", Named<DrawPowerTo>},
    {"surplus_cooldown", Named<SurplusCooldown>, {}, UserAction},
    {"per_ostvar", Named<AddAmount>, Named<CountHeroes>, UserAction},
    {"per_ostvar_mult", Named<MultAmount>, Named<CountHeroes>, UserAction},
    {"per_tagged_ostvar", Named<PerTaggedOstvar>, Named<CountTaggedOstvar>, UserAction},
    {"per_tagged_ostvar_mult", Named<PerTaggedOstvar>, Named<CountTaggedOstvar>, UserAction},
    {"per_unique_race_ostvar", Named<PerUniqueRaceOstvar>, {}, UserAction},
    {"per_unique_class_ostvar", Named<PerUniqueClassOstvar>, {}, UserAction},
    {"per_unique_alignment_ostvar", Named<PerUniqueAlignmentOstvar>, {}, UserAction},
    {"per_any_ostvar_where", Named<PerAnyOstvarWhere>, {}, UserAction},
    {"per_any_ostvar_where_mult", Named<PerAnyOstvarWhere>, Named<CountAnyOstvarWhere>, UserAction},
    {"per_any_tagged_ostvar_where", Named<AddAmount>, Named<CountAnyTaggedOstvarWhere>, UserAction},
    {"per_any_tagged_ostvar_where_mult", Named<MultAmount>, Named<CountAnyTaggedOstvarWhere>, UserAction},
    {"per_any_tagged_ostvar", Named<PerAnyTaggedOstvar>, Named<CountAnyTaggedOstvar>, UserAction},
    {"per_any_tagged_ostvar_mult", Named<PerAnyTaggedOstvar>, Named<CountAnyTaggedOstvar>, UserAction},
    {"per_target_ostvar", Named<AddAmount>, Named<CountHeroes>, UserAction},
    {"per_target_ostvar_mult", Named<MultAmount>, Named<CountHeroes>, UserAction},
    {"attacking_monsters", Named<AddAmount>, Named<CountAttackingMonsters>},
    {"if_attacking_monsters", Named<IfAmount>, Named<CountAttackingMonsters>},
    {"attacking_monsters_col", Named<AttackingMonstersColumn>},
    {"unique_targets_attacking_monsters", Named<UniqueTargetsAttackingMonsters>,
        Named<CountUniqueTargetsAttackingMonsters>},
    {"crit_chance", Named<CritChance>},
    {"full_equip", Named<FullEquipment>, {}, UserAction},
    {"reduce_per_tagged_ostvar", Named<ReducePerTaggedOstvar>, {}, UserAction},
    {"monsters_killed", Named<MonstersKilledThisArea>},
    {"area_or_boss_monsters_killed", Named<AreaOrBossMonstersKilled>},
    {"distance_from_center", Named<DistanceFromCenter>, {}, UserAction},
    {"num_epics", Named<NumEpics>, {}, UserAction},
    {"num_seat_epics", Named<NumSeatEpics>, {}, UserAction},
    {"per_current_area_level", Named<AddAmount>, Named<PerCurrentAreaLevel>},
    {"per_100_areas", Named<Per100Areas>},
    {"increase_decrease_by_tags", Named<IncreaseDecreasePerTaggedOstvar>, {}, UserAction},
    {"additional_per_any_tagged_ostvar", Named<AdditionalPerAnyTaggedOstvar>, {}, UserAction},
    {"per_click_or_change_area_seconds", Named<PerClickOrChangeAreaSeconds>},
    {"target_hero_dps_transfered", Named<TargetHeroDPSTransfered>},
    {"with_thessuvan_buff", Named<WithThessuvanBuff>},
    {"if_monster_has_tag", Named<IfMonsterHasTag>},
    {"if_monster_is_favored_foe", Named<IfMonsterIsFavoredFoe>},
    {"if_monster_is_favored_foe_from_source_hero_id", Named<IfMonsterIsFavoredFoeFromHeroId>},
    {"minus_targets", Named<MinusTargets>, {}, UserAction},
    {"if_attack_cooldown", Named<IfAttackCooldown>, {}, UserAction},
    {"if_hero_stat", Named<IfHeroStat>, {}, UserAction},
    {"per_hero_point_diff", Named<PerHeroStatPoint>, {}, UserAction},
    {"if_attack_base_cooldown", Named<IfAttackBaseCooldown>, {}, UserAction},
    {"if_correct_reset_currency", Named<IfCorrectResetCurrency>, {}, UserAction},
    {"decrease_by_age", Named<DecreaseByAge>, {}, UserAction},
    {"if_event_campaign", Named<IfEventCampaign>, {}, UserAction},
    {"if_on_campaign", Named<IfAmount>, Named<CheckAdventure>},
    {"if_on_location", Named<IfAmount>, Named<CheckAdventure>},
    {"percent_to_party", Named<DistanceFromParty>},
    {"percent_from_party", Named<DistanceFromParty>},
    {"per_dead_valdrun", Named<PerDeadValdrun>, Named<CountDeadValdrun>},
    {"per_dead_valdrun_this_run", Named<PerDeadValdrunThisRun>, Named<CountDeadValdrunsThisRun>},
    {"per_ombrel_haunted_death", Named<PerOmbrelHauntedDeath>, Named<CountOmbrelHauntedDeaths>},
    {"if_formation_under_attack", Named<IfFormationUnderAttack>},
    {"if_has_attack", Named<IfHasAttack>, {}, UserAction},
    {"per_stat_modifier", Named<PerStatModifier>, {}, UserAction},
    {"per_stat_modifier_neg", Named<PerStatModifierNeg>, {}, UserAction},
    {"if_area_tags", Named<IfAmount>, Named<CheckArea>, UserAction},
    {"per_stunned_enemy", Named<PerStunnedEnemy>, Named<CountStunnedEnemy>},
    {"per_attacking_monster", Named<PerAttackingEnemy>, Named<CountAttackingEnemy>},
    {"source_percent_health", Named<SourcePercentHealth>, {}, UserAction},
    {"tuppard_atonement_percent_health", Named<TuppardAddHealthPercentAmount>, {}, UserAction},
    {"percent_of_targets_max_health", Named<PercentOfTargetsMaxHealth>, {}, UserAction},
    {"per_loot_rarity", Named<PerLootRarity>, Named<CountLootRarity>, UserAction},
    {"per_target_loot_rarity_add", Named<PerTargetLootRarity>, Named<CountTargetLootRarity>, UserAction},
    {"per_target_loot_rarity_mult", Named<PerTargetLootRarity>, Named<CountTargetLootRarity>, UserAction},
    {"per_stat_diff", Named<PerHeroStatDiff>, {}, UserAction},
    {"per_stat_diff_mult", Named<PerHeroStatDiffMult>, {}, UserAction},
    {"if_percent_to_party_else", Named<IfPercentToPartyElse>},
    {"if_stunned", Named<IfStunned>},
    {"per_active_upgrade_tag_add", Named<PerActiveUpgradeTag>, Named<CountActiveUpgradeTag>, UserAction},
    {"per_active_upgrade_tag_mult", Named<PerActiveUpgradeTag>, Named<CountActiveUpgradeTag>, UserAction},
    {"plus_percent_targets_tag_health", Named<PlusPercentTargetsTagHealth>, {}, UserAction},
    {"per_temp_hp", Named<AddAmount>, Named<CountTempHP>},
    {"if_no_temp_hp", Named<IfNotAmount>, Named<CountTempHP>},
    {"per_distance_from_source", Named<PerDistanceFromSource>, Named<CountDistanceFromSource>},
    {"mult_by_distance_from_source", Named<AddAmount>, Named<CountRealDistanceFromSource>},
    {"mult_by_distance_from_source_mult", Named<MultAmount>, Named<CountRealDistanceFromSource>},
    {"zwikka_quessan_synergy", Named<ZwikkaSynergyContribution>},
    {"ysvel_quessan_synergy", Named<YsvelSynergyContribution>},
    {"teodrin_quessan_synergy", Named<TeodrinSynergyContribution>},
    {"zelka_quessan_synergy", Named<ZelkaSynergyContribution>},
    {"obrix_quessan_synergy", Named<MonstersOnScreen>},
    {"from_quessan_synergy", Named<FromQuessanSynergy>},
    {"companions_bounty_amount", Named<CompanionsBountyAmount>},
    {"davrienne_marked_and_ever_stunned_mult", Named<DavrienneMarkedOrStunnedMult>,
        Named<CountDavrienneMarkedOrStunnedMult>},
    {"percent_of_lifelong_enemies_total", Named<PercentOfLifelongEnemiesTotal>},
    {"per_mark_of_ki", Named<PerMarkOfKi>, Named<CountMarkOfKi>},
    {"distribute_amongst_targets", Named<DistributeAmongstTargets>},
    {"mirror_image_bonus", Named<PerAdjacentWithMirrorImageBonus>},
    {"mult_by_upgrade_value", Named<MultByUpgradeValue>, Named<CountUpgradeValue>},
    {"per_col_behind", Named<MultAmount>, Named<CountColumnAway>, UserAction},
    {"per_col_ahead", Named<MultAmount>, Named<CountColumnAway>, UserAction},
    {"per_col_away", Named<MultAmount>, Named<CountColumnAway>, UserAction},
    {"if_freeplay", Named<IfFreeplay>},
    {"mult_by_stat", Named<AddAmount>, Named<GetStat>, UserAction},
    {"reduce_per_distance_from_source", Named<ReducePerDistanceFromSource>, Named<CountDistanceFromSource>, UserAction},
    {"per_monsters_with_effect", Named<PerMonstersWithEffect>, {}, UserAction},
    {"paid_up_front_bonus_from_gold", Named<PaidUpFrontBonusFromGold>},
    {"if_power_boost_stacks", Named<IfPowerBoostStacks>},
    {"per_tagged_monster", Named<PerTaggedMonster>, Named<CountTaggedMonster>},
    {"if_tagged_monster", Named<IfAmount>, Named<CountTaggedMonster>},
    {"per_ombrisca_reserve_spore", Named<AddAmount>, Named<CountOmbriscaReserveSpores>},
    {"if_ombrisca_reserve_at_max_spores", Named<IfOmbriscaReserveAtMaxSpores>},
    {"per_ombrisca_spore_used", Named<AddAmount>, Named<CountOmbriscaSporesUsed>},
    {"per_tarvu_steelbones", Named<AddAmount>, Named<CountTarvuSteelbones>},
    {"per_any_ostvar_where_all_mult", Named<MultAmount>, Named<CountAnyOstvarWhereAll>},
    {"plus_attack_speed_diff", Named<PlusAttackSpeedDiff>},
    {"mult_attack_speed_diff", Named<MultAttackSpeedDiff>},
    {"if_target_tagged_ostvar", Named<IfAmount>, Named<CountHeroes>, UserAction},
    {"per_sylvath_lingering_anger", Named<AddAmount>, Named<CountSylvathLingeringAnger>},
    {"per_upgrades_targetting", Named<MultAmount>, Named<CountUpgradesTargetting>},
    {"if_target_monster_not_id", Named<IfNotAmount>, Named<TargetMonsterIsID>},
    {"per_any_valdrun_fessali", Named<MultAmount>, Named<CountValdrunsOfFessali>},
    {"monsters_killed_this_adventure", Named<AddAmount>, Named<CountMonstersKilledThisAdventure>},
    {"adjacent_valdruns", Named<AddAmount>, Named<CountAdjacentValdruns>},
    {"per_zealot_stack", Named<AddAmount>, Named<CountZealotStacks>},
    {"amount_from_upgrade", Named<GetAmountFromUpgrade>},
    {"per_debuff_mul", Named<MultAmount>, Named<CountDebuffs>},
    {"per_debuff_mult", Named<MultAmount>, Named<CountDebuffs>},
    {"if_hero_health_below", Named<IfHealthBelow>},
    {"hero_health_below_percent_amount", Named<HeroHealthBelowPercentAmount>},
    {"per_good_evil_pair", Named<PerGoodEvilPair>, Named<CountGoodEvilPairs>},
    {"global_dps_multiplier_mult_per_gold_valdrun", Named<PerGoldValdrun>, Named<CountGoldValdruns>},
    {"per_familiar_mult", Named<MultAmount>, Named<CountFamiliarsOwned>, UserAction},
    {"per_familiar_in_play", Named<AddAmount>, Named<CountFamiliarsInPlay>, UserAction},
    {"merovin_weather_control_stacks", Named<MerovinWeatherControlAmount>, {}, Multiplies},
    {"add", Named<AddAmount>},
    {"mult", Named<MultAmount>, {}, Multiplies},
    {"if", Named<IfAmount>},
    {"if_not", Named<IfNotAmount>},
    {"set", Named<SetAmount>},
    {"mult_with_self", Named<MultWithSelfAmount>, {}, Multiplies},
    {"source_percent_health_add", Named<SourcePercentHealthAdd>},
};

// Rows here take precedence over amountRows when stacks are looked up, and their flag does too.
// "monsters_on_screen" stands in both: its amount comes from MonstersOnScreen above, its stacks
// from CountMonstersOnScreen here. When adding a name, check the other table first, because a row
// here hides the stack function of its namesake there.
const StackRow stackRows[] = {
    {"monsters_on_screen", Named<CountMonstersOnScreen>},
    {"per_ostvar", Named<CountHeroes>, UserAction},
    {"per_hero", Named<CountHeroes>, UserAction},
    {"per_slot", Named<CountFormationSlots>, UserAction},
    {"per_all_instance_formation_slots_with_heroes", Named<CountAllInstanceFormationSlotsWithHeroes>, UserAction},
    {"hero_health_below_percent_amount", Named<HeroHealthBelowPercentAmount>},
    {"per_positional_formation_ability", Named<CountActivePositionalFormationAbilities>, UserAction},
    {"check_patron", Named<CheckPatron>, UserAction},
    {"check_area", Named<CheckArea>, UserAction},
    {"check_instance", Named<CheckInstance>, UserAction},
    {"check_adventure", Named<CheckAdventure>, UserAction},
    {"per_hero_skin", Named<CountHeroSkins>, UserAction},
    {"get_stat", Named<GetStat>, UserAction},
    {"per_effect_key", Named<CountEffectsForKey>},
    {"per_gold_find_orders_of_magnitude", Named<CountGoldFindOrdersOfMagnitude>},
    {"distance_from_source", Named<CountDistanceFromSource>},
    {"direct_distance_from_source", Named<CountDirectDistanceFromSource>},
    {"per_unique_race", Named<CountRaces>, UserAction},
    {"per_quessan_synergy", Named<CountQuessanSynergy>},
    {"per_gharmundel_stacks", Named<CountGharmundelStacks>},
    {"per_thulvarance_stacks", Named<CountThulvaranceStacks>},
    {"per_electrified", Named<CountElectrified>},
    {"per_slows_and_stuns_on_monster", Named<CountSlowsAndStunsOnMonster>},
    {"tuppard_atonement", Named<CountTuppardAtonementPoints>},
    {"achievement_global_dps", Named<CountAchievementGlobalDPS>},
    {"per_skin", Named<CountSkins>},
    {"per_max_monster_power_boost", Named<MaxMonsterPowerBoost>},
    {"upgrade_stacks", Named<UpgradeStacks>},
    {"per_area_completed", Named<CountAreaCompleted>, UserAction},
    {"per_upgrade_targets", Named<CountUpgradeTargets>, UserAction},
    {"torvika_explosive_enemies_hit", Named<TorvikaExplosiveArrowEnemiesHit>},
    {"ultimate_damage_dps", Named<UltimateDamageDPS>},
    {"per_adjacent_hero_with_tags", Named<CountAdjacentValdrunsWithTag>},
    {"per_feat", Named<CountFeats>},
    {"per_other_stack_count", Named<CountOtherStackCount>},
    {"monster_has_debuff", Named<HasDebuff>},
    {"check_patron_or_freeplay", Named<CheckPatronOrFreeplay>},
    {"per_active_potion", Named<CountActiveBuffPotions>},
    {"per_vorzak_zombie", Named<CountActiveVorzakZombies>},
    {"per_trabaskin_favored_foe", Named<CountTrabaskinFavoredFoes>},
    {"per_season_level", Named<CountActiveSeasonLevels>},
    {"per_adventure_completed", Named<CountAdventuresCompleted>},
    {"per_area_expr", Named<CountPerAreaExpr>},
    {"per_gold_gained", Named<GetGoldGained>},
    {"per_gold_order_of_magnitude", Named<GetGoldOrderOfMagnitude>},
    {"per_hero_level_past_softcap", Named<GetPerHeroLevelsPastSoftcap>},
    {"per_hero_attribute", Named<GetPerHeroAttribute>},
    {"per_pazzu_ki_points", Named<GetPerPazzuKiPoints>},
    {"velthorna_invoke_duplicity_dist", Named<GetVelthornaInvokeDuplicityDist>},
    {"per_party_stat_average", Named<GetPartyStatAverage>},
    {"per_average_stat_above_value", Named<GetStatAverageOverValue>},
    {"per_patron_perk_purchased", Named<CountPatronPerksPurchased>},
    {"per_patron_variant_complete", Named<CountPatronVariantComplete>},
    {"per_hero_with_shared_alignment", Named<CountHeroesWithSharedAlignment>},
    {"per_familiar_in_play", Named<CountFamiliarsInPlay>},
};

// There is one index for each Row type, not for each table. Whatever span comes with the first
// call is the one indexed, and spans passed later are ignored, so a second table with the same Row
// type would never be searched.
template <class Row>
const Row* FindRow(std::span<const Row> rows, Symbol name)
{
    // Building on first use means that no Symbol is made during static initialization, and the
    // language guarantees that concurrent first calls build it only once.
    static const Dictionary<Symbol, const Row*> byName = [rows] {
        Dictionary<Symbol, const Row*> found;
        for (const Row& row : rows)
            found.Add(Symbol(row.Name), &row);
        return found;
    }();
    // Callers take a null result to mean that the name has no row.
    return byName.Get(name);
}

// Ties AmountRow to its only table. Go through this and FindStacks instead of calling FindRow
// directly, so that the index can't be built from another span.
const AmountRow* FindAmount(Symbol name)
{
    return FindRow<AmountRow>(amountRows, name);
}

const StackRow* FindStacks(Symbol name)
{
    return FindRow<StackRow>(stackRows, name);
}

// Stands in for names that no table knows. As an amount function it changes nothing; as a stack
// function it makes the incoming amount the count.
Quad LeaveAmount(const AmountQuestion& asked)
{
    return asked.Amount;
}

// The changes that a key's "stack_mods" make, one after the other.
Quad ParseMods(Quad value, std::span<const Json> mods)
{
    // Each step works on the result of the one before, so the order in the data matters: 10 with
    // "add" 5 and then "mult" 2 gives 30, the other way round 25. A name that isn't recognized
    // leaves the value as it is.
    for (const Json& mod : mods) {
        const std::string_view name = mod["mod"_sym].AsText().value_or("");
        // The whole number serves the modifiers that take an amount, except "mult", which reads it
        // again as a double so that a factor such as 1.5 keeps its fraction. A "div" by 0 is
        // skipped. "min" sets the lowest value allowed and "max" the highest, so "min" 5 raises 3
        // to 5 and "max" 5 lowers 8 to 5.
        const std::int32_t amount = SafeRead::Int(mod, "amount"_sym);
        if (name == "add")
            value += amount;
        else if (name == "sub" || name == "subtract")
            value -= amount;
        else if (name == "mult" || name == "multiply")
            value *= SafeRead::Double(mod, "amount"_sym);
        else if (name == "div" || name == "divide")
            value = amount != 0 ? value / amount : value;
        else if (name == "min")
            value = Quad::Max(value, amount);
        else if (name == "max" || name == "limit")
            value = Quad::Min(value, amount);
        else if (name == "floor")
            value = Quad::Floor(value);
        else if (name == "ceil" || name == "ceiling")
            value = Quad::Ceiling(value);
    }
    return value;
}

}

// The result can be called without a test: every row has an amount function, and unknown names get
// LeaveAmount.
AmountFunction EffectKeyCollection::GetAmountFunctionByName(Symbol name)
{
    const AmountRow* const row = FindAmount(name);
    return row ? row->Amount : Named<LeaveAmount>;
}

// Unknown names count as not multiplicative, which fits LeaveAmount.
bool EffectKeyCollection::IsAmountFunctionMultiplicative(Symbol name)
{
    const AmountRow* const row = FindAmount(name);
    return row && row->Is == Multiplies;
}

// Unlike the amount lookup, this can return an empty function, so callers must test it. That
// happens for a name such as "add", which has a row in amountRows but no stack function. A name in
// neither table gets LeaveAmount instead, which isn't empty.
StackFunction EffectKeyCollection::GetStackFunctionByName(Symbol name)
{
    if (const StackRow* const row = FindStacks(name))
        return row->Stacks;
    const AmountRow* const row = FindAmount(name);
    return row ? row->Stacks : Named<LeaveAmount>;
}

// Searches in the same order as GetStackFunctionByName, so the flag comes from the same row as the
// function. Keep the two in step. The flag of an amount row counts even when its stack function is
// empty, as with "surplus_cooldown".
bool EffectKeyCollection::IsStackFunctionUserActionDependent(Symbol name)
{
    if (const StackRow* const row = FindStacks(name))
        return row->Is == UserAction;
    const AmountRow* const row = FindAmount(name);
    return row && row->Is == UserAction;
}

// The steps run in a fixed order: base count, bonuses, modifiers, limit, lower bound. Say the
// function counts 3 and two bonuses add 2 and 1, making 6; a "mult" of 2 makes 12, and a "limit"
// of 10 brings it down to 10.
Quad EffectKeyCollection::GetStackAmount(
    EffectKey& key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)
{
    const EffectKeyHandler& handler = key.ParentEffectKeyHandler();
    const Json& data = key.Data();
    // Used here only for reading the name and for reporting. The function gets the separate
    // arguments, because Named builds its own question from them.
    const AmountQuestion asked{&key, query, owner, amount, campaign};
    // A calculator already held by the handler wins; the name in the data is consulted only when
    // there is none.
    StackFunction function = handler.StackCalculator();
    if (!function)
        function = GetStackFunctionByName(asked.Name("amount_func"_sym));
    Quad count;
    // A function that was found takes precedence over "manual_stacking". The handler's stored
    // count is used only when the name leads to a row without a stack function, since unknown
    // names still yield LeaveAmount.
    if (function)
        count = function(&key, query, owner, amount, campaign);
    else if (data.Has("manual_stacking"_sym))
        count = handler.GetStackCount();
    else
        asked.ReportData("counts stacks without saying which");
    // The parent effect may have no bonuses at all, hence the null test. Each bonus key is counted
    // with its own data but with this key's query, owner and campaign. Adding them before the
    // modifiers means that they are scaled and capped along with the base count.
    if (const EffectKeyCollection* const bonuses = key.ParentEffect().EffectBonuses())
        for (EffectKey* const bonus :
            bonuses->GetEffectsByKey("add_upgrade_bonus_by_target"_sym, ParentMode::DontIncludeParents))
            count += CountHeroes(bonus, query, owner, amount, campaign);
    count = ParseMods(count, data["stack_mods"_sym].Items());
    // Applied after the modifiers, so no "mult" or "add" can push the count past it. The test for
    // presence matters, since a limit of 0 is a real limit and leaves no stacks.
    if (data.Has("limit"_sym))
        count = Quad::Min(SafeRead::Int(data, "limit"_sym), count);
    // Subtraction can take the count below zero: 3 with "sub" 5 gives -2, which becomes 0 here.
    // Callers therefore never see a negative number of stacks.
    return Quad::Max(count, 0);
}

// Offers the rule to callers with separate arguments, among them the bonus loop of GetStackAmount.
Quad EffectKeyCollection::CountHeroes(
    EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)
{
    // The qualification is needed: inside the class the bare name finds this member, not the rule
    // in Amounts.
    return Amounts::CountHeroes({key, query, owner, amount, campaign});
}

Quad EffectKeyCollection::CountThulvaranceStacks(
    EffectKey* key, const EffectKeyQueryParams& query, IEffectOwner* owner, Quad amount, ActiveCampaignData* campaign)
{
    return Amounts::CountThulvaranceStacks({key, query, owner, amount, campaign});
}

// Works from a bare percentage and count, without a key or a question, unlike the rule of the same
// name in the table.
Quad EffectKeyCollection::MultAmount(Quad percent, double count)
{
    return Compound(percent, count);
}

// Combines percentages by multiplying their factors instead of adding them: 50 and 20 give 1.5 *
// 1.2 = 1.8, which is 80 and not 70. An empty span gives 0, and a single -100 brings the result to
// -100 whatever the others are.
Quad EffectKeyCollection::MultAmounts(std::span<const Quad> percents)
{
    // Starting from the neutral factor 1 is what makes an empty span come out as no change.
    Quad product = 1;
    for (const Quad percent : percents)
        product *= 1 + percent / 100;
    // Turns the factor back into a percentage, so the result has the same form as the inputs and
    // can be combined again.
    return (product - 1) * 100;
}

}
