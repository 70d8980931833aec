#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class InvincibleBoss;

// A dragon that helps the party: it bites monsters near it, and breathes fire at the boss once that has attacked often
// enough.
class DragonAlly : public engine::Drawable
{
public:
    explicit DragonAlly(const Json&);

    void Init(OstvarsGameController&, InvincibleBoss&);
    void Outit();
    void Sleep(); // for good: it slides off the screen

private:
    void Update(float elapsed);
    void Attack(std::int32_t sequence, std::int32_t frame, Callback<void()> atFrame);
    bool HasPrey() const;
    bool IsPrey(const Monster&) const;
    void Bite();
    void BreatheFire();
    void Idle();

    AnimationSequencesDef sequences;
    AttackDef* const chompAttack; // or none
    AttackDef* const fireAttack; // or none
    Json chompData; // of their animations
    Json fireData;
    const Ref<FireBreathSimple> fireBreath;
    float attackCooldown = 0;
    bool attacking = false;
    bool sleeping = false;
    engine::SimpleTimer attackTimer; // until the frame of the hit
    engine::SimpleTween slideOffTween;
    OstvarsGameController* controller = nullptr;
    InvincibleBoss* boss = nullptr; // of the same rule
};

}
