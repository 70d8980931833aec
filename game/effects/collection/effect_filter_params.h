#pragma once

#include "game/names.h"

namespace engine
{
class MiniExpr;
}

namespace game
{

// One condition on the targets of an effect key: {"type": "by_tags", "tags": "human"}. The expression of a type such as
// "hero_expr" stands under the type's own name.
class EffectFilterParams : public base::Object
{
public:
    explicit EffectFilterParams(const Json& data);
    Symbol FilterType;
    Json Data;
    Ref<engine::MiniExpr> Expr; // only for types with "expr"
};

}
