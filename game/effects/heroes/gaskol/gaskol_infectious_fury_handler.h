#pragma once

#include "game/effects/heroes/gaskol/gaskol_tattoo_handler.h"

namespace game
{

// Acts on the monsters that he has hit, whenever they attack a hero.
class GaskolInfectiousFuryHandler : public GaskolTattooHandler
{
public:
    GaskolInfectiousFuryHandler() : GaskolTattooHandler("on_marked_monster_attacked_formation_effects"_sym) { }

protected:
    void AddEffect() override;

private:
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void AreaChanged() { marked.Clear(); }

    Set<Weak<Monster>> marked;
};

}
