/*
 * Turns the music player's saved track ids into definitions and back, setting aside ids without a
 * definition together with their places so that saving doesn't lose them.
 */
#include "game/user/account/user_music_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/features/music_track_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

std::vector<MusicTrackDef*> UserMusicHandler::ActiveTrackDefs() const
{
    const std::vector<Ref<MusicTrackDef>>& tracks = OstvarsGameDataSet::Instance().MusicTrackDefines();
    return {tracks.begin(), tracks.end()};
}

void UserMusicHandler::ReadData(const Json& details)
{
    const Json& data = details["music_player"_sym];
    // Without this entry the present settings stay as they are.
    if (!data.AsDictionary())
        return;
    volume = SafeRead::Float(data, "volume"_sym, 0.5f);
    shuffle = SafeRead::Double(data, "shuffle"_sym) == 1;
    playlist.clear();
    unknownTracks.clear();
    const std::vector<MusicTrackDef*> tracks = ActiveTrackDefs();
    // The sum of both sizes is the id's index in the saved list: of 5, 9, 7 with 9 unknown, 9 is
    // kept with place 1.
    for (const std::int32_t id : SafeRead::ListInt(data, "playlist"_sym))
        if (const auto track = std::ranges::find(tracks, id, &MusicTrackDef::ID); track != tracks.end())
            playlist.push_back(*track);
        else
            unknownTracks.emplace_back(playlist.size() + unknownTracks.size(), id);
}

void UserMusicHandler::AddSaveData(Json& save, bool)
{
    Json::List ids;
    for (const MusicTrackDef* const track : playlist)
        ids.emplace_back(track->ID);
    // The places ascend, so inserting in this order gives 5, 9, 7 again. If the playlist has
    // become shorter, the id goes to its end.
    for (const auto& [place, id] : unknownTracks)
        ids.insert(ids.begin() + std::ptrdiff_t(std::min(place, ids.size())), id);
    Json data;
    data.Set("volume"_sym, volume);
    data.Set("playlist"_sym, std::move(ids));
    data.Set("shuffle"_sym, shuffle);
    save.Set("music_player"_sym, std::move(data));
}

}
