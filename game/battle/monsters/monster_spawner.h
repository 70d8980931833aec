#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// How they come in.
class MonsterSpawner : public base::Object
{
public:
    void SpawnMonster(MonsterGenerator*, Ref<MonsterDef>, double delay, Callback<void(Monster&)> onSpawned = {},
        Callback<void(MonsterDef&)> onDeclined = {}, bool isAdmin = false);
    void Setup(OstvarsGameController&);
    void SetAreaLevel(AreaLevel&);
    void Activate();
    void Deactivate();
    void Pause(Symbol key);
    void Resume(Symbol key);
    static inline bool AdminAllowSpawns = false;
};

}
