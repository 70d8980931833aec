#pragma once

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"

// A party that attacks only when it is told to, and only those monsters that the test calls. The abilities and attacks
// stand in the hero's record beside the test.
//
//     struct Velmira : HeroStage {
//         Velmira() : HeroStage("velmira") { }
//     };
class HeroStage : public BattleParty
{
protected:
    explicit HeroStage(
        std::string_view record, const Start& start = {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = true})
    {
        Define(*platform::ReadFile(base::Concat("tests/game/heroes/", record, ".json")));
        Define(
            R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000, "min_spawns": 0, "max_spawns": 0}}],
            "quest_defines": [{"id": 7001, "goal_amount": 1000000}]})");
        UseLongFigures();
        Logs = false;
        Begin(start);
        for (const Member& member : start.heroes)
            pauses[member.id] = GetHero(member.id).PauseAttacks(game::AttacksPausedFlags::Base);
    }

    game::Area& Field() const { return Party().Controller()->GetArea(); }
    // Stands still and attacks nobody.
    game::Monster& Come(base::Vector2 place, double health = 1e9, bool boss = false)
    {
        const base::Ref<game::MonsterDef> def = Field().GetAreaLevel()->CreateMonsterDef(2001);
        def->HealthRanges.front().MaxHealth = health;
        def->HealthRanges.front().DontOverrideMaxHealth = true;
        def->StaticMonster = true;
        def->StaticPosition = place;
        def->Boss = boss;
        game::Monster* const monster = Field().ActivateMonster(def, nullptr, place, true);
        monster->DoneTransitioning();
        monster->SetPauseAttacks(true);
        return *monster;
    }
    base::Ref<game::Effect> Grant(game::Hero& hero, std::int32_t effect)
    {
        return Apply(hero, *game::OstvarsGameDataSet::Instance().GetEffectDefByID(effect));
    }
    void LetAttack(std::int32_t hero) { GetHero(hero).ResumeAttacks(pauses[hero]); }
    void UseUltimate(game::Hero& hero, std::int32_t attack, double seconds)
    {
        hero.SetNewUltimateAttack(attack, false);
        hero.SetUltimateAttackReady();
        Run(0.2);
        EXPECT_TRUE(hero.UltimateAttack()->Active);
        Run(seconds);
        EXPECT_FALSE(hero.UltimateAttack()->Active);
    }

private:
    base::Dictionary<std::int32_t, std::uint32_t> pauses; // of base attacks, by hero
};
