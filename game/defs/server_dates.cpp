#include "game/defs/server_dates.h"

#include "engine/core/util/utils_time.h"
#include "game/app/game_settings.h"

namespace game
{

base::Date ServerDates::LocalNow()
{
    return engine::Utils::GetDateTimeFromEpochTime(engine::Utils::NowTimeUnix());
}

std::int64_t ServerDates::SecondsAhead(std::string_view serverNow)
{
    return LocalNow().ToSeconds() - engine::Utils::ServerDateStringToDateTime(serverNow).ToSeconds();
}

std::string ServerDates::ForDisplay(const base::Date& local)
{
    const bool english = GameSettings::Instance().Language() == GameLanguage::English;
    return local.Format(english ? "MMM d, yyyy h:mm tt" : "yyyy-MM-dd HH:mm");
}

}
