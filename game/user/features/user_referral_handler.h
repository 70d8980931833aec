#pragma once

#include "engine/network/server_requests_base.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"
#include "game/user/forward.h"

namespace game
{

// Programmes that reward players for bringing friends, and the friends whom the player has invited or was invited by.
class UserReferralHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Ref<Referral>>& Referrals() const { return referrals; }
    const std::vector<Ref<ReferralRewardDef>>& RewardDefines() const { return programmes; } // those that run
    void GetReferralStatus(Callback<void(const std::vector<Ref<Referral>>&)> done);
    void SendReferral(
        std::int32_t rewardID, std::string_view email, Callback<void(bool nobodyAdded)> done, std::string_view name);
    void ClaimReferralRewards(std::int32_t referralID, std::int32_t rewardIndex, engine::RequestResponse done);
    void ShowReferralDialog(ReferralRewardDef&);
    void ShowNotificationForPromo(MarketingPromotionDef&);
    void HideNotificationForPromo(MarketingPromotionDef&);

    void ReadData(const Json& details) override;
    void Update(float elapsed, bool paused) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    bool ReadActiveReferrals(const Json&); // true when nobody was added
    ReferralRewardDef* FindProgramme(std::int32_t id) const;
    void ShowNotice(ReferralRewardDef&);
    void HideNotice(std::int32_t programmeID);

    std::vector<Ref<Referral>> referrals;
    std::vector<Ref<ReferralRewardDef>> programmes;
    OfferNotices notices; // one at most
    std::int32_t shownProgramme = -1; // by the last notice
};

}
