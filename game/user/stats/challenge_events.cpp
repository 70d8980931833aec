/*
 * Turns events of the account and of the parties' battles into changes of the tracked statistics
 * in stats. Activate subscribes once to the account's events, while AddParty and RemoveParty
 * attach and detach one list of battle handlers for a party. UpdateTrackedStat takes the party, or
 * nullptr for the account, then the statistic's name, the amount, and what the filters look at.
 * That last argument is the subject of the event, a bundle of several things, or a test such as
 * always. Kills and completed areas are skipped in offline progress, because the catch-up counts
 * them.
 */
#include "game/user/stats/challenge_events.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/achievement_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/reset_info.h"
#include "game/user/stats/challenge_set_stats.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/visuals/background/distraction.h"

namespace game
{

namespace
{

// A test for statistics that count with every filter.
constexpr auto always = [](std::string_view) { return true; };

}

void ChallengeEvents::Activate(UserData& user)
{
    // A filled listen means that the handlers are already subscribed. Subscribing them again would
    // count each event twice.
    if (!listen.IsEmpty())
        return;
    UserEventDispatcher& events = user.EventDispatcher();
    listen(events.StatChanged, Bind<&ChallengeEvents::StatChanged>(this));
    listen(events.HeroClaimed, Bind<&ChallengeEvents::HeroClaimed>(this));
    listen(events.ChestsChanged, Bind<&ChallengeEvents::ChestsChanged>(this));
    listen(events.OpenedChests, Bind<&ChallengeEvents::OpenedChests>(this));
    listen(events.LootAdded, Bind<&ChallengeEvents::LootAdded>(this));
    listen(events.BuffInventoryChanged, Bind<&ChallengeEvents::BuffInventoryChanged>(this));
    listen(events.ResetUpgradePurchased, Bind<&ChallengeEvents::ResetUpgradePurchased>(this));
    listen(events.TimeGateOpened, Bind<&ChallengeEvents::TimeGateOpened>(this));
    listen(events.TrialsRewardClaimed, Bind<&ChallengeEvents::TrialsRewardClaimed>(this));
    listen(events.ChallengeCompleted, Bind<&ChallengeEvents::ChallengeCompleted>(this));
    listen(events.HeroLootGained, Bind<&ChallengeEvents::HeroLootGained>(this));
    listen(events.AchievementUnlocked, Bind<&ChallengeEvents::AchievementUnlocked>(this));
    listen(events.UserDataInitActiveComplete, Bind<&ChallengeEvents::UserDataInitActiveComplete>(this));
    listen(events.ResetCurrencyConverted, Bind<&ChallengeEvents::ResetCurrencyConverted>(this));
    listen(events.FamiliarPurchased, Bind<&ChallengeEvents::FamiliarPurchased>(this));
    listen(events.GemsSpent, Bind<&ChallengeEvents::GemsSpent>(this));
}

// --- The account

void ChallengeEvents::StatChanged(Symbol stat, Quad change)
{
    // Names that are not tracked stop here. The change is passed on as it comes, with nothing for
    // a filter to test.
    if (stats.IsUserStatTracked(stat))
        stats.ChangeStat(nullptr, stat, change);
}

void ChallengeEvents::HeroClaimed(Hero& hero)
{
    stats.UpdateTrackedStat(nullptr, "ValdrunsUnlocked"_sym, 1, &hero);
}

void ChallengeEvents::ChestsChanged(std::int32_t typeID, std::int32_t change)
{
    // Only gains count as earned. A change of -5 is passed over, and opening chests has its own
    // event below.
    if (change > 0)
        stats.UpdateTrackedStat(
            nullptr, "ChestsEarned"_sym, change, OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID));
}

void ChallengeEvents::OpenedChests(ChestTypeDef& chest, std::int32_t count, const ChestLootList& loots)
{
    // Counts chests, not calls: opening 10 at once adds 10, and the loot goes along in one
    // parameter.
    stats.UpdateTrackedStat(nullptr, "ChestsOpened"_sym, count, ChestsOpenedParm{&chest, loots});
}

void ChallengeEvents::LootAdded(const ChestLootList& loots)
{
    // One call adds 1, however many pieces the list holds.
    stats.UpdateTrackedStat(nullptr, "LootAdded"_sym, 1, loots);
}

void ChallengeEvents::BuffInventoryChanged(BuffDef& buff, std::int32_t change)
{
    // Use shows as a shrinking inventory: a change of -3 counts as 3 used. Additions count
    // nothing, nor do buffs for which IsInventory is false.
    if (change < 0 && buff.IsInventory())
        stats.UpdateTrackedStat(nullptr, "BuffsUsed"_sym, -change, BuffUsedParm{buff});
}

void ChallengeEvents::ResetUpgradePurchased()
{
    // The event brings nothing to filter by, so always lets it count with every filter.
    stats.UpdateTrackedStat(nullptr, "BlessingsUpgraded"_sym, 1, always);
}

void ChallengeEvents::TimeGateOpened()
{
    stats.UpdateTrackedStat(nullptr, "TimeGateOpened"_sym, 1, always);
}

void ChallengeEvents::TrialsRewardClaimed(TrialsCampaignDef& campaign)
{
    // The defeat counts when the reward is claimed, not when it happens. A claim without
    // ZhavarrDefeated adds nothing.
    if (campaign.ZhavarrDefeated)
        stats.UpdateTrackedStat(nullptr, "TrialsZhavarrDefeated"_sym, 1, always);
}

void ChallengeEvents::ChallengeCompleted(ChallengeDef& challenge)
{
    stats.UpdateTrackedStat(nullptr, "ChallengesCompleted"_sym, 1, &challenge);
}

void ChallengeEvents::HeroLootGained(std::int32_t, LootDef* loot)
{
    stats.UpdateTrackedStat(nullptr, "LootEquipped"_sym, 1, loot);
}

void ChallengeEvents::ResetCurrencyConverted(std::int32_t fromID, std::int32_t toID, Quad paid, Quad received)
{
    // One conversion adds 1 whatever its size. Both currencies and both amounts go along so that
    // filters can look at them.
    stats.UpdateTrackedStat(nullptr, "FavorConverted"_sym, 1, FavorConvertedParams{fromID, toID, paid, received});
}

void ChallengeEvents::FamiliarPurchased(FamiliarDef& familiar)
{
    stats.UpdateTrackedStat(nullptr, "FamiliarPurchased"_sym, 1, &familiar);
}

void ChallengeEvents::GemsSpent(std::int32_t amount)
{
    // An amount of 0 or below is not spending and is left out.
    if (amount > 0)
        stats.UpdateTrackedStat(nullptr, "GemsSpent"_sym, amount, always);
}

// --- Special events. What counts is how much of a year is done, in percent.

void ChallengeEvents::CountEventProgress(SpecialEventHandler& event, std::size_t yearIndex)
{
    // yearIndex is a position in Years, while GetEventProgress is given the year's own number less
    // 1; the two must not be mixed up. The cast cuts off the remainder: progress of 0.996 gives
    // 99, so 100 appears only when the year is wholly done.
    SpecialEventYearData& year = *event.Years[yearIndex];
    stats.UpdateTrackedStat(nullptr, "EventCompleted"_sym,
        static_cast<std::int32_t>(event.GetEventProgress(year.Year - 1) * 100), EventCompletedParams{event, year});
}

void ChallengeEvents::AchievementUnlocked(AchievementDef& achievement)
{
    // Finding the year means searching lists of achievements, so this is done only while something
    // tracks the result.
    if (!stats.IsTracked("EventCompleted"_sym))
        return;
    SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    // Compares IDs rather than addresses, so another object with the same ID is found as well.
    const auto isIn = [id = achievement.ID](const std::vector<AchievementDef*>& achievements) {
        return std::ranges::find(achievements, id, &AchievementDef::ID) != achievements.end();
    };
    // Without an active event the loop starts at 0 and ends at once. Otherwise it goes from the
    // last year to the first and stops at the first one that holds the achievement, so an unlock
    // updates a single year at most.
    for (std::size_t i = event ? event->Years.size() : 0; i-- > 0;)
        if (isIn(event->Years[i]->Achievements) || isIn(event->Years[i]->HeroAchievements))
            return CountEventProgress(*event, i);
}

// Passes in the progress as it stands once the user's data is ready, without waiting for the next
// unlock.
void ChallengeEvents::UserDataInitActiveComplete()
{
    if (!stats.IsTracked("EventCompleted"_sym))
        return;
    SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    if (!event || !event->IsAnnualEvent())
        return;
    const std::size_t count = event->Years.size();
    // Visits at most the last three years, starting from the end. With 5 years i takes 4, 3 and 2,
    // and at 1 the test 1 + 3 >= 5 fails. With 2 years both are visited, and the first test ends
    // the loop.
    for (std::size_t i = count; i-- > 0 && i + 3 >= count;)
        CountEventProgress(*event, i);
}

// --- Parties

void ChallengeEvents::ForEachCampaignEvent(ActiveCampaignEventDispatcher& events, const auto& call)
{
    // One list serves both adding and removing, so an event entered here is also taken off again.
    // A handler may declare fewer arguments than its event has: AreaCompleted takes only the
    // campaign, though the party's own handler for this event gets the area too.
    call(events.AreaChanged, Bind<&ChallengeEvents::AreaChanged>(this));
    call(events.AreaCompleted, Bind<&ChallengeEvents::AreaCompleted>(this));
    call(events.AdventureReset, Bind<&ChallengeEvents::AdventureReset>(this));
    call(events.DistractionClicked, Bind<&ChallengeEvents::DistractionClicked>(this));
    call(events.GemGooberCollected, Bind<&ChallengeEvents::GemGooberCollected>(this));
    call(events.HeroAttackStarted, Bind<&ChallengeEvents::HeroAttackStarted>(this));
    call(events.HeroAttackEnded, Bind<&ChallengeEvents::HeroAttackEnded>(this));
    call(events.HealApplied, Bind<&ChallengeEvents::HealApplied>(this));
    call(events.HeroLeveled, Bind<&ChallengeEvents::HeroLeveled>(this));
    call(events.EffectTriggerTriggered, Bind<&ChallengeEvents::EffectTriggerTriggered>(this));
    call(events.EffectStacksChanged, Bind<&ChallengeEvents::EffectStacksChanged>(this));
    call(events.AdditionalMonsterSpawned, Bind<&ChallengeEvents::AdditionalMonsterSpawned>(this));
    call(events.MonsterDamaged, Bind<&ChallengeEvents::MonsterDamaged>(this));
    call(events.MonsterStunnedChanged, Bind<&ChallengeEvents::MonsterStunnedChanged>(this));
    // The kill filters get the monster object itself, so tying these two handlers to another event
    // would change the state in which they see it.
    call(events.MonsterKilledPreDeactivate, Bind<&ChallengeEvents::MonsterKilled>(this));
    call(events.PreMonsterKilledPreDeactivate, Bind<&ChallengeEvents::PreMonsterKilled>(this));
    call(events.SimultaneousMonsterSpawned, Bind<&ChallengeEvents::SimultaneousMonsterSpawned>(this));
    call(events.AreaQuestRewardsChanged, Bind<&ChallengeEvents::AreaQuestRewardsChanged>(this));
    call(events.ItemLevelsGained, Bind<&ChallengeEvents::ItemLevelsGained>(this));
}

void ChallengeEvents::AddParty(ActiveCampaignEventDispatcher& events)
{
    ForEachCampaignEvent(events, [](auto& event, auto listener) { event.Add(listener); });
}

void ChallengeEvents::RemoveParty(ActiveCampaignEventDispatcher& events)
{
    // Bind makes new listeners here, so Remove has to recognise them by method and object. The
    // party's dispatcher must be the same one that AddParty got.
    ForEachCampaignEvent(events, [](auto& event, auto listener) { event.Remove(listener); });
}

// --- Areas and adventures

void ChallengeEvents::AreaChanged(ActiveCampaignData& campaign, AreaLevel&, AreaLevel& to)
{
    // The amount is the level of the area entered, not 1: a move to area 120 passes 120.
    stats.UpdateTrackedStat(&campaign.GameInstance(), "AreasChanged"_sym, to.Level(), AreaChangedParm{campaign});
}

void ChallengeEvents::AreaCompleted(ActiveCampaignData& campaign)
{
    if (!campaign.GameInstance().InOfflineProgress()) // else DoOfflineStatCatchup counts areas and kills
        stats.AreasCompleted(campaign, 1);
}

void ChallengeEvents::AdventureReset(ActiveCampaignData& campaign, ResetInfo& info)
{
    QuellaneGameInstance& party = campaign.GameInstance();
    // A retry belongs to a reset that has already been counted, so it must not add another.
    if (!info.IsRetry)
        stats.UpdateTrackedStat(&party, "AdventuresReset"_sym, 1, AdventureResetParm{campaign});
    // Only a free play brings this currency. The adventure before the reset can be missing, hence
    // the test before it is used.
    if (!info.IsRetry && info.AdventureBeforeReset && info.AdventureBeforeReset->IsRepeatable())
        CountPatronCurrency(party, *info.AdventureBeforeReset);
    // Done for a retry too, since emptying the count twice changes nothing. The next adventure has
    // to start without the areas of the last one.
    stats.ResetPerInstanceTrackedStat(party, "AreasCompletedSingleAdventure"_sym);
}

// Counts the patron's currency that a free play brings, and the amount that he has given this week.
void ChallengeEvents::CountPatronCurrency(QuellaneGameInstance& party, const AdventureDef& adventure)
{
    for (const Ref<AdventureRewardData>& reward : adventure.Rewards(&party)) {
        if (reward->Type != RewardType::PatronCurrency)
            continue;
        Quad amount = reward->GetAmount(&party);
        // The name says percent, but the value is used as a fraction. With 0.25 and an amount of
        // 10 the bonus is 2.5, rounded up to 3, which makes 13.
        if (reward->Dynamic)
            amount += Quad::Ceiling(party.GetActiveCampaignData().GetBonusPatronCurrencyPercent() * amount);
        const std::int32_t id = reward->PatronID;
        // The comma and the ID are part of the name, so each patron has his own count, such as
        // FreePlayPatronCurrencyEarned,3. INC adds the amounts up.
        stats.UpdateStatValue(
            &party, Symbol(base::Concat("FreePlayPatronCurrencyEarned,", id)), amount, UpdateFunction::INC);
        // This value is already a total for the week: the cap less what remains, plus this play.
        // With a cap of 5000, 1200 remaining and 100 earned it is 3900. It needs MAX, since INC
        // would add the earlier plays again. A patron who is not found has no cap to start from
        // and is skipped.
        if (const PatronDef* const patron = UserData::Instance().PatronHandler().GetPatronByID(id))
            stats.UpdateStatValue(&party, Symbol(base::Concat("FreePlayPatronWeeklyCurrencyEarned,", id)),
                patron->WeeklyFreeplayCap - reward->CapRemaining + amount, UpdateFunction::MAX);
    }
}

void ChallengeEvents::AreaQuestRewardsChanged(
    ActiveCampaignData& campaign, AreaLevel&, const std::vector<EffectKey*>& keys)
{
    // Asking once before the loop saves the walk over the keys when nothing tracks them. Each key
    // counts 1 under its source.
    if (stats.IsTracked("QuestRewardChanged"_sym))
        for (const EffectKey* key : keys)
            stats.QuestRewardsChanged(campaign.GameInstance(), key->Source(), 1);
}

void ChallengeEvents::DistractionClicked(ActiveCampaignData& campaign, Distraction& distraction)
{
    stats.DistractionClicked(campaign, &distraction.Def());
}

void ChallengeEvents::GemGooberCollected(ActiveCampaignData& campaign, std::int32_t amount, LootSourceType source)
{
    // Gems from other sources count in neither statistic.
    if (source != LootSourceType::Boss)
        return;
    // The same amount goes out twice: BossGemsCollected takes it with every filter, GemsCollected
    // only where the filter is the word boss.
    stats.UpdateTrackedStat(&campaign.GameInstance(), "BossGemsCollected"_sym, amount, always);
    stats.UpdateTrackedStat(&campaign.GameInstance(), "GemsCollected"_sym, amount,
        [](std::string_view filter) { return filter == "boss"; });
}

// --- Heroes

void ChallengeEvents::HeroAttackStarted(ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance& attack)
{
    // The definition can be missing, and it is passed on by reference, so such an attack is not
    // counted.
    if (AttackDef* const definition = attack.GetAttackDef())
        stats.HeroAttackStarted(campaign, hero, &attack, *definition, 1);
}

void ChallengeEvents::HeroAttackEnded(ActiveCampaignData& campaign, Hero& hero, HeroAttackInstance& attack)
{
    AttackDef* const definition = attack.GetAttackDef();
    if (!definition)
        return;
    // Adds 1 for each monster hit, with the target in the parameter so that filters judge each on
    // its own. An attack that hit 6 monsters makes 6 updates, while the call after the loop runs
    // once per attack.
    if (stats.IsTracked("MonstersDamaged"_sym))
        for (const auto& [target, hit] : attack.HitMonsters())
            stats.UpdateTrackedStat(
                &campaign.GameInstance(), "MonstersDamaged"_sym, 1, HeroAttackParm{&attack, *definition, hero, target});
    stats.HeroAttackEnded(campaign, hero, &attack, *definition, 1);
}

void ChallengeEvents::HealApplied(ActiveCampaignData& campaign, Hero& from, double amount, double realAmount, Hero& to)
{
    // The filters see amount, while the first statistic grows by realAmount. The number of heals
    // rises by 1 even if realAmount is 0.
    const HealAppliedParm heal{from, amount, to};
    stats.UpdateTrackedStat(&campaign.GameInstance(), "ValdrunHeal"_sym, realAmount, heal);
    stats.UpdateTrackedStat(&campaign.GameInstance(), "ValdrunsHealed"_sym, 1, heal);
}

void ChallengeEvents::HeroLeveled(ActiveCampaignData& campaign, Hero& hero, std::int32_t levels)
{
    QuellaneGameInstance& party = campaign.GameInstance();
    stats.UpdateTrackedStat(&party, "ValdrunsLeveled"_sym, levels, &hero);
    if (!stats.IsTracked("ValdrunsLeveledPastSoftcap"_sym))
        return;
    // Level() is taken as the level after the gain. From 95 to 105 with a soft cap of 100, past is
    // 5 and levels is 10, so 5 count. From 120 to 130 past is 30, and all 10 count.
    const std::int32_t past = hero.Level() - hero.SoftCapLevel();
    if (past > 0)
        stats.UpdateTrackedStat(&party, "ValdrunsLeveledPastSoftcap"_sym, std::min(past, levels), &hero);
}

void ChallengeEvents::ItemLevelsGained(ActiveCampaignData& campaign, Hero&, LootDef&, std::int32_t levels)
{
    stats.UpdateTrackedStat(&campaign.GameInstance(), "ItemLevelsGained"_sym, levels, always);
}

void ChallengeEvents::EffectTriggerTriggered(ActiveCampaignData& campaign, Effect& effect, std::int32_t count)
{
    // A count of 0 or less is no trigger. The filters get the source of the effect, not the
    // effect.
    if (count > 0)
        stats.UpdateTrackedStat(&campaign.GameInstance(), "EffectTriggered"_sym, count, effect.Source());
}

void ChallengeEvents::EffectStacksChanged(ActiveCampaignData& campaign, EffectStacks& stacks, double change)
{
    // The change is passed on as it comes, without the test for more than 0 that triggers get.
    stats.EffectStacksChanged(campaign.GameInstance(), stacks.GetEffect().Source(), change);
}

// --- Monsters

void ChallengeEvents::AdditionalMonsterSpawned(ActiveCampaignData& campaign, IEffectSource* source)
{
    stats.UpdateTrackedStat(&campaign.GameInstance(), "MonstersSpawned"_sym, 1, source);
}

void ChallengeEvents::SimultaneousMonsterSpawned(ActiveCampaignData& campaign, std::int32_t count)
{
    stats.UpdateTrackedStat(
        &campaign.GameInstance(), "SimultaneousMonstersSpawned"_sym, count, SimulMonsterSpawnedParm{campaign});
}

void ChallengeEvents::MonsterDamaged(
    ActiveCampaignData& campaign, Monster& monster, Quad, Quad dealt, IEffectSource* source)
{
    QuellaneGameInstance& party = campaign.GameInstance();
    // One parameter serves all the statistics below, so their filters judge the same controller,
    // monster and source.
    const MonsterDamagedParm damage{monster.Controller(), monster, source};
    stats.UpdateTrackedStat(&party, "MonsterDamage"_sym, dealt, damage);
    stats.UpdateTrackedStat(&party, "MonstersHit"_sym, 1, damage);
    // Damage and hits above count in offline progress too; segments count only in live play. The
    // check also saves looking up the health range when nothing tracks them.
    if (party.InOfflineProgress() || !stats.IsTracked("MonsterDamageSegmented"_sym))
        return;
    const MonsterHealthType health = monster.CurrentHealthRange().HealthType;
    // Armour is counted in segments: 500 damage against segments of 200 health adds 2.5. Where
    // health is counted in hits, the damage is used undivided. Other health types add nothing.
    if (health == MonsterHealthType::ArmorBased)
        stats.UpdateTrackedStat(&party, "MonsterDamageSegmented"_sym, dealt / monster.GetArmorSegmentHealth(), damage);
    else if (health == MonsterHealthType::HitsBased)
        stats.UpdateTrackedStat(&party, "MonsterDamageSegmented"_sym, dealt, damage);
}

void ChallengeEvents::MonsterStunnedChanged(
    ActiveCampaignData& campaign, Monster& monster, IEffectSource* source, MonsterStunState state)
{
    // Every state but Finished counts as a stun, so a state added later would count as well.
    if (state != MonsterStunState::Finished)
        stats.UpdateTrackedStat(&campaign.GameInstance(), "MonstersStunned"_sym, 1,
            MonsterStunnedParm{&monster.Controller(), &monster, source});
}

void ChallengeEvents::MonsterKilled(ActiveCampaignData& campaign, Monster& monster, const LastHitInfo& blow)
{
    // The catch-up adds offline kills by itself; counting them here too would double them.
    if (campaign.GameInstance().InOfflineProgress())
        return;
    stats.UpdateTrackedStat(
        &campaign.GameInstance(), "MonstersKilled"_sym, 1, MonsterKilledParm{campaign, monster, blow.Source});
}

void ChallengeEvents::PreMonsterKilled(ActiveCampaignData& campaign, Monster& monster, const LastHitInfo& blow)
{
    // The same rule as for MonstersKilled. Both statistics get the same kind of parameter but come
    // from different events, so one kill can count once in each.
    if (campaign.GameInstance().InOfflineProgress())
        return;
    stats.UpdateTrackedStat(
        &campaign.GameInstance(), "PreMonstersKilled"_sym, 1, MonsterKilledParm{campaign, monster, blow.Source});
}

}
