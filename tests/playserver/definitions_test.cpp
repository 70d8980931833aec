/*
 * Writes four small tables into a temporary folder, loads them and checks the list of adventures
 * that Definitions works out for each monster.
 */
#include "playserver/definitions.h"

#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <fstream>

namespace playserver
{

TEST(Definitions, SayWhereMonstersCanBeMet)
{
    const TemporaryFolder folder;
    const auto write = [&](const char* table, const char* records) {
        std::ofstream(folder.Path() + "/" + table) << records << '\n';
    };
    write("campaign.json",
        R"([{"id": 1, "game_changes": [{"type": "additional_bosses_by_area", "by_area": [{"boss_ids": [4]}]}]}, {"id": 2}])");
    write("adventure.json",
        R"([{"id": 11, "campaign_id": 1, "area_set_id": 1}, {"id": 12, "campaign_id": 2, "area_set_id": 1},
        {"id": 13, "campaign_id": 2, "area_set_id": 2}])");
    write("adventure_area.json", R"([{"id": 21, "area_set_id": 1, "monsters": [1]},
        {"id": 22, "area_set_id": 2, "monsters": [1], "waves": [[1, 1], [2]]}])");
    write("monster.json",
        R"([{"id": 1}, {"id": 2, "properties": {"spawns_monster_on_death": {"monster_id": 3, "count": 2}}},
        {"id": 3}, {"id": 4}, {"id": 5}])");
    Definitions definitions;
    std::string error;
    ASSERT_TRUE(definitions.Load(folder.Path(), error)) << error;
    // Monster 1 lives in both area sets and is listed once per adventure, though set 2 names it
    // three times. Monster 2 comes in a wave of set 2, and 3 appears when 2 dies, so both belong
    // to 13. Monster 4 is a boss of campaign 1 only, and 5 is nowhere.
    const std::pair<std::int64_t, const char*> wanted[]{
        {1, "[11,12,13]"}, {2, "[13]"}, {3, "[13]"}, {4, "[11]"}, {5, "[]"}};
    for (const auto& [monster, adventures] : wanted)
        EXPECT_EQ(definitions.Find("monster", monster)["adventures"_sym].Write(), adventures) << monster;
}

}
