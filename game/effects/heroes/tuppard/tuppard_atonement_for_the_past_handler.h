#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TuppardAtonementForThePastHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetAtonementPoints(Hero*); // may be negative; 0 without the ability
    // In any party
    static Event<void(ActiveCampaignData&, std::int32_t points)>& AtonementPointsChanged()
    {
        static Event<void(ActiveCampaignData&, std::int32_t)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
