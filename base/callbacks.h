#pragma once

#include "base/callback.h"
#include "base/slabs.h"
#include "base/small_list.h"

namespace base
{

template <class Signature>
class Callbacks;

// A slot that one user sets with `=`, and that others may join with Add. All are called, in this order.
template <class... A>
class Callbacks<void(A...)>
{
public:
    using One = Callback<void(A...)>;

    template <std::convertible_to<One> F> // leaves = {} to the default
    Callbacks& operator=(F only)
    {
        all.clear();
        Add(std::move(only));
        return *this;
    }
    void Add(One one)
    {
        if (one)
            all.push_back(std::move(one));
    }
    void Remove(const One& one) // removes the last equal one
    {
        const auto found = std::find(all.rbegin(), all.rend(), one);
        if (found != all.rend())
            all.erase(std::prev(found.base()));
    }

    void operator()(A... arguments) const
    {
        if (all.size() == 1)
            return One(all.front())(arguments...);
        SmallList<One, 4> now; // a callback may change the slot
        for (const One& one : all)
            now.Add(one);
        for (const One& one : now)
            one(arguments...);
    }
    explicit operator bool() const { return !all.empty(); }

private:
    std::vector<One, detail::SlabAllocator<One>> all;
};

}
