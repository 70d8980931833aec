/*
 * Converts dates written by the server to the player's clock. SetServerNow() stores how far the
 * two clocks are apart, and ToLocal() adds that difference to later dates, so dates converted
 * before the first call are not shifted.
 */
#include "game/defs/server_dates.h"

#include "base/singleton.h"
#include "engine/core/util/utils_time.h"
#include "game/app/game_settings.h"

namespace game
{

namespace
{

struct Difference : base::Object, base::Singleton<Difference> {
    std::int64_t SecondsAhead = 0; // of the player's clock
};

}

base::Date ServerDates::LocalNow()
{
    return engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix());
}

void ServerDates::SetServerNow(std::string_view date)
{
    if (const base::Date now = engine::Utils::ServerDateStringToDateTime(date);
        now != base::Date()) // ignores invalid dates
        Difference::Instance().SecondsAhead = LocalNow().ToSeconds() - now.ToSeconds();
}

base::Date ServerDates::ToLocal(std::string_view serverDate)
{
    // Looks for the stored difference without relying on it being there; none counts as 0.
    const Difference* const known = Difference::Existing();
    return engine::Utils::ServerDateStringToDateTime(serverDate) + (known ? known->SecondsAhead : 0);
}

std::string ServerDates::ForDisplay(const base::Date& local)
{
    const bool english = GameSettings::Instance().Language() == GameLanguage::English;
    return local.Format(english ? "MMM d, yyyy h:mm tt" : "yyyy-MM-dd HH:mm");
}

}
