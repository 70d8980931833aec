/*
 * Reads a rule afresh, replacing all its fields; settings of another kind become an empty
 * dictionary.
 */
#include "game/defs/game_rule_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void GameRuleDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    RuleName = SafeRead::GetSymbol(record, "rule_name"_sym);
    Rule = record["rule"_sym].AsDictionary() ? record["rule"_sym] : Json::Dictionary();
}

}
