#pragma once

#include "base/singleton.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "platform/app/screen.h"

namespace game
{

enum class GameLanguage { English = 1, German, Russian, French, Portuguese, Spanish, Chinese = 7 };

// The server's names for the program's builds.
enum class GamePlatform {
    FACEBOOK = 1,
    KONGREGATE = 5,
    ARMORGAMES = 6,
    BIGFISH = 8,
    GAMESPORTAL = 9,
    STEAM = 11,
    MOBILE_DEVICE = 13,
    ANDROID_DEVICE = 14,
    PS4 = 16,
    XBOX_ONE = 17,
    BRW = 18,
    SWITCH = 19,
    KARTRIDGE = 20,
    EPIC_GAME_STORE = 21
};

// Settings that are known before the account: this installation, its server and login, the player's choices for this
// device, and the features that the server switches on with the account. Screen size, server addresses and the like are
// in EngineSettings.
class GameSettings : public base::Object, public base::Singleton<GameSettings>
{
public:
    // At start-up: the device's file, then the packaged settings, what overrides them, and the command line.
    void Load();
    void ReadSettings(const Json&); // later ones win, key by key

    // Whether developers' tools are there: the game was started for them, and the server calls the account an admin. No
    // file can switch them on.
    bool ADMIN() const { return StartedForAdmin && accountIsAdmin; }
    bool StartedForAdmin = false; // by --admin
    bool StartedForGamepad = false; // by --gamepad: the consoles' interface, for this run
    void SetAccountIsAdmin(bool to);

    // --- Login

    std::int32_t UserID = 0;
    std::int32_t UnlinkedUserID = 0;
    std::string Hash; // secret
    std::string ServerToken; // secret; a play server that was started with one lets in nobody without it
    std::int64_t InstanceID() const { return instanceID; } // of the running login; sent with every request
    void SetInstanceID(std::int64_t to);
    // The server keeps accounts by it. Installations without a store sign in as devices.
    std::int32_t Platform = std::int32_t(GamePlatform::ANDROID_DEVICE);
    std::string PlatformID; // secret, since it opens the account
    std::string SocialLocalUserId;
    std::string SocialLocalUserName;
    std::string WebRootFallback;
    std::string ConsoleLoginServer; // the whole address; without one the play server
    std::string SaveChecksum(std::string_view json) const; // sent with a save
    std::string ChestChecksum(std::string_view goldPerSecond) const; // with opened chests
    std::string EventChecksum(std::string_view json) const; // with a reported event
    std::string BossChestChecksum(std::int32_t level) const;
    std::string ChatStatusChecksum() const; // with a question to a chat server
    std::int32_t MobileClientVersion = 561;
    std::string VersionPostFix;

    // --- Kind of device

    bool IsMobileDevice() const;
    bool IsPhone() const; // a mobile screen of less than seven inches
    bool IsSteam() const { return Is(GamePlatform::STEAM); }
    bool IsEpicGames() const { return Is(GamePlatform::EPIC_GAME_STORE); }
    bool IsKongregate() const { return Is(GamePlatform::KONGREGATE); }
    bool IsSwitch = false;
    bool IsXBox = false;
    bool IsPlayStation = false;
    static std::string GetPlatformName(std::int32_t platform);
    static std::string GetPlatformCodeName(std::int32_t platform);

    // --- Language

    GameLanguage Language() const;
    std::int32_t LanguageID() const;
    void SetLanguageID(std::int32_t to); // English unless it is one of GameLanguage
    void SaveLocalLanguage(std::int32_t languageID);
    bool LanguageDefaultedToSystemLanguageOnLoad = false;

    // --- Kept on this device: call SaveLocalSettings after a change

    void SaveLocalSettings();

    bool DontShowEventPatronWarning = false;
    bool DontShowOfflineSkip = false;
    bool DontShowSoftCurrencyWarning = false;
    bool DontShowTimeGatePatronWarning = false;
    bool DontShowUpgradeWarning = false;
    bool DragLocked = false;
    bool HadStartedOfflineProgress = false; // a catch-up was started and hasn't ended
    bool HidePhoneLoadPopup = false;
    bool IsFullscreen = false;
    bool IsGamepadDesktop = false;
    bool NarrowHeroBoxes = false;
    bool ReduceFramerateWhenNotInFocus = false;
    bool RememberMe = false;
    bool ShowFlowSimulation = true;
    bool ShowMoreBlacksmithContracts = false;
    bool ShowMoreChestOpening = false;
    bool ShowMoreChestPurchasing = false;
    bool ShowOnlyOwnedFamiliars = false;
    bool ShowOnlyUnassignedFamiliars = false;
    bool SoundMuted = false;
    bool UseConsolePortraits = true;
    bool ChatOpen = false;
    bool ChatPoppedOut = false;
    std::int32_t LevelupAmountIndex = 0;
    std::int32_t PercentOfParticlesSpawned = 25; // 25, 50, 100
    std::int32_t ResolutionWidth = 0;
    std::int32_t ResolutionHeight = 0;
    std::int32_t SoundVolume = 50;
    std::int32_t TargetFramerate = 60;
    std::int32_t ChatWidth = -1; // the chat's fields are -1 while unset
    std::int32_t ChatHeight = -1;
    std::int32_t ChatX = -1;
    std::int32_t ChatY = -1;
    std::int32_t ChatUserListHeight = -1;
    std::int32_t ChatServerID = -1;
    std::int32_t ChatInstanceID = -1;
    double UIScale = 1; // 0.5 to 2
    std::int32_t LoggedInBrwID = -1;
    std::string LastBrwEmail;
    std::string LoggedInBrwHash; // secret; kept by platform::Credentials
    ChallengeSortType TrackedChallengeSortType;
    Set<std::int32_t> CollapsedSeasonRewardTiers;

    bool RandomFamiliars() const { return randomFamiliars; }
    void SetRandomFamiliars(bool to);
    Event<void()> RandomFamiliarsChanged;
    bool RazerSupport() const { return razerSupport; }
    void SetRazerSupport(bool to);
    Event<void()> RazerSupportChanged;
    bool UICaching() const { return uiCaching; }
    void SetUICaching(bool to);
    bool PreventScreenDimming() const { return preventScreenDimming; }
    void SetPreventScreenDimming(bool to);
    bool LowMemoryTextureResolution() const;
    void SetLowMemoryTextureResolution(bool to);

    // The smallest one of 720 to 1080 lines, if possible with 16:9. {0, 0} without any.
    static platform::Resolution GetDefaultResolution(std::vector<platform::Resolution> supported);

    // --- Features, switched by the account's details

    bool BetterOfflineGold = false; // switched by a rule of the definitions
    bool ChallengeSetsNoDeltas = false;
    bool ChallengeTrackingEnabled = false;
    bool CollectionsEnabled = true;
    bool ConsolidateUserSaves = false;
    bool FamiliarHatsEnabled = false;
    bool LegendaryRevampEnabled = false;
    bool LegendarySystemEnabled = false;
    bool LocalizationEnabled = false;
    bool MultiInstance = false;
    bool NewBuffFamiliars = false;
    bool NewCodeRedemption = false;
    bool NewDPS = false;
    bool OtherRebalanceTech = false;
    bool OverrideUseOfflineProgression = false;
    bool Party2RebalanceTech = false;
    bool PatronSystemEnabled = false;
    bool QOLUpdate = false;
    bool SeasonsEnabled = false;
    bool Shop2TranslatedTitles = false;
    bool Shop3Enabled = false;
    bool ShowHideBottomBar = true;
    bool ShowJukebox = false;
    bool ShowTwitchUI = false;
    bool SuperchargeEnabled = false;
    bool TankingAndHealingChanges = false;
    bool TikkorPurchasesEnabled = false;
    bool TrialsRevampEnabled = false;
    bool TrialsSystemEnabled = false;
    bool TrialsSystemUnlocked = false;
    bool UseAggregateChestLootAwarding = false;
    bool UseFamiliarFastRecall = true;
    bool UseMoreBlacksmithContracts = true;
    bool UseMoreChestOpening = true;
    bool UseMoreChestPurchasing = true;
    bool UseMovedBGProgress = false;
    bool UseNewAreaSkip = false;
    bool UseNewOfflineBuffRunoff = true;
    bool UseNewOfflineModeSelection = false;
    bool UseNewSaveHandler = true;
    bool WebGLPurchasesDisabled = false;
    bool WebGLPurchasesWarningEnabled = false;
    bool WebGLTransfersEnabled = false;
    bool Y1Rebalance = false;
    bool Y1RebalancePart2 = false;
    std::int32_t LegendaryLevelCap = -1; // -1: none
    std::int32_t SkipsBeforeForceSave = 0;
    float SkipSecondTimer = 0;

    // --- This run

    bool AllowSave = true; // false: nothing is sent
    bool IsTwitchPlays = false; // a chat plays
    std::string TwitchPlaysOAuth; // secret
    std::string TwitchPlaysNickname;
    std::vector<std::string> TwitchPlaysListenChannels;
    bool IsStreamingForDrops = false;
    bool IsQA = false;
    bool AdminViewAccountMode = false;
    bool BROLLMODEACTIVE = false;
    bool HideDamageText = false;
    bool ChallengeStatAdminMod = false;
    bool ShowAllShopItemsLive = true;
    bool ShowAllShopItemsEver = false;
    bool JukeboxOpen = true;

    // --- Web pages

    std::string SupportLinkURL;
    std::string SurveyLinkURL;
    // From the server's settings
    std::string ForumURL;
    std::string FeedbackURL;
    std::string NewsletterURL;
    std::string PrivacyURL;
    std::string BrwSignupURL;
    std::string BrwForgotURL;

    std::string TwitchLinkURL;
    std::string RateURLIOS;
    std::string RateURLAndroid;
    std::string IosAppAdKey;
    std::string AndroidAppAdKey;

    // --- Measures

    static constexpr std::int32_t DefaultScreenWidth = 1920;
    static constexpr std::int32_t DefaultScreenHeight = 1080;
    static constexpr std::int32_t MaxGemDigitsBeforeScientific = 6;
    static constexpr std::int32_t MaxEventCurrencyDigitsBeforeScientific = 5;
    static constexpr std::int32_t MaxWelcomeBackNotificationDigitsBeforeScientific = 5;
    static constexpr std::int32_t MaxChestDigitsBeforeScientific = 5;
    static constexpr std::int32_t UpgradePopupMaxEffectDescriptionLength = 512;
    static constexpr std::int32_t JukeboxWidth = 600;
    static constexpr std::int32_t JukeboxHeight = 395;
    std::int32_t UnsafeSpaceSide() const; // a television may cut this off
    std::int32_t UnsafeSpaceEnd() const;
    std::int32_t SafeScreenWidth() const;
    std::int32_t SafeScreenHeight() const;
    float ScreenWidthScale() const;
    float ScreenHeightScale() const;

    GameSettings();

private:
    bool Is(GamePlatform platform) const { return Platform == std::int32_t(platform); }
    void LoadFromResource();
    void CheckCommandLine(std::span<const std::string> arguments);
    void LoadLocalSettings();
    void SetToDefaultResolution();

    std::int64_t instanceID = 0;
    // The ends of the texts that checksums are made of; the server has the same
    std::string savePhrase = "localplayserverchecksumtext";
    std::string chestPhrase = "localplayserverchestopeningtexts";
    std::string bossChestPhrase = "localplayserverbosschesttext";
    std::string eventPhrase = "localplayservereventtxt";
    std::string chatStatusPhrase = "localplayserverchatstatuschecksumforallchatroom";
    bool accountIsAdmin = false;
    bool randomFamiliars = false;
    bool razerSupport = false;
    bool uiCaching = true;
    bool preventScreenDimming = true;
};

}
