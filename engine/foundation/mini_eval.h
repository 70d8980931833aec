#pragma once

#include "base/singleton.h"
#include "engine/foundation/mini_expr.h"
#include "engine/foundation/mini_utils.h"

namespace engine
{

// Compiles the expressions of the definitions, each text once, and evaluates them.
//
// The language: numbers, true, false, pi, texts between backticks, names and calls of what the context offers; from
// tight to loose: - and !, * and /, + and -, the comparisons, && and || (these two bind alike). Built in are abs, sign,
// round, ceil, floor, sqrt, sin, cos, tan, pow, min, max, clamp, rand, as_int, as_float and as_bool. A minus before a
// value makes it negative, whatever its sign was: the definitions are written for that.
class MiniEval : public base::Object, public base::Singleton<MiniEval>
{
public:
    // Always gives one. A text that can't be read costs a warning, and its expression yields nothing.
    static base::Ref<MiniExpr> Compile(std::string_view expr);
    // Forgets it, so that the next Compile makes a new one: for texts that someone types.
    static void Delete(MiniExpr* miniExpr);

    template <class Binder>
    requires std::is_invocable_v<const Binder&, MiniContext&, base::Symbol>
    static MiniValue Eval(std::string_view expr, const Binder& binder)
    {
        return Compile(expr)->InvokeWithPooledContext(binder);
    }
    // As double; bool (any number but 0 is true); or std::int32_t, rounded with halves to the even one, 0 where that
    // doesn't fit.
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
