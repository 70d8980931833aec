#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The hero has another base attack while a monster is close.
class TobrandAttackControllerHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Look();
    bool IsMonsterClose() const;

    Ref<EffectDef> otherAttack;
    Ref<Effect> swapped; // while one is close
    engine::SimpleTimer timer;
};

}
