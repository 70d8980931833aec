#pragma once

#include "base/callback.h"

namespace platform
{

// A sound or piece of music in any format that libsndfile reads. Short clips are decoded completely, long ones while
// they play.
class AudioClip : public base::Object
{
public:
    // By packaged name below "Sounds/"; null if missing.
    static base::Ref<AudioClip> Resource(std::string_view path);
    // Opens a file's bytes on a worker; null if they aren't valid sound.
    static void DecodeAsync(std::string bytes, base::Callback<void(AudioClip*)> done);

    float Length() const { return static_cast<float>(data->frames) / static_cast<float>(data->rate); } // in seconds

    // Plain data, shared with workers and voices.
    struct Data {
        int rate = 44100;
        int channels = 1;
        std::int64_t frames = 0;
        std::vector<std::int16_t> samples; // of short clips
        std::string file; // of long clips: the encoded file
    };
    const std::shared_ptr<const Data>& GetData() const { return data; }
    static std::shared_ptr<const Data> Decode(std::string file);

private:
    friend base::Ref<AudioClip> base::New<AudioClip>(std::shared_ptr<const Data>&);
    explicit AudioClip(std::shared_ptr<const Data>& data) : data(std::move(data)) { }

    std::shared_ptr<const Data> data;
};

}
