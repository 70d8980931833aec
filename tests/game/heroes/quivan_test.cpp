/*
 * Tests a transformation that is set off by every third finished attack, and an attack with
 * lasting blades. While the grip holds, the hero has another graphic, a name in quotation marks
 * and a strength effect, all of which have to vanish when it runs out or the ability is removed.
 * EndAttacks feeds the counter through party events without real fighting, and Run lets the time
 * of the grip pass. The blade test checks both settings of the headless mode and also that no
 * barrier object is left over.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/heroes/quivan/quivan_in_the_grip_of_morvek_rex_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/heroes/quivan_ultimate.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Quivan : HeroArena {
    Quivan() : HeroArena("quivan") { }

    // The attacks belong to hero 1002, so the counter must also take those of others in the party.
    // Each instance is released only after the event, because the event still refers to it.
    void EndAttacks(std::int32_t count)
    {
        for (; count > 0; --count) {
            HeroAttackInstance& attack = BeginAttack();
            Party().Events().FireHeroAttackEnded(GetHero(1002), attack);
            attack.FinishedUse();
        }
    }
    bool IsStrong() { return hero.CheckHasEffect("strength"_sym, false); }
};

}

TEST_F(Quivan, FallsIntoMorveksGrip)
{
    using H = QuivanInTheGripOfMorvekRexHandler;
    const Quad& sorrow = UserData::Instance().StatHandler().GetStatValue("quivan_my_sorrow_for_your_troubles"_sym);
    Ref<Effect> ability = Grant(92431);
    const std::int32_t usual = hero.HeroGraphic();
    const std::string name = hero.Def().Name();
    // Needs an overlay on the hero with its FramePercent set, so it is read only while the ability
    // is applied.
    const auto gauge = [&] { return *hero.OverlayGraphics().front()->Properties.FramePercent; };
    EndAttacks(2);
    EXPECT_EQ(H::GetCurrentAttackCount(&hero), 2);
    // Two of the three attacks needed fill the gauge to 2/3.
    EXPECT_NEAR(gauge(), 2. / 3, 1e-6);
    // The count outlives the ability: after the new grant one more attack is enough, 2 + 1 = 3.
    ability->UnApplyDestroy();
    ability = Grant(92431);
    EXPECT_FALSE(H::IsActive(&hero));
    EndAttacks(1);
    EXPECT_TRUE(H::IsActive(&hero));
    EXPECT_EQ(H::GetMorvekDuration(&hero), 6);
    // Attacks during the grip don't count towards the next one, so the counter stays at 0.
    EndAttacks(2);
    EXPECT_EQ(H::GetCurrentAttackCount(&hero), 0);
    Run(4.5);
    EXPECT_EQ(hero.HeroGraphic(), 17717);
    EXPECT_EQ(hero.Def().Name(), "\"" + name + "\"");
    EXPECT_TRUE(IsStrong());
    // The gauge now runs down with time; 4.5 of the 6 seconds are over, so less than half may be
    // left.
    EXPECT_LT(gauge(), 0.5);
    Run(6);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_EQ(hero.Def().Name(), name);
    EXPECT_FALSE(IsStrong());
    EXPECT_EQ(sorrow, 0);
    EndAttacks(3);
    // The first grip left this stat at 0, the second raises it to 1 as soon as it begins.
    EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("quivan_my_sorrow_for_your_troubles"_sym), 1);
    Run(4.5);
    // Removal in the middle of the grip must restore graphic and strength at once, with no Run in
    // between.
    ability->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(IsStrong());
}

TEST_F(Quivan, IsSeizedWhileHeTurnsBack)
{
    const Ref<Effect> ability = Grant(92431);
    const std::int32_t usual = hero.HeroGraphic();
    EndAttacks(3);
    // The grip of 6 seconds ended one second ago. Three new attacks at this moment must start a
    // full second grip, and that one must end normally too.
    Run(7);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EndAttacks(3);
    Run(4.5);
    EXPECT_EQ(hero.HeroGraphic(), 17717);
    EXPECT_TRUE(IsStrong());
    Run(6);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(IsStrong());
    ability->UnApplyDestroy();
}

TEST_F(Quivan, BladesStrikeWhoeverComes)
{
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const Rect field = Party().Controller()->PlayAreaRect().PlayArea();
        const float middle = field.y + field.height / 2;
        Monster& passed = Come({900, middle});
        Come({1700, middle}); // the projectile stops at the last monster
        // Lost health in units of one hit, so 1 means struck exactly once.
        const auto strokes
            = [&](Monster& monster) { return static_cast<double>((1e9 - monster.Health()) / Damage(92432)); };
        Strike(92432, 3);
        EXPECT_EQ(strokes(passed), 1);
        // Arrives after the strike, so only blades that remain on the field can hurt it. The
        // monster already struck must stay at one stroke.
        Monster& late = Come({1350, middle});
        late.PushBack(330, true, 0);
        Run(2, 0.02); // the projectile flies fast
        EXPECT_GE(strokes(late), 1);
        EXPECT_EQ(strokes(passed), 1);
        Run(4);
        EXPECT_FALSE(hero.Attacking());
        EXPECT_EQ(base::Object::Count<BladeBarrier>(), 0u);
        GetArea().KillAllMonsters();
    }
}

TEST_F(Quivan, TurnsBackAfterAGripShorterThanItsChange)
{
    const std::int32_t usual = hero.HeroGraphic();
    // Built by hand with a duration of 0.5 and an attack count of 1: a single attack sets off a
    // grip that is over before the change of figure is complete.
    const Ref<Effect> ability = Apply(hero, *base::Json::Parse(R"({"effect_keys": [
        {"effect_string": "in_the_grip_of_morvek_rex,0.5", "attack_count": 1}]})"));
    EndAttacks(1);
    Run(10);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    ability->UnApplyDestroy();
}
