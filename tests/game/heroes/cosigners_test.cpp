/*
 * Checks how one hero's ability grows on heroes who are reached by other upgrades. Give applies an
 * effect in the name of an upgrade, and On reads what the ability is then worth for one hero, 100
 * being the plain value. The effects are collected so that TearDown can remove them.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Cosigners : HeroArena {
    Cosigners() : HeroArena("cosigners") { }

    // The upgrade is passed as the source of the effect, so one effect can come from different
    // upgrades. The tests depend on this to tell a repeated upgrade from a second one.
    Ref<Effect> Give(std::int32_t upgrade, std::int32_t effect, Hero& to)
    {
        OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
        const Ref<Effect> given
            = New<Effect>(Party().Controller(), defs.GetUpgradeDefByID(upgrade), defs.GetEffectDefByID(effect), &to);
        given->CheckRequirementsAndApply();
        effects.push_back(given);
        return given;
    }
    double On(const Ref<Effect>& ability, std::int32_t id) const
    {
        return double(ability->BaseEffectKey().GetOutputValueForTarget(GetHero(id)));
    }
    void TearDown() override
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }

    std::vector<Ref<Effect>> effects;
};

}

TEST_F(Cosigners, StrengthenTheAbilityOnThoseWhomTheyReach)
{
    // The ability is given once before and once after the cosigners, and both must end up with the
    // same values.
    const Ref<Effect> before = Give(90621, 90625, hero);
    const Ref<Effect> cosigners = Grant(90620);
    const Ref<Effect> later = Give(90621, 90625, hero);
    Give(90622, 90626, GetHero(1002));
    Give(90622, 90626, GetHero(1002));
    Give(90622, 90626, GetHero(1003));
    // The third hero now has two different upgrades, each worth a tenth: 100 * 1.1 * 1.1 = 121.
    // The second has one upgrade twice, which counts once and gives 110, and the first has none
    // and stays at 100.
    Give(90623, 90626, GetHero(1003));
    for (const Ref<Effect>& ability : {before, later}) {
        EXPECT_DOUBLE_EQ(On(ability, 1001), 100);
        EXPECT_DOUBLE_EQ(On(ability, 1002), 110) << "twice the same upgrade";
        EXPECT_DOUBLE_EQ(On(ability, 1003), 121);
    }
    cosigners->UnApplyDestroy();
    EXPECT_DOUBLE_EQ(On(before, 1003), 100);
}

TEST_F(Cosigners, OneHeroGetsMoreOfTheAbility)
{
    // Given ahead of the ability it strengthens, and to one hero alone: his value is 150 while the
    // other's stays at 100, and it drops back as soon as the effect is removed.
    const Ref<Effect> more = Give(90622, 90627, GetHero(1002));
    const Ref<Effect> ability = Give(90621, 90625, hero);
    EXPECT_DOUBLE_EQ(On(ability, 1002), 150);
    EXPECT_DOUBLE_EQ(On(ability, 1003), 100);
    more->UnApplyDestroy();
    EXPECT_DOUBLE_EQ(On(ability, 1002), 100);
}
