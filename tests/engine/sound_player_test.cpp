/*
 * Drives the sound player and its music channels with time, server and frames in the hands of the
 * test. The fixture puts two sounds in a temporary folder, answers requests for six more and
 * registers all of them with the player singleton. Effects are spaced by a clock that moves only
 * when a test moves it, fades advance through Frames(), and downloads arrive when WaitForNews()
 * delivers the worker's results. A listener turns events into text, so that one comparison checks
 * both their content and their order.
 */
#include "engine/core/sound_player.h"

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/foundation/engine_settings.h"
#include "platform/app/application.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "platform/web/web_request.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tone.h"

#include <gtest/gtest.h>
#include <thread>

namespace engine
{

using base::Concat;
using base::New;

namespace
{

struct Effect : base::Object, ISoundEffect {
    Effect(std::int32_t id, std::string name, double volume) : id(id), name(std::move(name)), volume(volume) { }
    std::int32_t ID() const override { return id; }
    const std::string& Name() const override { return name; }
    double Volume() const override { return volume; }

    std::int32_t id;
    std::string name;
    double volume;
};

// The time that the clock reports. It is a global because the function given to the clock captures
// nothing.
std::int64_t now;

// Sounds 1 and 2 are packaged, 11 to 16 on the server.
struct SoundPlayerTest : testing::Test {
    SoundPlayerTest()
    {
        // The paths have to be set before Name() first asks for the player, so that what it stores
        // and loads stays in the temporary folder.
        std::filesystem::create_directories(folder.Path() + "/Sounds");
        platform::Application::SetPersistentDataPath(folder.Path());
        platform::Resources::SetRoot(folder.Path());
        now = 1'000'000;
        base::Clock::Set([] { return now; });
        for (const int id : {1, 2}) {
            // Piece 1 lasts 5 seconds, piece 2 lasts 10 and the downloaded ones 3, so Music() can
            // tell by the length which piece is playing.
            platform::WriteFile(Concat(folder.Path(), "/Sounds/piece", id, ".wav"), Tone(float(id) * 5));
            Name(id);
        }
        platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
            // Notes the seven characters "pieceNN" of each request in order, which lets a test see
            // what was really asked of the server and how often.
            asked += url.substr(url.find("piece"), 7) + " ";
            return url.find("piece16") == url.npos ? platform::WebRequest::Answer{200, Tone(3)}
                                                   : platform::WebRequest::Answer{404};
        });
        std::vector<std::string> streamed;
        for (int id = 11; id <= 16; ++id)
            streamed.push_back(Name(id));
        Player().SetStreamingSoundNames(streamed);
        Player().ClipLoaded.Add(base::Bind<&News::Loaded>(news));
    }
    ~SoundPlayerTest() override
    {
        // The script holds a pointer to this fixture and has to go before it does. Web and worker
        // are stopped here while the folder still exists, since members are destroyed after this
        // body.
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
        base::Clock::Set(nullptr);
        platform::Resources::SetRoot("");
        platform::Application::SetPersistentDataPath("");
    }

    static SoundPlayer& Player() { return SoundPlayer::Instance(); }
    // Registers the sound with the player and returns its name. The table belongs to the
    // singleton, so a test that drops the singletons has to register its sounds again.
    static std::string Name(int id)
    {
        std::string name = Concat("piece", id);
        Player().IDTable[id] = New<Effect>(id, name, 0.5);
        return name;
    }
    // The time passes in one single step, so Frames(1) completes a fade of one second.
    static void Frames(float seconds)
    {
        RunPass({0, 0, false}); // tweens leave out the pass in which they begin
        RunPass({seconds, seconds, false});
    }
    // The length and volume of the music in the background.
    static std::string Music()
    {
        const platform::AudioSource* music = Player().BGMusic();
        if (!music || !music->IsPlaying())
            return "-";
        return Concat(int(std::lround(music->Clip()->Length())), " at ", int(std::lround(music->Volume() * 100)));
    }
    std::string WaitForNews()
    {
        // Waits about ten seconds at least before giving up, then returns an empty text, so a lost
        // event fails the comparison instead of hanging the run. The text is cleared on return and
        // the next call sees only new events.
        for (int i = 0; i < 10000 && news->text.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
        }
        return std::exchange(news->text, {});
    }

    // Times are cut to whole seconds: 2.5 of 5 becomes "2/5".
    struct News : base::Object {
        std::string text;
        void Loaded(bool success, const std::string& name) { text += name + (success ? "+" : "-"); }
        void Playing(bool is) { text += is ? "plays " : "rests "; }
        void Finished() { text += "finished "; }
        void Moved(float time, float length) { text += Concat(int(time), "/", int(length), " "); }
    };
    TemporaryFolder folder;
    base::Ref<News> news = New<News>();
    std::string asked;
};

TEST_F(SoundPlayerTest, EffectsOverlapButOneDoesNotStackUp)
{
    platform::AudioSource* first = Player().PlaySound(1);
    ASSERT_TRUE(first);
    EXPECT_TRUE(Player().PlaySound(2));
    // The same effect is refused until more than 100 has passed: at 100 it is still too early, at
    // 101 it plays. Another effect isn't held back.
    now += 100;
    EXPECT_FALSE(Player().PlaySound(1));
    now += 1;
    EXPECT_TRUE(Player().PlaySound(1));
    EXPECT_FALSE(Player().PlaySound(99));
    EXPECT_FALSE(Player().PlaySound("../piece1"));

    // With false as the last argument the sound gets a source apart from the overlapping effects.
    // Once stopped, that source is used again, even at the same moment and for another sound, so
    // settings such as loop have to be reset.
    now += 200;
    platform::AudioSource* alone = Player().PlaySound(1, 0.5f, false);
    ASSERT_TRUE(alone);
    EXPECT_NE(alone, first);
    EXPECT_EQ(alone->Volume(), 0.5f); // the sound's own
    EXPECT_EQ(alone->Clip()->Length(), 5);
    alone->loop = true;
    alone->Stop();
    EXPECT_EQ(Player().PlaySound(1, 0.5f, false), alone) << "rain that begins anew at once";
    alone->Stop();
    EXPECT_EQ(Player().PlaySound(2, 1, false), alone);
    EXPECT_FALSE(alone->loop) << "left over from the sound before";
    Player().SetSoundVolume(1.5f);
    EXPECT_EQ(Player().SoundVolume(), 1);
}

TEST_F(SoundPlayerTest, MutedEffectsStayMutedInTheNextRun)
{
    Player().SetMuted(true);
    EXPECT_FALSE(Player().PlaySound(1));
    // Muting refuses only the ordinary effects; a sound with a source of its own still gets one.
    EXPECT_TRUE(Player().PlaySound(1, 0.5f, false)) << "rain that is still there after the muting";
    // Stands for a restart: the next Player() is a new object that can know the muting only from
    // what was stored. The second drop shows that switching it off is stored as well.
    base::AnySingleton::DropAll();
    EXPECT_TRUE(Player().Muted());
    Player().SetMuted(false);
    base::AnySingleton::DropAll();
    EXPECT_FALSE(Player().Muted());
}

TEST_F(SoundPlayerTest, MusicFadesFromPieceToPiece)
{
    // A piece starts silent and takes one second to reach the music volume, hence 50 after half a
    // second. With the volume at 0.4 the same point of the fade gives 0.5 * 0.4, or 20.
    Player().ChangeBGMusic(1);
    EXPECT_EQ(Music(), "5 at 0");
    Frames(0.5f);
    EXPECT_EQ(Music(), "5 at 50");
    Player().SetMusicVolume(0.4f); // a fade follows the volume
    EXPECT_EQ(Music(), "5 at 20");
    // Asking for the piece that already plays changes nothing; a restarted fade would be at 20
    // after this half second, not at 40.
    Player().ChangeBGMusic(1);
    Frames(0.5f);
    EXPECT_EQ(Music(), "5 at 40");

    // The old piece fades out for a second before the new one starts: after 0.75 a quarter of 40
    // is left. The volume of the effects, set to 0 in between, has no influence on the music.
    Player().ChangeBGMusic(2);
    Frames(0.75f);
    EXPECT_EQ(Music(), "5 at 10");
    Player().SetSoundVolume(0);
    Frames(0.25f);
    EXPECT_EQ(Music(), "10 at 0");
    Frames(1);
    EXPECT_EQ(Music(), "10 at 40");

    // An unknown piece still ends the current one, and silence follows.
    Player().ChangeBGMusic(99);
    Frames(1);
    EXPECT_EQ(Music(), "-");
}

TEST_F(SoundPlayerTest, MusicIsDownloadedOnceAndFourPiecesStay)
{
    // False means that the piece isn't there yet. The request is remembered, and the music starts
    // by itself after the download. GetClip() on the next line joins the running download instead
    // of starting a second one.
    EXPECT_FALSE(Player().ChangeBGMusic(11));
    EXPECT_FALSE(Player().GetClip(11));
    EXPECT_EQ(WaitForNews(), "piece11+");
    Frames(1);
    EXPECT_EQ(Music(), "3 at 100");
    // Pieces 12 to 15 fill the four places, so 11 has to make room.
    for (int id = 12; id <= 15; ++id) {
        EXPECT_FALSE(Player().GetClip(id));
        EXPECT_EQ(WaitForNews(), Concat("piece", id, "+"));
        EXPECT_TRUE(Player().GetClip(id));
    }
    EXPECT_FALSE(Player().GetClip(11)); // the piece plays on, but a new request has to load it again
    EXPECT_EQ(Music(), "3 at 100");
    // This time the piece comes from the copy on disk: the list of requests at the end contains
    // piece11 only once.
    EXPECT_EQ(WaitForNews(), "piece11+");
    EXPECT_TRUE(Player().GetClip(15));

    EXPECT_FALSE(Player().GetClip(16));
    EXPECT_EQ(WaitForNews(), "piece16-");
    // A failed download is remembered, so this call causes neither another request nor another
    // warning.
    EXPECT_FALSE(Player().GetClip(16));
    EXPECT_EQ(asked, "piece11 piece12 piece13 piece14 piece15 piece16 ");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(SoundPlayerTest, ADamagedCopyIsReplaced)
{
    Player().GetClip(11);
    WaitForNews();
    const std::string copies = folder.Path() + "/downloaded_files";
    // The news can arrive before the copy is on disk, and damaging the copies too early would miss
    // it.
    for (int i = 0; i < 10000 && platform::ListFiles(copies, "_v1").empty(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    for (const auto& copy : std::filesystem::directory_iterator(copies))
        platform::WriteFile(copy.path().string(), "<html>");
    // Without this the clip would still be in memory and the damaged copy would never be read.
    base::AnySingleton::DropAll();
    Name(11);
    // Apostrophes, spaces and dots are allowed in a name; only the one that leads out of the
    // folder is refused.
    Player().SetStreamingSoundNames(std::vector<std::string>{"piece11", "Nibbo's v1.2", "../piece12"});
    Player().ClipLoaded.Add(base::Bind<&News::Loaded>(news));
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u); // of the name that would leave its folder
    Player().GetClip(11);
    EXPECT_EQ(WaitForNews(), "piece11+");
    // The second request proves that the unreadable copy was given up and fetched anew.
    EXPECT_EQ(asked, "piece11 piece11 ");
}

TEST_F(SoundPlayerTest, TheJukeboxPushesTheMusicAside)
{
    Player().ChangeBGMusic(1);
    Frames(1);
    MusicChannel& box = Player().JukeBoxChannel();
    box.Init(2);
    box.Stop();
    EXPECT_EQ(Music(), "5 at 100"); // a box that didn't play changes nothing
    box.Play();
    // The jukebox takes three seconds to push the music out, so half is left after 1.5.
    Frames(1.5f);
    EXPECT_EQ(Music(), "5 at 50");
    Frames(1.5f);
    EXPECT_EQ(Music(), "-");
    // A change made while the jukebox plays is only noted. Piece 2 is heard once the box pauses
    // and three seconds of fading in have passed.
    Player().ChangeBGMusic(2); // another area meanwhile
    Frames(2);
    EXPECT_EQ(Music(), "-");
    box.Pause();
    Frames(3);
    EXPECT_EQ(Music(), "10 at 100");
    box.Resume();
    // Two fades meet here, the one for the box and the one for the change. The new piece must not
    // start when the old one is gone; it waits until Clear() gives the music back.
    Player().ChangeBGMusic(1); // while the music still fades
    Frames(1);
    EXPECT_EQ(Music(), "-");
    box.Clear();
    Frames(3);
    EXPECT_EQ(Music(), "5 at 100");
}

TEST_F(SoundPlayerTest, ChannelsTellHowFarTheyAre)
{
    const auto channel = New<MusicChannel>(false);
    channel->OnPlayStateChanged.Add(base::Bind<&News::Playing>(news));
    channel->OnPlaybackUpdate.Add(base::Bind<&News::Moved>(news));
    channel->OnPlaybackFinished.Add(base::Bind<&News::Finished>(news));
    channel->Play(); // nothing
    channel->Init(1);
    channel->Play();
    channel->JumpToTimeByPercent(0.5f);
    Frames(1);
    channel->Stop();
    EXPECT_EQ(std::exchange(news->text, {}), "rests plays 2/5 2/5 rests ");
    channel->Play();
    // The jump is limited to the length of 5. Real time then has to pass, and the end is reported
    // as finished first and as a change of state after that.
    channel->JumpToTime(99);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    Frames(1);
    EXPECT_EQ(std::exchange(news->text, {}), "plays 5/5 finished rests ");

    EXPECT_FALSE(channel->Mute());
    // Muting is shared by all channels and kept by reason: taking back "clip" leaves
    // "window_focus" in force, and a channel made later is muted too. Sound returns when the last
    // reason is gone.
    MusicChannel::SetMute("window_focus", true);
    MusicChannel::SetMute("clip", true);
    MusicChannel::SetMute("clip", false);
    EXPECT_TRUE(channel->Mute());
    EXPECT_TRUE(New<MusicChannel>()->Mute());
    MusicChannel::SetMute("window_focus", false);
    EXPECT_FALSE(channel->Mute());
    channel->Clear();
}

}

}
