/*
 * Reads the number of an area set and keeps the current one if the key is missing.
 */
#include "game/defs/area_set_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void AreaSetDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
}

}
