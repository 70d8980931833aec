/*
 * Checks effects that put the keys of one effect in place of another's, by reading a hero's damage
 * multiplier before, during and after. Two tests let effect 780 take over from a replaceable key
 * and end the two in different orders; the third swaps the key of an upgrade. The amounts differ,
 * so the product tells which keys count.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class EffectReplacement : public BattleParty
{
protected:
    EffectReplacement()
    {
        // The amounts are percentages on top of 1: the upgrade's 50 gives a factor of 1.5 in all
        // the tests, and 780 with its 200 gives 3.
        Define(R"x({"upgrade_defines": [{"id": 1, "hero_id": 1001, "default_enabled": 1,
            "effect": "{\"effect_string\": \"hero_dps_multiplier_mult,50\"}"}],
            "effect_defines": [{"id": 780, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,200"}]}]})x");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}});
    }
    Ref<Effect> Grant(std::string_view text) { return Apply(GetHero(1001), *Json::Parse(text)); }
    double Damage()
    {
        Run(0.1); // some act at the end of the pass
        return static_cast<double>(GetHero(1001).EffectKeys().GetEffectKeyValue("hero_dps_multiplier_mult"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, Party().Controller()->ControllerQueryParams()));
    }
};

}

TEST_F(EffectReplacement, LastsAsLongAsTheOtherEffect)
{
    Hero& hero = GetHero(1001);
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(780);
    for (const bool otherComesFirst : {false, true}) {
        // Built by hand instead of through Apply, so that the test decides when it takes hold.
        const Ref<Effect> other = New<Effect>(hero.Controller(), &hero, def, &hero);
        other->SetOwner(&hero);
        if (otherComesFirst)
            other->CheckRequirementsAndApply();
        const Ref<Effect> replaceable = Grant(R"({"effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100"},
            {"effect_string": "replaceable_effect", "effect_id": 780}]})");
        if (!otherComesFirst) {
            EXPECT_EQ(Damage(), 1.5 * 2);
            other->CheckRequirementsAndApply();
        }
        // The 100 no longer counts and the 200 counts once. Were both in force, the result would
        // be 1.5 * 2 * 3 = 9.
        EXPECT_EQ(Damage(), 1.5 * 3);
        // The third handler is the key brought in from 780. It goes again with `other`.
        EXPECT_EQ(replaceable->EffectKeyHandlers().size(), 3u);
        other->UnApplyDestroy();
        EXPECT_EQ(Damage(), 1.5 * 2);
        EXPECT_EQ(replaceable->EffectKeyHandlers().size(), 2u);
        replaceable->UnApplyDestroy();
        EXPECT_EQ(Damage(), 1.5);
    }
}

TEST_F(EffectReplacement, LeavesTheOtherEffectBehind)
{
    const Ref<Effect> other = Apply(GetHero(1001), *OstvarsGameDataSet::Instance().GetEffectDefByID(780));
    const Ref<Effect> replaceable = Grant(R"({"effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100"},
        {"effect_string": "replaceable_effect", "effect_id": 780}]})");
    EXPECT_EQ(Damage(), 1.5 * 3);
    // Here the replaceable effect ends first, and the other must keep its factor of 3.
    replaceable->UnApplyDestroy();
    EXPECT_EQ(Damage(), 1.5 * 3);
    other->UnApplyDestroy();
}

TEST_F(EffectReplacement, PutsAnotherKeyIntoAnUpgrade)
{
    EXPECT_EQ(Damage(), 1.5);
    // Index 1 is the second key, applied manually so that it doesn't count by itself. Its 300
    // gives 4 in place of the upgrade's 1.5, not 6 on top of it.
    const Ref<Effect> effect = Grant(R"({"effect_keys": [{"effect_string": "replace_upgrade", "upgrade_id": 1,
        "effect_index": 1, "targets": ["all"]}, {"effect_string": "hero_dps_multiplier_mult,300", "apply_manually": true}]})");
    EXPECT_EQ(Damage(), 4);
    effect->UnApplyDestroy();
    EXPECT_EQ(Damage(), 1.5);
}
