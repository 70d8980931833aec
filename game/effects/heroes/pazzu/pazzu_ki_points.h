#pragma once

#include "game/names.h"

namespace game::PazzuKiPoints
{

std::int32_t KiPoints(); // 0 to 60

}
