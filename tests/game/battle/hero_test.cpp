#include "game/battle/heroes/hero.h"

#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

TEST_F(BattleWorld, AHeroFightsWithItsOwnAttacks)
{
    LoadDefinitions({"hero_defines"_sym, "attack_defines"_sym});
    HeroDef& def = *OstvarsGameDataSet::Instance().GetHeroDefByID(1001);
    const Ref<Hero> hero = New<Hero>(def), twin = New<Hero>(def);
    ASSERT_NE(hero->BaseAttack(), nullptr);
    EXPECT_EQ(hero->BaseAttack()->ID, def.BaseAttackID);
    EXPECT_NE(hero->BaseAttack(), def.BaseAttack());
    EXPECT_FALSE(hero->AttackReady());
    hero->BaseAttack()->SetCooldownTimer(0);
    EXPECT_EQ(hero->ReadyAttack(), hero->BaseAttack());
    EXPECT_FALSE(twin->AttackReady());
    EXPECT_EQ(hero->OwnAttack(hero->BaseAttack()->ID), hero->BaseAttack());
    EXPECT_EQ(hero->OwnAttack(-7), nullptr);
}
