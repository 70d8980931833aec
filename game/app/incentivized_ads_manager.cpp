/*
 * Offers no ads: a request to watch one calls back immediately.
 */
#include "game/app/incentivized_ads_manager.h"

namespace game
{

bool IncentivizedAdsManager::AdAvailable() const
{
    return false;
}

void IncentivizedAdsManager::WatchAvailableVideo(Callback<void()> done, std::string_view)
{
    done();
}

}
