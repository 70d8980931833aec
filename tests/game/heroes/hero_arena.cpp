#include "tests/game/heroes/hero_arena.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "platform/files/files.h"

using namespace game;

HeroArena::HeroArena(std::string_view record, std::string_view account, std::string_view party)
    : hero(Enter(record, account, party)),
      place(*hero.Slot())
{
}

Hero& HeroArena::Enter(std::string_view record, std::string_view account, std::string_view party)
{
    Define(platform::ReadFile(base::Concat("tests/game/heroes/", record, ".json")).value());
    Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}]})");
    UseLongFigures();
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}},
        .watched = true,
        .account = account,
        .party = party});
    for (const std::int32_t id : {1001, 1002, 1003})
        GetHero(id).PauseAttacks(AttacksPausedFlags::Base);
    return GetHero(1001);
}

Area& HeroArena::GetArea() const
{
    return Party().Controller()->GetArea();
}

Ref<Effect> HeroArena::Grant(std::int32_t effect)
{
    return Apply(hero, *OstvarsGameDataSet::Instance().GetEffectDefByID(effect));
}

Monster& HeroArena::Come(Vector2 at, double health, bool isBoss)
{
    const Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(2001, {}, isBoss);
    def->HealthRanges.front().MaxHealth = health;
    def->HealthRanges.front().DontOverrideMaxHealth = true;
    def->Speed = 0;
    Monster* const monster = GetArea().ActivateMonster(def, nullptr, at, true);
    monster->DoneTransitioning();
    return *monster;
}

void HeroArena::Strike(std::int32_t attack, double seconds)
{
    hero.SetNewUltimateAttack(attack, false);
    hero.SetUltimateAttackReady();
    Run(seconds);
}

Quad HeroArena::Damage(std::int32_t attack) const
{
    return hero.AttackDamage(*OstvarsGameDataSet::Instance().GetAttackDefByID(attack));
}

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
