#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Base of the ultimates that dash through the first target and far beyond, and strike all near the way in passing.
class FormationCharacterAnimationDashThrough : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override; // in each step of the dash, to whom it has passed
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

    Vector2 WayToTarget() const; // from the figure; to the right without a target
    float Dash(Vector2 end, float speed, Callback<void()> arrived = {}); // gives the seconds
    void EndDash(); // before the figure jumps home

private:
    struct Passed {
        float Distance; // from where the dash begins
        Ref<TargetInfo> Info;
    };

    Ref<MonsterTarget> aim; // or none
    std::vector<Passed> ahead; // the farthest first
    bool dashes = false;
};

}
