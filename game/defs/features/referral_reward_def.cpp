/*
 * Reads a referral programme: its end, its steps of requirements and rewards, its notification and
 * its limit of referrals. The steps arrive as three parallel lists and are joined by index into
 * Rewards.
 */
#include "game/defs/features/referral_reward_def.h"

#include "base/log.h"
#include "engine/core/util/utils_time.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/field_reader.h"

namespace game
{

void ReferralRewardDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    // Emptied before anything else, so a record whose lists are missing or don't match leaves no
    // old steps behind.
    Rewards.clear();
    read("id"_sym, ID);
    // The time left is turned into a fixed moment, so GetTimeLeft can count down from it later.
    if (record.Has("expiry_in_seconds"_sym))
        EndTime
            = base::Date::FromSeconds(engine::Utils::NowTimeUnix() + SafeRead::Int(record, "expiry_in_seconds"_sym));
    // The steps need all three lists; if one is missing, none are read and the rest of the record
    // still is.
    if (record.Has("reward_requirements"_sym) && record.Has("reward_descriptions"_sym) && record.Has("rewards"_sym)) {
        const auto requirements = SafeRead::ListListObj(record, "reward_requirements"_sym);
        const auto descriptions = SafeRead::ListString(record, "reward_descriptions"_sym);
        const auto rewards = SafeRead::ListListObj(record, "rewards"_sym);
        // The lists must be equally long, as one index runs through them: 3 requirements with 2
        // descriptions is an error. The return also ends the reading, so the notification and the
        // limit keep their values.
        if (requirements.size() != descriptions.size() || rewards.size() != descriptions.size()) {
            base::Log::Error("Referral reward not set up properly.");
            return;
        }
        // Each may be null.
        const auto listOf = [](const Json& value) { return value.AsList() ? *value.AsList() : Json::List(); };
        // Step i takes entry i of each list, and a null entry becomes an empty list.
        for (std::size_t i = 0; i < rewards.size(); ++i)
            Rewards.push_back({.Requirements = listOf(*requirements[i]),
                .Rewards = listOf(*rewards[i]),
                .Description = descriptions[i]});
    }
    if (record.Has("notification_data"_sym)) {
        Notification = New<StackDisplayNotificationDef>(StackDisplayNotificationType::Event, -1, -1, "");
        Notification->ReadData(record["notification_data"_sym]);
    }
    // The current limit is the fallback, so it stays if the properties don't give one.
    MaxReferrals = SafeRead::Int(record["properties"_sym], "max_referrals"_sym, MaxReferrals);
}

double ReferralRewardDef::GetTimeLeft() const
{
    // In seconds, and negative once the end has passed.
    return double(EndTime.ToSeconds() - engine::Utils::NowTimeUnix());
}

}
