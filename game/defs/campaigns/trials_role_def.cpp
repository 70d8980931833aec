/*
 * Reads a trials role from JSON into its existing object, which matters because seats hold
 * pointers to roles and would lose them if roles were replaced on reading.
 */
#include "game/defs/campaigns/trials_role_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void TrialsRoleDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    AdventureID = SafeRead::Int(record, "adventure_id"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    LocationPositionX = SafeRead::Int(record, "location_position_x"_sym);
    LocationPositionY = SafeRead::Int(record, "location_position_y"_sym);
}

}
