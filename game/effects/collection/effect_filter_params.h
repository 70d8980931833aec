#pragma once

#include "game/names.h"

namespace engine
{
class MiniExpr;
}

namespace game
{

class EffectFilterParams : public base::Object
{
public:
    explicit EffectFilterParams(const Json& data);
    Symbol FilterType;
    Json Data;
    Ref<engine::MiniExpr> Expr; // only for types with "expr"
};

}
