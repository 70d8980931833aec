#pragma once

#include "base/object.h"

namespace engine
{

class Drawable;

// The children of a node, back to front. Adding and removing is fast at both ends. Each child stores its index.
class ChildList
{
public:
    using Items = std::vector<base::Ref<Drawable>>;

    Items::iterator begin() { return items.begin() + unused; }
    Items::iterator end() { return items.end(); }
    Items::const_iterator begin() const { return items.begin() + unused; }
    Items::const_iterator end() const { return items.end(); }
    std::int32_t Count() const { return std::int32_t(items.size()) - unused; }
    const base::Ref<Drawable>& operator[](std::int32_t index) const { return items[std::size_t(unused + index)]; }

    std::int32_t IndexOf(const Drawable& child) const;
    void Insert(std::int32_t index, Drawable* child);
    void Erase(std::int32_t index);
    void Renumber(std::int32_t from = 0); // call it after reordering

private:
    void SetUnused(std::int32_t places);

    Items items;
    std::int32_t unused = 0; // free entries at the front
};

}
