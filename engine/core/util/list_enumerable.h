#pragma once

#include "base/forward.h"

namespace engine
{

// A look at somebody else's list, which its owner may go on changing, or at none. Cheap to copy; it must not outlive
// the list. For owners of lists that others may read: where there is no list it reads as an empty one.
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

    bool Valid() const { return list != nullptr; } // also while the list is empty
    std::int32_t Count() const { return list ? static_cast<std::int32_t>(list->size()) : 0; }
    T FirstOrDefault() const { return Count() > 0 ? list->front() : T(); }

    // The list may grow or shrink meanwhile.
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
