/*
 * Plays small generated films through a VideoPlayer and checks its pictures, times and callbacks,
 * once with an audio device opened and once without. A script answers the web requests with
 * whatever the fixture's bytes hold, so a test sets bytes before it calls Open. Nothing moves by
 * itself: Becomes delivers the workers' results and updates the player until a condition holds or
 * time runs out. The callbacks append words to one log, which shows both their order and their
 * number.
 */
#include "base/log.h"
#include "platform/app/worker.h"
#include "platform/graphics/texture_2d.h"
#include "platform/sound/audio_source.h"
#include "platform/video/video_player.h"
#include "platform/web/web_request.h"
#include "tests/support/film.h"

#include <thread>

using namespace platform;
using base::Color32;

namespace
{

constexpr Color32 red{250, 0, 0, 255}, green{0, 250, 0, 255}, blue{0, 0, 250, 255};

// Ten red, ten green and ten blue pictures: three seconds.
std::string ThreeColors()
{
    // Ten pictures fill a second: red lasts from 0 to 1, green to 2 and blue to 3. The seeks below
    // rely on these limits.
    std::vector<Color32> pictures;
    for (const Color32& color : {red, green, blue})
        pictures.insert(pictures.end(), 10, color);
    return Film(pictures);
}

struct Video : testing::TestWithParam<bool> {
    Video()
    {
        if (GetParam())
            AudioDevice::Open();
        // The script reads bytes when it is called, so a test can change the film between two
        // calls of Open. Empty bytes stand for a page that isn't found.
        WebRequest::SetScript([this](const std::string&, const std::string&) {
            return WebRequest::Answer{bytes.empty() ? 404 : 200, bytes};
        });
        player->OnPrepared = Note("prepared ");
        player->OnFailed = Note("failed ");
        player->OnEnd = Note("ended ");
    }
    ~Video() override
    {
        // The player goes first, while the requests, workers and device it may use still run. The
        // script holds a pointer to this fixture and must be gone before the fixture is.
        player = nullptr;
        WebRequest::SetScript({});
        WebRequest::Stop();
        Worker::Stop();
        AudioDevice::Close();
    }
    base::Callback<void()> Note(const char* what)
    {
        return base::Bind(player.Get(), [this, what] { log += what; });
    }
    // Its sound goes by the machine's clock, so tests wait for what shall happen.
    template <class F>
    bool Becomes(const F& condition)
    {
        // Checks first, then waits, up to 2000 times 5 ms, or about ten seconds. Update gets the
        // same 5 ms that were slept, which keeps the player near real time.
        for (int i = 0; i < 2000; ++i) {
            if (condition())
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            Worker::Deliver();
            player->Update(0.005f);
        }
        return false;
    }
    bool Shows(const Color32& color)
    {
        // Encoding shifts colors a little, so the differences of the three channels together may
        // reach 0.1, about 25 steps of 255. Two of the test colors differ by nearly 2.
        const base::Color seen = player->Picture().GetPixel(5, 5), wanted = color.ToColor();
        return std::abs(seen.r - wanted.r) + std::abs(seen.g - wanted.g) + std::abs(seen.b - wanted.b) < 0.1f;
    }

    std::string bytes = ThreeColors();
    std::string log;
    base::Ref<VideoPlayer> player = base::New<VideoPlayer>();
};

TEST_P(Video, PlaysSeeksPausesAndEnds)
{
    player->Open("http://web/film");
    ASSERT_TRUE(Becomes([&] { return Shows(red); }));
    EXPECT_EQ(log, "prepared ");
    EXPECT_EQ(player->Width(), 64);
    EXPECT_EQ(player->Height(), 32);
    EXPECT_NEAR(player->Duration(), 3, 0.05);
    EXPECT_TRUE(Becomes([&] { return Shows(green); }));
    EXPECT_NEAR(player->Time(), 1, 0.3);

    // While paused, a seek forwards or backwards must still bring the new picture, and the time
    // must stay exactly where it was set.
    player->Pause();
    player->SetTime(2.5);
    EXPECT_TRUE(Becomes([&] { return Shows(blue); }));
    EXPECT_EQ(player->Time(), 2.5);
    player->SetTime(0.2);
    EXPECT_TRUE(Becomes([&] { return Shows(red); }));
    EXPECT_EQ(player->Time(), 0.2);

    player->SetTime(2.7);
    player->Play();
    EXPECT_TRUE(Becomes([&] { return !player->IsPlaying(); }));
    // The seeks have neither prepared the film anew nor ended it; one end is noted, after playing
    // from 2.7.
    EXPECT_EQ(log, "prepared ended ");
    // The last picture begins at 2.9, so no other follows from here, and playing must end all the
    // same. Play after the end then starts again at red.
    player->SetTime(2.97); // behind the last picture
    player->Play();
    EXPECT_TRUE(Becomes([&] { return !player->IsPlaying(); }));
    player->Play();
    EXPECT_TRUE(Becomes([&] { return Shows(red); }));
}

// Cut anywhere, with noise anywhere: it fails, or ends early.
TEST_P(Video, BrokenFilesEnd)
{
    const std::string whole = bytes;
    std::uint32_t dice = 7;
    // The fixed seed gives the same broken files in every run. Unsigned arithmetic wraps at 2^32,
    // and dividing by 256 drops the low bits, which vary least in such a generator. The limit must
    // not be 0.
    const auto roll = [&](std::size_t below) { return (dice = dice * 1664525 + 1013904223) / 256 % below; };
    for (int i = 0; i < 40; ++i) {
        // Odd rounds cut the file, perhaps to nothing, hence the check for empty below. The first
        // 20 rounds put their noise into the first 400 bytes, the later ones anywhere.
        std::string broken = whole.substr(0, i % 2 ? roll(whole.size()) : whole.size());
        for (std::size_t n = 0; n < 20 && !broken.empty(); ++n)
            broken[roll(i < 20 ? std::min<std::size_t>(broken.size(), 400) : broken.size())] = char(roll(256));
        const std::shared_ptr<VideoFile> file = VideoFile::Open(broken);
        // A file that opens must come to its last part within 100 reads; the limit keeps a reader
        // that never ends from hanging the test.
        for (int parts = 0; file && !file->Read().isLast; ++parts)
            ASSERT_LT(parts, 100);
    }
    // A web page, two playlists that name local files, and an empty answer, which the script turns
    // into 404. Each must fail with one warning, and the first warning must not show the key from
    // the address.
    for (const std::string& none : {std::string("<html>"), std::string("#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n"),
             std::string("ffconcat version 1.0\nfile /etc/passwd\n"), std::string()}) {
        bytes = none;
        log.clear();
        player->Open("http://web/film?key=secret");
        EXPECT_TRUE(Becomes([&] { return log == "failed "; }));
        EXPECT_FALSE(player->IsPlaying());
    }
    const std::vector<std::string> warnings = base::Log::TakeWarnings();
    EXPECT_EQ(warnings.size(), 4u);
    EXPECT_EQ(warnings.front().find("secret"), std::string::npos);
}

TEST_P(Video, AnotherOneReplacesIt)
{
    player->Open("http://web/film");
    for (int i = 0; i < 5; ++i) {
        // Rounds 0, 2 and 4 are blue, so the film opened last is blue. The five before it are
        // replaced without a callback, which leaves one "prepared " in the log.
        bytes = Film(std::vector<Color32>(20, i % 2 ? red : blue));
        player->Open("http://web/other");
    }
    EXPECT_TRUE(Becomes([&] { return Shows(blue); }));
    player->Close();
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(log, "prepared ");
}

INSTANTIATE_TEST_SUITE_P(, Video, testing::Bool(), [](const auto& test) { return test.param ? "Device" : "NoDevice"; });

}
