#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/i_ostvars_object.h"
#include "game/effects/collection/amount_function.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Places one key of an effect on all its targets. The effect owns it. It owns its keys, unless a trigger, a timer or
// "sticks_to_target" places them.
class EffectKeyHandler : public base::Object, public IOstvarsObject
{
public:
    EffectKeyHandler(Effect&, EffectKeyParams&, std::int32_t index, bool isUserActionEffect); // by Effect only
    Effect& Parent();
    EffectKeyDef& Def() const;
    Symbol Key() const;
    std::int32_t EffectHandlerIndex() const;
    bool IsApplied() const;
    bool IsUserActionEffect = false;
    EffectKeyParams& GetEffectKeyParams(); // the party's copy, writable
    const Json& EffectData() const;
    EffectKeyData& WritableEffectData();
    void EnsureCopiedEffectData(); // first, when only this handler's data may change
    Event<void()> OnEffectDataChanged; // raised by whoever rewrites the data from outside
    void ApplyEffect(ApplyReason = ApplyReason::New);
    // Nothing the second time. Handlers call them for "apply_manually" keys and "buff_indicies".
    void UnapplyEffect(UnapplyReason);
    void AddEffectToTargets();
    void RemoveEffectsFromTargets(UnapplyReason);
    void Clear(); // by Effect and triggers
    void RemoveEffectKey(EffectKey&); // one of its own, others are ignored
    std::vector<Ref<EffectKey>> AllEffectKeys() const; // one for each target, a list of its own
    EffectKey* GetEffectKeyByOwner(IEffectOwner*) const; // none when not on it
    Quad Amount() const;
    void SetAmount(Quad);
    void SetEffectAmount(Quad, Tell = Tell::Listeners); // the base amount of all its keys
    void SetKeyValue(Symbol name, Quad, Tell = Tell::Listeners); // any number of its data, "amount" too
    // First key's computed amount, else from the data, else 0.
    Quad GetSampleEffectAmount(HeroMultipliers = HeroMultipliers::Included) const;
    Quad GetEffectAmountOnTarget(FormationSlot*) const; // a factor, 1 as a rule
    // The key's amount there, 0 for none.
    template <class T>
    Quad GetOutputValueForTarget(T&);
    Event<void()> OnAbilityEffectAmountUpdated; // base amount changed
    // Once a pass at most, only with "listen_for_computed_changes" in the data.
    Event<void()> OnComputedAmountChanged;
    EffectStacks* Stacks() const; // none for most
    Quad GetStackCount() const; // theirs, else its stack function's, else 0
    Symbol AmountFuncName() const;
    Symbol StackFuncName() const;
    AmountFunction AmountCalculator() const;
    StackFunction StackCalculator() const; // empty for none
    bool IsUserDependentEffectValue() const;
    bool StacksMultiply() const;
    AmountExpressionHandler* AmountExpressionStacks() const;
    AmountExpressionHandler* AmountExpressionBonus() const;
    void SetEffectKeyBonus(EffectKey&);
    void UpdateActiveEffectKeyHandlersBonus();
    void SetComputedAmountChangedFlag();
    void UpdateDPS(bool userActionChange);
    void SetEffectKeyTime(double seconds);
    void SetEffectKeyTimeStack(EffectKeyTimeStacking);
    void RecalculateEffectTime();
    bool UpdateEffectKeyTimer(); // refreshes a running timer as one more application would; false when none runs
    bool HasTimer() const;
    bool HasActiveTimer() const;
    std::int32_t TimeLeft() const; // whole seconds, 0 without a timer
    std::vector<IEffectOwner*> GetTargets() const; // whom it means, unfiltered
    std::vector<IEffectOwner*> GetAllCachedTargets() const; // whom it reached
    const std::vector<FormationSlot*>& GetAllCachedSlotTargets() const;
    bool DoesTarget(FormationSlot&);
    EffectTargetParams* TargetParams() const; // none: the default target only
    void SetTargetParams(Ref<EffectTargetParams>); // nullptr restores the definition's
    void RetargetEffects(); // collects targets anew and moves the keys
    bool DoesEffectAllowTarget(FormationSlot&);
    bool TargetAllowed(const EffectFilterParams&, FormationSlot&);
    bool TargetAllowed(const EffectFilterParams&, Monster&);
    bool ReceiveAllFormationAbilitiesCanBeApplied() const;
    const Dictionary<FormationSlot*, ReceiveEffect>& ReceiveEffects() const;
    // Finds, never makes.
    template <class T>
    T* GetActiveEffectKeyHandler();
    // Makes and sets up.
    template <class T>
    T& EnsureActiveEffectKeyHandler();
    template <class T>
    bool RemoveActiveEffectKeyHandler();
    void RemoveActiveEffectHandlers();
    std::vector<Ref<ActiveEffectKeyHandler>> ActiveEffectHandlers() const;
    EffectTriggerHandler* TriggerHandler() const;

    base::Object& AsObject() override { return *this; }
};

class ReceiveEffect
{
public:
    Weak<EffectKey> Key;
    Weak<EffectKey> SourceEffectKey;
    Dictionary<FormationSlot*, Quad> FromSlotAmounts;
    template <class T>
    std::vector<T*> GetFromSlotsAs();
    template <class T>
    T* GetSourceAs();
};

}
