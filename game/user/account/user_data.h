#pragma once

#include "base/singleton.h"
#include "engine/network/server_requests_base.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

#include <deque>

namespace engine
{
class SimpleTimer;
}

namespace game
{

// The account. It owns its handlers and the records of its parties, and lives for the whole run: a reload reads the
// same objects anew.
class UserData : public base::Object, public base::Singleton<UserData>
{
public:
    UserData();

    UserABTestHandler& ABTestHandler() const { return *abTestHandler; }
    UserAchievementHandler& AchievementHandler() const { return *achievementHandler; }
    UserAnalyticsHandler& AnalyticsHandler() const { return *analyticsHandler; }
    UserBuffHandler& BuffHandler() const { return *buffHandler; }
    UserChallengeHandler& ChallengeHandler() const { return *challengeHandler; }
    UserChestHandler& ChestHandler() const { return *chestHandler; }
    UserClickSkinHandler& ClickSkinHandler() const { return *clickSkinHandler; }
    UserCompletionHandler& CompletionHandler() const { return *completionHandler; }
    UserDynamicDialogHandler& DynamicDialogHandler() const { return *dynamicDialogHandler; }
    UserExternalAchievementHandler& ExternalAchievementHandler() const { return *externalAchievementHandler; }
    UserFamiliarHandler& FamiliarHandler() const { return *familiarHandler; }
    UserFeatHandler& FeatHandler() const { return *featHandler; }
    UserFlashSaleHandler& FlashSaleHandler() const { return *flashSaleHandler; }
    UserHeroHandler& HeroHandler() const { return *heroHandler; }
    UserLegendaryHandler& LegendaryHandler() const { return *legendaryHandler; }
    UserLootHandler& LootHandler() const { return *lootHandler; }
    UserMarketingPromoHandler& MarketingPromoHandler() const { return *marketingPromoHandler; }
    UserMusicHandler& MusicHandler() const { return *musicHandler; }
    UserPackageDealsHandler& PackageDealsHandler() const { return *packageDealsHandler; }
    UserPatronHandler& PatronHandler() const { return *patronHandler; }
    UserPromotionHandler& PromotionHandler() const { return *promotionHandler; }
    UserRedistributeHandler& RedistributeHandler() const { return *redistributeHandler; }
    UserReferralHandler& ReferralHandler() const { return *referralHandler; }
    UserResetCurrencyHandler& ResetCurrencyHandler() const { return *resetCurrencyHandler; }
    UserResetUpgradeHandler& ResetUpgradeHandler() const { return *resetUpgradeHandler; }
    UserSaleHandler& SaleHandler() const { return *saleHandler; }
    UserSaveHandler& SaveHandler() const { return *saveHandler; }
    UserSeasonsHandler& SeasonsHandler() const { return *seasonsHandler; }
    UserServerDataHandler& ServerDataHandler() const { return *serverDataHandler; }
    UserShopHandler& ShopHandler() const { return *shopHandler; }
    UserStatHandler& StatHandler() const { return *statHandler; }
    UserStreamHandler& StreamHandler() const { return *streamHandler; }
    UserTikkorHandler& TikkorHandler() const { return *tikkorHandler; }
    UserTimeGateHandler& TimeGateHandler() const { return *timeGateHandler; }
    UserTrackedChallengeHandler& TrackedChallengeHandler() const { return *trackedChallengeHandler; }
    UserTrialsHandler& TrialsHandler() const { return *trialsHandler; }
    UserSpecialEvents& SpecialEvents() const { return *specialEvents; }
    UserEventDispatcher& EventDispatcher() const { return *eventDispatcher; }

    bool Inited() const { return inited; } // handlers are active, play runs
    bool Loaded() const { return loaded; } // details have been read
    bool IsDirty = false; // set it when the account has something to save
    bool PreventSave = false; // old save path

    // --- What the account has

    std::string UserID;
    std::int32_t RedRubies() const { return redRubies; } // the gems
    void SetRedRubies(std::int32_t); // raises RedRubiesChanged on a change
    std::int32_t RedRubiesSpent() const { return redRubiesSpent; }
    void SetRedRubiesSpent(std::int32_t to) { redRubiesSpent = to; }
    std::vector<InventoryItemData> GetInventoryItems() const; // what the inventory dialogs list
    bool IsNewGame = false;
    bool IsFirstPlaythrough() const { return isFirstPlaythrough; } // never reset
    bool FirstDay() const;
    bool ShouldShowToS() const { return shouldShowToS; }
    Set<Symbol> CompletedProtipTutorialStates; // saved; set IsDirty after a change
    Dictionary<Symbol, std::vector<std::int32_t>> HighValueRewardTypes; // -1 means all
    Json TwitchDetails; // nothing: not linked
    ChestLootList TwitchRewards;
    Json ShopSpotlightData;
    Json CorruptedGemGraphicData; // nothing when missing
    std::vector<std::int32_t> DLCCreditedOnLoad;
    std::int32_t NumAutoCreditCouponsAvailable = 0;
    float SecondsUntilAlphaChests = 0;
    bool DebugHeroHealth = false;
    bool DebugBlockedSlots = false;
    std::int32_t DebugFamiliarsLevel = 0;
    std::int32_t DebugResetFailLevel = 0; // from 2 on, what is written with AddResetFailSaveLog is kept
    void AddResetFailSaveLog(std::string_view line);
    const std::deque<std::string>& ResetFailSaveLog() const { return resetFailSaveLog; }
    void AdWatched();

    // --- Time

    std::uint32_t ServerReferenceTime() const; // server's Unix seconds now
    void SetServerReferenceTime(std::uint32_t to);
    std::uint32_t LastServerReferenceTimeSet() const { return serverReferenceTimeSet; } // local seconds
    std::int32_t UserLoadTimeSinceLastSave = 0; // seconds
    std::int64_t LastUserDataReadSeconds = 0;

    // --- Parties

    // Every party by id; entries stay.
    const Dictionary<std::int32_t, Ref<UserInstanceData>>& UserGameInstances() const { return userGameInstances; }
    UserInstanceData* GetInstanceData(std::int32_t partyID) const;
    UserInstanceData* GetInstanceData(const QuellaneGameInstance&) const;
    // Reads a party's entry of an answer. Returns none if it lacks "game_instance_id".
    UserInstanceData* SetInstanceData(const Json& details);
    std::int32_t ActiveUserGameInstance = 1; // foreground party's id
    std::vector<UserInstanceData*> PriorityInstance; // simulated first
    std::int32_t NextInstanceUnlockCampaign = 0; // 0 for none
    void SwitchActiveGameInstance(UserInstanceData& to); // saves all, then reloads
    bool SwitchingInstances = false; // until play goes on with the other party
    void HideSwitchingDialog();

    // --- Answers of the server

    void ReadUserData(const Json& answer); // of "getuserdetails"; calls nobody back unless the account is read
    const Json& LastData() const { return lastData; } // the last one that was read
    // Applies "actions"; waits until Inited. Call it after each answer that grants something.
    void ReadActions(QuellaneGameInstance* party, const Json& answer, Symbol only = {});
    void ReadAction(QuellaneGameInstance* party, const Json& action);
    void ReadOnLoadActions(Symbol only = {}); // those that came with the account; forgets them all
    std::int32_t LastTicketUpdateShown = 0; // time of the answer that the player was last told of
    // Reads the definitions that came with an answer, if there are any.
    void ReadDefines(const Json& answer, std::optional<std::int32_t> partyID = {});

    // --- Saving

    Json GetUserSaveData(bool includeAll) const; // the account's part of every save
    // Tell the handlers of the account and of these parties how the last save ended.
    void SaveFinished(const Json& answer, std::span<QuellaneGameInstance* const> parties);
    void SaveFailed(std::span<QuellaneGameInstance* const> parties);
    // Save at once, by UserSaveHandler or, while GameSettings::UseNewSaveHandler is off, by the old path, which ignores
    // options that it doesn't know.
    void SaveAccount(SaveOptions);
    void SaveParty(QuellaneGameInstance&, SaveOptions, std::string_view reason); // the old path names the reason
    void SaveAccountAndParties(SaveOptions);
    // Saves by the old path: the account and these parties. Calls back with false when it can't.
    void ForceSave(Callback<void(bool success)> done, bool showErrorBox, std::span<QuellaneGameInstance* const> parties,
        bool showBlocker, std::string_view reason);
    // The periodic save of the old path. False: nothing was sent, and `done` isn't called.
    bool Save(Callback<void()> done, std::string_view reason);

    // --- News, newsletter, other devices

    bool SignedUpForNewsLetter() const { return signedUpForNewsLetter; }
    std::string NewsletterEmail() const { return newsletterEmail; }
    std::string NewsletterLinkCode() const { return newsletterLinkCode; }
    void SubmitNewsletterEmail(std::string_view email, engine::RequestResponse done);
    void UnsubscribeNewsletter(engine::RequestResponse done); // state is updated before done
    void SetLastChangelogSeen(std::int32_t id, engine::RequestResponse done = {});
    void SetLastNewsSeen(std::int32_t id, std::int32_t timestamp, Callback<void()> done = {});
    Callback<void()> UnseenChangeLog; // at login, when there is an unread entry
    void GetLinkCode(Callback<void(std::string_view code, std::int32_t secondsLeft)> done, bool createIfNotFound);
    std::int32_t LinkCodeTimeLeft() const; // -1 without a code
    void LinkAccount(std::string_view code); // saves nothing any more: the player must start the game again
    const Json& LinkedAccounts() const { return linkedAccounts; } // a list of dictionaries
    void ShowSupportPage(bool show);

    // --- For Game and the loading screen

    // The first callback comes when the account is read. With the second one it isn't read yet.
    void InitializeSession(Callback<void()> loaded, Callback<void()> initialized);
    void LoadUser();
    void ReloadUser(Callback<void()> loaded);
    void ReStartMobileSession(bool newInstance); // definitions and account anew, then Game::ClearAndReload
    void InitActive();
    void StartGame();
    void Update(float elapsed, bool paused);
    void Reset();
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);
    void SendLoginNotifications();
    Callback<void(std::string_view)> GotCompletedAdventures;

private:
    // Session: user_data.cpp
    void ReadInitializedData(const Json& answer);
    void UserDetailsAnswered(const Json& answer);
    void ReinitializeSession();
    void FetchDataAndResume();
    void ResumeFromFetchedData(const Json& answer);
    void SwitchSaved();

    // user_data_reading.cpp
    static void ReadFeatures(const Json& details);
    void ReadAccount(const Json& answer, const Json& details);
    void ReadNewsletter(const Json& details);
    void ReadTwitch(const Json& details);
    void ReadHandlers(const Json& details);
    void ReadParties(const Json& details);

    // user_data_saving.cpp
    bool MakeSaveCall(std::span<QuellaneGameInstance* const> parties, bool includeAll,
        Callback<void(bool success)> done, bool showBlocker, std::string_view reason);
    bool SaveAnswered(const Json& answer, std::span<QuellaneGameInstance* const> parties);

    // user_data_login.cpp
    bool ShowNewsletterAtLoad() const;
    void LinkCodeReceived(const Json& answer);

    const Ref<UserEventDispatcher> eventDispatcher;
    const Ref<UserHeroHandler> heroHandler;
    const Ref<UserLootHandler> lootHandler;
    const Ref<UserChestHandler> chestHandler;
    const Ref<UserBuffHandler> buffHandler;
    const Ref<UserStatHandler> statHandler;
    const Ref<UserSaleHandler> saleHandler;
    const Ref<UserSpecialEvents> specialEvents;
    const Ref<UserPromotionHandler> promotionHandler;
    const Ref<UserAchievementHandler> achievementHandler;
    const Ref<UserAnalyticsHandler> analyticsHandler;
    const Ref<UserPackageDealsHandler> packageDealsHandler;
    const Ref<UserResetUpgradeHandler> resetUpgradeHandler;
    const Ref<UserServerDataHandler> serverDataHandler;
    const Ref<UserResetCurrencyHandler> resetCurrencyHandler;
    const Ref<UserReferralHandler> referralHandler;
    const Ref<UserMarketingPromoHandler> marketingPromoHandler;
    const Ref<UserFamiliarHandler> familiarHandler;
    const Ref<UserTimeGateHandler> timeGateHandler;
    const Ref<UserExternalAchievementHandler> externalAchievementHandler;
    const Ref<UserDynamicDialogHandler> dynamicDialogHandler;
    const Ref<UserChallengeHandler> challengeHandler;
    const Ref<UserFeatHandler> featHandler;
    const Ref<UserPatronHandler> patronHandler;
    const Ref<UserABTestHandler> abTestHandler;
    const Ref<UserFlashSaleHandler> flashSaleHandler;
    const Ref<UserTikkorHandler> tikkorHandler;
    const Ref<UserClickSkinHandler> clickSkinHandler;
    const Ref<UserStreamHandler> streamHandler;
    const Ref<UserMusicHandler> musicHandler;
    const Ref<UserTrialsHandler> trialsHandler;
    const Ref<UserLegendaryHandler> legendaryHandler;
    const Ref<UserShopHandler> shopHandler;
    const Ref<UserRedistributeHandler> redistributeHandler;
    const Ref<UserSeasonsHandler> seasonsHandler;
    const Ref<UserTrackedChallengeHandler> trackedChallengeHandler;
    const Ref<UserSaveHandler> saveHandler;
    const Ref<UserCompletionHandler> completionHandler;
    const std::vector<UserDataHandler*> dataHandlers; // in the order of every phase
    bool handlersSetup = false;
    bool inited = false;
    bool loaded = false;

    std::int32_t redRubies = 0;
    std::int32_t redRubiesSpent = 0;
    bool isFirstPlaythrough = false;
    bool shouldShowToS = false;
    std::deque<std::string> resetFailSaveLog;
    std::uint32_t serverReferenceTime = 0; // at the next
    std::uint32_t serverReferenceTimeSet = 0;
    Dictionary<std::int32_t, Ref<UserInstanceData>> userGameInstances;
    Weak<engine::LoadingTextBox> switchingDialog;

    Callback<void()> loadCallback;
    Callback<void()> initializedCallback;
    std::int64_t instanceKey = 0; // of the running session, sent with every request for the account
    std::int64_t lastInstanceTimestamp = 0; // of the last key that was accepted
    std::int32_t reloadAttempts = 0; // how many reloads failed
    Json lastData;

    std::vector<std::pair<QuellaneGameInstance*, Json>> savedActions; // answers that came before InitActive
    Json::List userLoadActions;

    const Ref<engine::SimpleTimer> saveTimer;
    bool showSaveErrorBox = true;
    bool saveFailedMessageShown = false; // since the last save that succeeded

    bool signedUpForNewsLetter = false;
    std::int32_t timesNewsletterShown = 0;
    std::int32_t lastNewsletterDialogShownTime = 0; // in seconds played
    std::string newsletterEmail;
    std::string newsletterLinkCode;
    bool shouldShowRateUsDialog = false;
    std::string linkCode;
    std::int32_t linkCodeTimeLeft = 0; // at the time of the answer
    std::int64_t linkCodeSet = 0;
    Json linkedAccounts;
};

}
