#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class NumberOverlay;

// The more positional abilities reach him, the stronger he is. Their number shows on his slot.
class ZolgrathDrawnToPowerHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectKeyHandler* Buff() const; // or none
    void SetStacks(std::int32_t) const;
    void CountAbilities();
    void AbilitiesChanged(ActiveCampaignData&, Hero&);
    void HeroMoved(ActiveCampaignData&, Hero&);
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void ShowNumber();

    Ref<NumberOverlay> number; // once it shows
};

}
