/*
 * Reads a music track, resolves its sound, and makes the stand-alone entries that represent albums
 * among the tracks. The sound is looked up by SoundId when asked for, so tracks may be read before
 * sounds.
 */
#include "game/defs/features/music_track_def.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/features/music_album_def.h"
#include "game/defs/features/sound_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

void MusicTrackDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, -1);
    Name = SafeRead::GetString(record, "name"_sym);
    Featuring = SafeRead::GetString(record, "featuring"_sym);
    Length = SafeRead::Int(record, "length"_sym, -1);
    SoundId = SafeRead::Int(record, "sound_id"_sym, -1);
    DefaultOrder = SafeRead::Int(record, "default_order"_sym, -1);
    AlbumNumber = SafeRead::Int(record, "album_number"_sym, -1);
    AlbumId = SafeRead::Int(record, "album_id"_sym, -1);
}

SoundDef* MusicTrackDef::GetSoundDef() const
{
    return OstvarsGameDataSet::Instance().GetSoundDefByID(SoundId);
}

std::int32_t MusicTrackDef::SoundClipID() const
{
    // Goes through the definition instead of returning SoundId, so that an id without a sound
    // gives -1.
    const SoundDef* const sound = GetSoundDef();
    return sound ? sound->ID() : -1;
}

Ref<MusicTrackDef> MusicTrackDef::CreateAlbumTrackDef(MusicAlbumDef& album)
{
    constexpr std::int32_t aboveAllTracks = 1000000;
    const auto entry = New<MusicTrackDef>();
    entry->IsAlbum = true;
    // Keeps album entries apart from tracks with ids below a million: album 3 becomes 3000000. An
    // album id up to 2147 fits into 32 bits this way.
    entry->ID = album.ID * aboveAllTracks;
    entry->Name = album.Name;
    // Both numbers carry the album's id, while SoundId stays -1, so the entry has no sound id of
    // its own.
    entry->AlbumNumber = entry->AlbumId = album.ID;
    return entry;
}

}
