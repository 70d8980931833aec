/*
 * Announces what happens to monsters and how attacks run, from the spawn of a wave through hits
 * and kills to deactivation. The methods do not call each other, so the code that runs the fight
 * decides the order in which listeners learn of each stage. Most hand one event to Raise, while
 * spawning and deactivating a monster send several in a set order, so that a change in the number
 * of monsters is announced too. Damage instrumentation also updates the hero, and the two power
 * boost methods raise nothing and only set a flag.
 */
#include "game/battle/active_campaign_event_dispatcher.h"

#include "game/battle/heroes/hero.h"

namespace game
{

// --- Monsters

void ActiveCampaignEventDispatcher::FireWaveSpawned(bool isBossArea, std::int32_t waveUniqueID)
{
    Raise(WaveSpawned, isBossArea, waveUniqueID);
}

void ActiveCampaignEventDispatcher::FireSimultaneousMonsterSpawned(std::int32_t count)
{
    Raise(SimultaneousMonsterSpawned, count);
}

void ActiveCampaignEventDispatcher::FireAdditionalMonsterSpawned(IEffectSource* source)
{
    Raise(AdditionalMonsterSpawned, source);
}

void ActiveCampaignEventDispatcher::FireMonsterSpawned(Monster& monster)
{
    // Active is tested once for all three events. If a listener switches it off midway, the
    // remaining ones still go out.
    if (!Active)
        return;
    MonsterSpawned(activeCampaign, monster);
    // Sent between the two monster events, so listeners of MonsterPostSpawned run after those that
    // react to the changed number.
    NumMonstersChanged(activeCampaign);
    MonsterPostSpawned(activeCampaign, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterOnScreen(std::int32_t countMonstersOnScreen)
{
    Raise(MonsterOnScreen, countMonstersOnScreen);
}

void ActiveCampaignEventDispatcher::FireMonsterMoved(Monster& monster, float x, float y)
{
    Raise(MonsterMoved, monster, x, y);
}

void ActiveCampaignEventDispatcher::FireMonsterPushedBack(Monster& monster)
{
    Raise(MonsterPushedBack, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterClicked(MonsterDef& monsterDef)
{
    Raise(MonsterClicked, monsterDef);
}

// Dealt comes before taken. Both are Quad, so swapped arguments compile without complaint.
void ActiveCampaignEventDispatcher::FireMonsterDamaged(
    Monster& monster, Quad damageDealt, Quad damageTaken, IEffectSource* source, MonsterDamageCategory category)
{
    Raise(MonsterDamaged, monster, damageDealt, damageTaken, source, category);
}

void ActiveCampaignEventDispatcher::FireInstrumentMonsterDamage(
    Quad attempted, Quad actual, Hero* fromHero, HeroAttackInstance* attack)
{
    // The hero's own record is updated before the event, so listeners run after this hit was
    // passed to it. It gets the attempted damage, not the actual. A null or uninitialised hero is
    // skipped, and since this call does not go through Raise it needs its own test of Active.
    if (Active && fromHero && fromHero->Inited())
        fromHero->InstrumentDamage(attempted, attack);
    // Reached without a hero as well, so listeners must cope with a null fromHero.
    Raise(InstrumentMonsterDamage, attempted, actual, fromHero, attack);
}

void ActiveCampaignEventDispatcher::FireInstrumentFamiliarClickDamage(Quad attempted, Quad actual)
{
    Raise(InstrumentFamiliarClickDamage, attempted, actual);
}

void ActiveCampaignEventDispatcher::FireMonsterStunnedChanged(
    Monster& monster, IEffectSource* source, MonsterStunState state)
{
    Raise(MonsterStunnedChanged, monster, source, state);
}

void ActiveCampaignEventDispatcher::FireMonsterStunStacksChanged(Monster& monster, std::int32_t stunStacks)
{
    Raise(MonsterStunStacksChanged, monster, stunStacks);
}

void ActiveCampaignEventDispatcher::FireMonsterSlowStacksChanged(Monster& monster, std::int32_t slowStacks)
{
    Raise(MonsterSlowStacksChanged, monster, slowStacks);
}

void ActiveCampaignEventDispatcher::FireMonsterDynamicTagsChanged(Monster& monster, Symbol tag)
{
    Raise(MonsterDynamicTagsChanged, monster, tag);
}

void ActiveCampaignEventDispatcher::FirePowerBoostHappened()
{
    // Sets the flag without testing Active. Several boosts before the flag is next reset count as
    // one, since setting true again changes nothing.
    powerBoostHappened = true;
}

void ActiveCampaignEventDispatcher::FirePowerBoostCleared()
{
    // A flag of its own rather than a reset of powerBoostHappened, so a boost and its clearing can
    // both be pending at once.
    powerBoostCleared = true;
}

// Source first, then monster; FireDOTKilledMonster takes these two the other way round.
void ActiveCampaignEventDispatcher::FireGroundAreaEffectAddedToMonster(
    IEffectSource* source, Monster& monster, Effect* effect)
{
    Raise(GroundAreaEffectAddedToMonster, source, monster, effect);
}

void ActiveCampaignEventDispatcher::FireGroundAreaEffectRemovedFromMonster(
    IEffectSource* source, Monster& monster, Effect* effect)
{
    Raise(GroundAreaEffectRemovedFromMonster, source, monster, effect);
}

void ActiveCampaignEventDispatcher::FireMonsterReverseTaunted(Monster& monster, const Set<std::int32_t>& sourceHeroIDs)
{
    Raise(MonsterReverseTaunted, monster, sourceHeroIDs);
}

void ActiveCampaignEventDispatcher::FirePreMonsterAttack(Monster& monster, AttackDef& attack)
{
    Raise(PreMonsterAttack, monster, attack);
}

void ActiveCampaignEventDispatcher::FireSpecialAttackCreated(
    Monster& monster, MonsterSpecialAttackHandler& attack, Hero* hero)
{
    Raise(SpecialAttackCreated, monster, attack, hero);
}

void ActiveCampaignEventDispatcher::FireMonsterAttackEnded(Monster& monster, AttackDef& attack)
{
    Raise(MonsterAttackEnded, monster, attack);
}

// Has the same parameters as FireMonsterKilledPreDeactivate, but neither calls the other. A kill
// that should announce both needs two calls, in the order listeners are to see them.
void ActiveCampaignEventDispatcher::FirePreMonsterKilledPreDeactivate(
    Monster& monster, const LastHitInfo& killer, Quad gold)
{
    Raise(PreMonsterKilledPreDeactivate, monster, killer, gold);
}

void ActiveCampaignEventDispatcher::FireMonsterKilledPreDeactivate(
    Monster& monster, const LastHitInfo& killer, Quad gold)
{
    Raise(MonsterKilledPreDeactivate, monster, killer, gold);
}

// Carries the monster alone. A listener that needs the killer or the gold has to use one of the
// two PreDeactivate events.
void ActiveCampaignEventDispatcher::FireMonsterKilled(Monster& monster)
{
    Raise(MonsterKilled, monster);
}

void ActiveCampaignEventDispatcher::FireBossMonsterLootSpawnLocation(Monster& monster)
{
    Raise(BossMonsterLootSpawnLocation, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterRespawned(Monster& monster, std::int32_t respawnIteration)
{
    Raise(MonsterRespawned, monster, respawnIteration);
}

void ActiveCampaignEventDispatcher::FireMonsterExplosionKills(std::int32_t numKills)
{
    Raise(MonsterExplosionKills, numKills);
}

void ActiveCampaignEventDispatcher::FireDOTKilledMonster(Monster& monster, IEffectSource* source)
{
    Raise(DOTKilledMonster, monster, source);
}

void ActiveCampaignEventDispatcher::FireMonsterPreEffectKeysCleared(Monster& monster)
{
    Raise(MonsterPreEffectKeysCleared, monster);
}

void ActiveCampaignEventDispatcher::FireMonsterDeactivated(Monster& monster)
{
    if (!Active)
        return;
    MonsterDeactivated(activeCampaign, monster);
    // Follows the monster's own event, so what listeners of MonsterDeactivated do is done before
    // this one. It carries no number, here or on a spawn, so listeners must read the new count
    // themselves.
    NumMonstersChanged(activeCampaign);
}

// --- Attacks

void ActiveCampaignEventDispatcher::FireHeroAttackStarted(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackStarted, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAsyncAttackStarted(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAsyncAttackStarted, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackDamageCalculated(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackDamageCalculated, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackFailed(Hero& hero, AttackFailReason reason)
{
    Raise(HeroAttackFailed, hero, reason);
}

// Damage is a non-const reference, so it is the caller's own variable that goes into Raise, and
// the caller should reread it afterwards. FireAttemptingMonsterHit takes a copy, so nothing behind
// that call can change the caller's value.
void ActiveCampaignEventDispatcher::FirePreAttemptingMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad& damage, HitType hitType)
{
    Raise(PreAttemptingMonsterHit, hero, monster, attack, damage, hitType);
}

void ActiveCampaignEventDispatcher::FireAttemptingMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, Quad damage)
{
    Raise(AttemptingMonsterHit, hero, monster, attack, damage);
}

void ActiveCampaignEventDispatcher::FireAttemptedMonsterHit(
    Hero& hero, Monster& monster, HeroAttackInstance& attack, const DamageResult& result)
{
    Raise(AttemptedMonsterHit, hero, monster, attack, result);
}

void ActiveCampaignEventDispatcher::FireMonsterMissed(Hero& hero, Monster& monster, HeroAttackInstance& attack)
{
    Raise(MonsterMissed, hero, monster, attack);
}

// No hero is passed, unlike in the neighbouring hit events; listeners have only the attack and the
// target to work from.
void ActiveCampaignEventDispatcher::FireHeroAttackSingleHit(
    HeroAttackInstance& attack, MonsterTarget& target, Quad damage)
{
    Raise(HeroAttackSingleHit, attack, target, damage);
}

void ActiveCampaignEventDispatcher::FireHeroAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAttackEnded, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAsyncAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(HeroAsyncAttackEnded, hero, attack);
}

void ActiveCampaignEventDispatcher::FireInstrumentHeroAttackEnded(Hero& hero, HeroAttackInstance& attack)
{
    Raise(InstrumentHeroAttackEnded, hero, attack);
}

// The attack is a pointer and goes on untested, as in the three methods after this one, so a null
// from the caller reaches Raise.
void ActiveCampaignEventDispatcher::FireHeroAttackChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroAttackChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttackTimeChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroAttackTimeChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroUltimateAttackChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroUltimateAttackChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroUltimateAttackTimerChanged(Hero& hero, AttackDef* attack)
{
    Raise(HeroUltimateAttackTimerChanged, hero, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttacksEnabledChanged(Hero& hero)
{
    Raise(HeroAttacksEnabledChanged, hero);
}

void ActiveCampaignEventDispatcher::FireRandomOrbStackCount(AttackDef& attack, std::int32_t count)
{
    Raise(RandomOrbStackCount, attack, count);
}

void ActiveCampaignEventDispatcher::FireHeroAttackedPreDamage(Hero& hero, Monster& monster, AttackDef& attack)
{
    Raise(HeroAttackedPreDamage, hero, monster, attack);
}

void ActiveCampaignEventDispatcher::FireHeroAttacked(
    Hero& hero, Monster& monster, AttackDef& attack, const CritInstance& crit)
{
    Raise(HeroAttacked, hero, monster, attack, crit);
}

// The slot is a reference and the hero a pointer, so a change at a slot can be announced with a
// null hero.
void ActiveCampaignEventDispatcher::FireNumAttackersChanged(
    Hero* hero, FormationSlot& slot, std::int32_t numAttackers, AttackingMonsterChangeType type)
{
    Raise(NumAttackersChanged, hero, slot, numAttackers, type);
}

// Does not follow from FireNumAttackersChanged; a caller that changes both numbers has to fire
// both.
void ActiveCampaignEventDispatcher::FireFormationAttackersChanged(std::int32_t numAttackers)
{
    Raise(FormationAttackersChanged, numAttackers);
}

}
