/*
 * Reads the player's options from the account's JSON, writes them back and passes changes on to
 * the sound player, the engine, the local settings and listeners. One table of keys and member
 * pointers drives both reading and saving; auto-progress, which has a key for each party, and the
 * languages are treated apart from it. Keys from the last load are kept and form the base of the
 * next save, so unknown ones survive. Load writes the values directly and then applies sound,
 * number notation and graphic loading itself.
 */
#include "game/user/account/user_options.h"

#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "platform/app/system.h"

#include <charconv>
#include <variant>

namespace game
{

namespace
{

constexpr std::string_view autoProgressPrefix = "auto_progress_";
constexpr std::int32_t english = std::int32_t(GameLanguage::English);

bool NeedsScientific()
{
    return GameSettings::Instance().Language() != GameLanguage::English;
}

// The volume is kept on this device, too. Its slider may change it in each frame, and on a slow disk writing takes
// longer than one.
struct VolumeSaver : base::Object, base::Singleton<VolumeSaver> {
    // One timer serves the whole program, and its callback holds no reference to a UserOptions.
    engine::SimpleTimer wait;
};

}

// An option and its key. Switches are saved as 0 and 1.
struct UserOptions::Saved {
    // Number saves a switch as 1 for on, Bool as a JSON boolean, and Inverse as 1 for off. For
    // integer options this is ignored.
    enum class As { Number, Bool, Inverse };

    Symbol key;
    // The switch must stay the first alternative: reading and saving fetch it with std::get<0>.
    std::variant<UserOption<bool> UserOptions::*, UserOption<std::int32_t> UserOptions::*> option;
    As as = As::Number;
};

// The options in the order in which they are saved. Load and GetSaveData treat those that are read or written in
// another way.
std::span<const UserOptions::Saved> UserOptions::SavedOptions()
{
    // Member pointers let one table serve any UserOptions. The keys are the saved format: after
    // renaming one, the old entry would only be carried along as an unknown key and its value no
    // longer read.
    static const Saved options[] = {
        {"sound"_sym, &UserOptions::Sound},
        {"music"_sym, &UserOptions::Music},
        {"muted"_sym, &UserOptions::Muted},
        {"mute_familiar_attacks"_sym, &UserOptions::MuteFamiliarAttacks},
        {"auto_pause"_sym, &UserOptions::AutoPause},
        {"quality"_sym, &UserOptions::Quality},
        {"chat_enabled"_sym, &UserOptions::ChatEnabled},
        {"force_scientific"_sym, &UserOptions::ForceScientific},
        {"force_offline_auto_progress"_sym, &UserOptions::ForceAutoProgressWhileOffline},
        {"upgrade_notifications"_sym, &UserOptions::UpgradeNotifications},
        {"skip_chest_drop"_sym, &UserOptions::SkipChestDrop},
        {"hide_stars"_sym, &UserOptions::StarNotifcations, Saved::As::Inverse},
        {"dismiss_new_mission"_sym, &UserOptions::DismissNewMission},
        {"hide_formation_circles"_sym, &UserOptions::HideFormationCircles},
        {"cinematic_speed"_sym, &UserOptions::cinematicSpeed},
        {"skip_cinematics_in_freeplay"_sym, &UserOptions::SkipCinematicsInFreeplay},
        {"mute_when_not_active"_sym, &UserOptions::MuteWhenNotActive},
        {"disable_lightning"_sym, &UserOptions::DisableFlashingEffects},
        {"disable_blood"_sym, &UserOptions::DisableBlood},
        {"disable_screen_shake"_sym, &UserOptions::DisableScreenShake},
        {"disable_async_graphic_loading"_sym, &UserOptions::DisableAsyncGraphicLoading},
        {"enable_bouncy_damage_text"_sym, &UserOptions::EnableBouncyDamageText},
        {"enable_damage_text_distance_merging"_sym, &UserOptions::EnableDamageTextDistanceMerging},
        {"hide_completed_variants"_sym, &UserOptions::HideCompletedVariants},
        {"hide_locked_variants"_sym, &UserOptions::HideLockedVariants},
        {"animate_familiars_realtime"_sym, &UserOptions::AnimateFamiliarsRealtime},
        {"left_dpad_hotkey"_sym, &UserOptions::LeftDPadHotkey},
        {"right_dpad_hotkey"_sym, &UserOptions::RightDPadHotkey},
        {"level_up_amount_index"_sym, &UserOptions::LevelUpAmountIndex},
        {"disable_fkey_leveling"_sym, &UserOptions::DisableFkeyLeveling},
        {"offline_progress_no_matter_what"_sym, &UserOptions::OfflineProgressNoMatterWhat, Saved::As::Bool},
        {"dps_display_style"_sym, &UserOptions::DPSDisplay},
        {"effect_description_style"_sym, &UserOptions::EffectDescription},
        {"upgrade_list_show_upcoming"_sym, &UserOptions::UpgradeListShowUpcoming},
        {"upgrade_list_combine_upgrades"_sym, &UserOptions::UpgradeListCombineUpgrades},
        {"hide_unavailable_patron_items"_sym, &UserOptions::HideUnavailablePatronItems},
        {"seen_localization_launch_dialog"_sym, &UserOptions::SeenLocalizationLaunchDialog},
        {"shop3_dark_mode"_sym, &UserOptions::Shop3DarkMode},
        {"scale_familiars"_sym, &UserOptions::ScaleActiveFamiliars},
        {"notify_unread_changelog"_sym, &UserOptions::NotifyUnreadChangelog},
        {"enemy_info_always_on"_sym, &UserOptions::EnemyInfoAlwaysOn},
    };
    return options;
}

// The language is asked for here already, so GameSettings must know it before a UserOptions is
// made.
UserOptions::UserOptions() : ForceScientific(NeedsScientific(), &UserOptions::ForceScientificSet) { }

// --- Reading and saving

void UserOptions::Load(const Json& options)
{
    GameSettings& settings = GameSettings::Instance();
    // Both flags hold for one load only: exchange clears them even if the options lack these keys.
    const bool keepsCompleted = std::exchange(SkipHideCompletedVariantsNextLoad, false);
    const bool keepsLocked = std::exchange(SkipHideLockedVariantsNextLoad, false);
    // Other languages save it as on, whatever the player wants.
    const bool keepsNotation = SafeRead::Int(options, "language_id"_sym, english) != english;
    // An option whose key is missing keeps its present value. Switches need an exact match: 1 is
    // on, or 0 for Inverse, so a saved 2 reads as off either way.
    for (const Saved& each : SavedOptions()) {
        const bool keeps = (keepsCompleted && each.key == "hide_completed_variants"_sym)
            || (keepsLocked && each.key == "hide_locked_variants"_sym)
            || (keepsNotation && each.key == "force_scientific"_sym);
        if (keeps || !options.Has(each.key))
            continue;
        if (const auto* const number = std::get_if<UserOption<std::int32_t> UserOptions::*>(&each.option))
            (this->**number).value = SafeRead::Int(options, each.key);
        else if (each.as == Saved::As::Bool)
            (this->*std::get<0>(each.option)).value = SafeRead::Bool(options, each.key);
        else
            (this->*std::get<0>(each.option)).value
                = SafeRead::Int(options, each.key) == (each.as == Saved::As::Inverse ? 0 : 1);
    }
    // The number comes from the save unchecked; anything outside the enum's range becomes Normal.
    if (cinematicSpeed < 0 || cinematicSpeed > std::int32_t(CinematicSpeeds::Instant))
        cinematicSpeed.value = std::int32_t(CinematicSpeeds::Normal);
    LoadAutoProgress(options);
    // This comes after the table has been read, since a saved 0 would otherwise switch off what
    // the language needs. The engine is told only then.
    ForceScientific.value |= NeedsScientific();
    engine::Utils::SetForceScientific(ForceScientific);
    engine::EngineSettings::Instance().DisableAsyncGraphicLoading = DisableAsyncGraphicLoading;
    // If the language was taken from the system, the dialog counts as seen, whatever was saved.
    // Otherwise a missing key means not seen, unlike other options, which keep their value.
    if (settings.LanguageDefaultedToSystemLanguageOnLoad)
        SeenLocalizationLaunchDialog.value = true;
    else if (!options.Has("seen_localization_launch_dialog"_sym))
        SeenLocalizationLaunchDialog.value = false;

    if (engine::SoundPlayer::Instance().Muted() != Muted) // it writes that down
        engine::SoundPlayer::Instance().SetMuted(Muted);
    // The file is written only if the account's values differ from this device's, so an ordinary
    // load costs no disk access.
    if (settings.SoundVolume != Sound || settings.SoundMuted != Muted) {
        settings.SoundVolume = Sound;
        settings.SoundMuted = Muted;
        settings.SaveLocalSettings();
    }
}

// Auto-progress has a key for each party. All others are kept as they are.
void UserOptions::LoadAutoProgress(const Json& options)
{
    // Both are emptied before the check, so that nothing of an earlier load remains if the options
    // aren't a dictionary.
    autoProgress.Clear();
    loaded = {};
    if (!options.AsDictionary())
        return;
    for (const auto& [key, value] : *options.AsDictionary()) {
        std::string_view digits = key.Text();
        if (!digits.starts_with(autoProgressPrefix)) {
            loaded.Set(key.AsSymbol(), value);
            continue;
        }
        digits.remove_prefix(autoProgressPrefix.size());
        std::int32_t party = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), party);
        // The whole rest of the key must be a number: "auto_progress_3" is party 3, while
        // "auto_progress_3x" stops early and is ignored. So is "auto_progress_1", because the
        // first party's key has no number.
        if (error == std::errc() && end == digits.data() + digits.size() && party >= 2)
            autoProgress[party] = value.To<std::int32_t>(0) == 1;
    }
    if (options.Has("auto_progress"_sym))
        autoProgress[1] = SafeRead::Int(options, "auto_progress"_sym) == 1;
}

Json UserOptions::GetSaveData() const
{
    // Starting from the loaded keys keeps those that the table doesn't have; the known ones are
    // overwritten below.
    Json data = loaded;
    // For switches, the comparison turns Inverse around: StarNotifcations on gives true != true,
    // so "hide_stars" is saved as 0.
    for (const Saved& each : SavedOptions()) {
        if (const auto* const number = std::get_if<UserOption<std::int32_t> UserOptions::*>(&each.option))
            data.Set(each.key, (this->**number).value);
        else if (const bool on = this->*std::get<0>(each.option); each.as == Saved::As::Bool)
            data.Set(each.key, on);
        else
            data.Set(each.key, std::int32_t(on != (each.as == Saved::As::Inverse)));
    }
    // The first party's key is written even if the party has no entry, and the loop leaves it out
    // so that no "auto_progress_1" arises.
    data.Set("auto_progress"_sym, std::int32_t(autoProgress.Get(1)));
    for (const auto& [party, on] : autoProgress)
        if (party != 1)
            data.Set(base::Concat(autoProgressPrefix, party), std::int32_t(on));
    // Load compares this id with English to decide whether the saved notation was the player's
    // choice.
    data.Set("language_id"_sym, LanguageID());
    data.Set("system_language_id"_sym, SystemLanguageID());
    return data;
}

// --- What a change does besides

void UserOptions::MarkDirty()
{
    UserData::Instance().IsDirty = true;
}

void UserOptions::AnimateFamiliarsRealtimeSet()
{
    OnAnimateFamiliarsRealtimeChanged();
}

void UserOptions::AutoPauseSet()
{
    UserData::Instance().EventDispatcher().FirePauseSettingsChanged();
}

void UserOptions::DisableAsyncGraphicLoadingSet()
{
    // Load does the same for a value that comes from the save.
    engine::EngineSettings::Instance().DisableAsyncGraphicLoading = DisableAsyncGraphicLoading;
}

void UserOptions::DisableFlashingEffectsSet()
{
    OnDisableFlashingEffectsChanged();
}

void UserOptions::DPSDisplaySet()
{
    UserData::Instance().EventDispatcher().FireDPSDisplayStyleChanged();
}

void UserOptions::EffectDescriptionSet()
{
    UserData::Instance().EventDispatcher().FireEffectDescriptionStyleChanged();
}

void UserOptions::EnemyInfoAlwaysOnSet()
{
    EnemyInfoAlwaysOnChanged();
}

void UserOptions::ForceScientificSet()
{
    // The value is taken before the language's need is added: the engine and the listeners get
    // what was set, while the stored option stays on in languages other than English.
    const bool on = ForceScientific;
    ForceScientific.value |= NeedsScientific();
    engine::Utils::SetForceScientific(on);
    OnForceScientificChanged(on);
}

void UserOptions::HideFormationCirclesSet()
{
    OnHideFormationCirclesChanged(HideFormationCircles);
}

void UserOptions::MutedSet()
{
    // A mute is written to disk at once, unlike the volume, which can change in each frame.
    engine::SoundPlayer::Instance().SetMuted(Muted);
    GameSettings::Instance().SoundMuted = Muted;
    GameSettings::Instance().SaveLocalSettings();
}

void UserOptions::ScaleActiveFamiliarsSet()
{
    ScaleActiveFamiliarsChanged();
}

void UserOptions::SoundSet()
{
    // The setting in memory changes at once and only the file waits. The callback reads the
    // settings when it runs, so it writes the volume of that moment.
    GameSettings::Instance().SoundVolume = Sound;
    VolumeSaver::Instance().wait.Start(
        1, [] { GameSettings::Instance().SaveLocalSettings(); }, engine::Repeat::Once, engine::FrameTime::Real);
}

// --- Sound, cinematics, language

void UserOptions::SetMuteSoundForStartUp(bool to)
{
    muteSoundForStartUp = to;
    SetVolumes();
}

void UserOptions::SetVolumes()
{
    engine::SoundPlayer& player = engine::SoundPlayer::Instance();
    // The option sets just the mute named "muted". Both volumes follow GetMute, which therefore
    // has to be asked afterwards.
    engine::MusicChannel::SetMute("muted", Muted);
    const bool silent = engine::MusicChannel::GetMute();
    // The options are percentages and the player takes fractions: 50 becomes 0.5. Muting leaves
    // the options alone, so their volumes return later. The mute for start-up silences sounds but
    // not music.
    player.SetMusicVolume(silent ? 0 : Music / 100.f);
    player.SetSoundVolume(silent || muteSoundForStartUp ? 0 : Sound / 100.f);
}

float UserOptions::CinematicSpeedModifier() const
{
    // A larger factor means slower. Instant gives 0, so callers mustn't divide by the result.
    // Normal takes the default.
    switch (CinematicSpeed()) {
    case CinematicSpeeds::Slowest:
        return 4;
    case CinematicSpeeds::Slower:
        return 2;
    case CinematicSpeeds::Faster:
        return 0.5f;
    case CinematicSpeeds::Fastest:
        return 0.25f;
    case CinematicSpeeds::Instant:
        return 0;
    default:
        return 1;
    }
}

std::int32_t UserOptions::LanguageID() const
{
    return GameSettings::Instance().LanguageID();
}

void UserOptions::SetLanguageID(std::int32_t to)
{
    // This must be asked before the language changes, and the need of the new one after it. From
    // another language to English the option ends off; from English to another it ends on; from
    // English to English a player's choice stays.
    if (NeedsScientific())
        ForceScientific.value = false; // the former language's need, not the player's choice
    GameSettings::Instance().SaveLocalLanguage(to);
    ForceScientific.value |= NeedsScientific();
    MarkDirty();
}

std::int32_t UserOptions::SystemLanguageID() const
{
    return platform::System::LanguageId();
}

// --- Auto-progress

bool UserOptions::ShouldAutoProgress(const QuellaneGameInstance* party) const
{
    // Without a party, the first one's setting counts.
    return ShouldAutoProgress(party ? party->GameInstanceId() : 1);
}

bool UserOptions::ShouldAutoProgress(std::int32_t partyID) const
{
    // The override leaves the saved settings untouched.
    return AdminForceAutoProgress || autoProgress.Get(partyID);
}

void UserOptions::SetAutoProgress(QuellaneGameInstance& party, bool on, bool wasAutomatic)
{
    // This is set before the early return, so a call that changes nothing still updates it:
    // switching off by hand what was switched off automatically clears the flag.
    AutoProgressAutomaticallyOff = wasAutomatic && !on;
    if (autoProgress.Get(party.GameInstanceId()) == on)
        return;
    // The value is stored before the listeners are called, so they already find the new one if
    // they ask.
    autoProgress[party.GameInstanceId()] = on;
    MarkDirty();
    OnAutoProgressChanged(party, on);
}

void UserOptions::AutoProgressManualToggle(QuellaneGameInstance& party, bool on)
{
    // SetAutoProgress doesn't report whether anything changed, so it is checked here first.
    // Otherwise a toggle to the present state would count as a manual change.
    if (autoProgress.Get(party.GameInstanceId()) == on)
        return;
    // Listeners hear of the change itself first, and then that it was made by hand.
    SetAutoProgress(party, on);
    AutoProgressManuallyChangedThisSession = true;
    OnAutoProgressManuallyChanged(party);
}

}
