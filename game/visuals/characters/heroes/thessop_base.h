#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class FormationCharacterAnimationThessopBase : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    // Besides the usual keys "projectile+2": so many seconds after the first damage.
    void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {}) override;
    using FormationCharacterAnimationAttack::AddFrameEvent;

    Callbacks<void()> OnProjectileDamage; // once
};

}
