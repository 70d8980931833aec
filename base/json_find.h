#pragma once

#include "base/json.h"

namespace base
{

// The value under this key, or null. Play asks all the time, mostly in vain.
const Json* Find(const Json::Dictionary& in, Symbol key);

}
