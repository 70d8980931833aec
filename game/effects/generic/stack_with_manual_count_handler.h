#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Counts the applications of one key on one target, in place of a key for each.
class StackWithManualCountHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t Count() const;
    void AddStack(std::int32_t count = 1);
    void RemoveStack(std::int32_t count = 1);
    bool WillBeRemoved() const; // at the end of the pass
    void SetStacks(std::int32_t count, bool force);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
