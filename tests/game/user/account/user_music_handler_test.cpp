/*
 * Takes the playlist, shuffle flag and volume of the music player through save data and back, from
 * AddSaveData of one UserMusicHandler to ReadData of another. Each test first fills the shared
 * data set with its tracks, since playlists are saved as ids and looked up there.
 */
#include "game/user/account/user_music_handler.h"

#include "game/defs/features/music_track_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"

#include <gtest/gtest.h>

using namespace game;

TEST(UserMusicHandler, PlaysOnAsItWasSaved)
{
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"music_track_defines": [{"id": 1}, {"id": 2}, {"id": 3}]})"), true);
    const auto before = New<UserMusicHandler>(UserData::Instance()),
               after = New<UserMusicHandler>(UserData::Instance());
    std::vector<MusicTrackDef*> tracks = before->ActiveTrackDefs();
    ASSERT_EQ(tracks.size(), 3u);
    // Reversed, the playlist differs from the order in which the handler lists its tracks, so
    // falling back to that list would show.
    std::ranges::reverse(tracks);
    before->SetSavePlaylist(tracks);
    before->SetSaveShuffle(true);
    before->SetSaveVolume(0.25f);
    Json save;
    before->AddSaveData(save, false);
    after->ReadData(*Json::Parse(save.Write()));
    EXPECT_TRUE(after->SaveShuffle() && after->SaveVolume() == 0.25f);
    EXPECT_EQ(after->GetSavePlaylist(), tracks);
    // 99 has no definition, so one track comes out of two ids.
    after->ReadData(*Json::Parse(R"({"music_player": {"playlist": [2, 99], "shuffle": 0}})"));
    EXPECT_TRUE(!after->SaveShuffle() && after->GetSavePlaylist().size() == 1);
}

TEST(UserMusicHandler, KeepsTracksWithoutADefinition)
{
    OstvarsGameDataSet::Instance().ReadData(*Json::Parse(R"({"music_track_defines": [{"id": 1}, {"id": 2}]})"), true);
    const auto handler = New<UserMusicHandler>(UserData::Instance());
    handler->ReadData(*Json::Parse(R"({"music_player": {"playlist": [98, 2, 99, 1]}})"));
    const auto saved = [&] {
        Json save;
        handler->AddSaveData(save, false);
        return save["music_player"_sym]["playlist"_sym].Write();
    };
    EXPECT_EQ(saved(), "[98,2,99,1]");
    // Emptying the list drops 2 and 1, while the undefined 98 and 99 stay in the save.
    handler->SetSavePlaylist({});
    EXPECT_EQ(saved(), "[98,99]");
}
