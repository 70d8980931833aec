#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Sends the hero's panther off to the right. It is over when both have finished.
class FormationCharacterAnimationTselvanythSpawn : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster*) override;

private:
    void Played();
    void SendPanther();
    void CheckFinished();

    bool played = false;
    bool sent = false;
    bool dashing = false;
};

}
