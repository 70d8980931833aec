#pragma once

#include "game/effects/amounts/amount_question.h"

// The functions that keys name in "amount_func" and "stack_func". Some give the amount, others the number of stacks
// that the arithmetic ones count with.
namespace game::Amounts
{

using AmountRule = Quad(const AmountQuestion&);

// Arithmetic
AmountRule AddAmount, MultAmount, MultWithSelfAmount, IfAmount, IfNotAmount, SetAmount, SourcePercentHealth,
    SourcePercentHealthAdd, GetAmountFromUpgrade;

// Heroes and slots
AmountRule CountHeroes, CountFormationSlots, CountRaces, CountSkins, CountHeroesWithSharedAlignment;

// Heroes with a tag, or whose scores pass a comparison
AmountRule CountTaggedOstvar, PerTaggedOstvar, CountAnyTaggedOstvar, PerAnyTaggedOstvar, AdditionalPerAnyTaggedOstvar,
    ReducePerTaggedOstvar, IncreaseDecreasePerTaggedOstvar, PerUniqueRaceOstvar, PerUniqueClassOstvar,
    PerUniqueAlignmentOstvar, CountAnyTaggedOstvarWhere, CountAnyOstvarWhere, PerAnyOstvarWhere, CountAnyOstvarWhereAll,
    MinusTargets, DrawPowerTo, DistanceFromCenter;

// Monsters
AmountRule MonstersOnScreen, MonstersOnScreenMax, IfMonstersOnScreen, CountMonstersOnScreen, PerMonstersWithEffect,
    CountTaggedMonster, PerTaggedMonster, CountAttackingMonsters, AttackingMonstersColumn,
    CountUniqueTargetsAttackingMonsters, UniqueTargetsAttackingMonsters, CountAttackingEnemy, PerAttackingEnemy,
    IfFormationUnderAttack, MonstersKilledThisArea, AreaOrBossMonstersKilled, CountMonstersKilledThisAdventure,
    PerCurrentAreaLevel, Per100Areas, PerClickOrChangeAreaSeconds, IfMonsterHasTag, IfMonsterIsFavoredFoe,
    IfMonsterIsFavoredFoeFromHeroId, IfStunned, CountSlowsAndStunsOnMonster, TargetMonsterIsID, CountDebuffs, HasDebuff,
    CountStunnedEnemy, PerStunnedEnemy, MaxMonsterPowerBoost, IfPowerBoostStacks, CountMarkOfKi, PerMarkOfKi,
    DistanceFromParty, IfPercentToPartyElse;

// Places of heroes
AmountRule CountDistanceFromSource, CountRealDistanceFromSource, CountDirectDistanceFromSource, PerDistanceFromSource,
    ReducePerDistanceFromSource, CountColumnAway, CountAdjacentValdruns, CountAdjacentValdrunsWithTag,
    PerAdjacentWithMirrorImageBonus, CountActivePositionalFormationAbilities, DistributeAmongstTargets,
    GetVelthornaInvokeDuplicityDist;

// How heroes are: damage, equipment, cooldowns, scores, health
AmountRule TargetHeroDPS, TargetHeroDPSTransfered, WithThessuvanBuff, StepLevels, CritChance, FullEquipment, NumEpics,
    NumSeatEpics, CountTargetLootRarity, PerTargetLootRarity, CountLootRarity, PerLootRarity, CountEffectsForKey,
    CountGoldFindOrdersOfMagnitude, CountAllInstanceFormationSlotsWithHeroes, CountHeroSkins, CountFamiliarsOwned,
    CountFamiliarsInPlay, SurplusCooldown, IfAttackCooldown, IfAttackBaseCooldown, PlusAttackSpeedDiff,
    MultAttackSpeedDiff, IfHasAttack, PerHeroStatDiff, PerHeroStatDiffMult, IfHeroStat, PerHeroStatPoint, DecreaseByAge,
    PerStatModifier, PerStatModifierNeg, IfHealthBelow, HeroHealthBelowPercentAmount, PercentOfTargetsMaxHealth,
    PlusPercentTargetsTagHealth, CountTempHP, CountDeadValdrun, CountDeadValdrunsThisRun, CountOmbrelHauntedDeaths,
    CountGoodEvilPairs, CountGoldValdruns, PerDeadValdrun, PerDeadValdrunThisRun, PerOmbrelHauntedDeath,
    PerGoodEvilPair, PerGoldValdrun;

// Formulas and averages
AmountRule GetPerHeroLevelsPastSoftcap, GetPerHeroAttribute, GetPartyStatAverage, GetStatAverageOverValue,
    CountPerAreaExpr, CountOtherStackCount;

// The adventure and the account
AmountRule IfCorrectResetCurrency, IfEventCampaign, IfFreeplay, CheckArea, CheckInstance, CheckPatron,
    CheckPatronOrFreeplay, CheckAdventure, CountPatronPerksPurchased, CountPatronVariantComplete, CountAreaCompleted,
    CountAdventuresCompleted, CountActiveSeasonLevels, CountFeats, CountActiveBuffPotions, CountAchievementGlobalDPS,
    GetStat, GetGoldGained, GetGoldOrderOfMagnitude, PaidUpFrontBonusFromGold, UltimateDamageDPS,
    CompanionsBountyAmount;

// Effects of other upgrades
AmountRule UpgradeStacks, CountUpgradeTargets, CountActiveUpgradeTag, PerActiveUpgradeTag, CountUpgradeValue,
    MultByUpgradeValue, CountUpgradesTargetting;

// Abilities of single heroes
AmountRule ZwikkaSynergyContribution, YsvelSynergyContribution, TeodrinSynergyContribution, ZelkaSynergyContribution,
    FromQuessanSynergy, CountQuessanSynergy, CountGharmundelStacks, CountThulvaranceStacks, CountTuppardAtonementPoints,
    TuppardAddHealthPercentAmount, CountElectrified, TorvikaExplosiveArrowEnemiesHit, MerovinWeatherControlAmount,
    CountDavrienneMarkedOrStunnedMult, DavrienneMarkedOrStunnedMult, PercentOfLifelongEnemiesTotal,
    CountValdrunsOfFessali, CountZealotStacks, GetPerPazzuKiPoints, CountOmbriscaReserveSpores,
    IfOmbriscaReserveAtMaxSpores, CountOmbriscaSporesUsed, CountTarvuSteelbones, CountSylvathLingeringAnger,
    CountActiveVorzakZombies, CountTrabaskinFavoredFoes;

}
