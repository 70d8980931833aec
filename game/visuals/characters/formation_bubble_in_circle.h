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
    Vector2 GetSourceLocationGlobal() const override;
    Vector2 GetTargetLocationGlobal() const override;
    FormationSlot* GetAsSlot() const override;
    explicit FormationBubbleInCircle(OstvarsGameController&);
    void UpdateGraphic(double startAngle, double endAngle, bool hasEndEdge, std::int32_t index);
};

}
