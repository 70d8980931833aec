/*
 * Reads a message sent within a trials campaign and words its age in the largest fitting unit,
 * days, hours or minutes.
 */
#include "game/defs/campaigns/trials_sending_stone_def.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

void TrialsSendingStoneDef::ReadData(const Json& record)
{
    SecondsAgo = SafeRead::Int(record, "seconds_ago"_sym);
    PlayerIndex = SafeRead::Int(record, "from_player"_sym);
    Message = SafeRead::GetString(record, "message"_sym);
}

std::string TrialsSendingStoneDef::TimeAgo() const
{
    const auto text = [](std::int64_t count, Symbol unit, std::string_view english) {
        return base::Concat(count, Text(unit, english));
    };
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // SecondsAgo was true at ReadTime, so the time since then is added: 3500 seconds, read 200
    // seconds ago, make 3700, shown as 1h.
    const std::int64_t age = std::int64_t(engine::Utils::NowTime()) - Campaign->Handler->ReadTime + SecondsAgo;
    if (age >= day)
        return text(age / day, "day_word_abbreviated"_sym, "d");
    if (age >= hour)
        return text(age / hour, "hour_word_abbreviated"_sym, "h");
    // Anything under two minutes shows as 1, since 30 / 60 would give 0.
    return text(std::max<std::int64_t>(1, age / minute), "minute_word_abbreviated"_sym, "m");
}

}
