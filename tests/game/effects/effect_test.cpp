/*
 * Checks the whole life of an effect on a party of three: where its keys land, how amounts,
 * stacks, caps and time change them, and what remains after it ends. Most tests use Grant to make
 * an effect from the first hero to himself and then read DamageOf, a product that is 1 when no key
 * contributes. Later tests let listeners end an effect in the middle of its own application or of
 * an event it also hears. Effects are mostly ended by hand, because dropping the reference isn't
 * what takes the keys off.
 */
#include "game/effects/core/effect.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/i_effect_level_source.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

class EffectsOfHeroes : public BattleParty
{
protected:
    // Definitions come as a parameter so that a derived fixture can add its own before the party
    // begins.
    explicit EffectsOfHeroes(std::string_view definitions = "{}")
    {
        Define(definitions);
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}});
    }

    OstvarsGameController& Controller() { return *GetHero(1001).Controller(); }
    // Granted by the first hero to himself; as a text or an object.
    Ref<Effect> Grant(std::string_view effect, bool apply = true)
    {
        Hero& owner = GetHero(1001);
        // An opening brace decides that the text is an object. Otherwise it is the short form, a
        // key with its values after commas.
        const Ref<EffectDef> def = effect.starts_with('{') ? EffectDef::GetEffectDefFromJSONObject(*Json::Parse(effect))
                                                           : EffectDef::GetEffectDefFromString(effect);
        const Ref<Effect> made = New<Effect>(&Controller(), &owner, def, &owner);
        made->SetOwner(&owner);
        // With false the caller can still prepare something, such as a level source or a listener
        // that needs the effect, before the first key is placed.
        if (apply)
            made->CheckRequirementsAndApply();
        return made;
    }
    // Starts from 1 and multiplies, so a key of 50 gives 1.5 and a hero without keys gives 1.
    double DamageOf(std::int32_t hero)
    {
        return static_cast<double>(GetHero(hero).EffectKeys().GetEffectKeyValue("hero_dps_multiplier_mult"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, Controller().ControllerQueryParams()));
    }
};

}

TEST_F(EffectsOfHeroes, PutKeysOnAHeroAndTakeThemOff)
{
    // Taken first because the party may have active effects of its own.
    const auto before = Effect::NumActiveEffects();
    const Ref<Effect> effect = Grant("hero_dps_multiplier_mult,50");
    EXPECT_TRUE(effect->EffectActive());
    EXPECT_EQ(DamageOf(1001), 1.5);
    EXPECT_EQ(DamageOf(1002), 1);

    effect->BaseEffectKey().SetEffectAmount(100);
    EXPECT_EQ(DamageOf(1001), 2);
    effect->SetStaticBonusMult(3);
    // The bonus triples 100 to 300 percent, which is a factor of 1 + 3.
    EXPECT_EQ(DamageOf(1001), 4);

    effect->UnApplyDestroy();
    EXPECT_EQ(DamageOf(1001), 1);
    EXPECT_EQ(Effect::NumActiveEffects(), before);
}

TEST_F(EffectsOfHeroes, EndWithTheirTime)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50", "for_time": 5})");
    Run(4.5);
    // Half a second is left, and the remaining time is told in whole seconds, rounded up.
    EXPECT_EQ(effect->TimeRemaining(), 1);
    EXPECT_EQ(DamageOf(1001), 1.5);
    Run(1);
    EXPECT_EQ(DamageOf(1001), 1);
    // Only the key has run out of time. The effect itself still exists and is ended here.
    effect->UnApplyDestroy();
}

// A second application of an effect that began three and a half seconds ago.
TEST_F(EffectsOfHeroes, LastLongerWhenTheyComeAgain)
{
    // When the second one comes, 1.5 of 5 seconds are left. time_reset starts again at 5 and
    // time_add makes 6.5, shown as 7, both with a single key in force. The other two let both
    // count, 1.5 * 1.5 = 2.25, and differ in whether the first keeps its rest, shown as 2, or
    // returns to 5.
    const struct {
        const char* stacking;
        std::int32_t left;
        double damage;
    } table[] = {{"time_reset", 5, 1.5}, {"time_add", 7, 1.5}, {"none", 2, 2.25}, {"none_and_reset_others", 5, 2.25}};
    Hero& hero = GetHero(1001);
    for (const auto& [stacking, left, damage] : table) {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(
            *Json::Parse(base::Concat(R"({"effect_string": "hero_dps_multiplier_mult,50", "for_time": 5,
                "targets": ["all"], "stack_across_effects": true, "time_stack_type": ")",
                stacking, "\"}")));
        const auto first = New<Effect>(&Controller(), &hero, def, &hero);
        first->CheckRequirementsAndApply();
        Run(3.5);
        const auto second = New<Effect>(&Controller(), &hero, def, &hero);
        second->CheckRequirementsAndApply();
        EXPECT_EQ(first->AllOwnedEffectKeys().front()->TimeRemaining(), left) << stacking;
        EXPECT_EQ(DamageOf(1001), damage) << stacking;
        // Longer than the 6.5 seconds that time_add can leave.
        Run(8);
        EXPECT_EQ(DamageOf(1001), 1) << stacking;
        first->UnApplyDestroy();
        second->UnApplyDestroy();
    }
}

TEST_F(EffectsOfHeroes, ReachTheirTargets)
{
    // A key of 90 gives 1.9, and split among three it gives 30 percent each. The random choice of
    // one is still certain, because the filter leaves only seat 2 to choose from. With several
    // tags in the filter one match is enough, as the second hero isn't reached by the first tag
    // alone. The slot 99 doesn't exist and is passed over.
    const struct {
        const char* settings;
        std::array<double, 3> damage;
    } table[] = {
        {R"("targets": ["all"])", {1.9, 1.9, 1.9}},
        {R"("targets": ["all"], "split": true)", {1.3, 1.3, 1.3}},
        {R"("targets": ["adj"])", {1, 1.9, 1.9}},
        {R"("targets": ["self_and_adj"], "for_random": 1, "filter_targets": [{"type": "by_seat", "seats": [2]}])",
            {1, 1.9, 1}},
        {R"("targets": ["all"], "filter_targets": [{"type": "hero_ids", "hero_ids": [1002]}])", {1, 1.9, 1}},
        {R"("targets": ["all"], "filter_targets": [{"type": "tags", "tags": ["female", "dps"]}])", {1.9, 1.9, 1.9}},
        {R"("targets": [{"type": "by_tags", "tags": "female"}])", {1.9, 1, 1.9}},
        {R"("targets": [{"type": "heroes", "hero_ids": [1003]}])", {1, 1, 1.9}},
        {R"("targets": [{"type": "slots", "slot_ids": [1, 99]}])", {1, 1.9, 1}},
    };
    for (const auto& [settings, damage] : table) {
        const Ref<Effect> effect
            = Grant(base::Concat(R"({"effect_string": "hero_dps_multiplier_mult,90", )", settings, "}"));
        for (std::int32_t hero = 0; hero < 3; ++hero)
            EXPECT_DOUBLE_EQ(DamageOf(1001 + hero), damage[hero]) << settings << " " << hero;
        effect->UnApplyDestroy();
        // Three factors of 1, so nothing of this row is left to distort the next one.
        EXPECT_EQ(DamageOf(1001) + DamageOf(1002) + DamageOf(1003), 3) << settings;
    }
}

// Keys that a trigger or "sticks_to_target" places stay until their own time is up.
TEST_F(EffectsOfHeroes, StickToTargets)
{
    const Ref<Effect> effect = Grant(
        R"({"effect_string": "hero_dps_multiplier_mult,50", "targets": ["all"], "sticks_to_target": true, "for_time": 3})");
    EXPECT_EQ(DamageOf(1002), 1.5);
    // Ends the effect but not the keys, which still have their three seconds to go.
    effect->UnApplyDestroy();
    EXPECT_EQ(DamageOf(1002), 1.5);
    Run(3.5);
    EXPECT_EQ(DamageOf(1002), 1);
}

TEST_F(EffectsOfHeroes, HealEverySecond)
{
    Hero& hero = GetHero(1002);
    const Ref<Effect> effect = Grant(R"({"effect_string": "heal,5", "targets": ["all"]})");
    // Lacks 12. Two heals of 5 within 2.5 seconds leave a gap of 2, and the next two would add 10
    // but stop at the maximum.
    hero.SetHealth(hero.MaxHealth() - 12);
    Run(2.5);
    EXPECT_EQ(hero.Health(), hero.MaxHealth() - 2);
    Run(2);
    EXPECT_EQ(hero.Health(), hero.MaxHealth());
    effect->UnApplyDestroy();
}

TEST_F(EffectsOfHeroes, RiseAndFallWithTime)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,0", "repeat_tween": true,
        "amount_tweens": [{"from": 0, "to": 10, "time": 5}, {"from": 10, "to": 0, "time": 5}]})");
    // Read at 2.5, 5, 7.5, 10 and 12.5 seconds. The last one lies in the second pass and shows
    // that the ten seconds repeat. The tolerance of 1 allows for amounts that move in steps.
    for (const double amount : {5, 10, 5, 0, 5}) {
        Run(2.5);
        EXPECT_NEAR(static_cast<double>(effect->GetSampleEffectAmount()), amount, 1);
    }
    effect->UnApplyDestroy();
}

// Heroes who come and go take their keys along.
TEST_F(EffectsOfHeroes, FollowTheirTargets)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50",
        "targets": [{"type": "by_tags", "tags": "dps"}]})");
    EXPECT_EQ(DamageOf(1002), 1.5);
    Formation& formation = Controller().GetFormation();
    FormationSlot& slot = *GetHero(1002).Slot();
    slot.Init(nullptr);
    EXPECT_TRUE(GetHero(1002).Benched());
    EXPECT_EQ(DamageOf(1002), 1);
    // A different slot from the one left, so the key must follow the hero and not the place.
    formation.Slots()[7]->Init(&GetHero(1002));
    EXPECT_EQ(DamageOf(1002), 1.5);
    // One key and not two: the one from before the hero was benched is gone.
    EXPECT_EQ(effect->AllOwnedEffectKeys().size(), 1);
    effect->UnApplyDestroy();
}

TEST_F(EffectsOfHeroes, ForgetTargetsThatAreGone)
{
    Run(8); // monsters come
    const Ref<Effect> effect = Grant(R"({"effect_string": "strength,10", "targets": ["monsters"]})");
    EXPECT_FALSE(effect->GetAllTargets().empty());
    // Loops over a copy, because deactivating a monster changes the list of active ones.
    for (const Ref<Monster>& monster : std::vector(Controller().GetArea().ActiveMonsters()))
        Controller().GetArea().DeactivateMonster(*monster);
    Run(0.1);
    EXPECT_TRUE(effect->GetAllTargets().empty());
    effect->UnApplyDestroy();
}

// One effect comes below half of the health and goes below a fifth.
TEST_F(EffectsOfHeroes, FollowTheHealthOfTheirMonster)
{
    Monster& monster = CallMonster(Party(), {.Health = 1000, .Stands = true});
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(
        R"({"effect_string": "add_effect_under_health_percent,50", "add_effect_string": "strength,10",
            "add_effect_data": {"remove_under_percent": 20}})"));
    const auto effect = New<Effect>(&Controller(), &monster, def, &monster);
    effect->CheckRequirementsAndApply();
    // Of 1000 health, 600 are left after the first hit, which is above half. Then 400 is below
    // half and brings the strength, and 150 is below a fifth and takes it away.
    const std::pair<double, bool> hits[] = {{400, false}, {200, true}, {250, false}};
    for (const auto& [damage, isStrong] : hits) {
        static_cast<void>(monster.DamageMonster(damage, MonsterDamageCategory::DPS, nullptr));
        EXPECT_EQ(monster.EffectKeys().HasEffect("strength"_sym, ParentMode::DontIncludeParents), isStrong)
            << static_cast<double>(monster.Health());
    }
}

TEST_F(EffectsOfHeroes, HaveNoKeysAfterTheirEnd)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "strength,10", "apply_manually": true})");
    EffectKeyHandler& key = effect->BaseEffectKey();
    // With apply_manually, Grant has placed no key yet, and this call does.
    key.ApplyEffect();
    EXPECT_TRUE(GetHero(1001).CheckHasEffect("strength"_sym, false));
    effect->UnApplyDestroy();
    // The reference is still valid, as the local Ref holds the ended effect. The call must have no
    // result.
    key.ApplyEffect(); // by an ability that hears of something before it has heard of its end
    EXPECT_FALSE(GetHero(1001).CheckHasEffect("strength"_sym, false));
}

TEST_F(EffectsOfHeroes, AskTheirRequirementsAgain)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50",
        "requirements": [{"requirement": "hero_alive"}]})");
    EXPECT_TRUE(effect->EffectActive());
    // Nothing asks the effect directly here. It has to notice the death itself and check its
    // requirements again.
    GetHero(1001).KillHero(false);
    EXPECT_FALSE(effect->EffectActive());
    effect->UnApplyDestroy();
}

// From the first to the last, each joined to those before it.
TEST_F(EffectsOfHeroes, JoinTheirRequirements)
{
    // These pieces leave their braces open on purpose, and the joining pieces below close them,
    // with or without an op_type.
    const std::string yes = R"({"requirement": "hero_alive")", no = R"({"requirement": "hero_killed")";
    const std::string andNext = "}, ", orNext = R"(, "op_type": "or"}, )", end = "}", orEnd = R"(, "op_type": "or"})";
    // The op_type belongs to the requirement that carries it and joins that one to the result so
    // far, with and as the default. The last row is thus false or true, which is true, and then
    // and false, which is false.
    const std::pair<std::string, bool> cases[] = {
        {no + andNext + yes + end, false},
        {no + andNext + yes + orEnd, true},
        {yes + andNext + no + orEnd, true},
        {no + andNext + no + orEnd, false},
        {no + andNext + yes + orNext + no + end, false},
    };
    for (const auto& [requirements, isMet] : cases) {
        const Ref<Effect> effect = Grant(
            base::Concat(R"({"effect_string": "hero_dps_multiplier_mult,50", "requirements": [)", requirements, "]}"));
        EXPECT_EQ(effect->EffectActive(), isMet) << requirements;
        effect->UnApplyDestroy();
    }
}

// The hero strengthens all that it grants, and that includes what strengthens it.
TEST_F(EffectsOfHeroes, DontStrengthenThemselves)
{
    const Ref<Effect> effect = Grant("hero_dps_multiplier_mult,50");
    const Ref<Effect> buff = Grant("buff_upgrades,100");
    // The buff keeps its own 100 while it doubles the 50 of the other effect to 100 percent, a
    // factor of 2. At 200 the 50 becomes 150, a factor of 2.5.
    EXPECT_EQ(buff->GetSampleEffectAmount(), 100);
    EXPECT_EQ(DamageOf(1001), 2);
    buff->BaseEffectKey().SetEffectAmount(200);
    EXPECT_EQ(buff->GetSampleEffectAmount(), 200);
    EXPECT_EQ(DamageOf(1001), 2.5);

    const Ref<Effect> other = Grant("buff_upgrades,10"); // each the other
    // The two buffs now raise each other as well, so only a lower bound is checked.
    EXPECT_GT(DamageOf(1001), 2.5);
    for (const Ref<Effect>& one : {other, buff, effect})
        one->UnApplyDestroy();
}

TEST_F(EffectsOfHeroes, EndAChangeThatComesBackAgainAndAgain)
{
    const Ref<Effect> effect = Grant("hero_dps_multiplier_mult,50");
    std::vector<Ref<Effect>> buffs;
    // Each buff strengthens the other eleven, so one change runs through them and comes back to
    // where it began.
    for (int i = 0; i < 12; ++i)
        buffs.push_back(Grant(i % 2 ? "buff_upgrades,100" : "buff_upgrades,0"));
    for (int i = 1; i <= 50; ++i)
        buffs.front()->BaseEffectKey().SetEffectAmount(i);
    // However often the change went round, the amount must have stayed a number.
    EXPECT_FALSE(Quad::IsNaN(buffs.back()->GetSampleEffectAmount()));
    for (const Ref<Effect>& buff : buffs)
        buff->UnApplyDestroy();
    // Once the buffs are gone the plain 50 percent is back, so nothing of the rounds has stuck to
    // the effect.
    EXPECT_EQ(DamageOf(1001), 1.5);
    effect->UnApplyDestroy();
    // Fifty changes, but just one warning.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

// Each gives the other percentages; none feeds on itself.
TEST_F(EffectsOfHeroes, AreStrengthenedByOtherKeys)
{
    const Ref<Effect> effect = Grant("hero_dps_multiplier_mult,50");
    const Ref<Effect> cap = Grant("cap_upgrade,30");
    // The cap of 30 holds the 50 down to a factor of 1.3, and the full amount returns when the cap
    // goes.
    EXPECT_EQ(effect->EffectCap(), 30);
    EXPECT_DOUBLE_EQ(DamageOf(1001), 1.3);
    cap->UnApplyDestroy();
    EXPECT_EQ(DamageOf(1001), 1.5);
    effect->UnApplyDestroy();
}

TEST_F(EffectsOfHeroes, TellTheirStacks)
{
    const Ref<Effect> effect = Grant(
        R"({"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true, "stacks_multiply": true})");
    EffectStacks* const stacks = effect->BaseEffectKey().Stacks();
    ASSERT_NE(stacks, nullptr);
    stacks->SetStackCount(2);
    // Multiplied stacks give 1.1 * 1.1, where added ones would give 1.2.
    EXPECT_NEAR(DamageOf(1001), 1.21, 1e-12);
    EXPECT_EQ(effect->AllOwnedEffectKeys().front()->GetStacksString(), "Current Stacks: 2");
    stacks->SetStackCount(0);
    // No stacks means no factor at all, although the key is still there.
    EXPECT_EQ(DamageOf(1001), 1);
    effect->UnApplyDestroy();
}

// The amount then depends on them, but not the bonus.
TEST_F(EffectsOfHeroes, TellOfStacksThatAFunctionCounts)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "health_mult,100", "amount_func": "add",
        "manual_stacking": true, "stacks_are_bonus": false})");
    EffectStacks* const stacks = effect->BaseEffectKey().Stacks();
    ASSERT_NE(stacks, nullptr);
    // The reference health is read with no stacks, when the effect adds nothing.
    stacks->SetStackCount(0);
    const double health = GetHero(1001).MaxHealth();
    stacks->SetStackCount(3);
    // Three stacks of 100 percent add three times the health to the original one.
    EXPECT_DOUBLE_EQ(GetHero(1001).MaxHealth(), 4 * health);
    effect->UnApplyDestroy();
}

// Its first key brings the stacks that it counts itself.
TEST_F(EffectsOfHeroes, CountStacksOfAFunctionAtOnce)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true,
        "stacks_from_amount_func": "per_ostvar", "targets": ["all"]})");
    // The function gives three stacks of 10 percent. Each hero must have the full 1.3, including
    // the one whose key was placed first.
    for (const std::int32_t hero : {1001, 1002, 1003})
        EXPECT_DOUBLE_EQ(DamageOf(hero), 1.3) << hero;
    effect->UnApplyDestroy();
}

namespace
{

struct Ender : base::Object {
    // Must be set before the first event arrives, since End uses it without a check. It also keeps
    // the effect alive after its end, so a test can still ask it questions.
    Ref<Effect> effect;
    void End() { effect->UnApplyDestroy(); }
};

class EffectsWithAnUpgrade : public EffectsOfHeroes
{
protected:
    // Upgrade 1 has an amount of 0, so its stacks can be counted and spent without changing the
    // damage. Upgrade 2 has a trigger that doesn't occur and a limit that appears in its
    // description. The key definitions tell how the parameters after the comma are named, which
    // the tests below rely on.
    EffectsWithAnUpgrade()
        : EffectsOfHeroes(R"x({"upgrade_defines": [{"id": 1, "hero_id": 1001, "default_enabled": 1,
            "effect": "{\"effect_string\": \"hero_dps_multiplier_mult,0\", \"manual_stacking\": true}"},
            {"id": 2, "hero_id": 1001, "required_level": 1, "default_enabled": 1,
                "effect": "effect_def,2"}],
            "effect_defines": [{"id": 2, "effect_keys": [{"effect_string": "health_mult,0",
                "stacks_on_trigger": "never", "max_stacks": 5}], "description": {"desc": "up to $(max_stacks)"}}],
            "effect_key_defines": [{"effect_key_id": 9, "key": "buff_upgrade_add_flat_amount", "owner": "auto",
                "param_names": "amount", "properties": {"bonus_display": true}},
            {"effect_key_id": 10, "key": "transfer_dps", "owner": "auto", "param_names": "transfer,buff"},
            {"effect_key_id": 11, "key": "receive_transfered_dps", "owner": "auto", "param_names": "buff"},
            {"effect_key_id": 12, "key": "dodge", "owner": "auto", "param_names": "amount,chance"},
            {"effect_key_id": 13, "key": "buff_upgrade_effect_stacks_max_add", "owner": "upgrade",
                "param_names": "amount,int id"},
            {"effect_key_id": 14, "key": "care", "owner": "hero", "param_names": "amount,int id"}]})x")
    {
    }
};

}

// Two stacks of the upgrade place the key once.
TEST_F(EffectsWithAnUpgrade, WaitForItsStacks)
{
    EffectStacks* const stacks = GetHero(1001).GetUpgradeEffectStacks(1);
    ASSERT_NE(stacks, nullptr);
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50", "for_time": 5,
        "stack_from_stacks": {"required_stacks": [{"upgrade_id": 1, "amount": 2}]}, "stack_as_trigger": true})");
    // One of two required stacks, so nothing happens yet.
    stacks->SetStackCount(1);
    EXPECT_EQ(DamageOf(1001), 1);
    stacks->SetStackCount(2);
    EXPECT_EQ(DamageOf(1001), 1.5);
    // Placing the key has used up both stacks.
    EXPECT_EQ(stacks->StackCount(), 0);
    Run(5.5);
    EXPECT_EQ(DamageOf(1001), 1);
    effect->UnApplyDestroy();
}

TEST_F(EffectsWithAnUpgrade, RaiseItsMaximumInItsText)
{
    const UpgradeDef& upgrade = *OstvarsGameDataSet::Instance().GetUpgradeDefByID(2);
    // Makes the text anew on each call, so it shows the limit of that moment.
    const auto text = [&] { return upgrade.GetBaseDescription(&Controller(), &GetHero(1001)); };
    EXPECT_EQ(text(), "up to 5");
    const Ref<Effect> more = Grant("buff_upgrade_effect_stacks_max_add,3,2");
    // The key's values are the amount 3 and the upgrade id 2, so the limit reads 5 + 3.
    EXPECT_EQ(text(), "up to 8");
    more->UnApplyDestroy();
    EXPECT_EQ(text(), "up to 5");
}

// Keys that last as long as others of their name, of which an unknown hero has none.
TEST_F(EffectsWithAnUpgrade, MayBeForAnUnknownHero)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "care,5,999", "for_time": 5, "targets": ["all"],
        "filter_targets": [{"type": "hero_ids", "hero_ids": [1002]}], "stack_across_effects": true,
        "time_stack_type": "none_and_always_reset_others"})");
    EXPECT_TRUE(effect->AllOwnedEffectKeys().empty());
    effect->UnApplyDestroy();
}

// Effects of one definition share their values, also with those that never apply.
TEST_F(EffectsWithAnUpgrade, KeepWhatTheirLevelGives)
{
    const Ref<Effect> effect = Grant(R"x({"effect_string": "dodge,5,$(level_amount)", "growth": "linear",
        "base_amount": 10, "factor": 5})x",
        false);
    const Ref<DummyLevelSource> third = New<DummyLevelSource>(3);
    // Set before the effect is applied, which is why Grant was told not to apply it. The local Ref
    // keeps the source alive for as long as the effect uses it.
    effect->LevelSource = third.Get();
    effect->CheckRequirementsAndApply();
    const EffectKey& key = *effect->AllOwnedEffectKeys().front();
    // Linear growth from level one: 10 + 5 * 2 = 20 at level 3.
    EXPECT_EQ(key.GetDefaultComputedAmount("chance"_sym), 20);
    // Only made and not applied, with the same definition but without the level source. It must
    // not overwrite what the first one computed.
    const Ref<Effect> other = New<Effect>(&Controller(), &GetHero(1002), &effect->Def());
    EXPECT_EQ(key.GetDefaultComputedAmount("chance"_sym), 20);
    effect->UnApplyDestroy();
}

TEST_F(EffectsWithAnUpgrade, TellTheirBonus)
{
    for (const char* const key : {"hero_dps_multiplier_mult", "buff_upgrade_add_flat_amount"}) {
        const Ref<Effect> effect = Grant(base::Concat(R"({"effect_string": ")", key,
            R"(,50", "targets": [{"type": "heroes", "hero_ids": [1002]}]})")); // else it might strengthen itself
        // A reference into the effect's own key, which is still owned by the effect after the
        // campaign has let go of it below.
        EffectKey& placed = *effect->AllOwnedEffectKeys().front();
        const auto bonus
            = [&] { return placed.GetBonusString(&Controller(), true, HeroMultipliers::Included, true, false); };
        EXPECT_EQ(bonus(), "Text Not Found: 50%") << key;
        Controller().ActiveCampaign().RemoveEffectKey(placed); // as when its target has died
        EXPECT_EQ(bonus(), "Text Not Found: 50%") << key;
        effect->UnApplyDestroy();
    }
}

// Abilities fail; their keys must go all the same, from every target.
TEST_F(EffectsOfHeroes, EndThoughAnAbilityFails)
{
    struct Broken : ActiveEffectKeyHandler {
        void AddEffect() override { }
        // Thrown while the key is being taken off, once for each of the three targets.
        void RemoveEffect() override { throw std::logic_error("broken ability"); }
    };
    Run(0.1); // from now on exceptions are reported
    const Ref<Effect> effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50", "targets": ["all"]})");
    for (EffectKey* const key : effect->AllOwnedEffectKeys())
        key->EnsureActiveEffectKeyHandler<Broken>(Keeper::Key).Add();
    effect->UnApplyDestroy();
    // The first failure must not keep the other keys from being removed.
    EXPECT_EQ(DamageOf(1001) + DamageOf(1002) + DamageOf(1003), 3);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u); // said once
}

// An ability may end its own effect as soon as its first key is there.
TEST_F(EffectsOfHeroes, EndWhileTheyBegin)
{
    const Ref<Ender> ender = New<Ender>();
    // Made but not applied, because the listener needs the effect before the first key change. The
    // tween and the second key are work that would still lie ahead when the effect is ended.
    ender->effect = Grant(R"({"effect_keys": [{"effect_string": "hero_dps_multiplier_mult,50", "targets": ["all"],
        "amount_tweens": [{"from": 50, "to": 50, "time": 5}], "repeat_tween": true},
        {"effect_string": "hero_dps_multiplier_mult,20", "targets": ["adj"]}]})",
        false);
    auto& event = Controller().ActiveCampaign().EventDispatcher().EffectKeyChanged;
    event.Add(Bind<&Ender::End>(ender));
    ender->effect->CheckRequirementsAndApply();
    // From here on nobody ends the effect any more, so a key that appeared after the moves below
    // would be its own doing.
    event.Remove(Bind<&Ender::End>(ender));
    // Fetched while the hero still stands there, as a benched hero has no slot.
    FormationSlot& slot = *GetHero(1001).Slot();
    slot.Init(nullptr);
    slot.Init(&GetHero(1001)); // of which it must not hear any more
    EXPECT_EQ(DamageOf(1001) + DamageOf(1002) + DamageOf(1003), 3);
    EXPECT_TRUE(ender->effect->AllOwnedEffectKeys().empty());
    EXPECT_FALSE(ender->effect->EffectActive());
}

// Some abilities stay in sight while they don't act, but not beyond their end.
TEST_F(EffectsOfHeroes, AreShownWhileDisabled)
{
    const Ref<EffectDef> def = New<EffectDef>();
    def->ReadData(*Json::Parse(R"({"id": 7, "properties": {"icon_when_disabled": true},
        "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,50"}]})"));
    Hero& hero = GetHero(1001);
    const Ref<Effect> effect = New<Effect>(&Controller(), &hero, def, &hero);
    effect->SetOwner(&hero);
    effect->CheckRequirementsAndApply();
    // Only a pause, so the effect must remain among the sources that are shown. UnApplyDestroy
    // below is the end and takes it out.
    effect->UnApply();
    EXPECT_EQ(hero.IncomingFormationAbilities().Sources().size(), 1u);
    effect->UnApplyDestroy();
    EXPECT_TRUE(hero.IncomingFormationAbilities().Sources().empty());
}

// Others that listen to an event may end the effect before it hears of the same event.
TEST_F(EffectsWithAnUpgrade, DoNothingMoreOnceTheyHaveEnded)
{
    const std::int32_t before = Effect::NumActiveEffects();
    FormationSlot& slot = *GetHero(1002).Slot();
    // Benched so that this hero can step into the neighbour's slot below.
    GetHero(1003).Slot()->Init(nullptr);
    const Ref<Ender> ender = New<Ender>();
    // Added before the effect is granted, so it is in the list ahead of whatever the effect adds
    // for the same slot.
    slot.OnSlotHeroChange.Add(Bind<&Ender::End>(ender));
    ender->effect = Grant(R"({"effect_string": "transfer_dps,50,20", "targets": ["adj"]})");
    // Changes one of the effect's targets and ends the effect in the same event. The count must
    // then be back where it was, so nothing may have been applied again.
    slot.Init(&GetHero(1003));
    slot.OnSlotHeroChange.Remove(Bind<&Ender::End>(ender));
    EXPECT_EQ(Effect::NumActiveEffects(), before);

    auto& deaths = Controller().ActiveCampaign().EventDispatcher().HeroKilled;
    deaths.Add(Bind<&Ender::End>(ender));
    // Triggered by the very event that ends it, so the death below must not place its key.
    ender->effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50", "on_trigger": "any_death"})");
    GetHero(1003).KillHero(false);
    deaths.Remove(Bind<&Ender::End>(ender));
    EXPECT_EQ(DamageOf(1001), 1);
}

TEST_F(EffectsOfHeroes, StayEndedWhenTheirHeroReturns)
{
    const Ref<Ender> ender = New<Ender>();
    auto& leaves = Controller().ActiveCampaign().EventDispatcher().HeroBenched;
    // Benching the owner ends the effect for good through this listener, while without it the
    // effect would only pause.
    leaves.Add(Bind<&Ender::End>(ender));
    ender->effect = Grant(R"({"effect_string": "hero_dps_multiplier_mult,50", "targets": ["adj"]})");
    FormationSlot& slot = *GetHero(1001).Slot();
    slot.Init(nullptr);
    // The return would normally bring the effect back, and the neighbour's factor of 1 shows that
    // it stays away.
    slot.Init(&GetHero(1001));
    leaves.Remove(Bind<&Ender::End>(ender));
    EXPECT_EQ(DamageOf(1002), 1);
}

TEST_F(EffectsOfHeroes, EndWithTheGame)
{
    Grant("hero_dps_multiplier_mult,50"); // and nobody takes it off; no object may be left
}

TEST_F(EffectsOfHeroes, AreSharedWithHeroesWhoReceiveAll)
{
    Controller().GetFormation().Slots()[9]->Init(&GetHero(1003)); // out of reach
    const Ref<Effect> ability = Grant(R"({"effect_string": "hero_dps_multiplier_mult,90", "targets": ["adj"]})");
    EXPECT_TRUE(ability->Def().IsFormationAbility);
    EXPECT_EQ(DamageOf(1003), 1);
    const Ref<Effect> receives = Grant(
        R"({"effect_string": "receive_all_formation_abilities,50", "targets": [{"type": "heroes", "hero_ids": [1003]}]})");
    // The ability doesn't have to look for receivers by itself here. Both the arrival and the end
    // of the receiving effect are followed by this request.
    ability->ReceiveAllFormationAbilitiesRequestsRetarget();
    // The receiver gets 50 percent of 90, which is 45, while the neighbour keeps the full amount.
    EXPECT_DOUBLE_EQ(DamageOf(1003), 1.45);
    EXPECT_DOUBLE_EQ(DamageOf(1002), 1.9);
    receives->UnApplyDestroy();
    ability->ReceiveAllFormationAbilitiesRequestsRetarget();
    EXPECT_EQ(DamageOf(1003), 1);
    ability->UnApplyDestroy();
}

TEST_F(EffectsOfHeroes, AreObservedWhileTheyReachSomebody)
{
    const auto& slots = Controller().GetFormation().Slots();
    slots[9]->Init(&GetHero(1003)); // out of reach
    const Ref<Effect> ability = Grant(R"({"effect_string": "hero_dps_multiplier_mult,90", "targets": ["adj"]})");
    const Ref<Effect> observes
        = Grant(R"({"effect_string": "observance,50", "targets": [{"type": "heroes", "hero_ids": [1003]}]})");
    // Gives the observing effect time to notice whether the ability reaches anybody. The same wait
    // follows the move.
    Run(1);
    EXPECT_DOUBLE_EQ(DamageOf(1003), 1.45);
    // The second hero was the ability's only target, so after this move it reaches nobody and the
    // observer loses his 45 percent.
    slots[8]->SwapIn(*GetHero(1002).Slot());
    Run(1);
    EXPECT_EQ(DamageOf(1003), 1);
    observes->UnApplyDestroy();
    ability->UnApplyDestroy();
}

// All of them are available since the first day of 2024.
TEST_F(EffectsOfHeroes, ReachHeroesByTheirReleaseDate)
{
    // A date without a time means midnight, so the first two rows agree, and the third shows that
    // the comparison is strict. In the last one three years from 29 February 2020 lead to 28
    // February 2023, as that year has no 29th. Ten months later it is 28 December, and four days
    // more make 1 January 2024. Adding years and months in one step would end a day later.
    for (const auto& [filter, reaches] : std::initializer_list<std::pair<const char*, bool>>{
             {R"("comparison": "==", "date": "2024-01-01 00:00:00")", true},
             {R"("comparison": "==", "date": "2024-01-01")", true},
             {R"("comparison": "<", "date": "2024-01-01")", false},
             {R"("comparison": "==", "date": "2020-02-29", "offsets": {"years": 3, "months": 10, "days": 4})", true}}) {
        const Ref<Effect> ability = Grant(base::Concat(
            R"({"effect_string": "hero_dps_multiplier_mult,90", "targets": ["all_slots"], "filter_targets": [)",
            R"({"type": "by_release_date", )", filter, "}]}"));
        EXPECT_EQ(!ability->GetAllTargets().empty(), reaches) << filter;
        ability->UnApplyDestroy();
    }
}

// Whoever moves, an effect that lasts has the targets that a new one would get.
TEST_F(EffectsOfHeroes, ChooseTargetsAnewWhenHeroesMove)
{
    const auto& slots = Controller().GetFormation().Slots();
    // Sorted, because the two effects may find the same targets in a different order.
    const auto targetsOf = [](Effect& effect) {
        std::vector<IEffectOwner*> targets = effect.GetAllTargets();
        std::ranges::sort(targets);
        return targets;
    };
    // Seven targets with seven filters and twenty moves each. An empty filter leaves an empty
    // list, which lets the targets through unchanged.
    for (const char* const target : {R"("adj")", R"("all_slots")", R"("edge")", R"({"type": "by_seat", "seats": [2]})",
             R"({"type": "by_tags", "tags": "human"})", R"({"type": "has_neighbour_with_tag", "tags": "human"})",
             R"({"type": "by_paths_between", "first_hero": 1002, "second_hero": 1003, "inclusive": true})"})
        for (const char* const filter : {"", R"({"type": "tags", "tags": "human"})",
                 R"({"type": "by_seat", "seats": [2]})", R"({"type": "by_neighbours", "check": ">=", "value": 1})",
                 R"({"type": "non_dominant_gender"})", R"({"type": "has_neighbour_with_tag", "tag": "human"})",
                 R"({"type": "target_has_tag", "tag": "human", "target": "adj"})"}) {
            const std::string text = base::Concat(R"({"effect_string": "hero_dps_multiplier_mult,90", "targets": [)",
                target, R"(], "filter_targets": [)", filter, "]}");
            const Ref<Effect> lasting = Grant(text);
            for (int move = 0; move < 20; ++move) {
                FormationSlot* const from = GetHero(engine::Utils::GetRandom(1001, 1004)).Slot();
                FormationSlot* const to = slots[engine::Utils::GetRandom(0, 10)];
                // A swap with itself is skipped. Heroes only change places here and none is
                // benched, so the next move can again use a hero's slot without a check.
                if (to != from)
                    to->SwapIn(*from);
                // Made after the move, so its targets are those of the present formation and serve
                // as the expected answer. It ends before the next move, and only the lasting one
                // has to follow.
                const Ref<Effect> fresh = Grant(text);
                EXPECT_EQ(targetsOf(*lasting), targetsOf(*fresh)) << text << ", move " << move;
                fresh->UnApplyDestroy();
            }
            lasting->UnApplyDestroy();
        }
}
