#pragma once

#include "game/effects/heroes/gaskol/gaskol_tattoo_handler.h"

namespace game
{

// Acts on the monsters that his base attack hits.
class GaskolBloodFuryTattooHandler : public GaskolTattooHandler
{
public:
    GaskolBloodFuryTattooHandler() : GaskolTattooHandler("on_hit_effects"_sym) { }

protected:
    void AddEffect() override;

private:
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
};

}
