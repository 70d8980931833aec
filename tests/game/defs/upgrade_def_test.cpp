/*
 * Checks how an upgrade turns its effect text into effect objects, and how type, name, icon and
 * group key follow from them unless the record says otherwise. The local Read passes each upgrade
 * through ReadData and then AllDataLoaded. Effects named by id are looked up in the shared
 * OstvarsGameDataSet, so they are loaded beforehand.
 */
#include "game/defs/heroes/upgrade_def.h"

#include "base/log.h"
#include "base/text.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

// Puts the fields into a record with id 7. They must not be empty, since the comma after the id is
// already written and the text would no longer parse.
Ref<UpgradeDef> Read(std::string_view fields)
{
    const auto upgrade = New<UpgradeDef>();
    upgrade->ReadData(Json::Parse(base::Concat(R"({"id": 7, )", fields, "}")).value());
    upgrade->AllDataLoaded();
    return upgrade;
}

TEST(UpgradeDef, MakesItsEffects)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({"effect_defines": [
        {"id": 12, "effect_keys": [{"effect_string": "gold_multiplier_mult,25"}]},
        {"id": 13, "effect_keys": [{"effect_string": "health_mult,10"}]}]})")
                                                .value(),
        false);
    const auto ids = [](const UpgradeDef& upgrade) {
        std::vector<std::int32_t> found;
        for (const Ref<EffectDef>& effect : upgrade.EffectDefs)
            found.push_back(effect->ID);
        return found;
    };
    // Spaces around the commas are allowed. The type comes from the first effect, a gold
    // multiplier, not from the health effect after it, and the name is made from the id.
    const auto two = Read(R"("effect": "effect_def , 12 , 13")");
    EXPECT_THAT(ids(*two), ElementsAre(12, 13));
    EXPECT_EQ(two->Type(), UpgradeType::GoldFind);
    EXPECT_EQ(two->Name(), "Upgrade 7");
    // An unknown id still leaves one effect, so the list isn't empty, and the type is SelfDPS.
    const auto unknown = Read(R"("effect": "effect_def,99")");
    ASSERT_EQ(unknown->EffectDefs.size(), 1u);
    EXPECT_EQ(unknown->Type(), UpgradeType::SelfDPS);
    EXPECT_EQ(Read(R"("effect": "{broken")")->EffectDefs.size(), 1u);
    // Just the broken text warns; the unknown id 99 above does so silently, or there would be two
    // entries.
    EXPECT_THAT(base::Log::TakeWarnings(), ElementsAre(testing::StartsWith("effect not read: ")));
}

TEST(UpgradeDef, ItsEffectDecidesOnItsLooks)
{
    EXPECT_EQ(Read(R"("effect": "set_ultimate_attack")")->IconGraphicName(), "Icon_UnlockUltimate");
    // An explicit type beats the one from the effect, but it is matched by exact case: "Taunt"
    // isn't recognised, and the health effect decides.
    EXPECT_EQ(Read(R"("effect": "health_mult,5", "upgrade_type": "taunt")")->Type(), UpgradeType::Taunt);
    EXPECT_EQ(Read(R"("effect": "health_mult,5", "upgrade_type": "Taunt")")->Type(), UpgradeType::IncreaseHealth);
    const auto choice = Read(R"("effect": "health_mult,5", "specialization_name": "Bulwark")");
    EXPECT_EQ(choice->IconGraphicName(), "Icon_Specialization");
    EXPECT_EQ(choice->GetUpgradeGroupKey(), "Bulwark");
    // The amount of 100 is left out of the key, so upgrades that buff the same target 4001 by
    // different amounts share a group.
    EXPECT_EQ(Read(R"("effect": "buff_upgrade,100,4001", "name": "")")->GetUpgradeGroupKey(), "buff_upgrade,4001,");
}

}
