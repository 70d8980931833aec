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

// All sounds of the game: short effects, background music, and the jukebox, which replaces the music. Short clips are
// packaged. Music is downloaded on first use; the last four pieces stay in memory.
class SoundPlayer : public base::Object, public base::Singleton<SoundPlayer>
{
public:
    SoundPlayer();

    // --- Effects. The same clip starts at most every 100 milliseconds.

    platform::AudioSource* PlaySound(
        std::string_view name, float volumeScale = 0.5f, bool oneShot = true, float volume = 1);
    platform::AudioSource* PlaySound(std::int32_t id, float volumeScale = 0.5f, bool oneShot = true);
    float SoundVolume() const { return soundVolume; }
    void SetSoundVolume(float volume);
    bool Muted() const { return muted; } // affects effects only; saved between runs
    void SetMuted(bool to);

    base::Dictionary<std::int32_t, base::Ref<ISoundEffect>> IDTable;

    // --- Clips. Null while loading; ClipLoaded is raised afterwards.

    platform::AudioClip* GetClip(std::string_view name);
    platform::AudioClip* GetClip(std::int32_t id) { return GetClip(GetClipName(id)); }
    std::string GetClipName(std::int32_t id) const; // empty for unknown sounds
    base::Event<void(bool success, const std::string& name)> ClipLoaded;
    void SetStreamingSoundNames(std::span<const std::string> names); // sounds that are downloaded
    bool IsStreamingClip(std::string_view name) const { return streamingClips.Contains(name); }

    // --- Background music

    platform::AudioSource* BGMusic() const { return bgMusic; }
    float MusicVolume() const { return musicVolume; }
    void SetMusicVolume(float volume);
    // Fades to another piece. Does nothing if it was requested last.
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
    std::vector<std::string> recentStreamingClips; // most recently used last
    base::Ref<platform::AudioSource> effects; // plays all one-shot sounds
    std::vector<base::Ref<platform::AudioSource>> players;
    base::Ref<platform::AudioSource> bgMusic;
    float musicFade = 1; // factor of the running fade
    bool pushedAside = false; // a channel replaces the music
    SimpleTween volumeTween; // one for all fades: a new fade ends the one before
    std::int32_t currentPlayingMusic = -1;
    base::Ref<MusicChannel> jukeBoxChannel;
};

// A piece of music with its own controls.
class MusicChannel : public base::Object
{
public:
    explicit MusicChannel(bool overrideBGMusic = true);

    base::Event<void()> OnClipChanged;
    base::Event<void(bool success)> OnClipLoadFinished;
    base::Event<void(bool isPlaying)> OnPlayStateChanged;
    base::Event<void()> OnPlaybackStarted; // from the beginning
    base::Event<void(float time, float length)> OnPlaybackUpdate; // once per second, and after a jump
    base::Event<void()> OnPlaybackFinished;

    void Init(std::int32_t soundClipId); // the clip, from its beginning
    void Play();
    void Pause();
    void Resume();
    void Stop();
    void Restart();
    void JumpToTime(float time);
    void JumpToTimeByPercent(float percent) { JumpToTime(ClipLength() * percent); }
    void Clear(); // don't use it afterwards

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

    // All channels are silent while any key is muted.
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
