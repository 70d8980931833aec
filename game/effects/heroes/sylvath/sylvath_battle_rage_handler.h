#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class SylvathBattleRageHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
};

}
