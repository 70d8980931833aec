#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The companion attacks whenever her hero does.
class TselvanythStalkingHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackStarted();
};

}
