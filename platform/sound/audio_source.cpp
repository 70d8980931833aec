/*
 * Controls the voices of all AudioSource objects and the one OpenAL device they share. Sources
 * enter themselves in a common list, which AudioDevice::Update walks to refresh voices and
 * PlayOneShot walks to limit their number. When the device is lost or found, Reconnect notes the
 * music, frees the voices, changes the device and starts the music again where it was. Voices and
 * streams have to be cleared before Disconnect, because their OpenAL objects belong to the
 * context.
 */
#include "platform/sound/audio_source.h"

#include "base/log.h"
#include "platform/sound/sound_stream.h"
#include "platform/sound/voice.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <cstdlib>
#include <dlfcn.h>

namespace platform
{

namespace
{

using Clock = std::chrono::steady_clock;
constexpr std::chrono::seconds betweenAttempts(5);

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
std::optional<Clock::time_point> nextAttempt; // to open a device; empty while sound is closed
std::vector<AudioSource*> sources; // all existing sources

void SayNothing(
    const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...)
{
}

// Without a sound device OpenAL's libraries print about ten lines. Set ALSOFT_LOGLEVEL=1 to see them.
void KeepLibrariesQuiet()
{
    if (std::getenv("ALSOFT_LOGLEVEL"))
        return;
    // Works only if set before OpenAL is first used, so Open calls this before Connect. ALSA is
    // looked up at run time, and a missing library or function is simply passed over.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (void* alsa = dlopen("libasound.so.2", RTLD_LAZY))
        if (const auto setHandler
            = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(alsa, "snd_lib_error_set_handler")))
            setHandler(&SayNothing);
}

}

AudioSource::AudioSource()
{
    sources.push_back(this);
}

AudioSource::~AudioSource()
{
    std::erase(sources, this);
}

void AudioSource::SetClip(AudioClip* to)
{
    // Setting the same clip again doesn't interrupt it.
    if (clip == to)
        return;
    voice.reset();
    clip = to;
}

void AudioSource::SetVolume(float to)
{
    volume = to;
    Update();
}

void AudioSource::SetMute(bool to)
{
    mute = to;
    Update();
}

void AudioSource::Update()
{
    const float gain = mute ? 0 : volume;
    if (voice) {
        voice->SetGain(gain);
        // `loop` is a public field without a setter, so a change to it reaches the voice here.
        voice->SetLoop(loop);
        voice->Update();
    }
    // Paused voices don't count as ended, so paused short sounds survive this.
    std::erase_if(oneShots, [](const auto& shot) { return shot->Ended(); });
    for (const auto& shot : oneShots) {
        shot->SetGain(gain);
        shot->Update();
    }
}

void AudioSource::Play()
{
    if (!clip)
        return;
    if (voice && voice->Paused()) {
        voice->Resume();
        return;
    }
    // Replaces a voice that is still playing, which starts the clip over.
    voice = std::make_unique<Voice>(clip->GetData(), 1.0f, loop, 0.0f);
    Update();
}

void AudioSource::PlayOneShot(AudioClip* sound, float scale)
{
    if (!sound)
        return;
    // Counts the voices of all sources. New short sounds are appended, so the first of each list
    // is its oldest, and the lowest Number among these is the oldest of all.
    std::size_t sounding = 0;
    AudioSource* oldest = nullptr;
    for (AudioSource* source : sources) {
        sounding += source->oneShots.size() + (source->voice != nullptr);
        if (!source->oneShots.empty()
            && (!oldest || source->oneShots.front()->Number() < oldest->oneShots.front()->Number()))
            oldest = source;
    }
    // With 20 clips and 12 short sounds, the oldest short sound makes room and the total is 32
    // again. Clips are never stopped for this, so 32 clips alone let the total grow further.
    if (sounding >= AudioDevice::mostVoices && oldest)
        oldest->oneShots.erase(oldest->oneShots.begin());
    oneShots.push_back(std::make_unique<Voice>(sound->GetData(), scale, false, 0.0f));
    Update();
}

void AudioSource::Pause()
{
    if (voice)
        voice->Pause();
    for (const auto& shot : oneShots)
        shot->Pause();
}

void AudioSource::UnPause()
{
    if (voice)
        voice->Resume();
    for (const auto& shot : oneShots)
        shot->Resume();
}

void AudioSource::Stop()
{
    voice.reset();
    oneShots.clear();
}

bool AudioSource::IsPlaying() const
{
    const auto sounds = [](const auto& v) { return v && !v->Paused() && !v->Ended(); };
    return sounds(voice) || std::any_of(oneShots.begin(), oneShots.end(), sounds);
}

float AudioSource::Time() const
{
    return voice ? voice->Position() : 0;
}

void AudioSource::SetTime(float seconds)
{
    if (!clip)
        return;
    // Without a voice, the new one waits paused at the chosen time, and Play then resumes it from
    // there.
    const bool wasPaused = !voice || voice->Paused();
    voice = std::make_unique<Voice>(clip->GetData(), 1.0f, loop, std::clamp(seconds, 0.0f, clip->Length()));
    if (wasPaused)
        voice->Pause();
    Update();
}

void AudioDevice::Open()
{
    if (device)
        return;
    KeepLibrariesQuiet();
    if (!Connect())
        base::Log::Info("no sound device: the game plays silently");
}

bool AudioDevice::Connect()
{
    // Set before the outcome is known, so that it spaces attempts after a failure as well as after
    // a short success.
    nextAttempt = Clock::now() + betweenAttempts;
    device = alcOpenDevice(nullptr);
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    const bool works = context && alcMakeContextCurrent(context);
    // Also frees a device that opened but got no usable context.
    if (!works)
        Disconnect();
    return works;
}

void AudioDevice::Disconnect()
{
    // A context must not be current when it is destroyed, and the device can only be closed after
    // its context.
    alcMakeContextCurrent(nullptr);
    if (context)
        alcDestroyContext(context);
    if (device)
        alcCloseDevice(device);
    context = nullptr;
    device = nullptr;
}

// After headphones were pulled out, or the system's sound service has started anew. Music goes on.
void AudioDevice::Reconnect()
{
    const bool hadNone = !device;
    // A failed attempt returns before anything is touched, so silent voices go on by the clock.
    if (hadNone && !Connect())
        return;
    struct Music {
        AudioSource* source;
        float time;
        bool isPaused;
    };
    // Has to be noted before Stop, which deletes the voices. Short sounds aren't noted and end
    // here.
    std::vector<Music> playing;
    for (AudioSource* const source : sources) {
        if (source->voice && (source->loop || !source->voice->Ended()))
            playing.push_back({source, source->voice->Position(), source->voice->Paused()});
        source->Stop();
    }
    // Streams make a new OpenAL source at their next Add.
    for (SoundStream* const stream : SoundStream::All())
        stream->Clear();
    if (!hadNone) {
        Disconnect();
        if (Clock::now() >= *nextAttempt) // not again and again for one that works only for a moment
            Connect();
    }
    base::Log::Info(device ? "sounds come from a new device" : "the sound device is gone: the game plays silently");
    for (const Music& music : playing) {
        // If there is still no device, the new voice runs silently from the same time. Its gain is
        // set when AudioDevice::Update goes on to update the sources.
        music.source->voice
            = std::make_unique<Voice>(music.source->clip->GetData(), 1.0f, music.source->loop, music.time);
        if (music.isPaused)
            music.source->voice->Pause();
    }
}

void AudioDevice::Update()
{
    // Stays 1 without a device, so the first test below means a device that was lost, the second
    // one that is due for another attempt.
    ALCint isConnected = 1;
    if (device)
        alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    if (!isConnected || (!device && nextAttempt && Clock::now() >= *nextAttempt))
        Reconnect();
    for (AudioSource* source : sources)
        source->Update();
}

void AudioDevice::Close()
{
    for (AudioSource* source : sources)
        source->Stop();
    for (SoundStream* stream : SoundStream::All())
        stream->Clear();
    Disconnect();
    // Keeps Update from opening a device again after Close.
    nextAttempt.reset();
}

bool AudioDevice::IsOpen()
{
    return context != nullptr;
}

}
