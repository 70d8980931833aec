#pragma once

#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class SimpleTimer;
}

namespace game
{

// Waits for a named trigger: "monster_killed", "on_timer" … Its user owns it and deactivates it.
class EffectTriggerHandler : public base::Object
{
public:
    // `buffOwner` is the owner of effect->EffectBonuses().
    EffectTriggerHandler(OstvarsGameController*, Effect&, EffectKeyHandler* = nullptr,
        IEffectOwner* buffOwner = nullptr, EffectStacks* = nullptr);

    // Begins anew when active. A name that isn't known never hits.
    void Activate(Symbol trigger, std::span<const std::string> parameters = {}, const Json& details = {});
    void Deactivate();
    bool Active() const { return active; }
    Event<void(std::int32_t count)> OnTrigger;
    void FireTrigger(std::int32_t count) { OnTrigger(count); } // raises it untested

    engine::SimpleTimer* GetTimer() const { return timer; } // of a timed trigger
    void ResetStackOnTimerTime();
    std::vector<EffectStacks*> WatchedStacks() const; // stacks that "stack_from_stacks" needs
    void SpendRequiredStacks(); // takes from them what their entries say
    static bool IsUserActionTrigger(Symbol);

private:
    struct Row;
    class RequiredStacks;

    static const Row* FindRow(Symbol trigger);
    std::optional<std::int32_t> Number(std::size_t parameter) const;
    bool NumbersContain(std::int32_t id, std::size_t from = 0) const;
    bool CountsEach(); // every so many events, as the first parameter says
    Hero* OwnerHero() const;
    bool IsSourceFavoredFoe(const MonsterDef&) const;
    std::vector<FormationSlot*> SlotsFromOwner(Symbol target, const Json& options = {}) const;
    bool AllowsKey(EffectKey&) const;

    void Hit(std::int32_t count);
    void HitOnce() { Hit(1); }

    void StartTimer();
    void WatchStacks();
    void WatchHeroSlot();

    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    std::int32_t CountAttack(Hero&, HeroAttackInstance&);
    bool IsAffectedByUpgrade(Hero&) const;
    void KilledByHero(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void FavoredFoe(ActiveCampaignData&, Monster&);
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void AttemptedMonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad dealt, Quad taken);
    void MonsterStunned(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void GooberCollected(ActiveCampaignData&, GooberPayload&);
    void ThingsTransformed(ActiveCampaignData&, std::int32_t count) { Hit(count); }
    void AreaCompleted();
    void AreasPassed(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total) { Hit(total); }
    void OfflineMonstersKilled(ActiveCampaignData&, std::int32_t heroID, std::int32_t count);
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void BroadcastStacks(ActiveCampaignData&, Symbol name, std::int32_t count);
    void BuffActivated(QuellaneGameInstance&, BuffDef&);
    void SecondsWorthOfPlay(ActiveCampaignData&, std::int32_t seconds);
    void RequiredStacksUpdated();

    OstvarsGameController* controller;
    Effect& owner;
    EffectKeyHandler* ownerHandler; // or none
    IEffectOwner* buffs; // or none
    EffectStacks* stackOwner; // or none

    Symbol trigger;
    std::vector<std::string> parameters;
    std::vector<std::optional<std::int32_t>> numbers; // the parameters that are integers
    Json details;
    std::int32_t counter = 0; // of events since the last hit
    bool active = false;
    base::Subscriptions listen;
    Ref<engine::SimpleTimer> timer;
    std::vector<Ref<RequiredStacks>> requiredStacks;
};

}
