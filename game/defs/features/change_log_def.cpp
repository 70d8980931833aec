/*
 * Copies the fields of a change log record into the definition, each under its own name in the
 * data and without further checks here.
 */
#include "game/defs/features/change_log_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void ChangeLogDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("version"_sym, Version);
    read("title"_sym, Title);
    read("content"_sym, Content);
    read("date"_sym, Date);
    read("timestamp"_sym, Timestamp);
    read("required_version"_sym, RequiredVersion);
}

}
