#pragma once

#include "engine/display/forward.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class RuskelValdrunOfFessaliHandler;

// Strikes while he calls spirits, who go on without him.
class FormationCharacterAnimationRuskelUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void DoDamage(TargetList&) override;
    void Deactivate(bool finished) override;

private:
    Weak<Aftermath> spirits; // of the last run
};

// The spirits roam the battlefield and burst one after the other. Until the last has gone Ruskel's blessings are
// stronger.
class RuskelSpirits : public Aftermath
{
public:
    RuskelSpirits(HeroAttackInstance&, Quad damage);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    struct Spirit {
        Vector2 place;
        Vector2 velocity;
        Ref<engine::Drawable> node; // none in headless parties
    };

    void StrengthenBlessings();
    Ref<engine::Drawable> MakeNode(Vector2);
    void Roam(Spirit&, float elapsed) const;
    void Burst(const Spirit&);

    Weak<RuskelValdrunOfFessaliHandler> blessings; // handler whose blessings last longer now, or none
    const Quad damage;
    const Rect field;
    std::vector<Spirit> spirits; // in the order of their bursts
    float untilBurst;
};

}
