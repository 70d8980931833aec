#pragma once

#include "base/symbol.h"

namespace platform
{

// Small settings of this device. Every change is written at once, so that a crash loses none.
class Preferences
{
public:
    static bool Has(base::Symbol key);
    static std::int64_t GetInt(base::Symbol key, std::int64_t fallback = 0);
    static std::string GetText(base::Symbol key, std::string fallback = {});
    static void SetInt(base::Symbol key, std::int64_t value);
    static void SetText(base::Symbol key, std::string_view value);
};

}
