#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class EffectRequirement : public base::Object
{
public:
    explicit EffectRequirement(const Json&);
    Symbol Requirement() const;
    const Json& Data() const;
    RequirementOp Op() const;
    bool IsFormationRequirement() const;
    // No effect in the specialisation check.
    bool IsRequirementMet(OstvarsGameController*, Effect*, bool isCallFromValidSpecCheck = false) const;
    std::optional<std::int32_t> CheckAgainSeconds() const; // set by the last question
};

}
