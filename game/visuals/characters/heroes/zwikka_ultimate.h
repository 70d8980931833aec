#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Feathers fall on a purple battlefield.
class FormationCharacterAnimationZwikkaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    bool IdlesWhenStopped() const override { return true; }
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;

private:
    void ShowVeil();
    void DropFeathers() const;

    Ref<engine::Drawable> veil; // none before the first
    engine::SimpleTween fade; // goes on after the run
};

}
