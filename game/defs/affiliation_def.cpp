/*
 * Sets up the definition of a hero group, either from given values or from JSON, where a missing
 * key keeps the current value.
 */
#include "game/defs/affiliation_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

AffiliationDef::AffiliationDef(std::int32_t id, Symbol tag, std::string_view name) : Tag(tag), Name(name)
{
    ID = id;
}

void AffiliationDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "affiliation_id"_sym, ID);
    Tag = SafeRead::GetSymbol(record, "affiliation_tag"_sym, Tag);
    Name = SafeRead::GetString(record, "name"_sym, Name);
}

}
