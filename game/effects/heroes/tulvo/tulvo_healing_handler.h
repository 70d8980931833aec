#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When monsters begin to attack the formation Tulvo heals everybody, and then rests. Who is benched doesn't rest.
class TulvoHealingHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;

protected:
    void AddEffect() override;

private:
    void AttackersChanged(std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged);
    void HeroMoved(ActiveCampaignData&, Hero&);
    void Rest(float seconds);
    void ShowSeconds(std::int32_t) const;

    engine::SimpleTimer cooldown;
};

}
