#pragma once

#include "base/forward.h"

namespace engine
{

// Items that override each other: the last one pushed is in force. Each has a source, which can remove all its items
// wherever they are. Use Weak for sources that are objects. Loops go from bottom to top.
template <class TSource, class TItem>
class SourceStack
{
public:
    struct Entry {
        TSource source;
        TItem item;
    };

    std::size_t Count() const { return entries.size(); }

    // Ignored if the source has pushed the same item already.
    void Push(const TSource& source, const TItem& item)
    {
        for (const Entry& entry : entries)
            if (entry.source == source && entry.item == item)
                return;
        entries.push_back({source, item});
    }

    // The stack must not be empty.
    const TItem& Peek() const
    {
        assert(!entries.empty());
        return entries.back().item;
    }
    TItem PeekOrDefault(const TItem& fallback) const { return entries.empty() ? fallback : entries.back().item; }
    TItem Pop()
    {
        assert(!entries.empty());
        TItem top = std::move(entries.back().item);
        entries.pop_back();
        return top;
    }

    // Removes all items of a source, or all entries of an item. Returns whether there were any.
    bool Pop(const TSource& source)
    {
        return std::erase_if(entries, [&](const Entry& entry) { return entry.source == source; }) > 0;
    }
    bool Pop(const TItem& item)
    {
        return std::erase_if(entries, [&](const Entry& entry) { return entry.item == item; }) > 0;
    }
    void Clear() { entries.clear(); }

    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<Entry> entries;
};

}
