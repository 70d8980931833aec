/*
 * Turns reports from the battle into immediate calls of the subscribed listeners. The usual path
 * is a Fire method that goes straight to Raise, which drops the event for good while Active is
 * false; nothing is queued for later. A few events skip that check. Hero slot changes and power
 * boosts are instead collected in members until Update raises them. A hero's coming death has a
 * path of its own: a list sorted by priority, walked until the hero lives again.
 */
#include "game/battle/active_campaign_event_dispatcher.h"

#include "game/battle/heroes/hero.h"

namespace game
{

// Only the reference is kept. The campaign data owns this object and may still be under
// construction here, so don't read from it in the constructor.
ActiveCampaignEventDispatcher::ActiveCampaignEventDispatcher(ActiveCampaignData& activeCampaign)
    : activeCampaign(activeCampaign)
{
}

void ActiveCampaignEventDispatcher::Update(float)
{
    // The set is taken out before the loop, so a listener that causes another move fills the
    // emptied member, and that move waits for the next Update. Iterating the member itself would
    // break if it changed meanwhile. Heroes that are gone by now convert to null and are skipped.
    for (const Weak<Hero>& moved : std::exchange(movedHeroes, {}))
        if (Hero* hero = moved)
            Stats_HeroSlotChanged(activeCampaign, *hero);
    // The flag is cleared before the call, so a boost during a listener counts for the next pass.
    // Several boosts in one pass give one event. If both flags are set, PowerBoostHappened comes
    // first, whichever was set first.
    if (std::exchange(powerBoostHappened, false))
        PowerBoostHappened(activeCampaign);
    if (std::exchange(powerBoostCleared, false))
        PowerBoostCleared(activeCampaign);
}

void ActiveCampaignEventDispatcher::AddHeroPreKilledListener(std::int32_t priority, HeroPreKilledListener listener)
{
    // The first entry with a higher priority. Inserting there keeps the list sorted and equal
    // priorities in the order of adding: with 0, 5, 5, 10 a new 5 goes to index 3, before the 10.
    const auto place
        = std::ranges::upper_bound(heroPreKilled, priority, {}, [](const auto& entry) { return entry.first; });
    std::pair entry(priority, std::move(listener));
    // An equal entry has the same priority and so must lie before `place`; the rest needn't be
    // searched. Adding the same pair twice has no effect, but the same listener under another
    // priority is a second entry and is called again.
    if (std::find(heroPreKilled.begin(), place, entry) == place)
        heroPreKilled.insert(place, std::move(entry));
}

void ActiveCampaignEventDispatcher::RemoveHeroPreKilledListener(
    std::int32_t priority, const HeroPreKilledListener& listener)
{
    // Both priority and listener must match those given when adding. Without a match nothing
    // happens.
    std::erase(heroPreKilled, std::pair(priority, listener));
}

void ActiveCampaignEventDispatcher::FireHeroPreKilled(Hero& hero, IEffectSource* source, bool canRevive)
{
    // Checked once for the whole death: a listener that clears Active doesn't stop the ones after
    // it.
    if (!Active)
        return;
    // Listeners that come or go meanwhile change the next death, not this one.
    for (const auto& [priority, listener] : std::vector(heroPreKilled)) {
        // Asked before each listener, the first included, so the hero must already count as not
        // alive when this method is called, or nobody is told. With listeners at 0, 10 and 20, a
        // heal by the one at 10 keeps the one at 20 from being called. The outcome is left in the
        // hero's own state, as nothing is returned.
        if (hero.Alive())
            return;
        listener(activeCampaign, hero, source, canRevive);
    }
}

// --- Party and adventure

void ActiveCampaignEventDispatcher::FireGameStarted()
{
    Raise(GameStarted);
}

void ActiveCampaignEventDispatcher::FireActiveDataLoaded()
{
    Raise(ActiveDataLoaded);
}

void ActiveCampaignEventDispatcher::FireGameControllerPreDeactivate()
{
    Raise(GameControllerPreDeactivate);
}

void ActiveCampaignEventDispatcher::FireObjectiveChanged()
{
    // Called directly, since Raise would swallow it while Active is false.
    ObjectiveChanged(activeCampaign);
}

void ActiveCampaignEventDispatcher::FireAdventureStatusChanged(AdventureDef& adventure)
{
    Raise(AdventureStatusChanged, adventure);
}

void ActiveCampaignEventDispatcher::FireAdventureReset(ResetInfo& resetInfo)
{
    AdventureReset(activeCampaign, resetInfo);
}

void ActiveCampaignEventDispatcher::FireResetScreenClosed()
{
    ResetScreenClosed(activeCampaign);
}

void ActiveCampaignEventDispatcher::FireSaveStarted()
{
    // Nothing here pairs this with SaveFinished. If Active changes in between, listeners hear only
    // one of the two.
    Raise(SaveStarted);
}

void ActiveCampaignEventDispatcher::FireSaveFinished()
{
    Raise(SaveFinished);
}

void ActiveCampaignEventDispatcher::FireEventEffectsAdded(SpecialEventHandler& handler)
{
    Raise(EventEffectsAdded, handler);
}

void ActiveCampaignEventDispatcher::FireEventEffectsRemoved(SpecialEventHandler& handler)
{
    Raise(EventEffectsRemoved, handler);
}

void ActiveCampaignEventDispatcher::FireStatChanged(Symbol statName)
{
    Raise(StatChanged, statName);
}

void ActiveCampaignEventDispatcher::FireAchievementGlobalDPSRecalculated(Quad amount)
{
    Raise(AchievementGlobalDPSRecalculated, amount);
}

void ActiveCampaignEventDispatcher::FireConsoleDragHeroChanged(FormationSlot* dragSlot)
{
    Raise(ConsoleDragHeroChanged, dragSlot);
}

void ActiveCampaignEventDispatcher::FireOnSecondsWorthOfPlay(std::int32_t seconds)
{
    Raise(OnSecondsWorthOfPlay, seconds);
}

// --- Gold, damage, displayed values

void ActiveCampaignEventDispatcher::FireGoldChanged(Quad amount)
{
    // An amount of 0 is passed on like any other.
    Raise(GoldChanged, amount);
}

void ActiveCampaignEventDispatcher::FireGoldGained(Quad amount, bool gainedAtCurrentTime)
{
    Raise(GoldGained, amount, gainedAtCurrentTime);
}

void ActiveCampaignEventDispatcher::FireInstrumentMonsterGoldGained(MonsterDef& monsterDef, Quad amount)
{
    Raise(InstrumentMonsterGoldGained, monsterDef, amount);
}

void ActiveCampaignEventDispatcher::FireHoardedGoldChanged(Quad amount)
{
    Raise(HoardedGoldChanged, amount);
}

void ActiveCampaignEventDispatcher::FireMonsterGold(Quad gold, std::int32_t& numberOfGoobers, Vector2 location)
{
    // The count reaches listeners by reference, so each sees what the earlier ones made of it:
    // from 3, one that doubles and one that adds 1 leave 7 for the caller. While Active is false
    // it stays as it was.
    Raise(MonsterGold, gold, numberOfGoobers, location);
}

void ActiveCampaignEventDispatcher::FireKillingBlowGold(Hero& killer, Quad gold, IEffectSource* source)
{
    Raise(KillingBlowGold, killer, gold, source);
}

void ActiveCampaignEventDispatcher::FireDPSChanged(bool countUpNumbers)
{
    Raise(DPSChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireAveragedDPSChanged()
{
    Raise(AveragedDPSChanged);
}

void ActiveCampaignEventDispatcher::FireModifiedDPSChanged()
{
    Raise(ModifiedDPSChanged);
}

void ActiveCampaignEventDispatcher::FireDisplayModifiedDPSChanged(bool countUpNumbers)
{
    Raise(DisplayModifiedDPSChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireStaticDPSChanged()
{
    Raise(StaticDPSChanged);
}

void ActiveCampaignEventDispatcher::FireUltimateDPSChanged()
{
    Raise(UltimateDPSChanged);
}

void ActiveCampaignEventDispatcher::FirePowerScoreChanged(bool countUpNumbers)
{
    Raise(PowerScoreChanged, countUpNumbers);
}

void ActiveCampaignEventDispatcher::FireClickLevelChanged(std::int32_t level)
{
    Raise(ClickLevelChanged, level);
}

void ActiveCampaignEventDispatcher::FireClickDamageChanged()
{
    Raise(ClickDamageChanged);
}

void ActiveCampaignEventDispatcher::FireCritChanceChanged()
{
    Raise(CritChanceChanged);
}

void ActiveCampaignEventDispatcher::FireCritMultiplierChanged()
{
    Raise(CritMultiplierChanged);
}

void ActiveCampaignEventDispatcher::FireGoldMultiplierChanged()
{
    Raise(GoldMultiplierChanged);
}

void ActiveCampaignEventDispatcher::FireDisplayValuesUpdated()
{
    // The order isn't enforced here; the caller has to fire this last.
    Raise(DisplayValuesUpdated);
}

void ActiveCampaignEventDispatcher::FireCritChanged(Symbol key, IEffectOwner* owner, Quad newPercent)
{
    Raise(CritChanged, key, owner, newPercent);
}

// --- Areas, skips, catch-up

void ActiveCampaignEventDispatcher::FireAreaChanged(AreaLevel& from, AreaLevel& to, bool wasUserAction)
{
    // Every AreaChanged listener has finished before the first PostAreaChanged listener runs.
    // Active is checked for each, so clearing it in the first event suppresses the second.
    Raise(AreaChanged, from, to, wasUserAction);
    Raise(PostAreaChanged, from, to, wasUserAction);
}

void ActiveCampaignEventDispatcher::FireAreaChangedTransitionStart(AreaLevel& to)
{
    Raise(AreaChangedTransitionStart, to);
}

void ActiveCampaignEventDispatcher::FireHeroTransitionOffComplete()
{
    Raise(HeroTransitionOffComplete);
}

void ActiveCampaignEventDispatcher::FireAreaChangedTransitionComplete(AreaLevel& area)
{
    Raise(AreaChangedTransitionComplete, area);
}

void ActiveCampaignEventDispatcher::FireAreaChangePreRestoreHeroes()
{
    Raise(AreaChangePreRestoreHeroes);
}

void ActiveCampaignEventDispatcher::FireAreaWeatherChanged(WeatherType weather, WeatherChangeSource source)
{
    Raise(AreaWeatherChanged, weather, source);
}

void ActiveCampaignEventDispatcher::FireAreaCompleted(AreaLevel& area)
{
    Raise(AreaCompleted, area);
}

void ActiveCampaignEventDispatcher::FireAreaCompletedOffline(AreaLevel& area)
{
    // Offline mode isn't looked at here or in FireAreaCompleted; the caller picks the right one.
    Raise(AreaCompletedOffline, area);
}

void ActiveCampaignEventDispatcher::FireAreaFailed(AreaLevel& area)
{
    Raise(AreaFailed, area);
}

void ActiveCampaignEventDispatcher::FireAreaQuestUpdated(AreaLevel& area)
{
    Raise(AreaQuestUpdated, area);
}

void ActiveCampaignEventDispatcher::FireAreaQuestRequirementsChanged(
    AreaLevel& area, const std::vector<EffectKey*>& sources)
{
    Raise(AreaQuestRequirementsChanged, area, sources);
}

void ActiveCampaignEventDispatcher::FireAreaQuestRewardsChanged(AreaLevel& area, const std::vector<EffectKey*>& sources)
{
    Raise(AreaQuestRewardsChanged, area, sources);
}

void ActiveCampaignEventDispatcher::FireAreaSkippedWithSource(AreaSkipSourceFlag source, std::int32_t area)
{
    Raise(AreaSkippedWithSource, source, area);
}

void ActiveCampaignEventDispatcher::FireBonusHighestAreaLevels(
    std::int32_t fromLevel, std::int32_t toLevel, AreaSkipSourceFlag skipSources)
{
    Raise(BonusHighestAreaLevels, fromLevel, toLevel, skipSources);
    // A rise from 50 to 55 also raises AreasSkipped with 50, 55 and 5. For equal or falling levels
    // only the event above is raised, so no total of 0 or less comes from here.
    if (toLevel > fromLevel)
        FireAreasSkipped(fromLevel, toLevel, toLevel - fromLevel);
}

void ActiveCampaignEventDispatcher::FireAreasSkipped(
    std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas)
{
    Raise(AreasSkipped, startArea, endArea, totalAreas);
}

void ActiveCampaignEventDispatcher::FireBossAreaSkipped(std::int32_t bossLevel)
{
    Raise(BossAreaSkipped, bossLevel);
}

void ActiveCampaignEventDispatcher::FireBossLootSackOpened(Goober& sack)
{
    Raise(BossLootSackOpened, sack);
}

void ActiveCampaignEventDispatcher::FireOfflineAreaSeconds(std::int32_t area, std::int32_t seconds)
{
    Raise(OfflineAreaSeconds, area, seconds);
}

void ActiveCampaignEventDispatcher::FireOfflineAreasCompleted(
    std::int32_t startArea, std::int32_t endArea, std::int32_t totalAreas)
{
    Raise(OfflineAreasCompleted, startArea, endArea, totalAreas);
}

void ActiveCampaignEventDispatcher::FireOfflineSimulatedMonstersKilled(std::int32_t heroID, std::int32_t monsterCount)
{
    // The hero comes as an ID, not as an object. Both arguments have the same type, so swapping
    // them would still compile.
    Raise(OfflineSimulatedMonstersKilled, heroID, monsterCount);
}

void ActiveCampaignEventDispatcher::FireBackgroundPausedScrolling()
{
    Raise(BackgroundPausedScrolling);
}

void ActiveCampaignEventDispatcher::FireBackgroundResumedScrolling()
{
    // No state is kept about scrolling, so repeated calls raise the event again.
    Raise(BackgroundResumedScrolling);
}

}
