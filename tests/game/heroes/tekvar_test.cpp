/*
 * Runs the hero's abilities in a party that is watched and in one that is not, and expects the
 * same numbers from both. Covered are extra experience for a core, bolts that make a monster take
 * more damage, and an attack whose many small hits are counted by the health lost.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/heroes/tekvar/tekvar_tikkor_core_toolbox_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

// In a party that somebody sees, or nobody.
struct Tekvar : HeroArena, testing::WithParamInterface<bool> {
    Tekvar() : HeroArena("tekvar", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }
};

}

TEST_P(Tekvar, HisPartysCoreLearnsMore)
{
    const auto complete = [this] { Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel()); };
    const Ref<Effect> ability = Grant(92210);
    complete();
    EXPECT_EQ(TekvarTikkorCoreToolboxHandler::GetPendingEXP(&hero), 0) << "there is no core";
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    cores.ReadData(*Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1}}})"));
    const TikkorCoreData& core = *cores.GetTikkorCoreData(2);
    const std::int32_t before = core.ExpTotal;
    for (int i = 0; i < 3; ++i)
        complete();
    // Each area gives 1 and an extra 0.4. Three make 3 + 1.2; the whole 1 of that extra is paid
    // out, and 0.2 stays pending.
    EXPECT_EQ(core.ExpTotal, before + 4) << "3 as usual, and 1.2";
    EXPECT_NEAR(*TekvarTikkorCoreToolboxHandler::GetPendingEXP(&hero), 0.2f, 1e-6);
    EXPECT_EQ(TekvarTikkorCoreToolboxHandler::GetAwardedEXP(&hero), 1);
    EXPECT_EQ(UserData::Instance().StatHandler().TekvarImALittleTikkorShortAndStout, 1);
    ability->UnApplyDestroy();
    EXPECT_FALSE(TekvarTikkorCoreToolboxHandler::GetAwardedEXP(&hero));
}

TEST_P(Tekvar, HisBoltsWeaken)
{
    const Ref<Effect> ability = Grant(92211);
    Monster& monster = Come({1200, 500});
    // Reads the monster's modifier after the hit, in rounded percent, so a bolt's own weakening is
    // already in it: 1.1 becomes 110.
    const auto hit = [&](std::int32_t attackID) {
        HeroAttackInstance& attack = BeginAttack(attackID);
        attack.DamageMonsterTarget(&monster.TargetReference(), 1, 1);
        attack.FinishedUse();
        return std::round(100 * static_cast<double>(monster.GetTakeDamageMod()));
    };
    EXPECT_EQ(hit(3001), 100);
    EXPECT_EQ(hit(518), 110);
    Run(3);
    EXPECT_EQ(hit(518), 120);
    Run(3);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(hit(518), 130) << "not more";
    // The first bolt still counted after 6 seconds, yet 5 seconds after the last one nothing is
    // left: a hit renews the time of those before it.
    Run(5);
    EXPECT_EQ(hit(3001), 100);
    // Leaves a fresh weakening behind, so that the end of the ability has something to take away.
    hit(518);
    ability->UnApplyDestroy();
    EXPECT_EQ(hit(3001), 100);
}

TEST_P(Tekvar, HisBoltsAreStrengthenedOnce)
{
    const Ref<Effect> ability = GrantBy(92213), more = Grant(92214);
    Monster& monster = Come({1200, 500});
    HeroAttackInstance& attack = BeginAttack(518);
    attack.DamageMonsterTarget(&monster.TargetReference(), 1, 1);
    attack.FinishedUse();
    EXPECT_NEAR(static_cast<double>(monster.GetTakeDamageMod()), 1.2, 1e-9);
    for (const Ref<Effect>& effect : {more, ability})
        effect->UnApplyDestroy();
}

TEST_P(Tekvar, TikkorsCrossTheField)
{
    const Monster &middle = Come({1200, 500}), &other = Come({900, 700});
    Strike(92212, 5);
    EXPECT_FALSE(hero.Attacking());
    Run(10);
    for (const Monster* const monster : {&middle, &other}) {
        // A single hit does a hundredth of the attack's damage, so this is the number of hits, and
        // it must be whole.
        const double hits = 100 * static_cast<double>((1e9 - monster->Health()) / Damage(92212));
        EXPECT_NEAR(hits, std::round(hits), 1e-4);
        EXPECT_GT(hits, 4);
        EXPECT_LT(hits, 40);
    }
}

// In a catch-up, too. A fifth of the hundred passes each monster.
TEST_P(Tekvar, TikkorsStepOverNobody)
{
    std::vector<const Monster*> row;
    for (const float x : {700.f, 830.f, 960.f, 1090.f, 1220.f})
        row.push_back(&Come({x, 500}));
    Strike(92212, 0.1);
    Run(15, 0.2);
    double hits = 0;
    for (const Monster* const monster : row)
        hits += 100 * static_cast<double>((1e9 - monster->Health()) / Damage(92212));
    // A fifth of a hundred is 20 per monster, 100 in all; asking for more than 80 leaves room for
    // scatter, but not for long steps that jump over a monster.
    EXPECT_GT(hits, 5 * 16);
}

INSTANTIATE_TEST_SUITE_P(Heroes, Tekvar, testing::Bool(),
    [](const testing::TestParamInfo<bool>& seen) { return seen.param ? "Seen" : "Unseen"; });
