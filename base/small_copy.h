#pragma once

#include "base/small_list.h"

namespace base
{

// A copy of a short list, to walk it while the list itself may change: for (Hero* hero : base::SmallCopy(heroes))
template <class T>
class SmallCopy : public SmallList<T, 8>
{
public:
    template <class List>
    explicit SmallCopy(const List& list)
    {
        for (const T& item : list)
            this->Add(item);
    }
};
template <class List>
SmallCopy(const List&) -> SmallCopy<typename List::value_type>;

}
