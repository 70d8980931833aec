#pragma once

#include "base/singleton.h"
#include "engine/network/server_requests_base.h"
#include "game/app/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The account.
class UserData : public base::Object, public base::Singleton<UserData>
{
public:
    UserABTestHandler& ABTestHandler();
    UserAchievementHandler& AchievementHandler();
    UserAnalyticsHandler& AnalyticsHandler();
    UserBuffHandler& BuffHandler();
    UserChallengeHandler& ChallengeHandler();
    UserChestHandler& ChestHandler();
    UserClickSkinHandler& ClickSkinHandler();
    UserCompletionHandler& CompletionHandler();
    UserDynamicDialogHandler& DynamicDialogHandler();
    UserExternalAchievementHandler& ExternalAchievementHandler();
    UserFamiliarHandler& FamiliarHandler();
    UserFeatHandler& FeatHandler();
    UserFlashSaleHandler& FlashSaleHandler();
    UserHeroHandler& HeroHandler();
    UserLegendaryHandler& LegendaryHandler();
    UserLootHandler& LootHandler();
    UserMarketingPromoHandler& MarketingPromoHandler();
    UserMusicHandler& MusicHandler();
    UserPackageDealsHandler& PackageDealsHandler();
    UserPatronHandler& PatronHandler();
    UserPromotionHandler& PromotionHandler();
    UserRedistributeHandler& RedistributeHandler();
    UserReferralHandler& ReferralHandler();
    UserResetCurrencyHandler& ResetCurrencyHandler();
    UserResetUpgradeHandler& ResetUpgradeHandler();
    UserSaleHandler& SaleHandler();
    UserSaveHandler& SaveHandler();
    UserSeasonsHandler& SeasonsHandler();
    UserServerDataHandler& ServerDataHandler();
    UserShopHandler& ShopHandler();
    UserStatHandler& StatHandler();
    UserStreamHandler& StreamHandler();
    UserTikkorHandler& TikkorHandler();
    UserTimeGateHandler& TimeGateHandler();
    UserTrackedChallengeHandler& TrackedChallengeHandler();
    UserTrialsHandler& TrialsHandler();
    UserSpecialEvents& SpecialEvents();
    UserEventDispatcher& EventDispatcher();
    bool Inited() const; // handlers are active, play runs
    bool Loaded() const; // details have been read
    bool IsDirty = false; // set it when the account has something to save
    bool PreventSave = false; // old save path
    std::int32_t RedRubies() const; // the gems
    void SetRedRubies(std::int32_t); // raises RedRubiesChanged on a change
    std::int32_t RedRubiesSpent() const;
    void SetRedRubiesSpent(std::int32_t to);
    // server's Unix seconds now,.
    std::uint32_t ServerReferenceTime() const;
    void SetServerReferenceTime(std::uint32_t to);
    std::uint32_t LastServerReferenceTimeSet() const; // local seconds of the last reading
    std::string UserID;
    bool IsNewGame = false;
    bool IsFirstPlaythrough() const; // never reset
    bool FirstDay() const;
    bool ShouldShowToS() const;
    // Every party by id; entries stay.
    const Dictionary<std::int32_t, Ref<UserInstanceData>>& UserGameInstances() const;
    UserInstanceData* GetInstanceData(std::int32_t partyID) const;
    UserInstanceData* GetInstanceData(const QuellaneGameInstance&) const;
    // Party entry of an answer; none without "game_instance_id".
    UserInstanceData* SetInstanceData(const Json& details);
    std::int32_t ActiveUserGameInstance = 0; // foreground party's id
    std::vector<UserInstanceData*> PriorityInstance; // simulated first
    std::int32_t NextInstanceUnlockCampaign = 0; // 0 for none
    std::int64_t LastUserDataReadSeconds = 0;
    void SwitchActiveGameInstance(UserInstanceData& to); // saves all, then reloads
    void HideSwitchingDialog();
    // Applies "actions"; waits until Inited. Call it after each answer that grants something.
    void ReadActions(QuellaneGameInstance* party, const Json& answer, Symbol only = {});
    void ReadAction(QuellaneGameInstance* party, const Json& action);
    void ReadOnLoadActions(Symbol only = {});
    // Definitions that came along; none is fine.
    void ReadDefines(const Json& answer, std::optional<std::int32_t> partyID = {});
    // Old path. No parties: the account alone. Calls back with false when it can't.
    void ForceSave(Callback<void(bool success)> done, bool showErrorBox, std::span<QuellaneGameInstance* const> parties,
        bool showBlocker, std::string_view reason);
    // Old path.
    void ForceSaveAllInstances(
        Callback<void(bool success)> done = {}, bool showErrorBox = false, bool showBlocker = false);
    // Old path, periodic; false: nothing sent, done isn't called.
    bool Save(Callback<void()> done, std::string_view reason);
    Json GetUserSaveData(bool includeAll) const; // for the save handler
    const std::vector<InventoryItemData>& GetInventoryItems() const; // built anew by each call
    Set<Symbol> CompletedProtipTutorialStates; // saved; set IsDirty after a change
    Dictionary<Symbol, std::vector<std::int32_t>> HighValueRewardTypes; // -1 means all
    Json TwitchDetails; // nothing: not linked
    ChestLootList TwitchRewards;
    Json ShopSpotlightData;
    Json CorruptedGemGraphicData; // nothing when missing
    std::vector<std::int32_t> DLCCreditedOnLoad;
    std::int32_t NumAutoCreditCouponsAvailable = 0;
    std::int32_t UserLoadTimeSinceLastSave = 0; // seconds
    float SecondsUntilAlphaChests = 0;
    bool DebugHeroHealth = false;
    bool DebugBlockedSlots = false;
    std::int32_t DebugFamiliarsLevel = 0;
    std::int32_t DebugResetFailLevel = 0;
    void AddResetFailSaveLog(std::string_view line);
    bool SignedUpForNewsLetter() const;
    std::string NewsletterEmail() const;
    std::string NewsletterLinkCode() const;
    void SubmitNewsletterEmail(std::string_view email, engine::RequestResponse done);
    void UnsubscribeNewsletter(engine::RequestResponse done); // state is updated before done
    void SetLastChangelogSeen(std::int32_t id, engine::RequestResponse done = {});
    void SetLastNewsSeen(std::int32_t id, std::int32_t timestamp, Callback<void()> done = {});
    std::int32_t LastNewsSeen = 0;
    Callback<void()> UnseenChangeLog; // at login, when there is an unread entry
    void GetLinkCode(Callback<void(std::string_view code, std::int32_t secondsLeft)> done, bool createIfNotFound);
    std::int32_t LinkCodeTimeLeft() const;
    void LinkAccount(std::string_view code);
    void AdWatched();
    void ShowSupportPage(bool show);
    void InitializeSession(Callback<void()> loaded, Callback<void()> initialized);
    void LoadUser();
    void ReloadUser(Callback<void()> loaded);
    void ReStartMobileSession(bool newInstance);
    void ReadUserData(const Json& answer);
    void InitActive();
    void StartGame();
    void Update(float elapsed, bool paused);
    void Reset();
    void InstanceActivated(QuellaneGameInstance&);
    void InstanceDeactivated(QuellaneGameInstance&);
    void SendLoginNotifications();
    Callback<void(std::string_view)> GotCompletedAdventures;
};

}
