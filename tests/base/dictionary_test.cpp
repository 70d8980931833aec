#include "base/dictionary.h"
#include "base/object.h"
#include "base/symbol.h"

#include <gtest/gtest.h>
#include <random>
#include <thread>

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
    EXPECT_EQ(d.Get("g") + d.Get("x") + d.Get("y", 20), 27);
    EXPECT_EQ(Keys(Dictionary<std::string, int>(d)), "fbedg");
    d.Clear();
    d["z"] = 1;
    d["y"] = 1;
    EXPECT_EQ(Keys(d), "zy");
}

TEST(Dictionary, OnlyASetBeginsAnewWhenItBecomesEmpty)
{
    Dictionary<std::string, int> d{{"a", 1}, {"b", 2}};
    Set<std::string> set{"a", "b"};
    for (const char* key : {"a", "b"}) {
        d.Remove(key);
        set.Remove(key);
    }
    for (const char* key : {"c", "d"}) {
        d[key] = 0;
        set.Add(key);
    }
    EXPECT_EQ(Keys(d), "dc");
    EXPECT_EQ(
        std::vector<std::string>(set.begin(), std::ranges::next(set.begin(), 2)), (std::vector<std::string>{"c", "d"}));
}

TEST(Dictionary, ServesTheStandardAlgorithms)
{
    const Dictionary<std::string, int> levels{{"a", 3}, {"b", 7}, {"c", 7}};
    const auto level = [](const auto& entry) { return entry.value; };
    EXPECT_EQ(std::ranges::max_element(levels, {}, level)->key, "b");
    EXPECT_EQ(std::ranges::count(levels, 7, level), 2);
    EXPECT_TRUE(std::ranges::find(levels, 8, level) == levels.end());
    EXPECT_TRUE(std::ranges::any_of(Set<int>{1, 2}, [](int key) { return key == 2; }));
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

// A plain model of the order of slots, without hashing or chunks.
struct Slots {
    std::vector<std::optional<std::pair<int, int>>> slots;
    std::vector<std::size_t> freed;

    auto Find(int key)
    {
        return std::find_if(slots.begin(), slots.end(), [&](const auto& slot) { return slot && slot->first == key; });
    }
    void Set(int key, int value)
    {
        if (const auto found = Find(key); found != slots.end()) {
            (*found)->second = value;
        } else if (freed.empty()) {
            slots.push_back({{key, value}});
        } else {
            slots[freed.back()] = {key, value};
            freed.pop_back();
        }
    }
    bool Remove(int key)
    {
        const auto found = Find(key);
        if (found == slots.end())
            return false;
        found->reset();
        freed.push_back(static_cast<std::size_t>(found - slots.begin()));
        return true;
    }
    std::vector<std::pair<int, int>> Walk() const
    {
        std::vector<std::pair<int, int>> all;
        for (const auto& slot : slots)
            if (slot)
                all.push_back(*slot);
        return all;
    }
};

std::vector<std::pair<int, int>> Walk(const Dictionary<int, int>& dictionary)
{
    std::vector<std::pair<int, int>> all;
    for (const auto& [key, value] : dictionary)
        all.emplace_back(key, value);
    return all;
}

TEST(Dictionary, KeepsItsOrderHoweverItGrows)
{
    std::mt19937 random(4);
    for (const std::size_t reserved : {0, 1, 2, 3, 5, 8, 9, 100}) {
        Dictionary<int, int> d;
        d.Reserve(reserved);
        Slots expected;
        for (int step = 0; step < 3000; ++step) {
            const int key = static_cast<int>(random() % 300);
            if (random() % 3 == 0) {
                ASSERT_EQ(d.Remove(key), expected.Remove(key));
            } else {
                d[key] = step;
                expected.Set(key, step);
            }
            if (step % 100 == 0) {
                ASSERT_EQ(Walk(d), expected.Walk());
            }
        }
        EXPECT_EQ(Walk(Dictionary<int, int>(d)), expected.Walk());
        for (const auto& [key, value] : expected.Walk())
            ASSERT_EQ(*d.Find(key), value);
    }
}

TEST(Dictionary, IsEmptyOnceItWasMovedAway)
{
    Dictionary<std::string, int> queued{{"a", 1}}, running{{"b", 2}, {"c", 3}};
    running = std::move(queued);
    EXPECT_EQ(Keys(running), "a");
    EXPECT_TRUE(queued.IsEmpty());
    queued["d"] = 4;
    running = std::move(queued);
    EXPECT_EQ(Keys(running), "d");
}

// Removing an entry may end an owner that removes itself as well.
TEST(Dictionary, MayBeChangedByTheEndOfWhatItHolds)
{
    struct Entry {
        Dictionary<int, std::shared_ptr<Entry>>* all;
        int other;
        ~Entry() { all->Remove(other); }
    };
    Dictionary<int, std::shared_ptr<Entry>> all;
    for (int i = 0; i < 10; ++i)
        all[i] = std::make_shared<Entry>(Entry{&all, (i + 1) % 10});
    all.Remove(0);
    EXPECT_TRUE(all.IsEmpty());
    for (int i = 0; i < 10; ++i)
        all[i] = std::make_shared<Entry>(Entry{&all, (i + 1) % 10});
    all.Clear();
    EXPECT_TRUE(all.IsEmpty());
    all[0] = std::make_shared<Entry>(Entry{&all, 1});
    all[1] = std::make_shared<Entry>(Entry{&all, 0});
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

TEST(Symbol, IsTheSameOnEveryThread)
{
    constexpr int names = 5000;
    std::array<std::vector<Symbol>, 6> seen;
    std::vector<std::thread> threads;
    for (std::size_t t = 0; t < seen.size(); ++t)
        threads.emplace_back([&mine = seen[t], t] {
            for (int i = 0; i < names; ++i) // some in the other order
                Symbol("shared" + std::to_string(t % 2 ? i : names - i));
            for (int i = 0; i < names; ++i)
                mine.emplace_back("shared" + std::to_string(i));
        });
    for (std::thread& thread : threads)
        thread.join();
    for (const auto& symbols : seen)
        EXPECT_EQ(symbols, seen[0]);
    EXPECT_EQ(seen[0][7].Text(), "shared7");
    EXPECT_FALSE(Symbol::Existing("shared by nobody"));
}

}
