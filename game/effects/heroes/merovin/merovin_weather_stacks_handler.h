#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/defs/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Counts how often the weather has changed to each kind. What a new area brings counts only the first time that the
// party comes so far. The party's statistics keep the stacks.
class MerovinWeatherStacksHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    static std::string GetDescription(Hero*); // empty without the ability
    void CatchUp(const OfflineSpan&) override;
    // Raised for all parties.
    static Event<void(ActiveCampaignData&)>& OnWeatherStacksChanged()
    {
        static Event<void(ActiveCampaignData&)> event;
        return event;
    }

protected:
    void AddEffect() override;

private:
    void WeatherChanged(ActiveCampaignData&, WeatherType, WeatherChangeSource);
    void Count(WeatherType, WeatherChangeSource, std::int32_t area);
    void SetHighestArea(std::int32_t);
    void UpdateTotal();

    WeatherType last{};
};

}
