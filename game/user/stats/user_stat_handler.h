/*
 * Keeps an account's statistics in public fields and in dictionaries keyed by id, symbol or text,
 * and lets other code reach them by name as well. Code that changes a field directly has to raise
 * the event itself, while the calls that set or add by name do both. ReadData fills everything
 * from one flat JSON dictionary, and AddSaveData builds that dictionary again and sends the
 * difference from lastSavedStats. In between, the private handlers turn events of the game into
 * new values, some at once and some after a mark that CountChangedHeroes works off.
 */
#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The account's statistics, owned by UserData: a public field for each. Change a field, then tell:
// stats.PazzuStuns += 1; stats.StatChanged("PazzuStuns"_sym).
class UserStatHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // Leaves everything but SecondsPlayed and LocalDeviceInstallTime alone when the details hold
    // no dictionary of statistics. Otherwise the totals that depend on other fields are worked out
    // at the end, once their parts have been read.
    void ReadData(const Json& details) override;
    void Setup() override;
    void InitActive() override;
    void Update(float elapsed, bool paused) override;
    void AddSaveData(Json& save, bool includeAll) override; // only what has changed since the last one
    void SaveFailed() override;
    void InstanceActivated(QuellaneGameInstance&) override;
    std::int64_t GetFieldValue(Symbol name) const override;
    void SetFieldValue(Symbol name, std::int64_t value) override;

    // Raises the account's event; listeners read the value themselves.
    void StatChanged(Symbol name, Quad amount = 1);
    // StepTo reads this before and after each increment and takes an unchanged value as a sign
    // that adding one no longer works. A changed statistic must therefore show here as soon as
    // IncrementStatValue returns.
    Quad GetStatValue(Symbol name) const; // also functions such as "HighestValdrunLevel(12)"; unknown: 0
    // Sets the value and raises the event; false for unknown names. The party is for offline reports.
    bool SetStatValue(Symbol name, Quad value, QuellaneGameInstance* party = nullptr);
    void IncrementStatValue(Symbol name, QuellaneGameInstance* party = nullptr);
    // With a party in the background it counts once the party is saved.
    void AddToStatValue(Symbol name, Quad amount, QuellaneGameInstance* party = nullptr);
    // Sets the value if it is greater than the old one. True if it was.
    bool SetStatMax(Symbol name, Quad amount, QuellaneGameInstance* party = nullptr);
    // Read from "seconds_played" in the account's details, beside the dictionary of the other
    // statistics and not inside it. A missing entry leaves the present value.
    std::int32_t SecondsPlayed = 0;
    std::int32_t Resets = 0;
    std::int32_t AutomaticResets = 0;
    std::int32_t BossKills = 0;
    std::int32_t HeroesKilled = 0;
    std::int32_t TotalHeroLevels = 0;
    std::int32_t MostHeroesUnlocked = 0;
    std::int32_t CommunityValdrun = 0;
    std::int32_t OrzennaBonds = 0;
    std::int32_t GruvikUltimateKills = 0;
    std::int32_t NuvrelShieldingFury = 0;
    std::int32_t ThulmorFireBreathHits = 0;
    std::int32_t ThulmorFireBreathUses = 0;
    std::int32_t HighestVolsarinOrbStack = 0;
    std::int32_t HollivaneKillsWithGlee = 0;
    std::int32_t MendoralBringTheHeat = 0;
    std::int32_t BanditsHarvestHighestArea = 0;
    std::int32_t SennivarraVariantsCompleted = 0;
    std::int32_t BossesKilledWithKiStrikeActive = 0;
    std::int32_t UniqueAdventuresCompleted = 0;
    std::int32_t UniqueVariantsCompleted = 0;
    std::int32_t QuovAdventuresCompleted = 0;
    std::int32_t SkarrowmereAdventuresCompleted = 0;
    std::int32_t DraskhalAdventuresCompleted = 0;
    std::int32_t SkallverneAdventuresCompleted = 0;
    std::int32_t HarvaloomAdventuresCompleted = 0;
    std::int32_t QuorathisAdventuresCompleted = 0;
    // Goes up by one for each call of ShinyLootShown. Verification raises it to the number of
    // shiny pieces in the current loot but doesn't lower it, unlike the other loot counts.
    std::int32_t NumShinyGearObtained = 0;
    // Takes in loot of every rarity, including those without a field of their own, so it can
    // exceed the sum of the four fields that follow.
    std::int32_t LootGained = 0;
    // The loot code changes this and the next two fields directly and raises no event under their
    // names. A listener that needs them can go by the LootGained event, which comes after they are
    // up to date.
    std::int32_t CommonLootGained = 0;
    std::int32_t UncommonLootGained = 0;
    std::int32_t RareLootGained = 0;
    std::int32_t EpicLootGained = 0;
    // The number of heroes with an item other than a trinket in every loot slot. Ordinary play
    // only steps it upwards, so it stays at its peak when gear is lost; only
    // RunLootStatVerification lowers it.
    std::int32_t ValdrunsFullyEquipped = 0;
    std::int32_t NumHeroesBenched = 0;
    std::int32_t NormalDefeats = 0;
    std::int32_t BossDefeats = 0;
    std::int32_t BossDefeatsOnHighestLevel = 0;
    std::int32_t RecoveriesNormal = 0;
    std::int32_t RecoveriesBoss = 0;
    std::int32_t HighestHeroUnlockedEver = 0;
    std::int32_t TalentLevelsPurchased = 0;
    std::int32_t TalentRespecsDone = 0;
    std::int32_t MultiLevelTalentsMaxed = 0;
    std::int32_t HighestTalentLevelsPurchased = 0;
    std::int32_t HighestMultiLevelTalentsMaxed = 0;
    std::int32_t OstvarsRecruited = 0;
    std::int32_t DovixCantrip1Kills = 0;
    std::int32_t DovixCantrip2Kills = 0;
    std::int32_t DovixCantrip3Kills = 0;
    std::int32_t TulvoSpecializations = 0;
    std::int32_t TavimelleTempoMaxSeconds = 0;
    std::int32_t MostTumbekCrossbowHits = 0;
    std::int32_t DavrienneConsecutiveCrits = 0;
    std::int32_t DoritheUltTrampled = 0;
    std::int32_t FeswickExtraAttacks = 0;
    std::int32_t SkorritPacingSeconds = 0;
    std::int32_t KessimConsecutiveHits = 0;
    // At least KessimConsecutiveHits after a read: with 40 saved there and 25 here, ReadData
    // leaves 40 in this field.
    std::int32_t RovethConsecutiveHits = 0;
    std::int32_t TorskaldStuns = 0;
    std::int32_t KesperahHellishRebukeKills = 0;
    std::int32_t VostragCommandStuns = 0;
    std::int32_t BratheHexedMonsters = 0;
    std::int32_t TotalVosmariUltimateKills = 0;
    std::int32_t DrevaskelTotalGems = 0;
    std::int32_t WimmaDeflectedAttacks = 0;
    std::int32_t YsvelElectrifiedEnemies = 0;
    std::int32_t WizzikUltimatesUsed = 0;
    std::int32_t TotalZwikkaUltimateHits = 0;
    std::int32_t GharvoRapidStrikesTriggered = 0;
    std::int32_t GharvoLetsGetDownToBusiness = 0;
    std::int32_t TorvikaDashAreas = 0;
    std::int32_t PobbinBoxedEnemies = 0;
    std::int32_t SabraelStacks = 0;
    std::int32_t HobbelgrundMaxedStacksTime = 0;
    std::int32_t TolvekAdjacentMirrors = 0;
    std::int32_t ObrixResolutionTriggers = 0;
    std::int32_t VoddekEnemyKilledWithMaxPlagues = 0;
    std::int32_t SevrithOneUppedAttacks = 0;
    std::int32_t QuisselmarSmellOVision = 0;
    std::int32_t TazraniFeelingImpish = 0;
    std::int32_t OmbriscaSupremeSpores = 0;
    std::int32_t TarvuDivinePatience = 0;
    std::int32_t TarvuSteelbonesStacks = 0;
    std::int32_t TarvuSprintStacks = 0;
    std::int32_t TarvuAreasSkipped = 0;
    std::int32_t BelvanReturnToKorvenholt = 0;
    std::int32_t SylvathLongTimeComing = 0;
    std::int32_t SylvathLingeringAnger = 0;
    std::int32_t ZelkaSamplesCollected = 0;
    std::int32_t LindrowEveryoneLuckyAreas = 0;
    std::int32_t MirrickWeffelActiveIndex = 0;
    std::int32_t MirrickWeffelLongRestActiveStacks = 0;
    std::int32_t MirrickWeffelLongRestRestingStacks = 0;
    std::int32_t MirrickWeffelGetSomeRest = 0;
    std::int32_t RuskelMaxSecondsAllFessali = 0;
    std::int32_t RuskelArmyOfFessali = 0;
    std::int32_t FezzorkTotalPowerArmorConsumed = 0;
    std::int32_t VassiloraMasterTracker = 0;
    std::int32_t VassiloraThreatTracking = 0;
    std::int32_t MavrelWhirlOfSteelKills = 0;
    std::int32_t DunviKiExplosionHits = 0;
    std::int32_t PazzuStuns = 0;
    std::int32_t OsselBrokenRNGLastSpeedyBuffIndex = 0;
    std::int32_t OsselBrokenRNGLastAreaCompleted = 0;
    std::int32_t OsselBrokenRNGAreaCompletedCount = 0;
    std::int32_t VashkulZealotStacksLifetime = 0;
    std::int32_t TamsivaleMonstersSlowed = 0;
    std::int32_t TeodrinElementalAdeptExplosions = 0;
    std::int32_t ThyvarnCelebrationExplosions = 0;
    std::int32_t VessikMonstersSlowed = 0;
    std::int32_t SkovvalMaxAreas = 0;
    std::int32_t VyndraBossKillsWithFlamingWings = 0;
    std::int32_t VelmiraWexalKnowsBest = 0;
    std::int32_t DakkelDaggersForDays = 0;
    std::int32_t YembraFarmersGottaFarm = 0;
    std::int32_t SemparraKessavaroDefenders = 0;
    std::int32_t LiomaValdrunsOfMorivex = 0;
    std::int32_t BasimelNobleSacrifice = 0;
    std::int32_t SodrekNoYoureGrumpy = 0;
    std::int32_t ObunaMakeEmGlow = 0;
    std::int32_t KivessaReadyForAnything = 0;
    std::int32_t SgtVanterSollvenhaarStrong = 0;
    std::int32_t OshvelAchievement = 0;
    std::int32_t QuompsAllOut = 0;
    std::int32_t TovraMonstersPainted = 0;
    std::int32_t TovraPaintTheTown = 0;
    std::int32_t ThoskAllTimeMaxHypeStacks = 0;
    std::int32_t FizzetIsaidHURRY = 0;
    std::int32_t VarrathonMonsterMash = 0;
    std::int32_t GaskolFeralBunny = 0;
    std::int32_t MalvisseHordeCreation = 0;
    std::int32_t SkelvMyGoldPiece = 0;
    std::int32_t RexaMyWorkHereIsDone = 0;
    std::int32_t RexaItchyTriggerFinger = 0;
    std::int32_t TobrandInTheMoodToBeQuiteRude = 0;
    std::int32_t ZhelvannaIGuessWeFight = 0;
    std::int32_t MurrabuMeetTheMurrabus = 0;
    std::int32_t ShorvickEvenThePlayingField = 0;
    std::int32_t DAchievement = 0;
    std::int32_t TekvarImALittleTikkorShortAndStout = 0;
    std::int32_t DevrinnaAchieveMints = 0;
    std::int32_t ZulemisLostMemories = 0;
    std::int32_t ZulemiShocking = 0;
    std::int32_t RosmerinaCenterOfAttention = 0;
    std::int32_t DrusemaraForVendraskel = 0;
    std::int32_t WezzoDeposit = 0;
    std::int32_t WezzoEnemiesKilledWhileWallActive = 0;
    // Two counts in one number: the low eight bits hold the positive points, the next eight the
    // negative ones. With 3 positive and 5 negative points it is 5 * 256 + 3 = 1283. Write it
    // through the two setters, since a plain addition can carry from one count into the other.
    std::int32_t TuppardToAtoneOrNotToAtonePacked = 0;
    std::int32_t MerovinTotalWeatherStacks = 0;
    std::int32_t ZolgrathChaoticConclusion = 0;
    std::int32_t TressalFavoredExFoes = 0;
    std::int32_t MissionsCompleted = 0;
    std::int32_t MissionsSucceeded = 0;
    std::int32_t TotalHeroesInjured = 0;
    std::int32_t TotalHeroesSentOnMissions = 0;
    std::int32_t FeatSlotsUnlocked = 0;
    std::int32_t HighestFeatsInFormation = 0;
    std::int32_t FeatsPurchasedWithGems = 0;
    std::int32_t FeatsFoundInChests = 0;
    std::int32_t PatronUniqueVariantsCompleted = 0;
    std::int32_t PatronFreePlaysCompleted = 0;
    std::int32_t PatronHasCappedFreePlayCurrency = 0;
    std::int32_t PatronHighestPerkLevelsUnlocked = 0;
    std::int32_t PatronShopItemsPurchased = 0;
    std::int32_t FreePlaysCompleted = 0;
    std::int32_t CrowsShot = 0;
    std::int32_t Level100BossQuickBeat = 0;
    std::int32_t CompletedAdventuresVariantsAndPatronVariantsC22 = 0;
    std::int32_t TikkorBeta = 0;
    std::int32_t NumUnlockedInstances = 0;
    std::int32_t ValdrunsActive = 0;
    std::int32_t TikkorBuffUses = 0;
    std::int32_t HighestTikkorCoreLevel = 0;
    std::int32_t TikkorCoresUnlocked = 0;
    std::int32_t LastNewsSeenTimestamp = 0;
    std::int32_t LastChangelogSeenTimestamp = 0;
    std::int32_t AchievementsUnlocked = 0;
    // ReadData works this out as NormalDefeats + BossDefeats and so replaces a total that was
    // saved: 12 and 3 give 15.
    std::int32_t TotalDefeats = 0;
    // Also replaced on reading, by RecoveriesNormal + RecoveriesBoss.
    std::int32_t RecoveriesTotal = 0;
    // The size of WexoStarfarersSpyglassTypes, taken after all keys have been read. The set is
    // what counts; a different number saved here is overwritten.
    std::int32_t WexoNumStarfarersSpyglassTypes = 0;
    std::int32_t PatronUnlocked = 0;
    std::int32_t WildCryUsed = 0;
    std::int32_t BazzoonTikkorComponentsCollected = 0;
    bool ChatPopupSeen = false;
    bool OrzevaneBothAbilities = false;
    bool OrzennaBondHuman = false;
    bool OrzennaBondElf = false;
    bool OrzennaBondExotic = false;
    bool MarvethBurnBoss = false;
    bool UnlockSelvadiBeforeArea50 = false;
    bool TutorialSeen = false;
    bool BenchProtipSeen = false;
    bool AbilityBarShown = false;
    bool BuffInventoryShown = false;
    bool ForcedTutorialDone = false;
    bool WalkAwayProtipSeen = false;
    bool CreditsSeen = false;
    bool RateUsProtipSeen = false;
    bool SwappingProtipSeen = false;
    bool AdBonusProtipSeen = false;
    bool MobileRateUsProtipSeen = false;
    // Saved as the version number of the verification, not as true or false. A save that holds
    // another version reads as false, and one without the key leaves the field as it is.
    bool VerifiedLootStats = false;
    bool Area175UlvennaSpecA = false;
    bool Area175UlvennaSpecB = false;
    bool Area175UlvennaSpecC = false;
    bool TulvoFrontMelee = false;
    bool TulvoBackMelee = false;
    bool TulvoFrontRanged = false;
    bool TulvoBackRanged = false;
    bool TulvoFrontMagic = false;
    bool TulvoBackMagic = false;
    bool OmbrelSaveTheDay = false;
    bool PazzuFinishHim = false;
    bool DaskuMulticulturalLeadership = false;
    bool BelizzraMaxedStacks = false;
    bool WellWorthIt = false;
    // ReadData also sets this when the options have automatic progress on for the active party. It
    // doesn't clear the field when they are off, as the question is whether it was ever on.
    bool EverSetAutoprogress = false;
    bool TikkorCoreAssigned = false;
    bool EnabledAutomation = false;
    bool TikkorEpicOutput = false;
    bool TikkorCoreTwoOutputs = false;
    bool TikkorCoreEveryOutput = false;
    bool TikkorCoreEveryOutputEpic = false;
    bool TikkorSuperchargeOutput = false;
    bool TikkorSupercharge250 = false;
    bool TikkorFlowBelowDecimals = false;
    // The 64-bit counts can pass 2,147,483,647, where the int32_t fields above would overflow.
    std::int64_t MonsterKills = 0;
    std::int64_t TreasureChestsOpened = 0;
    std::int64_t RareChestsBoughtPremium = 0;
    std::int64_t RareGenericChestsBoughtPremium = 0;
    std::int64_t FamiliarsPlaced = 0;
    std::uint32_t LocalDeviceInstallTime = 0;
    double TivarelTotalHealing = 0;
    double TivarelTotalHealingTH = 0;
    double PilvanaDamageTaken = 0;
    double PilvanaDamageTakenTH = 0;
    double YolandrisTotalShield = 0;
    double YolandrisTotalShieldTH = 0;
    // One more than the highest enchant reached, so an enchant of 4 gives 5. Equipping an item is
    // enough for 1, which keeps gear without an enchant apart from no gear.
    double HighestGearLevel = 0;
    double HighestPercentDPSFromFemales = 0;
    double GelvannaTotalShield = 0;
    double GelvannaTotalHealing = 0;
    double OskavaTotalHealing = 0;
    double RuvvoPackItUp = 0;
    float ThessopUltimateBossStacks = 0;
    float HazzlebyMobbikMaxedTime = 0;
    float TikkorHighestFlowToOutput = 0;
    // Starts at the largest float so that the first flow compared with it is lower. If it started
    // at 0, no positive flow could ever become the lowest.
    float TikkorLowestFlowToOutput = std::numeric_limits<float>::max();
    float TikkorFlowToAllOutputsAtLeast = 0;
    Quad HighestGoldHoardedEver;
    Quad GoldGainedOnPreviousResets;
    Quad Clicks;
    Quad VennikDarkLuckGold;
    Quad NuvrelShieldingBiteAmount;
    Quad HighestDPSEver;
    Quad TotalPaidUpFrontGold;
    Quad PatronInfluenceEarned;
    Quad PatronCurrencyEarned;
    std::int32_t HighestAreaCompletedOverAllCampaigns = 0;
    // Saved as "highest_area_completed_ever_c" and the id. The older key without an id goes in
    // under 1, before the numbered keys are read, so a saved value for id 1 replaces it.
    Dictionary<std::int32_t, std::int32_t> HighestAreasByAdventure;
    // The id stands in the middle of the saved key: the entry for 3 is
    // "campaign_3_free_play_highest_area".
    Dictionary<std::int32_t, std::int32_t> HighestFreePlayAreaByCampaign;
    // Reading keeps the larger of the value held and the value read, so it has its own branch in
    // ReadKeyedStat and isn't one of the NumberedStats, which are simply overwritten.
    Dictionary<std::int32_t, std::int32_t> CompletedAdventuresVariantsAndPatronVariantsByCampaignID;
    // Reading replaces a level even with a lower one. Changes during play should go through
    // DulverSetSoulTrinketLevelForCampaignId, which has the rule about the higher level.
    Dictionary<std::int32_t, std::int32_t> DulverSoulTrinketLevelByCampaignId;
    // The party that has got furthest, by ChallengeDef::StatKey
    Dictionary<std::string, std::int32_t> ContributedInstanceIdForChallengeStatByChallengeStatKey;
    // The key is the whole saved key, prefix included, so look up the full text and not the bare
    // id. ReadData empties this dictionary first, so counters that are absent from the new details
    // disappear.
    Dictionary<std::string, std::int32_t> ForcedWinCounter; // "forced_win_counter_" + chest type id
    Dictionary<Symbol, std::int32_t> BelvanReturnToKorvenholtValdruns;
    // Each tag is saved under a key of its own, with the tag as the end of the key. A key that has
    // nothing after the prefix is ignored on reading.
    Dictionary<Symbol, std::uint32_t> TumbekLifelongEnemies; // monster tags
    // Saved as one key for each type with the value 1. Reading adds the types whose value is above
    // 0 and removes none, so a 0 from the details doesn't take a type out.
    Set<Symbol> WexoStarfarersSpyglassTypes;

    // --- Computed. Statistics too, so GetStatValue knows their names.

    double HighestAreaCompletedEver() const { return HighestAreaCompletedOverAllCampaigns; }
    std::int32_t DulverSoulTrinketLevelSum() const;
    // Keeps the higher level, and raises the event.
    void DulverSetSoulTrinketLevelForCampaignId(std::int32_t campaignID, std::int32_t level);
    // The low byte: 1283 is 0x0503, which gives 3.
    std::int32_t TuppardToAtoneOrNotToAtonehPositivePoints() const { return TuppardToAtoneOrNotToAtonePacked & 0xFF; }
    // Only 0 to 255 can come back from the getter, as each count has eight bits of the packed
    // field.
    void SetTuppardToAtoneOrNotToAtonehPositivePoints(std::int32_t to);
    std::int32_t TuppardToAtoneOrNotToAtonehNegativePoints() const
    {
        // The shift binds more tightly than the mask, so 1283 >> 8 gives 5 and the mask leaves it
        // at 5. The mask also keeps the result within 0 to 255 when the packed number is negative
        // and the shift brings in sign bits.
        return TuppardToAtoneOrNotToAtonePacked >> 8 & 0xFF;
    }
    void SetTuppardToAtoneOrNotToAtonehNegativePoints(std::int32_t to);
    Quad GoldGainedAcrossAllResets() const;
    // Take an id; 0 if nothing has it.
    std::int32_t CountValdrunEquipSlotsFull(std::int32_t heroID) const;
    bool CheckValdrunOwned(std::int32_t heroID) const;
    std::int32_t HighestValdrunLevel(std::int32_t heroID) const;
    std::int32_t GetNumAdventureVariantsCompleted(std::int32_t adventureID) const;
    std::int32_t GetNumPatronVariantsCompleted(std::int32_t patronID) const;
    double GetFavorEarnedForResetCurrencyID(std::int32_t currencyID) const;
    std::int32_t GetChestsOpenedByType(std::int32_t typeID) const;
    std::int32_t EventValdrunsUnlocked() const;

    // --- From the server

    void UpdateStatsByStatKey(const Json& stats);
    void UpdateStatByStatKey(std::string_view key, const Json& value);
    void UpdateResets(const Json& answer);
    // For definitions that name a statistic: "Valdrun12Recruited" is "CheckValdrunOwned(12)".
    static Symbol TranslateStatNameForBetterAccess(std::string_view name);

    // --- Called by the handlers and the game

    std::int32_t CountHeroLevels();
    void RunPatronChecks();
    // Recounts from the loot that the loot handler holds now. That loot must be in place first:
    // with an empty inventory the counts of gained loot would drop to 0, without an event.
    void RunLootStatVerification();
    // Counts one item for each entry that adds loot and skips entries whose loot id has no
    // definition.
    void UpdateLootAcquiredOffline(const ChestLootList&);
    // Raises no event; the count waits in adsWatched until GetAdWatchSaveData takes it.
    void RecordAdWatched() { ++adsWatched; }
    Json GetAdWatchSaveData(); // adverts since the last call, or nothing
    void ObjectiveStatusUpdated() { }

    // Bonuses of heroes' upgrades to the progress of season quests. They last when the hero leaves.
    void SetCachedSeasonChallengeStat(EffectKey& key, std::optional<Quad> amount = {});
    void ClearCachedSeasonChallengeStatForHero(Hero&);
    Quad GetTotalSeasonChallengeBonusMultiplier() const;

    // For the party's handler
    void GameReset(AdventureDef&, QuellaneGameInstance&);
    void SetHighestAreaCompletedOverAllCampaigns();
    void CountFeatsInFormation();
    void CountTulvoSpecializations();
    void CheckOrzevaneBothAbilities();
    void CheckOrzennaBonds();

private:
    // Saved under a prefix, a number and a suffix
    struct NumberedStat {
        std::string_view Prefix;
        std::string_view Suffix;
        // A pointer to a member rather than to a dictionary, so that one static table serves every
        // account: this->*stat.Values picks the dictionary of the handler at hand.
        Dictionary<std::int32_t, std::int32_t> UserStatHandler::* Values;
        // Where this is false, ReadKeyedStat still fills the dictionary but GetAllStats leaves it
        // out of the save.
        bool IsSaved;
    };
    static std::span<const NumberedStat> NumberedStats();

    // user_stat_saving.cpp
    void ReadServerStats(const Json& stats);
    // Tries the numbered keys first, then the special prefixes, and stops at the first that fits.
    // Keys that fit nothing are passed over, which is normal: plain fields arrive here too, after
    // ReadData has read them.
    void ReadKeyedStat(std::string_view key, const Json& value);
    // Builds the complete dictionary each time and changes nothing, so the choice of what to send
    // is left to AddSaveData.
    Json GetAllStats() const;

    // user_stat_handler.cpp
    Quad CallStatFunction(std::string_view name) const;
    static void TellCatchUp(QuellaneGameInstance& party, Symbol name, Quad increase);
    void SetSeasonChallengeBonus(std::int32_t packedID, Quad amount);
    void Raise(Symbol flag); // tells only once
    void Recount(Symbol name, Quad value); // tells when it has changed

    // user_stat_events.cpp
    void FamiliarAssignmentChanged(FamiliarDef&);
    void AchievementUnlocked();
    void LootRarityGained(Rarity, std::int32_t count);
    void HeroLootGained(std::int32_t heroID);
    void HeroClaimed(Hero&);
    void HeroChanged(Hero&);
    void HeroLeveled(Hero&);
    void HeroUnlocked(Hero&);
    // Sets a mark and leaves the counting to CountChangedHeroes, so several swaps in one frame
    // cost one count.
    void SeatsChanged() { heroChangedThisFrame = true; } // only the levels of seated heroes count
    void GenericChestOpened(std::int32_t typeID, std::int32_t count);
    void BuffInventoryUpdated();
    void BuffActivated(QuellaneGameInstance&, BuffDef&);
    void CreditsWereSeen() { Raise("CreditsSeen"_sym); }
    void LootEquipped(LootDef&);
    void LootEnchantValueReached(double enchant);
    void LootBlacksmithLeveled(LootDef&);
    void ShinyLootShown() { IncrementStatValue("NumShinyGearObtained"_sym); }
    void AutoProgressChanged(QuellaneGameInstance&, bool on);
    void CountUnlockedFeatSlots();
    void HeroFeatStateChanged(std::int32_t heroID);
    void HeroFeatPurchasedWithGems() { IncrementStatValue("FeatsPurchasedWithGems"_sym); }
    void HeroFeatFoundInChest() { IncrementStatValue("FeatsFoundInChests"_sym); }
    void CheckPatronsUnlocked();
    void CheckPatronLevelsUnlocked();
    void PatronShopItemPurchased() { IncrementStatValue("PatronShopItemsPurchased"_sym); }
    void TikkorTaskChanged(TikkorAutoTask, bool on);
    void CountActiveValdruns();
    void CountUnlockedHeroes();
    void CountUnlockedUpgrades();
    // AddSaveData must call this before GetAllStats, or a change that is still only marked would
    // be missing from that save.
    void CountChangedHeroes(); // once for all changes of a pass, and before a save
    bool CheckOrzennaBond(std::int32_t upgradeID, Symbol flag);

    // user_stat_loot.cpp
    void StepTo(Symbol name, Quad target); // one event a step, as achievements count them
    std::int32_t CountFullyEquippedHeroes() const;

    // Holds the fixed names listed in user_stat_saving.cpp and the defined statistics that aren't
    // instanced. They go into the save as text.
    Dictionary<Symbol, Quad> serverStats; // by name; the server changes them too
    Dictionary<std::int32_t, std::int32_t> highestValdrunLevels;
    // Filled from the details but not written back, like the variants by patron below.
    Dictionary<std::int32_t, std::int32_t> chestsOpenedByType;
    Dictionary<std::int32_t, std::int32_t> numVariantAdventuresCompletedByAdventure;
    Dictionary<std::int32_t, std::int32_t> numPatronVariantsCompletedByPatronId;
    // On reading, a bonus that isn't a finite number becomes 0, so that it can't spoil a total.
    Dictionary<std::int32_t, Quad> seasonChallengeBonuses; // percent, by hero and upgrade
    // What the next save is compared with. When it is empty, everything counts as changed and is
    // sent.
    Json lastSavedStats; // as they went into the last save; empty after a failed one
    // SecondsPlayed holds whole seconds, so frames shorter than that would be lost if they were
    // added to it directly.
    double sessionPlayTimeCounter = 0; // part of a second
    // The mark that SeatsChanged sets for the next CountChangedHeroes.
    bool heroChangedThisFrame = false;
    std::int32_t adsWatched = 0;
};

}
