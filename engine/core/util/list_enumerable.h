#pragma once

#include "base/forward.h"

namespace engine
{

// A read-only view of another object's list, which may change meanwhile. Reads as empty without a list. Cheap to copy;
// must not outlive the list.
// Nothing in the game makes one yet.
template <class T>
class ListEnumerable
{
public:
    ListEnumerable() = default;
    explicit ListEnumerable(const std::vector<T>* list) : list(list) { }
    static ListEnumerable GetNull() { return {}; }
    static ListEnumerable GetEmpty()
    {
        static const std::vector<T> empty;
        return ListEnumerable(&empty);
    }

    bool Valid() const { return list != nullptr; } // true for empty lists too
    std::int32_t Count() const { return list ? static_cast<std::int32_t>(list->size()) : 0; }
    T FirstOrDefault() const { return Count() > 0 ? list->front() : T(); }

    // The list may grow or shrink during a loop.
    class Iterator
    {
    public:
        using value_type = T;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        explicit Iterator(const std::vector<T>* list) : list(list) { }
        const T& operator*() const { return (*list)[index]; }
        Iterator& operator++()
        {
            ++index;
            return *this;
        }
        Iterator operator++(int)
        {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return index == other.index; }
        bool operator==(std::nullptr_t) const { return !list || index >= list->size(); }

    private:
        const std::vector<T>* list = nullptr;
        std::size_t index = 0;
    };
    Iterator begin() const { return Iterator(list); }
    std::nullptr_t end() const { return nullptr; }

private:
    const std::vector<T>* list = nullptr;
};

}
