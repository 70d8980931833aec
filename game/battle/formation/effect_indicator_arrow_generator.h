#pragma once

#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Arrows to a bubble, from the slots that its effect depends on or from the slot of the effect's owner.
class EffectIndicatorArrowGenerator : public ArrowGenerator
{
public:
    void Init(FormationSlotEffectIndicator& of) { bubble = &of; }
    void GenerateArrows() override;

private:
    FormationSlotEffectIndicator* bubble = nullptr; // owner of this generator
};

}
