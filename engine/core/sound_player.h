#pragma once

#include "base/dictionary.h"
#include "base/event.h"
#include "base/singleton.h"
#include "engine/core/i_sound_effect.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "platform/sound/audio_source.h"

namespace engine
{

class MusicChannel;

// All sounds of the game: short effects, one piece of music in the background, and the jukebox, which pushes it aside.
// Short clips are packaged; music is downloaded when it is first wanted, and the last four pieces stay in memory.
class SoundPlayer : public base::Object, public base::Singleton<SoundPlayer>
{
public:
    SoundPlayer();

    // --- Effects. A clip begins at most every 100 milliseconds.

    platform::AudioSource* PlaySound(
        std::string_view name, float volumeScale = 0.5f, bool oneShot = true, float volume = 1);
    platform::AudioSource* PlaySound(std::int32_t id, float volumeScale = 0.5f, bool oneShot = true);
    float SoundVolume() const { return soundVolume; }
    void SetSoundVolume(float volume);
    bool Muted() const { return muted; } // effects only; kept between runs
    void SetMuted(bool to);

    base::Dictionary<std::int32_t, base::Ref<ISoundEffect>> IDTable;

    // --- Clips. One that is still loading is none for now; ClipLoaded tells.

    platform::AudioClip* GetClip(std::string_view name);
    platform::AudioClip* GetClip(std::int32_t id) { return GetClip(GetClipName(id)); }
    std::string GetClipName(std::int32_t id) const; // empty when there is no such sound
    base::Event<void(bool success, const std::string& name)> ClipLoaded;
    void SetStreamingSoundNames(std::span<const std::string> names); // these are downloaded
    bool IsStreamingClip(std::string_view name) const { return streamingClips.Contains(name); }

    // --- Music in the background

    platform::AudioSource* BGMusic() const { return bgMusic; }
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float volume);
    // Fades over to another piece; nothing when it is the one that was asked for last.
    platform::AudioSource* ChangeBGMusic(std::int32_t id, float timeToFadeOut = 1);
    platform::AudioSource* PlayBGSound(std::int32_t id);
    platform::AudioSource* FadeInBGSound(std::int32_t id, float timeToFadeIn = 3, base::Callback<void()> onFinish = {});
    void FadeOutSound(platform::AudioSource* source, float timeToFadeOut = 3, base::Callback<void()> onFinish = {});

    MusicChannel& JukeBoxChannel();

private:
    void StartLoading(const std::string& name);
    void Load(const std::string& name, bool forceDownload);
    void Loaded(const std::string& name, platform::AudioClip* clip);
    void MusicLoaded(bool success, const std::string& name);
    void SetMusicFade(float to);
    void JukeboxPlaystateChanged(bool isPlaying);
    void BringMusicBack();

    static constexpr std::size_t mostStreamingClips = 4;

    float soundVolume = 1;
    float musicVolume = 1;
    bool muted = false;
    base::Dictionary<std::string, base::Ref<platform::AudioClip>> clips;
    base::Dictionary<std::string, std::int64_t> lastSoundPlayTime; // milliseconds
    base::Set<std::string> streamingClips;
    base::Set<std::string> loading;
    std::vector<std::string> recentStreamingClips; // the last one wanted at the end
    base::Ref<platform::AudioSource> effects; // all that only sound once
    std::vector<base::Ref<platform::AudioSource>> players;
    base::Ref<platform::AudioSource> bgMusic;
    float musicFade = 1; // what the fades make of the music's volume
    bool pushedAside = false; // by a channel that overrides the music
    SimpleTween volumeTween; // of all fades: a new one ends the one before
    std::int32_t currentPlayingMusic = -1;
    base::Ref<MusicChannel> jukeBoxChannel;
};

// Music with controls of its own.
class MusicChannel : public base::Object
{
public:
    explicit MusicChannel(bool overrideBGMusic = true);

    base::Event<void()> OnClipChanged;
    base::Event<void(bool success)> OnClipLoadFinished;
    base::Event<void(bool isPlaying)> OnPlayStateChanged;
    base::Event<void()> OnPlaybackStarted; // from the beginning
    base::Event<void(float time, float length)> OnPlaybackUpdate; // once a second, and after a jump
    base::Event<void()> OnPlaybackFinished;

    void Init(std::int32_t soundClipId); // the clip, from its beginning
    void Play();
    void Pause();
    void Resume();
    void Stop();
    void Restart();
    void JumpToTime(float time);
    void JumpToTimeByPercent(float percent) { JumpToTime(ClipLength() * percent); }
    void Clear(); // it isn't used again

    bool HasClip() const { return source->Clip() != nullptr; }
    bool IsPlaying() const { return HasClip() && source->IsPlaying(); }
    bool OverrideBGMusic() const { return overrideBGMusic && IsPlaying(); }
    float ClipTime() const { return HasClip() ? source->Time() : 0; }
    float ClipLength() const { return HasClip() ? source->Clip()->Length() : 0; }
    float PlaybackPercent() const { return ClipTime() / std::max(ClipLength(), 1.f); }
    std::int32_t SoundClipId() const { return soundClipId; }
    float Volume() const { return source->Volume(); }
    void SetVolume(float volume) { source->SetVolume(volume); }
    bool Mute() const { return source->Mute(); }
    void SetMute(bool to) { source->SetMute(to); }

    // All channels are silent while there is a reason.
    static void SetMute(std::string_view key, bool isMuted);
    static bool GetMute();
    static bool HasBGOverride();

private:
    void ClipLoadedHandler(bool success, const std::string& name);
    void Update();

    base::Ref<platform::AudioSource> source;
    std::int32_t soundClipId = -1;
    std::string soundClipName;
    bool overrideBGMusic;
    SimpleTimer updater;
};

}
