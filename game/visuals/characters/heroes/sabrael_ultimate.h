#pragma once

#include "base/subscriptions.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// While a beam of light stands over him, the party's damage grows every second. Each attack on a hero takes some of the
// stacks, and the last one ends it.
class FormationCharacterAnimationSabraelUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    class Beam;

    Ref<Effect> MakeBuff() const;
    void BeginBuff();
    void HeroAttacked();
    void EndBuff();
    void Close();
    float SecondsOf(std::int32_t sequence) const;

    double seconds = 0;
    double partLeft = 0; // of the stacks, after an attack
    engine::SimpleTimer duration; // runs with the buff
    Ref<Effect> buff;
    base::Subscriptions listen;
    Ref<Beam> beam; // none in headless parties
};

}
