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
    std::int32_t Length = 0;
    std::int32_t SoundId = 0;
    std::int32_t DefaultOrder = 0;
    std::int32_t AlbumNumber = 0;
    std::int32_t AlbumId = -1;
    bool IsAlbum = false;
    SoundDef* GetSoundDef() const;
    std::int32_t SoundClipID() const; // (−1), static
    static Ref<MusicTrackDef> CreateAlbumTrackDef(MusicAlbumDef&);
};

}
