/*
 * Checks how a schedule of entries picks the one that counts at a level. One helper builds the
 * schedule from JSON, with the options read before the entries go in; the other turns the chosen
 * entry into its place, so that the tables can give plain numbers. The tests cover the lookup by
 * level, which takes no earlier call, then the stored current entry, which moves from level to
 * level and tells whether it changed.
 */
#include "game/rules/change_by_area.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// Entries in the form {"min_area": 10, "max_area": 15}.
base::Ref<ChangeByArea<MinAreaChange>> Schedule(std::string_view options, std::string_view entries)
{
    const auto schedule = New<ChangeByArea<MinAreaChange>>();
    schedule->ReadLoopAt(*Json::Parse(options));
    const Json list = *Json::Parse(entries);
    for (const Json& entry : list.Items())
        schedule->AddChange(New<MinAreaChange>(entry));
    return schedule;
}

// Its place among the sorted entries, −1 for none.
std::ptrdiff_t PlaceAt(const ChangeByArea<MinAreaChange>& schedule, std::int32_t level)
{
    const MinAreaChange* const entry = schedule.GetChangeAtArea(level);
    return entry ? std::ranges::find(schedule.GetAll(), entry) - schedule.GetAll().begin() : -1;
}

}

TEST(ChangeByArea, ChoosesTheLastEntryThatHasBegun)
{
    struct Case {
        const char* options;
        const char* entries;
        std::vector<std::pair<int, int>> places; // by level
    };
    // Places count after sorting: 20, 1, 10 becomes 1, 10, 20, so level 19 gives place 1. With
    // loop_at 51 the levels repeat every 50, so 51 counts as 1 and 100 as 50. With loop_starts_at
    // 26 as well, 51 counts as 26 and 52 as 27. A loop_at of 1 leaves no span to repeat, and
    // levels 6 and 7 are taken as they are.
    const Case cases[]{
        {"{}", R"([{"min_area": 20}, {"min_area": 1}, {"min_area": 10}])",
            {{5, 0}, {10, 1}, {19, 1}, {20, 2}, {0, -1}}},
        {"{}", R"([{"min_area": 1}, {"min_area": 10, "max_area": 15}])", {{9, 0}, {15, 1}, {16, -1}}},
        {"{}", R"([{}, {"min_area": 1}])", {{1, 1}, {50, 1}}},
        {R"({"loop_at": 51})", R"([{"min_area": 1}, {"min_area": 50}])", {{50, 1}, {51, 0}, {100, 1}, {101, 0}}},
        {R"({"loop_at": 51, "loop_starts_at": 26})", R"([{"min_area": 1}, {"min_area": 27}])", {{51, 0}, {52, 1}}},
        {R"({"loop_at": 1})", R"([{"min_area": 1}, {"min_area": 7}])", {{6, 0}, {7, 1}}},
        {"{}", "[]", {{1, -1}}},
        {R"({"predictable_random": true})", "[]", {{1, -1}}},
    };
    for (const Case& one : cases) {
        const auto schedule = Schedule(one.options, one.entries);
        for (const auto& [level, place] : one.places)
            EXPECT_EQ(PlaceAt(*schedule, level), place) << one.options << one.entries << " at " << level;
    }
}

TEST(ChangeByArea, TellsWhenAnotherEntryCounts)
{
    const auto changes = [](std::string_view options, std::initializer_list<int> levels) {
        const auto schedule = Schedule(options, R"([{"min_area": 1}, {"min_area": 10}])");
        std::string told;
        for (const int level : levels)
            told += schedule->SetNewAreaAndCheckForChange(level) ? '+' : '-';
        return told;
    };
    // Level 0 has no entry and none was set before, so nothing changed; going back from 10 to 9
    // does count.
    EXPECT_EQ(changes("{}", {0, 1, 2, 10, 10, 9}), "-+-+-+");
    // A new level counts here even if its entry is the same, but a repeated level does not.
    EXPECT_EQ(changes(R"({"recheck_every_area": true})", {1, 2, 2, 3}), "++-+");
    // Level 10 wraps round to 1, so the entry that begins at 10 is not reached.
    EXPECT_EQ(changes(R"({"loop_at": 10})", {1, 9, 10}), "+--");
    EXPECT_EQ(changes(R"({"predictable_random": true})", {5, 5, 10}), "+++") << "no level of a boss has an entry";
}

TEST(ChangeByArea, KeepsItsEntryWhenOthersAreAdded)
{
    const auto schedule = Schedule("{}", R"([{"min_area": 10}])");
    const MinAreaChange* const entry = schedule->UpdateAndGetCurrentChange(10);
    ASSERT_TRUE(entry);
    // The new entry sorts before the current one, so a current entry kept as an index would now
    // mean the wrong one.
    schedule->AddChange(New<MinAreaChange>(*Json::Parse(R"({"min_area": 1})")));
    EXPECT_EQ(schedule->CurrentChange(), entry);
    schedule->Clear();
    EXPECT_FALSE(schedule->CurrentChange());
}
