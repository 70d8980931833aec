#pragma once

#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// From the slots that a bubble's effect depends on, or from its owner's, to the bubble.
class EffectIndicatorArrowGenerator : public ArrowGenerator
{
public:
    void Init(FormationSlotEffectIndicator& of) { bubble = &of; }
    void GenerateArrows() override;

private:
    FormationSlotEffectIndicator* bubble = nullptr; // owner of this generator
};

}
