#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The music player's settings that are saved with the account. It plays nothing itself.
class UserMusicHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    float SaveVolume() const { return volume; }
    void SetSaveVolume(float to) { volume = to; }
    bool SaveShuffle() const { return shuffle; }
    void SetSaveShuffle(bool to) { shuffle = to; }
    const std::vector<MusicTrackDef*>& GetSavePlaylist() const { return playlist; }
    void SetSavePlaylist(std::span<MusicTrackDef* const> to) { playlist.assign(to.begin(), to.end()); }
    std::vector<MusicTrackDef*> ActiveTrackDefs() const; // all there are

    void ReadData(const Json& details) override;
    void AddSaveData(Json& save, bool includeAll) override;

private:
    float volume = 0.5f;
    bool shuffle = false;
    std::vector<MusicTrackDef*> playlist;
    std::vector<std::pair<std::size_t, std::int32_t>> unknownTracks; // ids without a definition and their places
};

}
