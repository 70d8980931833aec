#pragma once

#include "game/names.h"
#include "game/visuals/characters/heroes/semparra_summons.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// Calls a shield guardian.
class FormationCharacterAnimationSemparraUltimateShieldGuardian : public FormationCharacterAnimationSemparraSummons
{
public:
    using FormationCharacterAnimationSemparraSummons::FormationCharacterAnimationSemparraSummons;
    void Start(const AttackRun&) override;
};

// Walks in behind the formation, fires its bolts one after the other and walks out again.
class ShieldGuardian : public SemparraSummon
{
public:
    explicit ShieldGuardian(const Call&);
    void Go() override;

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    using Step = void (ShieldGuardian::*)();
    void WalkTo(Vector2, float speed, Step then);
    void GetReady() { isReady = true; }
    void Aim(MonsterTargetSource&);
    void Leave();

    const Vector2 entrance;
    const float walkSpeed; // a second
    const float walkBackSpeed; // a second
    std::int32_t boltsLeft;
    bool isReady = false; // stands there and has no bolt on its way
    LineMovement walk;
};

}
