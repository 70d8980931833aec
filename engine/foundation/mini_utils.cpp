/*
 * Copies the values an expression asks for from JSON data into a context, one name at a time.
 */
#include "engine/foundation/mini_utils.h"

#include "engine/foundation/mini_expr.h"
#include "engine/foundation/safe_read.h"

namespace engine::MiniUtils
{

void TryInitFieldsFromDict(MiniContext& context, const MiniExpr& expr, JsonSource data)
{
    for (const base::Symbol id : expr.Ids())
        TryInitFieldFromDict(context, id, data);
}

void TryInitFieldFromDict(MiniContext& context, base::Symbol id, JsonSource data)
{
    const base::Json* entry = data.Find(id);
    if (!entry || entry->IsNothing() || context.Has(id))
        return;
    // Bools are picked out first so that they stay bools; only the other types are asked for a
    // number.
    if (entry->GetType() == base::Json::Type::Bool)
        context.Write(id, *entry->As<bool>());
    else if (const auto number = entry->As<double>())
        context.Write(id, *number);
}

}
