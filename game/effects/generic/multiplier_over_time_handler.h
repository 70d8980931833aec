#pragma once

#include "engine/core/lerp_sets.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// A key's amount grows in steps, and the monster that has the key changes its colour with them. Each key has one of its
// own.
class MultiplierOverTimeHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t MaxStacks() const { return maxStacks; }
    std::int32_t CurrentStacks() const { return currentStacks; }
    void AddStacks(std::int32_t count); // steps, up to the greatest number
    Callbacks<void()> UpdateFunction; // after each change; gone when the key is

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    enum class Growth { Additive, Multiplicative, MultiplicativeReduction };

    void Update(float elapsed);
    void SetAmount(Quad);
    Quad AmountOf(std::int32_t steps) const;
    void Tint(float part);

    EffectKey* key = nullptr; // its owner
    double baseAmount = 0; // of a step
    float interval = 0; // seconds
    std::int32_t maxStacks = 0;
    Growth growth{};
    engine::ColorLerpSet tints;
    float time = 0; // since the last step
    std::int32_t currentStacks = 0;
    Weak<Overlay> overlay;
};

}
