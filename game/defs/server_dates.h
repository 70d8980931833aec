#pragma once

#include "base/date.h"

// Dates that the server writes, on the player's clock.
namespace game::ServerDates
{

base::Date LocalNow();
void SetServerNow(std::string_view date); // answers tell it; until then both clocks agree
base::Date ToLocal(std::string_view serverDate);
std::string ForDisplay(const base::Date& local); // in the style of the player's language

}
