#pragma once

#include "game/battle/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Base of handlers that strengthen the effect of one upgrade's formation ability on some heroes.
class FormationAbilityBuffHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override; // the subclass must pass abilities that are active already to AbilityActivated
    void RemoveEffect() override;
    void AbilityActivated(ActiveCampaignData&, Effect&);
    void AddAbilitiesOfFormation(); // passes all abilities that reach a hero of the formation
    void StrengthChanged(); // call it when Strengthen would give another result
    virtual Quad Strengthen(Hero& on, Quad amount) const = 0;

    std::int32_t upgradeID = 0;

private:
    void AbilityDeactivated(ActiveCampaignData&, Effect&);
    Quad Calculate(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const;

    Set<Weak<Effect>> strengthened;
};

}
