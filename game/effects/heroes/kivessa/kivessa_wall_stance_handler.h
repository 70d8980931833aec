#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An attack on her gives her a buff, which lasts until nobody has attacked her for a while.
class KivessaWallStanceHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void HeroAttacked(ActiveCampaignData&, Hero&);

    Ref<Effect> buff;
    engine::SimpleTimer calm;
};

}
