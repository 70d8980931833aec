/*
 * Reads a text entry from its JSON record.
 */
#include "game/defs/text_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void TextDef::ReadData(const Json& record)
{
    // The present values serve as fallbacks, so a record that lacks a field leaves that field
    // unchanged.
    ID = SafeRead::Int(record, "id"_sym, ID);
    Key = SafeRead::GetSymbol(record, "key"_sym, Key);
    Contents = SafeRead::GetString(record, "contents"_sym, Contents);
}

}
