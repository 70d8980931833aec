#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/i_ostvars_object.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/effects/keys/handler_lookups.h"
#include "game/names.h"

namespace engine
{
class MultiTween;
class SimpleTimer;
}

namespace game
{

// The way in which a slot receives an ability that others share with it.
class ReceiveEffect
{
public:
    Weak<EffectKey> Key;
    Weak<EffectKey> SourceEffectKey; // or none
    Dictionary<FormationSlot*, Quad> FromSlotAmounts; // each slot's share of the amount

    // The slots of FromSlotAmounts as another type, for example their heroes.
    template <class T>
    std::vector<T*> GetFromSlotsAs() const
    {
        std::vector<T*> found;
        for (const auto& [slot, amount] : FromSlotAmounts)
            if (T* const one = OstvarsObjects::GetThisAs<T>(slot))
                found.push_back(one);
        return found;
    }
    template <class T>
    T* GetSourceAs() const
    {
        return OstvarsObjects::GetThisAs<T>(Source());
    }
    IEffectSource* Source() const; // of SourceEffectKey, or none
};

// Places one key of a running effect on all its targets: one EffectKey for each. The effect makes and owns it. It takes
// its keys away again when the effect ends, except those that a trigger or "sticks_to_target" has placed: they stay
// until their time is up.
//
// Its sources are split by subject: effect_key_handler.cpp (placing keys and taking them away), _amounts (with bonuses
// and stacks), _targets, _filters ("filter_targets"), _retargeting, _sharing (abilities that others receive) and _time.
class EffectKeyHandler : public base::Object, public IOstvarsObject
{
public:
    EffectKeyHandler(Effect&, EffectKeyParams&, std::int32_t index, bool isUserActionEffect);

    Symbol Key() const;
    Effect& Parent() const { return parent; }
    EffectKeyDef& Def() const { return *def; }
    std::int32_t EffectHandlerIndex() const; // within the effect
    bool IsUserActionEffect = false;

    // The effect calls them. Others do so only for keys with "apply_manually" and for "buff_indicies". Nothing happens
    // the second time.
    void ApplyEffect(ApplyReason = ApplyReason::New);
    void UnapplyEffect(UnapplyReason);
    bool IsApplied() const;

    std::vector<Ref<EffectKey>> AllEffectKeys() const; // a copy, so the walk may remove keys
    EffectKey* GetEffectKeyByOwner(IEffectOwner*) const; // the key on that target, or none
    void RemoveEffectKey(EffectKey&); // ignores keys of other handlers

    // The key's values. A party's effects of one definition share them: to change those of this handler only, call
    // EnsureCopiedEffectData first.
    const Json& EffectData() const;
    bool HasPlainData() const; // see EffectKeyData::IsPlain
    EffectKeyData& WritableEffectData() { return *data; }
    void EnsureCopiedEffectData();
    // Begins with this amount. Other effects of the same definition keep their own amounts.
    void BeginWithAmount(Quad);
    Event<void()> OnEffectDataChanged; // raise it after changing the values from outside
    EffectKeyParams& GetEffectKeyParams() const { return *params; } // the party's copy, may be changed

    // Amounts
    Quad GetSampleEffectAmount(HeroMultipliers = HeroMultipliers::Included) const; // of the first key, else of the data
    Quad Amount() const { return amount; } // the base amount of all its keys
    void SetAmount(Quad value) { SetEffectAmount(value); }
    void SetEffectAmount(Quad, Tell = Tell::Listeners);
    void SetKeyValue(Symbol name, Quad, Tell = Tell::Listeners); // "amount" or any other number of its data
    Quad GetEffectAmountOnTarget(FormationSlot*) const; // a factor, mostly 1
    bool ScalesTargets() const; // for some slot it is another
    // The computed amount on that target, 0 if it has no key of this handler.
    Quad GetOutputValueForTarget(const FormationSlot&) const;
    Quad GetOutputValueForTarget(const Hero&) const;
    Quad GetOutputValueForTarget(const Monster&) const;
    Event<void()> OnAbilityEffectAmountUpdated; // the base amount has changed
    Event<void()> OnComputedAmountChanged; // only with "listen_for_computed_changes" in its data, once a pass at most
    AmountFunction AmountCalculator() const; // empty for none
    Symbol AmountFuncName() const;
    AmountExpressionHandler* GetAmountExpression() const; // or none
    AmountExpressionHandler* AmountExpressionStacks() const; // or none
    AmountExpressionHandler* AmountExpressionBonus() const; // or none
    bool IsUserDependentEffectValue() const;

    // Stacks
    EffectStacks* Stacks() const { return stacks; } // most keys have none
    Quad GetStackCount() const; // 0 without stacks
    StackFunction StackCalculator() const; // empty for none
    Symbol StackFuncName() const;
    bool StacksMultiply() const;

    // Time
    bool HasTimer() const;
    bool HasActiveTimer() const;
    std::int32_t TimeLeft() const; // whole seconds, 0 without a timer
    void SetEffectKeyTime(double seconds);
    void SetEffectKeyTimeStack(EffectKeyTimeStacking);
    void RecalculateEffectTime();
    bool UpdateEffectKeyTimer(); // prolongs a running timer as another application would; false if none runs

    // Targets
    void RetargetEffects(); // collects them anew and moves the keys
    std::vector<IEffectOwner*> GetTargets() const; // before filters
    std::vector<IEffectOwner*> GetAllCachedTargets() const; // those it was applied to
    const std::vector<FormationSlot*>& GetAllCachedSlotTargets() const;
    bool DoesTarget(const FormationSlot&) const;
    bool DoesEffectAllowTarget(FormationSlot&) const;
    bool TargetAllowed(const EffectFilterParams&, FormationSlot&) const;
    bool TargetAllowed(const EffectFilterParams&, Monster&) const;
    EffectTargetParams* TargetParams() const; // none: only the effect's default target
    void SetTargetParams(Ref<EffectTargetParams>); // none: back to the definition's
    bool ReceiveAllFormationAbilitiesCanBeApplied() const;
    void TargetBonusChanged(); // the effect calls it for keys that give upgrades other targets
    const Dictionary<FormationSlot*, ReceiveEffect>& ReceiveEffects() const; // slots that others share the ability with

    // The ability handler that its keys share. Only Ensure makes one.
    template <class T>
    T* GetActiveEffectKeyHandler() const
    {
        T* const found = FindHandler<T>();
        return found ? found : HandlerLookups::Told(found, HandlerLookups::Asked::Handler);
    }
    template <class T>
    T& EnsureActiveEffectKeyHandler()
    {
        if (T* const found = FindHandler<T>())
            return *found;
        HandlerLookups::TellCreated<T>(HandlerLookups::Asked::Handler);
        const Ref<T> made = New<T>();
        AddActiveEffectKeyHandler(made);
        return *made;
    }
    template <class T>
    bool RemoveActiveEffectKeyHandler() // the first of its kind; false if there is none
    {
        T* const found = FindHandler<T>();
        if (found)
            RemoveActiveEffectKeyHandler(*found);
        return found;
    }
    const std::vector<Ref<ActiveEffectKeyHandler>>& ActiveEffectHandlers() const { return activeHandlers; }
    void AddActiveEffectKeyHandler(Ref<ActiveEffectKeyHandler>); // sets it up
    void RemoveActiveEffectKeyHandler(ActiveEffectKeyHandler&);
    void RemoveActiveEffectHandlers();

    // For its effect, keys and triggers
    void AddEffectToTargets();
    void RemoveEffectsFromTargets(UnapplyReason);
    void Clear(); // ends timers, tweens and expressions
    EffectTriggerHandler* TriggerHandler() const; // or none
    void SetEffectKeyBonus(EffectKey&);
    void UpdateActiveEffectKeyHandlersBonus();
    void SetComputedAmountChangedFlag();
    void UpdateDPS(bool userActionChange);

    base::Object& AsObject() override { return *this; }
    Effect* AsEffect() override { return &parent; }

private:
    // Placing and removing keys
    void RunInstantAction();
    template <class T>
    T* FindHandler() const
    {
        for (const Ref<ActiveEffectKeyHandler>& handler : ActiveEffectHandlers())
            if (T* const found = dynamic_cast<T*>(handler.Get()))
                return found;
        return nullptr;
    }
    void PlaceOnSlot(FormationSlot&);
    void PlaceOn(IEffectOwner*);
    void EndSameEffectsOn(IEffectOwner&);
    void PrepareKey(EffectKey&);
    void Record(EffectKey&, IEffectOwner*);
    void TakeAway(EffectKey&);
    void TakeAllAway(UnapplyReason);
    void TriggerHit();
    void ApplyTimerHit();
    void UpdateOwnerGraphic(bool show);

    // Amounts
    void StartAmountSources();
    void StopAmountSources();
    void StartExpression(Ref<AmountExpressionHandler>&, std::string_view formula);
    void AmountExpressionUpdated(Quad value) { SetEffectAmount(value); }
    void AmountTweenUpdate(float value) { SetEffectAmount(Quad(value)); }
    void StartAmountTweenReset();
    void ResetAmountTween();
    void UpdateLeveledParam(Tell);
    void LevelUpdated(IEffectLevelSource&);
    void UpdateAllBonuses();
    Quad StackBonus(EffectKey&, EffectStacks&) const;
    EffectStacks* OwnOrEffectStacks() const;
    void UpdateStackCount(bool userAction);
    void StacksTriggered();
    Quad SplitEffectOverTargets(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount);
    void RedoEffectAmounts();
    void FireAmountUpdated();
    void ComputedAmountChanged();
    void UpdateBonusDesc();
    void CheckInterval();
    std::int32_t IntervalCount() const;
    Quad OutputValueWhere(const std::function<bool(IEffectOwner&)>&) const;

    // Time
    bool TimesItsKeys() const; // one timer for all of them
    void MatchTimeOfOthers();
    void StartKeyTimer();
    void KeyTimeIsUp();

    // Targets
    void ProcessTargets();
    void ChooseSlots(bool nonPositional);
    void UpdateTargetParams();
    void CacheTargets(std::span<IEffectOwner* const>, bool forceAdd = false, std::optional<Quad> applyRate = {});
    void CachePositionalFeatTargets();
    bool CacheTargetsFromUpgrades(); // whether any upgrade adds some
    bool CarriesSameEffect(FormationSlot&) const;
    void OrderAtRandom();

    // Formation abilities that others receive too
    void ShareAbility(bool nonPositional);
    bool MayBeShared(bool nonPositional) const;
    // True if they changed anything
    bool StrengthenOnTargets();
    bool GiveToReceivers();
    bool GiveToObservers();
    bool GiveToFriendsOfSocialite();
    bool MayReceive(FormationSlot&) const;
    bool MayGive(const FormationSlot& from, const Hero& receiver, const EffectKey& by) const;
    std::vector<FormationSlot*> GiversFor(FormationSlot& receiver, const EffectKey& by) const;
    Quad ShareFrom(const FormationSlot& from, Hero& receiver, Symbol percentKey);
    void AddCandidate(FormationSlot&);
    ReceiveEffect& GiftsTo(FormationSlot&, EffectKey& by, EffectKey* source = nullptr);
    void SumUpGifts(FormationSlot&);

    // Changes of targets
    void AddTargetChangeListeners();
    void RemoveTargetChangeListeners();
    void MoveKeys();
    void ListenForFilter(Symbol type, FormationSlot&);
    void RetargetIfOtherChoice();
    void FilterTempHealthChanged(Hero&, double now, double max);
    void FilterAbilitiesChanged(Effect*);
    void AbilitySwitched(ActiveCampaignData&, Effect&);

    Effect& parent;
    const Ref<EffectKeyParams> params;
    EffectKeyDef* def = nullptr;
    Ref<EffectKeyData> data;
    bool hasCopiedData = false;
    bool hasOwnAmount = false; // the data was copied because the amount changed
    const std::int32_t effectHandlerIndex;
    Set<Symbol> randomEffectKeys; // those that "pick_random_effect" chooses from

    bool isApplied = false;
    base::Subscriptions whileApplied;
    Ref<EffectApplyTimer> applyTimer;
    Symbol trigger; // places the keys whenever it hits
    std::vector<std::string> triggerParameters;
    Json triggerDetails;
    Ref<EffectTriggerHandler> triggerHandler;
    Ref<EffectAction> activeAction;
    bool graphicShown = false; // on the owner

    // False: its keys stay when it is unapplied, and end by themselves.
    bool ownsKeys = true;
    bool keepsOnSlots = false; // owns the keys on slots nevertheless
    Dictionary<Weak<IEffectOwner>, Ref<EffectKey>> keys; // its own, by target
    std::vector<Ref<ActiveEffectKeyHandler>> activeHandlers;

    Quad amount;
    Ref<AmountExpressionHandler> amountExpression;
    Ref<AmountExpressionHandler> amountExpressionStacks;
    Ref<AmountExpressionHandler> amountExpressionBonus;
    Ref<engine::MultiTween> amountTween;
    Ref<engine::SimpleTimer> amountTweenResetTimer;
    Ref<EffectStacks> stacks;
    base::Subscriptions amountSlots; // the amount depends on who stands there
    std::optional<std::int32_t> lastSplitTargets;
    bool listensForComputedAmount = false;
    bool computedAmountHasChanged = false;
    std::int32_t lastIntervalCount = 0;

    std::optional<float> duration; // of its keys, in seconds
    std::optional<EffectKeyTimeStacking> timeStacking;
    Ref<engine::SimpleTimer> keyTimer;

    Ref<EffectTargetParams> targetParams;
    Ref<EffectTargetParams> changedTargetParams; // by an upgrade
    Set<FormationSlot*> candidateSlots; // before filters
    std::vector<FormationSlot*> slotTargets;
    Set<Weak<IEffectOwner>> otherTargets;
    Dictionary<FormationSlot*, Quad> amountOnSlot;
    Dictionary<FormationSlot*, ReceiveEffect> receiveEffects;
    Weak<IEffectOwner> firstTarget; // before filters and what upgrades add
    base::Subscriptions targetChanges;
    bool followsTargets = false;
};

}
