#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Without ki points his attacks make him wait less for his ultimate, most of all those on bosses.
class PazzuPerfectSelfHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void AttackLanded(HeroAttackInstance&, MonsterTarget&);
    void Hurry(const HeroAttackInstance&, Symbol seconds) const;
    void PointsChanged();
};

}
