#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends an arc over the field that hurts all it passes, the more the stronger a boss has become.
class FormationCharacterAnimationThessopUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationThessopUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;

private:
    engine::CountWaiter figureAndArc;
};

// Waits until he has struck, then runs to the right and grows.
class ThessopArc : public Aftermath
{
public:
    ThessopArc(HeroAttackInstance&, FormationCharacter& from, Quad damage);
    Callback<void()> OnEnded;

protected:
    void Update(float elapsed) override;
    void Ended() override { OnEnded(); }

private:
    void Appear();

    FormationCharacter& from;
    const Quad damage;
    float wait = 0.45f; // seconds
    Vector2 start;
    float x = 0;
    std::vector<Weak<Monster>> ahead; // monsters that it hasn't reached
    std::vector<Ref<engine::Drawable>> nodes; // none in headless parties
};

}
