/*
 * Checks the keywords by which a description tells of a hero's upgrades. The test defines its own
 * keys and upgrades, begins a battle with one hero and compares filled templates with the expected
 * texts. Describe builds a description for a given source, which may be the hero or one of the
 * upgrades, and the keywords look up their values from there.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_stacks.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct DescriptionKeywords : BattleParty {
    std::string Describe(std::string_view templateText, IEffectSource& source, std::string_view data = "{}") const
    {
        EffectDescription text(Party().Controller(), &source);
        text.InitFromDescriptionString(Json(templateText), *Json::Parse(data));
        return text.GetDescription();
    }
};

}

// Upgrade 1 has seven stacks, 2 is strengthened by half, 3 isn't bought.
TEST_F(DescriptionKeywords, TellOfUpgrades)
{
    // An upgrade's effect is either a bare effect string or, as for upgrade 1, JSON written as
    // text, which can carry settings such as manual_stacking.
    Define(R"x({"effect_key_defines": [
            {"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 4, "key": "buff_upgrade", "param_names": "amount,int id", "owner": "upgrade"}],
        "upgrade_defines": [
            {"id": 1, "hero_id": 1001, "default_enabled": 1, "required_level": 1, "effect": "{\"effect_string\": \"strength,20\", \"manual_stacking\": true, \"max_stacks\": 10}"},
            {"id": 2, "hero_id": 1001, "default_enabled": 1, "required_level": 2, "effect": "strength,3"},
            {"id": 3, "hero_id": 1001, "default_enabled": 1, "required_level": 99, "effect": "strength,5"},
            {"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 3, "effect": "buff_upgrade,50,2"}]})x");
    Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {1, 2, 4}}}});
    Hero& marta = GetHero(1001);
    // The stacks can only be set once Begin has given the hero the upgrades; 7 stays below
    // max_stacks.
    marta.GetUpgradeEffectStacks(1)->SetStackCount(7);
    const struct {
        std::string_view templateText, expected;
    } cases[]{
        {"$(upgrade_bonus 1) $(upgrade_bonus 2) $(upgrade_bonus 2,0) $(upgrade_bonus 77)",
            "100 150 150 UNKNOWN AMOUNT"},
        {"$(with_upgrade_bonus 2 a) $(with_upgrade_bonus 2 b)", "6 UNKNOWN AMOUNT"},
        {"$(active_upgrade_value 2) $(active_upgrade_value 3)", "4.5 UNKNOWN VALUE"},
        {"$(active_upgrade_value_with_bonuses 2 2,0,1,0,4)", "6.75"},
        {"$(upgrade_value 2) $(upgrade_value 2,0,x) $(upgrade_value 3) $(upgrade_value 3,0)", "4.5 UNKNOWN VALUE 5 5"},
        {"$(upgrade_stacks 1) $(upgrade_stacks_num 1,0) $(upgrade_stacks 2)", "7 Stacks 7 0 Stacks"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Describe(each.templateText, marta, R"({"a": 4})"), each.expected) << each.templateText;
    // With the upgrade itself as the source the keyword needs no id.
    EXPECT_EQ(
        Describe("$upgrade_stacks of $first_effect_key_target", *marta.UpgradeById(Party(), 1)), "7 Stacks of Marta");
}
