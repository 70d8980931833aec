#pragma once

#include "game/names.h"

namespace engine
{
class Drawable;
}

namespace game
{

// The veil below texts that stand on the season's picture.
Ref<engine::Drawable> AddSeasonNote(engine::Drawable& to);

// Faint light on a box below the pointer, hidden at first.
Ref<engine::Drawable> AddSeasonLight(engine::Drawable& to);

// The season's favour makes all others grow by this when it ends, in percent: "12.50".
std::string SeasonFavorReward(std::int32_t seasonID);

}
