#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class SlotWanderer;

// Markers that wander over the slots. Each has an effect on the slot where it rests.
class MovingEffects : public base::Object, public IActiveGameChange
{
public:
    explicit MovingEffects(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    std::vector<Ref<SlotWanderer>> markers;
    const std::vector<std::int32_t> initialSlots; // of the first ones
};

}
