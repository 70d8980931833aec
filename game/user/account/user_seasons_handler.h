#pragma once

#include "game/defs/forward.h"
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

class UserSeasonsHandler : public UserDataHandler
{
public:
    std::int32_t ActiveSeasonID = 0;
    std::int32_t LatestSeasonID = 0;
    std::int32_t PreviewSeasonID = 0;
    std::int32_t PostviewSeasonID = 0; // below 1 for none
    std::int32_t GetCurrentSeasonID() const; // active, else post-view, else preview
    bool IsSeasonActive() const;
    bool IsSeasonsDialogAccessible() const;
    Event<void()> OnActiveSeasonEnded;
    UserSeasonData* GetUserSeasonData(std::int32_t seasonID) const;
    UserSeasonData* GetUserDataForActiveSeason() const;
    std::int32_t GetSeasonLevel(std::int32_t seasonID) const;
    std::int32_t GetSeasonLevelXP(std::int32_t seasonID) const;
    std::int32_t GetSeasonLevelUpGoal(std::int32_t seasonID) const;
    std::int32_t GetSeasonCurrency(std::int32_t seasonID) const;
    std::int32_t GetSeasonBonusTokens(std::int32_t seasonID) const;
    double GetSeasonFavor(std::int32_t seasonID) const;
    std::int32_t GetActiveSeasonLevel() const;
    float GetSeasonLevelProgress(std::int32_t seasonID) const;
    bool HasSeasonPass(std::int32_t seasonID) const;
    ResetCurrencyDef* GetSeasonResetCurrencyDef(std::int32_t seasonID) const;
    void SetLevel(std::int32_t seasonID, std::int32_t);
    void SetLevelXP(std::int32_t seasonID, std::int32_t);
    void SetCurrency(std::int32_t seasonID, std::int32_t);
    void SetBonusTokens(std::int32_t seasonID, std::int32_t);
    void SetLevelProgress(std::int32_t seasonID, float);
    void SetFavor(std::int32_t seasonID, double);
    void EnableSeasonPass(std::int32_t seasonID); // raise their events
    UserSeasonRewardData* GetUserSeasonRewardData(std::int32_t rewardID) const;
    UserSeasonRewardTierData* GetUserSeasonRewardTierData(std::int32_t tierDefID) const;
    bool HasPurchasedReward(std::int32_t rewardID) const;
    std::vector<UserSeasonRewardData*> GetRewards(std::int32_t seasonID, RewardQueryFlags) const;
    std::int32_t CountRewards(std::int32_t seasonID, RewardQueryFlags) const;
    bool AnyReward(std::int32_t seasonID, RewardQueryFlags);
    UserSeasonRewardData* GetRandomCoolReward(std::int32_t seasonID, std::int32_t amongFirst, RewardQueryFlags) const;
    bool IsEveryRewardClaimed(std::int32_t seasonID, std::int32_t tier, bool checkSeasonPassRewards) const;
    UserSeasonRewardTierData* GetFirstLockedTierForSeason(std::int32_t seasonID) const;
    std::int32_t GetHighestLevelBonusRewardToShow(std::int32_t seasonID) const;
    void PurchaseReward(std::int32_t rewardID, Callback<void(bool success)> done);
    // Grants the loot, shows the error.
    void PurchaseRewards(std::span<const std::int32_t> rewardIDs, Callback<void(bool success)> done);
    // None when it failed.
    void RedeemBonusTokens(
        std::int32_t seasonID, std::int32_t count, Callback<void(const std::vector<std::int32_t>* rewardIDs)> done);
    void ReplaceDaily(std::int32_t slotID, Callback<void()> done); // ask CanReplaceDailySlot first
    void LoadSeasonDetails(Callback<void()> done);
    ChallengeSet* GetChallengeSetForSeason(std::int32_t seasonID) const;
    ChallengeSet* GetChallengeSetForActiveSeason() const;
    std::int32_t GetTimeToDailyRefresh(std::int32_t seasonID) const;
    std::int32_t GetTimeToNextChallengeWeek(std::int32_t seasonID) const; // -1: no more
    double GetSecondsSinceChallengeCompleted() const;
    // Favour percent, XP.
    std::optional<std::pair<std::int32_t, std::int32_t>> GetQuestRewardsForSeasonQuests(
        std::int32_t seasonID, SeasonChallengeType) const;
    void OpenSeasonPassInShop(std::string_view source);
    void UnlockAndApplySeasonBuff(std::int32_t buffID);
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
};

}
