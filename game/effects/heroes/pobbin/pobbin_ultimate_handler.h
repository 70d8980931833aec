#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

class PobbinTitle;

// Pobbin's ultimate lights fireworks; the last of them strengthen him for a while.
class PobbinUltimateHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void Strengthen(AttackSource&);
    void Weaken();
    void EndAtOnce(); // with its title

    Ref<Effect> buff;
    Ref<PobbinTitle> title; // none in headless parties
    engine::SimpleTimer timer;
};

}
