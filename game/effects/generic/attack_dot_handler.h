#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A monster that the hero hits goes on losing a part of the hit's damage for some time.
class AttackDOTHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&, Quad damage);

    Ref<EffectDef> wound;
};

}
