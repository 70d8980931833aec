/*
 * Names UserStatHandler's field type and declares the function returning its table.
 */
#pragma once

#include "game/user/stats/stat_field.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using UserStatField = StatField<UserStatHandler>;

template <>
std::span<const UserStatField> UserStatField::All();

}
