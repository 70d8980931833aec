#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Orzenna flies while monsters attack the formation, and is stronger then. She takes off and lands between her attacks.
class OrzennaTakeFlightHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackersChanged();
    void Change();

    bool shouldFly = false;
    bool flying = false;
    Ref<Effect> buff;
};

}
