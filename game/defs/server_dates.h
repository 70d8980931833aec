#pragma once

#include "base/date.h"

// Dates that the server writes, on the player's clock.
namespace game::ServerDates
{

base::Date LocalNow();
std::int64_t SecondsAhead(std::string_view serverNow); // of the player's clock, from the server's date now
std::string ForDisplay(const base::Date& local); // in the style of the player's language

}
