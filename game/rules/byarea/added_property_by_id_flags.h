#pragma once

#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

struct AddedPropertyByIDFlags {
    std::int32_t ID = 0;
    AddedPropertyControlFlag BossLevels{};
};

}
