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

// Waits for a named trigger. One plain class (no type parameter, no Empty). Its user owns it.
class EffectTriggerHandler : public base::Object
{
public:
    // Buff owner: effect->EffectBonuses()'s owner.
    EffectTriggerHandler(OstvarsGameController*, Effect&, EffectKeyHandler* = nullptr,
        IEffectOwner* buffOwner = nullptr, EffectStacks* = nullptr);
    // Begins anew when active.
    void Activate(Symbol trigger, std::span<const std::string> parameters = {}, const Json& details = {});
    void Deactivate();
    bool Active() const;
    Event<void(std::int32_t count)> OnTrigger;
    void FireTrigger(std::int32_t count); // raises it untested
    engine::SimpleTimer* GetTimer() const; // of a timed trigger
    void ResetStackOnTimerTime();
    std::vector<EffectStacks*> WatchedStacks() const;
    static bool IsUserActionTrigger(Symbol);
};

}
