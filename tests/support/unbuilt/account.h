/*
 * Holds in one singleton the objects that unbuilt methods hand out, so that repeated calls get the
 * same ones.
 */
#pragma once

#include "base/singleton.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/forward.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

// What the unbuilt account keeps.
class UnbuiltAccount : public base::Object, public base::Singleton<UnbuiltAccount>
{
public:
    Dictionary<Symbol, Ref<base::Object>> Parts;
    Dictionary<const MonsterDef*, std::vector<Ref<MonsterAttack>>> MonsterAttacks;
    Dictionary<const MonsterAttack*, Ref<AttackDef>> AttackDefs;

    // Makes the part at the first request; later calls ignore their arguments. The cast is
    // unchecked, so a name must go with the same T everywhere.
    template <class T, class... Arguments>
    T& Part(Symbol name, Arguments&&... arguments)
    {
        Ref<base::Object>& part = Parts[name];
        if (!part)
            part = New<T>(std::forward<Arguments>(arguments)...);
        return static_cast<T&>(*part);
    }
};

}
