/*
 * Answers a monster's hit on a hero with damage in return. ReturnDamage goes through the hero's
 * keys for this, computes an amount with AmountToReturn, and either hands it to ShootBack, which
 * deals it when the shot lands, or deals it at once through DealReturnedDamage. The result tells
 * the caller whether the hero still takes the hit. The dictionary reflected holds the last
 * projectile and attack ID per monster, so that further hits of an answered attack are recognized;
 * a record goes when its monster is deactivated.
 */
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/cooldown_source_hero_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/visuals/projectiles/projectile_shot.h"

namespace game
{

// Effects that return damage to the monster that hits a hero.

namespace
{

constexpr std::int32_t deflectingHero = 41;
// Added to the position of the hero's figure: one at (100, 200) shoots from (130, 120).
constexpr Vector2 shotOffset = {30, -80};

// None when the key's source is no hero, dead or benched.
std::optional<Quad> AmountToReturn(const Hero& hero, const EffectKey& key)
{
    const ActiveCampaignData& campaign = *hero.ActiveCampaign();
    const Quad amount = key.GetDefaultComputedAmount();
    // The amount is a percentage here: 50 with an attack worth 200 returns 100. A hero without a
    // base attack returns 0.
    const auto strikeOf = [&](const Hero& striker) {
        return striker.BaseAttack() ? striker.AttackDamage(*striker.BaseAttack()) * amount / 100 : 0;
    };
    const Symbol name = key.Key();
    if (name == "deal_bud_damage_when_hit"_sym)
        return campaign.UltimateDamageDPS() * amount;
    if (name == "return_bud_damage_when_hit"_sym)
        return campaign.UltimateDamageDPS() * key.GetDefaultComputedAmount("seconds_worth_of_bud"_sym);
    if (name == "return_damage_when_hit"_sym)
        return strikeOf(hero);
    const Hero* source = OstvarsObjects::GetThisAs<Hero>(key.Source());
    if (name == "return_source_dps_when_hit"_sym)
        return source ? source->DPS() * amount / 100 : 0;
    if (name != "return_source_damage_when_hit"_sym)
        return 0;
    // None differs from the 0 above: for none ReturnDamage lets the hit through, while after 0 the
    // key can still cancel it with take_no_damage.
    if (!source || !source->Alive() || source->Benched())
        return {};
    return strikeOf(*source);
}

}

// takesHit comes in as the answer so far, and a key that gets far enough may change it, so a later
// key overrules an earlier one.
bool Hero::ReturnDamage(Monster& monster, Projectile* projectile, bool takesHit)
{
    for (EffectKey* key : effects->GetEffectsForOutput(
             "return_hero_damage"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams())) {
        const Json& data = key->Data();
        AttackDef* const attack = monster.CurrentAttack();
        if (data.Has("filter_damage_types"_sym)) {
            const std::vector<Symbol> wanted = SafeRead::ListSymbol(data, "filter_damage_types"_sym);
            // One matching type is enough. Without a current attack, or with an empty list, the
            // key is skipped.
            if (!attack
                || std::ranges::none_of(wanted, [&](Symbol type) { return attack->DamageTypes.Contains(type); }))
                continue;
        }
        const AttackAnimationInfo* animation = attack ? attack->AnimationInfo() : nullptr;
        const bool canReflect = animation && !animation->IgnoreHeroReflect;
        const Symbol shotName = SafeRead::GetSymbol(data, "projectile"_sym);
        const bool reflectsShot = shotName == "return_projectile"_sym;
        // sameAttack passes the cooldown, compute false makes the amount 0, and fireBack false
        // rules out a shot, so that the damage is dealt directly.
        bool sameAttack = false, compute = true, fireBack = canReflect;
        if (const auto* last = reflected.Find(Weak<Monster>(&monster)); last && canReflect) {
            if (projectile && projectile->ProjectileID() == last->first) { // the hero's own returned projectile
                sameAttack = true;
                // The recorded shot has come back. Its damage is computed, but return_projectile
                // doesn't send it out once more, or a shot could go to and fro.
                fireBack = !reflectsShot;
            } else {
                // A further hit of the recorded attack returns 0 instead of the full amount again.
                sameAttack = monster.CurrentAttackID() == last->second;
                compute = !sameAttack;
            }
        }
        auto* const cooldown = key->GetActiveEffectKeyHandler<CooldownSourceHeroHandler>();
        if (cooldown && !cooldown->ShouldActivate() && !sameAttack)
            continue;
        // Has to follow the lookup, which would otherwise find this very hit. An inactive monster
        // isn't recorded, since OnDeactivate is what drops the record.
        if (monster.Active())
            AddReflectingSourceMonster(monster, projectile);

        // 0 and not none for a repeated hit, so that take_no_damage below still holds for it.
        const std::optional<Quad> amount = compute ? AmountToReturn(*this, *key) : 0;
        const Hero* source = OstvarsObjects::GetThisAs<Hero>(key->Source());
        if (compute && fireBack && source && source->Def().ID == deflectingHero
            && key->Key() == "return_source_damage_when_hit"_sym)
            controller->GameInstance().StatHandler().CountForAccount("WimmaDeflectedAttacks"_sym);
        if (!amount) {
            takesHit = true;
            continue;
        }
        if (data.Has("take_no_damage"_sym))
            takesHit = false;
        FormationSlot* const slot = Slot();
        // Without a slot or a figure there is nothing to shoot from, and the damage is dealt
        // directly.
        const bool shoots = fireBack && shotName != Symbol() && slot && slot->HeroGraphic().HasGraphic();
        if (shoots)
            ShootBack(monster, *key, *amount, shotName);
        else if (monster.IsAlive() && DealReturnedDamage(monster.TargetReference(), key->Source(), *amount)) {
            ShowReturnedHit(monster, data);
            // DealReturnedDamage was true, so the monster is dead and further keys have no target.
            break;
        }
    }
    return takesHit;
}

// True only if this hit killed. A shot may land after its monster is gone, hence the null check.
bool Hero::DealReturnedDamage(MonsterTarget& target, IEffectSource* source, Quad amount)
{
    Monster* const monster = target.GetMonster();
    if (!monster || !target.DamageWillHit())
        return false;
    monster->DoMonsterHitEffect(amount, true);
    return monster
        ->DamageMonster(amount, MonsterDamageCategory::Other, source,
            {.NumUniqueHits = GetBuffedNumUniqueHits(1), .PopDamage = true})
        .Killed;
}

void Hero::ShootBack(Monster& monster, EffectKey& key, Quad amount, Symbol shot)
{
    ProjectileManager& projectiles = ProjectileManager::Instance();
    Json details;
    const AttackDef* attack = monster.CurrentAttack();
    if (shot == "return_projectile"_sym && attack && monster.CurrentAttackRanged()) {
        // The pointer isn't null here: ReturnDamage shoots only if the attack has an animation
        // that allows it.
        const AttackAnimationInfo& animation = *attack->AnimationInfo();
        shot = animation.ProjectileName();
        if (shot == "generic"_sym || shot == "generic_ray"_sym) {
            const Json& sequence = animation.GetAttackFrameSequence(0, false).AllData;
            const std::int32_t own = SafeRead::Int(sequence, "projectile_graphic_id"_sym);
            // The attack's own graphic counts from 2 upwards; with 0 or 1 the manager's graphic
            // for this projectile is taken.
            const std::int32_t graphic = own > 1 ? own : projectiles.GetGraphicIDForProjectile(shot);
            if (graphic > 0)
                details.Set("projectile_graphic_id"_sym, graphic);
        }
    }
    FormationCharacter& figure = Slot()->HeroGraphic();
    engine::Drawable* const layer = figure.CharacterLayer();
    if (!layer)
        return;
    // Runs when the shot hits, later than this call, so it holds the source by Ref and the amount
    // as computed now. Targets other than monsters and damage that isn't Real are ignored.
    const auto deal = [this, source = Ref<IEffectSource>(key.Source()), amount](
                          Target& target, float, Projectile&, bool, ProjectileDamageType damageType) {
        if (auto* monsterTarget = dynamic_cast<MonsterTarget*>(&target);
            monsterTarget && damageType == ProjectileDamageType::Real)
            DealReturnedDamage(*monsterTarget, source, amount);
    };
    projectiles.FireProjectile(*controller, shot, Vector2{figure.X(), figure.Y()} + shotOffset, *layer,
        monster.TargetReference(), {.Source = key.Source(), .Details = details, .DamageCallback = Bind(this, deal)});
}

void Hero::ShowReturnedHit(Monster& monster, const Json& data)
{
    const std::int32_t graphic = SafeRead::Int(data, "returned_damage_hit_graphic_id"_sym, -1);
    FormationSlot* const slot = Slot();
    engine::Drawable* const layer = slot ? slot->HeroGraphic().CharacterLayer() : nullptr;
    // Without an ID in the data the graphic is -1, and nothing is drawn.
    if (graphic < 1 || !layer)
        return;
    const auto hit = New<engine::Drawable>(graphic);
    hit->SetPosition({monster.X(), monster.Y()});
    hit->SetSequence(SafeRead::Int(data, "returned_damage_hit_graphic_sequence"_sym));
    hit->SetStopAtEnd(true);
    // The drawable takes itself off the layer after one run, or each hit would leave one behind.
    hit->AnimationCompleted = [](engine::Drawable& node) { node.RemoveFromParent(); };
    layer->addChild(hit);
    hit->gotoAndPlay(0);
}

void Hero::AddReflectingSourceMonster(Monster& monster, Projectile* projectile)
{
    const Weak<Monster> life = &monster;
    // One handler per monster, however many of its hits are recorded.
    if (!reflected.Contains(life))
        monster.OnDeactivate.Add(Bind<&Hero::RemoveReflectingSourceMonster>(this));
    // Overwrites the record of an earlier hit. The ID is 0 for a hit without a projectile.
    reflected[life] = {projectile ? projectile->ProjectileID() : 0, monster.CurrentAttackID()};
}

void Hero::RemoveReflectingSourceMonster(Monster& monster)
{
    monster.OnDeactivate.Remove(Bind<&Hero::RemoveReflectingSourceMonster>(this));
    reflected.Remove(Weak<Monster>(&monster));
}

void Hero::ClearReflectingSourceMonsters()
{
    // The dictionary is emptied first and its old contents are walked. A monster that no longer
    // exists gives null and is passed over.
    for (const auto& [life, last] : std::exchange(reflected, {}))
        if (Monster* monster = life)
            monster->OnDeactivate.Remove(Bind<&Hero::RemoveReflectingSourceMonster>(this));
}

std::int32_t Hero::GetBuffedNumUniqueHits(std::int32_t hits) const
{
    if (!controller)
        return hits; // what hits now was on its way when the hero left
    // The cast cuts fractions off: 2.5 hits count as 2.
    return static_cast<std::int32_t>(effects->GetEffectKeyValue("increase_num_unique_hits"_sym, "amount"_sym, hits,
        EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams()));
}

}
