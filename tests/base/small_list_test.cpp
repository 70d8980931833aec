/*
 * Fills a list with room for two texts up to twenty, so that it must outgrow that room, then
 * removes, clears and reuses it.
 */
#include "base/small_list.h"

#include <gtest/gtest.h>

using namespace base;

namespace
{

TEST(SmallList, GrowsBeyondItsRoom)
{
    SmallList<std::string, 2> list;
    for (int i = 0; i < 20; ++i) {
        const std::string& added = list.Add("a text that needs memory of its own: " + std::to_string(i));
        // The reference must point to the final place even when this call made the list grow.
        EXPECT_EQ(&added, &list[static_cast<std::size_t>(i)]);
    }
    EXPECT_EQ(list.Count(), 20u);
    EXPECT_TRUE(list.Contains("a text that needs memory of its own: 0"));
    list.RemoveLast();
    EXPECT_EQ(*(list.end() - 1), "a text that needs memory of its own: 18");
    list.Clear();
    EXPECT_TRUE(list.IsEmpty());
    list.Add(std::string("again"));
    EXPECT_EQ(std::span<const std::string>(list).front(), "again");
}

}
