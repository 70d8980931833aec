#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Stuns whom the hero hits for as many seconds as the key's amount.
class AttackStunHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackLanded(HeroAttackInstance&, MonsterTarget&);
};

}
