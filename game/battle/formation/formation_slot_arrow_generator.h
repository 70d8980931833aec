#pragma once

#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

class FormationSlotArrowGenerator : public ArrowGenerator
{
public:
    void GenerateArrows() override;
    void Init(FormationSlot&, bool excludeSelf); // whom its hero's abilities reach
};

}
