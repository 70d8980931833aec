#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Throws something at the ground, out of which a golem rises. While there is a golem, it hits heroes as usual.
class MonsterSpecialAttackGolemSpawn : public MonsterSpecialAttackHandler
{
public:
    static constexpr std::int32_t GolemMonsterId = 466;

    bool ActivateRanged(const Json& details, Projectile&) override;
    Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const override;
};

// Spits out another monster with each melee hit, up to a limit.
class MonsterSpecialAttackMeleeSummon : public MonsterSpecialAttackHandler
{
public:
    bool ActivateMelee(const Json& details) override;
    void Cancel() override;

private:
    void Spit(Monster&, const Json& details);
    void SpitFinished();
    void CompletedAnimation();
    void StopSpitting();

    bool spits = false; // the monster's picture shows the summoning
    engine::SimpleTimer spitTimer; // until the new monster is in its place
};

// Throws several projectiles at the ground; where each lands a monster appears.
class MonsterSpecialAttackProjectileSpawn : public MonsterSpecialAttackHandler
{
public:
    bool ActivateRanged(const Json& details, Projectile&) override;
    Ref<MonsterSpecialHandlerOverrides> GetOverrides(Monster&, OstvarsGameController&) const override;
};

}
