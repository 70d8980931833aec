/*
 * Checks a hero whose fury, counted in effect stacks, changes her shape at 50, and who also leaves
 * the field to bring back monsters and lets vines hurt those who stand in them. Fury and rage are
 * separate effects: the tests set the stacks of one and watch the other follow. Graphics,
 * overlays, paused attacks and locked animations must all return to normal when a state ends or
 * its effect is removed. Several tests repeat their steps in headless mode, where the outcome has
 * to be the same.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_find_a_feast_handler.h"
#include "game/effects/heroes/zhelvanna/zhelvanna_rage_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/rules/byarea/added_property_flags.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Zhelvanna : HeroArena {
    Zhelvanna() : HeroArena("zhelvanna") { }

    // The stacks sit on the buff_upgrade key, which both the fury and the rage effect must have,
    // since the pointer is used unchecked.
    static EffectStacks& Stacks(const Effect& effect)
    {
        return *effect.GetEffectKeyByKey("buff_upgrade"_sym)->Stacks();
    }
    // Recognizes the monsters she brought by a property that FindsAFeast adds through the rules,
    // so the count means nothing unless that was set up first.
    std::int32_t Feasters() const
    {
        return static_cast<std::int32_t>(std::ranges::count_if(GetArea().ActiveMonsters(),
            [](const Ref<Monster>& monster) { return monster->Def().Properties.Has("is_hungry"_sym); }));
    }
};

}

TEST_F(Zhelvanna, RagesWithEnoughFury)
{
    const Ref<Effect> friends = Grant(92302), rage = Grant(92301), fury = Grant(92300);
    EffectStacks& stacks = Stacks(*fury);
    OverlayDef mark;
    mark.GraphicID = 13299;
    const auto size = [&] { return GetHero(1002).Slot()->GetOverlay(mark)->Graphic().ScaleX(); };
    const std::int32_t usual = hero.HeroGraphic(), attack = hero.BaseAttack()->ID;
    // Each pair holds a stack count and the overlay frame expected for it: the picture changes at
    // 1, 10 and 25.
    for (const auto& [count, shown] : {std::pair{0, 0}, {1, 1}, {10, 2}, {25, 3}}) {
        stacks.SetStackCount(count);
        EXPECT_EQ(hero.OverlayGraphics().front()->Properties.Frame, shown) << count;
    }
    stacks.SetStackCount(49);
    EXPECT_FALSE(ZhelvannaRageHandler::GetIsRaging(&hero));
    stacks.SetStackCount(50);
    EXPECT_TRUE(ZhelvannaRageHandler::GetIsRaging(&hero));
    EXPECT_EQ(Stacks(*rage).StackCount(), 1);
    // The rage counts from the fiftieth stack on, but graphic and base attack follow only when the
    // change has played out.
    EXPECT_EQ(hero.HeroGraphic(), usual) << "she is still changing";
    Run(4.5);
    EXPECT_EQ(hero.HeroGraphic(), 13301);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_EQ(Stacks(*rage).StackCount(), 3);
    EXPECT_NE(size(), 1) << "it pulses";

    // One stack below the limit ends the rage at once: the pulse, the rage stacks and the graphic
    // go back without delay. The base attack is checked only after some time.
    stacks.SetStackCount(49);
    EXPECT_EQ(size(), 1);
    EXPECT_EQ(Stacks(*rage).StackCount(), 0);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    Run(4.5);
    EXPECT_EQ(hero.BaseAttack()->ID, attack);

    // Fury fades while nobody attacks, so the huge count keeps it above 50 for the whole long run.
    stacks.SetStackCount(1e9);
    Run(181);
    EXPECT_EQ(UserData::Instance().StatHandler().ZhelvannaIGuessWeFight, 1);
    EXPECT_EQ(hero.HeroGraphic(), 13301);
    // Rage is removed while she is changed, with the fury still high, so the removal alone has to
    // undo graphic, locks and pulse.
    rage->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_FALSE(hero.UltAttacksPaused() || hero.AnimationsLocked);
    EXPECT_EQ(size(), 1);
    fury->UnApplyDestroy();
    friends->UnApplyDestroy();
    // The mark on the other hero's slot belongs to the effects, so the lookup must come back empty
    // once they are gone.
    EXPECT_FALSE(GetHero(1002).Slot()->GetOverlay(mark));
}

TEST_F(Zhelvanna, ShowsFuryThatCameWhereNobodySawIt)
{
    OverlayDef look;
    look.GraphicID = 13300;
    // The effect is granted while the place is headless. Leaving that mode has to create the
    // overlay that was not shown at the time.
    Place().SetHeadlessGameMode();
    const Ref<Effect> fury = Grant(92300);
    Place().ClearHeadlessGameMode();
    EXPECT_TRUE(Place().GetOverlay(look));
    fury->UnApplyDestroy();
    EXPECT_FALSE(Place().GetOverlay(look));
}

TEST_F(Zhelvanna, ChangesBetweenAttacks)
{
    const Ref<Effect> rage = Grant(92301), fury = Grant(92300);
    Come({1200, 500});
    Strike(3002, 0.3);
    ASSERT_TRUE(hero.Attacking());
    // The limit is reached in the middle of an attack. Her animations must not be locked yet, so
    // that the attack can finish before she changes.
    Stacks(*fury).SetStackCount(50);
    EXPECT_FALSE(hero.AnimationsLocked);
    Run(10);
    EXPECT_EQ(hero.HeroGraphic(), 13301);
    fury->UnApplyDestroy();
    // The rage effect is still granted here, but without the fury effect there is nothing left to
    // keep her raging.
    EXPECT_FALSE(ZhelvannaRageHandler::GetIsRaging(&hero)) << "there is no fury any more";
    rage->UnApplyDestroy();
}

TEST_F(Zhelvanna, CalmsDownWhenNobodyAttacks)
{
    const Ref<Effect> fury = Grant(92300);
    EffectStacks& stacks = Stacks(*fury);
    stacks.SetStackCount(17);
    // Every 20 without an attack costs two stacks, 17 becoming 15; the extra 0.2 steps safely past
    // the limit.
    Run(20.2);
    EXPECT_EQ(stacks.StackCount(), 15);
    Run(15);
    // An attack by another hero starts the wait anew after 15. Another 15 therefore changes
    // nothing, and 5.2 more, 20.2 since the attack, bring 13.
    Party().Events().FireHeroAttacked(GetHero(1002), Come({1200, 500}), *hero.BaseAttack(), {});
    Run(15);
    EXPECT_EQ(stacks.StackCount(), 15);
    Run(5.2);
    EXPECT_EQ(stacks.StackCount(), 13);
    fury->UnApplyDestroy();
}

TEST_F(Zhelvanna, FindsAFeast)
{
    Party().Controller()->CurrentRules()->AddedMonsterPropertiesByTag
        = {{{"zhelvanna_find_a_feast"}, *Json::Parse(R"({"is_hungry": true})")}};
    // The watched pass has to come first, because headless mode is switched on for the second and
    // not switched off again.
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const Ref<Effect> feast = Grant(92303);
        EXPECT_TRUE(ZhelvannaFindAFeastHandler::IsActive(&hero));
        const float home = Place().HeroGraphic().X(), end = Party().Controller()->PlayAreaRect().PlayArea().Right();
        Run(4);
        // Her attack starts the wait anew at 4, which is why she is still at home at 8.
        Party().Events().FireHeroAttacked(hero, Come({1200, 500}), *hero.BaseAttack(), {});
        Run(4);
        EXPECT_EQ(Place().HeroGraphic().X(), home);
        Run(3.5);
        EXPECT_GT(Place().HeroGraphic().X(), end);
        EXPECT_TRUE(hero.UltAttacksPaused());
        // She is now beyond the right edge of the play area, and the monsters are counted before
        // she comes back with two more.
        const std::int32_t before = Feasters();
        Run(1.5);
        EXPECT_EQ(Feasters(), before + 2);
        EXPECT_LT(Place().HeroGraphic().X(), end);
        // The watched pass cuts the way back short by killing her, the other lets her finish it.
        // Both must leave her at home with nothing paused or locked.
        if (seen)
            hero.KillHero(true);
        else
            Run(2);
        EXPECT_EQ(Place().HeroGraphic().X(), home);
        EXPECT_FALSE(hero.UltAttacksPaused() || hero.AnimationsLocked);
        hero.RestoreHealth(false);
        GetArea().KillAllMonsters(); // else they attack
        feast->UnApplyDestroy();
    }
}

TEST_F(Zhelvanna, WaitsAnewAfterHerRevival)
{
    const Ref<Effect> feast = Grant(92303);
    const FormationCharacter& figure = Place().HeroGraphic();
    const float home = figure.X();
    Run(6);
    EXPECT_GT(figure.X(), home);
    hero.KillHero(true);
    // The time she lies dead must not count: 3 + 4 = 7 would be more than the 6 after which she
    // had left before, yet she is still at home. She goes only when 6 have passed since her
    // revival.
    Run(3);
    hero.RestoreHealth(false);
    Run(4);
    EXPECT_EQ(figure.X(), home);
    Run(2);
    EXPECT_GT(figure.X(), home);
    feast->UnApplyDestroy();
}

TEST_F(Zhelvanna, TellsHowManyShallCome)
{
    using Range = std::pair<std::int32_t, std::int32_t>;
    EXPECT_EQ(ZhelvannaFindAFeastHandler::GetSpawnRange(&hero), Range(0, 0));
    Ref<Effect> feast = Grant(92303);
    EXPECT_EQ(ZhelvannaFindAFeastHandler::GetSpawnRange(&hero), Range(2, 2));
    // The first feast is removed before the next is granted, so each range comes from a single
    // effect.
    feast->UnApplyDestroy();
    feast = Grant(92304);
    // The second number includes the extra monster: one is certain, and a chance of 50 may make it
    // two.
    EXPECT_EQ(ZhelvannaFindAFeastHandler::GetSpawnRange(&hero), Range(1, 2));
    EXPECT_EQ(ZhelvannaFindAFeastHandler::GetExtraChance(&hero), 50);
    feast->UnApplyDestroy();
}

TEST_F(Zhelvanna, VinesHurtAndTangle)
{
    const Rect formation = Party().Controller()->GetFormation().FormationBounds();
    const Rect field = Party().Controller()->PlayAreaRect().PlayArea();
    const Vector2 place{formation.Right() + 300, field.y + field.height / 2 + 50};
    const auto isSlow = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents);
    };
    for (const bool seen : {true, false}) {
        if (!seen)
            Party().SetHeadlessGameMode(false);
        // Two monsters share the spot where the vines grow, and the third stands 500 further
        // right, out of their reach.
        Monster &inside = Come(place), &outside = Come(place + Vector2{500, 0}), &leaving = Come(place);
        Strike(92305, 3);
        EXPECT_TRUE(isSlow(inside) && isSlow(leaving));
        EXPECT_FALSE(isSlow(outside));
        EXPECT_TRUE(GetArea().GetParalaxBackground().Paused());
        // Pushed out of the vines, the monster must lose its slowness while the vines are still
        // there.
        leaving.PushBack(400, true, 0);
        Run(2);
        EXPECT_FALSE(isSlow(leaving));
        Run(8);
        EXPECT_FALSE(isSlow(inside) || GetArea().GetParalaxBackground().Paused());
        // Each turn of the vines costs 1 / 2.5 = 0.4 of the attack's damage. The one who stays
        // takes three, 1.2, and the one pushed out only the first.
        EXPECT_NEAR(static_cast<double>((1e9 - inside.Health()) / Damage(92305)), 3 / 2.5, 1e-9);
        EXPECT_NEAR(static_cast<double>((1e9 - leaving.Health()) / Damage(92305)), 1 / 2.5, 1e-9);
        EXPECT_EQ(outside.Health(), 1e9);
        // Clears the area so that the second pass begins with fresh monsters.
        GetArea().KillAllMonsters();
    }
}
