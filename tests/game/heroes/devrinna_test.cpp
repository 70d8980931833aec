/*
 * Covers a hero who swaps between two shapes, with an effect and a base attack for each, and an
 * ultimate that raises thorns on part of the field. The shape tests fire area changes and bring
 * monsters to make her swap, then check that attack and effect keys agree. The thorn tests send
 * ground area events by hand and look at health, effects and the idle animation. Every test runs
 * both watched and unwatched.
 */
#include "base/log.h"
#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/devrinna/devrinna_wild_shape_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Devrinna : HeroArena, testing::WithParamInterface<bool> {
    Devrinna() : HeroArena("devrinna", {.heroes = {{1001, 5}, {85}, {94}}, .watched = GetParam()}) { }
    void ChangeArea()
    {
        // The same level is passed as old and new, so listeners hear of a change though the party
        // stays where it is. The six seconds after it give her time to finish changing.
        Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
        Run(6);
    }
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Devrinna, testing::Bool());

}

TEST_P(Devrinna, FightsAsABeastUntilACrowdComes)
{
    const Ref<Effect> puns = Grant(92261);
    Ref<Effect> shape = Grant(92260);
    const EffectKeyHandler& buff = *puns->GetEffectKeyAtIndex(1);
    // Checks on each call that the three signs of her shape agree: the base attack is 3003 when
    // wild and 3001 when not, the shape's key 1 is applied only when wild, and the puns' key 1
    // only when not.
    const auto isWild = [&] {
        const bool wild = ActiveEffectKeyHandler::GetHandler<DevrinnaWildShapeHandler>(&hero)->IsWildShape();
        EXPECT_EQ(hero.BaseAttack()->ID, wild ? 3003 : 3001);
        EXPECT_EQ(shape->GetEffectKeyAtIndex(1)->IsApplied(), wild);
        EXPECT_EQ(buff.IsApplied(), !wild);
        return wild;
    };
    EXPECT_FALSE(isWild());
    ChangeArea();
    EXPECT_TRUE(isWild());
    // Without the shape effect she is back to her usual attack and buff, yet granting it again
    // makes her wild at once, with no area change.
    shape->UnApplyDestroy();
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_TRUE(buff.IsApplied());
    shape = Grant(92260);
    EXPECT_TRUE(isWild()) << "remembered";
    // One monster leaves her wild; the second is the crowd that turns her back.
    Come({1200, 500});
    Run(6);
    EXPECT_TRUE(isWild());
    Come({1300, 500});
    Run(6);
    EXPECT_FALSE(isWild());
    EXPECT_EQ(UserData::Instance().StatHandler().DevrinnaAchieveMints, 2);
    for (const Ref<Effect>& effect : {shape, puns})
        effect->UnApplyDestroy();
}

TEST_P(Devrinna, ChangesOnTheBench)
{
    const Ref<Effect> puns = Grant(92261), shape = Grant(92260);
    // An empty slot puts her on the bench while the area changes. She must be wild as soon as she
    // is placed again, since no time runs before the checks.
    Place().Init(nullptr);
    ChangeArea();
    Place().Init(&hero);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    EXPECT_FALSE(puns->GetEffectKeyAtIndex(1)->IsApplied());
    for (const Ref<Effect>& effect : {shape, puns})
        effect->UnApplyDestroy();
}

TEST_P(Devrinna, AbilityThatEndsWhileSheChangesBackGivesHerPunsBack)
{
    const Ref<Effect> puns = Grant(92261), shape = Grant(92260);
    ChangeArea();
    EXPECT_FALSE(puns->GetEffectKeyAtIndex(1)->IsApplied());
    // No time runs between her death and the loss of the effect, so the puns must come back
    // through the removal itself.
    hero.KillHero(false);
    shape->UnApplyDestroy();
    EXPECT_TRUE(puns->GetEffectKeyAtIndex(1)->IsApplied());
    puns->UnApplyDestroy();
}

TEST_P(Devrinna, ThornsHurtWhoStandsInThem)
{
    const Ref<Effect> grinder = Grant(92262);
    const Rect field = Party().Controller()->PlayAreaRect().PlayArea();
    const auto at = [&](float part) { return Vector2{field.x + part * field.width, field.y + field.height / 2}; };
    Monster &inside = Come(at(0.66f)), &outside = Come(at(0.4f));
    const auto suffers = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents);
    };
    // Read before the strike, while she doesn't have strength yet.
    const Quad damage = Damage(92263);
    Strike(92263, 1);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_FALSE(suffers(inside));
    ActiveCampaignEventDispatcher& events = Party().Events();
    // Both monsters get the same two events, so only their places at 0.66 and 0.4 of the field's
    // width tell them apart. The areas are counted: after two additions one removal leaves the
    // inner monster weak, and the second frees it.
    for (Monster* const monster : {&inside, &outside}) {
        events.FireGroundAreaEffectAddedToMonster(&GetHero(85), *monster, nullptr);
        events.FireGroundAreaEffectAddedToMonster(&GetHero(85), *monster, nullptr);
    }
    events.FireGroundAreaEffectRemovedFromMonster(&GetHero(85), inside, nullptr);
    EXPECT_TRUE(suffers(inside));
    EXPECT_FALSE(suffers(outside));
    events.FireGroundAreaEffectRemovedFromMonster(&GetHero(85), inside, nullptr);
    EXPECT_FALSE(suffers(inside));
    Run(25);
    EXPECT_FALSE(hero.Attacking() || hero.CheckHasEffect("strength"_sym, false));
    // The health lost equals one hit of attack 92263, however many areas the monster was reported
    // in.
    EXPECT_NEAR(static_cast<double>((1e9 - inside.Health()) / damage), 1, 1e-6);
    EXPECT_EQ(outside.Health(), 1e9);
    EXPECT_FALSE(hero.AnimationFrames().OverrideIdle);
    grinder->UnApplyDestroy();
}

TEST_P(Devrinna, StandsAsUsualWhenHerAttackIsStuck)
{
    Come({1200, 500});
    Strike(92263, 1);
    EXPECT_TRUE(hero.AnimationFrames().OverrideIdle);
    Place().HeroGraphic().HeroGraphic().stop(); // the thorns will never rise
    Run(60);
    // The list must hold exactly this warning, so any other one logged during the minute fails the
    // test too.
    EXPECT_EQ(base::Log::TakeWarnings(), std::vector<std::string>{"Attack 92263 is stuck"});
    EXPECT_FALSE(hero.Attacking() || Place().HeroGraphic().IsAttacking());
    EXPECT_FALSE(hero.AnimationFrames().OverrideIdle);
}
