#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Ends attacks that last a minute: something has gone wrong with their animation, and the hero would never strike
// again. The formation owns it.
class FormationStuckHeroAttackHandler : public base::Object
{
public:
    explicit FormationStuckHeroAttackHandler(ActiveCampaignData&);
    void Update(float elapsed);

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    static void Finish(HeroAttackInstance&);

    Dictionary<Weak<HeroAttackInstance>, float> secondsByAttack;
};

}
