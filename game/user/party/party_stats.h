/*
 * Holds the plain figures of one party, with no logic of its own. Most members are reached in two
 * ways: directly by name, and through the table in PartyStatField::All(), which stores pointers to
 * members. The order of members therefore doesn't matter to the table, but their names and types
 * do. The initial values are those of a party for which nothing has been counted or loaded yet.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Statistics that UserInstanceStatHandler counts for a party.
struct PartyStats {
    std::int32_t SecondsSinceReset = 0;
    std::int32_t WipesThisReset = 0;
    std::int32_t EscortDeathsThisReset = 0;
    std::int32_t HighestAreaCompletedEverThisCampaign = 0;
    std::int32_t StaticRandomSeed = 0;
    std::int32_t LastChosenAdventureID = 0;
    std::int32_t ThisResetMonsterKills = 0;
    std::int32_t ThisResetBossKills = 0;
    std::int32_t ThisResetDistractionsClicked = 0;
    std::int32_t ThisResetSilverChestsFound = 0;
    std::int32_t ThisResetGoldChestsFound = 0;
    std::int32_t ThisResetGemsEarned = 0;
    std::int32_t ThisResetHighestDamageDealtHeroID = 0;
    // Starts at 0, which ResetInfo's member of the same name defines as no hero.
    std::int32_t ThisResetHighestBaseDamageDealtHeroID = 0;
    std::int32_t ThisResetDeaths = 0;
    std::int32_t TimeWarpsUsedThisReset = 0;
    std::int32_t SpawnSpeedBuffsUsedThisReset = 0;
    std::int32_t HeroUpgradesPurchasedThisReset = 0;
    std::int32_t MonstersKilledAfter20MonstersOnScreen = 0;
    std::int32_t GharvoResurrectionChargesUsed = 0;
    std::int32_t DrevaskelCurrentAdventureGems = 0;
    std::int32_t OmbrelHauntedDeaths = 0;
    std::int32_t ZelkaMonsterHearts = 0;
    std::int32_t ZelkaMonsterBrains = 0;
    std::int32_t ZelkaMonsterBrainsHighestLevel = 0;
    std::int32_t SkovvalVlorpAreas = 0;
    std::int32_t SkovvalTribbAreas = 0;
    std::int32_t SkovvalOzzelAreas = 0;
    std::int32_t SkovvalMaxAreas = 0;
    std::int32_t ThyvarnGenerousDjinnValdruns = 0;
    std::int32_t KivessaStance = 0;
    std::int32_t OshvelAreasComplete = 0;
    std::int32_t OshvelFA1ActiveType = 0;
    std::int32_t OshvelFA1ActiveStat = 0;
    std::int32_t OshvelFA1KStacks = 0;
    std::int32_t OshvelFA1MStacks = 0;
    std::int32_t OshvelFA1GStacks = 0;
    std::int32_t OshvelFA1FStacks = 0;
    std::int32_t MendoralGOATPirateStacks = 0;
    // Three members instead of an array, since a pointer to member can't name a single array
    // element and the table needs one entry for each.
    std::int32_t ActiveQuomp0 = 0;
    std::int32_t ActiveQuomp1 = 0;
    std::int32_t ActiveQuomp2 = 0;
    std::int32_t VarrathonRepeatedImitationStacks = 0;
    std::int32_t SkelvOneGoldPiece = 0;
    std::int32_t MurrabuVersionNumber = 0;
    std::int32_t MurrabuBossLevelsCompleteWhileAlive = 0;
    std::int32_t MurrabuSoulStacks = 0;
    std::int32_t MurrabuIsSpirit = 0;
    std::int32_t DSpec1SlotId = 0;
    // A whole number, whereas TekvarPendingEXP is a float and can hold fractions.
    std::int32_t TekvarAwardedEXP = 0;
    std::int32_t DrusemaraSearchForTheCrownNumEnemies = 0;
    std::int32_t DrusemaraSearchForTheCrownLevelReached = 0;
    std::int32_t DrusemaraSearchForTheCrownUltsUsed = 0;
    std::int32_t DrusemaraUltimatePowerStacks = 0;
    std::int32_t MerovinHighestAreaContributedToWeatherStacks = 0;
    std::int32_t BazzoonTikkorComponentsCollected = 0;
    std::int32_t BazzoonTikkorComponentsCollectedThisAdventure = 0;
    std::int32_t ConsecutiveOfflineSeconds = 0;
    // Starts at -1, unlike the slot id that belongs with it, which starts at 0.
    std::int32_t DSpec1HeroId = -1;
    // This and the next member start at fixed numbers instead of zero. Both are in the table with
    // Saving::No, so clearing them to 0 like a counter would lose their values.
    std::int32_t UpgradeHaunted = 870;
    std::int32_t UpgradeHauntedV2 = 12287;
    // Has no entry in the table, so code that loops over the fields doesn't see it.
    bool ThisResetLoaded = false;
    Quad ClickDamage;
    Quad GoldGained;
    Quad HighestGoldHoarded;
    Quad Gold;
    Quad DPS;
    Quad GlobalDPSMultiplier;
    Quad GlobalClickDamageDPSPercent;
    Quad GoldGainedInLastMinute;
    Quad ThisResetDamageDealt;
    Quad ThisResetHighestDamageDealt;
    Quad ThisResetHighestBaseDamageDealt;
    Quad BasimelEffectiveAdventureHealing;
    // Starts at 1, the neutral value for a factor, so multiplying by it changes nothing before a
    // measurement.
    Quad InstrumentedGoldMultiplier = 1;
    Quad InstrumentedL120SecondsGold = -1; // -1: unmeasured
    // Damage taken and healing are double, while damage dealt is a Quad; a loop over the table
    // meets both types.
    double ThisResetDamageTaken = 0;
    double ThisResetDamageHealed = 0;
    float TekvarPendingEXP = 0;
    std::uint32_t LastChooseObjectiveTime = 0;
    bool TwentyMonstersOnScreenThisArea = false;
    bool OmbrelRevived = false;
    // The dictionaries from here on have no table entries, so whatever saves, loads or clears the
    // fields through the table must treat them separately.
    Dictionary<Symbol, std::int32_t> ThisResetMonsterKillsTag;
    Dictionary<WeatherType, std::int32_t> MerovinWeatherStacks;
    Dictionary<std::int32_t, Quad> InstrumentedHeroDamageMultipliers;
    Dictionary<std::int32_t, Quad> InstrumentedHeroDPSMult;
    Dictionary<std::int32_t, double> InstrumentedHeroNumHits;
};

}
