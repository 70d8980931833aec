#pragma once

#include "playserver/accounts.h"

namespace playserver
{

// The average over what a hero wears, rounded as the client rounds it (Hero::AvgILvl). The effect that the hero has in
// the trials grows with it.
std::int64_t AverageItemLevel(const Account&, std::int64_t hero);

}
