/*
 * Passes hero, upgrade and formation happenings on to the listeners of a campaign. Each method
 * takes the facts of one happening and hands them on in the order of its own parameters, mostly in
 * a single Raise. Nothing about the heroes is computed or checked here, and no method calls
 * another, so a caller that changes several things must fire each event itself and choose the
 * order. FireHeroSlotChanged differs: it invokes two events by hand and also notes the hero in
 * movedHeroes.
 */
#include "game/battle/active_campaign_event_dispatcher.h"

#include "game/battle/heroes/hero.h"

namespace game
{

// --- Heroes

void ActiveCampaignEventDispatcher::FireHeroKilled(Hero& hero)
{
    Raise(HeroKilled, hero);
}

void ActiveCampaignEventDispatcher::FireAllHeroesKilled()
{
    Raise(AllHeroesKilled);
}

void ActiveCampaignEventDispatcher::FireHeroReplacedByEscort(Hero& hero)
{
    Raise(HeroReplacedByEscort, hero);
}

void ActiveCampaignEventDispatcher::FireHeroAppearsDeadChanged(Hero& hero)
{
    Raise(HeroAppearsDeadChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroRevived(Hero& hero)
{
    Raise(HeroRevived, hero);
}

// The reviver comes first. Both parameters are Hero&, so a call with the two swapped still
// compiles and tells listeners the reverse.
void ActiveCampaignEventDispatcher::FireHeroRevivedWithHealthTransfer(Hero& reviver, Hero& revived)
{
    Raise(HeroRevivedWithHealthTransfer, reviver, revived);
}

void ActiveCampaignEventDispatcher::FireHeroHealed(Hero& hero, double amount, double realAmount)
{
    Raise(HeroHealed, hero, amount, realAmount);
}

// Giver first, receiver last, both amounts between them. HeroHealed is not raised from here; it
// has its own method.
void ActiveCampaignEventDispatcher::FireHealApplied(Hero& fromHero, double amount, double realAmount, Hero& toHero)
{
    Raise(HealApplied, fromHero, amount, realAmount, toHero);
}

void ActiveCampaignEventDispatcher::FireHeroDamaged(Hero& hero, double amount, double realAmount)
{
    Raise(HeroDamaged, hero, amount, realAmount);
}

void ActiveCampaignEventDispatcher::FireFixedIncomingHeroDamageReduced(
    Hero& hero, IEffectSource* damageSource, HeroDamageType damageType, double damageModDiff, double finalDamageMod)
{
    Raise(FixedIncomingHeroDamageReduced, hero, damageSource, damageType, damageModDiff, finalDamageMod);
}

void ActiveCampaignEventDispatcher::FireHeroGaveTemporaryHP(IEffectSource* source, Hero& toHero, double amount)
{
    Raise(HeroGaveTemporaryHP, source, toHero, amount);
}

void ActiveCampaignEventDispatcher::FireHeroHealthChanged(Hero& hero)
{
    Raise(HeroHealthChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroMaxHealthChanged(Hero& hero)
{
    Raise(HeroMaxHealthChanged, hero);
}

// Takes a pointer, unlike FireHeroMaxHealthChanged, and passes it on untested, so listeners see
// null if a caller sends it.
void ActiveCampaignEventDispatcher::FireHeroOverwhelmThresholdChanged(Hero* hero)
{
    Raise(HeroOverwhelmThresholdChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroOverwhelmedChanged(Hero& hero, bool overwhelmed)
{
    Raise(HeroOverwhelmedChanged, hero, overwhelmed);
}

void ActiveCampaignEventDispatcher::FireHeroBenched(Hero& hero)
{
    Raise(HeroBenched, hero);
}

void ActiveCampaignEventDispatcher::FireHeroUnbenched(Hero& hero)
{
    Raise(HeroUnbenched, hero);
}

void ActiveCampaignEventDispatcher::FireHeroSkinChanged(Hero& hero)
{
    Raise(HeroSkinChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroNameChanged(Hero& hero)
{
    Raise(HeroNameChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroTagsChanged(Hero& hero)
{
    Raise(HeroTagsChanged, hero);
}

void ActiveCampaignEventDispatcher::FireHeroEnchanted(Hero& hero)
{
    Raise(HeroEnchanted, hero);
}

void ActiveCampaignEventDispatcher::FireItemLevelsGained(Hero& hero, LootDef& loot, std::int32_t levelsGained)
{
    Raise(ItemLevelsGained, hero, loot, levelsGained);
}

void ActiveCampaignEventDispatcher::FireHeroLeveled(Hero& hero, std::int32_t levels)
{
    Raise(HeroLeveled, hero, levels);
}

// Passes newLevel, while FireHeroLeveled passes levels. Both are std::int32_t, so only the caller
// keeps a total and a step apart.
void ActiveCampaignEventDispatcher::FireHeroLevelChanged(Hero& hero, std::int32_t newLevel)
{
    Raise(HeroLevelChanged, hero, newLevel);
}

void ActiveCampaignEventDispatcher::FireHeroLevelAmount(std::int32_t levelAmount)
{
    Raise(HeroLevelAmount, levelAmount);
}

void ActiveCampaignEventDispatcher::FireMaxHeroLevelChanged()
{
    Raise(MaxHeroLevelChanged);
}

void ActiveCampaignEventDispatcher::FireLevelToNextUpgradePressed(bool buyUpgrade)
{
    Raise(LevelToNextUpgradePressed, buyUpgrade);
}

void ActiveCampaignEventDispatcher::FireUpgradeUnlocked(UpgradeDef& upgrade)
{
    Raise(UpgradeUnlocked, upgrade);
}

void ActiveCampaignEventDispatcher::FireUpgradePurchased(UpgradeDef& upgrade)
{
    Raise(UpgradePurchased, upgrade);
}

void ActiveCampaignEventDispatcher::FireHeroUpgradeAdded(Hero& hero, UpgradeDef& upgrade)
{
    Raise(HeroUpgradeAdded, hero, upgrade);
}

// The list comes by reference, so the caller's vector must stay alive and unchanged while this
// call runs.
void ActiveCampaignEventDispatcher::FireReSpecBuffUsed(
    Hero& hero, const std::vector<UpgradeDef*>& previouslyChosenSpecs)
{
    Raise(ReSpecBuffUsed, hero, previouslyChosenSpecs);
}

void ActiveCampaignEventDispatcher::FireAvailableHeroesChanged(const std::vector<Hero*>& heroes)
{
    Raise(AvailableHeroesChanged, heroes);
}

// --- Formation

void ActiveCampaignEventDispatcher::FireFormationHeroClicked(Hero& hero)
{
    Raise(FormationHeroClicked, hero);
}

void ActiveCampaignEventDispatcher::FireFormationHeroSlotMoved(Hero& hero)
{
    Raise(FormationHeroSlotMoved, hero);
}

void ActiveCampaignEventDispatcher::FireHeroSlotChanged(Hero& hero, FormationSlot* from, FormationSlot* to)
{
    // The events below are invoked directly and movedHeroes is written too, so Active is tested by
    // hand. While it is false, a move is neither announced nor noted.
    if (!Active)
        return;
    HeroSlotChanged(activeCampaign, hero);
    // The same move again, now with its two ends. The slots go out untested, so either is null if
    // the caller passed null.
    HeroSlotChangedFromTo(activeCampaign, hero, from, to);
    // Noted after both events, so a listener that looks at movedHeroes during them does not find
    // this move yet. The hero's address is what is added.
    movedHeroes.Add(&hero);
}

void ActiveCampaignEventDispatcher::FireActivePositionalAbilityAdded(Hero& hero, Effect& parentEffect)
{
    Raise(ActivePositionalAbilityAdded, hero, parentEffect);
}

void ActiveCampaignEventDispatcher::FireActivePositionalAbilityRemoved(Hero& hero, Effect& parentEffect)
{
    Raise(ActivePositionalAbilityRemoved, hero, parentEffect);
}

void ActiveCampaignEventDispatcher::FireFamiliarsChanged(Familiar* familiar)
{
    Raise(FamiliarsChanged, familiar);
}

}
