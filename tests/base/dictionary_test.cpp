#include "base/dictionary.h"
#include "base/object.h"
#include "base/symbol.h"

#include <gtest/gtest.h>
#include <map>
#include <random>

using namespace base;

namespace
{

std::string Keys(const Dictionary<std::string, int>& dictionary)
{
    std::string keys;
    for (const auto& [key, value] : dictionary)
        keys += key;
    return keys;
}

TEST(Dictionary, IsWalkedInTheOrderOfItsSlots)
{
    Dictionary<std::string, int> d{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
    d.Remove("a");
    d.Remove("c");
    EXPECT_EQ(Keys(d), "bd");
    d["e"] = 5; // takes the slot freed last
    d["f"] = 6;
    d["g"] = 7;
    EXPECT_EQ(Keys(d), "fbedg");
    EXPECT_FALSE(d.Add("g", 8));
    EXPECT_EQ(*d.Find("g"), 7);
    EXPECT_EQ(Keys(Dictionary<std::string, int>(d)), "fbedg");
    d.Clear();
    d["z"] = 1;
    d["y"] = 1;
    EXPECT_EQ(Keys(d), "zy");
}

TEST(Dictionary, MayChangeWhileItIsWalked)
{
    Dictionary<int, int> d;
    for (int i = 0; i < 10; ++i)
        d[i] = i;
    int* const fifth = d.Find(5);
    int seen = 0;
    for (auto& [key, value] : d) {
        ++seen;
        if (key < 10)
            d[key + 100] = 0;
        d.Remove(key);
        if (key == 4) {
            EXPECT_EQ(d.Find(5), fifth) << "entries never move";
        }
    }
    EXPECT_GE(seen, 10);
    EXPECT_FALSE(d.Contains(9));
}

TEST(Dictionary, HoldsWhatAMapWouldHold)
{
    std::mt19937 random(4);
    Dictionary<int, int> d;
    std::map<int, int> expected;
    for (int step = 0; step < 20000; ++step) {
        const int key = static_cast<int>(random() % 500);
        if (random() % 3 == 0)
            EXPECT_EQ(d.Remove(key), expected.erase(key) > 0);
        else
            d[key] = expected[key] = step;
    }
    EXPECT_EQ(d.Count(), expected.size());
    for (const auto& [key, value] : expected)
        ASSERT_EQ(*d.Find(key), value);
}

TEST(Set, KeyedByWeakSeesANewLifeAsAnother)
{
    const Ref<Object> lent = New<Object>();
    Set<Weak<Object>> hit;
    EXPECT_TRUE(hit.Add(lent));
    EXPECT_FALSE(hit.Add(lent));
    lent->BeginNextLife();
    EXPECT_TRUE(hit.Add(lent));
}

TEST(Symbol, EqualTextsAreOneSymbol)
{
    EXPECT_EQ("taunt"_sym, Symbol("taunt"));
    EXPECT_NE("taunt"_sym, "taunted"_sym);
    EXPECT_EQ("taunt"_sym.Text(), "taunt");
    EXPECT_TRUE(Symbol("").IsEmpty());
    for (int i = 0; i < 20000; ++i) {
        const std::string text = "name" + std::to_string(i);
        ASSERT_EQ(Symbol(text), Symbol(text));
        ASSERT_EQ(Symbol(text).Text(), text);
    }
}

}
