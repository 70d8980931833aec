/*
 * Sets up the rules of a battle in which nothing varies by area. The constructor creates the
 * by-area objects, a fixed formation and the monsters' base stats; the methods then compute health
 * from those stats or give a neutral answer. AreaChanged, Clear and ReadGameChanges leave the
 * rules as constructed.
 */
#include "game/rules/game_rules.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/byarea/escort_info.h"
#include "game/rules/byarea/global_effects_info.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/locked_slot_info.h"
#include "game/rules/byarea/monster_changes_by_area.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/byarea/random_monster_wave_info.h"
#include "game/rules/byarea/static_monsters_info.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT GameRules::GameRules()
{
    // Fills a member with a new object of the type it already points to. The *rule sits inside
    // decltype and is not evaluated, so it is fine that the member is still empty. Callers can
    // then use these members without a null check.
    const auto make = [](auto& rule) { rule = New<std::remove_cvref_t<decltype(*rule)>>(); };
    make(GoldMultiplierByArea);
    make(AreaWeather);
    make(DoodadOverrides);
    make(ForceCinematics);
    make(SkipBossLoot);
    make(HideUI);
    make(CapTimeScale);
    make(DisableHotkeys);
    make(BlockGamepadInput);
    make(GlobalEffects);
    make(MonsterReplaceMonstersByID);
    make(AdditionalBosses);
    make(RandomMonsterWaves);
    make(StaticMonsters);
    make(MinAreaUniversalMonsterEffects);
    make(LockedSlots);
    make(Escorts);
    make(SlotOffsets);
    make(HeroDeathWipes);
    make(FormationRemoval);
    make(ForcedSkinsByArea);
    // Ten slots in a wedge: one in column 0 at x 60, then two, three and four, each column 20
    // further back. The numbers in "adj" are positions in this list, counted from 0, and run both
    // ways: slot 0 names 1 and 2, and both name 0. Moving or inserting a slot means renumbering
    // them.
    const Json layout = *Json::Parse(R"({"formation": [
        {"x": 60, "y": 30, "col": 0, "adj": [1, 2]}, {"x": 40, "y": 20, "col": 1, "adj": [0, 2, 3, 4]},
        {"x": 40, "y": 40, "col": 1, "adj": [0, 1, 4, 5]}, {"x": 20, "y": 10, "col": 2, "adj": [1, 4, 6, 7]},
        {"x": 20, "y": 30, "col": 2, "adj": [1, 2, 3, 5, 7, 8]}, {"x": 20, "y": 50, "col": 2, "adj": [2, 4, 8, 9]},
        {"x": 0, "y": 0, "col": 3, "adj": [3, 7]}, {"x": 0, "y": 20, "col": 3, "adj": [3, 4, 6, 8]},
        {"x": 0, "y": 40, "col": 3, "adj": [4, 5, 7, 9]}, {"x": 0, "y": 60, "col": 3, "adj": [5, 8]}]})");
    Formation = New<FormationDef>();
    Formation->ReadData(layout);
    // The data set has to be loaded before a GameRules is built, as this is read once. Without the
    // rule the stats keep their initial values.
    if (const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("monster_base_stats"_sym)) {
        MonsterBaseStats.BaseHealth = SafeRead::Double(rule->Rule, "base_health"_sym);
        MonsterBaseStats.HealthGrowthRate = SafeRead::Double(rule->Rule, "health_growth_rate"_sym);
        MonsterBaseStats.HeathGoldRatio = SafeRead::Double(rule->Rule, "health_gold_ratio"_sym);
        MonsterBaseStats.BaseSpeed = SafeRead::Double(rule->Rule, "base_speed"_sym);
        MonsterBaseStats.SpeedGrowthRate = SafeRead::Double(rule->Rule, "speed_growth_rate"_sym);
        MonsterBaseStats.BaseDPS = SafeRead::Double(rule->Rule, "base_dps"_sym);
        MonsterBaseStats.DPSGrowthRate = SafeRead::Double(rule->Rule, "dps_growth_rate"_sym);
    }
}
UNBUILT Quad GameRules::GetHealthAtLevel(std::int32_t level) const
{
    // Level 1 gives the base, since the power is 0. With a base of 10 and a growth rate of 2,
    // level 4 gives 10 * 2^3 = 80.
    return MonsterBaseStats.BaseHealth * std::pow(MonsterBaseStats.HealthGrowthRate, level - 1);
}
UNBUILT std::int32_t GameRules::GetQuestRequirementMultByArea(std::int32_t) const
{
    // A multiplier, so 1 leaves quest requirements unchanged where 0 would wipe them out.
    return 1;
}
UNBUILT std::optional<std::string> GameRules::GetQuestTextOverrideByArea(std::int32_t) const
{
    return {};
}
UNBUILT const Json* GameRules::GetSpecialAttackHandlerOverride(Symbol, Symbol) const
{
    return nullptr;
}
UNBUILT void GameRules::AreaChanged(std::int32_t, OstvarsGameController&) { }
UNBUILT void GameRules::Clear() { }
UNBUILT void GameRules::ReadGameChanges(std::span<const Json>, std::string_view) { }
UNBUILT AreaDef& GameRules::GetRulesArea(std::int32_t, std::int32_t, AreaDef& area) const
{
    // Hands back the caller's own area, not a copy, so changes made through the result reach the
    // original.
    return area;
}

UNBUILT RandomMonsterInfoBase* GameRules::GetRandomMonster(OstvarsGameController&) const
{
    return nullptr;
}

}
