/*
 * Keeps entries side by side, first in a buffer within the list itself and, once that is full, in
 * an allocated array of twice the capacity. items points at whichever is in use, and comparing it
 * with Inline() tells whether there is something to deallocate. The list can't be copied, since
 * items may point into its own buffer.
 */
#pragma once

#include "base/forward.h"

namespace base
{

// A list for temporary use inside one call. The first N entries are on the stack; more are allocated.
template <class T, std::size_t N>
class SmallList
{
public:
    SmallList() = default;
    SmallList(const SmallList&) = delete;
    SmallList& operator=(const SmallList&) = delete;
    ~SmallList()
    {
        Clear();
        if (items != Inline())
            std::allocator<T>().deallocate(items, capacity);
    }

    // Takes the item by value, so adding an entry of the same list works even if Grow moves the
    // entries. The returned reference holds until the next Grow.
    T& Add(T item)
    {
        if (count == capacity)
            Grow();
        return *::new (items + count++) T(std::move(item));
    }
    // The list must not be empty: count is unsigned and would wrap.
    void RemoveLast() { items[--count].~T(); }
    void Clear()
    {
        while (count > 0)
            RemoveLast();
    }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

    std::size_t Count() const { return count; }
    bool IsEmpty() const { return count == 0; }
    T& operator[](std::size_t index)
    {
        assert(index < count);
        return items[index];
    }
    const T& operator[](std::size_t index) const { return const_cast<SmallList&>(*this)[index]; }
    T* begin() { return items; }
    T* end() { return items + count; }
    const T* begin() const { return items; }
    const T* end() const { return items + count; }
    operator std::span<const T>() const { return {items, count}; }

private:
    T* Inline() { return reinterpret_cast<T*>(room); }
    // Invalidates pointers and iterators to the entries. N must be at least 1, because doubling 0
    // gives no room.
    void Grow()
    {
        T* larger = std::allocator<T>().allocate(capacity * 2);
        std::uninitialized_move(begin(), end(), larger);
        std::destroy(begin(), end());
        // Needs the old capacity, the number the array was allocated with, so capacity changes
        // last.
        if (items != Inline())
            std::allocator<T>().deallocate(items, capacity);
        items = larger;
        capacity *= 2;
    }

    // Raw bytes, so T needs no default constructor and unused places hold no objects.
    alignas(T) std::byte room[N * sizeof(T)];
    T* items = Inline();
    std::size_t count = 0;
    std::size_t capacity = N;
};

}
