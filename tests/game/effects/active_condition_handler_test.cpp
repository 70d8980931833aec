/*
 * Checks conditions that switch an effect's key on and off while the battle runs. Give applies an
 * effect with a condition written as JSON, the test then changes what the condition counts, and
 * IsBlocked reads the answer from the effect's first key. Some changes are announced by events,
 * others come with time alone.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct ActiveConditions : BattleParty {
    ActiveConditions()
    {
        // Upgrade 1 aims at all slots but keeps only the heroes tagged female, so its number of
        // targets changes when one of them leaves.
        Define(R"x({"effect_key_defines": [
                {"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"},
                {"effect_key_id": 4, "key": "buff_upgrade", "param_names": "amount,int id", "owner": "upgrade"}],
            "upgrade_defines": [{"id": 1, "hero_id": 1001, "default_enabled": 1, "required_level": 1,
                "effect": "{\"effect_string\": \"strength,20\", \"targets\": [\"all_slots\"], \"filter_targets\": [{\"type\": \"tags\", \"tags\": \"female\"}]}"}]})x");
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {1}}, {.id = 1002}, {.id = 1003}}});
    }
    // The condition is pasted between braces, so it has to be bare JSON members.
    Ref<Effect> Give(std::string_view key, std::string_view condition)
    {
        return Apply(GetHero(1001),
            *Json::Parse(base::Concat(R"({"effect_string": ")", key, R"(", "active_condition": {)", condition, "}}")));
    }
    static bool IsBlocked(const Effect& effect)
    {
        return effect.BaseEffectKey().AllEffectKeys().front()->BlockedByCondition();
    }
};

}

TEST_F(ActiveConditions, CountUltimatesOnCooldown)
{
    const auto use = [this](std::int32_t id, float cooldown) {
        Hero& hero = GetHero(id);
        hero.SetNewUltimateAttack(3002, false);
        // The cooldown is set before the event below is fired, so a count made on hearing it
        // already includes this hero.
        hero.UltimateAttack()->SetCooldownTimer(cooldown);
        HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.UltimateAttack(), false);
        Party().Events().FireHeroAttackStarted(hero, attack);
        attack.FinishedUse(true);
    };
    const Ref<Effect> ability
        = Give("strength,100", R"("condition": "num_ultimates_on_cooldown", "comparison": ">=", "value": 2)");
    use(1001, 3);
    EXPECT_TRUE(IsBlocked(*ability));
    use(1002, 1);
    EXPECT_FALSE(IsBlocked(*ability));
    // Outlasts both cooldowns, 3 seconds and 1, so the count falls from 2 to 0.
    Run(3.5);
    EXPECT_TRUE(IsBlocked(*ability)) << "nobody tells that they are ready";
    ability->UnApplyDestroy();
}

TEST_F(ActiveConditions, CountTheHeroesWhomTheirUpgradeReaches)
{
    Hero& sanna = GetHero(1003);
    FormationSlot& place = *sanna.Slot();
    // Both conditions count 2 with everyone present and 1 without Sanna, and only 2 satisfies the
    // comparison.
    for (const std::string_view condition : {"upgrade_targets_comp", "match_upgrade_tag_comp"}) {
        SCOPED_TRACE(condition);
        const Ref<Effect> ability = Give(
            "buff_upgrade,100,1", base::Concat(R"("condition": ")", condition, R"(", "comparison": "==", "value": 2)"));
        EXPECT_FALSE(IsBlocked(*ability));
        place.Init(nullptr);
        EXPECT_TRUE(IsBlocked(*ability));
        place.Init(&sanna);
        Run(0.1);
        EXPECT_FALSE(IsBlocked(*ability));
        ability->UnApplyDestroy();
    }
}
