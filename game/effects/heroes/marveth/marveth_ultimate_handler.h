#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While his ultimate lasts the hero has another figure and another effect on him. Then he plays the ultimate backwards.
class MarvethUltimateHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void Cancel(); // ends the effect at once, for the next ultimate

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ShowForm();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);

    bool returns = true; // with its animation
};

}
