#pragma once

#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The kind of bubble in use.
class FormationBubbleInCircle : public FormationSlotEffectIndicator
{
public:
    explicit FormationBubbleInCircle(OstvarsGameController&);
    void UpdateGraphic(double startAngle, double endAngle, bool hasEndEdge, std::int32_t index);
};

}
