#pragma once

#include "playserver/world.h"

// Legendary items: what their forge costs, in points and in the favor of a deity.
namespace playserver
{

inline constexpr double forgingCost = 1000; // points; each further level costs twice as much
inline constexpr double reforgingCost = 500;

// "legendary_details" as a client reads it.
Json ForgeDetails(const World&, const Account&);

// Prepares an item for this level, and says what the next one will take.
void SetForgedLevel(Json& item, std::int64_t level);

}
