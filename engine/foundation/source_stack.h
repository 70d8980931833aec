#pragma once

#include "base/forward.h"

namespace engine
{

// Items that override one another: the one pushed last counts. Each is pushed for a source, which can take back all of
// its own, wherever they lie. Sources that are objects are given as Weak. Walking goes from the bottom to the top.
template <class TSource, class TItem>
class SourceStack
{
public:
    struct Entry {
        TSource source;
        TItem item;
    };

    std::size_t Count() const { return entries.size(); }

    // Does nothing when the source has pushed the same already.
    void Push(const TSource& source, const TItem& item)
    {
        for (const Entry& entry : entries)
            if (entry.source == source && entry.item == item)
                return;
        entries.push_back({source, item});
    }

    // Only of a stack that isn't empty.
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

    // Everything that the source has pushed, or every entry of the item. True when there was any.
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
