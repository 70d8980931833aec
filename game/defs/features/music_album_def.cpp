/*
 * Reads a music album's id, name and place in the order, with -1 for missing numbers.
 */
#include "game/defs/features/music_album_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void MusicAlbumDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, -1);
    Name = SafeRead::GetString(record, "name"_sym);
    Order = SafeRead::Int(record, "order"_sym, -1);
}

}
