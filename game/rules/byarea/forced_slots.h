#pragma once

#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

class ForcedSlots : public MinAreaChange
{
public:
    Dictionary<std::int32_t, std::int32_t> Forced;
};

}
