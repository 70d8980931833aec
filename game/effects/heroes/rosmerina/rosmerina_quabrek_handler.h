#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class NumberOverlay;

// The more abilities of others reach the hero, the more damage she deals: they are the stacks of another key of the
// effect. Her slot shows their number.
class RosmerinaQuabrekHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void AbilitiesChanged(ActiveCampaignData&, Hero&);
    void SlotChanged(ActiveCampaignData&, Hero&);
    void CountAbilities();
    void ShowCount();

    EffectKeyHandler* damage = nullptr; // none without that key, which must have stacks
    Ref<NumberOverlay> number;
};

}
