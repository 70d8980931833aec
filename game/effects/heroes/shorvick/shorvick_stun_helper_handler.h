#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Snow falls on monsters as long as an attack of the hero has stunned them.
class ShorvickStunHelperHandler : public BaseActiveEffectKeyHandler
{
public:
    ShorvickStunHelperHandler();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Snow;

    void MonsterStunnedChanged(ActiveCampaignData&, Monster&, IEffectSource*, MonsterStunState);
    void StopSnow(ActiveCampaignData&, Monster&);

    OverlayDef overlay;
    Dictionary<Weak<Monster>, Ref<Snow>> snows;
};

}
