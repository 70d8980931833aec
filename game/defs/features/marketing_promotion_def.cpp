/*
 * Reads a marketing promotion, turns its remaining seconds into an end date, and finds the
 * referral programme that it announces. The programme is not stored but looked up by id among the
 * user's referral definitions on each call, so it can turn up after the promotion has been read.
 */
#include "game/defs/features/marketing_promotion_def.h"

#include "engine/core/util/utils_time.h"
#include "game/defs/features/referral_reward_def.h"
#include "game/defs/field_reader.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_referral_handler.h"

namespace game
{

void MarketingPromotionDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("promo_id"_sym, ID);
    read("name"_sym, Name);
    // The record counts from now, so the seconds are fixed to a moment here: 3600 means an hour
    // after reading.
    if (record.Has("seconds_left"_sym))
        EndDate = base::Date::FromSeconds(engine::Utils::NowTimeUnix() + SafeRead::Int(record, "seconds_left"_sym));
    read("details"_sym, Details);
    // Passing the current value as the fallback keeps it if the details name no programme.
    ReferralId = SafeRead::NullableInt(Details, "referral_reward_id"_sym, ReferralId);
}

double MarketingPromotionDef::GetTimeUntilEnd() const
{
    return double(EndDate.ToSeconds() - engine::Utils::NowTimeUnix());
}

ReferralRewardDef* MarketingPromotionDef::GetReferralRewardDef() const
{
    if (!ReferralId)
        return nullptr;
    const auto& programmes = UserData::Instance().ReferralHandler().RewardDefines();
    // The first programme with the id is taken; an id that isn't among them gives null.
    const auto found = std::ranges::find(programmes, *ReferralId, &ReferralRewardDef::ID);
    return found == programmes.end() ? nullptr : found->Get();
}

}
