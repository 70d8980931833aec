// Effects that are counted, and amounts that grow.
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/multiplier_over_time_handler.h"
#include "game/effects/generic/parry_damage_handler.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

// Checks effects whose strength follows from a count, from time or from being attacked. A campaign
// with two heroes runs before each test; Grant applies an effect to hero 1001, and Keys returns
// the keys of one name that sit on the hero himself. Tests compare the number of keys with the
// amount they compute, since several applications may share one key. Where counts or timing
// matter, they reach for the handler or the slot directly.
struct Stacking : BattleParty {
    Stacking() { Begin({.heroes = {{.id = 1001}, {.id = 1002}}}); }

    Ref<Effect> Grant(std::string_view text) { return Apply(GetHero(1001), *Json::Parse(text)); }
    std::vector<EffectKey*> Keys(Symbol name)
    {
        return GetHero(1001).EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents).ToList();
    }
};

TEST_F(Stacking, CountsApplicationsInOneKey)
{
    // The list is indexed by the count, so 1, 2 and 3 applications give 10 * 1, 10 * 1.5 and 10 *
    // 2. A fourth stays at 20 because of the maximum.
    constexpr const char* power = R"({"effect_string": "hero_dps_multiplier_mult,10",
        "manual_stack_multipliers": [0, 1, 1.5, 2], "max_stacks": 3})";
    const auto amount
        = [this] { return double(Keys("hero_dps_multiplier_mult"_sym).front()->GetDefaultComputedAmount()); };
    std::vector<Ref<Effect>> effects;
    for (const double expected : {10, 15, 20, 20}) {
        effects.push_back(Grant(power));
        EXPECT_EQ(amount(), expected);
        Run(0.3);
        EXPECT_EQ(Keys("hero_dps_multiplier_mult"_sym).size(), 1u);
    }
    auto* const stacks
        = Keys("hero_dps_multiplier_mult"_sym).front()->GetActiveEffectKeyHandler<StackWithManualCountHandler>();
    ASSERT_TRUE(stacks);
    EXPECT_EQ(stacks->Count(), 3);
    // A forced count may exceed the maximum of 3. AddStack then neither raises it nor pulls it
    // back, so it remains 6, and taking 5 away leaves 1, worth 10 again.
    stacks->SetStacks(6, true);
    stacks->AddStack();
    EXPECT_EQ(stacks->Count(), 6);
    stacks->RemoveStack(5);
    EXPECT_EQ(amount(), 10);
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_F(Stacking, CountsOnAfterAForcedCountWithoutAMaximum)
{
    const Ref<Effect> effect
        = Grant(R"({"effect_string": "hero_dps_multiplier_mult,10", "manual_stack_multipliers": [0, 1, 2]})");
    auto* const stacks
        = Keys("hero_dps_multiplier_mult"_sym).front()->GetActiveEffectKeyHandler<StackWithManualCountHandler>();
    ASSERT_TRUE(stacks);
    stacks->SetStacks(6, true);
    // The multiplier list ends at a count of 2, but without max_stacks that is no limit for
    // counting: 6 becomes 7.
    stacks->AddStack();
    EXPECT_EQ(stacks->Count(), 7);
    effect->UnApplyDestroy();
}

TEST_F(Stacking, BringsAnotherEffectAtACount)
{
    // The two cases swap roles: a plain key brings an amount, then a key with an amount of its own
    // brings a plain one.
    const struct {
        const char* Counted;
        Symbol CountedKey, Brought;
    } cases[] = {
        {R"({"effect_string": "mark,1", "trigger_effect_on_stacks": 3,
            "triggered_effect": {"effect_string": "hero_dps_multiplier_mult,50", "for_time": 2}})",
            "mark"_sym, "hero_dps_multiplier_mult"_sym},
        {R"({"effect_string": "hero_dps_multiplier_mult,10", "manual_stack_multipliers": [0, 1, 2],
            "trigger_effect_on_stacks": 3, "triggered_effect": {"effect_string": "mark,1", "for_time": 2}})",
            "hero_dps_multiplier_mult"_sym, "mark"_sym}, // it also grows by its count
    };
    for (const auto& [counted, countedKey, brought] : cases) {
        SCOPED_TRACE(counted);
        std::vector<Ref<Effect>> effects;
        // The first two applications bring nothing and the third brings one effect. Reaching the
        // count also uses up the counted key, which must be gone afterwards.
        for (const std::size_t triggered : {0, 0, 1}) {
            effects.push_back(Grant(counted));
            EXPECT_EQ(Keys(brought).size(), triggered);
            Run(0.3);
        }
        EXPECT_TRUE(Keys(countedKey).empty());
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
        // The brought effect lasts two seconds. It has to be over before the next case, which
        // counts a key of the same name.
        Run(3); // what was brought ends, too
    }
}

TEST_F(Stacking, GrowsOverTime)
{
    // The settings are pasted in before the closing brace, so they must be empty or begin with a
    // comma.
    const auto amountAfterFiveSeconds = [this](std::int32_t step, std::string_view settings) {
        const Ref<Effect> effect = Grant(base::Concat(R"({"effect_string": "hero_dps_multiplier_mult,)", step,
            R"(", "multiplier_over_time": true, "interval_time": 1)", settings, "}"));
        Run(5);
        const double amount = double(Keys("hero_dps_multiplier_mult"_sym).front()->GetDefaultComputedAmount());
        effect->UnApplyDestroy();
        return amount;
    };
    // Five seconds offer more steps than the maximum allows, so the maximum decides: 2 * 10 = 20.
    EXPECT_EQ(amountAfterFiveSeconds(10, R"(, "max_stacks": 2)"), 20);
    // Three steps multiply: 1.1 * 1.1 * 1.1 = 1.331, an increase of 33.1 percent.
    EXPECT_NEAR(
        amountAfterFiveSeconds(10, R"(, "max_stacks": 3, "multiplier_over_time_type": "multiplicative")"), 33.1, 1e-9);
    // Here 90 is the percentage that each step leaves: 0.9 * 0.9 = 0.81, a reduction of 19
    // percent.
    EXPECT_NEAR(
        amountAfterFiveSeconds(90, R"(, "max_stacks": 2, "multiplier_over_time_type": "multiplicative_reduction")"), 19,
        1e-9);
    // Without a maximum the amount doesn't grow at all.
    EXPECT_EQ(amountAfterFiveSeconds(10, ""), 0);
}

TEST_F(Stacking, FormulaLimitsStacks)
{
    const Ref<Effect> effect = Grant(R"({"effect_keys": [
        {"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true, "stacks_on_trigger": "never",
            "max_stacks": 100},
        {"effect_string": "stacks_max_stack_expr", "expr": "(current_area + 100) / 50", "rounding_mode": "ceil"}]})");
    EffectStacks& stacks = *effect->BaseEffectKey().Stacks();
    stacks.SetStackCount(50);
    // In area 1 the formula gives 101 / 50 = 2.02, rounded up to 3. That overrides the 100 written
    // in the definition, which would have let all 50 stacks through.
    EXPECT_EQ(stacks.StackCount(), 3);
    effect->UnApplyDestroy();
}

TEST_F(Stacking, SwitchesAKeyWhileTheHeroIsAttacked)
{
    const auto grant = [this] {
        // The index counts from 0, so 1 names the second key.
        return Grant(R"({"effect_keys": [
            {"effect_string": "hero_under_attack_effect_toggle_handler", "index": 1},
            {"effect_string": "hero_dps_multiplier_mult,10"}]})");
    };
    const auto isOn = [this] { return !Keys("hero_dps_multiplier_mult"_sym).empty(); };
    Ref<Effect> effect = grant();
    EXPECT_FALSE(isOn());
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();
    slot.AddHolder();
    EXPECT_TRUE(isOn());
    effect->UnApplyDestroy();
    // The holder was added before this effect, so the handler has to look at the slot when it
    // starts and not just wait for a change.
    effect = grant();
    EXPECT_TRUE(isOn()) << "he is attacked already";
    slot.Init(nullptr);
    EXPECT_FALSE(isOn()) << "they stay with the slot";
    slot.Init(&hero);
    EXPECT_TRUE(isOn());
    slot.RemoveHolder();
    EXPECT_FALSE(isOn());
    effect->UnApplyDestroy();
}

TEST_F(Stacking, ParriesForATime)
{
    FormationSlot& slot = *GetHero(1001).Slot();
    // The handler needs an effect to belong to; which one doesn't matter here.
    const Ref<Effect> effect = Grant(R"({"effect_string": "anything"})");
    const auto parry = New<ParryDamageHandler>();
    parry->Setup(*effect);
    parry->Init(slot, 1, MaxTimeInfo{.MaxTime = 2, .Cooldown = 5});
    parry->Add();
    const auto attack
        = [&slot] { slot.OnAttackingMonstersChanged(slot, AttackingMonsterChangeType::MonsterStartedAttacking); };
    // Three attackers begin at the same moment. The parry lasts two seconds: it holds at 1.5 and
    // is over at 2.5.
    for (int attackers = 0; attackers < 3; ++attackers)
        attack();
    Run(1.5);
    EXPECT_TRUE(slot.DamageIsParried());
    Run(1);
    EXPECT_FALSE(slot.DamageIsParried());
    attack();
    EXPECT_FALSE(slot.DamageIsParried()) << "it needs a rest";
    // The five seconds of rest that follow the parry are over by 8 seconds, so the next attack
    // starts a new one.
    Run(5.5);
    attack();
    EXPECT_TRUE(slot.DamageIsParried());
    // Removing the handler ends a running parry at once, with no time passing.
    parry->Remove();
    EXPECT_FALSE(slot.DamageIsParried());
    effect->UnApplyDestroy();
}

}
