#pragma once

#include "game/names.h"

namespace game
{

enum class ScreenMode { Formation, Card, CardTop };

}
