/*
 * Holds one marketing promotion at a time, replaced by each action that brings one and dropped by
 * Update once its time has run out; one with a ReferralId also shows a notification until then.
 */
#include "game/user/features/user_marketing_promo_handler.h"

#include "game/defs/features/marketing_promotion_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_referral_handler.h"

namespace game
{

void UserMarketingPromoHandler::ReadAction(const Json& action)
{
    const auto promotion = New<MarketingPromotionDef>();
    promotion->ReadData(action["promo"_sym]);
    promotions = {promotion};
    if (!promotion->ReferralId)
        return;
    UserReferralHandler& referrals = ParentUser().ReferralHandler();
    promotion->OnFinish = Bind<&UserReferralHandler::HideNotificationForPromo>(&referrals);
    referrals.ShowNotificationForPromo(*promotion);
}

void UserMarketingPromoHandler::Update(float, bool)
{
    if (promotions.empty() || promotions.front()->GetTimeUntilEnd() >= 0)
        return;
    // Kept alive past the clearing; the list is empty before OnFinish runs.
    const Ref<MarketingPromotionDef> ended = promotions.front();
    promotions.clear();
    ended->OnFinish(*ended);
}

}
