#pragma once

#include "engine/core/count_waiter.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

// Dasku grows. At the end, however that comes, he gets the effect that stands in the attack's data.
class FormationCharacterAnimationDaskuUltimate : public FormationCharacterAnimation
{
public:
    explicit FormationCharacterAnimationDaskuUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;
    bool IsAttack() const override { return true; }

protected:
    void Deactivate(bool finished) override;

private:
    void GiveEffect(Hero&, EffectDef&);

    engine::CountWaiter running; // the figure and its growth
    Ref<EffectDef> given; // by this run; or none
};

}
