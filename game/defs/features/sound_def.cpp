/*
 * Reads a sound's record and scales its volume from percent to a factor.
 */
#include "game/defs/features/sound_def.h"

#include "game/defs/field_reader.h"

namespace game
{

void SoundDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("sound_id"_sym, DataDef::ID);
    read("name"_sym, name);
    if (record.Has("stream"_sym))
        Stream = SafeRead::Int(record, "stream"_sym) == 1;
    read("pack_id"_sym, PackID);
    // A value of 50 gives 0.5, and a record without the key gives 1.
    volume = SafeRead::Double(record, "vol"_sym, 100) / 100;
}

}
