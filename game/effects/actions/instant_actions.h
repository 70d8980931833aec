/*
 * Declares the functions that the parser's table points to. Apart from ShowVisual they share one
 * signature, so a row can hold any of them as a plain function pointer, and a changed signature
 * would no longer fit the table. What they work with comes through the ActionCall: controller,
 * handler, key, parameters and whether a user set it off. They return nothing, so a caller cannot
 * learn from them whether a target was found.
 */
#pragma once

#include "game/effects/actions/action_call.h"

// The actions of effect keys that act once instead of staying on their targets. EffectActionParser has their names.
namespace game::InstantActions
{

// Gold and time
void SpendGold(const ActionCall&);
void StealGold(const ActionCall&);
// Stands behind every key that begins with seconds_worth_of_, not behind a single name.
void SecondsWorthOfPlay(const ActionCall&);

// Monsters
void DamageAndStun(const ActionCall&);
// Takes the same path as DamageAndStun with zero damage, but on the call's target monsters instead
// of all active ones.
void Stun(const ActionCall&);
void PushbackEnemies(const ActionCall&);
void PushBackMonsters(const ActionCall&);
void AddMonsterHealth(const ActionCall&);
void AddMonsterHealthPercent(const ActionCall&);
void AddMissingMonsterHealth(const ActionCall&);
void ReduceMaxHealth(const ActionCall&);
void AddHealthRange(const ActionCall&);
void DamageHitBased(const ActionCall&);
void DamageByPercent(const ActionCall&);
void DamageByUltimate(const ActionCall&);
void KillTargets(const ActionCall&);
void StunMonster(const ActionCall&);
void TransformMonster(const ActionCall&);
void TransformSequence(const ActionCall&);
void ReplaceAttackTarget(const ActionCall&);
void TellOfTransformed(const ActionCall&);
void SpawnMonsters(const ActionCall&);
void MarkForDeath(const ActionCall&);
void RaiseCritChance(const ActionCall&);
void RaiseCritChanceAndDamage(const ActionCall&);

// Heroes
void DamageHero(const ActionCall&);
// May strike after the call has returned, when its projectile lands.
void DamageHeroByMonster(const ActionCall&);
void DamageAllHeroes(const ActionCall&);
void DamageTargets(const ActionCall&);
void HealAllToPercent(const ActionCall&);
void HealMostDamaged(const ActionCall&);
void HealByAmount(const ActionCall&);
void HealByPercent(const ActionCall&);
void GrantTemporaryHealth(const ActionCall&);
void GrantTemporaryHealthByMonster(const ActionCall&);
void ClearAilments(const ActionCall&);
void BenchTargets(const ActionCall&);
// Its slots come from the parameters alone, so it also runs without a handler.
void SwapHeroes(const ActionCall&);
void ActivateUltimate(const ActionCall&);
void CooldownUltimate(const ActionCall&);
void ReduceUltimateCooldown(const ActionCall&);
// Works on the owner's base attack, whereas ReduceUltimateCooldown works on the ultimates of the
// targets.
void ReduceBaseCooldown(const ActionCall&);
void ReduceTrackedEffects(const ActionCall&);
void MaxUpgradeStacks(const ActionCall&);
void StackUpgrade(const ActionCall&);
void FireUpgradeTrigger(const ActionCall&);

// Ultimates of single heroes
void NibboUltimate(const ActionCall&);
void NibboUltimateRebalanced(const ActionCall&);
void GelvannaUltimate(const ActionCall&);
void GelvannaUltimateV2(const ActionCall&);
void KiExplosion(const ActionCall&);

// The battlefield
void ShakeScreen(const ActionCall&);
void SpawnDoodad(const ActionCall&);
void CreateVisual(const ActionCall&);
void ShowVisual(OstvarsGameController&, std::string_view graphic, Vector2, float scale); // for them: plays once
void EruptEarth(const ActionCall&);
void DropQuompTrap(const ActionCall&);
void AttackInstantly(const ActionCall&);
void CreateGroundArea(const ActionCall&);
void SetTemporaryWeather(const ActionCall&);
void ChangeWeather(const ActionCall&);

// Buffs of the inventory
void ResetSpecializations(const ActionCall&);
// Five keys lead here, from level_up_loot to legendary_apply_pigment, and the call carries the key
// that was used.
void ImproveChosenLoot(const ActionCall&);
void MakeRandomLootShiny(const ActionCall&);

}
