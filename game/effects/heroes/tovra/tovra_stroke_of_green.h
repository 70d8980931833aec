#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TovraStrokeOfGreen : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetCurrentAOEDamage(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
