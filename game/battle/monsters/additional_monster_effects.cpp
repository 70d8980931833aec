/*
 * Puts extra effects on monsters and takes them back. Apply lets GetMonsterEffects make the
 * effects, records them under the monster and applies them; Remove finds them by that record. One
 * implementation builds them from a list of effect data, the other makes a single damage reduction
 * for monsters that pass its filters.
 */
#include "game/battle/monsters/additional_monster_effects.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

void AdditionalMonsterEffects::Apply(OstvarsGameController& controller, IEffectSource* source, Monster& monster)
{
    std::vector<Ref<Effect>>& list = applied[&monster];
    for (const Ref<Effect>& effect : GetMonsterEffects(controller, monster, source)) {
        // Recorded whatever the requirement check decides, so Remove reaches this effect too.
        // Repeated calls for a monster extend the same list.
        list.push_back(effect);
        effect->CheckRequirementsAndApply();
    }
}

void AdditionalMonsterEffects::Remove(OstvarsGameController&, Monster& monster)
{
    // The list is copied and its entry removed before any effect is undone, so whatever the
    // undoing sets off can't change the list during the loop.
    const std::vector<Ref<Effect>> list = applied.Get(&monster);
    applied.Remove(&monster);
    // Persisting effects stay on the monster but are forgotten here, so a later Remove can't undo
    // them.
    if (!effectsPersistAfterRemoval)
        for (Effect* effect : list)
            effect->UnApplyDestroy();
}

AllMonsterAdditionalEffects::AllMonsterAdditionalEffects(
    Json::List effects, bool effectsPersistAfterRemoval, bool includingSource)
    : AdditionalMonsterEffects(effectsPersistAfterRemoval),
      effects(std::move(effects)),
      includingSource(includingSource)
{
}

std::vector<Ref<Effect>> AllMonsterAdditionalEffects::GetMonsterEffects(
    OstvarsGameController& controller, Monster& monster, IEffectSource* source) const
{
    std::vector<Ref<Effect>> made;
    // When the source is this very monster, it gets nothing unless includingSource is set. Data
    // that yields no definition is skipped.
    if (includingSource || OstvarsObjects::GetThisAs<Monster>(source) != &monster)
        for (const Json& data : effects)
            if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromString({}, data))
                made.push_back(New<Effect>(&controller, source, def, &monster));
    return made;
}

// Generated monsters are included unless the details say otherwise. Without an id list the option
// stays unset and ids don't matter, whereas a list without ids would match no monster.
MonsterEffectProtection::MonsterEffectProtection(const Json& details)
    : AdditionalMonsterEffects(false),
      amount(SafeRead::Double(details, "amount"_sym)),
      copyData(details["effect_details"_sym]),
      affectsGeneratedMonsters(SafeRead::Bool(details, "affects_generated_monsters"_sym, true)),
      onlyBosses(SafeRead::Bool(details, "only_protect_bosses"_sym)),
      protectedMonsters(details["affects_monsters_by_id"_sym].IsNothing()
              ? std::nullopt
              : std::optional(SafeRead::ListInt(details, "affects_monsters_by_id"_sym)))
{
}

std::vector<Ref<Effect>> MonsterEffectProtection::GetMonsterEffects(
    OstvarsGameController& controller, Monster& monster, IEffectSource* source) const
{
    const MonsterDef& def = monster.Def();
    // One failed filter is enough: with onlyBosses and the ids 7 and 9, a boss with id 8 gets
    // nothing, nor does a 7 that is no boss.
    if ((!affectsGeneratedMonsters && def.IsObjectiveGeneratedMonster) || (onlyBosses && !def.Boss)
        || (protectedMonsters && std::ranges::count(*protectedMonsters, def.ID) == 0))
        return {};
    const std::string text = base::Concat("reduce_monster_damage,", amount);
    return {New<Effect>(&controller, source, EffectDef::GetEffectDefFromString(text, copyData), &monster)};
}

}
