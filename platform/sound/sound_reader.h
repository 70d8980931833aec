#pragma once

#include "platform/sound/audio_clip.h"

struct sf_private_tag;

namespace platform
{

// Reads samples out of a sound file that lies in memory, from any place.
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
    // Up to `count` frames; less at the end.
    std::int64_t Read(std::int16_t* into, std::int64_t count);

    // For libsndfile.
    std::string_view bytes;
    std::int64_t at = 0;

private:
    sf_private_tag* sound = nullptr;
    int rate = 0;
    int channels = 0;
    std::int64_t frames = 0;
};

}
