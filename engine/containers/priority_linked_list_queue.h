/*
 * Keeps one list for each priority in use and orders the lists in a heap, so the front list has
 * the highest priority. A list is removed as soon as it is empty, and the methods rely on this
 * when they read front() without a check. Lookup by priority scans the heap's array, as heap order
 * doesn't help to find a given value. The heap is a private base, because its own Enqueue and
 * Dequeue handle whole lists instead of items.
 */
#pragma once

#include "engine/containers/priority_queue.h"
#include "engine/names.h"

#include <list>

namespace engine
{

// The items of one priority, the latest in front.
template <class T>
struct PriorityLinkedList {
    std::int32_t priority = 0;
    std::list<T> items;
    // Reversed on purpose: the heap puts the least in front, so 5 has to count as less than 2.
    bool operator<(const PriorityLinkedList& other) const { return priority > other.priority; }
};

// Serves the highest priority first and of one priority the item that came last. Without a priority, calls mean the
// highest there is. T is a pointer or Weak; what isn't there is an empty one.
// Nothing in the game makes one yet.
template <class T>
class PriorityLinkedListQueue : private PriorityQueue<PriorityLinkedList<T>>
{
    using Heap = PriorityQueue<PriorityLinkedList<T>>;
    using Heap::data;

public:
    void Push(T item, std::optional<std::int32_t> priority = {})
    {
        // An empty queue gives 0 here. With lists for 5 and 2, an item without a priority joins
        // the front of list 5.
        const std::int32_t wanted = priority.value_or(GetHighestPriority());
        std::size_t at = Find(wanted);
        if (at == data.size()) {
            Heap::Enqueue({wanted, {}});
            // Enqueue may have moved the new list up the heap, so its place is looked up again.
            at = Find(wanted);
        }
        data[at].items.push_front(std::move(item));
    }
    T Pop(std::optional<std::int32_t> priority = {})
    {
        const std::size_t at = Find(priority.value_or(GetHighestPriority()));
        // Reached for an unused priority as well as for an empty queue.
        if (at == data.size())
            return T();
        T item = std::move(data[at].items.front());
        data[at].items.pop_front();
        DeleteIfEmpty(at);
        return item;
    }
    T Peek(std::optional<std::int32_t> priority = {}) const
    {
        const std::size_t at = Find(priority.value_or(GetHighestPriority()));
        return at == data.size() ? T() : data[at].items.front();
    }
    // The entry that is in front after the next Pop.
    T PeekSecond() const
    {
        if (data.empty())
            return T();
        if (const auto& front = data.front().items; front.size() > 1)
            return *std::next(front.begin());
        // The front list has a single item, so the next Pop removes that list and the second-best
        // one takes over. The cast is needed because the heap's method isn't const, though it
        // changes nothing.
        const PriorityLinkedList<T>* next = const_cast<PriorityLinkedListQueue*>(this)->Heap::PeekSecond();
        return next ? next->items.front() : T();
    }

    bool Remove(const T& item, std::optional<std::int32_t> priority = {}) // the latest equal one
    {
        // Only this one list is searched, even if the item also waits under another priority.
        const std::size_t at = Find(priority.value_or(GetHighestPriority()));
        if (at == data.size())
            return false;
        auto& items = data[at].items;
        const auto found = std::find(items.begin(), items.end(), item);
        if (found == items.end())
            return false;
        items.erase(found);
        DeleteIfEmpty(at);
        return true;
    }
    void RemoveAll(const T& item, std::optional<std::int32_t> priority = {})
    {
        // Fixed before the loop: once list 5 is emptied and removed, an open priority would mean 2
        // and items there would go too.
        const std::int32_t wanted = priority.value_or(GetHighestPriority());
        while (Remove(item, wanted)) { }
    }
    void RemoveAllAny(const T& item)
    {
        // Copied first, because RemoveAll can delete lists and reorder data during the loop.
        std::vector<std::int32_t> priorities;
        for (const auto& list : data)
            priorities.push_back(list.priority);
        for (const std::int32_t priority : priorities)
            RemoveAll(item, priority);
    }
    void Clear() { data.clear(); }
    std::int32_t Count() const
    {
        // Adds up the items, whereas the heap's own Count would give the number of lists.
        std::size_t count = 0;
        for (const auto& list : data)
            count += list.items.size();
        return static_cast<std::int32_t>(count);
    }

private:
    std::int32_t GetHighestPriority() const { return data.empty() ? 0 : data.front().priority; }
    std::size_t Find(std::int32_t priority) const
    {
        // Gives data.size() when no list has this priority, which callers test for.
        const auto found = std::ranges::find(data, priority, &PriorityLinkedList<T>::priority);
        return static_cast<std::size_t>(found - data.begin());
    }
    void DeleteIfEmpty(std::size_t at)
    {
        // Deleting fills the gap with the last list and restores heap order, so indexes found
        // earlier no longer hold.
        if (data[at].items.empty())
            Heap::DeleteAt(at);
    }
};

}
