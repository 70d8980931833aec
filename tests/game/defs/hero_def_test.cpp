/*
 * Checks what a hero works out from its record and from its neighbours in the data set: costs by
 * level, tags, forms, swaps and skins. Tests of a single hero use Read and stay apart from shared
 * state. Those about fellow heroes use Load, which fills the shared OstvarsGameDataSet, because
 * affiliations, race tags and seats are answered from its tables. Alignment tags, animation
 * sequences and skins are then checked for what overrides what, and what is used when a value is
 * absent.
 */
#include "game/defs/affiliation_def.h"
#include "game/defs/heroes/alignment_utils.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/ostvars_game_data_set.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

// Keeps the order of the set, so the tests below also fix the order in which tags are added.
std::vector<std::string> Names(const Set<Symbol>& tags)
{
    std::vector<std::string> names;
    for (const Symbol tag : tags)
        names.emplace_back(tag.Text());
    return names;
}

Ref<HeroDef> Read(std::string_view record)
{
    const auto hero = New<HeroDef>();
    hero->ReadData(Json::Parse(record).value());
    return hero;
}

// Returns a reference into the shared set, found after the load. The id must be held there, since
// the result is used without a check.
const HeroDef& Load(std::string_view tables, std::int32_t id)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(tables).value(), true);
    return *OstvarsGameDataSet::Instance().GetHeroDefByID(id);
}

TEST(HeroDef, GrowsByCurves)
{
    // Curve keys are the levels from which a growth rate applies, and they need not be in order.
    const auto hero = Read(R"({"id": 1, "base_cost": "50", "base_damage": 3, "base_health": 10,
        "cost_curves": {"100": 1.1, "1": 1.07}})");
    const auto cost = [&](std::int32_t level) { return static_cast<double>(hero->GetLevelUpCost(level)); };
    EXPECT_DOUBLE_EQ(cost(0), 50);
    // Growth starts after level 1, so levels 0 and 1 both cost the base of 50 and level 10 has
    // grown 9 times.
    EXPECT_DOUBLE_EQ(cost(1), 50);
    EXPECT_NEAR(cost(10), 50 * std::pow(1.07, 9), 1e-9);
    EXPECT_NEAR(cost(100) / (50 * std::pow(1.07, 99)), 1, 1e-12);
    // The curves add up in turn: 99 steps at 1.07 up to level 100, then 50 steps at 1.1. The ratio
    // is compared with 1 because the numbers themselves are too large for a fixed tolerance.
    EXPECT_NEAR(cost(150) / (50 * std::pow(1.07, 99) * std::pow(1.1, 50)), 1, 1e-12);
    // Without a curve health stays at its base, while damage grows with the level: 3 times 7 is
    // 21.
    EXPECT_EQ(hero->GetHealthAtLevel(70), 10);
    EXPECT_EQ(hero->GetBaseDPSAtLevel(7), 21);
    EXPECT_EQ(hero->GetBaseClickDamageAtLevel(7), 0);
}

TEST(HeroDef, MakesTagsOfItsSeatAndAlignment)
{
    // Own tags come first and in their order, then the derived ones. With both good and evil
    // given, the combined alignment takes good.
    EXPECT_THAT(
        Names(Read(R"({"id": 9, "seat_id": 5, "tags": ["planes", "good", "evil", "lcneutral", "male"]})")->Tags),
        ElementsAre("planes", "good", "evil", "lcneutral", "male", "neutral_good", "top_row", "every_other_top_row",
            "has_affiliation", "slot_5", "hero_9"));
    // A hero with no tags is neutral on both axes, and without male or female gets non_binary.
    EXPECT_THAT(Names(Read(R"({"id": 9, "seat_id": 0, "tags": []})")->Tags),
        ElementsAre("neutral_neutral", "bottom_row", "unaffiliated", "non_binary", "slot_0", "hero_9"));
    // Seat 3 gets every_second_top_row where seat 5 got every_other_top_row. A record with no id
    // counts as hero 0.
    EXPECT_THAT(Names(Read(R"({"seat_id": 3, "tags": ["chaotic", "female"]})")->Tags),
        ElementsAre("chaotic", "female", "chaotic_neutral", "top_row", "every_second_top_row", "unaffiliated", "slot_3",
            "hero_0"));
}

TEST(HeroDef, FormsDifferInWhatTheyName)
{
    const auto hero = Read(R"({"id": 4, "name": "Twins", "graphic_id": 7, "tags": ["female"],
        "character_sheet_details": {"ages": [20, 40], "age": 30, "ability_scores": {"str": 12}},
        "properties": {"eye_height": 90, "all_heroes": [{"name": "Ada"}, {"name": "Ida", "graphic_id": 8,
            "character_sheet_details": {"age": 25}, "properties": {"graphic_large": 9}}]}})");
    ASSERT_EQ(hero->AllHeroes.size(), 2u);
    EXPECT_EQ(hero->BaseHeroDef->Name(), "Twins");
    const HeroDef& ada = *hero->AllHeroes[0];
    const HeroDef& ida = *hero->AllHeroes[1];
    // A query for all forms is answered by the first form, not by the hero that holds them.
    EXPECT_EQ(&hero->GetQueryHeroDef(DefQueryType::All), &ada);
    EXPECT_EQ(ada.Name(), "Ada");
    // Ada names no graphic and takes the 7 of the shared record. Ida's own large graphic, 9, goes
    // before her plain graphic, 8.
    EXPECT_EQ(ada.GraphicXL(), 7);
    EXPECT_EQ(ida.GraphicXL(), 9);
    EXPECT_EQ(ida.EyeHeight, 90);
    // Letter case in the stat's name does not matter. The shared ages and age come first, then
    // Ida's own 25.
    EXPECT_THAT(hero->GetStatsFromString("AGE"_sym, DefQueryType::All), ElementsAre(20, 40, 30, 25));
    EXPECT_EQ(hero->GetStatFromString("age"_sym, StatQueryType::Min), 20);
    EXPECT_EQ(hero->GetStatFromString("age"_sym, StatQueryType::Max), 40);
    EXPECT_EQ(hero->GetStatFromString("str"_sym), 12);
    // A stat nobody has gives -1.
    EXPECT_EQ(hero->GetStatFromString("wis"_sym), -1);

    // Reading again keeps the form objects, so the references taken above stay good. Their own
    // names survive, and the new base damage reaches them.
    hero->ReadData(Json::Parse(R"({"id": 4, "base_damage": 9})").value());
    ASSERT_EQ(&hero->GetQueryHeroDef(DefQueryType::All), &ada);
    EXPECT_EQ(ada.Name(), "Ada");
    EXPECT_EQ(ida.BaseDamage, 9);
}

TEST(HeroDef, KnowsHisFellows)
{
    const HeroDef& hero = Load(R"({"affiliation_defines": [{"affiliation_id": 3, "affiliation_tag": "coast",
        "name": "The Coast"}], "game_rule_defines": [{"rule_name": "race_tags", "rule": {"tags": ["elf", "human"]}}],
        "hero_defines": [
            {"id": 1, "name": "Ivo", "seat_id": 2, "tags": ["coast", "dps", "human"]},
            {"id": 2, "name": "ada", "seat_id": 2, "tags": ["coast"]}, {"id": 3, "name": "Bo", "seat_id": 1, "tags": []},
            {"id": 4, "name": "Zoe", "seat_id": 2, "properties": {"force_allow_if_other_allowed": 1}}],
        "hero_skin_defines": [{"id": 7, "hero_id": 1}]})",
        1);
    EXPECT_EQ(hero.AffiliationString(", "), "The Coast");
    // Names are sorted without regard to case; otherwise "Ivo" would stand before "ada".
    EXPECT_EQ(hero.AffiliatedHeroesString(), "ada, Ivo");
    // Heroes 2 and 4 share seat 2 with Ivo, who is not listed himself. Zoe is among these ids, but
    // the text below leaves her out.
    EXPECT_THAT(hero.SwapHeroIDs(), ElementsAre(2, 4));
    EXPECT_EQ(hero.SwapString(), "Swaps with ada");
    EXPECT_THAT(Names(hero.RaceTags), ElementsAre("human"));
    EXPECT_TRUE(HeroDef::ForceAllowDependants(1).Contains(4));
    EXPECT_EQ(hero.RoleCount(), 1);
    // The filter turns down every role, so the given fallback text is used.
    EXPECT_EQ(hero.RoleString(", ", "None", [](Symbol) { return false; }), "None");

    // The pointer is held across the next load, so the skin's card must stay the same object and
    // keep its text.
    const ChestCardDef* const card = OstvarsGameDataSet::Instance().GetHeroSkinDefByID(7)->GetChestCardDef();
    EXPECT_EQ(card->CardDescription, "A skin for Ivo!");
    Load(R"({"hero_skin_defines": [{"id": 7, "description": ""}]})", 1);
    EXPECT_EQ(card->CardDescription, "A skin for Ivo!");
}

TEST(HeroDef, AlignmentsCanBeReplaced)
{
    const Set<Symbol> good{"lawful"_sym, "good"_sym}, plain{"good"_sym};
    // With no replacement the set's own tag on the lawful to chaotic axis is returned, and good,
    // from the other axis, is left out.
    EXPECT_THAT(Names(AlignmentUtils::GetLCAlignmentTagsByReplacementTag(good, {})), ElementsAre("lawful"));
    EXPECT_THAT(Names(AlignmentUtils::GetLCAlignmentTagsByReplacementTag(good, "chaotic"_sym)), ElementsAre("chaotic"));
    // Good cannot replace anything on this axis, and the set has no tag of it either, so the
    // neutral pair results.
    EXPECT_THAT(Names(AlignmentUtils::GetLCAlignmentTagsByReplacementTag(plain, "good"_sym)),
        ElementsAre("lcneutral", "neutral"));
}

TEST(AnimationSequencesDef, AnOverrideHidesTheValue)
{
    AnimationSequencesDef sequences;
    sequences.ReadData(Json::Dictionary{{"attack"_sym, 8}, {"idle"_sym, 1}, {"dance"_sym, 9}});
    EXPECT_EQ(sequences.Shoot(), 3);
    sequences.OverrideIdle = 9;
    EXPECT_EQ(sequences.GetAnimation("idle"_sym), 9);
    AnimationSequencesDef copy;
    AnimationSequencesDef::CopyFromTo(sequences, copy);
    // The copy takes the value in effect, 9, as its plain value and has no override of its own.
    EXPECT_EQ(copy.Idle(), 9);
    EXPECT_EQ(copy.OverrideIdle, std::nullopt);
    sequences.SetAnimation("idle"_sym, 2);
    // Setting an animation also ends its override, or the 9 would still hide the new 2.
    EXPECT_EQ(sequences.Idle(), 2);
    // Names that are not known sequences are not stored, so the 9 read for "dance" is gone.
    EXPECT_EQ(sequences.GetAnimation("dance"_sym), -1);
    EXPECT_EQ(sequences.GetAnimation("evade"_sym), -1);
}

TEST(HeroSkinDef, FallsBackToWhatItHas)
{
    const auto skin = New<HeroSkinDef>();
    const Json record = Json::Parse(R"({"id": 12, "details": {"base_graphic_id": 500, "attack_overrides": {"12":
        {"shoot_frame": 4}}, "additional_shop_graphics": [{"graphic_id": 3}]}, "properties": {"in_flash_sale": true}})")
                            .value();
    // Read twice on purpose: the list of shop graphics checked below must still hold one entry.
    skin->ReadData(record);
    skin->ReadData(record);
    // The extra large graphic falls back to the base graphic, but the portrait does not and stays
    // -1.
    EXPECT_EQ(skin->XLGraphicID(), 500);
    EXPECT_EQ(skin->PortraitGraphic(), -1);
    // Overrides are kept by attack id. Attack 12 sets only the shoot frame, so its projectile,
    // like everything about attack 13, gives -1.
    EXPECT_EQ(skin->GetShootFrame(12), 4);
    EXPECT_EQ(skin->GetProjectileGraphicID(12), -1);
    EXPECT_EQ(skin->GetShootFrame(13), -1);
    EXPECT_EQ(skin->AdditionalShopGraphics.size(), 1u);
    EXPECT_TRUE(skin->IsPremium);
    EXPECT_FALSE(skin->ShowOnlyIfOwned());
    skin->MakeRandom(*Read(R"({"id": 1, "graphic_id": 7})"));
    EXPECT_TRUE(skin->IsAnyRandomSkin());
    // A random skin shows the hero's own graphic, 7, in place of the 500 it had read.
    EXPECT_EQ(skin->LargeGraphicID(), 7);
}

}
