#pragma once

#include "game/names.h"

#include <typeinfo>

namespace game
{

// For the developers' list of all texts: while somebody listens, each lookup of an ability handler is told.
struct HandlerLookups {
    enum class Asked : std::uint8_t { Key, Handler }; // EffectKey or EffectKeyHandler
    enum class Result : std::uint8_t { Missing, Created, Found };

    static inline Callback<void(const std::type_info& wanted, Asked, Result)> OnLookup;

    // Passes the result of a lookup through.
    template <class T>
    static T* Told(T* found, Asked asked)
    {
        if (OnLookup) [[unlikely]]
            OnLookup(typeid(T), asked, found ? Result::Found : Result::Missing);
        return found;
    }
    template <class T>
    static void TellCreated(Asked asked)
    {
        if (OnLookup) [[unlikely]]
            OnLookup(typeid(T), asked, Result::Created);
    }
};

}
