/*
 * Builds an effect from JSON or a ready definition, makes the hero its owner and only then checks
 * its requirements and applies it. The JSON form ends in the other overload.
 */
#include "tests/game/battle/battle_party.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

using namespace game;

base::Ref<Effect> BattleParty::Apply(Hero& hero, const base::Json& effect)
{
    return Apply(hero, *EffectDef::GetEffectDefFromJSONObject(effect));
}

base::Ref<Effect> BattleParty::Apply(Hero& hero, EffectDef& def)
{
    const Ref<Effect> applied = New<Effect>(Party().Controller(), &hero, &def, &hero, true);
    applied->SetOwner(&hero);
    applied->CheckRequirementsAndApply();
    return applied;
}
