#pragma once

#include "playserver/world.h"

// Legendary items: what their forge costs, in points and in the favor of a deity.
namespace playserver
{

inline constexpr double forgingCost = 1000; // points; each further level costs twice as much
inline constexpr double reforgingCost = 500;

// "legendary_details" as a client reads it.
Json ForgeDetails(const World&, const Account&);

// The points that an item of this level has cost, without reforgings.
std::int64_t PaidForForging(std::int64_t level);

// Sets the item's level, and the costs of the next one.
void SetForgedLevel(Json& item, std::int64_t level);

}
