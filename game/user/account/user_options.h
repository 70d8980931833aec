#pragma once

#include "base/singleton.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class CinematicSpeeds { Manual = 0, Slowest, Slower, Normal = 3, Faster, Fastest, Instant = 6 };

// The player's options, saved with the account. All ; setting marks the account dirty.
class UserOptions : public base::Object, public base::Singleton<UserOptions>
{
public:
    bool AnimateFamiliarsRealtime = false;
    bool AutoPause = false;
    bool ChatEnabled = false;
    bool DisableAsyncGraphicLoading = false;
    bool DisableBlood = false;
    bool DisableFkeyLeveling = false;
    bool DisableFlashingEffects = false;
    bool DisableScreenShake = false;
    bool DismissNewMission = false;
    bool EnableBouncyDamageText = false;
    bool EnableDamageTextDistanceMerging = false;
    bool EnemyInfoAlwaysOn = false;
    bool ForceAutoProgressWhileOffline = false;
    bool ForceScientific = false;
    bool HideCompletedVariants = false;
    bool HideFormationCircles = false;
    bool HideLockedVariants = false;
    bool HideUnavailablePatronItems = false;
    bool MuteFamiliarAttacks = false;
    bool MuteWhenNotActive = false;
    bool Muted = false;
    bool NotifyUnreadChangelog = false;
    bool OfflineProgressNoMatterWhat = false;
    bool ScaleActiveFamiliars = false;
    bool SeenLocalizationLaunchDialog = false;
    bool Shop3DarkMode = false;
    bool SkipChestDrop = false;
    bool SkipCinematicsInFreeplay = false;
    bool StarNotifcations = false;
    bool UpgradeListCombineUpgrades = false;
    bool UpgradeListShowUpcoming = false;
    bool UpgradeNotifications = false;
    std::int32_t Sound = 0;
    std::int32_t Music = 0; // (0 to 100; call SetVolumes() afterwards)
    std::int32_t DPSDisplay = 0; // 0 static, 1 average, 2 both
    std::int32_t EffectDescription = 0; // 0 basic, 1 advanced
    std::int32_t Quality = 0;
    std::int32_t LeftDPadHotkey = 0;
    std::int32_t RightDPadHotkey = 0;
    std::int32_t LevelUpAmountIndex = 0;
    std::int32_t LanguageID = 0;
    CinematicSpeeds CinematicSpeed() const;
    void SetCinematicSpeed(CinematicSpeeds to);
    float CinematicSpeedModifier() const; // factor on durations
    std::int32_t SystemLanguageID() const; // the device's language
    bool ShouldAutoProgress(const QuellaneGameInstance* party) const;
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
    bool AdminForceAutoProgress = false;
    bool AutoProgressAutomaticallyOff = false;
    bool AutoProgressManuallyChangedThisSession = false;
    bool SkipHideCompletedVariantsNextLoad = false;
    bool SkipHideLockedVariantsNextLoad = false;
    bool MuteSoundForStartUp() const;
    void SetMuteSoundForStartUp(bool to);
    void SetVolumes(); // applies mute, music and sound
    void Load(const Json& options);
    Json GetSaveData() const;
};

}
