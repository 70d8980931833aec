#pragma once

#include "platform/sound/audio_clip.h"

struct sf_private_tag;

namespace platform
{

// Decodes samples from a sound file in memory, from any position.
class SoundReader
{
public:
    explicit SoundReader(const std::string& file);
    SoundReader(const SoundReader&) = delete;
    ~SoundReader();

    bool IsOpen() const { return sound != nullptr; }
    int Rate() const { return rate; }
    int Channels() const { return channels; }
    std::int64_t Frames() const { return frames; }

    void Seek(std::int64_t frame);
    // Returns up to `count` frames, fewer at the end.
    std::int64_t Read(std::int16_t* into, std::int64_t count);

    // Data source for libsndfile.
    std::string_view bytes;
    std::int64_t at = 0;

private:
    sf_private_tag* sound = nullptr;
    int rate = 0;
    int channels = 0;
    std::int64_t frames = 0;
};

}
