#pragma once

#include "game/names.h"

namespace game
{

// Caches, guards and scratch sets of a party's battle: what would else be static. The party's controller owns it.
class SimContext : public base::Object
{
public:
    // The party's one T, made at the first call. T is an Object, mostly declared in a source of its own.
    template <class T>
    T& Get()
    {
        static const std::size_t index = types++;
        if (index >= parts.size())
            parts.resize(index + 1);
        if (!parts[index])
            parts[index] = New<T>();
        return static_cast<T&>(*parts[index]);
    }

private:
    static inline std::size_t types = 0;
    std::vector<Ref<base::Object>> parts;
};

}
