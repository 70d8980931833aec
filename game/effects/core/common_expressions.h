#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class MiniContext;
class MiniExpr;
}

namespace game
{

namespace CommonExpressions
{
// 0 for no text, no hero, an escort.
double HeroExpression(OstvarsGameController*, std::string_view, Hero*, const Json& data = {});
double HeroExpression(OstvarsGameController*, engine::MiniExpr&, Hero*, const Json& data = {});
// Whether it knew the name and wrote it.
bool GenericExpressions(OstvarsGameController*, engine::MiniContext&, Symbol id);
std::int32_t GetHeroSoftCapLevel(std::int32_t heroId); // 0 for none
bool IsUpgradeReachable(UpgradeDef&);
}

}
