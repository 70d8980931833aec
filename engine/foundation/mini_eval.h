#pragma once

#include "base/singleton.h"
#include "engine/foundation/mini_expr.h"
#include "engine/foundation/mini_utils.h"

namespace engine
{

// Compiles and evaluates the expressions in definitions. Each text is compiled once.
//
// Syntax: numbers, true, false, pi, texts in backticks, and fields and functions of the context. Operators by
// precedence: unary - and !; * and /; + and -; comparisons; && and || (equal). Built-in functions: abs, sign, round,
// ceil, floor, sqrt, sin, cos, tan, pow, min, max, clamp, rand, as_int, as_float and as_bool. Unary minus always gives
// a negative number, -|x|: the definitions rely on it.
class MiniEval : public base::Object, public base::Singleton<MiniEval>
{
public:
    // Never null. Invalid texts log a warning and evaluate to nothing.
    static base::Ref<MiniExpr> Compile(std::string_view expr);
    // Removes an expression from the cache, for texts that are edited.
    static void Delete(MiniExpr* miniExpr);

    template <class Binder>
    requires std::is_invocable_v<const Binder&, MiniContext&, base::Symbol>
    static MiniValue Eval(std::string_view expr, const Binder& binder)
    {
        return Compile(expr)->InvokeWithPooledContext(binder);
    }
    // Returns double, bool (true for any number but 0) or std::int32_t (halves rounded to even, 0 if out of range).
    template <class T = double>
    static T Eval(std::string_view expr, const MiniContext& context)
    {
        static_assert(std::is_same_v<T, double> || std::is_same_v<T, bool> || std::is_same_v<T, std::int32_t>);
        const double value = EvalDouble(expr, context);
        if constexpr (std::is_same_v<T, double>)
            return value;
        else if constexpr (std::is_same_v<T, bool>)
            return MiniUtils::AsBool(value);
        else
            return Rounded(expr, value);
    }

private:
    static double EvalDouble(std::string_view expr, const MiniContext& context);
    static std::int32_t Rounded(std::string_view expr, double value);

    base::Dictionary<std::string, base::Ref<MiniExpr>> cache;
};

}
