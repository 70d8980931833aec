/*
 * Tests the hero "sodrek", whose mood is a number of stacks that grows with time and changes when
 * friends act. Most steps fire party events directly instead of waiting for real attacks, then
 * compare the mood text or the amount of an effect key before and after. The effects are granted
 * by id, and 92220 brings the handler that the mood is read from. Each test runs twice, with the
 * arena watched and unwatched, and must come out the same.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/sodrek/sodrek_grumpy_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Sodrek : HeroArena, testing::WithParamInterface<bool> {
    Sodrek() : HeroArena("sodrek", {.heroes = {{1001, 5}, {33}, {1003}}, .watched = GetParam()}) { }

    // The text starts with the number of stacks in braces, such as "{50}". It needs effect 92220,
    // since the handler is used without a check for null.
    std::string Mood() const
    {
        return ActiveEffectKeyHandler::GetHandler<SodrekGrumpyHandler>(&hero)->GetStackDisplayString();
    }
    // Members are initialized after the base class, so the party with hero 33 already exists here.
    Hero& friendly = GetHero(33);
};
INSTANTIATE_TEST_SUITE_P(SeenOrNot, Sodrek, testing::Bool());

}

TEST_P(Sodrek, GrowsGrumpyUntilFriendsCheerHimUp)
{
    const Ref<Effect> grumpy = Grant(92220);
    const EffectKeyHandler& buff = *grumpy->GetEffectKeyAtIndex(1);
    EXPECT_EQ(buff.Amount(), 100) << "half as strong, far from the middle";
    const float each = ActiveEffectKeyHandler::GetHandler<SodrekGrumpyHandler>(&hero)->GetStacksPerTick();
    EXPECT_TRUE(each >= 2 && each <= 6) << each;
    // Time for at least 50 stacks: with 4 per tick, 50 / 4 is 12.5 and rounds up to 13 ticks. The
    // extra half second makes sure that the last tick has happened.
    const auto ticks = static_cast<int>(std::ceil(50 / each));
    Run(ticks + 0.5);
    EXPECT_GT(buff.Amount(), 280);
    const auto attack = [&](Hero& by) {
        HeroAttackInstance& blow = BeginAttack();
        Party().Events().FireHeroAttackEnded(by, blow);
        blow.FinishedUse();
    };
    // No time is run from here until the second strike, so a change of mood comes from the events
    // and not from a tick. His own attack changes nothing, a friend's does.
    std::string mood = Mood();
    attack(hero);
    EXPECT_EQ(Mood(), mood);
    attack(friendly);
    EXPECT_NE(Mood(), mood);
    mood = Mood();
    Monster& monster = Come({1200, 500});
    const auto strike
        = [&] { Party().Events().FireHeroAttacked(friendly, monster, *hero.BaseAttack(), CritInstance()); };
    strike();
    EXPECT_NE(Mood(), mood);
    mood = Mood();
    strike();
    EXPECT_EQ(Mood(), mood) << "too soon";

    const auto areas = [this] { return StacksDataBinderHandler::GetAccountStat(Party(), "SodrekNoYoureGrumpy"_sym); };
    // This area counts because he is not at his grumpiest. After a minute he has reached 100, and
    // the next completed area leaves the number at 1.
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(areas(), 1);
    Run(60);
    EXPECT_EQ(Mood().substr(0, 5), "{100}");
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(areas(), 1);
    grumpy->UnApplyDestroy();
    EXPECT_TRUE(hero.OverlayGraphics().empty());
}

TEST_P(Sodrek, CountsHisFriends)
{
    const Ref<Effect> gruff = Grant(92221), friends = Grant(92222), grumpy = Grant(92220);
    // The third key works only together with 92221 and stops as soon as that is undone, though its
    // own effect remains.
    EXPECT_TRUE(grumpy->GetEffectKeyAtIndex(2)->IsApplied());
    EXPECT_EQ(static_cast<double>(grumpy->GetEffectKeyAtIndex(2)->Amount()), 30);
    gruff->UnApplyDestroy();
    EXPECT_FALSE(grumpy->GetEffectKeyAtIndex(2)->IsApplied());
    const EffectKeyHandler& buff = *friends->GetEffectKeyAtIndex(1);
    EXPECT_EQ(buff.Amount(), 50);
    EXPECT_EQ(buff.Stacks()->StackCount(), 1);
    friendly.Slot()->Init(nullptr);
    EXPECT_EQ(buff.Stacks()->StackCount(), 0);
    friends->UnApplyDestroy();
    grumpy->UnApplyDestroy();
}

TEST_P(Sodrek, BringsHisGruffnessFromTheBench)
{
    Place().Init(nullptr);
    // The reverse order of the test above, and on the bench: the key must find 92221 also if that
    // came later and he takes his place last.
    const Ref<Effect> grumpy = Grant(92220), gruff = Grant(92221);
    Place().Init(&hero);
    EXPECT_TRUE(grumpy->GetEffectKeyAtIndex(2)->IsApplied());
    EXPECT_EQ(static_cast<double>(grumpy->GetEffectKeyAtIndex(2)->Amount()), 30);
    Place().Init(nullptr);
    gruff->UnApplyDestroy();
    EXPECT_FALSE(grumpy->GetEffectKeyAtIndex(2)->IsApplied());
    grumpy->UnApplyDestroy();
}

TEST_P(Sodrek, BreathChangesHisMoodIfItStrikesMany)
{
    const Ref<Effect> grumpy = Grant(92220);
    std::vector<Monster*> monsters;
    const auto strike = [&](std::int32_t attack) {
        // Fills up to five monsters, or six for the second attack, 50 apart from 1000 on. Those
        // from the first call are still there, so the second adds one.
        while (monsters.size() < 5 || (attack == 92224 && monsters.size() < 6))
            monsters.push_back(&Come({1000 + 50 * float(monsters.size()), 500}));
        const Quad before = monsters.front()->Health();
        Strike(attack, 4);
        // Proves that the breath did strike, so that an unchanged mood cannot come from a miss.
        EXPECT_LT(monsters.front()->Health(), before);
    };
    strike(92223);
    EXPECT_NE(Mood().substr(0, 4), "{50}");
    Run(5);
    strike(92224);
    EXPECT_EQ(Mood().substr(0, 4), "{50}") << Mood();
    Run(5);
    // He must be back at his own place after the attack.
    EXPECT_EQ(hero.Slot()->HeroGraphic().Position(), hero.Slot()->HeroGraphic().DefaultPosition);
    grumpy->UnApplyDestroy();
}
