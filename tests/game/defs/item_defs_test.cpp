/*
 * Checks buffs, loot, feats, familiars and saved formations, each from a small record of its own.
 * Definitions are built by the Read helper; loot and familiars then take a second record with the
 * player's own state, such as enchantment or assignment. The expected values show how tags and
 * effect strings are turned into kinds, and which entry wins or is skipped.
 */
#include "game/defs/battle/familiar_set.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(BuffDef, ReadsItsKindAndUse)
{
    const auto smith = Read<BuffDef>(R"({"properties": {"new_blacksmith_screen": true, "select_hero": false}})");
    // The blacksmith property alone turns on both the slot and the use counts.
    EXPECT_TRUE(smith->ShowSlot && smith->HasUseCounts && !smith->SelectHero);
    const auto potion = Read<BuffDef>(
        R"({"effect": "time_scale,2", "duration": 31536000, "tags": ["potion", "duration", "click_damage", "legacy"]})");
    EXPECT_TRUE(potion->IsBuffPotion && !potion->IsFireBreathPotion && potion->LastsUntilReset());
    // The effect string is a key and an amount, and for time_scale the amount is also the speed.
    EXPECT_EQ(potion->SpeedBuffTimeScale, 2);
    EXPECT_EQ(potion->BaseEffectKey(), "time_scale"_sym);
    EXPECT_EQ(potion->BaseEffectAmount(), Quad(2));
    // An amount that is no number leaves the speed at 1, so time runs as usual.
    EXPECT_EQ(Read<BuffDef>(R"({"effect": "time_scale,fast"})")->SpeedBuffTimeScale, 1);
    // With both tags present the legendary kind wins over the pigment.
    EXPECT_EQ(Read<BuffDef>(R"({"tags": ["apply_pigment", "apply_legendary"]})")->BuffType(),
        NonStandardBuffType::LegendaryPotion);
}

TEST(LootDef, ItsBonusGrowsWithGildAndEnchantment)
{
    const auto item = Read<LootDef>(R"({"id": 3, "golden": false, "rarity": 9})");
    item->ReadUserData(Json::Parse(R"({"enchant": 25, "pigment": 5})").value());
    EXPECT_DOUBLE_EQ(item->GetMultBonus(), 2.2);
    // The pigment value is a set of bits, one for each pigment: 5 is 4 plus 1, so two are applied.
    // The copy below still has the one with value 4.
    EXPECT_EQ(item->AppliedPigmentCount(), 2);
    // A rarity of 9 is out of range and is read as Common.
    EXPECT_EQ(item->RarityValue(), Rarity::Common);
    EXPECT_TRUE(item->Copy()->HasPigmentsApplied(4));
}

TEST(HeroFeatDef, ShowsTheMostImportantSource)
{
    const auto feat = Read<HeroFeatDef>(R"({"sources": [{"chest_type_id": 2}, {"patron_id": 1}, {"cost": 50}]})");
    // The source with a gem cost is chosen although it stands last in the record.
    EXPECT_TRUE(feat->PrioritizedSource()->IsGems());
    EXPECT_EQ(feat->GemSource()->GetCost().Amount, Quad(50));
    EXPECT_EQ(Read<HeroFeatDef>("{}")->PrioritizedSource(), nullptr);
}

TEST(FamiliarDef, SitsInOneParty)
{
    const auto familiar = Read<FamiliarDef>(R"({"id": 4, "properties": {}})")->Copy();
    // The properties name no hat, so this is the default graphic.
    EXPECT_EQ(familiar->HatGraphicID, 14450);
    familiar->ReadAssignment(Json::Parse(R"({"assignment": {"Seat": 2, "game_instance_id": 3}})").value());
    EXPECT_EQ(familiar->Assignment, AssignmentType::Seat);
    EXPECT_THAT(familiar->GetInstanceAssignmentSlot(3), 2);
    familiar->ReadAssignment(Json::Parse(R"({"assignment": {"BuffType": 2}})").value());
    // Each assignment replaces the one before. This one names no game instance, and the familiar
    // ends up unassigned.
    EXPECT_FALSE(familiar->IsAssigned());
}

TEST(FormationSaveV2Def, PlacesFamiliarsInTheirOrder)
{
    const auto save
        = Read<FormationSaveV2Def>(R"({"familiars": {"Clicks": [12, -1, 7], "BuffType": [1], "Seat": [-3, 5]},
        "specializations": {"41": [120, 125]}})");
    // Ids below zero mark empty places and are not counted, which leaves 12, 7, 1 and 5.
    EXPECT_EQ(save->GetFamiliarCount(), 4);
    const auto sets = save->GetFamiliarsInOrder();
    // Three lists give only two sets, and Seat comes first although the record has it last. The
    // assertion also guards the index below.
    ASSERT_EQ(sets.size(), 2u);
    EXPECT_EQ(sets[0].FamiliarType, "Seat"_sym);
    EXPECT_THAT(save->Specializations.Get(41), ElementsAre(120, 125));
}

}
