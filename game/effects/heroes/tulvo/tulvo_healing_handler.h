#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Tulvo heals everybody when monsters begin to attack the formation. The cooldown stands still while he is benched.
class TulvoHealingHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override { ShowSeconds(0); }

private:
    void AttackersChanged(std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged);
    void HeroMoved(ActiveCampaignData&, Hero&);
    void ShowSeconds(std::int32_t) const;

    engine::SimpleTimer cooldown;
};

}
