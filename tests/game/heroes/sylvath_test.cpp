/*
 * Tests the hero "sylvath", who gathers stacks from kills until she rages or focuses for a while.
 * Kill supplies the deaths, Run lets the time pass, and the stacks of the granted effects show
 * what was counted. Some counts are also kept in the account's statistics and outlive the effect.
 * The order of grants and kills matters, since kills before an ability is there do not count for
 * it.
 */
#include "base/scoped.h"
#include "engine/display/node/drawable.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/heroes/sylvath/sylvath_battle_focus_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Sylvath : HeroArena {
    Sylvath() : HeroArena("sylvath") { }

    // The monster has 1 health and is killed at once, so no time passes for an attack.
    void Kill() { Come({1200, 500}, 1).KillMonster({.ForceKillNow = true}); }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }
    static std::int64_t Stacks(const Effect& effect) { return effect.BaseEffectKey().Stacks()->StackCount(); }
};

}

TEST_F(Sylvath, RagesForTheProtected)
{
    const Ref<Effect> protector = Grant(91140), rage = Grant(91141);
    Ref<Effect> anger = Grant(91142);
    Kill();
    EXPECT_TRUE(Has("strength"_sym));
    EXPECT_EQ(Stacks(*rage), 1);
    // The second kill completes the rage: the stack is used up and "weakness" shows that she
    // rages. Further kills add no stack until it is over.
    Kill();
    EXPECT_EQ(Stacks(*rage), 0);
    EXPECT_TRUE(Has("weakness"_sym));
    Kill();
    EXPECT_EQ(Stacks(*rage), 0) << "she rages already";
    // After 3.5 seconds the strength has run out but the rage has not, so anger still counts 0. It
    // gains its stack when the rage ends, within the next second.
    Run(3.5);
    EXPECT_FALSE(Has("strength"_sym));
    EXPECT_EQ(Stacks(*anger), 0);
    Run(1);
    EXPECT_FALSE(Has("weakness"_sym));
    EXPECT_EQ(Stacks(*anger), 1);
    anger->UnApplyDestroy();
    // The variable takes the new effect, so the loop at the end undoes this one and not the one
    // already destroyed.
    anger = Grant(91142);
    EXPECT_EQ(Stacks(*anger), 1) << "the account remembers it";
    // A dead hero gathers no stacks.
    hero.KillHero(true);
    Kill();
    EXPECT_EQ(Stacks(*rage), 0);
    for (const Ref<Effect>& effect : {anger, rage, protector})
        effect->UnApplyDestroy();
}

TEST_F(Sylvath, GleamsAlsoIfSheRagesAgainAtOnce)
{
    // The gleam is looked for among the live effects of the figure, so fast rendering is off in
    // this test.
    const base::Scoped drawn(engine::Drawable::GlobalSettings().FastRenderMode, false);
    const Ref<Effect> protector = Grant(91140), rage = Grant(91141);
    const engine::Drawable& figure = Place().HeroGraphic().HeroGraphic();
    // The first rage is over after 4.5 seconds and the next two kills start another at once. In
    // both rounds exactly one gleam must be there, neither doubled nor removed by the end of the
    // first.
    for (const double seconds : {4.5, 1.5}) {
        Kill();
        Kill();
        Run(seconds);
        EXPECT_EQ(figure.NumLiveEffects(), 1);
    }
    Run(4);
    EXPECT_EQ(figure.NumLiveEffects(), 0);
    for (const Ref<Effect>& effect : {rage, protector})
        effect->UnApplyDestroy();
}

TEST_F(Sylvath, KeepsHerFocusWhenSheComesFromTheBench)
{
    // Both abilities are granted while she is on the bench and must work once she takes her place.
    Place().Init(nullptr);
    const Ref<Effect> focus = Grant(91143), persistent = Grant(91144);
    Place().Init(&hero);
    const Ref<Effect> foes = Grant(91145);
    Kill();
    Kill();
    Run(5);
    EXPECT_EQ(Stacks(*persistent), 2);
    for (const Ref<Effect>& effect : {foes, persistent, focus})
        effect->UnApplyDestroy();
}

TEST_F(Sylvath, FocusesOnHerFoes)
{
    const Ref<Effect> focus = Grant(91143), persistent = Grant(91144);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<SylvathBattleFocusHandler>(&hero);
    Kill();
    Kill();
    // These two kills came before 91145 made such monsters her foes, so it takes two new ones to
    // start the focus.
    EXPECT_FALSE(handler.BattleFocusActive()) << "not her foes";
    const Ref<Effect> foes = Grant(91145);
    Kill();
    EXPECT_FALSE(handler.BattleFocusActive());
    Kill();
    EXPECT_TRUE(handler.BattleFocusActive());
    Run(5);
    EXPECT_EQ(Stacks(*persistent), 2);
    // The change of area ends the focus early and still pays: 3 stacks are added to the 2 from the
    // first five seconds. The account has the same total of 5.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_FALSE(handler.BattleFocusActive());
    EXPECT_EQ(Stacks(*persistent), 2 + 3);
    EXPECT_EQ(UserData::Instance().StatHandler().SylvathLongTimeComing, 5);
    for (const Ref<Effect>& effect : {foes, persistent, focus})
        effect->UnApplyDestroy();
}

TEST_F(Sylvath, LosesHerFocusWithTheAbility)
{
    const Ref<Effect> focus = Grant(91143), persistent = Grant(91144), foes = Grant(91145);
    const engine::Drawable& figure = Place().HeroGraphic().HeroGraphic();
    Kill();
    Kill();
    EXPECT_EQ(figure.Tint(), engine::Color(1, 0, 0));
    // Undone in the middle of the focus, the ability must take its red tint along, and the 3
    // stacks come at once.
    focus->UnApplyDestroy();
    EXPECT_EQ(figure.Tint(), engine::Color::White);
    EXPECT_EQ(Stacks(*persistent), 3);
    for (const Ref<Effect>& effect : {foes, persistent})
        effect->UnApplyDestroy();
}

TEST_F(Sylvath, SwarmStaysInItsZone)
{
    Monster &inside = Come({800, 500}), &behind = Come({1900, 500});
    Strike(91148, 12);
    // The loss is divided by the damage of one attack, so 1 means that the swarm dealt it once in
    // all. The tolerance allows for rounding.
    EXPECT_NEAR(double((1e9 - inside.Health()) / Damage(91148)), 1, 1e-9);
    EXPECT_EQ(1e9, behind.Health());
    EXPECT_FALSE(hero.Attacking());
}
