#pragma once

#include "platform/sound/sound_reader.h"

#include <chrono>

namespace platform
{

// One playback of a clip, on the sound device or, without one, simulated by the clock.
class Voice
{
public:
    Voice(std::shared_ptr<const AudioClip::Data> data, float scale, bool loop, float from);
    Voice(const Voice&) = delete;
    ~Voice();

    void SetGain(float gain); // multiplied by its own scale
    void SetLoop(bool to);
    void Pause();
    void Resume();
    void Update();

    bool Paused() const { return paused; }
    bool Ended() const;
    float Position() const; // in seconds
    std::uint64_t Number() const { return number; } // increases with each voice

private:
    using Clock = std::chrono::steady_clock;
    static constexpr int streamBuffers = 4;

    bool Streams() const { return !data->file.empty(); }
    bool Fill(unsigned buffer);
    float Length() const { return static_cast<float>(data->frames) / static_cast<float>(data->rate); }

    std::shared_ptr<const AudioClip::Data> data;
    std::unique_ptr<SoundReader> reader;
    unsigned source = 0; // OpenAL source, 0 without a device
    unsigned buffers[streamBuffers] = {};
    int bufferCount = 0;
    std::int64_t played = 0; // frames played in finished buffers, from the start of the clip
    std::int64_t queued[streamBuffers] = {}; // frames in each queued buffer, oldest first
    std::int64_t decoded = 0;
    float scale;
    bool loop;
    bool paused = false;
    std::uint64_t number;
    float from; // start time of the simulation
    Clock::time_point since;
};

}
