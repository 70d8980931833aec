#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TeshkaZombieBodyguardsHandler : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetUnsharedDamagePercent(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
