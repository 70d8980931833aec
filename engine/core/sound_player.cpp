/*
 * Plays effects, background music and separate music channels, and fetches clips that aren't
 * packaged. An effect goes from its name through GetClip to the shared source or to a pooled one.
 * A missing streaming clip passes through StartLoading, Load and Loaded, which stores it and
 * raises ClipLoaded; MusicLoaded and the channels wait for that event. The volume of the music is
 * musicVolume times musicFade, and volumeTween moves the fade. While a channel overrides the
 * music, pushedAside remembers that BringMusicBack has to start it again.
 */
#include "engine/core/sound_player.h"

#include "base/clock.h"
#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/resource_loader.h"
#include "platform/app/preferences.h"

namespace engine
{

using namespace base::literals;
using platform::AudioClip;
using platform::AudioSource;

SoundPlayer::SoundPlayer()
    : muted(platform::Preferences::GetInt("sound_on"_sym, 1) == 0),
      effects(base::New<AudioSource>())
{
}

// --- Effects

AudioSource* SoundPlayer::PlaySound(std::string_view name, float volumeScale, bool oneShot, float volume)
{
    if (muted && oneShot) // a loop starts at volume 0, so that it is heard after unmuting
        return nullptr;
    const std::int64_t now = base::Clock::Now();
    const std::int64_t* last = lastSoundPlayTime.Find(name);
    // The test now >= *last matters when the clock is set back: without it, the difference would
    // be negative and the effect would stay silent until the clock had caught up. A repeat after
    // 80 ms is dropped and doesn't extend the wait, because the time is stored only further down.
    if (oneShot && last && now >= *last && now - *last <= 100) // a loop may end and begin anew at once
        return nullptr;
    AudioClip* clip = GetClip(name);
    if (!clip)
        return nullptr;
    lastSoundPlayTime[std::string(name)] = now;
    if (oneShot) {
        effects->SetVolume(soundVolume);
        effects->PlayOneShot(clip, volumeScale * volume);
        return effects;
    }
    // Takes a source that has finished, and adds one only if all are busy. The pool never shrinks.
    // A caller that keeps the returned pointer must expect the source to play another sound once
    // this one has ended.
    const auto idle = std::ranges::find_if(players, [](const auto& player) { return !player->IsPlaying(); });
    AudioSource& player = idle != players.end() ? **idle : *players.emplace_back(base::New<AudioSource>());
    player.SetVolume(soundVolume * volume);
    player.SetClip(clip);
    player.loop = false;
    player.Play();
    return &player;
}

AudioSource* SoundPlayer::PlaySound(std::int32_t id, float volumeScale, bool oneShot)
{
    const auto* sound = IDTable.Find(id);
    return sound ? PlaySound((*sound)->Name(), volumeScale, oneShot, float(std::clamp((*sound)->Volume(), 0.0, 1.0)))
                 : nullptr;
}

void SoundPlayer::SetSoundVolume(float volume)
{
    soundVolume = std::clamp(volume, 0.f, 1.f);
    effects->SetVolume(soundVolume);
    for (const auto& player : players)
        player->SetVolume(soundVolume);
}

void SoundPlayer::SetMuted(bool to)
{
    // Writes the setting only on a real change. The stored value is the opposite of muted: 1 means
    // that effects are heard.
    if (std::exchange(muted, to) != to)
        platform::Preferences::SetInt("sound_on"_sym, muted ? 0 : 1);
}

// --- Clips

std::string SoundPlayer::GetClipName(std::int32_t id) const
{
    const auto* sound = IDTable.Find(id);
    return sound ? (*sound)->Name() : std::string();
}

AudioClip* SoundPlayer::GetClip(std::string_view name)
{
    if (name.empty())
        return nullptr;
    if (const auto* known = clips.Find(name))
        return *known;
    // Packaged clips come before streaming ones of the same name. They stay in clips, since only
    // Loaded removes entries, and only those it has listed itself.
    if (const base::Ref<AudioClip> packaged = AudioClip::Resource(base::Concat("Sounds/", name))) {
        clips.Add(std::string(name), packaged);
        return packaged;
    }
    if (IsStreamingClip(name))
        StartLoading(std::string(name));
    return nullptr;
}

void SoundPlayer::SetStreamingSoundNames(std::span<const std::string> names)
{
    // Names come from the server and become the last part of an address.
    const auto isSound = [](const std::string& name) {
        // The cast is needed where char is signed: bytes of UTF-8 letters would be negative there
        // and count as control characters. The percent sign is refused because Load writes its own
        // escapes for spaces.
        return std::ranges::none_of(name, [](char c) {
            return static_cast<unsigned char>(c) < ' ' || std::string_view("/\\?#%").find(c) != std::string_view::npos;
        });
    };
    for (const std::string& name : names)
        if (isSound(name))
            streamingClips.Add(name);
        else
            base::Log::Warning(base::Concat("no name for a piece of music: ", name));
}

void SoundPlayer::StartLoading(const std::string& name)
{
    // A name that is already in the set has a request under way or was refused before, so GetClip
    // can be called repeatedly without starting another download.
    if (loading.Add(name))
        Load(name, false);
}

void SoundPlayer::Load(const std::string& name, bool forceDownload)
{
    constexpr std::int32_t musicVersion = 1;
    const std::string url
        = base::Concat(EngineSettings::Instance().AssetRoot, base::Replace(name, " ", "%20"), ".oggvorbis");
    ResourceLoader::Instance().LoadBytesFromURL(url, musicVersion,
        base::Bind(this,
            [this, name, url](const std::string* bytes, bool fromCache) {
                if (!bytes)
                    return Loaded(name, nullptr);
                // The bytes are copied into the callback only after a download, because KeepCopy
                // needs them when decoding is done. A file is thus kept only if it could be
                // decoded.
                AudioClip::DecodeAsync(*bytes,
                    base::Bind(this, [this, name, url, fromCache, file = fromCache ? "" : *bytes](AudioClip* clip) {
                        // Calls Load directly, as the name is still in loading and StartLoading
                        // would do nothing.
                        if (!clip && fromCache)
                            return Load(name, true); // the cached copy is damaged: download again
                        if (clip && !fromCache)
                            ResourceLoader::Instance().KeepCopy(url, musicVersion, file);
                        Loaded(name, clip);
                    }));
            }),
        forceDownload);
}

// Clips that the server doesn't have stay in `loading`, so that they aren't requested again.
void SoundPlayer::Loaded(const std::string& name, AudioClip* clip)
{
    if (clip || ResourceLoader::Instance().ServerIsAway())
        loading.Remove(name);
    if (clip) {
        clips[name] = clip;
        // Removing the name first keeps it in the list once. When a fifth piece arrives, the one
        // at the front leaves clips; its name is no longer in loading, so GetClip can request it
        // again.
        std::erase(recentStreamingClips, name);
        recentStreamingClips.push_back(name);
        if (recentStreamingClips.size() > mostStreamingClips) {
            clips.Remove(recentStreamingClips.front());
            recentStreamingClips.erase(recentStreamingClips.begin());
        }
    }
    // Raised after the clip is stored, because the handlers fetch it through GetClip.
    ClipLoaded(clip != nullptr, name);
}

// --- Music in the background

void SoundPlayer::SetMusicVolume(float volume)
{
    musicVolume = std::clamp(volume, 0.f, 1.f);
    // Applies the current fade again, so a change during a fade doesn't jump to full volume: 0.5
    // at a fade of 0.4 gives 0.2.
    SetMusicFade(musicFade);
}

void SoundPlayer::SetMusicFade(float to)
{
    musicFade = to;
    if (bgMusic)
        bgMusic->SetVolume(musicVolume * musicFade);
}

AudioSource* SoundPlayer::PlayBGSound(std::int32_t id)
{
    AudioClip* clip = GetClip(id);
    if (!clip)
        return nullptr;
    if (!bgMusic)
        bgMusic = base::New<AudioSource>();
    // With an overriding channel the piece isn't started, yet the source is returned.
    // BringMusicBack later plays currentPlayingMusic, which is set by ChangeBGMusic and not here.
    pushedAside = MusicChannel::HasBGOverride();
    if (!pushedAside) {
        bgMusic->SetClip(clip);
        bgMusic->loop = true;
        SetMusicFade(1);
        bgMusic->Play();
    }
    return bgMusic;
}

AudioSource* SoundPlayer::ChangeBGMusic(std::int32_t id, float timeToFadeOut)
{
    // The id is stored before the fade, so a repeated request does nothing even while the old
    // piece is fading out. If piece 7 is requested while the fade to piece 5 runs, the new fade
    // replaces OnFinish and only 7 starts.
    if (std::exchange(currentPlayingMusic, id) != id)
        FadeOutSound(
            bgMusic, timeToFadeOut, base::Bind(this, [this, id, timeToFadeOut] { FadeInBGSound(id, timeToFadeOut); }));
    return bgMusic;
}

AudioSource* SoundPlayer::FadeInBGSound(std::int32_t id, float timeToFadeIn, base::Callback<void()> onFinish)
{
    volumeTween.Stop();
    if (bgMusic)
        bgMusic->Stop();
    if (!PlayBGSound(id)) {
        // Starts when it has loaded, if it is still wanted.
        if (IsStreamingClip(GetClipName(id))) {
            // Removing first keeps the handler registered once, however many pieces are requested
            // before one arrives.
            ClipLoaded.Remove(base::Bind<&SoundPlayer::MusicLoaded>(this));
            ClipLoaded.Add(base::Bind<&SoundPlayer::MusicLoaded>(this));
        }
        return nullptr;
    }
    // PlayBGSound has just set the fade to 1; this makes the piece begin silently before the tween
    // raises it.
    SetMusicFade(0);
    volumeTween.Init(base::Bind<&SoundPlayer::SetMusicFade>(this), SimpleTween::EaseLinear, 0, 1, timeToFadeIn);
    volumeTween.OnFinish = std::move(onFinish);
    return bgMusic;
}

void SoundPlayer::MusicLoaded(bool success, const std::string& name)
{
    // Compares with the piece wanted now, not with the one that was requested when the handler was
    // added. Clips for the jukebox or for an outdated request are passed over and the handler
    // stays.
    if (name != GetClipName(currentPlayingMusic))
        return;
    ClipLoaded.Remove(base::Bind<&SoundPlayer::MusicLoaded>(this));
    if (success)
        FadeInBGSound(currentPlayingMusic, 1);
}

void SoundPlayer::FadeOutSound(AudioSource* source, float timeToFadeOut, base::Callback<void()> onFinish)
{
    // Without a playing source there is nothing to fade, so onFinish runs before this method
    // returns. ChangeBGMusic relies on this to start the first piece.
    if (!source || !source->IsPlaying()) {
        onFinish();
        return;
    }
    // The music fades from its factor, because SetMusicFade multiplies by musicVolume; another
    // source fades from its actual volume. The Ref in the callback keeps that source alive during
    // the fade.
    if (source == bgMusic)
        volumeTween.Init(
            base::Bind<&SoundPlayer::SetMusicFade>(this), SimpleTween::EaseLinear, musicFade, 0, timeToFadeOut);
    else
        volumeTween.Init(
            base::Bind(this, [fading = base::Ref<AudioSource>(source)](float volume) { fading->SetVolume(volume); }),
            SimpleTween::EaseLinear, source->Volume(), 0, timeToFadeOut);
    volumeTween.OnFinish = std::move(onFinish);
}

// --- The jukebox

MusicChannel& SoundPlayer::JukeBoxChannel()
{
    if (!jukeBoxChannel) {
        jukeBoxChannel = base::New<MusicChannel>();
        jukeBoxChannel->OnPlayStateChanged.Add(base::Bind<&SoundPlayer::JukeboxPlaystateChanged>(this));
        jukeBoxChannel->OnClipChanged.Add(base::Bind<&SoundPlayer::BringMusicBack>(this));
        jukeBoxChannel->OnPlaybackFinished.Add(base::Bind<&SoundPlayer::BringMusicBack>(this));
    }
    return *jukeBoxChannel;
}

void SoundPlayer::JukeboxPlaystateChanged(bool isPlaying)
{
    // BringMusicBack may come during the three seconds of the fade below. FadeInBGSound then stops
    // that tween and sets its own OnFinish, so the returning music isn't stopped by the old one.
    if (!isPlaying)
        return BringMusicBack();
    pushedAside = true;
    if (bgMusic)
        FadeOutSound(bgMusic, 3, base::Bind(this, [this] { bgMusic->Stop(); }));
}

// The jukebox may be stopped repeatedly; music that plays again isn't restarted.
void SoundPlayer::BringMusicBack()
{
    if (pushedAside && !MusicChannel::HasBGOverride()) {
        // Cleared before the fade, since PlayBGSound sets it anew. Music that wasn't pushed aside
        // is left alone, and while another overriding channel plays, the flag stays set.
        pushedAside = false;
        FadeInBGSound(currentPlayingMusic);
    }
}

// --- Channels

namespace
{

struct Channels : base::Object, base::Singleton<Channels> {
    // Weak, so that the list doesn't keep channels alive. Entries of destroyed channels remain
    // until some channel is cleared, hence the checks with Get.
    std::vector<base::Weak<MusicChannel>> all;
    base::Set<std::string> muteKeys;
};

}

MusicChannel::MusicChannel(bool overrideBGMusic) : source(base::New<AudioSource>()), overrideBGMusic(overrideBGMusic)
{
    Channels::Instance().all.emplace_back(this);
    source->SetVolume(0.5f);
    // A channel created while a key is muted starts silent as well.
    source->SetMute(GetMute());
    SoundPlayer::Instance().ClipLoaded.Add(base::Bind<&MusicChannel::ClipLoadedHandler>(this));
}

bool MusicChannel::GetMute()
{
    return !Channels::Instance().muteKeys.IsEmpty();
}

void MusicChannel::SetMute(std::string_view key, bool isMuted)
{
    Channels& channels = Channels::Instance();
    // Keys form a set and aren't counted: adding one twice needs a single removal, but two
    // different keys must both be removed before sound returns.
    if (isMuted)
        channels.muteKeys.Add(std::string(key));
    else
        channels.muteKeys.Remove(key);
    for (const auto& channel : channels.all)
        if (channel.Get())
            channel->source->SetMute(GetMute());
}

bool MusicChannel::HasBGOverride()
{
    return std::ranges::any_of(
        Channels::Instance().all, [](const auto& channel) { return channel.Get() && channel->OverrideBGMusic(); });
}

void MusicChannel::Init(std::int32_t id)
{
    source->Stop();
    updater.Stop();
    OnPlayStateChanged(false);
    // The same id skips the lookup and only rewinds, which Restart uses. For a new clip that isn't
    // loaded, the source holds null and Play does nothing until ClipLoadedHandler has set the
    // clip; the handler doesn't start it, so the user of the channel must call Play.
    if (id != soundClipId) {
        SoundPlayer& player = SoundPlayer::Instance();
        soundClipId = id;
        soundClipName = player.GetClipName(id);
        AudioClip* clip = player.GetClip(soundClipName);
        source->SetClip(clip);
        if (clip)
            OnClipLoadFinished(true);
        OnClipChanged();
    }
    source->SetTime(0);
}

void MusicChannel::ClipLoadedHandler(bool success, const std::string& name)
{
    if (name != soundClipName)
        return;
    if (success)
        source->SetClip(SoundPlayer::Instance().GetClip(name));
    OnClipLoadFinished(success);
}

void MusicChannel::Play()
{
    if (!HasClip())
        return;
    // Read before playing, while the position still tells a new start from a continuation.
    const bool fromStart = ClipTime() == 0;
    source->Play();
    updater.Start(1, base::Bind<&MusicChannel::Update>(this), Repeat::Loop, FrameTime::Real);
    if (fromStart)
        OnPlaybackStarted();
    OnPlayStateChanged(IsPlaying());
}

void MusicChannel::Pause()
{
    if (!HasClip())
        return;
    source->Pause();
    // Update takes a source that isn't playing for one that has ended, so the updater must rest
    // during a pause.
    updater.Pause();
    OnPlayStateChanged(IsPlaying());
}

void MusicChannel::Resume()
{
    if (!HasClip())
        return;
    source->UnPause();
    updater.Resume();
    OnPlayStateChanged(IsPlaying());
}

void MusicChannel::Stop()
{
    if (!HasClip())
        return;
    // Read before stopping, which may rewind the source.
    const float time = ClipTime();
    source->Stop();
    updater.Stop();
    // Rounding allows for a last moment that was missed: 182.8 of 183.4 seconds counts as the end,
    // as both give 183.
    if (time == 0 || base::RoundEven(time) >= base::RoundEven(ClipLength())) // at its end, or rewound from there
        OnPlaybackFinished();
    // Asks for the state again instead of passing false, because a handler of OnPlaybackFinished
    // may have started the next piece.
    OnPlayStateChanged(IsPlaying());
}

void MusicChannel::Restart()
{
    if (!HasClip())
        return;
    Init(soundClipId);
    Play();
}

void MusicChannel::JumpToTime(float time)
{
    if (!HasClip())
        return;
    source->SetTime(std::clamp(time, 0.f, ClipLength()));
    // Reports at once, so that a display needn't wait for the next tick of the updater.
    OnPlaybackUpdate(ClipTime(), ClipLength());
}

void MusicChannel::Update()
{
    if (!HasClip())
        return;
    // A clip that runs out is noticed here, up to a second late, and Stop then raises the events
    // for its end.
    if (!source->IsPlaying())
        Stop();
    else if (ClipTime() < ClipLength())
        OnPlaybackUpdate(ClipTime(), ClipLength());
}

void MusicChannel::Clear()
{
    // Also drops entries of destroyed channels. Once off the list, this channel is no longer
    // reached by SetMute or HasBGOverride.
    std::erase_if(Channels::Instance().all, [this](const auto& channel) { return !channel || channel == this; });
    source->Stop();
    updater.Stop();
    OnPlayStateChanged(false);
    source->SetClip(nullptr);
    soundClipName.clear();
    soundClipId = -1;
    SoundPlayer::Instance().ClipLoaded.Remove(base::Bind<&MusicChannel::ClipLoadedHandler>(this));
}

}
