/*
 * Reads a language's id and name, with their present values as defaults.
 */
#include "game/defs/language_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void LanguageDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
    Name = SafeRead::GetString(record, "name"_sym, Name);
}

}
