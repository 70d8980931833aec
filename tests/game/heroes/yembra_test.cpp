/*
 * Checks a hero with two changes of shape: a curse that turns her into a tiger after three
 * attacks, and an ultimate during which she wears a mask while companions fight beside her. Her
 * graphic ID tells the tests which shape she has, and the curse's handler tells whether the tiger
 * form is active. Both changes take time, so the tests let the arena run between cause and check.
 * The last test lets the curse and the companions overlap.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/yembra/yembra_weretiger_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t mask = 3619, tiger = 3620;

struct Yembra : HeroArena {
    Yembra() : HeroArena("yembra") { }
    void Attack()
    {
        HeroAttackInstance& attack = BeginAttack();
        hero.OnAttackEnded(attack);
        attack.FinishedUse();
    }
    // Initialized after the HeroArena base and before a test grants anything, so it holds her
    // graphic from before a change of shape.
    const std::int32_t human = hero.HeroGraphic();
};

struct YembraWithTigers : Yembra {
    YembraWithTigers()
    {
        hero.Def().CompanionGraphics.assign(2, {.GraphicId = 20001, .OffsetX = 40, .OffsetY = 30});
        // Emptying the place and seating her again makes it take up the companion graphics that
        // were just put into her definition.
        Place().Init(nullptr);
        Place().Init(&hero);
    }
};

}

TEST_F(Yembra, TurnsIntoATiger)
{
    const Ref<Effect> ability = Grant(90002);
    const auto& curse = *ability->BaseEffectKey().GetActiveEffectKeyHandler<YembraWeretigerHandler>();
    const auto bar = [this] {
        Run(0.1);
        return hero.OverlayGraphics().front()->Properties.FramePercent.value_or(-1);
    };
    Attack();
    // One of the three attacks the curse needs has been made, so the bar stands at a third. A
    // missing percentage would read as -1 and fail here.
    EXPECT_NEAR(bar(), 1 / 3., 1e-6);
    Attack();
    EXPECT_EQ(curse.GetDescription(), "Current State: Human, Transforming in: 1 Attack");
    Attack();
    EXPECT_FALSE(curse.InTigerForm()) << "it takes a moment";
    Run(5);
    EXPECT_TRUE(curse.InTigerForm());
    EXPECT_EQ(hero.HeroGraphic(), tiger);
    EXPECT_TRUE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));
    EXPECT_GT(bar(), 0.5);
    Run(12);
    EXPECT_FALSE(curse.InTigerForm());
    EXPECT_EQ(hero.HeroGraphic(), human);
    EXPECT_FALSE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false));

    for (int i = 0; i < 3; ++i)
        Attack();
    Run(5);
    EXPECT_EQ(hero.HeroGraphic(), tiger);
    // Removed in the middle of the tiger form, the ability has to give her usual graphic back at
    // once, without waiting for the form to run out.
    ability->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), human);
}

TEST_F(YembraWithTigers, CallsThem)
{
    Monster& monster = Come({900, 500});
    Strike(90001, 6);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(hero.HeroGraphic(), mask);
    EXPECT_TRUE(hero.CheckHasEffect("yembra_ultimate"_sym, false));
    EXPECT_TRUE(Place().Companion()->ShouldBeVisible());
    Run(6);
    EXPECT_LT(monster.Health(), monster.MaxHealth());

    hero.SetUltimateAttackReady();
    Run(10);
    EXPECT_FALSE(hero.Attacking()) << "she has sent them away and called them again";
    EXPECT_EQ(hero.HeroGraphic(), mask);
    // Small steps stop the loop just after the effect ends, while she still wears the mask; one
    // long run would pass over that moment. The bound of 300 steps, 30 in all, keeps the test from
    // hanging if the effect never ends.
    for (int i = 0; i < 300 && hero.CheckHasEffect("yembra_ultimate"_sym, false); ++i)
        Run(0.1);
    EXPECT_EQ(hero.HeroGraphic(), mask);
    EXPECT_TRUE(hero.UltAttacksPaused()) << "while she takes it off";
    Run(10);
    EXPECT_FALSE(hero.CheckHasEffect("yembra_ultimate"_sym, false));
    EXPECT_EQ(hero.HeroGraphic(), human);
    EXPECT_FALSE(hero.UltAttacksPaused());
    EXPECT_FALSE(Place().Companion()->ShouldBeVisible());
}

TEST_F(YembraWithTigers, StrikeWhoeverComes)
{
    Strike(90001, 12);
    // The monster arrives after the ultimate has been used, so its whole loss comes from the
    // companions: exactly two strikes of attack 90003.
    const Monster& monster = Come({900, 500});
    Run(2);
    EXPECT_EQ(monster.MaxHealth() - monster.Health(), 2 * hero.AttackDamage(*hero.OwnAttack(90003)));
}

TEST_F(YembraWithTigers, HoldOffTheEndOfTheCurse)
{
    const Ref<Effect> ability = Grant(90002);
    const auto& curse = *ability->BaseEffectKey().GetActiveEffectKeyHandler<YembraWeretigerHandler>();
    Strike(90001, 6);
    for (int i = 0; i < 3; ++i)
        Attack();
    Run(13);
    EXPECT_TRUE(curse.InTigerForm());
    // The companions' time runs out while her place is empty. Once she is back the curse must
    // still come to its end and not go on waiting for them.
    Place().Init(nullptr);
    Run(20); // they leave while she is benched
    Place().Init(&hero);
    Run(10);
    EXPECT_FALSE(curse.InTigerForm());
}
