/*
 * Reads one target condition from JSON and compiles its expression once, on construction, if its
 * type has one.
 */
#include "game/effects/collection/effect_filter_params.h"

#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"

namespace game
{

EffectFilterParams::EffectFilterParams(const Json& data) : FilterType(SafeRead::GetSymbol(data, "type"_sym)), Data(data)
{
    // The substring may stand anywhere in the type, so a new type whose name merely contains it
    // would be compiled too.
    if (FilterType.Text().find("expr") != std::string_view::npos)
        Expr = engine::MiniEval::Compile(data[FilterType].AsText().value_or(""));
}

}
