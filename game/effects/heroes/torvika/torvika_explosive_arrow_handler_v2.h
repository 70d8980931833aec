#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TorvikaExplosiveArrowHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    static inline std::int32_t TorvikaHeroID = 0; // who has it
    std::int32_t LargestNumEnemiesHit() const; // by one arrow
    // In any party
    static Event<void(ActiveCampaignData&)>& OnLargestNumEnemiesHitChanged()
    {
        static Event<void(ActiveCampaignData&)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
