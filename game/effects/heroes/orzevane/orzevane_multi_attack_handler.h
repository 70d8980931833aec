#pragma once

#include "base/subscriptions.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// An attack of the hero goes on to other monsters as long as each part of it kills one, with less damage each time.
class OrzevaneMultiAttackHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void PartFinished(HeroAttackInstance&);
    void AttackEnded(HeroAttackInstance&);
    void Forget();

    Weak<HeroAttackInstance> extended;
    base::Subscriptions untilItEnds;
    std::int32_t kills = 0; // at the end of its last part
};

}
