#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// Nothing in the game makes one yet.
class IncentivizedAdsManager : public base::Object, public base::Singleton<IncentivizedAdsManager>
{
public:
    bool AdAvailable() const; // never
    void WatchAvailableVideo(Callback<void()> done, std::string_view type); // calls back at once
};

}
