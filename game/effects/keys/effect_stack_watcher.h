#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Follows the stacks of an upgrade wherever they are. A field of its user or Ref.
class EffectStackWatcher : public base::Object
{
public:
    EffectStackWatcher(OstvarsGameController*, std::int32_t upgradeId, std::optional<std::int32_t> effectIndex = {});
    void Activate(bool fireEventsImmediately);
    void Deactivate();
    bool Active() const;
    std::int64_t StackCount() const; // 0 when not found
    EffectStacks* EffectStack() const;
    Event<void(bool userAction)> OnStacksUpdated;
};

}
