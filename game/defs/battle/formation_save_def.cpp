/*
 * Reads the number list of a saved formation from its record.
 */
#include "game/defs/battle/formation_save_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void FormationSaveDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("formation"_sym, Formation);
}

}
