/*
 * Tests a hero who hands out mirror images that strengthen his companions, and whose attacks throw
 * shards or shrink monsters. Each test runs twice, with the battle watched and unwatched, and must
 * give the same results both ways. The image tests grant the ability, let time pass and count the
 * images on the two other heroes; the attack tests compare lost health with the damage of one hit.
 */
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/mirror_image_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tolvek : HeroArena, testing::WithParamInterface<bool> {
    Tolvek() : HeroArena("tolvek", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }
};
// The parameter reaches the arena as its watched option, so the suite runs once with false and
// once with true.
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Tolvek, testing::Bool());

}

TEST_P(Tolvek, GivesMirrorImages)
{
    const Ref<Effect> ability = Grant(92270);
    const auto& images = *ActiveEffectKeyHandler::GetHandler<MirrorImageHandler>(&hero);
    Hero &one = GetHero(1002), &two = GetHero(1003);
    // Which of the two gets the first image is left open, so only the sum is checked until both
    // must have one.
    const auto count = [&] { return images.CountActiveEffectsOn(one) + images.CountActiveEffectsOn(two); };
    const auto strengthOf = [&](Hero& of) {
        return static_cast<double>(of.EffectKeys().GetEffectKeyValue(
            "strength"_sym, {}, 0, EffectKeyCombineMode::Additive, Party().Controller()->ControllerQueryParams()));
    };
    EXPECT_EQ(count(), 0);
    Run(5.5);
    // An image comes every 5 seconds: one after 5.5, the second after 10.5.
    EXPECT_EQ(count(), 1);
    Run(5);
    EXPECT_EQ(count(), 2);
    // The bonus depends on the role of the hero who carries the image, so the expected value is
    // chosen by his tag.
    EXPECT_EQ(strengthOf(one), one.HasTag("dps"_sym) ? 10 : 20);
    EXPECT_EQ(images.CountActiveEffectsOn(hero), 0);
    // Emptying the slot takes the hero out of the formation, and his image and its strength must
    // go with him at once, without any time passing.
    one.Slot()->Init(nullptr);
    EXPECT_EQ(images.CountActiveEffectsOn(one), 0);
    EXPECT_EQ(strengthOf(one), 0);
    EXPECT_EQ(images.GetMirrorEffectDetailsDesc(),
        "DPS: Increases the Valdrun's Damage by 20%\nSupport: Increases the damage of all Valdruns by 40%\n");
    ability->UnApplyDestroy();
    EXPECT_EQ(strengthOf(two), 0);
}

TEST_P(Tolvek, ImagesLastAsLongWhenHeFalls)
{
    // The second effect prolongs the images, so that they can't run out by themselves during the 8
    // seconds after his death.
    const Ref<Effect> ability = Grant(92270), longer = Apply(hero, Json("mirror_image_duration,100"));
    const auto& images = *ActiveEffectKeyHandler::GetHandler<MirrorImageHandler>(&hero);
    Run(10.5);
    const auto count
        = [&] { return images.CountActiveEffectsOn(GetHero(1002)) + images.CountActiveEffectsOn(GetHero(1003)); };
    EXPECT_EQ(count(), 2);
    hero.KillHero(false);
    Run(8);
    EXPECT_EQ(count(), 2);
    for (const Ref<Effect>& effect : {ability, longer})
        effect->UnApplyDestroy();
}

TEST_P(Tolvek, ImagesFollowWhileTheBattleIsPaused)
{
    const Ref<Effect> ability = Grant(92270);
    Run(10.5);
    // No time passes from here on, so the figures must be moved and removed by the calls
    // themselves and not by a later update.
    Party().Controller()->Pause();
    Hero& moved = GetHero(1002);
    FormationSlot& to
        = **std::ranges::find_if_not(Party().Controller()->GetFormation().Slots(), &FormationSlot::HasHero);
    const std::int32_t figures = to.HeroGraphic().NumChildren();
    to.SwapIn(*moved.Slot());
    // The hero moves in together with his image, which adds exactly one child to the graphic of
    // the new slot.
    EXPECT_EQ(to.HeroGraphic().NumChildren(), figures + 1);
    ability->UnApplyDestroy();
    EXPECT_EQ(to.HeroGraphic().NumChildren(), figures);
}

TEST_P(Tolvek, ThrowsShardsOfDifferentStrength)
{
    Monster& monster = Come({1000, 500});
    const Quad damage = Damage(92271);
    Strike(92271, 5);
    // All shards together deal one and a half times the damage of a plain hit. The tolerance
    // allows for rounding in the division.
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 1.5, 1e-6);
    EXPECT_TRUE(monster.Stunned());
    EXPECT_FALSE(hero.Attacking());
}

TEST_P(Tolvek, LastFrameMayShoot)
{
    Monster& monster = Come({1000, 500});
    const Quad damage = Damage(92273);
    Strike(92273, 5);
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 1, 1e-6);
    EXPECT_FALSE(hero.Attacking());
    Strike(92274, 3);
    EXPECT_NEAR(monster.AdditionalMonsterScale(), 0.5, 1e-5);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
}

TEST_P(Tolvek, MakesMonstersSmallForAWhile)
{
    Monster& monster = Come({1000, 500});
    const Quad damage = Damage(92272);
    Strike(92272, 3);
    EXPECT_NEAR(monster.AdditionalMonsterScale(), 0.5, 1e-5);
    EXPECT_NEAR(hero.GetScaleMod(), 2, 1e-5);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 1, 1e-6);
    EXPECT_TRUE(monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::IncludeParents));
    // This monster arrives after the strike, while the effect still runs, and must shrink as well.
    const Monster& later = Come({1100, 500});
    // A ready ultimate is held back as long as the monsters are small, so the damage below stays
    // at that of one hit.
    hero.SetUltimateAttackReady();
    Run(1);
    EXPECT_NEAR(later.AdditionalMonsterScale(), 0.5, 1e-5);
    EXPECT_FALSE(hero.Attacking()) << "they are small already";
    EXPECT_NEAR(static_cast<double>((1e9 - monster.Health()) / damage), 1, 1e-6);
    Run(5);
    EXPECT_NEAR(monster.AdditionalMonsterScale(), 1, 1e-5);
    EXPECT_NEAR(hero.GetScaleMod(), 1, 1e-5);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_FALSE(monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::IncludeParents));
}

TEST_P(Tolvek, StrikesAsBeforeAlsoIfHeNeverRests)
{
    // The health is so large that the constant attacks can't kill the monster and leave him
    // without a target.
    Come({1000, 500}, 1e30);
    const Ref<Effect> fast = Apply(hero, Json("base_attack_cooldown_override,0.1"));
    LetAttack(1001);
    Strike(92272, 3);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    // With a cooldown of 0.1 there is hardly a pause between attacks, yet the base attack must
    // still change back when the effect ends.
    Run(9);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    fast->UnApplyDestroy();
}
