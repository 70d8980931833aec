/*
 * Plays pieces of sound as a queue of OpenAL buffers on one source, which the first Add with an
 * open device creates. Each Add removes finished buffers, queues the new piece and starts the
 * source if it ran dry. The removed samples are counted, from which Played tells the time.
 */
#include "platform/sound/sound_stream.h"

#include "platform/sound/audio_source.h"

#include <AL/al.h>

namespace platform
{

namespace
{

// Two channels of two bytes: a sample here means one for both ears, as in AL_SAMPLE_OFFSET.
constexpr int rate = 44100, bytesPerSample = 4;

ALint Ask(unsigned source, ALenum what)
{
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

}

std::vector<SoundStream*>& SoundStream::All()
{
    static std::vector<SoundStream*> all;
    return all;
}

SoundStream::SoundStream()
{
    All().push_back(this);
}

SoundStream::~SoundStream()
{
    Clear();
    std::erase(All(), this);
}

void SoundStream::Add(std::span<const std::int16_t> samples)
{
    if (samples.empty() || !AudioDevice::IsOpen())
        return;
    if (!source) {
        // Forgets earlier errors, so that the check below concerns only the new source.
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) {
            source = 0;
            return;
        }
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(source, AL_GAIN, volume);
    }
    // Has to come before Continue, as a stopped source starts again at the first buffer of its
    // queue.
    DropPlayed();
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    // OpenAL copies the samples, so the caller may reuse them at once.
    alBufferData(buffer, AL_FORMAT_STEREO16, samples.data(), static_cast<ALsizei>(samples.size_bytes()), rate);
    alSourceQueueBuffers(source, 1, &buffer);
    buffers.push_back(buffer);
    Continue();
}

void SoundStream::DropPlayed()
{
    for (ALint played = Ask(source, AL_BUFFERS_PROCESSED); played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        ALint size = 0;
        alGetBufferi(buffer, AL_SIZE, &size);
        dropped += size / bytesPerSample;
        alDeleteBuffers(1, &buffer);
        std::erase(buffers, buffer);
    }
}

// The source stops when it runs out of sound.
void SoundStream::Continue()
{
    // Playing a source that already plays would start it over.
    if (!paused && Ask(source, AL_SOURCE_STATE) != AL_PLAYING)
        alSourcePlay(source);
}

void SoundStream::Clear()
{
    dropped = 0;
    if (!source)
        return;
    alSourceStop(source);
    // Buffers can't be deleted while a source still uses them.
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    alDeleteBuffers(static_cast<ALsizei>(buffers.size()), buffers.data());
    buffers.clear();
    source = 0;
}

void SoundStream::SetVolume(float to)
{
    volume = std::clamp(to, 0.0f, 1.0f);
    if (source)
        alSourcef(source, AL_GAIN, volume);
}

void SoundStream::SetPaused(bool to)
{
    if (paused == to)
        return;
    // Remembered without a source too; Continue respects it once there is one.
    paused = to;
    if (!source)
        return;
    if (paused)
        alSourcePause(source);
    else
        Continue();
}

std::optional<double> SoundStream::Played()
{
    if (!source)
        return {};
    DropPlayed();
    if (buffers.empty())
        return {};
    // With 22050 samples dropped and 4410 played of the rest, this is 26460 / 44100 = 0.6 seconds.
    return static_cast<double>(dropped + Ask(source, AL_SAMPLE_OFFSET)) / rate;
}

}
