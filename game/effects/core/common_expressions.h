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

// Names that expressions of effects can use about a hero, his party and the account: "level >= 50 && HasTag(`human`)".
namespace game::CommonExpressions
{

// 0 for no text, no hero, an escort. Names that are about nobody are looked up in the data.
double HeroExpression(OstvarsGameController*, std::string_view, Hero*, const Json& data = {});
double HeroExpression(OstvarsGameController*, engine::MiniExpr&, Hero*, const Json& data = {});
// Names of party and account: whether it knew the name and wrote it.
bool GenericExpressions(OstvarsGameController*, engine::MiniContext&, Symbol id);
// The level of the hero's last upgrade that can be reached; 0 for none.
std::int32_t GetHeroSoftCapLevel(std::int32_t heroId);
bool IsUpgradeReachable(UpgradeDef&); // all that it requires exist

}
