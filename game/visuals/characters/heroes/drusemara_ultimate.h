#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/defs/forward.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class Nightfall;

// Night falls, she drives all monsters back, leaps before the formation, transforms, pins them, and strikes them all.
class FormationCharacterAnimationDrusemaraUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    std::int32_t Number(Symbol name, std::int32_t usual) const; // of the attack's data
    void DriveBack(float line);
    void Play(std::int32_t fromFrame);
    void Transform();
    void Pin();
    void Strike();
    void Give(Symbol effects, IEffectOwner& to);

    Ref<Nightfall> night; // none in headless parties
    engine::SimpleTimer transformed; // goes on after the run
    base::Subscriptions untilStrike;
    std::int32_t lastFrame = -1;
    Set<Weak<Monster>> pinned;
};

}
