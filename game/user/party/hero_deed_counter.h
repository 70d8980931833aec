#pragma once

#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// Counts what single heroes achieve in a party, such as the stuns of one and the healing of another. The figures are
// the account's, for achievements and quests. A part of the party's UserInstanceStatHandler.
class HeroDeedCounter : public base::Object
{
public:
    explicit HeroDeedCounter(UserInstanceStatHandler& stats) : stats(stats) { }

    void InitActive();
    void ResetActive();
    void Update(float elapsed);
    void AreasCompleted(std::int32_t count); // in the foreground, or by a catch-up
    void MonstersKilled(MonsterDef&, std::int32_t count);

private:
    QuellaneGameInstance& Party() const;
    UserStatHandler& Account() const;
    Hero* AccountHero(std::int32_t id) const; // or none
    Hero* HeroOnSlot(std::int32_t id) const; // of this party, or none
    bool IsActive(std::int32_t upgradeID) const;
    void SetFlag(bool UserStatHandler::* flag, Symbol name);

    // Monsters
    void MonsterStunned(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterKilledByDOT(ActiveCampaignData&, Monster&, IEffectSource*);
    void GroundEffectAdded(ActiveCampaignData&, IEffectSource*, Monster&, Effect*);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void KillingBlowGold(ActiveCampaignData&, Hero& killer, Quad gold, IEffectSource*);

    // Attacks
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void UltimateEnded(std::int32_t heroID, const HeroAttackInstance&);
    void BaseAttackEnded(std::int32_t heroID, const HeroAttackInstance&);
    void OrbStacked(ActiveCampaignData&, AttackDef&, std::int32_t count);
    void DoritheTrampled(ActiveCampaignData&, std::int32_t hits);
    void FeswickAttackedAgain(ActiveCampaignData&, std::int32_t attacks);
    void BratheHexed(ActiveCampaignData&);
    void GharvoStruckRapidly(ActiveCampaignData&);
    void KiExploded(ActiveCampaignData&, std::int32_t hits);

    // Health
    void HeroKilled(ActiveCampaignData&, Hero&);
    void HeroAppearsDead(ActiveCampaignData&, Hero&);
    bool IsHauntedBy(std::int32_t upgradeID) const;
    void HeroDamaged(ActiveCampaignData&, Hero&, double amount, double lost);
    void HealApplied(ActiveCampaignData&, Hero& healer, double amount, double gained);
    void HeroGaveTemporaryHP(ActiveCampaignData&, IEffectSource*, Hero&, double amount);

    // Areas
    void AreaChanged(ActiveCampaignData&);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void CheckUlvennaSpecializations();

    // Upgrades and formation
    void HeroUpgradeAdded(ActiveCampaignData&, Hero&, UpgradeDef&);
    void FormationAbilityActivated(ActiveCampaignData&, Effect&);
    void CheckTulvoSpecializations();
    void StacksMaxed(ActiveCampaignData&, EffectStacks&);
    void CheckWellWorthIt(ActiveCampaignData&);
    void CheckLeadership(ActiveCampaignData&);
    void AbilityScoreChanged(std::int32_t heroID, Symbol score);

    UserInstanceStatHandler& stats; // its owner
    base::Subscriptions listen;
    std::int32_t critsInARow = 0;
    std::int32_t hitsInARow = 0;
    Ref<EffectStackWatcher> tempo; // none before the first activation
    Ref<EffectStackWatcher> pacing; // none before the first activation
    float tempoSeconds = 0; // held without a break
    float pacingSeconds = 0; // held without a break
};

}
