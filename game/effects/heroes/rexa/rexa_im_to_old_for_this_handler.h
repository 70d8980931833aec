#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class RexaImToOldForThisHandler : public ActiveEffectKeyHandler
{
public:
    static bool HasSpawnDelayReduction(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
