// One monster at a time, from the right edge: the next comes when the last is dead.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/monsters/standard_monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT void MonsterGenerator::Setup(OstvarsGameController&) { }
UNBUILT void MonsterGenerator::SetAreaLevel(AreaLevel&) { }
// Activating spawns at once if the area is empty. Deactivate and Pause do nothing, so they do not
// hold back a later CheckForNewSpawns.
UNBUILT void MonsterGenerator::Activate()
{
    CheckForNewSpawns();
}
UNBUILT void MonsterGenerator::Deactivate() { }
UNBUILT void MonsterGenerator::Pause() { }
UNBUILT void MonsterGenerator::Resume() { }
UNBUILT void MonsterGenerator::AddSpawner(MonsterSpawner&) { }
UNBUILT void MonsterGenerator::Clear() { }
UNBUILT std::int32_t MonsterGenerator::CountWaitingByMonsterId(std::int32_t) const
{
    return 0;
}
UNBUILT float StandardMonsterGenerator::MonsterSpawnStaggerDelay() const
{
    return 0;
}
UNBUILT void MonsterGenerator::CheckForNewSpawns()
{
    // The party is the one QuellaneGameInstance::Init stored in the account, so no spawn check may
    // run before that.
    OstvarsGameController& controller = *UnbuiltAccount::Instance().Party->Controller();
    Area& area = controller.GetArea();
    AreaLevel& level = *area.GetAreaLevel();
    // Makes repeated calls harmless: while a monster is active, a further check changes nothing.
    if (!area.ActiveMonsters().empty())
        return;
    const bool boss = level.IsBossArea();
    // The cast is unchecked, so this body may run only on a StandardMonsterGenerator.
    auto& standard = static_cast<StandardMonsterGenerator&>(*this);
    // Set when the boss is spawned, not when it dies; a spawn in an ordinary area turns it back to
    // false.
    standard.LastBossKilledFlag = boss;
    const AreaDef& def = level.GetAreaDef();
    // A boss area takes the first entry of the first boss group, any other area its first monster.
    // The list that is used must not be empty, since front() does not check.
    area.SpawnMonster(level.CreateMonsterDef(boss ? def.Bosses.front().front() : def.Monsters.front(), {}, boss));
}

UNBUILT StandardMonsterSpawner::StandardMonsterSpawner(const Json&) { }
UNBUILT void MonsterSpawner::Setup(OstvarsGameController&) { }
UNBUILT void MonsterSpawner::SetAreaLevel(AreaLevel&) { }
UNBUILT void MonsterSpawner::Activate() { }
UNBUILT void MonsterSpawner::Deactivate() { }
UNBUILT void MonsterSpawner::Pause(Symbol) { }
UNBUILT void MonsterSpawner::Resume(Symbol) { }
// Spawns at once: the unnamed double, the second callback and the final flag have no effect. The
// controller comes from the account's party, as Setup keeps none.
UNBUILT void MonsterSpawner::SpawnMonster(MonsterGenerator* generator, Ref<MonsterDef> def, double,
    Callback<void(Monster&)> onSpawned, Callback<void(MonsterDef&)>, bool)
{
    OstvarsGameController& controller = *UnbuiltAccount::Instance().Party->Controller();
    const GamePlayAreaRect& place = controller.PlayAreaRect();
    // The height is random, drawn with the bounds 0.5 and 0.6, so monsters do not all walk the
    // same line.
    Monster* const monster = controller.GetArea().ActivateMonster(
        def, generator, {float(place.SpawnX()), float(place.GetRandomSpawnY(0.5f, 0.6f))}, true);
    // When no monster was activated, onSpawned is not called, so a caller must not count on
    // hearing back.
    if (!monster)
        return;
    // Done before the callback, so that onSpawned receives a monster whose transition is already
    // over.
    monster->DoneTransitioning();
    onSpawned(*monster);
}

}
