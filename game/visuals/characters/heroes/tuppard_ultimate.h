#pragma once

#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"

namespace game
{

class FormationCharacterAnimationTuppardUltimate : public FormationCharacterAnimation
{
public:
    using FormationCharacterAnimation::FormationCharacterAnimation;
    void Start(const AttackRun&) override;
    static Event<void(std::int32_t partyID)>& UltimateStarted();
    static Event<void(std::int32_t partyID)>& UltimateEnded();
};

}
