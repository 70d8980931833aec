#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Monsters that he strikes take more critical hits.
class GorrickBleedCritHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
public:
    static Quad GetDebuffAmount(Hero* hero) { return AmountOf(GetHandler<GorrickBleedCritHandler>(hero)); }

protected:
    static Quad AmountOf(const GorrickBleedCritHandler*); // 0 for none
};

}
