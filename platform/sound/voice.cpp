/*
 * Plays one clip through an OpenAL source or, if there is none, only keeps time by the clock.
 * Short clips lie in a single buffer; long ones are decoded piece by piece into several, which
 * Update refills as they finish. Update must therefore be called often while a long clip plays.
 * Position and Ended answer with and without a source.
 */
#include "platform/sound/voice.h"

#include "platform/sound/audio_source.h"

#include <AL/al.h>

namespace platform
{

namespace
{

// Grows with each voice, so a lower number means an older one.
std::uint64_t numbers = 0;

int FormatOf(const AudioClip::Data& data)
{
    return data.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

int StateOf(unsigned source)
{
    ALint state = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state;
}

}

Voice::Voice(std::shared_ptr<const AudioClip::Data> clip, float scale, bool loop, float from)
    : data(std::move(clip)),
      scale(scale),
      loop(loop),
      number(++numbers),
      from(from),
      since(Clock::now())
{
    if (!AudioDevice::IsOpen())
        return;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) {
        source = 0;
        return;
    }
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    bufferCount = Streams() ? streamBuffers : 1;
    alGenBuffers(bufferCount, buffers);
    // Stays on an existing frame even if `from` is the full length. 2.5 seconds at a rate of 44100
    // start at frame 110250.
    const auto start = std::clamp<std::int64_t>(
        static_cast<std::int64_t>(from * static_cast<float>(data->rate)), 0, data->frames - 1);
    if (Streams()) {
        reader = std::make_unique<SoundReader>(data->file);
        reader->Seek(start);
        // Counting from the start frame makes `played` plus OpenAL's offset the place in the clip.
        played = decoded = start;
        // Stops early if the clip ends before all buffers are filled.
        for (int i = 0; i < streamBuffers && Fill(buffers[i]); ++i) { }
    } else {
        alBufferData(buffers[0], FormatOf(*data), data->samples.data(), static_cast<ALsizei>(data->samples.size() * 2),
            data->rate);
        alSourcei(source, AL_BUFFER, static_cast<ALint>(buffers[0]));
        alSourcei(source, AL_LOOPING, loop);
        alSourcei(source, AL_SAMPLE_OFFSET, static_cast<ALint>(start));
    }
    alSourcePlay(source);
}

Voice::~Voice()
{
    if (!source)
        return;
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, 0);
    alDeleteSources(1, &source);
    alDeleteBuffers(bufferCount, buffers);
}

// Queues half a second more; returns false at the end.
bool Voice::Fill(unsigned buffer)
{
    static std::vector<std::int16_t> samples; // shared buffer, main thread only
    samples.resize(static_cast<std::size_t>(data->rate / 2 * data->channels));
    std::int64_t count = reader->Read(samples.data(), data->rate / 2);
    // A looping clip goes on from its beginning, after a shorter buffer with the rest of its end.
    if (count <= 0 && loop) {
        reader->Seek(0);
        count = reader->Read(samples.data(), data->rate / 2);
    }
    if (count <= 0)
        return false;
    decoded += count;
    alBufferData(buffer, FormatOf(*data), samples.data(), static_cast<ALsizei>(count * data->channels * 2), data->rate);
    // The frame count goes into the first free entry of `queued`, so that its order matches
    // OpenAL's queue.
    alSourceQueueBuffers(source, 1, &buffer);
    *std::find(std::begin(queued), std::end(queued), 0) = count;
    return true;
}

void Voice::Update()
{
    if (!source || !Streams() || paused)
        return;
    ALint processed = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &processed);
    for (; processed > 0; --processed) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        // OpenAL's offset now counts from the next buffer, so the frames of the removed one are
        // added here.
        played += queued[0];
        std::copy(std::begin(queued) + 1, std::end(queued), std::begin(queued));
        queued[streamBuffers - 1] = 0;
        // At the end of the clip the buffer stays out of the queue, and `queued` runs down to 0,
        // which Ended looks for.
        Fill(buffer);
    }
    // Restart if the buffers ran empty during a long frame.
    if (queued[0] > 0 && StateOf(source) == AL_STOPPED)
        alSourcePlay(source);
}

void Voice::SetGain(float gain)
{
    if (source)
        alSourcef(source, AL_GAIN, std::clamp(gain * scale, 0.0f, 1.0f));
}

void Voice::SetLoop(bool to)
{
    loop = to;
    // For a streamed clip Fill does the looping; OpenAL would repeat just the queued buffers.
    if (source && !Streams())
        alSourcei(source, AL_LOOPING, to);
}

void Voice::Pause()
{
    if (paused)
        return;
    // Must be taken before `paused` is set: without a source, the time since the start counts only
    // while not paused.
    from = Position();
    paused = true;
    if (source)
        alSourcePause(source);
}

void Voice::Resume()
{
    if (!paused)
        return;
    paused = false;
    // The clock counts anew from here, and `from` holds what was played before.
    since = Clock::now();
    if (source)
        alSourcePlay(source);
}

bool Voice::Ended() const
{
    if (paused)
        return false;
    if (!source)
        return !loop && Position() >= Length();
    // A streamed source also stops when its buffers run dry; it has ended only if nothing is
    // queued.
    return StateOf(source) == AL_STOPPED && (!Streams() || queued[0] == 0);
}

float Voice::Position() const
{
    const float length = Length();
    float position = from;
    if (source) {
        ALint offset = 0;
        alGetSourcei(source, AL_SAMPLE_OFFSET, &offset);
        position = static_cast<float>(played + offset) / static_cast<float>(data->rate);
    } else if (!paused) {
        position += std::chrono::duration<float>(Clock::now() - since).count();
    }
    // `played` and the clock run on through repeats: 130 seconds into a looping clip of 60 is
    // position 10.
    return loop ? std::fmod(position, length) : std::min(position, length);
}

}
