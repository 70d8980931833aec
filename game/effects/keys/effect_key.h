#pragma once

#include "base/slab_vector.h"
#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/effects/keys/handler_lookups.h"
#include "game/names.h"

namespace engine
{
class SimpleTimer;
}

namespace game
{

// One key of a running effect on one target. Its EffectKeyHandler makes it and owns it, together with every collection
// that took it.
//
// Its sources are split by subject: effect_key.cpp (set-up, bonuses, time), _added (what happens when it comes and
// goes), _amount, _multipliers (factors of heroes on each other), _listening (what changes the amount) and _texts.
class EffectKey : public base::Object
{
public:
    explicit EffectKey(EffectKeyHandler&);

    Symbol Key() const { return name; }
    const Json& Data() const; // the handler's, shared by all its keys
    IEffectOwner* Target() const { return target; }
    EffectKeyHandler& ParentEffectKeyHandler() const { return *handler; }
    Effect& ParentEffect() const { return *effect; }
    IEffectSource* Source() const; // the effect's
    OstvarsGameController* Controller() const { return controller; }

    // The amount with all bonuses. "amount" unless another of its values is named.
    Quad GetDefaultComputedAmount(Symbol amountKey = {}, HeroMultipliers = HeroMultipliers::Included) const;
    // The same as another query or collection sees it; none: the controller's query, the first collection.
    Quad GetComputedAmount(Symbol amountKey, const EffectKeyQueryParams*, IEffectOwner*,
        HeroMultipliers = HeroMultipliers::Included) const;
    // The input after this key.
    Quad GetEffectKeyValue(Quad input, const EffectKeyQueryParams*, EffectKeyCombineMode, IEffectOwner* = nullptr,
        Symbol amountKey = {}, HeroMultipliers = HeroMultipliers::Included) const;
    Quad GetBaseAmount() const; // LocalAmount, else the handler's
    std::optional<Quad> LocalAmount; // of this key alone; call AmountUpdated after a change
    void AmountUpdated(); // call it when anything has changed that the amount depends on
    bool AllowForQuery(const EffectKeyQueryParams&) const;
    Hero* CountsWith() const; // the key counts only while this hero is alive; null if it always counts
    // Whether every change of the amount is announced by AmountUpdated. False if functions compute the amount, or if
    // other keys may multiply it; the caller says whether there are such keys.
    bool IsSteady(bool mayBeMultiplied) const;

    Quad BonusMult() const;
    Quad BonusAdditive() const;
    void SetBonusMult(Quad);
    void SetBonusAdditive(Quad);
    void SetBonus(Quad mult, Quad additive);
    // This key's amount passes through it. Make it with Bind<&X::Calculate>(this), so that it can be removed.
    void AddAdditionalCalculation(AmountFunction);
    void RemoveAdditionalCalculation(const AmountFunction&);
    Quad GetAdditionalCalculationsBonus() const;

    // The ability handler that the key brought up: the one that all keys of its EffectKeyHandler share, else its own.
    // Only Ensure makes one.
    template <class T>
    T* GetActiveEffectKeyHandler() const
    {
        return HandlerLookups::Told(FindHandler<T>(), HandlerLookups::Asked::Key);
    }
    template <class T>
    T* GetActiveEffectKeyHandler(Keeper keeper) const
    {
        return HandlerLookups::Told(FindHandler<T>(keeper), HandlerLookups::Asked::Key);
    }
    template <class T>
    T& EnsureActiveEffectKeyHandler(Keeper keeper)
    {
        if (T* const found = keeper == Keeper::Key ? FindHandler<T>() : FindHandler<T>(keeper))
            return *HandlerLookups::Told(found, HandlerLookups::Asked::Key);
        HandlerLookups::TellCreated<T>(HandlerLookups::Asked::Key);
        const Ref<T> made = New<T>();
        AddActiveEffectKeyHandler(made, keeper);
        return *made;
    }
    template <class T>
    void RemoveActiveEffectKeyHandler()
    {
        if (T* const found = FindHandler<T>())
            RemoveActiveEffectKeyHandler(*found);
    }
    const std::vector<Ref<ActiveEffectKeyHandler>>& ActiveEffectHandlers(Keeper) const;
    void AddActiveEffectKeyHandler(Ref<ActiveEffectKeyHandler>, Keeper); // sets it up
    void RemoveActiveEffectKeyHandler(ActiveEffectKeyHandler&);

    // Time
    bool HasTimer() const;
    std::int32_t TimeRemaining() const; // whole seconds, rounded up; 0 without a timer
    double GetTimeLimit() const; // what its data give, 0 for none
    void SetTimeLimit(double seconds);
    void AddTimeLimitTime(float seconds); // may be negative
    void AddTimerAction(float period, Ref<EffectKeyTimedAction>); // runs until the key is removed
    // Whether another application prolongs this key instead of adding one. For some kinds of stacking the question
    // itself refreshes this key's timer.
    bool CanAddStackTime(const EffectKey& other);
    bool CanAddStackTime(const EffectKeyHandler& other);
    void AddStackingTime(const EffectKey& other);
    EffectKeyTimeStacking TimeStackType{}; // at first the definition's
    EffectKeyAllowedStacking AllowedStacking{};

    bool BlockedByCondition() const; // true: the amount is 0
    void UpdateBlockedByCondition(bool); // call AmountUpdated after it
    bool Owned() const; // counts only while the hero who owns the effect is fit
    void SetOwned(bool);
    void FireCustomEvent(Symbol event, const Json& data); // to the listeners of its collections

    // Texts, empty for none
    std::string GetBonusString(
        OstvarsGameController*, bool forceShowBonus, HeroMultipliers, bool shortForm, bool incoming) const;
    std::string GetStacksString() const;

    void SetKeptByHandler(bool); // the handler decides when it takes the key and lets it go

    // For campaign data, which places and removes keys
    void Added();
    void Removed();
    void ForceRemove();
    bool IsEffectKeyAdded() const;
    void SetTarget(IEffectOwner*);
    void SetController(OstvarsGameController*);
    void AddCollection(IEffectOwner&);
    // Owners that took the key, in order
    const base::SlabVector<Weak<IEffectOwner>>& Collections() const { return collections; }
    IEffectOwner* FirstCollection() const;

    // Factors on effects between heroes, 1 for none
    static Quad GetHeroSpecificMultipliers(OstvarsGameController*, EffectDef&, Hero* target, Hero* owner,
        IEffectSource*, EffectKeyHandler*, bool userActionOnly = false);
    static Quad GetOutgoingMultipliers(
        OstvarsGameController*, EffectDef&, IEffectSource*, Hero* owner, bool usurpOrObserve = false);
    static Quad GetUpgradeTargetSpecificMultipliers(
        OstvarsGameController*, EffectDef&, Hero* target, Hero* source, bool userActionOnly);
    static const EffectKeyQueryParams& GetQueryParams(OstvarsGameController*, bool usurpOrObserve);

private:
    // Amount
    Quad Calculate(const AmountFunction&, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;
    Quad WithBonuses(Quad amount, const EffectKeyQueryParams&) const;
    Quad WithMultipliers(Quad amount, const EffectKeyQueryParams&, IEffectOwner*) const;
    bool IsOwnerFit(const EffectKeyQueryParams&) const;
    std::string DescribeStacks(Quad shownBonus, std::string_view percent) const;
    static bool IsOutgoingFormationAbility(const EffectDef&, IEffectSource*);
    static Quad OutgoingMultipliers(
        OstvarsGameController*, const EffectDef&, bool isPositional, Hero& owner, bool usurpOrObserve);
    static Quad FactorOf(EffectKey& buff, const EffectKeyQueryParams&, Hero* source, Hero* target);

    // Time
    void RaiseTimeTo(double seconds);
    void TimeUp();
    void TimerSecondsChanged();

    // While it is added
    void RecountStacks();
    template <class T>
    T* FindHandler() const
    {
        T* const shared = FindHandler<T>(Keeper::Handler);
        return shared ? shared : FindHandler<T>(Keeper::Key);
    }
    template <class T>
    T* FindHandler(Keeper keeper) const
    {
        for (const Ref<ActiveEffectKeyHandler>& handler : ActiveEffectHandlers(keeper))
            if (T* const found = dynamic_cast<T*>(handler.Get()))
                return found;
        return nullptr;
    }
    void BringUpHandlers();
    void SetUpSlotActions();
    void CreateAbsorbEffect();
    void CreateTransferEffect();
    void MakeMatchingEffect(std::string_view effectString, IEffectOwner* on);
    void RemoveMatchingEffect();
    void TakeBack();
    void ChangeOthers(EventCallbackType);
    void RefreshIncomingFormationAbilities() const;

    // The events that the key listens to meanwhile
    struct Listening;
    Listening Listen();
    void ListenForAmountFunction(Symbol);
    void ListenForStackFunction(Symbol);
    void ListenForOwnKey();
    void ListenForNamedChange(std::string_view entry);
    void ListenForAttackers(const Listening&);
    void ListenForAttackersOfColumn(const Listening&);
    void ListenForStat(Symbol, const Listening&);
    Hero* HeroOfParty(std::int32_t id) const;

    template <AnimateDPSMode>
    void AmountAndDisplayUpdated();
    void AmountAndDescriptionUpdated();
    void MonsterKilled();
    void MonstersWereKilled();
    void AreaChanged();
    void HeroMaxHealthChanged(ActiveCampaignData&, Hero&);
    void FormationUnderAttackChanged(
        std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged);
    void CampaignKeyAmountChanged(EffectKeyCollection&, EffectKey&);
    void AffiliationStacksChanged(ActiveCampaignData&, EffectStacks&);
    void MonsterStunnedChanged(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void KiHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void KiMonsterDeactivated(ActiveCampaignData&, Monster&);
    void StatChanged(Symbol);
    void AttackTimeChanged(ActiveCampaignData&, Hero&, AttackDef*);
    void BuffChanged(QuellaneGameInstance&, BuffDef&);
    void EffectKeyChanged(ActiveCampaignData&, EffectKey&);
    void EffectStacksChanged(ActiveCampaignData&, EffectStacks&);
    void EffectTriggerTriggered(ActiveCampaignData&, Effect&);
    void HeroUpgradeAdded(ActiveCampaignData&, Hero&);
    void ChangedInSomeParty(ActiveCampaignData&);
    void AtonementPointsChanged(ActiveCampaignData&);
    void MoonPhaseChanged(ActiveCampaignData&, Symbol phase);
    void TargetAliveChanged(Hero&);
    void SourceAliveChanged(Hero&);
    void RetargetFeats();
    void OwnerOverrideChanged();
    void RetargetAllAbilities();
    void SlotChangedRetargetAbilities(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void TransferSlotChanged();
    void TimeScaleBonusesChanged();
    void HeroSlotUpdateNumAttackers(ActiveCampaignData&, Hero&);
    void NumAttackersChanged(ActiveCampaignData&, Hero*, FormationSlot&, std::int32_t, AttackingMonsterChangeType);
    void PowerBoostHappened();
    void PowerBoostCleared();
    void PowerBoostChanged(AttackingMonsterChangeType);
    void CheckTargetUpdateBaseAttack(std::optional<AttackingMonsterChangeType>);
    void MonsterDamaged(ActiveCampaignData&, Monster&);

    // Handler and effect own this key, or else it keeps them alive: it may outlast the effect on its target.
    EffectKeyHandler* const handler;
    Effect* const effect;
    const Symbol name;
    Ref<EffectKeyHandler> keptHandler;
    Ref<Effect> keptEffect;
    OstvarsGameController* controller = nullptr;
    Weak<IEffectOwner> target;
    base::SlabVector<Weak<IEffectOwner>> collections;
    bool isFromFormationAbility;
    bool isPositionalAbility;
    bool isAdded = false;
    bool owned = true;
    bool blockedByGameChange = false;
    bool blockedByCondition = false;

    Quad bonusMult = 1;
    Quad bonusAdditive;
    std::vector<AmountFunction> additionalCalculations;
    mutable Quad lastComputedAmount;
    // Bonuses that depend only on the player's actions; made at first use
    mutable Ref<EffectBonusHandler> staticBonusMult;
    mutable Ref<EffectBonusHandler> staticBonusAdditive;

    Ref<engine::SimpleTimer> timeLimit;
    std::vector<Ref<EffectKeyTimedAction>> timerActions;
    std::vector<Ref<ActiveEffectKeyHandler>> activeHandlers; // its own
    Ref<Effect> matchingEffect; // made for this key, strengthened like it
    base::Subscriptions whileAdded;
    Set<Symbol> watchedStats;
    Weak<Hero> extraSourceFor; // counts the effect among the abilities that reach it
    bool scalesTime = false; // false if another key of its source does already
    // Effects that the key has put on monsters, and the part of health below which they end
    struct EndsBelow {
        Ref<Effect> Put;
        double Part;
    };
    Dictionary<Weak<Monster>, EndsBelow> endsOnMonsters;
};

}
