#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

// The places of heroes that an adventure forces.
class ForcedSlots : public MinAreaChange
{
public:
    ForcedSlots(std::span<const std::int32_t> heroIDs, const Json&);
    ForcedSlots(std::int32_t heroID, std::int32_t slotID);

    Dictionary<std::int32_t, std::int32_t> Forced; // slot ids by hero id
};

}
