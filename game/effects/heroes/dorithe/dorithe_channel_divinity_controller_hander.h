#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Each attack brings one of the effect's keys for a while, and another one if it hit a monster that has effects of
// heroes.
class DoritheChannelDivinityControllerHander : public BaseActiveEffectKeyHandler
{
public:
    static float GetBuffTimeRemaining(Hero*); // whole seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Hit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    bool IsDebuff(const EffectKey&) const;
    void AttackEnded(ActiveCampaignData&, Hero&);
    void Give(Symbol index, engine::SimpleTimer&);
    void Take(Symbol index);

    engine::SimpleTimer usualTimer, debuffTimer;
    bool hitDebuffed = false; // since that buff was given last
};

}
