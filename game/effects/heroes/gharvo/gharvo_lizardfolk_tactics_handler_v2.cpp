/*
 * Marks a monster when an attack of Gharvo's lands on it and it survives, with a dynamic tag and
 * an effect begun on it. The tag is what IsMonsterMarked tests, while the dictionary holds the
 * effect so that it can be ended later. Marking, deactivation and removal of the handler each
 * finish with CountChanged, which announces the new total to listeners.
 */
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler_v2.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

const Symbol& markedTag = "gharvo_marked"_sym;

}

void GharvoLizardfolkTacticsHandlerV2::AddEffect()
{
    using H = GharvoLizardfolkTacticsHandlerV2;
    if (!hero)
        return;
    mark = EffectDef::GetEffectDefFromJSONObject(Data()["marked_effect_data"_sym]);
    listen(hero->OnAttackLanded, Bind<&H::AttackLanded>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
}

void GharvoLizardfolkTacticsHandlerV2::RemoveEffect()
{
    for (const auto& [monster, put] : std::exchange(marks, {}))
        if (monster)
            monster->RemoveDynamicTag(markedTag, *this);
    // The dictionary was emptied by the exchange above, so this announces 0.
    CountChanged();
}

bool GharvoLizardfolkTacticsHandlerV2::IsMonsterMarked(const Monster& monster)
{
    return monster.Def().HasTag(markedTag);
}

void GharvoLizardfolkTacticsHandlerV2::EndProtection(Monster& monster, const EffectKeyQueryParams& query)
{
    // The effects are gathered before the first is destroyed, so that destroying one can't disturb
    // the walk over the monster's keys. Each Ref keeps its effect until its turn.
    std::vector<Ref<Effect>> protections;
    for (EffectKey* const key : monster.EffectKeys().GetEffectsByKey(
             "monster_reduce_damage_gharvo_remove"_sym, ParentMode::DontIncludeParents, &query))
        protections.push_back(&key->ParentEffect());
    for (const Ref<Effect>& protection : protections)
        protection->UnApplyDestroy();
}

void GharvoLizardfolkTacticsHandlerV2::AttackLanded(
    HeroAttackInstance&, MonsterTarget& target, const DamageResult& result)
{
    const Ref<Monster> monster = target.GetMonster();
    // The tag test lets a monster be marked once, so repeated hits neither restart the effect nor
    // announce a new count.
    if (!monster || !monster->IsAlive() || result.Killed || IsMonsterMarked(*monster))
        return;
    EndProtection(*monster, controller->ControllerQueryParams());
    End(marks[monster]);
    marks[monster] = Begin(mark, *monster);
    monster->AddDynamicTag(markedTag, *this);
    CountChanged();
}

void GharvoLizardfolkTacticsHandlerV2::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Monsters that were never marked leave here, without a needless announcement.
    if (!marks.Contains(&monster))
        return;
    End(marks[&monster]);
    marks.Remove(&monster);
    monster.RemoveDynamicTag(markedTag, *this);
    CountChanged();
}

void GharvoLizardfolkTacticsHandlerV2::CountChanged()
{
    campaignEvents->FireGharvoMarkedEnemiesCountChanged(static_cast<std::int32_t>(marks.Count()));
}

}
