#pragma once

#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A condition under which an effect applies, or under which a hit adds to its stacks. Whoever has several of them joins
// the answers in their order, by Op.
class EffectRequirement : public base::Object
{
public:
    explicit EffectRequirement(const Json&);
    Symbol Requirement() const { return name; }
    const Json& Data() const { return data; }
    RequirementOp Op() const { return op; }
    bool IsFormationRequirement() const; // asks how the heroes stand around the owner's slot
    // The effect is none when the choice of a specialization asks.
    bool IsRequirementMet(OstvarsGameController*, Effect*, bool isCallFromValidSpecCheck = false) const;
    std::optional<std::int32_t> CheckAgainSeconds() const { return checkAgainSeconds; } // set by the last question

private:
    bool SeasonQuestCompletedLately(OstvarsGameController&) const;

    Json data;
    Symbol name;
    RequirementOp op = RequirementOp::And;
    mutable std::optional<std::int32_t> checkAgainSeconds;
};

}
