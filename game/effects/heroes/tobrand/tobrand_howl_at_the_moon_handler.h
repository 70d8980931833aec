#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TobrandHowlAtTheMoonHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetCurrentMoonPhase(Hero*);
    static float GetTimeTillNextMoonPhase(Hero*); // seconds
    // In any party. Keys have an amount for each phase, under the phase's name.
    static Event<void(ActiveCampaignData&, Symbol phase)>& MoonPhaseChanged()
    {
        static Event<void(ActiveCampaignData&, Symbol)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
