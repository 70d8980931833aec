/*
 * Checks the order in which three queues hand out their items: a binary heap with the least item
 * in front, a queue that serves the newest item of the highest priority, and a stack queue that
 * does the same. Each test drives one queue through a sequence of calls, so every expectation
 * depends on those before it.
 */
#include "engine/containers/priority_stack_queue.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

// Opens up DeleteAt and shows the array as it is stored, so that tests can check the heap's layout
// and not just its order.
struct Heap : PriorityQueue<int> {
    using PriorityQueue::DeleteAt;
    std::string Text() const
    {
        std::string text;
        for (const int item : data)
            text += std::to_string(item) + " ";
        return text;
    }
};

TEST(PriorityQueue, KeepsTheLeastInFront)
{
    Heap heap;
    EXPECT_FALSE(heap.Dequeue() || heap.Peek() || heap.PeekSecond());
    heap.DeleteAt(0);
    for (const int item : {1, 4, 2, 5, 6, 7, 3})
        heap.Enqueue(item);
    EXPECT_EQ(heap.Text(), "1 4 2 5 6 7 3 ");
    EXPECT_EQ(*heap.PeekSecond(), 2);
    // Slot 3 holds 5. The last item, 3, takes its place and rises above its parent 4. An index
    // past the end changes nothing.
    heap.DeleteAt(3);
    heap.DeleteAt(99);
    EXPECT_EQ(heap.Text(), "1 3 2 4 6 7 ");
    for (const int expected : {1, 2, 3, 4, 6, 7})
        EXPECT_EQ(heap.Dequeue(), expected);
    EXPECT_EQ(heap.Count(), 0);
}

TEST(PriorityLinkedListQueue, ServesTheLatestOfTheHighestPriority)
{
    const char *a = "a", *b = "b", *c = "c";
    PriorityLinkedListQueue<const char*> queue;
    EXPECT_EQ(queue.Pop(), nullptr);
    queue.Push(a, 10);
    EXPECT_EQ(queue.PeekSecond(), nullptr);
    queue.Push(b, 10);
    EXPECT_EQ(queue.PeekSecond(), a);
    queue.Push(c, 20);
    EXPECT_EQ(queue.PeekSecond(), b);
    EXPECT_EQ(queue.Peek(10), b);
    EXPECT_EQ(queue.Peek(15), nullptr);
    EXPECT_FALSE(queue.Remove(a, 15));
    EXPECT_FALSE(queue.Remove(a)) << "the highest has only c";
    // Without a priority the item joins the highest one present, 20, and so comes out before c.
    queue.Push(a);
    EXPECT_EQ(queue.Count(), 4);
    for (const char* expected : {a, c, b, a})
        EXPECT_EQ(queue.Pop(), expected);

    for (const int priority : {5, 10, 10, 20})
        queue.Push(a, priority);
    queue.Push(b, 10);
    EXPECT_TRUE(queue.Remove(a, 10));
    EXPECT_EQ(queue.Count(), 4);
    // Removes a from every priority, whereas Remove took a single one.
    queue.RemoveAllAny(a);
    EXPECT_EQ(queue.Count(), 1);
    EXPECT_EQ(queue.Peek(), b);

    PriorityStackQueue<const char*> stack;
    for (const auto& [item, priority] : {std::pair(a, 1), {b, 1}, {c, 2}})
        stack.Push(item, priority);
    for (const char* expected : {c, b, a})
        EXPECT_EQ(stack.Pop(), expected);
}

}
