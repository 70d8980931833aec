#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace engine
{
class SimpleTimer;
}

namespace game
{

// The stack count of a key or of a whole effect. Owned by its EffectKeyHandler or Effect. Triggers raise the count,
// unless it copies the stacks of another ability.
class EffectStacks : public base::Object
{
public:
    EffectStacks(Effect&, EffectStackInfo&, EffectKeyHandler* = nullptr);

    std::int64_t StackCount() const; // rounded, halves to even
    std::optional<std::int64_t> MaxStacks() const; // none: unbounded
    bool Active() const { return active; }
    void SetStackCount(double, Tell = Tell::Listeners, bool userAction = false); // clamped; nothing when unchanged
    void AddStackCount(std::int32_t);
    void RemoveStacks(std::int64_t); // not below 0, not while held at the maximum
    void ClearStackCount(Tell = Tell::Listeners);
    Event<void(bool userAction)> OnStacksUpdated; // count changed
    Event<void()> OnStacksTriggered; // changed or hit

    // Writes BaseMaxStacks and MaxStacks of the stack info and calls MaxStacksUpdated.
    void SetBaseMaxStacks(std::int64_t);
    void SetMaxStacks(std::int64_t); // the present bound only, until the next MaxStacksUpdated
    EffectStackInfo& Info() { return *info; } // the party's, writable
    void MaxStacksUpdated(); // after a change of it
    Event<void()> OnMaxStacksRaised;
    void RecalculateTimer(); // after a change of StackDuration
    void ForceMaxedForSeconds(float); // meanwhile only SetStackCount and its like change the count

    void TriggerHit(std::int64_t count, std::optional<float> minimumTime = {}); // acts like a hit of its trigger
    void SetAdditionalTriggers(const Json& data); // from its "more_triggers"
    engine::SimpleTimer* GetAdditionalTriggerTimer() const;

    // The time after which the stacks are gone
    bool HasTimer() const { return stackDuration.has_value(); }
    bool HasActiveTimer() const;
    float TimeLeft() const;
    std::optional<float> StackDuration() const { return stackDuration; }

    Effect& GetEffect() const { return *effect; }
    EffectKeyHandler* EffectHandler() const { return effectHandler; } // none for an effect's own
    void Activate();
    void Deactivate(UnapplyReason); // by the owner

    static std::optional<std::int64_t> GetStackCount(
        OstvarsGameController*, UpgradeDef&, std::optional<std::int32_t> effectIndex = {});
    static std::optional<std::int64_t> GetGlobalEffectStackCount(OstvarsGameController*, Symbol key);

private:
    class AdditionalTrigger;

    bool IsMaxed() const { return maxStacks && stackCount >= *maxStacks; }
    bool IsHeldAtMax() const;
    ActiveCampaignEventDispatcher& Events() const;
    void CheckMaxStacksEffects();
    void AddMaxStacksEffect(std::size_t index, const Json& action);
    void UpdateDescriptionData();
    void SaveCount() const;
    void ReadSavedCount();
    void Restore(double saved);

    void StartStackTimer(bool atMax, std::optional<float> minimumTime = {});
    void StackDurationReset();
    void UpdateTimerSeconds();
    void PreventResetChanged();
    void AreaChanged();

    void ActivateTriggers();
    void TriggerFired(std::int32_t count) { TriggerHit(count); }
    double ExtraStacksFactor() const;

    void SetCopyStack();
    void ClearCopyStack();
    void CopyStacks(bool userAction);
    void CopiedStacksTriggered() { OnStacksTriggered(); }
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);

    // Weak: a running timer keeps the stacks when the effect is gone.
    Weak<Effect> effect;
    EffectKeyHandler* effectHandler;
    OstvarsGameController* controller;
    Ref<EffectStackInfo> info;
    Ref<EffectTriggerHandler> triggerHandler; // none when it copies others
    Symbol stackTrigger;
    std::vector<Ref<AdditionalTrigger>> additionalTriggers;
    std::vector<Ref<EffectDef>> maxStacksEffects; // made of the actions at the maximum
    base::Subscriptions whileActive;
    base::Subscriptions whileCopying;
    Weak<EffectStacks> copied;
    Ref<engine::SimpleTimer> stackTimer;
    Ref<engine::SimpleTimer> maxedTimer;
    std::optional<float> stackDuration; // with the effect's bonuses
    std::optional<double> minStacks;
    std::optional<double> maxStacks;
    double stackCount = 0;
    std::optional<double> unfitting; // a saved count that waits for the abilities that raise the maximum
    bool active = false;
    bool durationPrevented = false;
};

}
