#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// The demon zapper turns on the party: again and again a beam strikes one of its heroes.
class ZapperOverloadHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override { timer.Stop(); }

private:
    void AreaChanged() { choseLastEffect = false; }
    void FireBeam();
    Vector2 Origin() const;
    void Strike(Target&, Projectile&);
    EffectDef* ChooseEffect();

    float damageMod = 0;
    float every = 0; // seconds
    AttackDef* attack = nullptr; // gives the beam its looks
    std::vector<Ref<EffectDef>> effects;
    bool choseLastEffect = false; // in this area
    engine::SimpleTimer timer;
};

}
