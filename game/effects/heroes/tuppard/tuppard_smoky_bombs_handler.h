#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Each of his direct hits leaves smoke on the ground, which gives effects to the monsters in it.
class TuppardSmokyBombsHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void Hit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage, HitType);

    std::vector<Ref<EffectDef>> smoke;
};

}
