/*
 * Checks abilities that mark monsters, reward hits on them, and hold off death until the hero has
 * struck back. Hits are made one at a time and deaths are caused by hand, so cooldowns and charges
 * advance only where a test calls Run. Effects are granted first, then their handlers or stacks
 * are held by reference and read along the way. Those references belong to the effect, so they are
 * read before it is taken off.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler.h"
#include "game/effects/heroes/gharvo/gharvo_lizardfolk_tactics_handler_v2.h"
#include "game/effects/heroes/gharvo/gharvo_resurrection_handler.h"
#include "game/effects/heroes/gharvo/gharvo_strength_before_death_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Gharvo : HeroArena {
    Gharvo() : HeroArena("gharvo") { hero.SetNewUltimateAttack(92106, false); }

    // Looks at the first owned key alone and dereferences its handler, so the ability must be
    // applied and its first key must use a handler of type T.
    template <class T>
    static const T& Own(const Effect& ability) // each of its keys has one
    {
        return *ability.AllOwnedEffectKeys().front()->GetActiveEffectKeyHandler<T>();
    }
    static bool Marked(const Monster& monster) { return GharvoLizardfolkTacticsHandlerV2::IsMonsterMarked(monster); }
    static bool BlocksDamage(const Hero& of) { return of.CheckHasEffect("block_monster_damage"_sym, false); }
};

}

TEST_F(Gharvo, MarksAndShields)
{
    Ref<Effect> marks = Grant(92100);
    const Ref<Effect> spirit = Grant(92101), group = Grant(92102);
    const EffectStacks& most = *group->GetEffectKeyAtIndex(1)->Stacks();
    Monster &first = Come({1200, 500}), &second = Come({1300, 500}), &weak = Come({1400, 500}, 1);
    // A protection put on the monster beforehand, so that its disappearance below shows that
    // marking strips it.
    const auto protection = New<Effect>(Party().Controller(), &hero,
        EffectDef::GetEffectDefFromString("monster_reduce_damage_gharvo_remove,50"), &first);
    protection->CheckRequirementsAndApply();
    Hit(weak, 5);
    EXPECT_FALSE(Marked(weak)) << "killed";
    Hit(first);
    Hit(second);
    EXPECT_TRUE(Marked(first) && Marked(second));
    EXPECT_TRUE(first.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    EXPECT_FALSE(
        first.EffectKeys().HasEffect("monster_reduce_damage_gharvo_remove"_sym, ParentMode::DontIncludeParents));
    // The first hit marks, and a hit on a monster already marked brings the shield. Its size
    // depends on whether the hero has the tanking tag.
    Hit(first);
    const double shield = hero.TemporaryHP();
    EXPECT_EQ(shield, hero.HasTag("tanking"_sym) ? 150 : 100);
    hero.RemoveTempHP(shield);
    Hit(first);
    EXPECT_EQ(hero.TemporaryHP(), 0) << "too soon";
    // Removing the shield didn't reset its cooldown, but 6 seconds are enough for it to pass.
    Run(6);
    Hit(first);
    EXPECT_EQ(hero.TemporaryHP(), shield);

    EXPECT_EQ(most.StackCount(), 2);
    // The stacks hold the highest number marked at once, so a death doesn't lower them. A new area
    // does.
    second.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(most.StackCount(), 2);
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(most.StackCount(), 0);
    marks->UnApplyDestroy();
    EXPECT_FALSE(Marked(first) || first.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    for (const Ref<Effect>& effect : {spirit, group})
        effect->UnApplyDestroy();
}

TEST_F(Gharvo, SavesOthersAndStrikesBack)
{
    const Ref<Effect> ability = Grant(92103);
    Monster& killer = Come({1200, 500});
    Hero& other = GetHero(1002);
    struct Counter : base::Object {
        std::int32_t strikes = 0;
        // IsUltimate counts as 0 or 1, so base attacks that end add nothing.
        void Ended(HeroAttackInstance& attack) { strikes += attack.IsUltimate(); }
    };
    const auto counter = New<Counter>();
    hero.OnAttackEnded.Add(Bind<&Counter::Ended>(counter.Get()));
    // With false as the first argument the ability doesn't step in. With true, as below, it may
    // prevent the death.
    other.KillHero(false, &killer);
    EXPECT_FALSE(other.Alive());
    other.RestoreHealth(false);
    for (std::int32_t saved = 0; saved < 3; ++saved) {
        other.KillHero(true, &killer);
        EXPECT_EQ(other.Health(), 1);
        EXPECT_TRUE(BlocksDamage(other));
    }
    EXPECT_EQ(GharvoStrengthBeforeDeathHandler::GetDescription(&hero), "0/3 Remaining (Next Charge In: 10s)");
    // The three charges are used up, so the fourth blow kills.
    other.KillHero(true, &killer);
    EXPECT_FALSE(other.Alive());
    EXPECT_TRUE(hero.Attacking());
    Run(25.5);
    EXPECT_EQ(counter->strikes, 3) << "one after the other";
    // Charges return one after another every 10 seconds. At 25.5 two are back and the third is due
    // at 30, and the 4.5 seconds left are shown as 5.
    EXPECT_EQ(GharvoStrengthBeforeDeathHandler::GetDescription(&hero), "2/3 Remaining (Next Charge In: 5s)");
    Run(6);
    EXPECT_EQ(GharvoStrengthBeforeDeathHandler::GetDescription(&hero), "3/3 Remaining");
    ability->UnApplyDestroy();
    EXPECT_EQ(GharvoStrengthBeforeDeathHandler::GetDescription(&hero), "");
}

TEST_F(Gharvo, SurvivesUntilHeHasStruckBack)
{
    Ref<Effect> ability = Grant(92104);
    Monster& killer = Come({1200, 500});
    hero.KillHero(true, &killer);
    EXPECT_EQ(hero.Health(), 1);
    EXPECT_TRUE(BlocksDamage(hero));
    Run(10);
    EXPECT_LT(killer.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking() || BlocksDamage(hero));
    ability->UnApplyDestroy();
    // A new grant must not bring a fresh charge. Ten seconds have run since the save and 20 are
    // still to go.
    ability = Grant(92104);
    const auto& handler = Own<GharvoResurrectionHandler>(*ability);
    EXPECT_EQ(handler.GetChargesDescString(), "0/1 Remaining (Next Charge In: 20s)") << "remembered";
    hero.KillHero(true, &killer);
    EXPECT_FALSE(hero.Alive());
    hero.RestoreHealth(false);
    // The charge returns although he died in the meantime.
    Run(21);
    EXPECT_EQ(handler.GetChargesDescString(), "1/1 Remaining");
    ability->UnApplyDestroy();
}

TEST_F(Gharvo, IsVulnerableAfterAnUltimateThatEndsAtOnce)
{
    const Ref<Effect> ability = Grant(92104);
    // The ultimate is changed before he is struck down, because the save launches whichever one he
    // has then.
    hero.SetNewUltimateAttack(92107, false);
    Monster& killer = Come({1200, 500});
    hero.KillHero(true, &killer);
    EXPECT_TRUE(BlocksDamage(hero));
    // The killer is gone before the answer can land. The block on damage must still be lifted, or
    // he could no longer be hurt.
    killer.KillMonster({.ForceKillNow = true}); // nobody is left to strike
    Run(1);
    EXPECT_FALSE(BlocksDamage(hero));
    ability->UnApplyDestroy();
}

TEST_F(Gharvo, RewardsWhoStrikesTheMarked)
{
    const Ref<Effect> ability = Grant(92105);
    const auto& tactics = Own<GharvoLizardfolkTacticsHandler>(*ability);
    const EffectStacks& calculated = *hero.GetUpgradeEffectStacks(2324);
    Monster &monster = Come({1200, 500}, 5), &other = Come({1300, 500});
    Hero& friendly = GetHero(1002);
    // Only reports the attempt and deals no damage, so the monster with 5 health survives it. The
    // attack is built from the fixture's hero whoever strikes, so the ability has to go by the
    // hero named in the event.
    const auto strike = [&](Hero& by, Monster& struck) {
        HeroAttackInstance& blow = BeginAttack();
        Party().Events().FireAttemptingMonsterHit(by, struck, blow, 1);
        blow.FinishedUse();
    };
    strike(friendly, monster);
    EXPECT_FALSE(tactics.IsMarked(monster));
    strike(hero, monster);
    strike(friendly, monster);
    strike(friendly, monster);
    EXPECT_TRUE(tactics.IsMarked(monster));
    // Three strikes leave two stacks: the one that marks gives one, as the strike on the other
    // monster shows at the end, and the two by the friend add one more.
    EXPECT_EQ(calculated.StackCount(), 2);
    EXPECT_EQ(friendly.TemporaryHP(), 40);
    EXPECT_EQ(friendly.EffectKeys().GetEffectKeyValue("next_attack_reduce_cooldown"_sym, {}, 0,
                  EffectKeyCombineMode::Additive, Party().Controller()->ControllerQueryParams()),
        1);
    friendly.RemoveTempHP(40);
    strike(friendly, monster);
    EXPECT_EQ(friendly.TemporaryHP(), 0) << "too soon";
    Run(4);
    EXPECT_EQ(calculated.StackCount(), 0);

    const float before = hero.UltimateAttack()->CooldownTimer();
    // This takes all of the monster's 5 health and kills it.
    Hit(monster, 5);
    Run(1);
    EXPECT_FALSE(tactics.IsMarked(monster));
    // The second that has run accounts for 1 at most, so at least 4 of the 5 come from the kill.
    EXPECT_LE(hero.UltimateAttack()->CooldownTimer(), before - 5);
    strike(hero, other);
    EXPECT_EQ(calculated.StackCount(), 1);
    ability->UnApplyDestroy();
    EXPECT_EQ(calculated.StackCount(), 0);
}
