/*
 * Turns encoded sound into clips. Resource decodes a packaged file at once, DecodeAsync does it on
 * a Worker and reports to a callback; both rely on Decode. Its Data holds either all samples or,
 * for long clips, the encoded file that is decoded during play.
 */
#include "platform/sound/audio_clip.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/app/worker.h"
#include "platform/files/resources.h"
#include "platform/sound/sound_reader.h"

namespace platform
{

namespace
{

constexpr int secondsDecodedWhole = 10;

}

std::shared_ptr<const AudioClip::Data> AudioClip::Decode(std::string file)
{
    SoundReader reader(file);
    if (!reader.IsOpen())
        return nullptr;
    auto data = std::make_shared<Data>();
    data->rate = reader.Rate();
    data->channels = reader.Channels();
    data->frames = reader.Frames();
    // At a rate of 44100, clips of more than 441000 frames stay encoded.
    if (data->frames > std::int64_t(data->rate) * secondsDecodedWhole) {
        data->file = std::move(file);
        return data;
    }
    data->samples.resize(static_cast<std::size_t>(data->frames * data->channels));
    // The reader may deliver fewer frames than it announced; count and samples shrink to what
    // came, so Length stays right.
    data->frames = reader.Read(data->samples.data(), data->frames);
    data->samples.resize(static_cast<std::size_t>(data->frames * data->channels));
    return data->frames > 0 ? data : nullptr;
}

base::Ref<AudioClip> AudioClip::Resource(std::string_view path)
{
    auto file = Resources::Read(path, {".ogg", ".oggvorbis", ".wav", ".flac"});
    if (!file)
        return nullptr;
    std::shared_ptr<const Data> data = Decode(std::move(*file));
    if (!data) {
        base::Log::Warning(base::Concat("no sound can be read from ", path));
        return nullptr;
    }
    return base::New<AudioClip>(data);
}

void AudioClip::DecodeAsync(std::string bytes, base::Callback<void(AudioClip*)> done)
{
    // Holds a reference to itself, which keeps it alive until the worker is done.
    struct Waiting : base::Object {
        base::Callback<void(AudioClip*)> done;
        base::Ref<Waiting> self;
        void Finish(std::shared_ptr<const Data> data)
        {
            // Breaks the cycle, yet keeps the object until the callback returns. The new clip is
            // held only by a temporary, so the callback must take its own reference to keep it.
            const base::Ref<Waiting> keep = std::move(self);
            done(data ? base::New<AudioClip>(data).Get() : nullptr);
        }
    };
    const base::Ref<Waiting> waiting = base::New<Waiting>();
    waiting->done = std::move(done);
    waiting->self = waiting;
    Worker::Run<std::shared_ptr<const Data>>([bytes = std::move(bytes)]() mutable { return Decode(std::move(bytes)); },
        base::Bind<&Waiting::Finish>(waiting));
}

}
