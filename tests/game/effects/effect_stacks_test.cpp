/*
 * Checks stack counts that come from elsewhere: from another hero's upgrade, from saved adventure
 * data, and from kills and attacks in a running battle. The fixture gives two heroes an upgrade
 * each, the second of which copies the stacks of the first. The other tests define what they need
 * themselves and read the counts through the base key of the effect.
 */
#include "game/effects/keys/effect_stacks.h"

#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace base;

namespace game
{
namespace
{

// Ivo's upgrade has as many stacks as Marta's.
struct StacksOfOthers : BattleParty {
    // Each upgrade's effect is JSON inside a JSON text, hence the escaped quotes.
    StacksOfOthers()
    {
        Define(R"x({"upgrade_defines": [
            {"id": 1, "hero_id": 1001, "default_enabled": 1, "required_level": 1,
                "effect": "{\"effect_string\": \"hero_dps_multiplier_mult,20\", \"manual_stacking\": true}"},
            {"id": 2, "hero_id": 1002, "default_enabled": 1, "required_level": 1,
                "effect": "{\"effect_string\": \"hero_dps_multiplier_mult,3\", \"use_fa_stacks\": {\"upgrade_id\": 1}}"}]})x");
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    }
};

}

TEST_F(StacksOfOthers, AreFollowedWhenTheirHeroChoosesAnew)
{
    Hero& marta = GetHero(1001);
    // The expression ends in a parenthesis followed by a quote, which would close a plain raw
    // string too early, hence the x.
    const Ref<Effect> formula = Apply(GetHero(1002), *Json::Parse(R"x({"effect_string": "hero_dps_multiplier_mult,1",
            "amount_expr": "upgrade_stacks(1) + upgrade_amount(1)"})x"));
    // The second round shows whether the copy and the formula still follow after the choices were
    // redone. The stacks are asked for anew each time and not kept across that.
    for (const std::int32_t count : {3, 4}) {
        marta.GetUpgradeEffectStacks(1)->SetStackCount(count);
        EXPECT_EQ(GetHero(1002).GetUpgradeEffectStacks(2)->StackCount(), count);
        // The upgrade's amount is 20 per stack, so 3 stacks give 3 + 60 = 63 and 4 give 84.
        EXPECT_EQ(formula->GetSampleEffectAmount(), count + 20 * count);
        marta.RedoSpecializationChoices();
        Run(0.1);
    }
    formula->UnApplyDestroy();
}

TEST_F(BattleParty, SavedStacksWaitForAHigherMaximum)
{
    Define(R"({"effect_defines": [{"id": 771, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,3",
        "manual_stacking": true, "max_stacks": 10, "save_stacks_in_adventure_data": true}]}]})");
    Begin({.heroes = {{.id = 1001}}});
    Json& saved = Party().ObjectiveHandler().AdventureSpecificData();
    // Has to be there before the effect is applied, which is when the saved count takes effect.
    saved = *Json::Parse(R"({"effect_stacks": {"771": 15}})");
    const Ref<Effect> effect = Apply(GetHero(1001), *OstvarsGameDataSet::Instance().GetEffectDefByID(771));
    EffectStacks& stacks = *effect->BaseEffectKey().Stacks();
    EXPECT_EQ(stacks.StackCount(), 10);
    // The limit cuts the count in use to 10 but must leave the saved 15 as it is.
    EXPECT_EQ(saved["effect_stacks"_sym]["771"_sym], Json(15.0));
    // Still below 15, so this first rise must not use up the saved count. The next one to 20 then
    // brings 15, not 20.
    stacks.SetBaseMaxStacks(12);
    stacks.SetBaseMaxStacks(20);
    EXPECT_EQ(stacks.StackCount(), 15);
    // A count set directly replaces the saved one, so a higher limit brings nothing back.
    stacks.SetStackCount(5);
    stacks.SetBaseMaxStacks(30);
    EXPECT_EQ(stacks.StackCount(), 5);
    effect->UnApplyDestroy();
    saved = Json();
}

// Each blow kills, and some of the monsters are gone before the attack ends.
TEST_F(BattleParty, StacksCountAttackedMonstersThatDied)
{
    Begin({.heroes = {{.id = 1001, .level = 60}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> foes
        = Apply(hero, *Json::Parse(R"({"effect_string": "favored_foe", "targets": ["area"], "tag": "beast"})"));
    // The trigger is inserted as raw JSON, so a plain name has to bring its own quotes and an
    // object its braces.
    const auto counts = [&](const char* trigger) {
        return Apply(
            hero, *Json::Parse(Concat(R"({"effect_string": "strength,1", "stacks_on_trigger": )", trigger, "}")));
    };
    const Ref<Effect> killed = counts(R"("owner_kill")"), attacked = counts(R"("monster_attacked")"),
                      attackedFoes = counts(R"({"trigger": "monster_attacked", "is_source_favored_foe": true})");
    Run(30);
    const std::int64_t kills = killed->BaseEffectKey().Stacks()->StackCount();
    // Without this an idle battle would pass, as the counts below would agree at zero.
    EXPECT_GT(kills, 3);
    EXPECT_EQ(attacked->BaseEffectKey().Stacks()->StackCount(), kills);
    EXPECT_EQ(attackedFoes->BaseEffectKey().Stacks()->StackCount(), kills);
    for (const Ref<Effect>& effect : {foes, killed, attacked, attackedFoes})
        effect->UnApplyDestroy();
}

}
