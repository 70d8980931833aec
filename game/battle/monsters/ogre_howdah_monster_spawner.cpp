/*
 * Drops monsters from a carrier, which is the first monster to spawn with the ID monsterID while
 * the spawner is active. The MonsterSpawned event fills source and the carrier's death empties it,
 * so a later spawn can take its place. The overrides give the base class the carrier, the pause
 * between bursts and the drop itself.
 */
#include "game/battle/monsters/ogre_howdah_monster_spawner.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

OgreHowdahMonsterSpawner::OgreHowdahMonsterSpawner(std::int32_t monsterID, const Json& data)
    : BurstMonsterSpawner(data, 0.5f),
      monsterID(monsterID)
{
}

void OgreHowdahMonsterSpawner::ActivateInternal()
{
    BurstMonsterSpawner::ActivateInternal();
    listen(gameController->ActiveCampaign().EventDispatcher().MonsterSpawned,
        Bind<&OgreHowdahMonsterSpawner::AreaMonsterSpawned>(this));
}

void OgreHowdahMonsterSpawner::DeactivateInternal()
{
    BurstMonsterSpawner::DeactivateInternal();
    listen.Clear();
}

void OgreHowdahMonsterSpawner::AreaMonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // While there is a carrier, others of its kind are passed over.
    if (source || monster.Def().ID != monsterID)
        return;
    source = &monster;
    monster.OnKilled.Add(Bind<&OgreHowdahMonsterSpawner::SourceKilled>(this));
}

void OgreHowdahMonsterSpawner::SourceKilled(Monster&, const LastHitInfo&, bool shouldDeactivate)
{
    // A kill that doesn't deactivate the monster leaves it as the carrier.
    if (shouldDeactivate)
        source = nullptr;
}

bool OgreHowdahMonsterSpawner::CarrierIsBusy(const Monster& carrier) const
{
    return carrier.IsPowerBoosting();
}

void OgreHowdahMonsterSpawner::BurstStarts(Monster&)
{
    // Between 2.5 and 4.5: a roll of 0.5 gives 3.5.
    pause = 2.5f + 2 * engine::Utils::RandomFloat();
}

void OgreHowdahMonsterSpawner::Drop(Monster& carrier, const MonsterSpawnInfo& info)
{
    const Vector2 from = carrier.Position() + Vector2{offsetX, 0};
    Monster* const monster = ActivateMonster(info, from);
    // No monster could be activated, so nothing is added for this info.
    if (!monster)
        return;
    const float lane = RandomLane();
    monster->SetSpawnY(lane);
    // From 140 to the left up to 50 to the right. With both rolls at 0.5 and a start at (400,
    // 200), the width is -45, the top (377, 45) and the landing x 355.
    const float width = engine::Utils::RandomFloat() * 190 - 140;
    const Vector2 top = {std::trunc(from.x + width / 2), std::trunc(from.y - 120 - 70 * engine::Utils::RandomFloat())};
    const Vector2 ground = {std::trunc(from.x + width), lane};
    const auto land = [](Monster& landed) {
        landed.SetZOffset("ogrespawner"_sym, 0);
        landed.DoneTransitioning();
    };
    // The second leg, started when the first reaches the top; land then ends the transition.
    const auto fall
        = [ground, land](Monster& turning) { turning.WalkTo(ground, Bind(&turning, land), 600, "idle"_sym); };
    monster->WalkTo(top, Bind(monster, fall), 500, "idle"_sym);
    // Stays in force for the whole flight, until land sets it back to 0.
    monster->SetZOffset("ogrespawner"_sym, lane);
    GrowFrom(*monster, 0.7f);
    Fall(*monster, (top - from).Length());
    AddMonster(*monster, info);
}

}
