#pragma once

#include "base/singleton.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class CinematicSpeeds { Manual = 0, Slowest, Slower, Normal = 3, Faster, Fastest, Instant = 6 };

class UserOptions;

// One of the player's options. It reads and is set like a field; a change marks the account dirty and tells whom it
// concerns.
template <class T>
class UserOption
{
public:
    using Effect = void (UserOptions::*)();

    UserOption(T value, Effect effect = nullptr) : value(value), effect(effect) { }
    UserOption(const UserOption&) = delete;
    operator T() const { return value; }
    UserOption& operator=(T to);

private:
    friend UserOptions;

    T value;
    Effect effect;
};

// The player's options, saved with the account.
class UserOptions : public base::Object, public base::Singleton<UserOptions>
{
public:
    UserOption<bool> AnimateFamiliarsRealtime{false, &UserOptions::AnimateFamiliarsRealtimeSet};
    UserOption<bool> AutoPause{true, &UserOptions::AutoPauseSet};
    UserOption<bool> ChatEnabled{false};
    UserOption<bool> DisableAsyncGraphicLoading{false, &UserOptions::DisableAsyncGraphicLoadingSet};
    UserOption<bool> DisableBlood{false};
    UserOption<bool> DisableFkeyLeveling{false};
    UserOption<bool> DisableFlashingEffects{false, &UserOptions::DisableFlashingEffectsSet};
    UserOption<bool> DisableScreenShake{false};
    UserOption<bool> DismissNewMission{false};
    UserOption<bool> EnableBouncyDamageText{false};
    UserOption<bool> EnableDamageTextDistanceMerging{false};
    UserOption<bool> EnemyInfoAlwaysOn{false, &UserOptions::EnemyInfoAlwaysOnSet};
    UserOption<bool> ForceAutoProgressWhileOffline{true};
    UserOption<bool> ForceScientific; // always on except in English
    UserOption<bool> HideCompletedVariants{false};
    UserOption<bool> HideFormationCircles{false, &UserOptions::HideFormationCirclesSet};
    UserOption<bool> HideLockedVariants{false};
    UserOption<bool> HideUnavailablePatronItems{false};
    UserOption<bool> MuteFamiliarAttacks{false};
    UserOption<bool> MuteWhenNotActive{false};
    UserOption<bool> Muted{false, &UserOptions::MutedSet};
    UserOption<bool> NotifyUnreadChangelog{true};
    UserOption<bool> OfflineProgressNoMatterWhat{false};
    UserOption<bool> ScaleActiveFamiliars{true, &UserOptions::ScaleActiveFamiliarsSet};
    UserOption<bool> SeenLocalizationLaunchDialog{false};
    UserOption<bool> Shop3DarkMode{true};
    UserOption<bool> SkipChestDrop{false};
    UserOption<bool> SkipCinematicsInFreeplay{false};
    UserOption<bool> StarNotifcations{false};
    UserOption<bool> UpgradeListCombineUpgrades{false};
    UserOption<bool> UpgradeListShowUpcoming{false};
    UserOption<bool> UpgradeNotifications{true};
    UserOption<std::int32_t> Sound{50, &UserOptions::SoundSet}; // 0 to 100; call SetVolumes afterwards
    UserOption<std::int32_t> Music{50}; // 0 to 100; call SetVolumes afterwards
    UserOption<std::int32_t> DPSDisplay{0, &UserOptions::DPSDisplaySet}; // 0 static, 1 average, 2 both
    UserOption<std::int32_t> EffectDescription{0, &UserOptions::EffectDescriptionSet}; // 0 basic, 1 advanced
    UserOption<std::int32_t> Quality{1};
    UserOption<std::int32_t> LeftDPadHotkey{0};
    UserOption<std::int32_t> RightDPadHotkey{0};
    UserOption<std::int32_t> LevelUpAmountIndex{0};
    CinematicSpeeds CinematicSpeed() const { return CinematicSpeeds(cinematicSpeed.value); }
    void SetCinematicSpeed(CinematicSpeeds to) { cinematicSpeed = std::int32_t(to); }
    float CinematicSpeedModifier() const; // factor on durations
    std::int32_t LanguageID() const; // the game's
    void SetLanguageID(std::int32_t to);
    std::int32_t SystemLanguageID() const; // the device's language

    bool ShouldAutoProgress(const QuellaneGameInstance* party) const; // without a party the first one
    bool ShouldAutoProgress(std::int32_t partyID) const;
    void SetAutoProgress(QuellaneGameInstance& party, bool on, bool wasAutomatic = false);
    void AutoProgressManualToggle(QuellaneGameInstance& party, bool on); // by the player's hand

    Event<void(QuellaneGameInstance&, bool on)> OnAutoProgressChanged;
    Event<void(QuellaneGameInstance&)> OnAutoProgressManuallyChanged;
    Event<void(bool on)> OnForceScientificChanged;
    Event<void(bool on)> OnHideFormationCirclesChanged;
    Event<void()> OnDisableFlashingEffectsChanged;
    Event<void()> OnAnimateFamiliarsRealtimeChanged;
    Event<void()> ScaleActiveFamiliarsChanged;
    Event<void()> EnemyInfoAlwaysOnChanged;

    // --- Not saved

    bool AdminForceAutoProgress = false; // every party
    bool AutoProgressAutomaticallyOff = false; // the last time that it was switched off
    bool AutoProgressManuallyChangedThisSession = false;
    bool SkipHideCompletedVariantsNextLoad = false; // the player has just changed it
    bool SkipHideLockedVariantsNextLoad = false;
    bool MuteSoundForStartUp() const { return muteSoundForStartUp; }
    void SetMuteSoundForStartUp(bool to);

    void SetVolumes(); // applies mute, music and sound
    void Load(const Json& options); // tells nobody, and keeps what is missing
    Json GetSaveData() const;

    UserOptions();

private:
    template <class T>
    friend class UserOption;

    void AnimateFamiliarsRealtimeSet();
    void AutoPauseSet();
    void DisableAsyncGraphicLoadingSet();
    void DisableFlashingEffectsSet();
    void DPSDisplaySet();
    void EffectDescriptionSet();
    void EnemyInfoAlwaysOnSet();
    void ForceScientificSet();
    void HideFormationCirclesSet();
    void MutedSet();
    void ScaleActiveFamiliarsSet();
    void SoundSet();
    void LoadAutoProgress(const Json& options);
    static void MarkDirty();

    UserOption<std::int32_t> cinematicSpeed{std::int32_t(CinematicSpeeds::Normal)};
    Dictionary<std::int32_t, bool> autoProgress; // by party id
    Json loaded; // has also what only other versions of the game know: it is saved again
    bool muteSoundForStartUp = false;

    struct Saved;
    static std::span<const Saved> SavedOptions();
};

template <class T>
UserOption<T>& UserOption<T>::operator=(T to)
{
    if (value == to)
        return *this;
    value = to;
    UserOptions::MarkDirty();
    if (effect)
        (UserOptions::Instance().*effect)();
    return *this;
}

}
