/*
 * Watches the debuffs that three of the hero's other abilities put on monsters, and starts a
 * countdown and a stun on a monster that has the required ones. DebuffAdded leads to CheckMonster,
 * which fills countdowns; Update runs them down each frame and hands the monsters that are due to
 * Explode in one batch. Explode reckons damage per monster hit, not per explosion, and changes the
 * debuffs through the same abilities. The acid and cold abilities must both be there for an
 * explosion, while the chill is optional.
 */
#include "game/effects/heroes/teodrin/teodrin_elemental_adept_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/core/effect_collection_handler.h"
#include "game/effects/heroes/teodrin/teodrin_arcane_chromat_acid_handler.h"
#include "game/effects/heroes/teodrin/teodrin_arcane_chromat_cold_handler.h"
#include "game/effects/heroes/teodrin/teodrin_explosion.h"
#include "game/effects/heroes/teodrin/teodrin_lingering_chill_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

// One event serves all heroes and parties, so a listener has to check which hero it is given.
Event<void(Hero&, Monster&)>& TeodrinElementalAdeptHandler::ElementalAdeptTriggered()
{
    static Event<void(Hero&, Monster&)> event;
    return event;
}

void TeodrinElementalAdeptHandler::AddEffect()
{
    if (!hero)
        return;
    listen(EffectCollectionHandler::EffectAddedToTarget(), Bind<&TeodrinElementalAdeptHandler::DebuffAdded>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&TeodrinElementalAdeptHandler::Update>(this));
    // Monsters may have had the debuffs before this ability came, and no event will tell of those.
    for (EffectCollectionHandler* const debuffs : Debuffs())
        for (IEffectOwner* const target : debuffs->EffectedTargets())
            CheckMonster(*target);
}

void TeodrinElementalAdeptHandler::RemoveEffect()
{
    countdowns.Clear();
}

// --- The time until they explode

float TeodrinElementalAdeptHandler::Delay() const
{
    // The base delay plus what other effects add: a base of 3 and a bonus of 2 give 5 seconds.
    return static_cast<float>(hero->EffectKeys().GetEffectKeyValue("add_elemental_adept_stun_time"_sym, {},
        SafeRead::Int(Data(), "explosion_delay_timer"_sym), EffectKeyCombineMode::Additive,
        {.Controller = controller, .AlwaysAllowFrom = hero}));
}

// A hero with the ability gives the delay with its bonuses. An upgrade definition has no hero to
// ask, so the first of its effects that names a delay gives the bare value. Zero means that
// neither was found.
float TeodrinElementalAdeptHandler::GetElementalAdeptTimer(IEffectSource* source)
{
    const Symbol delay = "explosion_delay_timer"_sym;
    if (const auto* const handler = GetHandler<TeodrinElementalAdeptHandler>(OstvarsObjects::GetThisAs<Hero>(source)))
        return handler->Delay();
    if (const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(source))
        for (const Ref<EffectDef>& def : upgrade->EffectDefs)
            if (def && def->DescriptionData.Has(delay))
                return SafeRead::Float(def->DescriptionData, delay);
    return 0;
}

// --- Who explodes

std::vector<EffectCollectionHandler*> TeodrinElementalAdeptHandler::Debuffs() const
{
    // Abilities that the hero lacks are left out, so a required debuff of theirs counts as not
    // present.
    std::vector<EffectCollectionHandler*> found;
    if (auto* const acid = GetHandler<TeodrinArcaneChromatAcidHandler>(hero))
        found.push_back(&acid->DebuffCollectionHandler());
    if (auto* const cold = GetHandler<TeodrinArcaneChromatColdHandler>(hero))
        found.push_back(&cold->DebuffCollectionHandler());
    if (auto* const chill = GetHandler<TeodrinLingeringChillHandler>(hero))
        found.push_back(&chill->DebuffCollectionHandler());
    return found;
}

void TeodrinElementalAdeptHandler::DebuffAdded(EffectCollectionHandler& debuffs, IEffectOwner& target, Effect&)
{
    // The event tells of debuffs from everywhere, so those of other heroes and other game
    // instances are passed over.
    if (debuffs.Owner() == hero && IsActiveCampaignDataFromThisGameInstance(debuffs.ActiveCampaign()))
        CheckMonster(target);
}

void TeodrinElementalAdeptHandler::CheckMonster(IEffectOwner& target)
{
    Monster* const monster = target.AsMonster();
    const std::vector<std::int32_t> required
        = SafeRead::ListInt(Data(), "required_debuff_collection_upgrade_source_ids"_sym);
    const std::vector<EffectCollectionHandler*> debuffs = Debuffs();
    const auto has = [&](std::int32_t upgrade) {
        return std::ranges::any_of(debuffs, [&](const EffectCollectionHandler* one) {
            return one->SourceUpgradeId() == upgrade && one->IsTargetEffectedByAllEffectsInCollection(target);
        });
    };
    // An empty list has to be refused by itself, because all_of is true for it and any monster
    // would explode. A monster that is counting down already isn't started over by further
    // debuffs.
    if (!monster || countdowns.Contains(monster) || required.empty() || !std::ranges::all_of(required, has))
        return;
    const float delay = Delay();
    // Stored before the stun and the event, so a debuff added as a result of either finds the
    // monster counting already.
    countdowns[monster] = delay;
    monster->Stun(delay, SafeRead::Int(Data(), "elemental_adept_stun_graphic_id"_sym), false, EffectSource(), true);
    ElementalAdeptTriggered()(*hero, *monster);
}

// --- Explosions

void TeodrinElementalAdeptHandler::Update(float elapsed)
{
    // While the game's timers stand still, the countdowns do too.
    if (countdowns.IsEmpty() || !controller->ShouldGameTimersRun())
        return;
    std::vector<Monster*> due;
    // A monster that died or no longer exists is dropped without an explosion. The due ones leave
    // countdowns before Explode runs, so debuffs put on there can start a new countdown.
    for (auto& [monster, left] : countdowns)
        if ((left -= elapsed) <= 0 || !monster || !monster->IsAlive()) {
            if (monster && monster->IsAlive())
                due.push_back(monster);
            countdowns.Remove(Weak<Monster>(monster));
        }
    if (!due.empty())
        Explode(due);
}

void TeodrinElementalAdeptHandler::Explode(const std::vector<Monster*>& exploding)
{
    AttackDef* const attack = OstvarsGameDataSet::Instance().GetAttackDefByID(
        SafeRead::Int(Data(), "elemental_adept_explosion_attack_id"_sym));
    auto* const acid = GetHandler<TeodrinArcaneChromatAcidHandler>(hero);
    auto* const cold = GetHandler<TeodrinArcaneChromatColdHandler>(hero);
    auto* const chill = GetHandler<TeodrinLingeringChillHandler>(hero);
    if (!attack || !acid || !cold || !hero->Slot())
        return;
    Area& area = controller->GetArea();
    // How many of the explosions reach each monster. If three neighbours are due together and each
    // is in range of all three, each gets a count of 3. It is complete before any damage is dealt,
    // so deaths don't change who is hit.
    Dictionary<Monster*, std::int32_t> hits;
    for (const Monster* const center : exploding)
        for (Monster* const monster :
            area.GetActiveMonstersInArea(center->Position(), static_cast<float>(attack->AOERadius), {1, 1}))
            if (monster->IsAlive() && !monster->Transitioning())
                ++hits[monster];
    // Takes grouped positions instead of one clip for each monster. The damage doesn't depend on
    // them.
    for (const Vector2 place : area.GetMonsterSpatialHash().GetGroupedMonsterPositionByMonsterSubset(exploding))
        ShowTeodrinExplosion(*controller, SafeRead::Int(Data(), "explosion_graphic_id"_sym), place);

    // Attack damage of 200, an amount of 150 and a chain value of 4 give 1200. A monster reached
    // twice takes 2400 in a single call that counts as two hits.
    const Quad damage = hero->AttackDamage(*attack) * effectKey->GetDefaultComputedAmount() / 100
        * activeCampaign->EffectKeys().GetEffectChainValue(
            "quessan_synergy_stacks"_sym, 0, controller->ControllerQueryParams());
    const auto source = New<AttackSource>(hero, attack);
    for (const auto& [monster, count] : hits) {
        // The acid goes on before the damage, so it is there when the damage lands, with one
        // application for each explosion that reached the monster.
        acid->ApplyDebuffsToTarget(*monster, count);
        const DamageResult result = monster->DamageMonster(
            damage * count, MonsterDamageCategory::Other, source, {.NumUniqueHits = count, .PopDamage = true});
        // Only survivors swap their cold for the chill.
        if (!result.Killed) {
            cold->UnapplyDebuffsOnTarget(*monster);
            if (chill)
                chill->ApplyDebuffsToTarget(*monster, 1);
        }
    }
    // Counts the monsters hit: one that two explosions reached adds 1.
    StatHandlerInstanced().CountForAccount("TeodrinElementalAdeptExplosions"_sym, hits.Count());
}

}
