#pragma once

#include "game/battle/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// One effect on the whole party, whose amount grows with the area.
class EffectStrengthByArea : public base::Object,
                             public IActiveGameChange,
                             public IManualActiveGameChange,
                             public IEffectSource
{
public:
    explicit EffectStrengthByArea(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void HandleAreaChanged(std::int32_t level) override;
    base::Object& AsObject() override { return *this; }

private:
    Quad GetAmount(std::int32_t level) const;
    void SetEffectAmount(std::int32_t level);

    const std::string effectString; // "replace" in it stands for the base amount
    const bool adds; // otherwise each step multiplies
    const double baseAmount;
    const double growthAmount; // percent, if it multiplies
    const std::int32_t startArea;
    const std::int32_t capArea; // no growth after it; below 1: always
    const std::int32_t everyAreas; // levels of a step; 0: no growth
    const bool amountInDescription;
    OstvarsGameController* controller = nullptr;
    Ref<Effect> effect;
};

}
