/*
 * Fills a social link from a flat JSON record, one field per key, through a FieldReader.
 */
#include "game/defs/features/social_link_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void SocialLinkDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("social_link_id"_sym, ID);
    read("name"_sym, Name);
    read("graphic_id"_sym, GraphicId);
    read("link"_sym, Link);
    read("type"_sym, Type);
}

}
