#pragma once

#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

class EffectIndicatorArrowGenerator : public ArrowGenerator
{
public:
    void GenerateArrows() override;
    void Init(FormationSlotEffectIndicator&); // whence a bubble's effect comes
};

}
