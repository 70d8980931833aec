/*
 * Keeps the children in a vector behind a run of empty entries, so that a child can come or go at
 * the front while the others keep their places, which are stored counted from the vector's start.
 */
#include "engine/display/node/child_list.h"

#include "engine/display/node/drawable.h"

namespace engine
{

std::int32_t ChildList::IndexOf(const Drawable& child) const
{
    return child.placeInParent - unused;
}

void ChildList::Insert(std::int32_t index, Drawable* child)
{
    if (index > 0 || Count() == 0) {
        if (items.size() == items.capacity() && 2 * unused >= Count())
            SetUnused(0); // rather than taking memory
        items.insert(begin() + index, child);
        Renumber(index);
        return;
    }
    // With 3 children and no free entry this makes 4: the new child takes place 3, and the next
    // three inserts at the front move nothing.
    if (unused == 0)
        SetUnused(Count() + 1);
    --unused;
    items[std::size_t(unused)] = child;
    child->placeInParent = unused;
}

void ChildList::Erase(std::int32_t index)
{
    if (index > 0 || Count() == 1) {
        items.erase(begin() + index);
        Renumber(index);
        return;
    }
    items[std::size_t(unused++)] = nullptr;
    // With 2 children left, the 13th free entry drops them all.
    if (unused > 2 * Count() + 8)
        SetUnused(0);
}

void ChildList::Renumber(std::int32_t from)
{
    for (std::int32_t i = unused + from; i < std::int32_t(items.size()); ++i)
        items[std::size_t(i)]->placeInParent = i;
}

void ChildList::SetUnused(std::int32_t places)
{
    if (places > unused)
        items.insert(items.begin(), std::size_t(places - unused), nullptr);
    else
        items.erase(items.begin(), items.begin() + (unused - places));
    unused = places;
    Renumber();
}

}
