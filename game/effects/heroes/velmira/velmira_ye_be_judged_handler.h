#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VelmiraYeBeJudgedHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad GetCurrentBuff() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
