/*
 * Tests the effects of one hero in a small arena where monsters are placed by hand and blows are
 * dealt directly. The fixture grants two effects while it is built, and each test then reads the
 * stack count of the second as its measure. One test follows a chain of bursts after a kill, one
 * the stacks gained from harm to heroes, and one his ultimate.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Thyvarn : HeroArena {
    Thyvarn() : HeroArena("thyvarn", {.heroes = {{1001, 5}, {73}}, .watched = true}, 73) { }

    std::int64_t Excitement() const { return excitement->GetEffectKeyAtIndex(1)->Stacks()->StackCount(); }

    // Both grants run after the arena base is constructed, in the order written here, so they are
    // in force before a test body starts.
    const Ref<Effect> celebration = Grant(90101);
    const Ref<Effect> excitement = Grant(90103);
};

}

TEST_F(Thyvarn, MonstersBurstOneAfterTheOther)
{
    // Puts down a monster with 100 health at x 800 and deals it 1000, so each call is a certain
    // kill credited to the hero.
    const auto kill = [this] { Come({800, 500}, 100).DamageMonster(1000, MonsterDamageCategory::DPS, &hero); };
    Monster& tough = Come({1000, 500}, 1e6);
    Monster& far = Come({1101, 500}, 1e6);
    kill();
    EXPECT_EQ(Excitement(), 0) << "he is no celebrant";
    const Ref<Effect> celebrants = Grant(90102);
    Come({900, 500}, 400);
    kill();
    // The kill at x 800 bursts and sets off the one at x 900. Tough stands 200 and 100 from them
    // and loses 2e4 in all, while far, 201 from the nearer one, loses nothing.
    EXPECT_EQ(double(tough.Health()), 1e6 - 2e4);
    EXPECT_TRUE(tough.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
    EXPECT_EQ(double(far.Health()), 1e6);
    EXPECT_EQ(Excitement(), 2 + 3);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(UserData::Instance().StatHandler().ThyvarnCelebrationExplosions, 2);
    const Ref<Effect> more = Grant(90104);
    Come({900, 500}, 400);
    kill();
    // The count carries on from 5, and the extra effect adds 4 to what the same pair of kills
    // brought before.
    EXPECT_EQ(Excitement(), 5 + 3 + 4);
    for (const Ref<Effect>& effect : {celebrants, more})
        effect->UnApplyDestroy();
}

TEST_F(Thyvarn, MishapsExciteHim)
{
    ASSERT_LT(GetHero(1001).SlotColumn(), hero.SlotColumn());
    for (Hero* const damaged : {&GetHero(1001), &hero})
        Party().Events().FireHeroDamaged(*damaged, 1, 1);
    EXPECT_EQ(Excitement(), 5);
    GetHero(1001).KillHero(true);
    // Of the 105, 5 is for the blow itself, the same amount the two damage events above brought
    // together.
    EXPECT_EQ(Excitement(), 5 + 105) << "the blow counts as well";
}

TEST_F(Thyvarn, HisSpiritStrikesAllOnce)
{
    std::vector<Monster*> monsters;
    for (const float x : {800, 1000, 1210})
        monsters.push_back(&Come({x, 500}));
    const Quad damage = hero.AttackDamage(*hero.OwnAttack(90101));
    Strike(90101, 8);
    for (const Monster* const monster : monsters)
        EXPECT_EQ(monster->MaxHealth() - monster->Health(), damage);
    EXPECT_EQ(Excitement(), 300);
}
