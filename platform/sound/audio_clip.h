#pragma once

#include "base/callback.h"

namespace platform
{

// A sound or a piece of music: any file that libsndfile reads. Short ones are decoded whole, long ones while they play.
class AudioClip : public base::Object
{
public:
    // As packaged, "Sounds/" and the name; none when there is no such sound.
    static base::Ref<AudioClip> Resource(std::string_view path);
    // The bytes of a file, looked at by a worker; none when they are no sound.
    static void DecodeAsync(std::string bytes, base::Callback<void(AudioClip*)> done);

    float Length() const { return static_cast<float>(data->frames) / static_cast<float>(data->rate); } // in seconds

    // Plain data, for workers and voices.
    struct Data {
        int rate = 44100;
        int channels = 1;
        std::int64_t frames = 0;
        std::vector<std::int16_t> samples; // of short ones
        std::string file; // the packed bytes of long ones
    };
    const std::shared_ptr<const Data>& GetData() const { return data; }
    static std::shared_ptr<const Data> Decode(std::string file);

private:
    friend base::Ref<AudioClip> base::New<AudioClip>(std::shared_ptr<const Data>&);
    explicit AudioClip(std::shared_ptr<const Data>& data) : data(std::move(data)) { }

    std::shared_ptr<const Data> data;
};

}
