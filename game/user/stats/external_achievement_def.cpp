/*
 * Reads an achievement definition from one JSON record, key by key; the store and console ids have
 * keys of their own.
 */
#include "game/user/stats/external_achievement_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void ExternalAchievementDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("stat_name"_sym, InternalStatName);
    read("required_amount"_sym, RequiredAmount);
    read("xbox_achievement_id"_sym, XboxID);
    read("psn_trophy_id"_sym, PS4ID);
}

}
