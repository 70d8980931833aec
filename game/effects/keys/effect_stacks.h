#pragma once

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

// How often a key (or a whole effect) counts. Owned by its EffectKeyHandler or Effect.
class EffectStacks : public base::Object
{
public:
    EffectStacks(Effect&, EffectStackInfo&, EffectKeyHandler* = nullptr);
    std::int64_t StackCount() const; // rounded, halves to even
    std::optional<std::int64_t> MaxStacks() const; // none: unbounded
    bool Active() const;
    void SetStackCount(double, Tell = Tell::Listeners, bool userAction = false); // clamped; nothing when unchanged
    void AddStackCount(std::int32_t);
    void RemoveStacks(std::int64_t); // not below 0, not while held at the maximum
    void ClearStackCount(Tell = Tell::Listeners);
    // For "write BaseMaxStacks and MaxStacks of the stack info, then MaxStacksUpdated".
    void SetBaseMaxStacks(std::int64_t);
    void SetMaxStacks(std::int64_t); // the present bound only, until the next MaxStacksUpdated
    EffectStackInfo& Info(); // the party's, writable
    void MaxStacksUpdated(); // after a change of it
    void RecalculateTimer(); // after a change of StackDuration
    void TriggerHit(std::int64_t count, std::optional<float> minimumTime = {}); // as its trigger would
    void ForceMaxedForSeconds(float);
    void SetAdditionalTriggers(const Json& data); // from its "more_triggers"
    engine::SimpleTimer* GetAdditionalTriggerTimer() const;
    bool HasTimer() const;
    bool HasActiveTimer() const;
    float TimeLeft() const;
    std::optional<float> StackDuration() const;
    Effect& GetEffect();
    EffectKeyHandler* EffectHandler() const; // none for an effect's own
    void Activate();
    void Deactivate(UnapplyReason); // by the owner
    Event<void(bool userAction)> OnStacksUpdated; // count changed
    Event<void()> OnStacksTriggered; // changed or hit
    static std::optional<std::int64_t> GetStackCount(
        OstvarsGameController*, UpgradeDef&, std::optional<std::int32_t> effectIndex = {});
    static std::optional<std::int64_t> GetGlobalEffectStackCount(OstvarsGameController*, Symbol key);
};

}
