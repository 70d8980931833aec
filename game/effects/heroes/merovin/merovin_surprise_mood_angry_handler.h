#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

class MerovinSurpriseMoodAngryHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);
    bool IsAngryActive() const;
    Color AttackTint() const; // of his missiles while he is angry
};

}
