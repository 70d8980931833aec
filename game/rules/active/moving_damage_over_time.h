#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class SlotWanderer;

// Dangers that wander over the slots and hurt who stands there.
class MovingDamageOverTime : public base::Object, public IActiveGameChange
{
public:
    explicit MovingDamageOverTime(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    std::vector<Ref<SlotWanderer>> dangers;
    const std::vector<std::int32_t> initialSlots; // of the first ones
};

}
