#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Dashes through the first target and far beyond, and strikes all near the way when she passes them.
class FormationCharacterAnimationDoritheUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;
    std::int32_t GetSpecialUltimateSequence() const override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    struct Passed {
        float Distance; // from where she begins
        Ref<TargetInfo> Info;
    };

    void Dash();
    void GoHome();
    void LookBack();

    Ref<MonsterTarget> aim; // or none
    std::vector<Passed> ahead; // the farthest first; empty on the way home
    bool dashes = false;
    bool poses = false; // another pose, if her figure has it
};

}
