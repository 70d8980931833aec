#pragma once

#include "platform/sound/audio_clip.h"

namespace platform
{

class Voice;

// Plays one clip that can be controlled, and any number of short sounds. There is no positional sound. Without a sound
// device everything runs silently, in real time.
class AudioSource : public base::Object
{
public:
    AudioSource();
    ~AudioSource() override;

    AudioClip* Clip() const { return clip; }
    void SetClip(AudioClip* to); // stops the current one
    bool loop = false;

    float Volume() const { return volume; }
    void SetVolume(float to); // also applies to short sounds that are playing
    bool Mute() const { return mute; }
    void SetMute(bool to);

    void Play(); // from the start, or from where it was paused
    void PlayOneShot(AudioClip* clip, float scale = 1);
    void Pause();
    void UnPause();
    void Stop();

    bool IsPlaying() const; // true for short sounds too, false while paused
    float Time() const; // of the clip, in seconds
    void SetTime(float seconds);

private:
    friend class AudioDevice;
    void Update();

    base::Ref<AudioClip> clip;
    float volume = 1;
    bool mute = false;
    std::unique_ptr<Voice> voice;
    std::vector<std::unique_ptr<Voice>> oneShots;
};

// The sound device. Application opens, updates and closes it.
class AudioDevice
{
public:
    static void Open(); // works silently without a device
    static void Update(); // once per frame: refills the buffers of long clips, and looks for a device if there is none
    static void Close();
    static bool IsOpen();

    static constexpr int mostVoices = 32; // beyond that the oldest short sound is stopped

private:
    static bool Connect();
    static void Disconnect();
    static void Reconnect();
};

}
