#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The first heal of each of her attacks also shields those whom it was meant for.
class GelvannaHealingWordHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void HealApplied(ActiveCampaignData&, Hero& healer, double amount, double counted, Hero& healed);

    Set<Weak<Hero>> unshielded; // heroes whom this attack may still shield
};

}
