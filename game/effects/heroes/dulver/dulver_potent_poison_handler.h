#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Tells the account of each monster that he poisons.
class DulverPotentPoisonHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void Poisoned(EffectCollectionHandler&);
};

}
