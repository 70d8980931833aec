/*
 * Checks a hero who gathers a stack for each kill by himself or a neighbour, and who falls into a
 * rage for a time when the stacks reach certain numbers. The stacks live in the account's
 * statistics, which the fixture refers to directly: a test writes a number just below a threshold,
 * then lets Kill() cross it. The bonuses are read back from the hero's effect keys, and the last
 * tests turn to the marks and the charge of his attacks.
 */
#include "engine/core/util/utils_collections.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/vashkul/vashkul_zealot_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vashkul : HeroArena {
    Vashkul() : HeroArena("vashkul") { }

    // The attack is built from the killer's own base attack and hits at once, so the death counts
    // for that hero without waiting for him to strike.
    void Kill(Hero& killer)
    {
        Monster& monster = Come({1200, 500}, 1);
        HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
            *Party().Controller(), killer.Slot()->HeroGraphic(), killer, *killer.BaseAttack(), true);
        attack.DamageMonsterTarget(&monster.TargetReference(), 5, 1);
        attack.FinishedUse();
        Run(0.5); // the death takes a moment
    }
    // The handler is found through the hero's active effects and dereferenced unchecked, so call
    // this only while the ability that brings it is granted.
    const VashkulZealotHandler& Zealot() { return *ActiveEffectKeyHandler::GetHandler<VashkulZealotHandler>(&hero); }
    // Gives the amount of the first effect with this key, or 0 if there is none, so a removed
    // effect reads as 0.
    Quad On(Symbol key)
    {
        const EffectKey* const found
            = hero.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault();
        return found ? found->GetDefaultComputedAmount() : 0;
    }

    std::int32_t& stacks = UserData::Instance().StatHandler().VashkulZealotStacksLifetime;
};

}

TEST_F(Vashkul, CountsKillsBesideHim)
{
    const Ref<Effect> zealot = Grant(92330);
    Kill(hero);
    EXPECT_EQ(stacks, 1);
    // Each stack is worth 2, so the second kill makes it the 4% in the description below.
    EXPECT_EQ(On("hero_dps_multiplier_mult"_sym), 2);
    Hero *beside = nullptr, *apart = nullptr;
    // Which of the two heroes is a neighbour depends on the formation, so it is looked up and not
    // assumed.
    for (const std::int32_t id : {1002, 1003})
        (engine::Utils::Contains(GetHero(id).Slot()->SlotDef()->Adjacent, hero.SlotID()) ? beside : apart)
            = &GetHero(id);
    ASSERT_TRUE(beside);
    Kill(*beside);
    EXPECT_EQ(stacks, 2);
    EXPECT_EQ(Zealot().GetEffectDescription(false), "\n\nZealot Stacks: 2\nCurrent DPS Boost: 4%");
    EXPECT_EQ(Zealot().GetSynergyDescription(false), "\n");
    const Ref<Effect> perStack = Grant(92338);
    hero.SetHealth(0);
    EXPECT_EQ(On("weakness"_sym), 2 * 3) << "others go on killing for him";
    perStack->UnApplyDestroy();
    zealot->UnApplyDestroy();
    EXPECT_EQ(On("hero_dps_multiplier_mult"_sym), 0);
}

TEST_F(Vashkul, IsStrengthenedOnce)
{
    const Ref<Effect> zealot = GrantBy(92335), more = Grant(92336), rage = Grant(92331);
    // The kill brings the stacks to 100 and starts the rage: 100 stacks at 2 each, doubled once by
    // the strengthening and times 4 for the rage, make 1600.
    stacks = 99;
    Kill(hero);
    EXPECT_EQ(On("hero_dps_multiplier_mult"_sym), 100 * 2 * 2 * 4);
    EXPECT_EQ(On("gold_multiplier_mult"_sym), 100);
    for (const Ref<Effect>& effect : {rage, more, zealot})
        effect->UnApplyDestroy();
}

TEST_F(Vashkul, RagesAgainAndAgain)
{
    const Ref<Effect> zealot = Grant(92330), rage = Grant(92331);
    const std::int32_t usual = hero.HeroGraphic();
    // The hero's own bonus is the stacks times 2 times the factor of the rage: 50 give 200 with a
    // factor of 2, and 1000 give 16000 with a factor of 8.
    const struct {
        std::int32_t stacks;
        Quad own, party; // bonus in the rage
    } cases[]
        = {{50, 50 * 2 * 2, 2}, {100, 100 * 2 * 4, 100}, {1000, 1000 * 2 * 8, 300}, {1000000, 1e6 * 2 * 64, 3100}};
    for (const auto& one : cases) {
        // One below the threshold, so that the kill itself sets off the rage.
        stacks = one.stacks - 1;
        Kill(hero);
        EXPECT_EQ(On("hero_dps_multiplier_mult"_sym), one.own);
        EXPECT_EQ(On("gold_multiplier_mult"_sym), one.party);
        EXPECT_EQ(hero.HeroGraphic(), 8782);
        EXPECT_EQ(On("strength"_sym) > 0, one.stacks >= 2500);
        // The rage lasts 10. Afterwards the party's bonus is gone and the stacks are worth their
        // plain 2 each again.
        Run(10.5);
        EXPECT_EQ(hero.HeroGraphic(), usual);
        EXPECT_EQ(On("gold_multiplier_mult"_sym), 0);
        EXPECT_EQ(On("hero_dps_multiplier_mult"_sym), one.stacks * 2);
    }
    stacks = 99;
    Kill(hero);
    // At 100 stacks the factor is 4, shown as a bonus of 300%, and 100 * 2 * 4 gives the 800%.
    EXPECT_EQ(Zealot().GetEffectDescription(false),
        "\n\nZealot Stacks: 100\nNext Blood Rage Bonus Increase at 1,000 Stacks (+100%)\nBlood Rage Bonus: 300%\n"
        "Current DPS Boost: 800%");
    EXPECT_EQ(Zealot().GetSynergyDescription(false),
        "\n\nNext Blood Rage Bonus Increase at 500 Stacks (+100%)\nBlood Rage Bonus: 100%");
    Run(2.5);
    const std::string bonuses = Zealot().GetBloodRageDescription(false);
    EXPECT_TRUE(bonuses.starts_with("\n\nZealot Stack Bonuses: \n- 250 Stacks (locked): Mark of Zhavarr Stuns"));
    // Kill() ran for 0.5 and the test for 2.5, so 7 of the 10 are left.
    EXPECT_TRUE(bonuses.ends_with("\n\nBlood Rage Ends: 7")) << bonuses;
    zealot->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), usual);
    EXPECT_EQ(On("gold_multiplier_mult"_sym), 0) << "the rage ends with the ability";
    rage->UnApplyDestroy();
}

TEST_F(Vashkul, MarksWhomHeStrikes)
{
    const Ref<Effect> zealot = Grant(92330), rage = Grant(92331), longer = Grant(92332);
    Monster& monster = Come({1000, 500});
    const auto has = [&](Symbol key) { return monster.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents); };
    // One short of the 250 that unlock the stuns, so the monster is marked but neither slowed nor
    // stunned.
    stacks = 249;
    Strike(3002, 6);
    ASSERT_FALSE(hero.Attacking());
    EXPECT_EQ(hero.HeroGraphic(), 8782) << "his ultimate begins a rage, too";
    EXPECT_TRUE(has("increase_monster_damage"_sym));
    EXPECT_FALSE(has("monster_speed_reduce"_sym) || monster.Stunned());
    for (const Ref<Effect>& effect : {longer, rage, zealot})
        effect->UnApplyDestroy();
    EXPECT_FALSE(has("increase_monster_damage"_sym));
}

TEST_F(Vashkul, ChargesAndLeavesFire)
{
    for (const bool seen : {true, false}) {
        // The mode is not switched back, so the run in short steps at the end uses it too.
        if (!seen)
            Party().SetHeadlessGameMode(false);
        const float y = Place().HeroGraphic().Y();
        // One monster stands at his height, one 50 off it and one 130 off. The charge reaches the
        // first two and misses the third.
        Monster &aim = Come({1200, y}), &passed = Come({900, y + 50}), &beside = Come({900, y + 130});
        const Quad damage = Damage(92334);
        Strike(92334, 1.5);
        EXPECT_TRUE(GetArea().GetParalaxBackground().Paused());
        // It comes when the charge is already under way, and so takes just 0.3 of a stroke where
        // the others take 1.4.
        Monster& late = Come({1500, y});
        Run(5);
        EXPECT_FALSE(hero.Attacking() || GetArea().GetParalaxBackground().Paused());
        EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
        const auto strokes = [&](Monster& monster) { return static_cast<double>((1e9 - monster.Health()) / damage); };
        EXPECT_NEAR(strokes(aim), 1.4, 1e-6);
        EXPECT_NEAR(strokes(passed), 1.4, 1e-6);
        EXPECT_EQ(strokes(beside), 0);
        EXPECT_NEAR(strokes(late), 0.3, 1e-6) << "the line has no end";
        // The field is emptied so that the next round measures its own monsters alone.
        GetArea().KillAllMonsters();
    }
    Monster& aim = Come({1200, Place().HeroGraphic().Y()});
    Strike(92334, 0);
    // The damage must not depend on the length of a step: thirtieths have to add up to the same
    // 1.4.
    Run(6.5, 1 / 30.);
    EXPECT_NEAR(static_cast<double>((1e9 - aim.Health()) / Damage(92334)), 1.4, 1e-6) << "in short passes, too";
}
