#pragma once

#include "engine/network/server_requests_base.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserReferralHandler : public UserDataHandler
{
public:
    const std::vector<Ref<Referral>>& Referrals() const;
    const std::vector<Ref<ReferralRewardDef>>& RewardDefines() const;
    void GetReferralStatus(Callback<void(const std::vector<Ref<Referral>>&)> done);
    void SendReferral(
        std::int32_t rewardID, std::string_view email, Callback<void(bool nobodyAdded)> done, std::string_view name);
    void ClaimReferralRewards(std::int32_t referralID, std::int32_t rewardIndex, engine::RequestResponse done);
    void ShowReferralDialog(ReferralRewardDef&);
    void ShowNotificationForPromo(MarketingPromotionDef&);
    void HideNotificationForPromo(MarketingPromotionDef&);
};

class RedistributeDef : public base::Object
{
public:
    std::int32_t ID = 0;
    std::int32_t HeroID = 0;
    bool LegendaryOnly = false;
    ChestLootList Losing; // feats taken back
    ChestLootList Rewards;
    std::int64_t TimeLeft() const; // seconds, may be negative
    const ChestLootList& GetBreakdown(std::string_view lootKey) const; // what a reward's Key() is made of
};

}
