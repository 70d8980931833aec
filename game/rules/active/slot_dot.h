#pragma once

#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Each second it takes a part of their greatest health from heroes on certain slots.
class SlotDOT : public base::Object, public IActiveGameChange
{
public:
    explicit SlotDOT(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    const double partPerSecond;
    const bool canKill;
    std::optional<std::vector<std::int32_t>> slotIDs; // none until it knows all of the formation
    std::vector<Ref<EffectKeyTimedAction>> actions;
};

}
