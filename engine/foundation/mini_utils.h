#pragma once

#include "base/forward.h"

namespace engine
{

class JsonSource;
class MiniContext;
class MiniExpr;

namespace MiniUtils
{

// Any number but 0 is true; NaN is not.
inline bool AsBool(double value)
{
    return std::abs(value) > 0;
}

// Gives the context what the data holds under the names that the expression uses: bools, and what reads as a number.
// What the context has already stays.
void TryInitFieldsFromDict(MiniContext& context, const MiniExpr& expr, JsonSource data);
void TryInitFieldFromDict(MiniContext& context, base::Symbol id, JsonSource data);

}

}
