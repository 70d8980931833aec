/*
 * Keeps one compiled expression per text in the singleton's cache, so a text is parsed only when
 * it isn't found there, and turns results into 32-bit integers on request.
 */
#include "engine/foundation/mini_eval.h"

#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/mini_parser.h"

namespace engine
{

base::Ref<MiniExpr> MiniEval::Compile(std::string_view expr)
{
    auto& cache = Instance().cache;
    if (const base::Ref<MiniExpr>* known = cache.Find(expr))
        return *known;
    const base::Ref<MiniExpr> made = base::New<MiniExpr>();
    made->originalExpr = expr;
    if (const std::string error = MiniParser(made->originalExpr, *made).Parse(); !error.empty())
        base::Log::Warning(base::Concat("Expression '", expr, "': ", error));
    // Invalid texts are kept as well, so their warning isn't repeated at each lookup.
    cache.Add(made->originalExpr, made);
    return made;
}

void MiniEval::Delete(MiniExpr* miniExpr)
{
    auto& cache = Instance().cache;
    // After a Delete the same text may have been compiled again; that newer entry stays.
    if (const base::Ref<MiniExpr>* known = miniExpr ? cache.Find(miniExpr->originalExpr) : nullptr;
        known && known->Get() == miniExpr)
        cache.Remove(miniExpr->originalExpr);
}

double MiniEval::EvalDouble(std::string_view expr, const MiniContext& context)
{
    return static_cast<double>(Compile(expr)->Invoke(context));
}

std::int32_t MiniEval::Rounded(std::string_view expr, double value)
{
    const double rounded = base::RoundEven(value);
    // NaN fails both comparisons and so ends as 0 with the warning.
    if (rounded >= std::numeric_limits<std::int32_t>::min() && rounded <= std::numeric_limits<std::int32_t>::max())
        return static_cast<std::int32_t>(rounded);
    base::Log::Warning(base::Concat("Expression '", expr, "': Error: ", value, " is no 32-bit integer."));
    return 0;
}

}
