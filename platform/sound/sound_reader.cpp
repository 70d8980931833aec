/*
 * Lets libsndfile decode a sound that lies in memory. The library reads through callbacks that get
 * the SoundReader as their user pointer and work on its `bytes` and `at`. Check IsOpen before Seek
 * or Read, as the constructor also closes sounds outside its limits.
 */
#include "platform/sound/sound_reader.h"

#include <sndfile.h>

namespace platform
{

namespace
{

SoundReader& Of(void* reader)
{
    return *static_cast<SoundReader*>(reader);
}

SF_VIRTUAL_IO memory = {
    [](void* reader) -> sf_count_t { return static_cast<sf_count_t>(Of(reader).bytes.size()); },
    [](sf_count_t offset, int from, void* reader) -> sf_count_t {
        SoundReader& r = Of(reader);
        const auto size = static_cast<std::int64_t>(r.bytes.size());
        // Stays within 0 and the size, since copying from beyond the end would throw. Ten bytes
        // before the end of 100 gives 90.
        r.at = std::clamp<std::int64_t>(offset + (from == SEEK_CUR ? r.at : from == SEEK_END ? size : 0), 0, size);
        return r.at;
    },
    [](void* into, sf_count_t count, void* reader) -> sf_count_t {
        SoundReader& r = Of(reader);
        const std::size_t copied
            = r.bytes.copy(static_cast<char*>(into), static_cast<std::size_t>(count), static_cast<std::size_t>(r.at));
        r.at += static_cast<std::int64_t>(copied);
        return static_cast<sf_count_t>(copied);
    },
    [](const void*, sf_count_t, void*) -> sf_count_t { return 0; },
    [](void* reader) -> sf_count_t { return Of(reader).at; },
};

}

// Keeps only a view, so `file` must outlive the reader.
SoundReader::SoundReader(const std::string& file) : bytes(file)
{
    SF_INFO info = {};
    sound = sf_open_virtual(&memory, SFM_READ, &info, this);
    if (!sound)
        return;
    rate = info.samplerate;
    channels = info.channels;
    frames = info.frames;
    // Voice has buffer formats for one and two channels only.
    if (rate >= 4000 && rate <= 192000 && (channels == 1 || channels == 2) && frames > 0 && frames < (1ll << 31))
        return;
    sf_close(sound);
    sound = nullptr;
}

SoundReader::~SoundReader()
{
    if (sound)
        sf_close(sound);
}

void SoundReader::Seek(std::int64_t frame)
{
    sf_seek(sound, frame, SEEK_SET);
}

std::int64_t SoundReader::Read(std::int16_t* into, std::int64_t count)
{
    return sf_readf_short(sound, into, count);
}

}
