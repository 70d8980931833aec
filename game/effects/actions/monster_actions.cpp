/*
 * Holds the instant actions that heal, hurt, control or transform monsters. Each reads its
 * parameters by position or by name from the call's data, finds its monsters as the source, the
 * targets or everything alive in the area, and leaves the actual change to the monster or its
 * area. Actions without a fitting monster do nothing. Most finish within the call; Transformation
 * instead runs on until its sequence has played or the monster leaves.
 */
#include "base/number.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/battle/overlay_def.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/transform_monster_action.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game::InstantActions
{

namespace
{

// Monsters that are listed but inactive or already dead are passed over, so act needs no such
// check of its own.
template <class F>
void ForEachAlive(const ActionCall& call, const F& act)
{
    Area& area = call.Controller.GetArea();
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters())
        if (monster->Active() && monster->IsAlive())
            act(*monster);
}

// This part of the hits, but at least one.
std::int32_t HitsOf(Quad hits, double part)
{
    // With 250 hits and a part of 0.1 this gives 25. With 3 hits the product is 0.3, and the lower
    // bound makes it 1, so that a small share still counts as a hit.
    return std::max(1, base::ToInt32(static_cast<double>(hits) * part));
}

// The limit itself is excluded: 9,999 hits still count, 10,000 don't. DamageByPercent uses it only
// to decide whether to set a number of hits and deals its damage either way.
constexpr std::int32_t mostHits = 10'000; // monsters with more aren't hurt by a part of their hits
constexpr double breaksArmor = 1 + 1e-6; // a piece only breaks under more than its own health

}

// --- Health

// The second parameter is a kind of monster, or "self" for the source.
void AddMonsterHealth(const ActionCall& call)
{
    const Quad amount = call.Real(1);
    if (call.Text(2) == "self") {
        if (Monster* const monster = call.SourceMonster())
            monster->HealMonster(amount, true, true);
        return;
    }
    // Here the number must match the monster's kind exactly; 0 has no special meaning, unlike in
    // AddMonsterHealthPercent.
    const std::int32_t kind = call.Whole(2);
    ForEachAlive(call, [&](Monster& monster) {
        if (monster.Def().ID == kind)
            monster.HealMonster(amount, true, true);
    });
}

// The second parameter is a kind of monster or 0 for all, "target", or anything else for the source.
void AddMonsterHealthPercent(const ActionCall& call)
{
    const double percent = call.Real(1);
    // A number is tried first, so words such as "target" reach the last branch only because they
    // don't parse as one.
    if (const auto kind = base::ParseInteger(call.Text(2))) {
        ForEachAlive(call, [&](Monster& monster) {
            if (*kind == 0 || monster.Def().ID == *kind)
                monster.HealMonsterPercent(percent, true, true);
        });
        return;
    }
    if (Monster* const monster = call.Text(2) == "target" ? call.TargetMonster() : call.SourceMonster())
        monster->HealMonsterPercent(percent, true, true);
}

void AddMissingMonsterHealth(const ActionCall& call)
{
    const double percent = call.Real(1);
    Monster* const monster = call.SourceMonster();
    // The maximum is the divisor below, so a monster with a maximum of 0 has to be left out.
    if (!monster || monster->MaxHealth() == 0)
        return;
    // This is the missing share of the maximum, from 0 to 1. With 50 of 200 health it is 0.75, and
    // a parameter of 20 then heals 15 percent. A monster at full health gets 0.
    const Quad missing = (monster->MaxHealth() - monster->Health()) / monster->MaxHealth();
    monster->HealMonsterPercent(
        static_cast<double>(missing * percent), SafeRead::Bool(call.Data(), "show_text"_sym), true);
    // The overlay is optional and reads its settings from the same data as the action.
    if (call.Data().Has("activate_graphic_id"_sym)) {
        const Ref<OverlayDef> overlay = New<OverlayDef>();
        overlay->ReadData(call.Data());
        monster->AddOverlay(*overlay);
    }
}

void ReduceMaxHealth(const ActionCall& call)
{
    // Stays empty when the data names no minimum, which lets ReduceMaxHealth tell that apart from
    // a minimum of 0.
    std::optional<Quad> least;
    if (call.Data().Has("min_health"_sym))
        least = SafeRead::Quad(call.Data(), "min_health"_sym);
    // The amount is sampled again for each target rather than once for all of them.
    for (Monster* const monster : call.TargetMonsters())
        monster->ReduceMaxHealth(call.SampleAmount(), least);
}

void AddHealthRange(const ActionCall& call)
{
    // The range is read once and given to each target; the position comes from the same data.
    const HealthRange range(call.Data()["health_range"_sym]);
    for (Monster* const monster : call.TargetMonsters())
        monster->AddHealthRange(SafeRead::GetSymbol(call.Data(), "health_range_position"_sym), range);
}

// --- Damage

void DamageHitBased(const ActionCall& call)
{
    Monster* const monster = call.TargetMonster();
    if (!monster)
        return;
    // The amount is a percentage held between 0 and 100. At 25, a monster of the hit-based type
    // with 40 health left takes 10 hits.
    const double part = std::clamp(static_cast<double>(call.Handler->Amount()) / 100, 0.0, 1.0);
    const MonsterHealthType type = monster->CurrentHealthRange().HealthType;
    MonsterHit hit{.IgnoreDebuffs = true};
    if (type == MonsterHealthType::HitsBased && monster->Health() < mostHits)
        hit.NumUniqueHits = HitsOf(monster->Health(), part);
    else if (type == MonsterHealthType::ArmorBased && monster->ArmorTotal() < mostHits)
        hit.NumUniqueHits = HitsOf(monster->ArmorTotal(), part);
    else
        return;
    // The hit only points to this local, which therefore has to live until DamageMonster returns.
    std::optional<CritInstance> none = CritInstance();
    hit.Crit = &none;
    // The damage lies just above the monster's whole current health, so here the number of hits
    // carries the percentage and the damage doesn't.
    monster->DamageMonster(monster->Health() * breaksArmor, MonsterDamageCategory::Other, nullptr, hit);
}

void DamageByPercent(const ActionCall& call)
{
    Monster* const monster = call.TargetMonster();
    // With hit_full_hp_targets_only set, a monster that has lost any health is skipped.
    if (!monster
        || (SafeRead::Bool(call.Data(), "hit_full_hp_targets_only"_sym) && monster->Health() != monster->MaxHealth()))
        return;
    const double part = std::clamp(static_cast<double>(call.Handler->Amount()) / 100, 0.0, 1.0);
    const MonsterHealthType type = monster->CurrentHealthRange().HealthType;
    MonsterHit hit{.PopDamage = true, .IgnoreDebuffs = true};
    // The share is taken from the maximum, not from what is left as in DamageHitBased. At 20
    // percent, a monster with a maximum of 1,000 takes 200, no matter how hurt it is.
    Quad damage = monster->MaxHealth() * part;
    if (type == MonsterHealthType::ArmorBased) {
        // Lifts the damage just above the exact share, as a piece whose health equals that share
        // would otherwise hold.
        damage *= breaksArmor;
        if (monster->ArmorTotal() < mostHits)
            hit.NumUniqueHits = HitsOf(monster->ArmorTotal(), part);
    } else if (type == MonsterHealthType::HitsBased && monster->MaxHealth() < mostHits)
        hit.NumUniqueHits = HitsOf(monster->MaxHealth(), part);
    monster->DamageMonster(damage, MonsterDamageCategory::Other, nullptr, hit);
}

void DamageByUltimate(const ActionCall& call)
{
    HeroAttackInstance* const attack = OstvarsObjects::GetThisAs<HeroAttackInstance>(call.Source());
    Monster* const monster = call.TargetMonster();
    // The source must be a hero's attack. The tag expression is optional, and without one any
    // target will do.
    if (!attack || !monster
        || (call.Data().Has("tag"_sym)
            && !monster->Def().ParseTagExpression(SafeRead::GetString(call.Data(), "tag"_sym))))
        return;
    // Bonuses multiply instead of adding up. A damage_mult of 2 with two keys of 50 and 100 gives
    // 2 * 1.5 * 2 = 6 times the ultimate damage. Without a source hero only damage_mult counts.
    Quad factor = SafeRead::Float(call.Data(), "damage_mult"_sym);
    if (Hero* const hero = call.SourceHero())
        for (const EffectKey* const key :
            hero->EffectKeys().GetEffectsByKey("increase_damage_monster_target_by_bud_mult"_sym,
                ParentMode::IncludeParents, &call.Controller.ControllerQueryParams()))
            factor = factor * (1 + key->GetDefaultComputedAmount() / 100);
    monster->DamageMonster(call.Controller.ActiveCampaign().UltimateDamageDPS() * factor, MonsterDamageCategory::Other,
        call.Source(), {.PopDamage = true, .IgnoreDebuffs = true});
}

void KillTargets(const ActionCall& call)
{
    for (Monster* const monster : call.TargetMonsters())
        monster->KillMonster({.PopDamage = true});
}

// --- Control

void StunMonster(const ActionCall& call)
{
    if (Monster* const monster = call.TargetMonster())
        monster->Stun(SafeRead::Float(call.Data(), "time"_sym), SafeRead::Int(call.Data(), "graphic_id"_sym), true,
            call.Source(), true);
}

void PushbackEnemies(const ActionCall& call)
{
    call.Controller.GetArea().PushBackMonsters(call.Whole(1), call.Graphic(2));
}

void PushBackMonsters(const ActionCall& call)
{
    // The amount is a percentage of the play area's width, so 10 on an area 1,000 wide pushes by
    // 100. PushbackEnemies passes its distance on as it is.
    const double part = SafeRead::Double(call.Data(), "amount"_sym) / 100;
    const auto distance = static_cast<float>(call.Controller.PlayAreaRect().PlayArea().width * part);
    const Symbol animation = SafeRead::GetSymbol(call.Data(), "animation"_sym, "walk"_sym);
    for (Monster* const monster : call.TargetMonsters())
        monster->PushBack(distance, true, 0.f, animation);
}

void ReplaceAttackTarget(const ActionCall& call)
{
    Monster* const monster = call.TargetMonster();
    // A missing target_id becomes -1, which leads to no hero and ends the action.
    const std::int32_t id = SafeRead::Int(call.Data(), "target_id"_sym, -1);
    Hero* const hero = id == -1 ? nullptr : call.Controller.GetUserData().HeroHandler().GetHeroByID(id);
    if (!monster || !hero)
        return;
    // The chance in the data, 100 if absent, is the base value that the hero's effect keys change.
    // It stays a percentage: 25 is compared as 0.25 with the random number.
    const Quad chance = hero->EffectKeys().GetEffectKeyValue("buff_monster_replace_attack_target_chance"_sym, {},
        SafeRead::Int(call.Data(), "chance"_sym, 100), EffectKeyCombineMode::Multiplicative,
        call.Controller.ControllerQueryParams());
    if (engine::Utils::RandomFloat() <= chance / 100)
        monster->Taunt(id);
}

// --- Other kinds of monsters

void TransformMonster(const ActionCall& call)
{
    constexpr std::int32_t usual = 666;
    const Json& data = call.Data();
    // The first parameter chooses the kind of monster to become and may be left out. The action is
    // a temporary that executes within this statement.
    if (Monster* const monster = call.TargetMonster())
        TransformMonsterAction(*monster, call.Has(1) ? call.Whole(1) : usual,
            SafeRead::Bool(data, "fire_thing_transformed"_sym), SafeRead::GetString(data, "fire_simple_event_name"_sym),
            SafeRead::Bool(data, "persist_health"_sym))
            .Execute(call.Controller, call.IsUserAction);
}

namespace
{

// Plays a sequence, then the monster looks like the other graphic. Meanwhile its kind can't be stunned.
class Transformation : public base::Object
{
public:
    Transformation(Monster& monster, std::int32_t sequence, std::int32_t graphic)
        : monster(monster),
          graphic(graphic),
          ahead(New<engine::Drawable>(graphic))
    {
        // These switches belong to the definition, so they reach each monster that shares it.
        // Played turns them on again.
        AllowStun(false);
        // Plays only up to the last frame: at the end of a sequence the monster would take its next pose.
        constexpr std::int32_t last = std::numeric_limits<std::int32_t>::max();
        cancel = engine::PlayWithCallback::Play(monster.MonsterGraphic(), sequence, Bind<&Transformation::Played>(this),
            engine::Drawable::PlayMode::Forwards, 0, last);
        // The graphic belongs to the monster, so the sequence has to be cancelled when the monster
        // is deactivated.
        monster.OnDeactivate.Add(Bind<&Transformation::MonsterLeft>(this));
    }

private:
    void AllowStun(bool allow) const
    {
        monster.Def().HitStuns = allow;
        monster.Def().AllowStun = allow;
    }
    void MonsterLeft() { cancel(true); }
    void Played(bool finished) const
    {
        // Stuns are allowed again before the check, so an interrupted sequence restores them too.
        // Only a finished one goes on to change the graphic.
        AllowStun(true);
        if (!finished)
            return;
        monster.MonsterGraphic().LoadFromGraphicID(graphic);
        // Loading replaces the picture, so the pose is chosen afresh: standing if the monster has
        // reached its attack target, walking if not.
        monster.SetAnimation(monster.IsInRangeOfAttackTarget() ? "idle"_sym : "walk"_sym);
        monster.MonsterGraphic().play();
    }

    Monster& monster; // the play ends before it leaves
    const std::int32_t graphic;
    const Ref<engine::Drawable> ahead; // loads the graphic while the sequence plays
    engine::PlayWithCallback::CancelFunction cancel;
};

}

void TransformSequence(const ActionCall& call)
{
    const std::int32_t sequence = call.Whole(1);
    const std::int32_t graphic = call.Whole(2);
    if (Monster* const monster = call.SourceMonster())
        New<Transformation>(*monster, sequence, graphic);
}

void TellOfTransformed(const ActionCall& call)
{
    call.Controller.ActiveCampaign().EventDispatcher().FireThingsTransformed(
        SafeRead::Int(call.Data(), "amount"_sym, 1));
}

}
