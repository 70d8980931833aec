#pragma once

#include "game/effects/amounts/amount_question.h"

namespace game::Amounts
{

// The slots that a counting key looks at: those of its "target", seen from the slot of the effect's owner.
std::vector<FormationSlot*> GetCountSlots(const AmountQuestion&);

// Whether the hero passes the "target_filters" of the data, which are the key's or a part of them; the fallback when
// there are none.
bool CheckFilters(const AmountQuestion&, const Json& data, Hero&, bool fallback);

// The slots that a target's name means, seen from a slot. None when the name needs a slot and there is none.
std::vector<FormationSlot*> FindSlots(const AmountQuestion&, Symbol target, FormationSlot* base,
    const Json& parameters = {}, bool includeEmptyAndEscorts = true);

}
