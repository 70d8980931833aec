#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class UserMusicHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    float SaveVolume() const;
    void SetSaveVolume(float to);
    bool SaveShuffle() const;
    void SetSaveShuffle(bool to);
    const std::vector<MusicTrackDef*>& GetSavePlaylist() const;
    void SetSavePlaylist(std::span<MusicTrackDef* const>);
    std::vector<MusicTrackDef*> ActiveTrackDefs() const; // all there are
};

}
