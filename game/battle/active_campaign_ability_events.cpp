/*
 * Passes news of effects, distractions, drops and the abilities of single heroes on to whoever
 * listens. Each method hands its arguments unchanged to Raise, with the event of the same name,
 * and does nothing else. So it is the caller who decides whether something has really changed, and
 * who keeps related events in the right order. Events without arguments only say that something
 * happened; a listener has to look up the new state itself.
 */
#include "game/battle/active_campaign_event_dispatcher.h"

namespace game
{

// --- Effects

void ActiveCampaignEventDispatcher::FireEffectKeyChanged(EffectKey& key, EffectChangedType type)
{
    // All kinds of change share this event, so a listener that cares about one kind has to test
    // the type.
    Raise(EffectKeyChanged, key, type);
}

void ActiveCampaignEventDispatcher::FireEffectKeyHandlerApplied(EffectKeyHandler& handler)
{
    Raise(EffectKeyHandlerApplied, handler);
}

// Takes the same kind of argument as the applied event, so a listener can pair the two by the
// handler. It goes by reference and must still be alive here: an owner that destroys it has to
// fire first.
void ActiveCampaignEventDispatcher::FireEffectKeyHandlerUnapplied(EffectKeyHandler& handler)
{
    Raise(EffectKeyHandlerUnapplied, handler);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityActivated(Effect& effect)
{
    Raise(FormationAbilityActivated, effect);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityDeactivated(Effect& effect)
{
    Raise(FormationAbilityDeactivated, effect);
}

// Only the ability is passed, neither the old targets nor the new ones. The scale and bonus events
// below work the same way.
void ActiveCampaignEventDispatcher::FireFormationAbilityTargetsChanged(Effect& ability)
{
    Raise(FormationAbilityTargetsChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityEffectScaleChanged(Effect& ability)
{
    Raise(FormationAbilityEffectScaleChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityBonusChanged(Effect& ability)
{
    Raise(FormationAbilityBonusChanged, ability);
}

void ActiveCampaignEventDispatcher::FireFormationAbilityStacksChanged(EffectStacks& stacks)
{
    Raise(FormationAbilityStacksChanged, stacks);
}

// Nothing here links this to the changed event above: a caller that wants both heard has to fire
// both.
void ActiveCampaignEventDispatcher::FireFormationAbilityStacksMaxed(EffectStacks& stacks)
{
    Raise(FormationAbilityStacksMaxed, stacks);
}

// Unlike the formation ability event for stacks, this one carries the amount too. It is a double,
// so a change of 0.5 is handed on unrounded.
void ActiveCampaignEventDispatcher::FireEffectStacksChanged(EffectStacks& stacks, double change)
{
    Raise(EffectStacksChanged, stacks, change);
}

// A count of 3 raises the event once, not three times, so a listener that keeps a total must add
// the count.
void ActiveCampaignEventDispatcher::FireEffectTriggerTriggered(Effect& ability, std::int32_t count)
{
    Raise(EffectTriggerTriggered, ability, count);
}

// Broadcasts of different names share this one event; listeners tell them apart by broadcastName.
void ActiveCampaignEventDispatcher::FireBroadcastStacks(Symbol broadcastName, std::int32_t stackCount)
{
    Raise(BroadcastStacks, broadcastName, stackCount);
}

// Takes an Effect just as the formation ability events do, but is an event of its own: firing one
// does not fire the other.
void ActiveCampaignEventDispatcher::FireTrackedEffectActivated(Effect& effect)
{
    Raise(TrackedEffectActivated, effect);
}

void ActiveCampaignEventDispatcher::FireTrackedEffectDeactivated(Effect& effect)
{
    Raise(TrackedEffectDeactivated, effect);
}

void ActiveCampaignEventDispatcher::FireEffectDataChanged(Effect& effect)
{
    Raise(EffectDataChanged, effect);
}

// The source is a pointer and is passed on unchecked, while the hero is a reference and has to
// exist.
void ActiveCampaignEventDispatcher::FireNewHeroUnderDuplicateFormationAbilities(IEffectSource* source, Hero& hero)
{
    Raise(NewHeroUnderDuplicateFormationAbilities, source, hero);
}

// One event for the whole batch: five things give a single event with 5, and a count of 0 is
// raised as well.
void ActiveCampaignEventDispatcher::FireThingsTransformed(std::int32_t thingCount)
{
    Raise(ThingsTransformed, thingCount);
}

// --- Distractions and drops

void ActiveCampaignEventDispatcher::FireDistractionSpawned(Distraction& distraction)
{
    Raise(DistractionSpawned, distraction);
}

// A click does not imply removal here; that is told only by the event below.
void ActiveCampaignEventDispatcher::FireDistractionClicked(Distraction& distraction)
{
    Raise(DistractionClicked, distraction);
}

// The distraction goes by reference, so it may be destroyed only after this call.
void ActiveCampaignEventDispatcher::FireDistractionRemoved(Distraction& distraction)
{
    Raise(DistractionRemoved, distraction);
}

// The payload is the caller's own object and no copy is made here.
void ActiveCampaignEventDispatcher::FireGooberCollected(GooberPayload& payload)
{
    Raise(GooberCollected, payload);
}

void ActiveCampaignEventDispatcher::FireGemGooberCollected(std::int32_t amount, LootSourceType source)
{
    Raise(GemGooberCollected, amount, source);
}

// No amount goes with it, so several pieces can be told only by several calls.
void ActiveCampaignEventDispatcher::FireTimeGatePieceGooberCollected()
{
    Raise(TimeGatePieceGooberCollected);
}

// --- Abilities of single heroes

void ActiveCampaignEventDispatcher::FireDoritheUltHits(std::int32_t hits)
{
    Raise(DoritheUltHits, hits);
}

// One event serves both directions: true on turning into the form, false on leaving it.
void ActiveCampaignEventDispatcher::FireYembraWeretiger(bool isWeretiger)
{
    Raise(YembraWeretiger, isWeretiger);
}

void ActiveCampaignEventDispatcher::FireFeswickExtraAttacks(std::int32_t attacks)
{
    Raise(FeswickExtraAttacks, attacks);
}

void ActiveCampaignEventDispatcher::FireBratheHexedUniqueMonster()
{
    Raise(BratheHexedUniqueMonster);
}

void ActiveCampaignEventDispatcher::FireGharvoRapidStrikeTriggered(Hero& hero)
{
    Raise(GharvoRapidStrikeTriggered, hero);
}

void ActiveCampaignEventDispatcher::FireGharvoMarkedEnemiesCountChanged(std::int32_t count)
{
    Raise(GharvoMarkedEnemiesCountChanged, count);
}

// Names no monster, unlike the two marking events that follow, so a listener can't update a single
// entry from it.
void ActiveCampaignEventDispatcher::FireDavrienneMarkedForDeathOrStunnedChanged()
{
    Raise(DavrienneMarkedForDeathOrStunnedChanged);
}

// The debuff comes with the monster, and the unmarked event carries the same pair, so a listener
// can tell which mark has gone when a monster bears more than one.
void ActiveCampaignEventDispatcher::FireDavrienneMarkedMonster(Monster& monster, Effect& markDebuff)
{
    Raise(DavrienneMarkedMonster, monster, markDebuff);
}

void ActiveCampaignEventDispatcher::FireDavrienneUnmarkedMonster(Monster& monster, Effect& markDebuff)
{
    Raise(DavrienneUnmarkedMonster, monster, markDebuff);
}

// The count comes together with a monster, so a listener that stores it should do so by monster.
void ActiveCampaignEventDispatcher::FireDavrienneGrievousWoundsStackCountChanged(
    Monster& monster, std::int32_t stackCount)
{
    Raise(DavrienneGrievousWoundsStackCountChanged, monster, stackCount);
}

void ActiveCampaignEventDispatcher::FireTumbekLifelongEnemiesUpdated()
{
    Raise(TumbekLifelongEnemiesUpdated);
}

void ActiveCampaignEventDispatcher::FireKiExplosionHits(std::int32_t hits)
{
    Raise(KiExplosionHits, hits);
}

void ActiveCampaignEventDispatcher::FirePaidUpFrontUpdated()
{
    Raise(PaidUpFrontUpdated);
}

// The imp is a plain number, not an object, and its range is not checked. The unsummoned event
// uses a number of the same kind.
void ActiveCampaignEventDispatcher::FireTazraniImpSummoned(std::int32_t imp)
{
    Raise(TazraniImpSummoned, imp);
}

void ActiveCampaignEventDispatcher::FireTazraniImpUnsummoned(std::int32_t imp)
{
    Raise(TazraniImpUnsummoned, imp);
}

void ActiveCampaignEventDispatcher::FireOmbriscaReserveSporesChanged()
{
    Raise(OmbriscaReserveSporesChanged);
}

void ActiveCampaignEventDispatcher::FireOmbriscaSporesUsedChanged()
{
    Raise(OmbriscaSporesUsedChanged);
}

void ActiveCampaignEventDispatcher::FireNumValdrunsOfFessaliChanged()
{
    Raise(NumValdrunsOfFessaliChanged);
}

void ActiveCampaignEventDispatcher::FireNumZealotStacksChanged()
{
    Raise(NumZealotStacksChanged);
}

void ActiveCampaignEventDispatcher::FireTarvuSteelbonesChanged()
{
    Raise(TarvuSteelbonesChanged);
}

void ActiveCampaignEventDispatcher::FireSylvathProtectedKilled()
{
    Raise(SylvathProtectedKilled);
}

void ActiveCampaignEventDispatcher::FireSylvathBattleRageEnded()
{
    Raise(SylvathBattleRageEnded);
}

void ActiveCampaignEventDispatcher::FireZelkaMonsterPartsChanged()
{
    Raise(ZelkaMonsterPartsChanged);
}

// Nothing is switched here: the caller fires this, makes the switch and then fires the event below
// with the same arguments. Going from 0 to 2 gives (hero, 0, 2) both times.
void ActiveCampaignEventDispatcher::FireOneHeroIsManyHeroesPreSwitch(
    Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex)
{
    Raise(OneHeroIsManyHeroesPreSwitch, hero, fromHeroIndex, toHeroIndex);
}

void ActiveCampaignEventDispatcher::FireOneHeroIsManyHeroesPostSwitch(
    Hero& hero, std::int32_t fromHeroIndex, std::int32_t toHeroIndex)
{
    Raise(OneHeroIsManyHeroesPostSwitch, hero, fromHeroIndex, toHeroIndex);
}

void ActiveCampaignEventDispatcher::FireVelmiraTotalGivenPortentAmountChanged()
{
    Raise(VelmiraTotalGivenPortentAmountChanged);
}

// The list is passed by reference and not copied here, so a listener that needs the slots later
// should copy it.
void ActiveCampaignEventDispatcher::FireRosmerinaSocialiteBuffTargetsChanged(
    EffectKeyHandler& handler, const std::vector<FormationSlot*>& targetSlots)
{
    Raise(RosmerinaSocialiteBuffTargetsChanged, handler, targetSlots);
}

void ActiveCampaignEventDispatcher::FireDevrinnaUltimateUsed()
{
    Raise(DevrinnaUltimateUsed);
}

void ActiveCampaignEventDispatcher::FireDevrinnaUltimateEnded()
{
    Raise(DevrinnaUltimateEnded);
}

void ActiveCampaignEventDispatcher::FireDulverSpiritAttackEnded()
{
    Raise(DulverSpiritAttackEnded);
}

void ActiveCampaignEventDispatcher::FireOsselMinuteMeteorCast()
{
    Raise(OsselMinuteMeteorCast);
}

void ActiveCampaignEventDispatcher::FireTeshkaZombieBodyguardDamageAbsorbed(Hero& target)
{
    Raise(TeshkaZombieBodyguardDamageAbsorbed, target);
}

void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectStarted(
    std::int32_t effectKeyIndex, Vector2 position, float duration)
{
    Raise(OphriWildMagicEffectStarted, effectKeyIndex, position, duration);
}

// Same arguments as the started event, but kept apart from it, so a listener can renew what it
// already shows instead of adding a second one.
void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectRestarted(
    std::int32_t effectKeyIndex, Vector2 position, float duration)
{
    Raise(OphriWildMagicEffectRestarted, effectKeyIndex, position, duration);
}

// The index is all there is to match this with the effect that was started.
void ActiveCampaignEventDispatcher::FireOphriWildMagicEffectEnded(std::int32_t effectKeyIndex)
{
    Raise(OphriWildMagicEffectEnded, effectKeyIndex);
}

// This names flags and whether to set or clear them; the event below reports whole states, before
// and after.
void ActiveCampaignEventDispatcher::FireSetQueniraGraphicState(QueniraGraphicState flags, bool set)
{
    Raise(SetQueniraGraphicState, flags, set);
}

// Having both states, a listener can work out what changed. That they differ is not checked here.
void ActiveCampaignEventDispatcher::FireQueniraGraphicStateUpdated(
    QueniraGraphicState oldState, QueniraGraphicState newState)
{
    Raise(QueniraGraphicStateUpdated, oldState, newState);
}

void ActiveCampaignEventDispatcher::FireVorzakZombieCountChanged(std::int32_t count)
{
    Raise(VorzakZombieCountChanged, count);
}

void ActiveCampaignEventDispatcher::FireVorzakZhervakkothsSymbolSummoned(float duration)
{
    Raise(VorzakZhervakkothsSymbolSummoned, duration);
}

void ActiveCampaignEventDispatcher::FireTrabaskinFavoredFoeCountChanged(std::int32_t count)
{
    Raise(TrabaskinFavoredFoeCountChanged, count);
}

// The tags stay packed in one 64-bit number; a listener must unpack them by the same layout the
// sender used.
void ActiveCampaignEventDispatcher::FireTrabaskinFavoredFoeScanned(std::uint64_t packedTags)
{
    Raise(TrabaskinFavoredFoeScanned, packedTags);
}

void ActiveCampaignEventDispatcher::FireQuinnavelUltPowerup()
{
    Raise(QuinnavelUltPowerup);
}

void ActiveCampaignEventDispatcher::FireVoshkaiUltTransform()
{
    Raise(VoshkaiUltTransform);
}

void ActiveCampaignEventDispatcher::FireVoshkaiUltMonsterDebuffed(Monster& monster, std::int32_t stars)
{
    Raise(VoshkaiUltMonsterDebuffed, monster, stars);
}

void ActiveCampaignEventDispatcher::FireVelthornaUltImmunity()
{
    Raise(VelthornaUltImmunity);
}

void ActiveCampaignEventDispatcher::FireVorrissaSoulCoinPowerup()
{
    Raise(VorrissaSoulCoinPowerup);
}

void ActiveCampaignEventDispatcher::FireVorrissaSoulCoinChanged(bool isSoulCoinActive)
{
    Raise(VorrissaSoulCoinChanged, isSoulCoinActive);
}

void ActiveCampaignEventDispatcher::FireVorthaneTransformed(TransformType transformType)
{
    Raise(VorthaneTransformed, transformType);
}

void ActiveCampaignEventDispatcher::FireVorthaneGrevauntResurrectionCasted()
{
    Raise(VorthaneGrevauntResurrectionCasted);
}

// Projectiles of different names share this event. The position is a copy, so it stays valid when
// the projectile is gone.
void ActiveCampaignEventDispatcher::FirePDGenericProjectileMoveComplete(Symbol name, Vector2 position)
{
    Raise(PDGenericProjectileMoveComplete, name, position);
}

}
