#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The effects of a specialization on the hero in the party's present state. They act on him for a moment, and their
// definitions give the texts.
struct SpecializationPreview {
    SpecializationPreview(OstvarsGameController& controller, UpgradeDef& upgrade);

    std::string Numbers; // empty when there are none, as while the hero is on the bench
    std::int32_t GraphicID = 0; // below 1: the upgrade's own
    std::optional<std::string> Description; // none: the upgrade's own
};

// Replaces "$num_targets", "$sample_amount" and the like by the values of the effect's first key, "$num_targets___2" by
// those of the second.
std::string FillKeyValues(const Effect& effect, std::string text);

}
