#pragma once

#include <array>
#include <bit>
#include <type_traits>

namespace base
{

namespace detail
{

// Around the stand-ins that tools/link-tests makes; null when there are none.
extern "C" [[gnu::weak, gnu::visibility("hidden")]] const char __start_not_built[];
extern "C" [[gnu::weak, gnu::visibility("hidden")]] const char __stop_not_built[];

}

// Whether a source defines this method, or only a header declares it: then a call throws "not built yet". Ask before
// showing a button for it, and before calling it where more has to follow:
//
//     if (base::IsBuilt(&GameDialogs::ShowSeasonsDialog))
//
// Virtual methods can't be asked for. Goes together with tools/link-tests.
template <class Method>
requires std::is_member_function_pointer_v<Method>
bool IsBuilt(Method method)
{
    const auto address = std::bit_cast<std::array<std::uintptr_t, 2>>(method)[0];
    return address < std::uintptr_t(detail::__start_not_built) || address >= std::uintptr_t(detail::__stop_not_built);
}

}
