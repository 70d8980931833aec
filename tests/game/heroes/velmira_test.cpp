/*
 * Checks three abilities: portents handed to the neighbours in the formation, judgement passed on
 * arriving monsters, and a sign left by an attack. Each test grants or uses the ability, then
 * changes who is present, by benching heroes or by removing or reviving monsters, and checks that
 * the effects follow.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/velmira/velmira_portent_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Velmira : HeroArena {
    Velmira() : HeroArena("velmira") { }
};

}

TEST_F(Velmira, GivesPortentsToThoseBesideHer)
{
    const Ref<Effect> more = Grant(90004);
    const Ref<Effect> ability = Grant(90002);
    const auto& portents = *ability->BaseEffectKey().GetActiveEffectKeyHandler<VelmiraPortentHandler>();
    const auto beside = Party().Controller()->GetFormation().ProcessTargetsFromKey(ability, "adj"_sym, &Place());
    ASSERT_FALSE(beside.empty());
    Hero& neighbour = *beside.front()->GetHero();
    // Each neighbour with a portent adds 20 to the total, so 40 would mean two of them.
    const auto count = [&] { return double(portents.GetTotalGivenPortentAmount()) / 20; };
    Run(0.3);
    EXPECT_EQ(count(), beside.size());
    EXPECT_TRUE(neighbour.CheckHasEffect("portented"_sym, false) && neighbour.CheckHasEffect("blessed"_sym, false));
    EXPECT_NEAR(portents.GetPortentTimeLeft(), 5.8, 0.3);
    beside.front()->Init(nullptr);
    // A neighbour who leaves loses the portent almost at once, long before the time for the next
    // one.
    Run(0.1);
    EXPECT_EQ(count(), beside.size() - 1);
    EXPECT_FALSE(neighbour.CheckHasEffect("portented"_sym, false));

    beside.front()->Init(&neighbour);
    Place().Init(nullptr);
    Run(10);
    EXPECT_EQ(count(), 0) << "while she is benched";
    Place().Init(&hero);
    // Longer than the time between portents, which is about 6, so a new round must have come since
    // her return.
    Run(6.5);
    EXPECT_EQ(count(), beside.size());
    ability->UnApplyDestroy();
    more->UnApplyDestroy();
    EXPECT_FALSE(neighbour.CheckHasEffect("portented"_sym, false));
}

TEST_F(Velmira, JudgesMonsters)
{
    const Ref<Effect> ability = Grant(90005);
    EffectKeyHandler& chance = ability->BaseEffectKey();
    const auto stacks = [&] { return ability->GetEffectKeyAtIndex(1)->Stacks()->StackCount(); };
    Come({1200, 500});
    EXPECT_EQ(stacks(), 0);
    Monster& boss = Come({1200, 500}, 1e9, true);
    EXPECT_EQ(stacks(), 4);
    // At 100 the chance is a certainty, so the next monster is sure to be judged.
    chance.SetEffectAmount(100);
    Monster& other = Come({1200, 500});
    EXPECT_EQ(stacks(), 5);
    EXPECT_TRUE(other.EffectKeys().HasEffect("judged"_sym, ParentMode::DontIncludeParents));
    GetArea().DeactivateMonster(boss);
    // The boss had brought 4 of the 5 stacks and takes them along, though it was removed and not
    // killed.
    EXPECT_EQ(stacks(), 1);
    ability->UnApplyDestroy();
    EXPECT_FALSE(other.EffectKeys().HasEffect("judged"_sym, ParentMode::DontIncludeParents));
}

TEST_F(Velmira, HerSignsEndWithALife)
{
    Monster& monster = Come({1200, 500});
    const auto hasSign = [&] {
        return monster.EffectKeys().HasEffect("increase_monster_damage_taken"_sym, ParentMode::DontIncludeParents);
    };
    // It rises 2 after its death as the same object, so an effect that was not cleared would still
    // be on it. The run of 4 leaves time for that.
    monster.Def().UndeadRespawnTime = 2;
    Strike(90001, 1);
    EXPECT_TRUE(hasSign());
    Hit(monster, 1e12);
    Run(4);
    EXPECT_TRUE(monster.IsAlive()) << "it has risen again";
    EXPECT_FALSE(hasSign());
}
