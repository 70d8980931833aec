#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/monsters/specials/monster_override_attack_handler.h"
#include "game/names.h"

namespace game
{

// Vanishes, stabs a hero from behind, and is back. Only its figure moves.
class MonsterOverrideAttackBackstab : public MonsterOverrideAttackHandler
{
public:
    bool DoOverrideAttack(const Json& details) override;
    void Cancel() override { ResetMonsterGraphic(); }

private:
    void ChargeComplete(bool finished);
    void DoDamage();
    void AttackDone(bool finished);
    void ResetMonsterGraphic();

    float startScale = 1;
    Vector2 startPos;
    Vector2 targetPos;
    engine::ManagedAnimationCallbackSet plays;
};

}
