#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// The more monsters an attack of the hero stuns, the stronger is his next one, and the sooner it comes. Each key has
// one of its own.
class StunDoesCooldownAndBuffHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    void AttackEnded(HeroAttackInstance&);
    void ApplyToHero(std::string_view effectString);

    EffectKey* key = nullptr; // its owner
    Hero* hero = nullptr;
};

}
