/*
 * Lets the first kill of a listed monster decide a riddle, and steers heroes away from monsters
 * that their damage types can't hurt. Init turns the key's data into two tables by monster id:
 * MonsterKilled consults one, and HeroAttackStarted the other through MayHit. The decision falls
 * once per AddEffect, while the targeting rule stays in force after it.
 */
#include "game/effects/generic/monsters/gt6_b_chest_riddle_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void GT6BChestRiddleHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    actions.Clear();
    neededDamageTypes.Clear();
    for (const Json* const action : SafeRead::ListDictStrObj(Data(), "monster_death_actions"_sym)) {
        const Symbol kind = SafeRead::GetSymbol(*action, "action"_sym);
        // Entries without an id or with another kind of action are dropped, so killing such a
        // monster decides nothing. If an id occurs twice, the later entry counts.
        if (action->Has("monster_id"_sym) && (kind == "no_op"_sym || kind == "spawn"_sym || kind == "clear"_sym))
            actions[SafeRead::Int(*action, "monster_id"_sym)] = *action;
    }
    for (const Json* const rule : SafeRead::ListDictStrObj(Data(), "monster_ids_only_targetable_by"_sym))
        if (rule->Has("monster_id"_sym))
            neededDamageTypes[SafeRead::Int(*rule, "monster_id"_sym)] = SafeRead::GetSymbol(*rule, "targetable_by"_sym);
}

void GT6BChestRiddleHandler::AddEffect()
{
    isDecided = false;
    listen(campaignEvents->MonsterKilled, Bind<&GT6BChestRiddleHandler::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackStarted, Bind<&GT6BChestRiddleHandler::HeroAttackStarted>(this));
}

void GT6BChestRiddleHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    const Json* const action = actions.Find(monster.Def().ID);
    // The flag is only set for a monster that has an action, so other kills don't use up the
    // decision. It is set before the action runs, so kills that follow from it can't decide again.
    if (!action || std::exchange(isDecided, true))
        return;
    const Symbol kind = SafeRead::GetSymbol(*action, "action"_sym);
    Area& area = controller->GetArea();
    if (kind == "spawn"_sym) {
        if (const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(SafeRead::Int(*action, "spawn_id"_sym)))
            area.SpawnMonster(def);
    } else if (kind == "clear"_sym)
        ClearMonsters(SafeRead::ListInt(*action, "target_monster_ids"_sym));
    // Runs after each kind of action; for "no_op" it is the only thing that happens.
    ClearMonsters(SafeRead::ListInt(Data(), "monster_ids_to_clear_on_action"_sym));
}

void GT6BChestRiddleHandler::ClearMonsters(const std::vector<std::int32_t>& ids)
{
    Area& area = controller->GetArea();
    // Has to live until the loop ends, because monsters are deactivated inside it.
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters())
        if (monster->IsAlive() && engine::Utils::Contains(ids, monster->Def().ID))
            area.DeactivateMonster(*monster);
}

// An attack that would strike a monster that it can't hurt looks for others.
void GT6BChestRiddleHandler::HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    const AttackDef* const def = attack.GetAttackDef();
    MonsterTargetSource* const source = attack.TargetSource();
    // An attack without any targets passes this test too and is left as it is.
    if (!def || !source
        || std::ranges::all_of(source->GetMonsters(), [&](const Monster* monster) { return MayHit(*monster, *def); }))
        return;
    // Collects all active monsters that the attack can't hurt, not just its present targets, so
    // that the new choice doesn't fall on another of them.
    MonsterList forbidden;
    for (Monster* const monster : controller->GetArea().ActiveMonsters())
        if (!MayHit(*monster, *def))
            forbidden.push_back(monster);
    source->Reset();
    source->UpdateTargetList(forbidden);
}

bool GT6BChestRiddleHandler::MayHit(const Monster& monster, const AttackDef& attack) const
{
    const Symbol* const needed = neededDamageTypes.Find(monster.Def().ID);
    // A monster without a rule can be hit by any attack; otherwise one matching type among the
    // attack's types is enough.
    return !needed || attack.DamageTypes.Contains(*needed);
}

}
