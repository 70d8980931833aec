#pragma once

#include <optional>
#include <utility>
#include <vector>

namespace engine
{

// A heap in an array: the least item, by <, is in front. Equal items come out in no particular order.
// Nothing in the game makes one yet.
template <class T>
class PriorityQueue
{
public:
    std::int32_t Count() const { return static_cast<std::int32_t>(data.size()); }

    void Enqueue(T item)
    {
        data.push_back(std::move(item));
        HeapUp(data.size() - 1);
    }
    std::optional<T> Dequeue()
    {
        if (data.empty())
            return {};
        std::optional<T> front = std::move(data.front());
        DeleteAt(0);
        return front;
    }

    // Null when there is none.
    T* Peek() { return data.empty() ? nullptr : &data.front(); }
    T* PeekSecond()
    {
        if (data.size() < 2)
            return nullptr;
        return data.size() > 2 && data[2] < data[1] ? &data[2] : &data[1];
    }

protected:
    void DeleteAt(std::size_t index)
    {
        if (index >= data.size())
            return;
        if (index + 1 < data.size())
            data[index] = std::move(data.back());
        data.pop_back();
        if (index < data.size() && HeapDown(index) == index)
            HeapUp(index);
    }

    std::vector<T> data; // the children of i are at 2i + 1 and 2i + 2

private:
    void HeapUp(std::size_t child)
    {
        while (child > 0) {
            const std::size_t parent = (child - 1) / 2;
            if (!(data[child] < data[parent]))
                return;
            std::swap(data[child], data[parent]);
            child = parent;
        }
    }
    std::size_t HeapDown(std::size_t parent) // returns the item's new place
    {
        for (;;) {
            std::size_t child = 2 * parent + 1;
            if (child >= data.size())
                return parent;
            if (child + 1 < data.size() && data[child + 1] < data[child])
                ++child;
            if (!(data[child] < data[parent]))
                return parent;
            std::swap(data[parent], data[child]);
            parent = child;
        }
    }
};

}
