#pragma once

#include "game/battle/formation/arrow_generator.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

// Arrows from a slot to all that the abilities of its hero reach, or would reach while he is dragged.
class FormationSlotArrowGenerator : public ArrowGenerator
{
public:
    void Init(FormationSlot&, bool excludeSelf);
    void GenerateArrows() override;
    void Update() override;

private:
    FormationSlot* source = nullptr;
    FormationSlot* baseSlot = nullptr; // from where targets are counted
    bool excludeSelf = false;
};

}
