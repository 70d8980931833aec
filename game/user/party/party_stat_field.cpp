/*
 * Builds the one table that ties members of PartyStats to symbols, so that other code can go
 * through the statistics in a loop instead of naming each member. An entry joins the member's own
 * name, a separate key, a pointer to the member and, where given, a Saving choice. The table holds
 * no values: a reader applies the member pointer to a PartyStats of its choice. It is built on the
 * first call of All() and shared by all later ones.
 */
#include "game/user/party/party_stat_field.h"

// Makes one table entry. STAT(Gold, "gold") becomes { Symbol("Gold"), Symbol("gold"),
// &PartyStats::Gold }, and a third argument such as Saving::No is appended after a comma that
// __VA_OPT__ adds just when it is needed. Without that argument the entry takes StatField's own
// default. Because #name is the member's spelling, renaming a member changes the first symbol too,
// while the key stays as written. A misspelt member fails to compile; a misspelt key does not.
#define STAT(name, key, ...)                                                                                           \
    {                                                                                                                  \
        Symbol(#name), Symbol(key), &PartyStats::name __VA_OPT__(, ) __VA_ARGS__                                       \
    }

namespace game
{

using Saving = PartyStatField::Saving;

// A new statistic needs both a member in PartyStats and a line here, as nothing links the two
// automatically. The members without an entry are ThisResetLoaded, those whose names begin with
// Instrumented, and the dictionaries for monster tags and weather. The listed members are
// integers, Quad, floating point and bool, so a member of another type also needs StatField to
// accept a pointer to it.
template <>
std::span<const PartyStatField> PartyStatField::All()
{
    // A local static is set up once, on first use, even if several threads call at the same time.
    // Keys are written out because they can't be derived from the member names: DSpec1HeroId goes
    // by "quarrom_spec1_hero_id" and MendoralGOATPirateStacks by "mendoral_goat_pirate". Having a
    // key does not imply saving, as LastChooseObjectiveTime has one and is still marked
    // Saving::No.
    static const std::vector<PartyStatField> all{
        STAT(DPS, "dps"),
        STAT(ClickDamage, "click_damage"),
        STAT(Gold, "gold"),
        STAT(GoldGained, "gold_gained"),
        STAT(GlobalDPSMultiplier, "global_dps_multiplier"),
        STAT(GlobalClickDamageDPSPercent, "global_click_damage_dps_percent"),
        STAT(StaticRandomSeed, "static_random_seed"),
        STAT(WipesThisReset, "wipes_this_reset"),
        STAT(EscortDeathsThisReset, "escort_deaths_this_reset"),
        STAT(TimeWarpsUsedThisReset, "time_warps_used_this_reset"),
        STAT(SpawnSpeedBuffsUsedThisReset, "spawn_speed_buffs_used_this_reset"),
        STAT(LastChosenAdventureID, "last_chosen_adventure_id"),
        STAT(ThisResetMonsterKills, "this_reset_monster_kills"),
        STAT(ThisResetBossKills, "this_reset_boss_kills"),
        STAT(ThisResetDistractionsClicked, "this_reset_distractions_clicked"),
        STAT(ThisResetSilverChestsFound, "this_reset_silver_chests_found"),
        STAT(ThisResetGoldChestsFound, "this_reset_gold_chests_found"),
        STAT(ThisResetGemsEarned, "this_reset_gems_earned"),
        STAT(ThisResetDamageDealt, "this_reset_damage_dealt"),
        STAT(ThisResetHighestDamageDealt, "this_reset_highest_damage_dealt"),
        STAT(ThisResetHighestDamageDealtHeroID, "this_reset_highest_damage_dealt_hero_id"),
        STAT(ThisResetHighestBaseDamageDealt, "this_reset_highest_base_damage_dealt"),
        STAT(ThisResetHighestBaseDamageDealtHeroID, "this_reset_highest_base_damage_dealt_hero_id"),
        STAT(ThisResetDamageTaken, "this_reset_damage_taken"),
        STAT(ThisResetDamageHealed, "this_reset_damage_healed"),
        STAT(ThisResetDeaths, "this_reset_deaths"),
        STAT(HighestGoldHoarded, "highest_gold_hoarded"),
        STAT(LastChooseObjectiveTime, "last_choose_objective_time", Saving::No),
        STAT(DrevaskelCurrentAdventureGems, "drevaskel_current_adventure_gems", Saving::No),
        STAT(OmbrelHauntedDeaths, "ombrel_haunted_deaths"),
        STAT(ZelkaMonsterHearts, "zelka_monster_hearts"),
        STAT(ZelkaMonsterBrains, "zelka_monster_brains"),
        STAT(ZelkaMonsterBrainsHighestLevel, "zelka_monster_brains_highest_level"),
        STAT(SkovvalVlorpAreas, "skovval_vlorp_areas"),
        STAT(SkovvalTribbAreas, "skovval_tribb_areas"),
        STAT(SkovvalOzzelAreas, "skovval_ozzel_areas"),
        STAT(BasimelEffectiveAdventureHealing, "basimel_effective_adventure_healing"),
        STAT(ThyvarnGenerousDjinnValdruns, "thyvarn_generous_djinn_valdruns"),
        STAT(KivessaStance, "kivessa_stance"),
        STAT(OshvelAreasComplete, "oshvel_areas_complete"),
        STAT(OshvelFA1ActiveType, "oshvel_fa1_active_type"),
        STAT(OshvelFA1ActiveStat, "oshvel_fa1_active_stat"),
        STAT(OshvelFA1KStacks, "oshvel_fa1_k_stacks"),
        STAT(OshvelFA1MStacks, "oshvel_fa1_m_stacks"),
        STAT(OshvelFA1GStacks, "oshvel_fa1_g_stacks"),
        STAT(OshvelFA1FStacks, "oshvel_fa1_f_stacks"),
        STAT(MendoralGOATPirateStacks, "mendoral_goat_pirate"),
        STAT(ActiveQuomp0, "active_quomp_0"),
        STAT(ActiveQuomp1, "active_quomp_1"),
        STAT(ActiveQuomp2, "active_quomp_2"),
        STAT(VarrathonRepeatedImitationStacks, "varrathon_repeated_imitation_stacks"),
        STAT(SkelvOneGoldPiece, "skelv_one_gold_piece"),
        STAT(MurrabuVersionNumber, "murrabu_version_number"),
        STAT(MurrabuBossLevelsCompleteWhileAlive, "murrabu_boss_levels_completed_while_alive"),
        STAT(MurrabuSoulStacks, "murrabu_soul_stacks"),
        STAT(MurrabuIsSpirit, "murrabu_is_spirit"),
        STAT(DSpec1HeroId, "quarrom_spec1_hero_id"),
        STAT(DSpec1SlotId, "quarrom_spec1_slot_id"),
        STAT(TekvarAwardedEXP, "tekvar_awarded_exp"),
        STAT(TekvarPendingEXP, "tekvar_pending_exp"),
        STAT(DrusemaraSearchForTheCrownNumEnemies, "drusemara_search_for_the_crown_num_enemies"),
        STAT(DrusemaraSearchForTheCrownLevelReached, "drusemara_search_for_the_crown_level_reached"),
        STAT(DrusemaraSearchForTheCrownUltsUsed, "drusemara_search_for_the_crown_ults_used"),
        STAT(DrusemaraUltimatePowerStacks, "drusemara_ultimate_power_stacks"),
        STAT(MerovinHighestAreaContributedToWeatherStacks, "merovin_highest_area_contributed_to_weather_stacks"),
        STAT(BazzoonTikkorComponentsCollected, "bazzoon_tikkor_components_collected", Saving::No),
        STAT(BazzoonTikkorComponentsCollectedThisAdventure, "bazzoon_tikkor_components_collected_this_adventure",
            Saving::No),
        STAT(ConsecutiveOfflineSeconds, "consecutive_offline_seconds", Saving::No),
        STAT(SecondsSinceReset, "", Saving::No),
        STAT(HighestAreaCompletedEverThisCampaign, "", Saving::No),
        STAT(GoldGainedInLastMinute, "", Saving::No),
        STAT(HeroUpgradesPurchasedThisReset, "", Saving::No),
        STAT(TwentyMonstersOnScreenThisArea, "", Saving::No),
        STAT(MonstersKilledAfter20MonstersOnScreen, "", Saving::No),
        STAT(OmbrelRevived, "", Saving::No),
        STAT(GharvoResurrectionChargesUsed, "", Saving::No),
        STAT(SkovvalMaxAreas, "", Saving::No),
        STAT(UpgradeHaunted, "", Saving::No),
        STAT(UpgradeHauntedV2, "", Saving::No),
    };
    // The span points into the vector without copying it. It stays valid for callers because the
    // vector is static and const, so it neither goes away on return nor moves its elements.
    return all;
}

}
