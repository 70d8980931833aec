/*
 * Puts one hero into an arena and checks his abilities by what they leave behind: the area
 * reached, stack counts, health and the graphic shown. The tests grant effects, fire party events
 * by hand or let game time run, and compare the state afterwards. Sprint and steelbones stacks
 * live in the global user stats, so starting amounts are written there before the ability is put
 * in place, and totals are read from there again at the end.
 */
#include "engine/core/enter_frame_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/effects/heroes/tarvu/tarvu_healing_nuvv_handler.h"
#include "game/effects/heroes/tarvu/tarvu_steelbones_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tarvu : HeroArena {
    Tarvu() : HeroArena("tarvu") { }

    std::int32_t Level() const { return GetArea().GetAreaLevel()->Level(); }

    UserStatHandler& stats = UserData::Instance().StatHandler();
};

}

TEST_F(Tarvu, SkipsAreas)
{
    stats.TarvuSprintStacks = 14;
    const Ref<Effect> effect = Grant(90201);
    const EffectStacks& sprint = *effect->BaseEffectKey().Stacks();
    ASSERT_EQ(Level(), 1);
    const auto told = [&] { return effect->CustomDescriptionData()["stack_consume_percent"_sym].As<double>(); };
    const Ref<Effect> other
        = Apply(hero, *Json::Parse(R"({"effect_string": "tarvu_unnatural_haste_stack_consume_percent_override,50"})"));
    EXPECT_EQ(told(), 50);
    // The override must be gone before the area is completed, or the skip would cost half of the
    // stacks instead of a quarter.
    other->UnApplyDestroy();
    EXPECT_EQ(told(), 25);
    OstvarsGameController& party = *Party().Controller();
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    party.ActiveCampaign().SetHighestAvailableAreaLevel(2);
    FormationCharacter& figure = hero.Slot()->HeroGraphic();
    figure.Hit();
    party.SetActiveAreaByID(2, true);
    EXPECT_FALSE(figure.HeroGraphic().AnimationCompleted) << "the end of that pose would cut his leap short";
    Run(20);
    EXPECT_EQ(Level(), 3);
    EXPECT_EQ(figure.Position(), figure.DefaultPosition);
    // A quarter of 14 is 3.5, rounded up to 4, and 14 - 4 leaves 10. The party was sent to area 2
    // and stands in 3, so it paid for one skipped area.
    EXPECT_EQ(sprint.StackCount(), 10) << "3.5 are 4";
    EXPECT_EQ(stats.TarvuAreasSkipped, 1);
    effect->UnApplyDestroy();
    EXPECT_EQ(stats.TarvuSprintStacks, 10);
}

TEST_F(Tarvu, ResetsTurnSteelbonesIntoSprintStacks)
{
    stats.TarvuSteelbonesStacks = 7;
    stats.TarvuSprintStacks = 5;
    hero.UnlockUpgrade(3450, Party());
    const Ref<ResetInfo> reset = Party().ResetHandler().GenerateCurrentResetInfo();
    hero.UnlockUpgrade(3452, Party()); // its chance is huge
    Party().Events().FireAdventureReset(*reset);
    EXPECT_EQ(stats.TarvuSteelbonesStacks, 0);
    // All 7 steelbones stacks are added to the 5 sprint stacks he had, which makes 12.
    EXPECT_EQ(stats.TarvuSprintStacks, 12);
}

TEST_F(Tarvu, WearsArmorWhileHeIsAttacked)
{
    const Ref<Effect> effect = Grant(90202);
    const auto& steelbones = *effect->BaseEffectKey().GetActiveEffectKeyHandler<TarvuSteelbonesHandler>();
    Monster& monster = Come({1000, 500});
    hero.Slot()->AddAttacker(monster);
    const Ref<AttackDef> bite = New<AttackDef>();
    Party().Events().FireHeroAttacked(hero, monster, *bite, CritInstance());
    EXPECT_EQ(steelbones.SteelbonesStackCount(), 1);
    Run(1);
    EXPECT_EQ(hero.HeroGraphic(), 7347);
    hero.Slot()->RemoveAttacker(monster);
    // The armor outlasts the last attacker: it is still on after 4 seconds and off after 7.
    Run(4);
    EXPECT_EQ(hero.HeroGraphic(), 7347);
    Run(3);
    EXPECT_EQ(hero.HeroGraphic(), hero.GraphicID());
    effect->UnApplyDestroy();
    EXPECT_EQ(stats.TarvuSteelbonesStacks, 1);
}

TEST_F(Tarvu, NuvvHealsHim)
{
    const double health = hero.MaxHealth();
    const Ref<Effect> effect = Grant(90203);
    // The three hits are gathered, and half of their sum is added to his maximum health: (10 + 20
    // + 30) / 2 = 30.
    for (const double damage : {10, 20, 30})
        Party().Events().FireHeroDamaged(hero, damage, damage);
    EXPECT_EQ(hero.MaxHealth(), health + 30);
    // This hit comes while the bonus of 30 runs, so it does not raise it. When that bonus ends,
    // between 5 and 7 seconds later, half of this hit takes its place: 10 / 2 = 5.
    Party().Events().FireHeroDamaged(hero, 10, 10);
    Run(5);
    EXPECT_EQ(hero.MaxHealth(), health + 30);
    Run(2);
    EXPECT_EQ(hero.MaxHealth(), health + 5) << "time is up";
    effect->UnApplyDestroy();
    EXPECT_EQ(hero.MaxHealth(), health);
}

TEST_F(Tarvu, NuvvTurnsRoundWhenHeLivesAgain)
{
    const Ref<Effect> effect = Grant(90203);
    const FormationCharacter& nuvv = *Place().Companion();
    Run(3);
    hero.KillHero(true);
    Run(0.8);
    EXPECT_LT(nuvv.X(), nuvv.DefaultPosition.x);
    // Health above zero brings him back while the companion is away to the left, so it has to turn
    // and return to its place.
    hero.SetHealth(hero.GetMaxHealthIfAlive());
    Run(3);
    EXPECT_EQ(nuvv.Position(), nuvv.DefaultPosition);
    EXPECT_TRUE(nuvv.ShouldBeVisible());
    effect->UnApplyDestroy();
    EXPECT_FALSE(nuvv.ShouldBeVisible());
}

TEST_F(Tarvu, HisSwarmHurtsOnBothWays)
{
    std::vector<Monster*> monsters;
    for (const float x : {700, 900, 1900})
        monsters.push_back(&Come({x, 500}));
    const Quad damage = Damage(90201);
    Strike(90201, 10);
    std::vector<double> times;
    for (const Monster* const monster : monsters)
        times.push_back(double((monster->MaxHealth() - monster->Health()) / damage));
    EXPECT_EQ(times, std::vector<double>({3, 3, 0}));
}

TEST_F(Tarvu, HisSwarmSparesWhoComesWhenItHasTurned)
{
    const Monster& passed = Come({1000, 500});
    Monster& late = Come({1900, 500});
    const Quad twice = passed.MaxHealth() - 3 * Damage(90204);
    const auto come = [&] {
        if (passed.Health() == twice)
            late.SetX(1100);
    };
    engine::EnterFrameManager::Instance().Add(&late, Bind(&late, come)); // goes before the swarm
    Strike(90204, 0);
    // Steps of 0.02 seconds let the callback look between the hits; a hundred of them make 2
    // seconds.
    for (int i = 0; i < 100; ++i)
        Run(0.02, 0.02);
    // The callback refers to locals of this test, so it must be gone before they are.
    engine::EnterFrameManager::Instance().Remove(&late);
    EXPECT_EQ(passed.Health(), twice);
    EXPECT_EQ(late.Health(), late.MaxHealth());
}
