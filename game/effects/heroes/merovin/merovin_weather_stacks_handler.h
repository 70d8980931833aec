#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MerovinWeatherStacksHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    // In any party
    static Event<void(ActiveCampaignData&)>& OnWeatherStacksChanged()
    {
        static Event<void(ActiveCampaignData&)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
