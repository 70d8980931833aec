#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class RexaImToOldForThisHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool HasSpawnDelayReduction(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
