#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When a monster attacks a hero whom she heals, her next attacks get a buff.
class GelvannaEvenTemperHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&);
    void HeroAttackStarted(ActiveCampaignData&, Hero&);

    Ref<EffectDef> buffDef; // or none
    Ref<Effect> buff; // while she has it
    std::int32_t attacksLeft = 0; // how many attacks still get it
};

}
