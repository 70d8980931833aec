/*
 * Declares an entry of the music list, which is either a track with a sound or, if IsAlbum is set,
 * an album made by CreateAlbumTrackDef. Numbers that were not given are -1.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class MusicTrackDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string Featuring;
    std::int32_t Length = -1;
    std::int32_t SoundId = -1;
    std::int32_t DefaultOrder = -1;
    std::int32_t AlbumNumber = -1;
    std::int32_t AlbumId = -1;
    bool IsAlbum = false; // the heading of an album in the jukebox's list
    SoundDef* GetSoundDef() const;
    std::int32_t SoundClipID() const; // -1: none
    static Ref<MusicTrackDef> CreateAlbumTrackDef(MusicAlbumDef&);
};

}
