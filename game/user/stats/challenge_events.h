/*
 * Carries game events to the counters of one challenge set. ChallengeSetStats makes the object and
 * drives it: its own Activate and Clear lead to Activate and Deactivate here, while AddParty and
 * RemoveParty follow the parties as they are activated and deactivated. The first group of
 * handlers takes news of the account; the second takes the ActiveCampaignData first, and so knows
 * in which battle something happened. The two kinds of subscription end separately, so a party
 * that was added has to be removed by its own call.
 */
#pragma once

#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// Hears what happens to the account and in the battles of its parties, and hands it to the statistics of one challenge
// set, which own it.
class ChallengeEvents : public base::Object
{
public:
    // ChallengeSetStats passes itself from its own initializer list, before it is fully built, so
    // nothing but the reference may be taken here.
    explicit ChallengeEvents(ChallengeSetStats& stats) : stats(stats) { }

    void Activate(UserData&);
    // Ends what listen holds; the campaign dispatchers of the parties are left to RemoveParty.
    void Deactivate() { listen.Clear(); }
    void AddParty(ActiveCampaignEventDispatcher&);
    void RemoveParty(ActiveCampaignEventDispatcher&);

private:
    void StatChanged(Symbol stat, Quad change);
    void HeroClaimed(Hero&);
    void ChestsChanged(std::int32_t typeID, std::int32_t change);
    void OpenedChests(ChestTypeDef&, std::int32_t count, const ChestLootList&);
    void LootAdded(const ChestLootList&);
    void BuffInventoryChanged(BuffDef&, std::int32_t change);
    void ResetUpgradePurchased();
    void TimeGateOpened();
    void TrialsRewardClaimed(TrialsCampaignDef&);
    void ChallengeCompleted(ChallengeDef&);
    void HeroLootGained(std::int32_t heroID, LootDef*);
    void AchievementUnlocked(AchievementDef&);
    void UserDataInitActiveComplete();
    void ResetCurrencyConverted(std::int32_t fromID, std::int32_t toID, Quad paid, Quad received);
    void FamiliarPurchased(FamiliarDef&);
    void GemsSpent(std::int32_t amount);

    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaCompleted(ActiveCampaignData&);
    void AdventureReset(ActiveCampaignData&, ResetInfo&);
    void DistractionClicked(ActiveCampaignData&, Distraction&);
    void GemGooberCollected(ActiveCampaignData&, std::int32_t amount, LootSourceType);
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HealApplied(ActiveCampaignData&, Hero& from, double amount, double realAmount, Hero& to);
    void HeroLeveled(ActiveCampaignData&, Hero&, std::int32_t levels);
    void EffectTriggerTriggered(ActiveCampaignData&, Effect&, std::int32_t count);
    void EffectStacksChanged(ActiveCampaignData&, EffectStacks&, double change);
    void AdditionalMonsterSpawned(ActiveCampaignData&, IEffectSource*);
    void SimultaneousMonsterSpawned(ActiveCampaignData&, std::int32_t count);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad asked, Quad dealt, IEffectSource*);
    void MonsterStunnedChanged(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void PreMonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void AreaQuestRewardsChanged(ActiveCampaignData&, AreaLevel&, const std::vector<EffectKey*>&);
    void ItemLevelsGained(ActiveCampaignData&, Hero&, LootDef&, std::int32_t levels);

    // The auto parameter makes this a template, so its body has to be visible wherever it is
    // called with another kind of callable.
    void ForEachCampaignEvent(ActiveCampaignEventDispatcher&, const auto& call);
    void CountPatronCurrency(QuellaneGameInstance&, const AdventureDef&);
    void CountEventProgress(SpecialEventHandler&, std::size_t yearIndex);

    // Doesn't own: the statistics hold this object, so the reference stays good as long as they
    // do.
    ChallengeSetStats& stats;
    base::Subscriptions listen; // to the account
};

}
