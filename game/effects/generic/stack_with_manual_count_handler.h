#pragma once

#include "game/effects/generic/stacking_key_handler.h"

namespace game
{

// Counts the applications of one key on one target, in place of a key for each. "manual_stack_multipliers" says what a
// count makes of the key's amount.
class StackWithManualCountHandler : public StackingKeyHandler
{
public:
    void Init(EffectKey&) override;
    void AddStack(std::int32_t more = 1) override;
    void RemoveStack(std::int32_t fewer = 1);
    void SetStacks(std::int32_t to, bool force); // forced, it may exceed the maximum

protected:
    void StartCounting() override;

private:
    void SetCount(std::int32_t);
    std::optional<std::int32_t> MaxStacks() const; // none: no limit
    Quad Bonus(Symbol name, Quad input, EffectKeyCombineMode) const;

    std::vector<double> multipliers;
    std::optional<std::int32_t> maxStacks;
    bool isForced = false;
};

}
