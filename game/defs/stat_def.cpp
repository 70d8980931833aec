/*
 * Reads the definition of a counted statistic from its JSON record.
 */
#include "game/defs/stat_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void StatDef::ReadData(const Json& record)
{
    // A record without an id gets -1.
    ID = SafeRead::Int(record, "id"_sym, -1);
    Name = SafeRead::GetSymbol(record, "name"_sym);
    // The flag comes as a number; anything but 0 sets it.
    IsInstancedStat = SafeRead::Int(record, "clear_on_reset"_sym) != 0;
}

}
