/*
 * Plays generated tones through AudioClip and AudioSource, each test once with an opened device
 * and once without. The fixture writes a short, a long and a broken file into a temporary folder
 * and makes it the root of the resources, from which the tests load by name. Playback follows real
 * time, so tests poll through Becomes, which also keeps AudioDevice updated. Device, worker and
 * root are global and are put back after each test.
 */
#include "base/log.h"
#include "platform/app/worker.h"
#include "platform/files/resources.h"
#include "platform/sound/audio_source.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tone.h"

#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace platform;
using base::New;
using base::Ref;

namespace
{

struct Sound : testing::TestWithParam<bool> {
    Sound()
    {
        if (GetParam())
            AudioDevice::Open();
        const std::filesystem::path sounds = std::filesystem::path(folder.Path()) / "Sounds";
        std::filesystem::create_directories(sounds);
        std::ofstream(sounds / "short.wav", std::ios::binary) << Tone(0.2f);
        std::ofstream(sounds / "long.wav", std::ios::binary) << Tone(12);
        std::ofstream(sounds / "broken.wav") << "RIFF";
        Resources::SetRoot(folder.Path());
    }
    ~Sound() override
    {
        // This body runs before the member `folder` is destroyed, so device and worker have
        // stopped before the files they may read go away.
        AudioDevice::Close();
        Worker::Stop();
        Resources::SetRoot("");
    }
    // Sounds go by the machine's clock, so tests wait for what shall happen and not for a time.
    template <class F>
    bool Becomes(const F& condition)
    {
        // Gives up after 3000 rounds of at least 10 ms, some 30 seconds, so that a sound that
        // never gets there fails the test and doesn't hang it.
        for (int i = 0; i < 3000; ++i) {
            if (condition())
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            AudioDevice::Update();
        }
        return false;
    }
    TemporaryFolder folder;
};

TEST_P(Sound, GoesOnByItselfWithAndWithoutADevice)
{
    const Ref<AudioClip> clip = AudioClip::Resource("Sounds/short");
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Length(), 0.2f, 0.01f);
    const Ref<AudioSource> source = New<AudioSource>();
    // No clip is set yet: IsPlaying has to count one-shots too, and turn false only when both have
    // ended.
    source->PlayOneShot(clip, 0.5f);
    source->PlayOneShot(clip);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_TRUE(Becomes([&] { return !source->IsPlaying(); }));
    source->SetClip(clip);
    source->loop = true;
    source->Play();
    float latest = 0;
    EXPECT_TRUE(Becomes([&] {
        // `latest` takes the new time and `before` the one of the last round. A fall, as from 0.19
        // to 0.01, means that the loop has wrapped.
        const float before = std::exchange(latest, source->Time());
        return latest < before; // the sound began anew
    }));
    EXPECT_TRUE(source->IsPlaying());
    // Time is the place within the clip, at most its 0.2 seconds, and doesn't add up over the
    // loops.
    EXPECT_LE(source->Time(), 0.21f);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    source->UnPause();
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_P(Sound, MusicStreamsSeeksAndEnds)
{
    const Ref<AudioClip> clip = AudioClip::Resource("Sounds/long");
    ASSERT_TRUE(clip);
    // A clip of 12 seconds isn't decoded as a whole; it has no samples in memory and is read while
    // it plays.
    EXPECT_TRUE(clip->GetData()->samples.empty());
    const Ref<AudioSource> source = New<AudioSource>();
    source->SetClip(clip);
    source->Play();
    EXPECT_TRUE(Becomes([&] { return source->Time() > 0.2f; }));
    EXPECT_LT(source->Time(), 11);
    // Leaves 0.4 of the 12 seconds, so the test sees the end without waiting for the whole clip.
    source->SetTime(11.6f);
    EXPECT_GT(source->Time(), 11.4f);
    EXPECT_TRUE(Becomes([&] { return !source->IsPlaying(); }));
}

TEST_P(Sound, ManySoundsMakeRoomForNewOnes)
{
    const Ref<AudioClip> clip = AudioClip::Resource("Sounds/short");
    const Ref<AudioSource> source = New<AudioSource>();
    // Nothing waits or updates the device between the starts, so the 200 sounds pile up.
    for (int i = 0; i < 200; ++i)
        source->PlayOneShot(clip);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
}

TEST_P(Sound, BrokenFilesAreNoSounds)
{
    EXPECT_FALSE(AudioClip::Resource("Sounds/none"));
    EXPECT_FALSE(AudioClip::Resource("Sounds/broken"));
    // The missing and the broken file leave one warning between them.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    EXPECT_FALSE(AudioClip::Resource("../Sounds/short"));
    int loaded = 0, failed = 0;
    const Ref<AudioSource> owner = New<AudioSource>();
    const auto count = [&](AudioClip* clip) { ++(clip ? loaded : failed); };
    AudioClip::DecodeAsync(Tone(12), base::Bind(owner.Get(), count));
    // Data that can't be decoded still gets its answer, a null clip, so the loop can wait for two
    // calls in either case.
    AudioClip::DecodeAsync("<html>", base::Bind(owner.Get(), count));
    for (int i = 0; i < 1000 && loaded + failed < 2; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        // Finished work is handed out here, on the test's own thread; after 1000 rounds of 2 ms
        // the loop gives up.
        Worker::Deliver();
    }
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(failed, 1);
}

INSTANTIATE_TEST_SUITE_P(, Sound, testing::Bool(), [](const auto& test) { return test.param ? "Device" : "NoDevice"; });

}
