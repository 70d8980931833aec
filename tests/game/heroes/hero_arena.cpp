/*
 * Sets up a battle in which nothing happens unless a test asks for it, and offers the steps the
 * hero tests share. Enter loads the definitions and begins the battle, then the constructor pauses
 * all base attacks. Tests grant effects, call monsters and launch attacks from there.
 */
#include "tests/game/heroes/hero_arena.h"

#include "base/text.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/monster_target.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "platform/files/files.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

// Enter runs while hero is being initialised, so it must not use hero or place. The slot is read
// from hero, which therefore has to be declared before place.
HeroArena::HeroArena(std::string_view record, const Start& start, std::int32_t id)
    : hero(Enter(record, start, id)),
      place(*hero.Slot())
{
    for (const Member& member : start.heroes)
        pauses[member.id] = GetHero(member.id).PauseAttacks(AttacksPausedFlags::Base);
}

Hero& HeroArena::Enter(std::string_view record, const Start& start, std::int32_t id)
{
    Define(platform::ReadFile(base::Concat("tests/game/heroes/", record, ".json")).value());
    // No monsters spawn by themselves and the quest goal is out of reach. This must come before
    // Begin, which starts from these definitions.
    Define(
        R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000, "min_spawns": 0, "max_spawns": 0}}],
        "quest_defines": [{"id": 7001, "goal_amount": 1000000}]})");
    UseLongFigures();
    Begin(start);
    return GetHero(id);
}

Area& HeroArena::GetArea() const
{
    return Party().Controller()->GetArea();
}

Ref<Effect> HeroArena::Grant(Hero& to, std::int32_t effect)
{
    return Apply(to, *OstvarsGameDataSet::Instance().GetEffectDefByID(effect));
}

Ref<Effect> HeroArena::GrantBy(std::int32_t id)
{
    // The upgrade becomes the source of the effect. Only its first effect is used, so it needs at
    // least one.
    UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id);
    const auto effect = New<Effect>(Party().Controller(), upgrade, upgrade->EffectDefs.front(), &hero);
    effect->SetOwner(&hero);
    effect->CheckRequirementsAndApply();
    return effect;
}

void HeroArena::LetAttack(std::int32_t id)
{
    // Gives back the pause taken in the constructor, so id must be one of the heroes the arena
    // started with.
    GetHero(id).ResumeAttacks(pauses[id]);
}

Monster& HeroArena::Come(Vector2 at, double health, bool isBoss)
{
    // With no speed and its attacks paused, the monster stays where it is put and harms nobody.
    Monster& monster = CallMonster(
        Party(), {.Health = health, .At = at, .IsBoss = isBoss, .Change = [](MonsterDef& def) { def.Speed = 0; }});
    monster.SetPauseAttacks(true);
    return monster;
}

void HeroArena::Strike(std::int32_t attack, double seconds)
{
    // The replaced ultimate stays with the hero after the call.
    hero.SetNewUltimateAttack(attack, false);
    hero.SetUltimateAttackReady();
    Run(seconds);
}

Quad HeroArena::Damage(std::int32_t attack) const
{
    return hero.AttackDamage(*OstvarsGameDataSet::Instance().GetAttackDefByID(attack));
}

// The attack must be one of the hero's own, and the caller ends it with FinishedUse.
HeroAttackInstance& HeroArena::BeginAttack(std::int32_t attack)
{
    return HeroAttackInstance::GetNewAttack(
        *Party().Controller(), place.HeroGraphic(), hero, *hero.OwnAttack(attack), true);
}

void HeroArena::Hit(Monster& monster, Quad damage)
{
    HeroAttackInstance& attack = BeginAttack();
    attack.DamageMonsterTarget(&monster.TargetReference(), damage, 1);
    attack.FinishedUse();
}
