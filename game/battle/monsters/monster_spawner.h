#pragma once

#include "engine/core/timer_group.h"
#include "engine/core/util/bool_dict.h"
#include "game/battle/area_types.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// An order for a spawner. Exactly one of the callbacks is called, unless the spawner is deactivated before.
struct MonsterSpawnInfo {
    Ref<MonsterDef> Def;
    Weak<MonsterGenerator> Generator; // or none
    Callback<void(Monster&)> OnSpawned;
    Callback<void(MonsterDef&)> OnDeclined;
};

// Brings monsters onto the battlefield: places them and walks them in. The area owns it for one level, the standard one
// for ever.
class MonsterSpawner : public base::Object
{
public:
    void SpawnMonster(MonsterGenerator*, Ref<MonsterDef>, double delay, Callback<void(Monster&)> onSpawned = {},
        Callback<void(MonsterDef&)> onDeclined = {}, bool isAdmin = false);
    void Setup(OstvarsGameController&);
    void SetAreaLevel(AreaLevel&);
    void Activate();
    void Deactivate(); // monsters on their way don't come
    bool Active() const { return active; }
    void Pause(Symbol key) { pauses.Set(key, true); } // declines requests while any key is on
    void Resume(Symbol key) { pauses.Set(key, false); }
    bool Paused() const { return pauses.HasAnyTrue(); }
    bool CanSpawnMonster(const MonsterDef&) const;
    const MonsterList& SpawnedMonsters() const { return spawnedMonsters; } // the spawned monsters in play
    static inline bool AdminAllowSpawns = true; // for developers

protected:
    virtual void Spawn(const MonsterSpawnInfo&) = 0;
    virtual void ActivateInternal() { }
    virtual void DeactivateInternal() { }

    // Places a monster and answers the request. None if the area is full: then the request is declined.
    Monster* ActivateMonster(const MonsterSpawnInfo&, Vector2 place);
    void AddMonster(Monster&, const MonsterSpawnInfo&);
    static void Decline(const MonsterSpawnInfo&);
    float RandomLane() const;

    OstvarsGameController* gameController = nullptr;
    Area* area = nullptr;
    Ref<AreaLevel> areaLevel;

private:
    void MonsterDeactivated(Monster&);

    engine::BoolDict<Symbol> pauses;
    bool active = false;
    engine::TimerGroup delays;
    MonsterList spawnedMonsters;
};

}
