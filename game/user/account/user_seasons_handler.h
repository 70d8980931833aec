#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

enum class RewardQueryFlags {
    All = 0,
    Owned = 1,
    Unowned = 2,
    Repeatable = 4,
    NonRepeatable = 8,
    NormalTrack = 16,
    BonusTrack = 32,
    RequiresPass = 64,
    PassNotRequired = 128,
    AvailableForPurchase = 256,
    UnavailableForPurchase = 512
};

// The account's seasons: level, currencies, pass, rewards, quests and buffs. The server computes all numbers; here only
// the reasons that lock rewards and tiers end when they no longer hold.
//
// Its sources are split: user_seasons_handler.cpp (reading, values, notices), user_seasons_rewards.cpp, _quests and
// _bonus_tiers.
class UserSeasonsHandler : public UserDataHandler
{
public:
    explicit UserSeasonsHandler(UserData&);

    std::int32_t ActiveSeasonID = -1;
    std::int32_t LatestSeasonID = -1;
    std::int32_t PreviewSeasonID = -1;
    std::int32_t PostviewSeasonID = -1; // below 1 for none
    std::int32_t GetCurrentSeasonID() const; // active, else post-view, else preview
    bool IsSeasonActive() const { return ActiveSeasonID > 0; }
    bool IsSeasonsDialogAccessible() const;
    Event<void()> OnActiveSeasonEnded;

    // Values; -1 without data
    UserSeasonData* GetUserSeasonData(std::int32_t seasonID) const;
    UserSeasonData* GetUserDataForActiveSeason() const { return GetUserSeasonData(ActiveSeasonID); }
    std::int32_t GetSeasonLevel(std::int32_t seasonID) const;
    std::int32_t GetSeasonLevelXP(std::int32_t seasonID) const;
    std::int32_t GetSeasonLevelUpGoal(std::int32_t seasonID) const;
    std::int32_t GetSeasonCurrency(std::int32_t seasonID) const;
    std::int32_t GetSeasonBonusTokens(std::int32_t seasonID) const;
    double GetSeasonFavor(std::int32_t seasonID) const;
    std::int32_t GetActiveSeasonLevel() const { return GetSeasonLevel(ActiveSeasonID); }
    float GetSeasonLevelProgress(std::int32_t seasonID) const; // 0 without data
    bool HasSeasonPass(std::int32_t seasonID) const;
    ResetCurrencyDef* GetSeasonResetCurrencyDef(std::int32_t seasonID) const; // the season's favor, or none

    // Raise their events when the value changed.
    void SetLevel(std::int32_t seasonID, std::int32_t);
    void SetLevelXP(std::int32_t seasonID, std::int32_t);
    void SetCurrency(std::int32_t seasonID, std::int32_t);
    void SetBonusTokens(std::int32_t seasonID, std::int32_t);
    void SetLevelProgress(std::int32_t seasonID, float);
    void SetFavor(std::int32_t seasonID, double); // also for the same value
    void EnableSeasonPass(std::int32_t seasonID);

    // Rewards
    UserSeasonRewardData* GetUserSeasonRewardData(std::int32_t rewardID) const;
    UserSeasonRewardTierData* GetUserSeasonRewardTierData(std::int32_t tierDefID) const;
    bool HasPurchasedReward(std::int32_t rewardID) const;
    std::vector<UserSeasonRewardData*> GetRewards(std::int32_t seasonID, RewardQueryFlags) const;
    std::int32_t CountRewards(std::int32_t seasonID, RewardQueryFlags) const;
    bool AnyReward(std::int32_t seasonID, RewardQueryFlags) const;
    UserSeasonRewardData* GetRandomCoolReward(std::int32_t seasonID, std::int32_t amongFirst, RewardQueryFlags) const;
    bool IsEveryRewardClaimed(std::int32_t seasonID, std::int32_t tier, bool checkSeasonPassRewards) const;
    UserSeasonRewardTierData* GetFirstLockedTierForSeason(std::int32_t seasonID) const;
    std::int32_t GetHighestLevelBonusRewardToShow(std::int32_t seasonID) const;
    void ReadLockedRewardTiers(const Json& reasonsByTier); // keys of texts; without any a tier opens
    // Removes the reason "the tier is locked" from the rewards of those tiers that are open.
    void RemoveTierLockedReasonFromRewardsInUnlockedTiers(std::span<const std::int32_t> tierDefIDs);
    void TierUnlocked(const UserSeasonRewardTierData&); // opens its rewards

    // The server grants what was bought, and a box shows its error.
    void PurchaseReward(std::int32_t rewardID, Callback<void(bool success)> done);
    void PurchaseRewards(std::span<const std::int32_t> rewardIDs, Callback<void(bool success)> done);
    // `done` gets null when it failed.
    void RedeemBonusTokens(
        std::int32_t seasonID, std::int32_t count, Callback<void(const std::vector<std::int32_t>* rewardIDs)> done);

    // Quests
    void ReplaceDaily(std::int32_t slotID); // ask CanReplaceDailySlot first
    ChallengeSet* GetChallengeSetForSeason(std::int32_t seasonID) const;
    ChallengeSet* GetChallengeSetForActiveSeason() const { return GetChallengeSetForSeason(ActiveSeasonID); }
    std::int32_t GetTimeToDailyRefresh(std::int32_t seasonID) const;
    std::int32_t GetTimeToNextChallengeWeek(std::int32_t seasonID) const; // -1: no more
    double GetSecondsSinceChallengeCompleted() const;
    // Percentage of favor and experience points
    std::optional<std::pair<std::int32_t, std::int32_t>> GetQuestRewardsForSeasonQuests(
        std::int32_t seasonID, SeasonChallengeType) const;

    void LoadSeasonDetails(Callback<void()> done, bool byPlayer = true);
    void SeasonOpened(); // by the player, which ends the notice that it is new
    void OpenSeasonPassInShop(std::string_view source);
    void UnlockAndApplySeasonBuff(std::int32_t buffID);

    // From the server
    std::int32_t SeasonPassPremiumItemID = 0;
    std::int32_t SeasonPassPlusPremiumItemID = 0;
    std::int32_t SeasonRewardsTierPremiumItemID = 0;
    std::int32_t SeasonXPGraphicID = 0;
    std::int32_t SeasonBonusTokenGraphicID = 0;
    std::int32_t SeasonPassGraphicID = 0;
    std::int32_t SeasonPassAdOwnedGraphicID = 0;
    std::int32_t BoostXPIncrease = 0;
    std::int32_t BoostFavorPercentIncrease = 0;
    std::int32_t SeasonPassPlusXPIncrease = 0;
    static constexpr std::int32_t DailyQuestsIconGraphicID = 21226;
    static constexpr std::int32_t MilestoneQuestsIconGraphicID = 21236;

    void ReadData(const Json& details) override;
    void Setup() override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;
    void InstanceActivated(QuellaneGameInstance&) override;
    void InstanceDeactivated(QuellaneGameInstance&) override;

private:
    template <class Value, class Event>
    void SetValue(std::int32_t seasonID, Value UserSeasonData::* field, Value to, Event fire);
    void EnsureUserData();
    void ReadSeason(const Json& entry);
    void CheckSeasonEnd();
    void GameStarted(ActiveCampaignData&);
    void ShowButton(const UIController&, bool shown); // on consoles an entry of the menu
    bool ShowNotice(const UIController&, bool UserSeasonData::* seen, Symbol textKey, std::string_view english);
    static void HideNotice(const UIController&);

    void ReadRewards(const Json& reasonsByReward, const Json& warningsByReward);
    void OpenReachedLevels(std::int32_t seasonID, std::int32_t level);
    bool TakePurchase(const Json& answer, const Json& result); // false: refused
    void RewardPurchased(std::int32_t rewardID);
    void OpenRewardsOfBoughtTier(const SeasonRewardDef& bought);
    void OpenTiers(std::int32_t seasonID);
    void ExtendBonusTiers(std::int32_t seasonID);
    void AddBonusTier(const SeasonRewardTierDef& source, std::int32_t tier);

    void StartQuestCheck();
    void CheckQuests();
    void ReloadQuests();
    void ChallengeCompleted(ChallengeDef&);
    std::int32_t TimeUntilQuestsReload() const;

    Dictionary<std::int32_t, Ref<UserSeasonData>> seasons;
    Dictionary<std::int32_t, Ref<UserSeasonRewardTierData>> tiers; // by the definition's id
    Dictionary<std::int32_t, Ref<UserSeasonRewardData>> rewards;
    Ref<SeasonBuffHandler> buffs;
    std::int32_t openedSeasonID = 0; // the last one that the player opened in this run
    Set<std::int32_t> noticedSeasons; // each save repeats what was shown in this run
    engine::SimpleTimer seasonEndTimer;
    engine::SimpleTimer questTimer; // looks for new quests, or waits to load them
    bool questsWillReload = false;
};

}
