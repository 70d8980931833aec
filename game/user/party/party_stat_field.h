/*
 * Applies the generic StatField to PartyStats and declares its own All(), which C++ requires to be
 * visible before the first use.
 */
#pragma once

#include "game/user/party/party_stats.h"
#include "game/user/stats/stat_field.h"

namespace game
{

using PartyStatField = StatField<PartyStats>;

template <>
std::span<const PartyStatField> PartyStatField::All();

}
