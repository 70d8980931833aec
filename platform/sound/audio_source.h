#pragma once

#include "platform/sound/audio_clip.h"

namespace platform
{

class Voice;

// Plays one clip with its controls, and any number of short ones over it. All sound is heard alike from everywhere.
// Without a sound device nothing is heard, and everything goes on by the clock.
class AudioSource : public base::Object
{
public:
    AudioSource();
    ~AudioSource() override;

    AudioClip* Clip() const { return clip; }
    void SetClip(AudioClip* to); // stops the old one
    bool loop = false;

    float Volume() const { return volume; }
    void SetVolume(float to); // of the short ones that sound too
    bool Mute() const { return mute; }
    void SetMute(bool to);

    void Play(); // from the start; goes on where it was paused
    void PlayOneShot(AudioClip* clip, float scale = 1);
    void Pause();
    void UnPause();
    void Stop();

    bool IsPlaying() const; // short ones count, paused ones don't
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

// The machine's sound. Application opens, updates and closes it.
class AudioDevice
{
public:
    static void Open(); // without one everything works silently
    static void Update(); // once a frame: fetches more of what plays
    static void Close();
    static bool IsOpen();

    static constexpr int mostVoices = 32; // then the oldest short sound makes room
};

}
