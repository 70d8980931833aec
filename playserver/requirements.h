#pragma once

#include "playserver/world.h"

namespace playserver
{

// Whether the account has done what a record like {"condition": "adventure_complete", "adventure_id": 9001} asks.
bool IsMet(const World&, const Account&, const Json& need);
bool AreMet(const World&, const Account&, const Json& needs); // a list of them

}
