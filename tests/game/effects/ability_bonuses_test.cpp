/*
 * Checks bonuses that change another upgrade's effect instead of a hero directly. The fixture
 * defines a small rule set in which Marta, hero 1001, has upgrade 2, giving adjacent heroes 30
 * strength, and upgrade 3, which buffs its own stacks. Tests apply a further effect to her or to
 * Ivo, hero 1002, read the outcome from Ivo's effect keys, Marta's stats or a description, then
 * remove the effect and often check that its share is gone.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/battle/battle_party.h"

using namespace base;

namespace game
{
namespace
{

// Marta's upgrade 2 strengthens her neighbour Ivo.
struct AbilityBonuses : BattleParty {
    AbilityBonuses()
    {
        // The upgrades need levels 2 and 3 and are enabled by default, so Marta has both at level
        // 5. Effects in the tests refer to them by id, as the last parameter of their effect
        // string.
        Define(R"x({"effect_key_defines": [
            {"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 4, "key": "buff_upgrade", "param_names": "amount,int id", "owner": "upgrade", "percent": 1},
            {"effect_key_id": 5, "key": "add_health_mult_to_formation_ability", "param_names": "amount,int id", "owner": "upgrade"},
            {"effect_key_id": 6, "key": "add_percent_global_dps_to_formation_abilities", "param_names": "amount,int id", "owner": "upgrade"},
            {"effect_key_id": 7, "key": "health_mult", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 8, "key": "increase_ability_score", "param_names": "amount,str stat", "owner": "hero"},
            {"effect_key_id": 9, "key": "buff_upgrade_base_stack", "param_names": "amount,int id", "owner": "upgrade"},
            {"effect_key_id": 11, "key": "global_dps_mult_fa_amount_percent", "param_names": "amount", "owner": "global"},
            {"effect_key_id": 12, "key": "buff_outgoing_formation_abilities", "param_names": "amount", "owner": "auto"}],
          "hero_defines": [{"id": 1001, "character_sheet_details": {"ability_scores": {"str": 16}}}],
          "effect_defines": [{"id": 2, "effect_keys": [{"effect_string": "strength,30", "targets": ["adj"]}], "description": {"desc": "$amount more"}}],
          "upgrade_defines": [{"id": 2, "hero_id": 1001, "default_enabled": 1, "required_level": 2, "name": "Dance", "effect": "effect_def,2"},
            {"id": 3, "hero_id": 1001, "default_enabled": 1, "required_level": 3, "name": "Practice",
                "effect": "{\"effect_string\": \"buff_upgrade_base_stack,10,3\", \"manual_stacking\": true, \"stacks_multiply\": true}"}]})x");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}});
    }
    // Sums what currently reaches Ivo under the key; 0 means that nothing does.
    double ValueOfIvo(Symbol key)
    {
        Hero& ivo = GetHero(1002);
        return static_cast<double>(ivo.EffectKeys().GetEffectKeyValue(
            key, {}, 0, EffectKeyCombineMode::Additive, *ivo.ControllerQueryParams()));
    }
    // The effect stays applied until the caller calls UnApplyDestroy on it.
    Ref<Effect> Give(std::string_view effect) { return Apply(GetHero(1001), *Json::Parse(effect)); }
};

}

TEST_F(AbilityBonuses, AddHealthWhileTheyLast)
{
    // Compared exactly, so neither the percentage nor the way back to 0 may leave a rounding
    // error.
    for (int percent = 1; percent <= 100; ++percent) {
        const Ref<Effect> feat
            = Give(Concat(R"({"effect_string": "add_health_mult_to_formation_ability,)", percent, R"(,2"})"));
        EXPECT_EQ(ValueOfIvo("health_mult"_sym), percent);
        feat->UnApplyDestroy();
        EXPECT_EQ(ValueOfIvo("health_mult"_sym), 0);
    }
}

TEST_F(AbilityBonuses, AddWhatIsAsStrongAsTheAbility)
{
    const Ref<Effect> feat = Give(R"({"effect_string": "add_percent_global_dps_to_formation_abilities,50,2"})");
    EXPECT_EQ(ValueOfIvo("strength"_sym), 30);
    // The added bonus is the full 50, not half of the ability's 30. It follows the ability's
    // growth instead: when buff_upgrade doubles 30 to 60, 50 becomes 100.
    EXPECT_EQ(ValueOfIvo("global_dps_mult_fa_amount_percent"_sym), 50);
    const Ref<Effect> stronger = Give(R"({"effect_string": "buff_upgrade,100,2"})");
    EXPECT_EQ(ValueOfIvo("strength"_sym), 60);
    EXPECT_EQ(ValueOfIvo("global_dps_mult_fa_amount_percent"_sym), 100);
    // Goes first, to show that the remaining buff keeps nothing of the bonus alive.
    feat->UnApplyDestroy();
    EXPECT_EQ(ValueOfIvo("global_dps_mult_fa_amount_percent"_sym), 0);
    stronger->UnApplyDestroy();
}

TEST_F(AbilityBonuses, TellWhatTheirHeroAddsToAll)
{
    const Ref<Effect> feat = Give(R"({"effect_string": "buff_outgoing_formation_abilities,100"})");
    const std::string text = GetHero(1001).GetEffectsForUpgradeId(2).front()->GetDescription();
    // The description has to include the outgoing buff: 30 raised by 100 percent is 60.
    EXPECT_TRUE(text.starts_with("60 more")) << text;
    feat->UnApplyDestroy();
}

TEST_F(AbilityBonuses, WaitForTheirHero)
{
    Hero& marta = GetHero(1001);
    FormationSlot& slot = *marta.Slot();
    // Takes Marta out of the formation, so her ability has no effect on Ivo for the bonus to join.
    // Once she is back, the bonus must appear without being applied again.
    slot.Init(nullptr);
    const Ref<Effect> feat
        = Apply(GetHero(1002), *Json::Parse(R"({"effect_string": "add_health_mult_to_formation_ability,10,2"})"));
    EXPECT_EQ(ValueOfIvo("health_mult"_sym), 0);
    slot.Init(&marta);
    EXPECT_EQ(ValueOfIvo("health_mult"_sym), 10);
    feat->UnApplyDestroy();
}

TEST_F(AbilityBonuses, DontStrengthenThemselves)
{
    EffectStacks& stacks = *GetHero(1001).GetUpgradeEffectStacks(3);
    // Upgrade 3 names itself as its target. Stacks of 10 percent multiply, so one gives 10 and two
    // give 1.1 * 1.1 - 1, or 21 percent. Were it to strengthen itself, even one stack would exceed
    // 10. Returning to one stack shows that nothing lingers.
    for (const auto& [count, amount] : {std::pair(1, 10), std::pair(2, 21), std::pair(1, 10)}) {
        stacks.SetStackCount(count);
        const Effect& practice = *GetHero(1001).GetEffectsForUpgradeId(3).front();
        EXPECT_NEAR(static_cast<double>(practice.GetSampleEffectAmount()), amount, 1e-9);
    }
}

TEST_F(AbilityBonuses, FollowTheLifeOfTheirHero)
{
    Hero& marta = GetHero(1001);
    // One digit per look: at the start, when about to die, after being saved, after dying and
    // after being restored. A hero about to die still counts as alive, so hero_killed holds at the
    // fourth look only.
    for (const auto& [requirement, states] : {std::pair("hero_alive", "11101"), std::pair("hero_killed", "00010")}) {
        const Ref<Effect> effect
            = Give(Concat(R"({"effect_string": "strength,1", "always_on": true, "requirements": [{"requirement": ")",
                requirement, R"("}]})"));
        std::string seen;
        const auto look = [&] { seen += effect->EffectActive() ? '1' : '0'; };
        // Runs inside TakeDamage, before the death is final; setting health to 1 averts it. If it
        // weren't called, seen would be a digit short and the comparison would fail.
        const Callback<void(ActiveCampaignData&, Hero&, IEffectSource*, bool)> save
            = Bind(&marta, [&](ActiveCampaignData&, Hero& dying, IEffectSource*, bool) {
                  look();
                  dying.SetHealth(1);
              });
        look();
        Party().Events().AddHeroPreKilledListener(0, save);
        marta.TakeDamage(1e9, nullptr, HeroDamageType{});
        // Must go before the second blow, which is meant to kill. It also refers to locals of this
        // pass, so it may not outlive them.
        Party().Events().RemoveHeroPreKilledListener(0, save);
        look();
        marta.TakeDamage(1e9, nullptr, HeroDamageType{});
        look();
        marta.RestoreHealth(false);
        look();
        EXPECT_EQ(seen, states) << requirement;
        effect->UnApplyDestroy();
    }
}

TEST_F(AbilityBonuses, MayDependOnWhatTheyChange)
{
    // Strength starts at 16 and the effect adds 1 if it is at least the given number. With 16 the
    // condition holds and gives 17. With 17 it fails and has to stay so: the bonus may not count
    // itself to reach the 17 it needs.
    for (const auto& [least, score] : {std::pair(16, 17), std::pair(17, 16)}) {
        const Ref<Effect> effect = Give(Concat(
            R"({"effect_string": "increase_ability_score,1,str", "amount_func": "if_hero_stat", "comparison": ">=", "check": )",
            least, "}"));
        EXPECT_EQ(GetHero(1001).StatFromString("str"_sym), score);
        effect->UnApplyDestroy();
        EXPECT_EQ(GetHero(1001).StatFromString("str"_sym), 16);
    }
}

}
