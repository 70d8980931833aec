/*
 * Trades a hero for a monster that is about to attack. The attack event leads to a choice of hero,
 * by chance or by the targets in the details. The removal animation then gets that hero with
 * RemoveHero as its callback, which hands the hero to the shared PermaDeath.
 */
#include "game/rules/active/remove_hero_on_monster_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/rules/active/perma_death.h"
#include "game/rules/active/remove_hero_animation.h"

namespace game
{

RemoveHeroOnMonsterAttack::RemoveHeroOnMonsterAttack(const Json& details, Ref<PermaDeath> permaDeath)
    : permaDeath(std::move(permaDeath)),
      takeable(details),
      monsterIDs(SafeRead::ListInt(details, "monster_ids"_sym)),
      removeTarget(SafeRead::GetSymbol(details, "remove_target"_sym, "random"_sym)),
      targets(details["targets"_sym]),
      animation(RemoveHeroAnimation::GetAnimation(details["removal_animation"_sym]))
{
}

void RemoveHeroOnMonsterAttack::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    animation->AddListeners(to);
    listen(to.ActiveCampaign().EventDispatcher().PreMonsterAttack,
        Bind<&RemoveHeroOnMonsterAttack::PreMonsterAttack>(this));
}

void RemoveHeroOnMonsterAttack::RemoveEffects()
{
    listen.Clear();
    animation->RemoveListeners();
}

void RemoveHeroOnMonsterAttack::PreMonsterAttack(ActiveCampaignData&, Monster& monster, AttackDef&)
{
    if (!monsterIDs.empty() && std::ranges::find(monsterIDs, monster.Def().ID) == monsterIDs.end())
        return;
    // The monster dies even when no hero was chosen. The animation is given the monster first,
    // before it is killed.
    if (Hero* const hero = ChooseHero())
        animation->StartRemovingHero(*hero, Bind<&RemoveHeroOnMonsterAttack::RemoveHero>(this), &monster);
    monster.KillMonster();
}

Hero* RemoveHeroOnMonsterAttack::ChooseHero() const
{
    // The heroes PermaDeath has already removed are passed along only for the random choice; the
    // custom one rests on the targets alone. An unknown target name yields no hero, so the monster
    // dies alone.
    if (removeTarget == "custom"_sym)
        return ChooseTargetedHero(targets, *controller);
    if (removeTarget != "random"_sym)
        return nullptr;
    return engine::Utils::GetRandomElement(takeable.In(controller->GetFormation(), permaDeath->GetRemovedHeroIDs()));
}

void RemoveHeroOnMonsterAttack::RemoveHero(Hero& hero)
{
    permaDeath->PermaKillHero(controller->ActiveCampaign(), hero);
}

}
