#pragma once

#include "game/names.h"

namespace game
{

// A field that begins anew in a copy of its object: listeners, what is made on first use.
template <class T>
class NotCopied : public T
{
public:
    NotCopied() = default;
    NotCopied(const NotCopied&) : T() { }
    NotCopied& operator=(const NotCopied&) { return *this; }
    template <class Value>
    NotCopied& operator=(Value&& value)
    {
        T::operator=(std::forward<Value>(value));
        return *this;
    }
};

}
