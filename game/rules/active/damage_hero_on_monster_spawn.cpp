/*
 * Answers each monster spawn that passes an ID filter by choosing one hero and applying the
 * configured effect to them. ApplyEffects stores the controller and subscribes; the handler uses
 * that controller, so it depends on ApplyEffects having run. RemoveEffects ends only the
 * subscription: effects already given to heroes are not undone here.
 */
#include "game/rules/active/damage_hero_on_monster_spawn.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/choose_heroes.h"

namespace game
{

DamageHeroOnMonsterSpawn::DamageHeroOnMonsterSpawn(const Json& details)
    : monsterIDs(SafeRead::ListInt(details, "monster_ids"_sym)),
      effectDef(EffectDef::GetEffectDefFromJSONObject(details["effect"_sym])),
      effectTargets(details["effect"_sym]["targets"_sym])
{
}

void DamageHeroOnMonsterSpawn::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    listen(to.ActiveCampaign().EventDispatcher().MonsterSpawned, Bind<&DamageHeroOnMonsterSpawn::MonsterSpawned>(this));
}

void DamageHeroOnMonsterSpawn::RemoveEffects()
{
    listen.Clear();
}

void DamageHeroOnMonsterSpawn::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // An empty list lets every monster through. With IDs 3 and 7, a monster with ID 5 stops here.
    // Without an effect definition the rule does nothing on any spawn.
    if (!effectDef || (!monsterIDs.empty() && std::ranges::find(monsterIDs, monster.Def().ID) == monsterIDs.end()))
        return;
    if (Hero* const hero = ChooseTargetedHero(effectTargets, *controller)) {
        const auto effect = New<Effect>(controller, &monster, effectDef, hero);
        effect->RemoveOnFinish(); // the effect has no other owner
        effect->CheckRequirementsAndApply();
    }
}

}
