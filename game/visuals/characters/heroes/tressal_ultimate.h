/*
 * Declares an attack that goes round from Next to Dart to Strike and back to Next, with fields
 * that keep the count and the frame and sound lists between rounds.
 */
#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Darts from monster to monster and strikes each. Her attack controller says whom.
class FormationCharacterAnimationTressalUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    std::int32_t Sequence(Symbol name, std::int32_t usual) const;
    Monster* Target() const; // or none
    void Next();
    void ChooseTarget();
    void Dart(Vector2 to, Callback<void()> then);
    void Strike();
    void Hit();
    void Damage();

    std::int32_t strikes = 0;
    // Read again at each start; the last entry also sets when the damage falls.
    std::vector<std::int32_t> hitFrames;
    std::vector<std::int32_t> sounds;
    std::size_t sound = 0;
};

}
