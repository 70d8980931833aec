#pragma once

#include "base/forward.h"

namespace platform
{

// Plays samples that come piece by piece: 16 bits, two channels, 44,100 a second. Silent without a sound device.
class SoundStream
{
public:
    SoundStream();
    SoundStream(const SoundStream&) = delete;
    ~SoundStream();

    void Add(std::span<const std::int16_t> samples);
    void Clear();
    void SetVolume(float to);
    void SetPaused(bool to);
    // Seconds since the first sample after Clear; nothing while no sound is left.
    std::optional<double> Played();

private:
    friend class AudioDevice;
    static std::vector<SoundStream*>& All();
    void DropPlayed();
    void Continue();

    unsigned source = 0; // OpenAL's; 0: none yet, or no device
    std::vector<unsigned> buffers; // OpenAL's, in its queue
    std::int64_t dropped = 0; // samples of buffers that have been played
    float volume = 1;
    bool paused = false;
};

}
