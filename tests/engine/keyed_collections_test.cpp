/*
 * Pins down the small collections that the engine builds on: counted keys, keys with sources,
 * stacks by source, sorted lists, a balanced tree and a grid of cells. Besides the contents, the
 * tests fix the order of walking, the meaning of the returned bools and what happens to duplicates
 * and unknown items. The tree is also compared with a plain list over thousands of random steps.
 * Walked copies what a collection yields into a vector so that the matchers can compare it.
 */
#include "base/memory.h"
#include "base/symbol.h"
#include "engine/foundation/avl_node.h"
#include "engine/foundation/key_counter.h"
#include "engine/foundation/key_sources.h"
#include "engine/foundation/simple_spatial_hash.h"
#include "engine/foundation/sorted_list.h"
#include "engine/foundation/source_stack.h"

#include <deque>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <random>

using namespace engine;
using base::New;
using base::Ref;
using base::Symbol;
using namespace base::literals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace
{

template <class Walkable>
auto Walked(const Walkable& walkable)
{
    std::vector<std::decay_t<decltype(*walkable.begin())>> found;
    for (const auto& item : walkable)
        found.push_back(item);
    return found;
}

TEST(KeyCounter, KeepsAKeyUntilItsCountIsUsedUp)
{
    KeyCounter<char> counter;
    EXPECT_FALSE(counter.Remove('a', 1));
    // A key with the count 0 is still there; it goes when Remove uses up its count or RemoveAll
    // takes it.
    EXPECT_TRUE(counter.Set('a', 0));
    EXPECT_TRUE(counter.Has('a'));
    // Add returns true only when the key is new, and Remove only when the key goes. Here 0 + 3 - 1
    // leaves 2, and removing 5 drops the key instead of leaving -3.
    EXPECT_FALSE(counter.Add('a', 3));
    EXPECT_FALSE(counter.Remove('a', 1));
    EXPECT_EQ(counter.GetCount('a'), 2);
    EXPECT_TRUE(counter.Remove('a', 5));
    EXPECT_FALSE(counter.HasAnyKeys());
    EXPECT_TRUE(counter.Add('a', -1));
    EXPECT_TRUE(counter.RemoveAll('a'));
    EXPECT_EQ(counter.GetCount('a'), 0);

    for (const char key : {'a', 'b', 'c'})
        counter.Add(key, 1);
    counter.RemoveAll('b');
    counter.Add('d', 1);
    // The new key takes the place that 'b' left, so the order of walking is not the order of
    // adding.
    EXPECT_THAT(Walked(counter.Keys()), ElementsAre('a', 'd', 'c'));
}

TEST(KeyCounter, FindsTheMostCommonKeys)
{
    KeyCounter<char> counter;
    EXPECT_THAT(counter.GetMostCommon(), IsEmpty()); // a formation without heroes
    // Three b, three c and two a, so two keys share the highest count.
    counter.AddRange(std::string("bcabcabc"));
    EXPECT_THAT(counter.GetMostCommonWithCount(), ElementsAre(Pair('b', 3), Pair('c', 3)));
    // The function gets all the counts and returns the one wanted: the smallest is 2, which
    // belongs to 'a'.
    EXPECT_THAT(counter.GetKeysWhereValueIs([](std::span<const std::int32_t> counts) {
        return *std::min_element(counts.begin(), counts.end());
    }),
        ElementsAre('a'));
    EXPECT_EQ(counter.GetAllKeysCount(), 8);
}

TEST(KeySources, HoldsAKeyAsLongAsSomeSourceDoes)
{
    const auto first = New<base::Object>(), second = New<base::Object>();
    KeySources<Symbol> tags;
    tags.AddRange(std::vector{"human"_sym, "elf"_sym, "human"_sym}, first.Get());
    tags.Add("elf"_sym, second.Get());
    // The second source never gave "human", so this changes nothing.
    tags.Remove("human"_sym, second.Get());
    EXPECT_EQ(tags.Count(), 2u);
    tags.RemoveSourceFromAllKeys(first.Get());
    EXPECT_THAT(Walked(tags), ElementsAre("elf"_sym));
    tags.Remove("elf"_sym, second.Get());
    EXPECT_FALSE(tags.HasKey("elf"_sym));

    // Clear has to keep the memory of the keys and their sources, so that filling the collection
    // again allocates nothing.
    const std::size_t before = base::Allocations();
    for (int i = 0; i < 100; ++i) {
        tags.Add("human"_sym, first.Get());
        tags.Add("elf"_sym, second.Get());
        tags.Clear();
    }
    EXPECT_EQ(base::Allocations(), before);
}

TEST(KeysWithSource, AnswersBothWays)
{
    KeysWithSource<int, char> keys;
    EXPECT_TRUE(keys.AddKey(1, 's'));
    EXPECT_FALSE(keys.AddKey(1, 's'));
    keys.AddKey(2, 't');
    keys.AddKey(3, 's');
    keys.AddKey(3, 't');
    EXPECT_THAT(keys.GetKeysBySource('s'), ElementsAre(1, 3));
    EXPECT_THAT(keys.GetSourcesByKey(3), ElementsAre('s', 't'));
    EXPECT_FALSE(keys.RemoveKey(2, 's'));
    // Key 1 had no other source and goes; key 3 stays because 't' holds it too.
    EXPECT_TRUE(keys.RemoveSource('s'));
    EXPECT_FALSE(keys.RemoveSource('s'));
    EXPECT_FALSE(keys.HasKey(1));
    EXPECT_TRUE(keys.KeyHasSource(3, 't'));
    EXPECT_TRUE(keys.RemoveAllSourcesForKey(3));
    EXPECT_THAT(Walked(keys.Keys()), ElementsAre(2));
}

TEST(SourceStack, UncoversWhatLiesBelow)
{
    SourceStack<int, Symbol> stack;
    EXPECT_EQ(stack.PeekOrDefault("none"_sym), "none"_sym);
    stack.Push(1, "good"_sym);
    stack.Push(2, "evil"_sym);
    stack.Push(3, "good"_sym);
    // The same source and value once more add no entry, so the count is 3 and not 4.
    stack.Push(3, "good"_sym);
    EXPECT_EQ(stack.Count(), 3u);
    EXPECT_TRUE(stack.Pop(3)); // its own entry, not the one that the first source has below
    EXPECT_EQ(stack.Peek(), "evil"_sym);
    EXPECT_FALSE(stack.Pop(3));
    EXPECT_EQ(stack.Pop(), "evil"_sym);
    stack.Push(2, "evil"_sym); // again, though it was there before
    EXPECT_EQ(stack.Peek(), "evil"_sym);
    // Takes out the value wherever it lies: this is the entry of source 1 below "evil", so popping
    // source 1 afterwards finds nothing.
    EXPECT_TRUE(stack.Pop("good"_sym));
    EXPECT_FALSE(stack.Pop(1));
    EXPECT_EQ(stack.Count(), 1u);
}

TEST(SortedList, KeepsEqualKeys)
{
    const auto sorted = [](SortedList<int, char> list) {
        int key = 0;
        for (const char value : {'a', 'b', 'c', 'd'})
            list.Add((key += 2) % 5 % 3, value); // 2, 1, 1, 0
        std::string values;
        for (const auto& entry : list)
            values += entry.value;
        return values;
    };
    using List = SortedList<int, char>;
    // By default a new entry goes before those with an equal key, so 'c' stands before 'b';
    // Among::Last puts it after them.
    EXPECT_EQ(sorted(List()), "dcba");
    EXPECT_EQ(sorted(List(DuplicateKeyComparer::Descending)), "acbd");
    EXPECT_EQ(sorted(List(DuplicateKeyComparer::Ascending, List::Among::Last)), "dbca");

    List list;
    for (const char value : {'a', 'b', 'c'})
        list.Add(value == 'b' ? 2 : 1, value);
    EXPECT_EQ(list.Group(1).size(), 2u);
    EXPECT_TRUE(list.Remove('c'));
    EXPECT_FALSE(list.Remove('c'));
    // With 'c' gone 'a' is at 0 and 'b' at 1; without the removal 'b' would be at 2.
    EXPECT_EQ(list.IndexOf('b'), 1u);
}

TEST(AVLTree, KeepsValuesInOrder)
{
    // A deque does not move its elements when it grows at the end, so the trees can keep pointing
    // to the nodes.
    std::deque<AVLNode<int>> nodes;
    const auto add = [&](AVLTree<int>& tree, std::initializer_list<int> values) {
        for (const int value : values)
            tree.Insert(nodes.emplace_back(value));
    };
    AVLTree<int> tree, other;
    EXPECT_EQ(tree.GetDebugString(), "");
    add(tree, {1, 2, 3, 4, 5, 6, 7});
    // Written level by level: values added in rising order still give a balanced tree with 4 at
    // the top.
    EXPECT_EQ(tree.GetDebugString(), "4 2 6 1 3 5 7");
    add(other, {5, 3, 5, 8, 3});
    EXPECT_THAT(Walked(other), ElementsAre(3, 3, 5, 5, 8));
    // Equal values share one place in the tree, as "5,5", so they do not add to its height.
    EXPECT_EQ(other.GetDebugString(), "5,5 3,3 8");

    // A node belongs to one tree at a time; another tree neither takes it nor removes it until
    // Clear has released it.
    EXPECT_FALSE(other.Insert(nodes[0]));
    EXPECT_FALSE(other.Remove(nodes[0]));
    nodes[0].Value = 9;
    EXPECT_TRUE(tree.Insert(nodes[0])); // its new value belongs elsewhere
    EXPECT_EQ(tree.GetMaximumElement(), &nodes[0]);
    tree.Clear();
    EXPECT_TRUE(other.Insert(nodes[0]));
    EXPECT_EQ(other.Count(), 6);
}

// Beside a plain list that does the same slowly.
TEST(AVLTree, AgreesWithAList)
{
    // A fixed seed, so that a failure can be repeated.
    std::mt19937 dice(7);
    AVLTree<int> tree;
    std::vector<std::unique_ptr<AVLNode<int>>> nodes;
    std::vector<AVLNode<int>*> list;
    for (int i = 0; i < 200; ++i)
        nodes.push_back(std::make_unique<AVLNode<int>>(0));
    for (int step = 0; step < 5000; ++step) {
        auto& node = nodes[dice() % nodes.size()];
        // Every case below first ends the node's old place, so the list drops it once here. The
        // default case inserts a node that may still be in the tree, which has to move it.
        std::erase(list, node.get());
        switch (dice() % 4) {
        case 0:
            tree.Remove(*node);
            break;
        case 1:
            // The old node is destroyed while it may be in the tree and must take itself out.
            node = std::make_unique<AVLNode<int>>(0);
            break;
        default:
            node->Value = int(dice() % 60);
            tree.Insert(*node);
            // Goes before the first larger value and so behind its equals, the order that the tree
            // has to keep as well.
            list.insert(std::find_if(list.begin(), list.end(), [&](auto* one) { return one->Value > node->Value; }),
                node.get());
        }
        ASSERT_EQ(std::size_t(tree.Count()), list.size());
        // A balanced tree of height 9 needs at least 88 places, and there are at most 60 different
        // values.
        ASSERT_LE(tree.Height(), 8); // of 60 groups
        if (list.empty())
            continue;
        const std::size_t i = dice() % list.size();
        ASSERT_EQ(tree.GetElementAt(int(i)), list[i]);
        ASSERT_EQ(list[i]->GetIndex(), int(i));
        ASSERT_EQ(list[i]->GetNext(), i + 1 < list.size() ? list[i + 1] : nullptr);
        ASSERT_EQ(list[i]->GetPrev(), i > 0 ? list[i - 1] : nullptr);
    }
}

// A pair that is made anew finds the one that is stored.
TEST(Pairs, AreKeys)
{
    const auto effect = New<base::Object>(), monster = New<base::Object>();
    base::Set<std::pair<Ref<base::Object>, Ref<base::Object>>> registered;
    registered.Add({effect, monster});
    EXPECT_FALSE(registered.Remove(std::pair(monster, effect)));
    EXPECT_TRUE(registered.Remove(std::pair(effect, monster)));
}

// Cells of ten by ten.
class Field : public SimpleSpatialHash<int>
{
public:
    // Three cells across and two down, so the field covers x from 0 to 30 and y from 0 to 20.
    Field() : SimpleSpatialHash({3, 2}) { }
    using SimpleSpatialHash::GroupItemsByBucket;
    using SimpleSpatialHash::Items;

private:
    Cell TransformPositionToIndex(base::Vector2 position) const override
    {
        // Rounds down rather than towards zero: x = -1 gives cell -1, outside the field, where a
        // plain cast would give cell 0.
        return {int(std::floor(position.x / 10)), int(std::floor(position.y / 10))};
    }
};

TEST(SimpleSpatialHash, FindsWhatIsNear)
{
    Field field;
    field.AddOrUpdateItem({5, 15}, 1);
    field.AddOrUpdateItem({15, 5}, 2);
    field.AddOrUpdateItem({25, 15}, 3);
    field.AddOrUpdateItem({29, 19}, 4);
    EXPECT_THAT(Walked(field.GetItemsWithin({-100, -100}, {100, 100})), ElementsAre(1, 2, 3, 4));
    // The search goes by cells: neither 3 at (25, 15) nor 4 at (29, 19) lies in this area, but
    // both are in the cell it touches.
    EXPECT_THAT(Walked(field.GetItemsWithin({21, 11}, {22, 12})), ElementsAre(3, 4));
    EXPECT_EQ(std::ranges::count(field.GetItemsWithin({0, 0}, {29, 9}), 2), 1);
    // Corners in the wrong order, first in y and then in x below, give nothing instead of being
    // swapped.
    EXPECT_THAT(Walked(field.GetItemsWithin({25, 5}, {5, 15})), IsEmpty());
    EXPECT_THAT(Walked(field.GetItemsWithin({5, 15}, {25, 5})), IsEmpty());
    EXPECT_THAT(Walked(field.GetItemsWithin({50, 50}, {90, 90})), IsEmpty());

    // 9 is not in the field and is left out, and the second 4 is not repeated. 4 and 3 share a
    // cell; 1 has its own.
    const auto groups = field.GroupItemsByBucket(std::vector{4, 9, 1, 3, 4});
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_THAT(Walked(groups[0]), ElementsAre(4, 3));

    // Adding an item again moves it: 3 joins 1 in the cell at (0, 10) and leaves 4 alone in the
    // old one.
    field.AddOrUpdateItem({6, 16}, 3);
    EXPECT_EQ(field.GetNumberOfItemsAt({0, 10}), 2u);
    EXPECT_EQ(field.GetNumberOfItemsAt({25, 15}), 1u);
    field.AddOrUpdateItem({-1, 5}, 3); // left the field
    // Removing an unknown item does nothing.
    field.RemoveItem(9);
    EXPECT_THAT(Walked(field.Items()), ElementsAre(1, 2, 4));

    // Who comes into a cell that was empty stands in the order of coming.
    for (const int monster : {5, 6})
        field.AddOrUpdateItem({5, 5}, monster);
    // The cell is empty again after this, and what the removals leave behind must not turn 7 and 8
    // round.
    for (const int monster : {5, 6})
        field.RemoveItem(monster);
    for (const int monster : {7, 8})
        field.AddOrUpdateItem({5, 5}, monster);
    EXPECT_THAT(Walked(field.GetItemsAt({5, 5})), ElementsAre(7, 8));
    field.Clear();
    EXPECT_THAT(Walked(field.GetItemsWithin({0, 0}, {100, 100})), IsEmpty());
}

}
