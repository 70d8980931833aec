#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/generic/hero_cooldown_handler.h"
#include "game/names.h"

namespace game
{

// At intervals the heroes on its effect's slots get temporary health, each of them only after a while again. Each key
// has one of its own.
class TemporaryHPWithCooldownHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void UpdateCooldown();
    void ShieldAll();
    void Shield(FormationSlot&, Hero&);
    double FactorFor(Hero&) const;

    EffectKey* key = nullptr; // its owner
    Hero* source = nullptr;
    float cooldown = 0; // seconds
    HeroCooldownHandler cooldowns{true};
    engine::SimpleTimer timer;
};

}
