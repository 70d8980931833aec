#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Leaps on a monster and strikes all targets several times, until that monster is dead. With an upgrade he leaps on to
// the next one, and strikes that kill are free. Nobody can hurt him meanwhile.
class FormationCharacterAnimationGaskolBaseMelee : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    bool IsHungry() const;
    void ChooseTargets();
    void AnnounceStrike();
    void Leap();
    void LeapBack();
    void Strike();
    void Hit();
    void Struck();

    std::int32_t strikesLeft = 0;
    bool usesOtherHand = false; // in turn
    bool hasKilled = false; // with this strike
    Weak<Hero> hero;
    std::optional<std::uint32_t> pause; // of his base attacks
};

}
