#pragma once

#include "base/singleton.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// 1,  7.
enum class GameLanguage { English = 1, German, Russian, French, Portuguese, Spanish, Chinese = 7 };

// (constants of type int): 1,  5,  11,  13,  14,  16,  17,  18,  19,  20,  21.
enum class GamePlatform {
    FACEBOOK = 1,
    KONGREGATE = 5,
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

// Fields of this installation and the server's switches. ScreenWidth, ScreenHeight, IsConsole, WebRoot, AssetRoot,
// Default2DCamera: see EngineSettings.
class GameSettings : public base::Object, public base::Singleton<GameSettings>
{
public:
    bool ADMIN() const;
    GameLanguage Language() const;
    std::int32_t LanguageID() const;
    void SetLanguageID(std::int32_t to);
    bool LanguageDefaultedToSystemLanguageOnLoad = false;
    void SaveLocalLanguage(std::int32_t languageID);
    void SaveLocalSettings(); // call it after changing a field marked
    bool BetterOfflineGold = false;
    bool ChallengeSetsNoDeltas = false;
    bool ChallengeTrackingEnabled = false;
    bool CollectionsEnabled = false;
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
    bool ShowHideBottomBar = false;
    bool ShowJukebox = false;
    bool ShowTwitchUI = false;
    bool SuperchargeEnabled = false;
    bool TankingAndHealingChanges = false;
    bool TikkorPurchasesEnabled = false;
    bool TrialsRevampEnabled = false;
    bool TrialsSystemEnabled = false;
    bool TrialsSystemUnlocked = false;
    bool UseAggregateChestLootAwarding = false;
    bool UseFamiliarFastRecall = false;
    bool UseMoreBlacksmithContracts = false;
    bool UseMoreChestOpening = false;
    bool UseMoreChestPurchasing = false;
    bool UseMovedBGProgress = false;
    bool UseNewAreaSkip = false;
    bool UseNewOfflineBuffRunoff = false;
    bool UseNewOfflineModeSelection = false;
    bool UseNewSaveHandler = false;
    bool WebGLPurchasesDisabled = false;
    bool WebGLPurchasesWarningEnabled = false;
    bool WebGLTransfersEnabled = false;
    bool Y1Rebalance = false;
    bool Y1RebalancePart2 = false;
    std::int32_t LegendaryLevelCap = -1; // -1: none
    std::int32_t SkipsBeforeForceSave = 0;
    float SkipSecondTimer = 0;
    bool DontShowEventPatronWarning = false;
    bool DontShowOfflineSkip = false;
    bool DontShowSoftCurrencyWarning = false;
    bool DontShowTimeGatePatronWarning = false;
    bool DontShowUpgradeWarning = false;
    bool DragLocked = false;
    bool HadStartedOfflineProgress = false;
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
    std::int32_t ResolutionWidth = -1;
    std::int32_t ResolutionHeight = -1;
    std::int32_t SoundVolume = -1;
    std::int32_t TargetFramerate = -1;
    std::int32_t LoggedInBrwID = -1;
    std::int32_t ChatWidth = -1;
    std::int32_t ChatHeight = -1;
    std::int32_t ChatX = -1;
    std::int32_t ChatY = -1;
    std::int32_t ChatUserListHeight = -1;
    std::int32_t ChatServerID = -1;
    std::int32_t ChatInstanceID = -1; // -1: unset
    double UIScale = 1;
    std::string LastBrwEmail;
    std::string LoggedInBrwHash;
    ChallengeSortType TrackedChallengeSortType{};
    Set<std::int32_t> CollapsedSeasonRewardTiers;
    bool RandomFamiliars = false;
    bool RazerSupport = false;
    bool UICaching = true;
    bool PreventScreenDimming = true;
    bool LowMemoryTextureResolution() const;
    void SetLowMemoryTextureResolution(bool to);
    Event<void()> RandomFamiliarsChanged;
    Event<void()> RazerSupportChanged;
    std::int32_t UserID = 0;
    std::int32_t UnlinkedUserID = 0;
    std::string Hash; // secret
    std::int32_t Platform = 0;
    std::string PlatformID;
    std::string SocialLocalUserId;
    std::string SocialLocalUserName;
    std::int64_t InstanceID() const;
    void SetInstanceID(std::int64_t to);
    std::int32_t MobileClientVersion = 561;
    std::string VersionPostFix;
    std::string WebRootFallback;
    bool IsMobileDevice() const;
    bool IsPhone() const;
    bool IsSteam() const;
    bool IsEpicGames() const;
    bool IsKongregate() const;
    bool IsSwitch = false;
    bool IsXBox = false;
    bool IsPlayStation = false;
    std::string GetPlatformName(std::int32_t platform) const;
    std::string GetPlatformCodeName(std::int32_t platform) const;
    std::string SupportLinkURL;
    std::string SurveyLinkURL;
    std::string ForumURL;
    std::string FeedbackURL;
    std::string NewsletterURL;
    std::string PrivacyURL;
    std::string TwitchLinkURL;
    std::string RateURLIOS;
    std::string RateURLAndroid;
    std::string BrwSignupURL;
    std::string BrwForgotURL;
    std::string IosAppAdKey;
    std::string AndroidAppAdKey;
    bool AllowSave = true; // false: nothing is sent
    bool IsTwitchPlays = false;
    bool IsStreamingForDrops = false;
    bool IsQA = false;
    bool AdminViewAccountMode = false;
    bool BROLLMODEACTIVE = false;
    bool HideDamageText = false;
    bool ChallengeStatAdminMod = false;
    bool ShowAllShopItemsLive = true;
    bool ShowAllShopItemsEver = false;
    bool JukeboxOpen = true;
    std::string TwitchPlaysOAuth; // secret
    std::string TwitchPlaysNickname;
    std::vector<std::string> TwitchPlaysListenChannels;
    static constexpr std::int32_t DefaultScreenWidth = 1920;
    static constexpr std::int32_t DefaultScreenHeight = 1080;
    static constexpr std::int32_t MaxGemDigitsBeforeScientific = 6;
    static constexpr std::int32_t MaxEventCurrencyDigitsBeforeScientific = 5;
    static constexpr std::int32_t MaxWelcomeBackNotificationDigitsBeforeScientific = 5;
    static constexpr std::int32_t MaxChestDigitsBeforeScientific = 5;
    static constexpr std::int32_t UpgradePopupMaxEffectDescriptionLength = 512;
    static constexpr std::int32_t JukeboxWidth = 600;
    static constexpr std::int32_t JukeboxHeight = 395;
    std::int32_t UnsafeSpaceSide() const;
    std::int32_t UnsafeSpaceEnd() const;
    std::int32_t SafeScreenWidth() const;
    std::int32_t SafeScreenHeight() const;
    float ScreenWidthScale() const;
    float ScreenHeightScale() const;
};

}
