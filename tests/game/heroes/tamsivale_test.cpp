/*
 * Tests the hero "tamsivale": a mask she wears while monsters attack her, and an attack that
 * erupts below the nearest monster. The mask test reads the same state in several ways, as
 * graphic, overlays, damage and description texts, before, during and after an attack. The
 * eruption test measures lost health and runs with the arena watched and unwatched.
 */
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/effects/heroes/tamsivale/tamsivale_bimmeli_mask_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tamsivale : HeroArena {
    // The default value lets TEST_F create the fixture, which needs a constructor without
    // arguments; the derived fixture passes its parameter instead.
    explicit Tamsivale(bool watched = true)
        : HeroArena("tamsivale", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }
    bool Masked() const { return hero.HeroGraphic() == 9095; }
};

struct TamsivaleSeenOrNot : Tamsivale, testing::WithParamInterface<bool> {
    TamsivaleSeenOrNot() : Tamsivale(GetParam()) { }
};

}

TEST_F(Tamsivale, WearsTheMaskWhileMonstersAttack)
{
    const Ref<Effect> story = Grant(720), ability = Grant(91990);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<TamsivaleBimmeliMaskHandler>(&hero);
    Monster& attacker = Come({1200, 500});
    // Both values are taken before anyone attacks her, to compare with later.
    const std::size_t without = hero.OverlayGraphics().size();
    const double usual = double(hero.DPS());
    EXPECT_FALSE(Masked());
    EXPECT_EQ(handler.GetToolsCharmDescirption(false),
        "\n\nStacks Multiplicatively\nCurrent Stacks: 1\nPost Stack Buff: 100%\nPost Stack Multiplier: 100%\n"
        "Total Damage Buff: (inactive) 100%\n"
        "Story Time provides 20% of the total bonus as a Gold Find modifier at 3 stacks or more\n"
        "Story Time Bonus: (inactive)");
    Place().AddRangedAttacker(attacker.TargetReference(), 2);
    Run(0.1);
    EXPECT_TRUE(Masked());
    EXPECT_EQ(hero.OverlayGraphics().size(), without + 2) << "the mask, and one who supports her";
    EXPECT_DOUBLE_EQ(double(hero.DPS()), usual * 3);
    EXPECT_EQ(
        handler.GetHealingCharmDescription(false), "Story Time Bonus: 0% (0 Stacks)\nTotal Heal: 5 HP every second\n");
    // Three stacks add 6% to the healing: 5 * 1.06 is 5.3. They also reach the number from which
    // gold is given. Damage is at three times the usual, a bonus of 200%, and 20% of that is the
    // 40% below.
    story->BaseEffectKey().Stacks()->SetStackCount(3);
    Run(0.1);
    EXPECT_EQ(handler.GetHealingCharmDescription(false),
        "Story Time Bonus: 6% (3 Stacks)\nTotal Heal: 5.3 HP every second\n");
    EXPECT_THAT(handler.GetToolsCharmDescirption(false), testing::HasSubstr("Bonus: +40% Gold Find"));
    EXPECT_EQ(handler.GetToolsCharmDescirption(true), "");

    // The mask stays for a while without a new attack. Just over 5 seconds have passed and 7
    // remain, so the next run takes it off.
    Run(5);
    EXPECT_TRUE(Masked());
    EXPECT_THAT(handler.GetToolsCharmDescirption(false), testing::HasSubstr("Mask will remain active for: 7s"));
    Run(7);
    EXPECT_FALSE(Masked());
    EXPECT_EQ(hero.OverlayGraphics().size(), without);
    EXPECT_DOUBLE_EQ(double(hero.DPS()), usual);
    ability->UnApplyDestroy();
    story->UnApplyDestroy();
}

TEST_P(TamsivaleSeenOrNot, EarthEruptsBelowTheNearestMonster)
{
    const Rect field = Party().Controller()->PlayAreaRect().PlayArea();
    // A row close to the lower edge. The first two stand 50 apart and are both struck, the third
    // is 600 away from the nearest and is not.
    const float bottom = field.y + field.height - 50;
    Monster &near = Come({900, bottom}), &beside = Come({950, bottom}), &far = Come({1500, bottom});
    Strike(91991, 2);
    for (const Monster* const monster : {&near, &beside})
        EXPECT_EQ(1e9 - monster->Health(), Damage(91991));
    EXPECT_EQ(far.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking());
    // At 800 this one is nearer than the survivors at 900 and 950, so the attack now aims at it.
    // Close to the upper edge it must deal its full damage too.
    const Monster& highest = Come({800, field.y + 5});
    Strike(91991, 2);
    EXPECT_EQ(1e9 - highest.Health(), Damage(91991));
}

INSTANTIATE_TEST_SUITE_P(Party, TamsivaleSeenOrNot, testing::Bool());
