/*
 * Lists the statistics of UserStatHandler in one table and moves their values between members,
 * Quad numbers and saved Json. An entry ties a name, and for saved fields a key, to a pointer to
 * member, so callers reach a member through a Symbol without a switch over names. Find looks an
 * entry up by name; Get, Set, Read and Save then visit its Member variant and pick the conversion
 * from the member's type at compile time. The table and its index are built on first use and stay
 * unchanged, so pointers to entries can be kept. Entries hold no values: the handler to work on is
 * passed in.
 */
#include "game/user/stats/user_stat_field.h"

#include "base/text.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/safe_read.h"

// Spells the member once and uses it twice, as the Symbol that callers pass to Find and as the
// pointer to member, so the two can't drift apart. Renaming a member therefore renames the
// statistic, and code that asks for it by text, such as "Resets"_sym, has to follow. The key is
// independent: HighestGearLevel is saved as "highest_level_gear". Changing a key cuts the field
// off from values saved earlier, because Read looks for exactly this key. __VA_OPT__ puts in the
// comma only when a saving mode follows.
#define STAT(name, key, ...)                                                                                           \
    {                                                                                                                  \
        Symbol(#name), Symbol(key), &UserStatHandler::name __VA_OPT__(, ) __VA_ARGS__                                  \
    }
// Makes an entry with an empty key and Saving::No. Such a field can still be found, read and
// written by name, as SecondsPlayed is, but it has no key of its own to be stored under.
// UserStatHandler::UpdateStatByStatKey passes over empty keys when it matches a key from the
// server against the table.
#define RUNTIME(name)                                                                                                  \
    {                                                                                                                  \
        Symbol(#name), Symbol(), &UserStatHandler::name, Saving::No                                                    \
    }

namespace game
{

// Returns a view of the one shared table, not a copy. The view stays valid because the vector is a
// const static local, so it can't grow and move its entries.
std::span<const UserStatField> UserStatField::All()
{
    // Built on the first call; the language makes other threads wait until that is done. To add a
    // statistic, declare the member in UserStatHandler and add a line here. Its type must be one
    // that the Member variant can hold and that Read and Save have a branch for. Without a third
    // argument the entry keeps StatField's default saving mode. Keep the keys distinct:
    // UpdateStatByStatKey takes the first entry whose key matches, so a second one with the same
    // key would not be reached from there. Apart from that, the order of the lines has no effect
    // on the lookups.
    static const std::vector<UserStatField> all{
        STAT(ChatPopupSeen, "chat_popup_seen"),
        STAT(Resets, "resets"),
        STAT(AutomaticResets, "automatic_resets", Saving::No),
        STAT(HighestGoldHoardedEver, "highest_gold_hoarded_ever"),
        STAT(MonsterKills, "monster_kills"),
        STAT(BossKills, "boss_kills"),
        STAT(HeroesKilled, "heroes_killed"),
        STAT(GoldGainedOnPreviousResets, "gold_gained_on_previous_resets"),
        STAT(TotalHeroLevels, "total_hero_levels"),
        STAT(MostHeroesUnlocked, "most_heroes_unlocked"),
        STAT(CommunityValdrun, "community_valdrun", Saving::No),
        STAT(Clicks, "clicks"),
        STAT(TivarelTotalHealing, "tivarel_total_healing"),
        STAT(TivarelTotalHealingTH, "tivarel_total_healing_t_h"),
        STAT(PilvanaDamageTaken, "pilvana_damage_taken"),
        STAT(PilvanaDamageTakenTH, "pilvana_damage_taken_t_h"),
        STAT(OrzevaneBothAbilities, "orzevane_both_abilities"),
        STAT(YolandrisTotalShield, "yolandris_total_shield"),
        STAT(YolandrisTotalShieldTH, "yolandris_total_shield_t_h"),
        STAT(OrzennaBondHuman, "orzenna_bond_human"),
        STAT(OrzennaBondElf, "orzenna_bond_elf"),
        STAT(OrzennaBondExotic, "orzenna_bond_exotic"),
        STAT(OrzennaBonds, "orzenna_bonds"),
        STAT(GruvikUltimateKills, "gruvik_ultimate_kills"),
        STAT(MarvethBurnBoss, "marveth_burn_boss"),
        STAT(VennikDarkLuckGold, "vennik_dark_luck_gold"),
        STAT(NuvrelShieldingBiteAmount, "nuvrel_shielding_bite_amount"),
        STAT(NuvrelShieldingFury, "nuvrel_shielding_fury"),
        STAT(UnlockSelvadiBeforeArea50, "unlock_selvadi_before_area_50"),
        STAT(ThulmorFireBreathHits, "thulmor_fire_breath_hits"),
        STAT(ThulmorFireBreathUses, "thulmor_fire_breath_uses"),
        STAT(HighestVolsarinOrbStack, "highest_volsarin_orb_stack"),
        STAT(HollivaneKillsWithGlee, "hollivane_kills_with_glee"),
        STAT(MendoralBringTheHeat, "mendoral_bring_the_heat"),
        STAT(BanditsHarvestHighestArea, "bandits_harvest_highest_area"),
        STAT(SennivarraVariantsCompleted, "sennivarra_variants_completed"),
        STAT(BossesKilledWithKiStrikeActive, "bosses_killed_with_ki_strike_active"),
        STAT(UniqueAdventuresCompleted, "unique_adventures_completed"),
        STAT(UniqueVariantsCompleted, "unique_variants_completed"),
        STAT(QuovAdventuresCompleted, "quov_adventures_completed"),
        STAT(SkarrowmereAdventuresCompleted, "skarrowmere_adventures_completed"),
        STAT(DraskhalAdventuresCompleted, "draskhal_adventures_completed"),
        STAT(SkallverneAdventuresCompleted, "skallverne_adventures_completed"),
        STAT(HarvaloomAdventuresCompleted, "harvaloom_adventures_completed"),
        STAT(QuorathisAdventuresCompleted, "quorathis_adventures_completed"),
        STAT(HighestGearLevel, "highest_level_gear"),
        STAT(NumShinyGearObtained, "num_shiny_gear_obtained"),
        STAT(LootGained, "loot_gained"),
        STAT(CommonLootGained, "common_loot_gained"),
        STAT(UncommonLootGained, "uncommon_loot_gained"),
        STAT(RareLootGained, "rare_loot_gained"),
        STAT(EpicLootGained, "epic_loot_gained"),
        STAT(TreasureChestsOpened, "chests_opened", Saving::No),
        STAT(RareChestsBoughtPremium, "rare_chests_bought_premium", Saving::No),
        STAT(RareGenericChestsBoughtPremium, "rare_generic_chests_bought_premium", Saving::No),
        STAT(ValdrunsFullyEquipped, "valdruns_fully_equipped"),
        STAT(NumHeroesBenched, "num_heroes_benched"),
        STAT(NormalDefeats, "normal_defeats"),
        STAT(BossDefeats, "boss_defeats"),
        STAT(BossDefeatsOnHighestLevel, "boss_defeats_on_highest_level"),
        STAT(RecoveriesNormal, "recoveries_normal"),
        STAT(RecoveriesBoss, "recoveries_boss"),
        STAT(TutorialSeen, "tutorial_seen", Saving::AsBool),
        STAT(BenchProtipSeen, "bench_protip_seen", Saving::AsBool),
        STAT(HighestHeroUnlockedEver, "highest_hero_unlocked_ever"),
        STAT(AbilityBarShown, "ability_bar_shown"),
        STAT(BuffInventoryShown, "buff_inventory_shown"),
        STAT(ForcedTutorialDone, "forced_tutorial_done"),
        STAT(WalkAwayProtipSeen, "walk_away_proptip_seen"),
        STAT(CreditsSeen, "credits_seen"),
        STAT(RateUsProtipSeen, "rate_us_protip_seen"),
        STAT(SwappingProtipSeen, "swapping_protip_seen"),
        STAT(AdBonusProtipSeen, "ad_bonus_protip_seen"),
        STAT(MobileRateUsProtipSeen, "mobile_rate_us_protip_seen"),
        RUNTIME(VerifiedLootStats), // saved as a version
        STAT(HighestPercentDPSFromFemales, "highest_percent_dps_from_females"),
        STAT(HighestDPSEver, "highest_dps_ever"),
        STAT(LocalDeviceInstallTime, "local_device_install_time"),
        STAT(TalentLevelsPurchased, "talent_levels_purchased", Saving::No),
        STAT(TalentRespecsDone, "talent_respecs_done", Saving::No),
        STAT(MultiLevelTalentsMaxed, "multi_level_talents_maxed", Saving::No),
        STAT(HighestTalentLevelsPurchased, "highest_talent_levels_purchased", Saving::No),
        STAT(HighestMultiLevelTalentsMaxed, "highest_multi_level_talents_maxed", Saving::No),
        STAT(OstvarsRecruited, "ostvars_recruited"),
        STAT(DovixCantrip1Kills, "dovix_cantrip_1_kills"),
        STAT(DovixCantrip2Kills, "dovix_cantrip_2_kills"),
        STAT(DovixCantrip3Kills, "dovix_cantrip_3_kills"),
        STAT(Area175UlvennaSpecA, "area_175_ulvenna_spec_a"),
        STAT(Area175UlvennaSpecB, "area_175_ulvenna_spec_b"),
        STAT(Area175UlvennaSpecC, "area_175_ulvenna_spec_c"),
        STAT(GelvannaTotalShield, "gelvanna_total_shield"),
        STAT(GelvannaTotalHealing, "gelvanna_total_healing"),
        STAT(TulvoFrontMelee, "tulvo_front_melee"),
        STAT(TulvoBackMelee, "tulvo_back_melee"),
        STAT(TulvoFrontRanged, "tulvo_front_ranged"),
        STAT(TulvoBackRanged, "tulvo_back_ranged"),
        STAT(TulvoFrontMagic, "tulvo_front_magic"),
        STAT(TulvoBackMagic, "tulvo_back_magic"),
        STAT(TulvoSpecializations, "tulvo_specializations"),
        STAT(TavimelleTempoMaxSeconds, "tavimelle_tempo_max_seconds"),
        STAT(MostTumbekCrossbowHits, "most_tumbek_crossbow_hits"),
        STAT(OmbrelSaveTheDay, "ombrel_save_the_day"),
        STAT(PazzuFinishHim, "pazzu_finish_him"),
        STAT(DavrienneConsecutiveCrits, "davrienne_consecutive_crits"),
        STAT(DoritheUltTrampled, "dorithe_ult_trampled"),
        STAT(FeswickExtraAttacks, "feswick_extra_attacks"),
        STAT(SkorritPacingSeconds, "skorrit_pacing_seconds"),
        STAT(KessimConsecutiveHits, "kessim_consecutive_hits", Saving::No),
        STAT(RovethConsecutiveHits, "roveth_consecutive_hits"),
        STAT(DaskuMulticulturalLeadership, "dasku_multicultural_leadership"),
        STAT(TorskaldStuns, "torskald_stuns"),
        STAT(KesperahHellishRebukeKills, "kesperah_hellish_rebuke_kills"),
        STAT(VostragCommandStuns, "vostrag_command_stuns"),
        STAT(BelizzraMaxedStacks, "belizzra_maxed_stacks"),
        STAT(BratheHexedMonsters, "brathe_hexed_monsters"),
        STAT(OskavaTotalHealing, "oskava_total_healing"),
        STAT(TotalVosmariUltimateKills, "total_vosmari_ultimate_kills"),
        STAT(ThessopUltimateBossStacks, "thessop_ultimate_max_stacks"),
        STAT(DrevaskelTotalGems, "drevaskel_total_gems", Saving::No),
        STAT(WimmaDeflectedAttacks, "wimma_deflected_attacks"),
        STAT(YsvelElectrifiedEnemies, "ysvel_electrified_enemies"),
        STAT(WizzikUltimatesUsed, "wizzik_ultimates_used"),
        STAT(TotalZwikkaUltimateHits, "zwikka_ultimate_hits"),
        STAT(GharvoRapidStrikesTriggered, "gharvo_rapid_strikes_triggered"),
        STAT(GharvoLetsGetDownToBusiness, "gharvo_lets_get_down_to_business"),
        STAT(HazzlebyMobbikMaxedTime, "hazzleby_mobbik_maxed_time"),
        STAT(TorvikaDashAreas, "torvika_dash_areas"),
        STAT(PobbinBoxedEnemies, "pobbin_boxed_enemies"),
        STAT(SabraelStacks, "sabrael_stacks"),
        STAT(HobbelgrundMaxedStacksTime, "hobbelgrund_maxed_stacks_time"),
        STAT(TolvekAdjacentMirrors, "tolvek_adjacent_mirrors"),
        STAT(ObrixResolutionTriggers, "obrix_resolution_triggers"),
        STAT(VoddekEnemyKilledWithMaxPlagues, "voddek_enemy_killed_with_max_plagues"),
        STAT(SevrithOneUppedAttacks, "sevrith_one_upped_attacks"),
        STAT(QuisselmarSmellOVision, "quisselmar_smell_o_vision"),
        STAT(TotalPaidUpFrontGold, "total_paid_up_front_gold"),
        STAT(WellWorthIt, "well_worth_it"),
        STAT(TazraniFeelingImpish, "tazrani_feeling_impish"),
        STAT(OmbriscaSupremeSpores, "ombrisca_supreme_spores"),
        STAT(TarvuDivinePatience, "tarvu_divine_patience"),
        STAT(TarvuSteelbonesStacks, "tarvu_steelbones_stacks"),
        STAT(TarvuSprintStacks, "tarvu_sprint_stacks"),
        STAT(TarvuAreasSkipped, "tarvu_areas_skipped"),
        STAT(BelvanReturnToKorvenholt, "belvan_return_to_korvenholt"),
        STAT(SylvathLongTimeComing, "sylvath_long_time_coming"),
        STAT(SylvathLingeringAnger, "sylvath_lingering_anger"),
        STAT(ZelkaSamplesCollected, "zelka_samples_collected"),
        STAT(LindrowEveryoneLuckyAreas, "lindrow_everyone_lucky"),
        STAT(MirrickWeffelActiveIndex, "mirrick_weffel_active_index"),
        STAT(MirrickWeffelLongRestActiveStacks, "mirrick_weffel_long_rest_active_stacks"),
        STAT(MirrickWeffelLongRestRestingStacks, "mirrick_weffel_long_rest_resting_stacks"),
        STAT(MirrickWeffelGetSomeRest, "mirrick_weffel_get_some_rest"),
        STAT(RuskelMaxSecondsAllFessali, "ruskel_max_seconds_all_fessali"),
        STAT(RuskelArmyOfFessali, "ruskel_army_of_fessali"),
        STAT(FezzorkTotalPowerArmorConsumed, "fezzork_total_power_armor_consumed"),
        STAT(VassiloraMasterTracker, "vassilora_master_tracker"),
        STAT(VassiloraThreatTracking, "vassilora_threat_tracking"),
        STAT(MavrelWhirlOfSteelKills, "mavrel_whirl_of_steel_kills"),
        STAT(DunviKiExplosionHits, "dunvi_ki_explosion_hits"),
        STAT(PazzuStuns, "pazzu_stuns"),
        STAT(OsselBrokenRNGLastSpeedyBuffIndex, "ossel_broken_rng_last_speedy_buff_index"),
        STAT(OsselBrokenRNGLastAreaCompleted, "ossel_broken_rng_last_area_completed"),
        STAT(OsselBrokenRNGAreaCompletedCount, "ossel_broken_rng_area_completed_count"),
        STAT(VashkulZealotStacksLifetime, "vashkul_lifetime_zealot_stacks"),
        STAT(TamsivaleMonstersSlowed, "tamsivale_monsters_slowed"),
        STAT(TeodrinElementalAdeptExplosions, "teodrin_elemental_adapt_explosions"),
        STAT(ThyvarnCelebrationExplosions, "thyvarn_celebration_explosions"),
        STAT(VessikMonstersSlowed, "vessik_monsters_slowed"),
        STAT(SkovvalMaxAreas, "skovval_max_areas"),
        STAT(VyndraBossKillsWithFlamingWings, "vyndra_bosss_kills_with_flaming_wings"),
        STAT(VelmiraWexalKnowsBest, "velmira_wexal_knows_best"),
        STAT(DakkelDaggersForDays, "dakkel_daggers_for_days"),
        STAT(YembraFarmersGottaFarm, "yembra_farmers_gotta_farm"),
        STAT(SemparraKessavaroDefenders, "semparra_kessavaro_defenders"),
        STAT(LiomaValdrunsOfMorivex, "lioma_valdruns_of_morivex"),
        STAT(BasimelNobleSacrifice, "basimel_noble_sacrifice"),
        STAT(SodrekNoYoureGrumpy, "sodrek_no_youre_grumpy"),
        STAT(ObunaMakeEmGlow, "obuna_make_em_glow"),
        STAT(KivessaReadyForAnything, "kivessa_ready_for_anything"),
        STAT(SgtVanterSollvenhaarStrong, "sgt_vanter_sollvenhaar_strong"),
        STAT(OshvelAchievement, "oshvel_achievement"),
        STAT(QuompsAllOut, "quomps_all_out"),
        STAT(TovraMonstersPainted, "tovra_monsters_painted"),
        STAT(TovraPaintTheTown, "tovra_paint_the_town"),
        STAT(ThoskAllTimeMaxHypeStacks, "thosk_all_time_max_hype_stacks"),
        STAT(FizzetIsaidHURRY, "fizzet_i_said_hurry"),
        STAT(VarrathonMonsterMash, "varrathon_monster_mash"),
        STAT(GaskolFeralBunny, "gaskol_feral_bunny"),
        STAT(MalvisseHordeCreation, "malvisse_horde_creation"),
        STAT(SkelvMyGoldPiece, "skelv_my_gold_piece"),
        STAT(RexaMyWorkHereIsDone, "rexa_my_work_here_is_done"),
        STAT(RexaItchyTriggerFinger, "rexa_itchy_trigger_finger"),
        STAT(TobrandInTheMoodToBeQuiteRude, "tobrand_in_the_mood_to_be_quite_rude"),
        STAT(ZhelvannaIGuessWeFight, "zhelvanna_i_guess_we_fight"),
        STAT(MurrabuMeetTheMurrabus, "murrabu_meet_the_murrabus"),
        STAT(ShorvickEvenThePlayingField, "shorvick_even_the_playing_field"),
        STAT(DAchievement, "d_achievement"),
        STAT(TekvarImALittleTikkorShortAndStout, "tekvar_im_a_little_tikkor_short_and_stout"),
        STAT(DevrinnaAchieveMints, "devrinna_achieve_mints"),
        STAT(ZulemisLostMemories, "zulemis_lost_memories"),
        STAT(ZulemiShocking, "zulemis_shocking"),
        STAT(RosmerinaCenterOfAttention, "rosmerina_center_of_attention"),
        STAT(DrusemaraForVendraskel, "drusemara_for_vendraskel"),
        STAT(WezzoDeposit, "wezzo_deposit"),
        STAT(WezzoEnemiesKilledWhileWallActive, "wezzo_enemies_killed_while_wall_active"),
        STAT(TuppardToAtoneOrNotToAtonePacked, "tuppard_to_atone_or_not_to_atone_packed"),
        STAT(MerovinTotalWeatherStacks, "merovin_total_weather_stacks"),
        STAT(ZolgrathChaoticConclusion, "zolgrath_chaotic_conclusion"),
        STAT(TressalFavoredExFoes, "tressal_favored_ex_foes"),
        STAT(RuvvoPackItUp, "ruvvo_pack_it_up"),
        STAT(MissionsCompleted, "missions_completed", Saving::No),
        STAT(MissionsSucceeded, "missions_succeeded", Saving::No),
        STAT(TotalHeroesInjured, "total_heroes_injured", Saving::No),
        STAT(TotalHeroesSentOnMissions, "total_heroes_sent_on_missions", Saving::No),
        STAT(FeatSlotsUnlocked, "feat_slots_unlocked"),
        STAT(HighestFeatsInFormation, "highest_feats_in_formation"),
        STAT(FeatsPurchasedWithGems, "feats_purchased_with_gems"),
        STAT(FeatsFoundInChests, "feats_found_in_chests"),
        STAT(PatronUniqueVariantsCompleted, "patron_unique_variants_completed"),
        STAT(PatronFreePlaysCompleted, "patron_free_plays_completed"),
        STAT(PatronHasCappedFreePlayCurrency, "patron_has_capped_free_play_currency"),
        STAT(PatronHighestPerkLevelsUnlocked, "patron_highest_perk_levels_unlocked"),
        STAT(PatronShopItemsPurchased, "patron_shop_items_purchased"),
        STAT(FreePlaysCompleted, "free_plays_completed"),
        STAT(CrowsShot, "crows_shot"),
        STAT(Level100BossQuickBeat, "level_100_boss_quick_beat"),
        STAT(FamiliarsPlaced, "familiars_placed"),
        STAT(CompletedAdventuresVariantsAndPatronVariantsC22, "completed_adventures_variants_and_patron_variants_c22",
            Saving::No),
        STAT(EverSetAutoprogress, "ever_set_autoprogress"),
        STAT(TikkorBeta, "tikkor_beta"),
        STAT(NumUnlockedInstances, "num_unlocked_instances", Saving::No),
        STAT(TikkorCoreAssigned, "tikkor_core_assigned", Saving::No),
        STAT(ValdrunsActive, "valdruns_active"),
        STAT(EnabledAutomation, "enabled_automation"),
        STAT(TikkorBuffUses, "tikkor_buff_uses"),
        STAT(HighestTikkorCoreLevel, "highest_tikkor_core_level", Saving::No),
        STAT(TikkorCoresUnlocked, "tikkor_cores_unlocked", Saving::No),
        STAT(TikkorEpicOutput, "tikkor_epic_output"),
        STAT(TikkorCoreTwoOutputs, "tikkor_core_two_outputs"),
        STAT(TikkorCoreEveryOutput, "tikkor_core_every_output"),
        STAT(TikkorCoreEveryOutputEpic, "tikkor_core_every_output_epic"),
        STAT(TikkorSuperchargeOutput, "tikkor_supercharge_output"),
        STAT(TikkorSupercharge250, "tikkor_supercharge_250"),
        STAT(TikkorHighestFlowToOutput, "tikkor_highest_flow_to_output"),
        STAT(TikkorLowestFlowToOutput, "tikkor_lowest_flow_to_output"),
        STAT(TikkorFlowToAllOutputsAtLeast, "tikkor_flow_to_all_outputs_at_least"),
        STAT(TikkorFlowBelowDecimals, "tikkor_flow_below_decimals"),
        STAT(LastNewsSeenTimestamp, "last_news_seen_timestamp"),
        STAT(LastChangelogSeenTimestamp, "last_changelog_seen_timestamp"),
        RUNTIME(SecondsPlayed),
        RUNTIME(AchievementsUnlocked),
        RUNTIME(TotalDefeats),
        RUNTIME(RecoveriesTotal),
        RUNTIME(HighestAreaCompletedOverAllCampaigns),
        RUNTIME(WexoNumStarfarersSpyglassTypes),
        RUNTIME(PatronUnlocked),
        RUNTIME(PatronInfluenceEarned),
        RUNTIME(PatronCurrencyEarned),
        RUNTIME(WildCryUsed),
        RUNTIME(BazzoonTikkorComponentsCollected),
    };
    return all;
}

// Looks for the Name, which is the member's spelling such as "BossKills", and not for the saved
// key "boss_kills". A name outside the table gives null, and the callers in UserStatHandler rely
// on that to move on to server statistics, computed ones or the parent class.
const UserStatField* UserStatField::Find(Symbol name)
{
    // The lambda is called on the spot, so the index is built once and later lookups don't have to
    // walk the whole table. All() finishes its own static while this one is still being built, so
    // at exit the index is destroyed before the entries it points to.
    static const auto byName = [] {
        Dictionary<Symbol, const UserStatField*> fields;
        // The loop variable has to be a reference. With a copy, the index would store the address
        // of a loop variable that is gone after each pass, instead of the address of the entry in
        // the table.
        for (const UserStatField& field : All())
            fields.Add(field.Name, &field);
        return fields;
    }();
    return byName.Get(name);
}

// Gives the member's value as a Quad, the common type in which UserStatHandler compares and adds
// statistics whatever type they are stored in. It reads the member alone, while
// UserStatHandler::GetStatValue looks into serverStats first and may therefore answer differently
// for the same name.
Quad UserStatField::Get(const UserStatHandler& stats) const
{
    // The lambda is generic, so the compiler makes one version of it for each pointer type in the
    // variant, and the pointer held in Member selects the version at run time. A bool member comes
    // out as 1 or 0, which fits the comparison with 1 in Set.
    return std::visit([&](auto member) { return Quad(stats.*member); }, Member);
}

// Converts the Quad to the member's type and stores it, nothing more: no event is fired and
// serverStats isn't touched. Code whose change must be noticed goes through
// UserStatHandler::SetStatValue, which calls this and then StatChanged. Get may return something
// other than what was passed here, since an integer member can't hold a fraction and a bool keeps
// only whether the value was 1.
void UserStatField::Set(UserStatHandler& stats, Quad value) const
{
    // The type of the expression stats.*member is a reference, so the reference is stripped before
    // T is compared. Left in place, it would make the tests for Quad, bool and floating point all
    // fail, and those members would end up in the integer branch.
    std::visit(
        [&](auto member) {
            using T = std::remove_reference_t<decltype(stats.*member)>;
            // Only the branch that fits T is compiled for a given member. A bool becomes true for
            // exactly 1, so 2 gives false. Integers are clamped to the limits of T before the
            // cast: 3,000,000,000 for a signed 32-bit member is stored as 2,147,483,647, and -5
            // for an unsigned one as 0. The limits pass through a signed 64-bit integer, which is
            // wide enough for the types that Read handles; the maximum of an unsigned 64-bit type
            // would turn into -1 there.
            if constexpr (std::is_same_v<T, Quad>)
                stats.*member = value;
            else if constexpr (std::is_same_v<T, bool>)
                stats.*member = value == 1;
            else if constexpr (std::is_floating_point_v<T>)
                stats.*member = static_cast<T>(value);
            else
                stats.*member = static_cast<T>(engine::Utils::ClampQuad(
                    value, std::int64_t(std::numeric_limits<T>::min()), std::int64_t(std::numeric_limits<T>::max())));
        },
        Member);
}

// Loads one member from saved data by Key. The saving mode isn't consulted, so an entry marked
// Saving::No also takes a value if the data has its key. As with Set, no event is fired, so
// listeners learn nothing of the loaded values from here.
void UserStatField::Read(UserStatHandler& stats, const Json& saved) const
{
    // A missing key leaves the member as it is, so a statistic added after the data was saved
    // keeps its starting value instead of being reset.
    if (!saved.Has(Key))
        return;
    std::visit(
        [&](auto member) {
            // A reference, because the branches below both pass the current value to SafeRead and
            // assign the result to the member. With a plain copy the loaded value would be lost
            // when the lambda returns.
            auto& value = stats.*member;
            using T = std::remove_reference_t<decltype(value)>;
            // Picks the reader by the member's type. A bool is read as a number and compared with
            // 1, which matches the 0 or 1 that Save writes for an ordinary flag. The last branch
            // is for Quad: its assignment runs in any case, and the condition after the semicolon
            // only decides whether the result is replaced by 0. This keeps an infinite total out
            // of the member, where adding to it could never bring it back to a finite number. A
            // new integer type without a branch of its own would land here and fail to compile, as
            // it has no IsFinite.
            if constexpr (std::is_same_v<T, std::int32_t>)
                value = SafeRead::DoubleRounded(saved, Key, value);
            else if constexpr (std::is_same_v<T, bool>)
                value = SafeRead::DoubleRounded(saved, Key, value) == 1;
            else if constexpr (std::is_same_v<T, std::int64_t>)
                value = SafeRead::Long(saved, Key, value);
            else if constexpr (std::is_same_v<T, std::uint32_t>)
                value = SafeRead::UInt(saved, Key, value);
            else if constexpr (std::is_floating_point_v<T>)
                value = static_cast<T>(SafeRead::Double(saved, Key, value));
            else if (value = SafeRead::Quad(saved, Key, value); !value.IsFinite())
                value = 0;
        },
        Member);
}

// Turns one member into the Json value that belongs under Key; putting it there is up to the
// caller. The saving mode matters only for bool members, and Saving::No isn't tested here, so a
// caller that wants to leave such entries out has to check How before calling.
Json UserStatField::Save(const UserStatHandler& stats) const
{
    // The return type is spelled out because the branches return different types, among them Json,
    // text and plain integers. All versions of the lambda must also agree on one type for
    // std::visit.
    return std::visit(
        [&](auto member) -> Json {
            // The local copy is const, so decltype gives a const type. Without removing the const,
            // none of the is_same_v tests below would match.
            const auto value = stats.*member;
            using T = std::remove_const_t<decltype(value)>;
            // Quad and unsigned 32-bit values are written as text, signed integers as numbers.
            // JSON has no notation for infinity or NaN, so a Quad or floating-point value that
            // isn't finite becomes a default Json instead of a number. A flag is written as true
            // or false under Saving::AsBool and otherwise as 1 or 0. A change of format here needs
            // a matching change in Read, which chooses its reader by the same member types.
            if constexpr (std::is_same_v<T, Quad>)
                return value.IsFinite() ? Json(value.ToString()) : Json();
            else if constexpr (std::is_same_v<T, bool>)
                return How == Saving::AsBool ? Json(value) : Json(std::int32_t(value));
            else if constexpr (std::is_same_v<T, std::uint32_t>)
                return base::Concat(value);
            else if constexpr (std::is_floating_point_v<T>)
                return std::isfinite(value) ? Json(double(value)) : Json();
            else
                return value;
        },
        Member);
}

}
