/*
 * Adds synergy stacks when a monster of this hero starts its countdown, not when it explodes.
 */
#include "game/effects/heroes/teodrin/teodrin_quessan_synergy_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"

namespace game
{

void TeodrinQuessanSynergyHandler::AddEffect()
{
    OwnQuessanSynergyHandler::AddEffect();
    listen(TeodrinElementalAdeptHandler::ElementalAdeptTriggered(),
        Bind<&TeodrinQuessanSynergyHandler::MonsterWillExplode>(this));
}

// The event is shared by all heroes, hence the check. With the usual values a monster gives 1
// stack and a boss 1 + 5 = 6.
void TeodrinQuessanSynergyHandler::MonsterWillExplode(Hero& by, Monster& monster)
{
    if (&by == hero)
        AddStacks(SafeRead::Int(Data(), "base_stacks"_sym, 1)
            + (monster.Def().Boss ? SafeRead::Int(Data(), "bonus_boss_stacks"_sym, 5) : 0));
}

}
