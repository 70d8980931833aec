#include "game/effects/keys/effect_stacks.h"

#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace base;

namespace game
{
namespace
{

// Ivo's upgrade has as many stacks as Marta's.
struct StacksOfOthers : BattleParty {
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
    const Ref<Effect> formula = Apply(GetHero(1002), *Json::Parse(R"x({"effect_string": "hero_dps_multiplier_mult,1",
            "amount_expr": "upgrade_stacks(1) + upgrade_amount(1)"})x"));
    for (const std::int32_t count : {3, 4}) {
        marta.GetUpgradeEffectStacks(1)->SetStackCount(count);
        EXPECT_EQ(GetHero(1002).GetUpgradeEffectStacks(2)->StackCount(), count);
        EXPECT_EQ(formula->GetSampleEffectAmount(), count + 20 * count);
        marta.RedoSpecializationChoices();
        Run(0.1);
    }
    formula->UnApplyDestroy();
}

// Each blow kills, and some of the monsters are gone before the attack ends.
TEST_F(BattleParty, StacksCountAttackedMonstersThatDied)
{
    Begin({.heroes = {{.id = 1001, .level = 60}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> foes
        = Apply(hero, *Json::Parse(R"({"effect_string": "favored_foe", "targets": ["area"], "tag": "beast"})"));
    const auto counts = [&](const char* trigger) {
        return Apply(
            hero, *Json::Parse(Concat(R"({"effect_string": "strength,1", "stacks_on_trigger": )", trigger, "}")));
    };
    const Ref<Effect> killed = counts(R"("owner_kill")"), attacked = counts(R"("monster_attacked")"),
                      attackedFoes = counts(R"({"trigger": "monster_attacked", "is_source_favored_foe": true})");
    Run(30);
    const std::int64_t kills = killed->BaseEffectKey().Stacks()->StackCount();
    EXPECT_GT(kills, 3);
    EXPECT_EQ(attacked->BaseEffectKey().Stacks()->StackCount(), kills);
    EXPECT_EQ(attackedFoes->BaseEffectKey().Stacks()->StackCount(), kills);
    for (const Ref<Effect>& effect : {foes, killed, attacked, attackedFoes})
        effect->UnApplyDestroy();
}

}
