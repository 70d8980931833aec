/*
 * Checks how OstvarsGameDataSet turns JSON tables into definitions, and above all what a second
 * reading does to those already there. Read feeds tables to the singleton and hands it back, so
 * references and pointers taken from it are used across several readings. The data also reaches
 * other global places, such as TextDefines, GraphicFactory and the temporary ids of EffectDef, and
 * these are checked too. The last tests read the demo tables from disk, once for plausible content
 * and then repeatedly for leftovers. Many expected lists are exact, so they hold only when the set
 * carries no records over from an earlier test.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/text_defines.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/stat_def.h"
#include "platform/files/files.h"

#include <filesystem>
#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

OstvarsGameDataSet& Read(std::string_view tables)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(tables).value(), true);
    return OstvarsGameDataSet::Instance();
}

// Returns "none" for an unknown key, which keeps a missing text apart from one that is empty.
std::string Text(Symbol key)
{
    return engine::TextDefines::Instance().GetTextDefineByKey(key, "none");
}

TEST(OstvarsGameDataSet, UpdatesDefinitionsInPlace)
{
    const auto& set = Read(R"({"stat_defines": [{"id": 7, "name": "kills"}, {"id": 2, "name": "bosses"}]})");
    // This pointer is used again after the second reading, so record 7 has to be updated in its
    // object and not replaced.
    const StatDef* kills = set.StatDefines()[0];
    EXPECT_TRUE(set.AllDataLoaded());
    Read(R"({"stat_defines": [{"id": 3, "name": "gold"}, {"id": 7, "name": "all_kills", "clear_on_reset": 1}]})");
    EXPECT_EQ(kills->Name, "all_kills"_sym);
    EXPECT_TRUE(kills->IsInstancedStat);
    std::vector<std::int32_t> ids;
    for (const StatDef* stat : set.StatDefines())
        ids.push_back(stat->ID);
    // Known ids keep their places and new ones go to the end. Stat 2 stays although the second
    // table leaves it out.
    EXPECT_THAT(ids, ElementsAre(7, 2, 3));

    // The ids of these have names of their own.
    Read(R"({"tikkor_core_defines": [{"core_id": 2}], "tikkor_tile_defines": [{"tile_id": 5}]})");
    Read(R"({"tikkor_core_defines": [{"core_id": 2, "properties": {"name": "Heart"}}],
        "tikkor_tile_defines": [{"tile_id": 5, "name": "Pipe"}]})");
    EXPECT_EQ(set.GetTikkorCoreDefByID(2)->Name, "Heart");
    EXPECT_EQ(set.GetTikkorPieceDefByID(5)->Name, "Pipe");
}

TEST(OstvarsGameDataSet, CardsShowTheNewTexts)
{
    // Reads the same six records under the given name and returns the card of each, so that two
    // calls can be compared pointer by pointer.
    const auto cardsNamed = [](std::string_view name) {
        const auto& set = Read(base::Replace(R"({
            "buff_defines": [{"id": 3, "name": "NAME", "effect": "do_nothing"}],
            "chest_type_defines": [{"id": 3, "name": "NAME", "details": {"card_description": "Full."}}],
            "familiar_defines": [{"id": 3, "name": "NAME"}],
            "familiar_skin_defines": [{"id": 3, "name": "NAME"}],
            "tikkor_core_defines": [{"core_id": 3, "properties": {"name": "NAME"}}],
            "tikkor_tile_defines": [{"tile_id": 3, "name": "NAME"}]})",
            "NAME", name));
        return std::vector<const ChestCardDef*>{set.GetBuffDefByID(3)->GetChestCardDef(),
            &set.GetChestTypeDefByID(3)->GetChestCardDef(), set.GetFamiliarDefByID(3)->GetChestCardDef(),
            set.GetFamiliarSkinDefByID(3)->GetChestCardDef(), set.GetTikkorCoreDefByID(3)->GetChestCardDef(),
            set.GetTikkorPieceDefByID(3)->GetChestCardDef()};
    };
    const auto cards = cardsNamed("Trank");
    // The same cards must come back with the new name, since whoever holds a card keeps its
    // pointer over a reading.
    EXPECT_EQ(cardsNamed("Potion"), cards);
    EXPECT_THAT(cards, testing::Each(testing::Pointee(testing::Field(&ChestCardDef::CardName, "Potion"))));
    // The card has to list the effect that the buff holds now, not one from the reading before.
    const EffectDef* const effect = OstvarsGameDataSet::Instance().GetBuffDefByID(3)->GetEffectDef();
    EXPECT_EQ(cards.front()->CardEffectDefs.front().first, effect);
}

TEST(OstvarsGameDataSet, ABrokenRecordCostsOneWarning)
{
    // Tables of the wrong shape, the 5 and the {}, add no warning. In stat_defines the entry that
    // is no dictionary is named by its position 0, the unreadable key by the record's id 4. That
    // record still counts, hence two stats.
    const auto& set = Read(R"({"game_rule_defines": 5, "stat_defines": [[], {"id": 4, "name": "a",
        "clear_on_reset": "often"}, {"id": 5, "name": "b"}], "affiliation_defines": {}})");
    EXPECT_EQ(set.StatDefines().size(), 2u);
    EXPECT_THAT(base::Log::TakeWarnings(),
        ElementsAre("stat_defines 0: is no dictionary", "stat_defines 4: Key clear_on_reset not read"));
}

TEST(OstvarsGameDataSet, FindsRulesByName)
{
    // Rule 2 has no name and stays out of the index, so two rules are counted. Rule 3 has no
    // "rule" but still offers a dictionary to read from.
    const auto& set = Read(R"({"game_rule_defines": [{"id": 1, "rule_name": "max_area", "rule": {"area": 50}},
        {"id": 2}, {"id": 3, "rule_name": "bare"}]})");
    EXPECT_EQ(set.GetGameRuleDefByRuleName("max_area"_sym)->Rule.Read("area"_sym, 0), 50);
    EXPECT_TRUE(set.GetGameRuleDefByRuleName("bare"_sym)->Rule.AsDictionary());
    EXPECT_EQ(set.GameRuleDefinesByRuleName().Count(), 2u);
    EXPECT_EQ(set.GetGameRuleDefByRuleName("missing"_sym), nullptr);
}

TEST(OstvarsGameDataSet, TranslatesTheGame)
{
    EXPECT_EQ(Text("greeting"_sym), "none");
    Read(R"({"text_defines": [{"id": 1, "key": "greeting", "contents": "Hallo"}, {"id": 2, "key": "DPS",
        "contents": "SPS"}, {"id": 3, "key": "dps", "contents": "never"}, {"id": 4, "key": "day_word",
        "contents": "Tag"}, {"id": 5, "key": "empty"}, {"id": 6, "key": "number_symbol_billion",
        "contents": "Mrd."}]})");
    EXPECT_EQ(Text("greeting"_sym), "Hallo");
    // Keys match regardless of case, and the first record wins: "DPS" takes the place, so the
    // later "dps" is not used.
    EXPECT_EQ(Text("dps"_sym), "SPS");
    EXPECT_EQ(Text("empty"_sym), "");
    // The formatters take their words from the same table, so one day of 86400 seconds is printed
    // with the new "Tag".
    EXPECT_EQ(engine::Utils::FormatTime2(86400, engine::Utils::TimeResolution::Days), "1 Tag");
    EXPECT_EQ(engine::Utils::FormatBigNumber(1.5e9), "1.50Mrd.");

    // Record 1 changes its key and record 5 takes over the old one. The lookup by key has to
    // follow both, or "greeting" would still give "Hallo".
    Read(R"({"text_defines": [{"id": 1, "key": "welcome", "contents": "Guten Tag"}, {"id": 5, "key": "greeting",
        "contents": "Hello"}]})");
    EXPECT_EQ(Text("welcome"_sym), "Guten Tag");
    EXPECT_EQ(Text("greeting"_sym), "Hello");
    // Puts English words back for days and billions, because the first reading changed what the
    // formatters print.
    Read(R"({"text_defines": [{"id": 4, "key": "day_word", "contents": "day"}, {"id": 6,
        "key": "number_symbol_billion", "contents": "B"}]})");
}

// Pieces are numbered without gaps, and a whole table may follow them.
TEST(OstvarsGameDataSet, ReadsTablesInPieces)
{
    // Pieces 0 and 1 are read, the missing 2 ends the row, and so piece 3 with graphic 5 is left
    // out. The whole table then adds graphic 4.
    const auto& set = Read(R"({"graphic_defines_0": [{"id": 1, "graphic": "Heroes/a", "v": 1}],
        "graphic_defines_1": [{"id": 2, "graphic": "Character/b", "v": 1}, {"id": 3, "graphic": "c", "v": 0}],
        "graphic_defines_3": [{"id": 5, "graphic": "e", "v": 1}],
        "graphic_defines": [{"id": 4, "graphic": "d", "v": 1}]})");
    std::vector<std::int32_t> ids;
    for (const engine::GraphicDef* graphic : set.GraphicDefs())
        ids.push_back(graphic->ID);
    EXPECT_THAT(ids, ElementsAre(1, 2, 3, 4));
    std::vector<std::string> known;
    // The factory gets fewer graphics than the set: "Character/b" and "c", whose v is 0, are
    // absent, and "Heroes/a" is known without its folder.
    for (const engine::GraphicDef* graphic : engine::GraphicFactory::Instance().AllGraphics())
        known.push_back(graphic->Name());
    EXPECT_THAT(known, testing::UnorderedElementsAre("a", "d"));
}

TEST(OstvarsGameDataSet, KeepsIdsForEffectsThatAreMadeOfTexts)
{
    Read(R"({"effect_defines_0": [{"id": 5000}], "effect_defines": [{"id": 7}]})");
    const std::int32_t next = EffectDef::NextAvailableTmpID;
    // The next temporary id must lie above the highest id read, even when a later table ends with
    // a lower one such as 7.
    EXPECT_GT(next, 5000);
    // A reading without effects must not set the counter back, or ids already given out could be
    // used twice.
    Read(R"({"stat_defines": []})");
    EXPECT_EQ(EffectDef::NextAvailableTmpID, next);
}

TEST(OstvarsGameDataSet, FindsTheTextsOfADescription)
{
    // The search goes down into lists and dictionaries and keeps the order. It takes "desc" values
    // and bare strings, and passes over numbers such as the rate.
    const Json description = Json::Parse(R"({"desc": "A", "rate": 5, "conditions": [{"desc": "B"}, "C"]})").value();
    EXPECT_THAT(OstvarsGameDataSet::GetAllDescriptionStrings(description), ElementsAre("A", "B", "C"));
    EXPECT_THAT(OstvarsGameDataSet::GetAllDescriptionStrings("A"), ElementsAre("A"));
    EXPECT_TRUE(OstvarsGameDataSet::GetAllDescriptionStrings(7).empty());
}

// Builds one dictionary from the files, where the file name without its extension plus "_defines"
// is the key, so hero.json would become "hero_defines". The path is relative, so the tests have to
// run from the directory that holds content. A file that cannot be read or parsed fails at
// value().
Json DemoTables()
{
    Json tables = Json::Dictionary();
    for (const auto& file : std::filesystem::directory_iterator("content/tables"))
        if (file.path().extension() == ".json")
            tables.Set(file.path().stem().string() + "_defines",
                Json::Parse(platform::ReadFile(file.path().string()).value()).value());
    return tables;
}

// Warnings fail the test.
TEST(OstvarsGameDataSet, ReadsTheDemoContent)
{
    OstvarsGameDataSet& set = OstvarsGameDataSet::Instance();
    set.ReadData(DemoTables(), true);
    // Stops here on an empty list, since the loop below would then pass without checking anything.
    ASSERT_FALSE(set.AdventureDefines().empty());
    for (const AdventureDef* adventure : set.AdventureDefines()) {
        EXPECT_GT(adventure->BaseNumAreas(), 0) << adventure->Name;
        EXPECT_TRUE(adventure->GetCampaignDef()) << adventure->Name;
    }
}

TEST(OstvarsGameDataSet, ReadingEverythingAgainLeavesNothingTwice)
{
    // The tables are parsed once and kept in the lambda, so each call reads identical data. It
    // returns how many entries the lists by hero, season and tier hold, together with a
    // description of the living objects.
    const auto read = [tables = DemoTables()] {
        OstvarsGameDataSet& set = OstvarsGameDataSet::Instance();
        set.ReadData(tables, true);
        std::size_t listed = 0;
        for (const HeroDef* hero : set.HeroDefines())
            listed += set.GetUpgradesByHeroId(hero->ID).size() + set.GetLootDefsByHeroID(hero->ID).size()
                + set.GetHeroSkinDefsByHeroID(hero->ID).size();
        for (const SeasonDef* season : set.SeasonDefines())
            listed += set.GetSeasonBuffs(season->ID).size() + set.GetSeasonRewardsBySeasonID(season->ID).size()
                + set.GetSeasonRewardTiersBySeasonID(season->ID).size();
        for (const ResetTierDef* tier : set.ResetTierDefines())
            listed += tier->UpgradeDefs.size();
        // Sweeping comes before the description, so that objects it clears away are not taken for
        // leftovers.
        base::Object::Sweep();
        return std::pair(listed, base::Object::DescribeLiving());
    };
    const std::size_t listedOnce = read().first;
    // Guards against comparing empty lists, which would be equal without proving anything.
    EXPECT_GT(listedOnce, 100u);
    const auto twice = read(); // some loot still shows the buffs of the reading before
    EXPECT_EQ(twice.first, listedOnce);
    // The living objects are compared from the second reading on, and a third one must change
    // neither them nor the lists.
    EXPECT_EQ(read(), twice);
}

}
