/*
 * Drops queued monsters from a living carrier, which plays its attack when a burst starts and
 * holds bursts back while stunned. Each one falls to a random lane a little to the left, growing
 * and without health bar or dust until it lands. When the carrier is killed for good, the spawner
 * leaves the area and declines what is still queued.
 */
#include "game/battle/monsters/t_rex_monster_spawner.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"

namespace game
{

TRexMonsterSpawner::TRexMonsterSpawner(Monster& source, const Json& data)
    : BurstMonsterSpawner(data, SafeRead::Float(data, "spawn_time"_sym, 0.5f)),
      source(&source)
{
    source.SetZOffset("trexspawner"_sym, -100);
    source.OnKilled.Add(Bind<&TRexMonsterSpawner::SourceKilled>(this));
}

void TRexMonsterSpawner::SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate)
{
    // A kill that does not deactivate the carrier leaves it in place, and it goes on dropping
    // monsters.
    if (!shouldDeactivate)
        return;
    source = nullptr;
    area->RemoveMonsterSpawner(*this);
    DeclineQueued();
}

bool TRexMonsterSpawner::CarrierIsBusy(const Monster& carrier) const
{
    return carrier.Stunned();
}

void TRexMonsterSpawner::BurstStarts(Monster& carrier)
{
    carrier.SetAnimation("attack"_sym);
}

void TRexMonsterSpawner::Drop(Monster& carrier, const MonsterSpawnInfo& info)
{
    const Vector2 from = carrier.Position() + Vector2{offsetX, 0};
    Monster* const monster = ActivateMonster(info, from);
    if (!monster)
        return;
    // Lands 70 to 120 to the left: from x 500 a random value of 0.5 gives 405.
    const Vector2 ground = {std::trunc(from.x - (engine::Utils::RandomFloat() * 50 + 70)), RandomLane()};
    monster->SetSpawnY(ground.y);
    monster->WalkTo(ground, Bind(monster, [](Monster& landed) { landed.DoneTransitioning(); }), 500, "idle"_sym);
    GrowFrom(*monster, 0.5f);
    monster->SetHealthBarInvisible("spawning"_sym, true);
    monster->ShowDust(false);
    // The weak reference is needed because the monster may be gone before its fall ends.
    Fall(*monster, (ground - from).Length(), Bind(this, [landed = Weak<Monster>(monster)] {
        if (!landed)
            return;
        landed->SetHealthBarInvisible("spawning"_sym, false);
        landed->ShowDust(true);
    }));
    AddMonster(*monster, info);
}

}
