/*
 * Three attacks that bring new monsters into the battle. The golem and projectile attacks supply
 * an overrides object that picks the number of targets and the points to aim at; their
 * ActivateRanged later summons a monster at the target of the projectile. The melee attack summons
 * directly, slides the newcomer's graphic in and plays an animation on the source. It reports done
 * when both its timer and that animation have ended, in whichever order.
 */
#include "game/battle/monsters/specials/monster_special_attack_summons.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

namespace
{

using engine::Utils::RandomFloat;

// Adds nothing to Target but its type, by which ActivateRanged tells a golem's landing point from
// other targets.
class SpawnGolemTarget : public Target
{
public:
    using Target::Target;
};

class GolemOverrides : public MonsterSpecialHandlerOverrides
{
public:
    using MonsterSpecialHandlerOverrides::MonsterSpecialHandlerOverrides;
    std::optional<std::int32_t> GetOverrideNumTargets() const override
    {
        // While a golem is active there is no override, neither here nor in GetOverrideNextTarget;
        // otherwise exactly one target is asked for.
        return HasGolem() ? std::nullopt : std::optional(1);
    }
    Ref<Target> GetOverrideNextTarget() const override
    {
        if (HasGolem())
            return nullptr;
        // A random value of 0.5 gives a point 320 to the left and 40 further along y.
        return New<SpawnGolemTarget>(monster.Position() + Vector2{-320, -20 + 120 * RandomFloat()});
    }

private:
    bool HasGolem() const
    {
        return controller.GetArea().IsMonsterWithIDActive(MonsterSpecialAttackGolemSpawn::GolemMonsterId);
    }
};

class ProjectileSpawnOverrides : public MonsterSpecialHandlerOverrides
{
public:
    using MonsterSpecialHandlerOverrides::MonsterSpecialHandlerOverrides;
    std::optional<std::int32_t> GetOverrideNumTargets() const override
    {
        // A maximum below the minimum counts as the minimum: 2 and 4 ask for GetRandom(2, 5), 3
        // and 1 for GetRandom(3, 4).
        return engine::Utils::GetRandom(minSpawn, std::max(minSpawn, maxSpawn) + 1);
    }
    Ref<Target> GetOverrideNextTarget() const override
    {
        // The random part is added to the fixed offset, so the points spread from there in the
        // direction of the range's sign.
        return New<Target>(
            monster.Position() + offset + Vector2{RandomFloat() * randomOffset.x, RandomFloat() * randomOffset.y});
    }
    void GetDetails(const Json& data) override
    {
        const auto number = [&](Symbol key) { return float(SafeRead::Int(data, key)); };
        offset = {number("target_offset_x"_sym), number("target_offset_y"_sym)};
        randomOffset = {number("random_offset_range_x"_sym), number("random_offset_range_y"_sym)};
        minSpawn = SafeRead::Count(data, "min_spawn"_sym, 1);
        maxSpawn = SafeRead::Count(data, "max_spawn"_sym, 1);
    }

private:
    Vector2 offset;
    Vector2 randomOffset;
    std::int32_t minSpawn = 1;
    std::int32_t maxSpawn = 1;
};

// The tween belongs to nobody: the monster slides on when its summoner dies.
void SlideIn(Monster& added, float from, float seconds)
{
    added.SetHealthBarInvisible("spawning"_sym, true);
    // Set at once, so the monster doesn't show at its final place before the first tween step. The
    // graphic moves, not the monster's position.
    added.UpdateMonsterGraphicOffset({from, 0});
    const Weak<Monster> monster = &added; // it may die meanwhile, and be lent again
    const auto slide = New<engine::SimpleTween>(Bind(&added,
                                                    [monster](float x) {
                                                        if (monster)
                                                            monster->UpdateMonsterGraphicOffset({x, 0});
                                                    }),
        engine::SimpleTween::QuadEaseOut, from, 0, seconds);
    slide->OnFinish = Bind(&added, [monster] {
        if (monster)
            monster->SetHealthBarInvisible("spawning"_sym, false);
    });
}

// Summons a monster where the projectile has landed, as a child of the thrower.
void SummonAt(Monster& thrower, std::int32_t monsterID, Vector2 place)
{
    Monster* const added = Summon(thrower, MonsterForThisLevel(thrower.Controller(), monsterID), place);
    if (!added)
        return;
    // Without a generator the monster still joins, but isn't chained to the thrower.
    if (MonsterGenerator* const generator = thrower.GetMonsterGenerator())
        generator->AddChainedMonster(thrower, *added);
    added->DoneTransitioning();
}

}

// --- Golem

Ref<MonsterSpecialHandlerOverrides> MonsterSpecialAttackGolemSpawn::GetOverrides(
    Monster& monster, OstvarsGameController& party) const
{
    return New<GolemOverrides>(party, monster);
}

bool MonsterSpecialAttackGolemSpawn::ActivateRanged(const Json&, Projectile& projectile)
{
    // A projectile with another kind of target, or one whose thrower is gone, summons nothing, but
    // the attack still ends below.
    if (const auto* const place = dynamic_cast<const SpawnGolemTarget*>(projectile.GetTarget()); place && source)
        SummonAt(*source, GolemMonsterId, place->Position() + Vector2{0, 60});
    CallOnDone();
    return true;
}

// --- Melee

bool MonsterSpecialAttackMeleeSummon::ActivateMelee(const Json& details)
{
    const std::vector<std::int32_t> ids = SafeRead::ListInt(details, "spawn_ids"_sym);
    // Counts active monsters with any of the listed IDs together. With a limit of 2, one present
    // allows another and two end the attack. The test for an empty list also protects the random
    // choice below.
    const auto there = std::ranges::count_if(controller->GetArea().ActiveMonsters(),
        [&](const Monster* monster) { return std::ranges::find(ids, monster->Def().ID) != ids.end(); });
    if (ids.empty() || there >= SafeRead::Int(details, "spawn_limit"_sym, 1)) {
        CallOnDone();
        return true;
    }
    // Without coordinates in the details the newcomer appears where the source stands.
    const Vector2 place
        = {SafeRead::Float(details, "spawn_x"_sym, source->X()), SafeRead::Float(details, "spawn_y"_sym, source->Y())};
    Monster* const added
        = Summon(*source, MonsterForThisLevel(*controller, engine::Utils::GetRandomElement(ids)), place);
    // After a successful summon, CallOnDone is left to the callbacks set up in Spit.
    if (added)
        Spit(*added, details);
    else
        CallOnDone();
    return true;
}

void MonsterSpecialAttackMeleeSummon::Spit(Monster& added, const Json& details)
{
    if (MonsterGenerator* const generator = source->GetMonsterGenerator())
        generator->AddChainedMonster(*source, added);
    const float seconds = SafeRead::Float(details, "spit_time"_sym, 1);
    SlideIn(added, SafeRead::Float(details, "spit_offset_x"_sym, 1500), seconds);
    // The timer and the animation end independently, and the later one reports. If the animation
    // ends first, CompletedAnimation sees the timer active and leaves the report to SpitFinished;
    // if the timer ends first, spits is still true and the roles are swapped.
    spitTimer.Start(seconds, Bind<&MonsterSpecialAttackMeleeSummon::SpitFinished>(this));

    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted.Add(Bind<&MonsterSpecialAttackMeleeSummon::CompletedAnimation>(this));
    graphic.SetSequence(2);
    graphic.gotoAndPlay(0);
    // Locked after the sequence has been chosen and started; SpitFinished or StopSpitting unlocks
    // it, whichever comes first.
    source->LockAnimation(true);
    spits = true;
    added.DoneTransitioning();
}

void MonsterSpecialAttackMeleeSummon::CompletedAnimation()
{
    // Comes before the idle animation because it lifts the lock.
    StopSpitting();
    if (source)
        source->SetAnimation("idle"_sym);
    if (!spitTimer.Active())
        CallOnDone();
}

void MonsterSpecialAttackMeleeSummon::StopSpitting()
{
    spits = false;
    if (!source)
        return;
    // Has to name the same binding that Spit added, or the callback would stay on the graphic for
    // later animations.
    source->MonsterGraphic().AnimationCompleted.Remove(
        Bind<&MonsterSpecialAttackMeleeSummon::CompletedAnimation>(this));
    source->LockAnimation(false);
}

void MonsterSpecialAttackMeleeSummon::SpitFinished()
{
    if (source)
        source->LockAnimation(false);
    if (!spits)
        CallOnDone();
}

void MonsterSpecialAttackMeleeSummon::Cancel()
{
    // With the timer stopped and the callback removed, neither end can report any more. The
    // summoned monster stays and slides on.
    spitTimer.Stop();
    StopSpitting();
}

// --- Projectiles

Ref<MonsterSpecialHandlerOverrides> MonsterSpecialAttackProjectileSpawn::GetOverrides(
    Monster& monster, OstvarsGameController& party) const
{
    return New<ProjectileSpawnOverrides>(party, monster);
}

bool MonsterSpecialAttackProjectileSpawn::ActivateRanged(const Json& details, Projectile& projectile)
{
    const std::vector<std::int32_t> ids = SafeRead::ListInt(details, "monster_ids"_sym);
    // The list is tested before an element is drawn from it. The monster appears exactly at the
    // target point, without the golem's shift of 60.
    if (const Target* const place = projectile.GetTarget(); place && source && !ids.empty())
        SummonAt(*source, engine::Utils::GetRandomElement(ids), place->Position());
    CallOnDone();
    return true;
}

}
