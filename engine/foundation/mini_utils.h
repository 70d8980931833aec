#pragma once

#include "base/forward.h"

namespace engine
{

class JsonSource;
class MiniContext;
class MiniExpr;

namespace MiniUtils
{

// True for all numbers except 0 and NaN.
inline bool AsBool(double value)
{
    return std::abs(value) > 0;
}

// Adds fields from `data` for the names used by the expression: bools and values that convert to numbers. Keeps
// existing fields.
void TryInitFieldsFromDict(MiniContext& context, const MiniExpr& expr, JsonSource data);
void TryInitFieldFromDict(MiniContext& context, base::Symbol id, JsonSource data);

}

}
