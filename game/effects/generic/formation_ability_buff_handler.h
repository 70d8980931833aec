#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Base of those who strengthen what one upgrade's formation ability does to some heroes.
class FormationAbilityBuffHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override; // abilities that are active already are named by the heir, with AbilityActivated
    void RemoveEffect() override;
    void AbilityActivated(ActiveCampaignData&, Effect&);
    void AddAbilitiesOfFormation(); // those that reach any hero already
    void StrengthChanged(); // what the next one gives
    virtual Quad Strengthen(Hero& on, Quad amount) const = 0;

    std::int32_t upgradeID = 0;

private:
    void AbilityDeactivated(ActiveCampaignData&, Effect&);
    Quad Calculate(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;

    Set<Weak<Effect>> strengthened;
};

}
