#pragma once

#include "game/effects/generic/broadcast_on_trigger_handler.h"

namespace game
{

// Tells how many stacks another key of its effect has, instead of the number of hits.
class BroadcastStacksTriggerHandler : public BroadcastOnTriggerHandler
{
protected:
    IEffectOwner* TriggerBonuses() const override { return nullptr; }
    std::optional<std::int32_t> Number(std::int32_t hits) const override;
};

}
