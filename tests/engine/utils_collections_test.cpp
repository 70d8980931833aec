/*
 * Runs the collection helpers on vectors, sets, dictionaries and arrays, and pins what they do
 * with ties, repeats, missing items and empty input. Several tests feed the result of one step
 * into the next, so the order of their lines matters. The last test looks at a list through
 * ListEnumerable, which holds a pointer to the list and sees its later changes.
 */
#include "base/json.h"
#include "base/object.h"
#include "engine/core/util/list_enumerable.h"
#include "engine/core/util/utils_collections.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace base::literals;
using testing::ElementsAre;

namespace
{

struct Slot {
    char name;
    float place;
    float Place() const { return place; }
};

TEST(Collections, FindTheBestItem)
{
    constexpr float none = std::numeric_limits<float>::quiet_NaN();
    const struct {
        std::vector<Slot> slots;
        // The expected names: min and max stay with the first of equal items, while MaxValue goes
        // on to the last, so the two 3s give 'a' and 'd'. A comparison with NaN is false, so the
        // first item stays whether it is the NaN or stands before it. An empty list gives a zeroed
        // Slot.
        char min, max, last;
    } cases[] = {
        {{}, 0, 0, 0},
        {{{'a', 3}, {'b', 1}, {'c', 1}, {'d', 3}}, 'b', 'a', 'd'},
        {{{'a', 2}, {'b', none}}, 'a', 'a', 'a'},
        {{{'a', none}, {'b', 2}}, 'a', 'a', 'a'},
    };
    for (const auto& [slots, min, max, last] : cases) {
        EXPECT_EQ(Utils::MinItem(slots, &Slot::Place).name, min);
        EXPECT_EQ(Utils::MaxItem(slots, &Slot::Place).name, max);
        EXPECT_EQ(Utils::MaxValue(slots, &Slot::Place).name, last);
    }
    const base::Dictionary<std::string, int> ages{{"Ysvel", 30}, {"Hedda", 50}};
    EXPECT_EQ(Utils::MaxItem(ages, [](const auto& entry) { return entry.value; }).key, "Hedda");
    EXPECT_EQ(Utils::FirstOrDefault(base::Set<int>{7, 8}), 7);
    EXPECT_EQ(Utils::FirstOrDefault(base::Set<int>(), -1), -1);
    EXPECT_EQ(Utils::GetValueOrDefault<int>({1, 2}, 1), 2);
    EXPECT_EQ(Utils::GetValueOrDefault<int>({1, 2}, 2, 9), 9);
    // An index below zero counts as missing, like one past the end.
    EXPECT_EQ(Utils::GetValueOrDefault<int>({1, 2}, -1), 0);
}

TEST(Collections, JoinAndDiffer)
{
    std::vector<int> list{1, 2, 1};
    base::Set<int> set{2, 5};
    Utils::AddRange(list, set);
    EXPECT_THAT(list, ElementsAre(1, 2, 1, 2, 5));
    Utils::AddRange(set, list);
    EXPECT_EQ(set.Count(), 3u);
    EXPECT_THAT(Utils::ToList(set), ElementsAre(2, 5, 1));
    // Each given item takes away one match, the first: 1, 2, 1, 2, 5 loses its leading 1 and 2 and
    // keeps the later ones. The 7 isn't there and changes nothing.
    Utils::RemoveRange(list, std::array{1, 2, 7});
    EXPECT_THAT(list, ElementsAre(1, 2, 5));
    Utils::RemoveRange(set, list);
    EXPECT_TRUE(set.IsEmpty());
    // What both lists have is dropped, and repeats are shown once.
    EXPECT_THAT(Utils::SymmetricDifference<std::vector<int>>({1, 2, 2, 3}, {3, 4, 4}), ElementsAre(1, 2, 4));
    EXPECT_TRUE(Utils::None(list, [](int item) { return item > 5; }));
    EXPECT_FALSE(Utils::None(list, [](int item) { return item == 5; }));
    // Starts at 17 and multiplies by 31 before adding each item's hash: 17 * 31 + 1 = 528, then
    // 528 * 31 + 2 = 16370.
    EXPECT_EQ(Utils::GetHashCodeAggregate(std::array{1, 2}), 16370);
    EXPECT_EQ(Utils::GetHashCodeAggregate(std::vector<std::string>()), 17);
}

TEST(Collections, DictionariesAreMergedAndSearched)
{
    base::Dictionary<std::string, int> prices{{"oil", 1}, {"rope", 2}}, others{{"wax", 2}, {"oil", 3}};
    EXPECT_FALSE(Utils::CompareEqual(prices, others));
    Utils::AddRange(prices, others);
    // A later entry replaces an earlier one with the same key, so "rope" ends at 2. Both
    // dictionaries then hold the same pairs in a different order, which still counts as equal.
    Utils::AddRange(others, std::vector<std::pair<std::string, int>>{{"rope", 0}, {"rope", 2}});
    EXPECT_TRUE(Utils::CompareEqual(prices, others));
    EXPECT_EQ(*Utils::TryGetKey(prices, 2), "rope");
    EXPECT_EQ(Utils::TryGetKey(prices, 4), nullptr);
    EXPECT_EQ(Utils::FirstIndexOf(prices, 3), "oil");
    EXPECT_EQ(Utils::FirstIndexOf(prices, 4, "none"), "none");
    Utils::RemoveRange(prices, std::vector<std::string>{"oil", "wax", "ink"});
    EXPECT_EQ(prices.Count(), 1u);

    base::Json::Dictionary options;
    const auto positive = [](int value) { return value > 0; };
    EXPECT_TRUE(Utils::SetIfValid(options, "volume"_sym, 5, positive));
    EXPECT_EQ(*options.Find("volume"_sym), base::Json(5));
    // A value that fails the check also removes the one stored before.
    EXPECT_FALSE(Utils::SetIfValid(options, "volume"_sym, 0, positive));
    EXPECT_TRUE(options.IsEmpty());
}

TEST(ListEnumerable, LooksAtAListOrAtNone)
{
    std::vector<int> list{1, 2};
    const ListEnumerable view(&list), empty = ListEnumerable<int>::GetEmpty(), none = ListEnumerable<int>::GetNull();
    int sum = 0;
    // The resize inside the loop would leave plain vector iterators dangling. The view goes on in
    // the grown list: 1 + 2 + 98 added ones = 101.
    for (const int item : view) {
        sum += item;
        if (list.size() < 100)
            list.resize(100, 1); // the owner may go on with it
    }
    EXPECT_EQ(sum, 101);
    EXPECT_EQ(view.Count(), 100);
    EXPECT_EQ(view.FirstOrDefault(), 1);
    EXPECT_EQ(std::ranges::count(view, 1), 99);
    EXPECT_TRUE(empty.Valid() && !none.Valid());
    for (const auto& nothing : {empty, none}) {
        EXPECT_EQ(nothing.Count() + nothing.FirstOrDefault(), 0);
        EXPECT_TRUE(nothing.begin() == nothing.end());
    }
}

}
